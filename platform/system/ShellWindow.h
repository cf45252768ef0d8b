#pragma once

#include <optional>

#include "platform/windows/Windows.h"

// An object of the shell that is a window as long as it lives.
class ShellWindow {
public:
    virtual ~ShellWindow();
    ShellWindow(ShellWindow const&) = delete;
    ShellWindow& operator=(ShellWindow const&) = delete;

    Window GetHandle() const { return window; }

protected:
    struct Place {
        char const* className;
        std::string_view name;
        Style style = 0, exStyle = 0;
        std::optional<Rect> rect; // none: where the window system puts it
        Window parent;
        Parameter menuOrId;
    };
    // The object gets the messages that come after the window is made.
    explicit ShellWindow(Place const&);

    // Call it for every message that is not handled.
    virtual LRESULT OnMessage(unsigned message, WPARAM, LPARAM);

    Window const window;

private:
    static Window Create(Place const&);
    static LRESULT Procedure(Window, unsigned message, WPARAM, LPARAM);
};
