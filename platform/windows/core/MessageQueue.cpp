/*
 * Keeps the posted messages and the pending quit code, and hands messages to the program's loop or
 * straight to a window's procedure. A fetch looks at posted messages first, then at the quit code,
 * then has input translated or stale areas painted and looks again; timers come after all that.
 * WaitForMessage peeks without removing until something is there, waits for input in between, and
 * takes the message out at the end. DispatchMessage passes a fetched message on through
 * SendMessage, which goes round the queue.
 */
#include "platform/windows/core/MessageQueue.h"

#include "platform/Log.h"
#include "platform/windows/Input.h"
#include "platform/windows/core/InputQueue.h"
#include "platform/windows/core/Repainting.h"
#include "platform/windows/core/Screen.h"

#include <algorithm>
#include <deque>
#include <limits>

namespace {

std::deque<Message> posted;
std::optional<int> quitCode;

struct Filter {
    Window of;
    unsigned first, last;

    bool Passes(unsigned message) const
    {
        // A last of 0 leaves the range open upwards, so 0 and 0 let every message through.
        return message >= first && message <= (last ? last : std::numeric_limits<unsigned>::max());
    }
    bool Passes(Message const& message) const
    {
        return Passes(message.message) && (!of || IsWithin(message.window, of));
    }
};

std::optional<Message> TakePosted(Filter const& filter, bool remove)
{
    for (auto next = posted.begin(); next != posted.end();) {
        // Messages whose window has gone since they were posted are dropped here, whatever the
        // filter asks for; those addressed to no window stay.
        if (next->window && !RecordOf(next->window)) {
            next = posted.erase(next);
        } else if (filter.Passes(*next)) {
            // Copied first, because erasing destroys the element that next points to.
            Message const message = *next;
            if (remove)
                posted.erase(next);
            return message;
        } else {
            ++next;
        }
    }
    return {};
}

// All but the timers.
std::optional<Message> Next(Filter const& filter, bool remove)
{
    bool const takesInput = filter.Passes(WM_KEYDOWN) || filter.Passes(WM_LBUTTONDOWN); // else it waits
    bool painted = !filter.Passes(
        WM_PAINT); // once: a window that always wants to be painted must not keep the others waiting
    do {
        if (auto const message = TakePosted(filter, remove))
            return message;
        // The quit code waits until no posted message fits, and ignores the range of the filter. A
        // fetch for one window leaves it for a loop that asks without a window.
        if (quitCode && !filter.of) {
            Message const quit { .message = WM_QUIT, .wParam = static_cast<WPARAM>(*quitCode) };
            if (remove)
                quitCode.reset();
            return quit;
        }
    } while ((takesInput && TranslateInput(filter.of)) || (!std::exchange(painted, true) && PaintStale()));
    return {};
}

std::optional<Message> NextTimer(Filter const& filter, bool remove, unsigned dueBy)
{
    auto const timer = filter.Passes(WM_TIMER) ? TakeTimer(filter.of, dueBy) : std::nullopt;
    // A peek must not lose the timer it has taken, so it is posted for the removing fetch that
    // follows.
    if (timer && !remove)
        posted.push_back(*timer);
    return timer;
}

}

LRESULT SendMessage(Window window, unsigned message, Parameter wParam, Parameter lParam)
{
    WindowRecord const* const record = RecordOf(window);
    if (record)
        return CallWindowProc(
            record->procedure, window, message, static_cast<WPARAM>(wParam.value), lParam.value);
    if (window)
        LogLine("SendMessage " + std::to_string(message) + ": window " + std::to_string(window.value)
            + " is gone");
    return 0;
}

LRESULT CallWindowProc(WNDPROC procedure, Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return procedure ? procedure(window, message, wParam, lParam)
                     : DefWindowProc(window, message, wParam, lParam);
}

LRESULT SendDlgItemMessage(Window parent, int id, unsigned message, Parameter wParam, Parameter lParam)
{
    return SendMessage(GetDlgItem(parent, id), message, wParam, lParam);
}

void QueueMessage(Message const& message) { posted.push_back(message); }

bool PostMessage(Window window, unsigned message, Parameter wParam, Parameter lParam)
{
    if (window && !RecordOf(window, "PostMessage"))
        return false;
    QueueMessage(
        { window, message, static_cast<WPARAM>(wParam.value), lParam.value, GetTickCount(), GetCursorPos() });
    return true;
}

void PostQuitMessage(int code) { quitCode = code; }

bool PeekMessage(Message& message, Window of, unsigned first, unsigned last, bool remove)
{
    // A timer waits for what came in before it while the program was busy, but not for a mouse that moves on.
    static unsigned fetched = 0; // when the desktop was last asked
    Filter const filter { of, first, last };
    // With fetched at 1000, a timer due at 1040 is passed over at first. The desktop is then
    // asked, say at 1050, the input that this brings goes first, and only the last step takes the
    // timer.
    auto next = Next(filter, remove);
    if (!next)
        next = NextTimer(filter, remove, fetched);
    if (!next) {
        fetched = GetTickCount();
        if (TheFront() && TheFront()->WaitForInput(0))
            next = Next(filter, remove);
    }
    if (!next)
        next = NextTimer(filter, remove, fetched);
    if (next)
        message = *next;
    return next.has_value();
}

bool GetMessage(Message& message, Window of) { return WaitForMessage(message, of, false); }

bool WaitForMessage(Message& message, Window of, bool const& isOver)
{
    constexpr bool remove = false;
    message = {};
    // isOver is a reference because handlers that run during the peek or ShowChanges may set it.
    // The peek removes nothing, so a message found when the wait is over stays queued.
    while (!PeekMessage(message, of, 0, 0, remove) && !isOver) {
        ShowChanges();
        if (!TheFront() || !TheFront()->WaitForInput(NeedsPainting() ? 0 : TimeToNextTimer()))
            return false;
    }
    return !isOver && PeekMessage(message, of) && message.message != WM_QUIT;
}

LRESULT DispatchMessage(Message const& message)
{
    // A timer with a callback needs no window, hence the test before the window is looked up.
    if (message.message == WM_TIMER && message.lParam) {
        reinterpret_cast<TimerProc>(message.lParam)(message.window, WM_TIMER, message.wParam, message.time);
        return 0;
    }
    if (!RecordOf(message.window))
        return 0;
    auto const answer = SendMessage(message.window, message.message, message.wParam, message.lParam);
    // The handler may have captured the mouse for a button that is no longer down.
    if (message.message >= WM_LBUTTONDOWN && message.message <= WM_MBUTTONDBLCLK)
        EndMissedPress();
    return answer;
}
