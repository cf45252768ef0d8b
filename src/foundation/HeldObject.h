#pragma once

#include "platform/drawing/Handles.h"

#include <memory>

class WindowMessage;

// Keeps the object of a window as long as this lives, though a host may close the window meanwhile: from
// within a dialog or a notification.
class HeldObject {
public:
    explicit HeldObject(Window);
    ~HeldObject();
    HeldObject(HeldObject const&) = delete;
    HeldObject& operator=(HeldObject const&) = delete;

    bool HasWindow() const; // still

private:
    Window const window;
    std::unique_ptr<WindowMessage> const use;
};
