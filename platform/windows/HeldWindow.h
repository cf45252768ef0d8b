#pragma once

#include "platform/Ref.h"
#include "platform/windows/Windows.h"

// An object with a window that belongs to a larger one, its holder. The holder lives at least until the
// message in hand is done, even when that closes it.
class HeldWindow {
public:
    HeldWindow() = default;
    HeldWindow(HeldWindow const&) = delete;
    HeldWindow& operator=(HeldWindow const&) = delete;

    Window GetHandle() const { return window; }

protected:
    ~HeldWindow();

    // False: there is no window. It shows itself when its style says so.
    [[nodiscard]] bool CreateHeld(Ref<void> const& holder, char const* className, Style, Window parent);
    // Call it for every message that is not handled.
    virtual LRESULT OnMessage(unsigned message, WPARAM, LPARAM);

    Ref<void> Hold() const { return holder.lock(); }

    Window window;

private:
    static LRESULT Procedure(Window, unsigned message, WPARAM, LPARAM);

    std::weak_ptr<void> holder;
};
