#include "platform/windows/MessageLoop.h"

#include <vector>

#include "platform/windows/Dialogs.h"

namespace {

std::function<bool(Message const&)> filter;
std::vector<ModalWait const*> waits;

bool IsTaken(Message const& message)
{
    ModalWait const* const wait = CurrentModalWait();
    if (!wait)
        return filter && filter(message);
    return wait->kind != ModalWait::Kind::menu && IsDialogMessage(wait->window, message);
}

}

int RunMessageLoop()
{
    Message message;
    while (GetMessage(message))
        HandleMessage(message);
    return static_cast<int>(message.wParam);
}

void HandlePendingMessages()
{
    Message message;
    while (PeekMessage(message) && message.message != WM_QUIT)
        HandleMessage(message);
}

void HandleMessage(Message const& message)
{
    if (IsTaken(message))
        return;
    TranslateMessage(message);
    DispatchMessage(message);
}

void SetMessageFilter(std::function<bool(Message const&)> next) { filter = std::move(next); }

bool RunModalLoop(ModalWait const& wait, bool const& done)
{
    waits.push_back(&wait);
    Message message;
    while (!done && GetMessage(message))
        HandleMessage(message);
    waits.pop_back();
    if (!done && message.message == WM_QUIT)
        PostQuitMessage(static_cast<int>(message.wParam)); // for the loops outside this one
    return done;
}

ModalWait const* CurrentModalWait() { return waits.empty() ? nullptr : waits.back(); }
