#pragma once

#include "platform/drawing/Handles.h"

class PainterRecord;

// A page of a property sheet about a painter, whose record is the value of the page.
struct PainterPage {
    int helpTopic;
    void (*fill)(Window page, PainterRecord&);
    void (*apply)(Window page, PainterRecord&); // after all pages have accepted what they hold
    // False: it is refused, and the developer knows why.
    bool (*accepts)(Window page, PainterRecord&) = nullptr;

    std::intptr_t Receive(Window page, unsigned message, WPARAM, LPARAM) const;
};

// Whether the field holds a number from `least` to `most`. Else the developer is led there, and told by the
// text, which has room for both.
bool HasNumberBetween(Window page, PainterRecord&, int field, int least, int most, TextId refusal);
