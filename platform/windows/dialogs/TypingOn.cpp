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

// A program that was busy shows the box late, and one that hangs then hears late of the keys.
bool TypingOn::IsSoon() const
{
    constexpr unsigned moment = 500; // milliseconds: nobody has read the box before
    return GetTickCount() - last < moment || GetMessageTime() - lastPress < moment;
}

bool TypingOn::Takes(Message const& message)
{
    int const key = static_cast<int>(message.wParam);
    if (IsModifier(key))
        return false;
    if (message.lParam & repeatedKey)
        return true;
    if (!IsText(message))
        return message.message == WM_KEYDOWN && IsSoon();
    isBehindText = key != VK_RETURN && key != VK_ESCAPE; // they end it
    last = GetTickCount();
    lastPress = GetMessageTime();
    SetFocus(first);
    MessageBeep();
    return true;
}
