#pragma once

#include "platform/windows/Windows.h"

#include <cstdint>
#include <optional>

// What most windows hear of, one function for each message. A function that nobody overrides does nothing.
class WindowEvents {
protected:
    ~WindowEvents() = default;

    // None: the message is for DefWindowProc.
    std::optional<LRESULT> HandOut(unsigned message, WPARAM, LPARAM);

    virtual void OnResized() { }
    virtual void OnFocusChanged(bool /*gained*/, Window /*other*/) { }
    virtual void OnTimer(std::uintptr_t /*id*/) { }

    // Keys
    virtual void OnKeyDown(int /*key*/) { }
    virtual bool OnAltKeyDown(int /*key*/) { return false; } // or F10; false: the menus get it
    virtual void OnCharacter(std::string_view) { }

    // Mouse; `keys` are MK_…
    virtual void OnMouseDown(Point, unsigned /*keys*/) { }
    virtual void OnDoubleClick(Point at, unsigned keys) { OnMouseDown(at, keys); } // in place of the second
    virtual void OnMouseMove(Point) { }
    virtual void OnMouseUp(Point) { }
    virtual void OnRightDown(Point, unsigned /*keys*/) { }
    virtual void OnRightUp(Point) { }
    virtual void OnMouseLost() { } // another window has captured it, or none has any more
    virtual void OnMouseLeave() { } // after TrackMouseLeave
    virtual bool OnCursor() { return false; } // in the client area; false: that of the class is shown

    // Scrolling: SB_VERT or SB_HORZ, and SB_…
    virtual void OnScrollBar(int /*bar*/, int /*code*/) { }
    virtual bool OnMouseWheel(int /*lines*/) { return false; } // up; false: the parent gets it
};

int WheelLines(WPARAM); // that a WM_MOUSEWHEEL scrolls up
