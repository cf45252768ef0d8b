#include "platform/windows/dialogs/TypingOn.h"

#include "platform/windows/dialogs/DialogWindow.h"

TypingOn::TypingOn(Window defaultButton)
    : first(defaultButton)
{
}

bool TypingOn::IsText(Message const& message) const
{
    int const key = static_cast<int>(message.wParam);
    if (message.message == WM_SYSKEYDOWN) // or it is "Next" in the window behind
        return key >= 'A' && key <= 'Z' && !UsesLetter(GetParent(first), key);
    return isBehindText || key == VK_SPACE || key == VK_BACK || key > VK_DELETE;
}

bool TypingOn::Takes(Message const& message)
{
    constexpr unsigned moment = 500; // milliseconds: nobody has read the box before
    int const key = static_cast<int>(message.wParam);
    if (IsModifier(key))
        return false;
    if (message.lParam & repeatedKey)
        return true;
    if (!IsText(message))
        return message.message == WM_KEYDOWN && GetTickCount() - last < moment;
    isBehindText = key != VK_RETURN && key != VK_ESCAPE; // they end it
    last = GetTickCount();
    SetFocus(first);
    MessageBeep();
    return true;
}
