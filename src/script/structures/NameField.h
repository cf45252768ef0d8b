#pragma once

#include "foundation/WindowObjectBase.h"
#include "platform/windows/controls/TypingPlace.h"

#include <functional>
#include <string>

// The name of a structure, above its variables, with a label before it.
class NameField final : WindowObjectBase {
public:
    NameField(Window parent, std::function<void()> leave); // by Tab or Enter

    int Height() const;
    Window GetEdit() const { return window; }
    std::string Text() const;
    void SetText(std::string_view);
    void Focus() const; // with all of it selected

private:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;

    Window const label;
    std::function<void()> const onLeave;
    std::string given;
    TypingPlace typed;
};
