#pragma once

#include "platform/windows/HeldWindow.h"
#include "platform/windows/dialogs/TypingOn.h"

// Takes the keyboard when somebody asks for another text than the one that has to stay: what he types next is
// not meant for this one, and goes nowhere. Any other key leads on to where he is needed, and so does one
// that erases or moves the caret after a pause: he has looked at the text. Nobody sees this window.
class TypingStop final : HeldWindow {
public:
    TypingStop(Ref<void> const& view, Window viewWindow);

    void Begin(std::function<void()> next);
    bool HasFocus() const { return window && GetFocus() == window; }

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;

    std::optional<TypingOn> typing;
    std::function<void()> goOn;
    unsigned last = 0; // when a key came
};
