#pragma once

#include "platform/drawing/Handles.h"

class PainterRecord;

// A page of a property sheet about a painter, whose record is the value of the page.
struct PainterPage {
    int helpTopic;
    void (*fill)(Window page, PainterRecord&);
    bool (*apply)(Window page, PainterRecord&); // false: it is refused, and the developer knows why
    bool (*mayLeave)(Window page, PainterRecord&) = nullptr; // the same, when another page is to be shown

    std::intptr_t Receive(Window page, unsigned message, WPARAM, LPARAM) const;
};
