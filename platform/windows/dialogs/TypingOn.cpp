#include "platform/windows/dialogs/TypingOn.h"

#include <utility>

#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/dialogs/Dialogs.h"

static constexpr unsigned typingPause = 500; // milliseconds: who types is faster, who reads is not
static constexpr int letterTimer = 1;

TypingOn::TypingOn(Window messageBox, bool interruptsTyping)
    : box(messageBox)
    , interrupts(interruptsTyping)
    , last(GetTickCount())
{
}

bool TypingOn::Takes(Message const& message)
{
    int const key = static_cast<int>(message.wParam);
    if (message.message != WM_KEYDOWN || IsModifier(key) || IsDown(VK_CONTROL))
        return false;
    if (std::exchange(letter, 0))
        KillTimer(box, letterTimer);
    unsigned const now = GetTickCount();
    bool const goesOn = now - std::exchange(last, now) < typingPause && !isChoosing;
    bool const isText = key == VK_BACK || key == VK_SPACE || key > VK_DELETE;
    bool const wasText = std::exchange(isBehindText, isText);
    if (interrupts && isText && !(isChoosing && key == VK_SPACE)) {
        letter = !goesOn && key >= 'A' && key <= 'Z' ? key : 0;
        if (letter)
            SetTimer(box, letterTimer, typingPause);
        return true;
    }
    isChoosing |= !goesOn && !isText && key != VK_RETURN;
    return goesOn || (interrupts && wasText && key == VK_RETURN);
}

void TypingOn::PressLetter()
{
    KillTimer(box, letterTimer);
    IsDialogMessage(box,
        { .window = box, .message = WM_SYSCHAR, .wParam = static_cast<WPARAM>(std::exchange(letter, 0)) });
}
