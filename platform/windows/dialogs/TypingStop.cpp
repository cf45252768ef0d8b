/*
 * Holds the keyboard in a window of its own: Begin arms it and takes the focus, and then a key
 * that is no modifier is either swallowed as typing or calls `goOn`. Begin must have run before a
 * key comes, for `typing` is empty until then.
 */
#include "platform/windows/dialogs/TypingStop.h"

#include <utility>

TypingStop::TypingStop(Ref<void> const& view, Window viewWindow)
{
    std::ignore = CreateHeld(view, "KVTypingStop", WS_VISIBLE, viewWindow);
}

void TypingStop::Begin(std::function<void()> next)
{
    goOn = std::move(next);
    typing.emplace(window);
    last = GetTickCount();
    SetFocus(window);
}

LRESULT TypingStop::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    int const key = static_cast<int>(wParam);
    if (message != WM_KEYDOWN || IsModifier(key))
        return HeldWindow::OnMessage(message, wParam, lParam);
    constexpr unsigned look = 1000; // milliseconds
    // Unsigned, so the pause comes out right even when the tick count wraps round.
    unsigned const now = GetTickCount(), pause = now - std::exchange(last, now);
    bool const isMending = key == VK_BACK || (key >= VK_PRIOR && key <= VK_DELETE);
    if ((isMending && pause >= look)
        || !typing->Takes({ .message = message, .wParam = wParam, .lParam = lParam }))
        goOn();
    return 0;
}
