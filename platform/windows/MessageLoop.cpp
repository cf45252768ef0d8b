/*
 * Fetches messages for the program and hands each one on, in an outermost loop and in modal loops
 * nested inside it. Every loop passes its messages to HandleMessage, which offers them to the
 * innermost dialog that waits, or to the filter when nothing waits, before they are translated and
 * dispatched. The stack modalLoops ties this together: its last entry decides who is asked.
 */
#include "platform/windows/MessageLoop.h"

#include "platform/windows/Input.h"
#include "platform/windows/core/MessageQueue.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <algorithm>
#include <vector>

namespace {

std::function<bool(Message const&)> filter;
struct ModalLoop {
    // Both refer to objects of RunModalLoop's caller, so the entry must be popped before that call
    // returns.
    ModalWait const& wait;
    bool const& isOver;
};
std::vector<ModalLoop> modalLoops;

bool IsTaken(Message const& message)
{
    ModalWait const* const wait = CurrentModalWait();
    if (!wait)
        return filter && filter(message);
    // While a menu waits, neither dialog keys nor the filter apply, and its messages go straight
    // to dispatch.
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
    // The first look leaves the message queued, so WM_QUIT is still there for the loop that must
    // end on it.
    constexpr bool remove = false;
    Message message;
    while (PeekMessage(message, {}, 0, 0, remove) && message.message != WM_QUIT) {
        if (!modalLoops.empty() && modalLoops.back().isOver)
            return; // the rest is for the loop outside
        if (PeekMessage(message))
            HandleMessage(message);
    }
}

static unsigned lastHandled = 0;

unsigned LastHandled() { return lastHandled; }

void HandleMessage(Message const& message)
{
    lastHandled = GetTickCount();
    if (IsTaken(message))
        return;
    TranslateMessage(message);
    DispatchMessage(message);
}

void SetMessageFilter(std::function<bool(Message const&)> next) { filter = std::move(next); }

bool RunModalLoop(ModalWait const& wait, bool const& done)
{
    modalLoops.push_back({ wait, done });
    Message message;
    while (!done && WaitForMessage(message, {}, done))
        HandleMessage(message);
    modalLoops.pop_back();
    if (!done && message.message == WM_QUIT)
        PostQuitMessage(static_cast<int>(message.wParam)); // for the loops outside this one
    return done;
}

bool IsDialogOpen()
{
    return std::ranges::any_of(
        modalLoops, [](ModalLoop const& loop) { return loop.wait.kind != ModalWait::Kind::menu; });
}

ModalWait const* CurrentModalWait() { return modalLoops.empty() ? nullptr : &modalLoops.back().wait; }
