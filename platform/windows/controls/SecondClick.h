#pragma once

#include "platform/windows/Input.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Windows.h"

// A click on what is selected already, after which its text can be typed: later, for it may become a double
// click, and only when the developer does nothing else meanwhile.
class SecondClick {
public:
    void Wait(Window clicked)
    {
        list = clicked;
        SetTimer(list, timer, static_cast<unsigned>(GetDoubleClickTime()));
    }
    void Forget() // another item is selected
    {
        if (list)
            KillTimer(std::exchange(list, {}), timer);
    }
    // Hears every message of the window first. True: the time has come.
    bool Hears(unsigned message, WPARAM wParam)
    {
        switch (message) {
        case WM_TIMER: {
            bool const isTime = list && wParam == timer;
            if (isTime)
                Forget();
            return isTime;
        }
        case WM_KEYDOWN:
        case WM_SYSKEYDOWN:
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK:
        case WM_RBUTTONDOWN:
        case WM_KILLFOCUS:
        case WM_COMMAND:
            Forget();
            return false;
        default:
            return false;
        }
    }

private:
    static constexpr std::uintptr_t timer = 1;

    Window list;
};
