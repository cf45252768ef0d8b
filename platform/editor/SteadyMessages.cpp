/*
 * Keeps the rows of a list as they are from a mouse press until the double-click time has run out;
 * messages set meanwhile wait in `latest`, and the timer then shows them.
 */
#include "platform/editor/SteadyMessages.h"

#include "platform/windows/Input.h"
#include "platform/windows/Messages.h"

#include <cstdlib>

static constexpr std::uintptr_t pressTimer = 1;

SteadyMessages::SteadyMessages(std::function<void(Messages const&)> fill)
    : fillRows(std::move(fill))
{
}

void SteadyMessages::Set(Messages next)
{
    latest = std::move(next);
    if (!isPressed)
        ShowLatest();
}

void SteadyMessages::Hear(Window holder, unsigned message, WPARAM wParam)
{
    if (message == WM_MOUSEACTIVATE) {
        isPressed = true;
        SetTimer(holder, pressTimer, static_cast<unsigned>(GetDoubleClickTime()));
    } else if (message == WM_TIMER && static_cast<std::uintptr_t>(wParam) == pressTimer) {
        KillTimer(holder, pressTimer);
        isPressed = false;
        ShowLatest();
    }
}

CompilerMessage SteadyMessages::At(std::size_t row) const
{
    auto const& pressed = shown[row];
    CompilerMessage const* nearest = nullptr;
    for (auto const& each : latest) {
        auto moved = each;
        moved.line = pressed.line;
        if (moved == pressed
            && (!nearest || std::abs(each.line - pressed.line) < std::abs(nearest->line - pressed.line)))
            nearest = &each;
    }
    return nearest ? *nearest : pressed;
}

void SteadyMessages::ShowLatest()
{
    if (shown == latest)
        return;
    shown = latest;
    fillRows(shown);
}
