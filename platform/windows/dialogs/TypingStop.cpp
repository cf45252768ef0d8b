#include "platform/windows/dialogs/TypingStop.h"

TypingStop::TypingStop(Ref<void> const& view, Window viewWindow)
{
    std::ignore = CreateHeld(view, "KVTypingStop", WS_VISIBLE, viewWindow);
}

void TypingStop::Begin(std::function<void()> next)
{
    goOn = std::move(next);
    typing.emplace(window);
    SetFocus(window);
}

LRESULT TypingStop::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_KEYDOWN || IsModifier(static_cast<int>(wParam)))
        return HeldWindow::OnMessage(message, wParam, lParam);
    if (!typing->Takes({ .message = message, .wParam = wParam, .lParam = lParam }))
        goOn();
    return 0;
}
