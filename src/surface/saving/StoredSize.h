#pragma once

#include "platform/drawing/Handles.h"

class ClassTypeSymbol;
class ControlObject;

// While this lives, the properties tell the size of the whole window, as it is stored. Nobody hears of it, so
// the surface stays as it is.
class StoredSize {
public:
    explicit StoredSize(ControlObject&); // any but a window has its stored size already
    ~StoredSize();
    StoredSize(StoredSize const&) = delete;
    StoredSize& operator=(StoredSize const&) = delete;

private:
    void Add(Size);

    ClassTypeSymbol& symbol;
    Size frame;
};
