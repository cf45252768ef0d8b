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
