/*
 * Keeps the running timers in a list and turns a due one into a WM_TIMER message when TakeTimer is
 * called; nothing fires by itself. Times are tick counts that may wrap round, so they are compared
 * by their signed difference and not directly.
 */
#include "platform/windows/Input.h"
#include "platform/windows/core/MessageQueue.h"

#include <algorithm>

namespace {

struct Timer {
    Window window;
    std::uintptr_t id;
    unsigned interval, due;
    TimerProc procedure;

    bool IsOf(Window owner, std::uintptr_t wanted) const { return window == owner && id == wanted; }
    // Right also when the clock wraps round
    int Remaining() const { return static_cast<int>(due - GetTickCount()); }
};
std::vector<Timer> timers;

}

std::uintptr_t SetTimer(Window window, std::uintptr_t id, unsigned milliseconds, TimerProc procedure)
{
    static std::uintptr_t ownId = 0x10000;
    if (window && !RecordOf(window, "SetTimer"))
        return 0;
    // Without a window the given id is ignored and a new one is chosen, the first being 0x10001.
    if (!window)
        id = ++ownId;
    // Setting a timer that already runs replaces it and starts its time afresh.
    KillTimer(window, id);
    unsigned const interval = std::max(milliseconds, 1u);
    timers.push_back({ window, id, interval, GetTickCount() + interval, procedure });
    // Not the id, which may be 0 for a window's timer and would look like a failure.
    return window ? 1 : id;
}

bool KillTimer(Window window, std::uintptr_t id)
{
    return std::erase_if(timers, [&](Timer const& timer) { return timer.IsOf(window, id); });
}

std::optional<Message> TakeTimer(Window of, unsigned dueBy)
{
    auto const isDue = [&](Timer const& timer) {
        // With due at 5 and dueBy at 0xFFFFFFFE the difference is 7: not due yet, although 5 is
        // the smaller number.
        return static_cast<int>(timer.due - dueBy) <= 0 && (!of || IsWithin(timer.window, of));
    };
    Timer* next = nullptr;
    for (Timer& timer : timers) {
        if (isDue(timer) && (!next || timer.Remaining() < next->Remaining()))
            next = &timer;
    }
    if (!next)
        return {};
    // Counted from now, so missed rounds do not pile up: at an interval of 100, a timer due at
    // 1000 but taken at 1350 is next due at 1450.
    next->due = GetTickCount() + next->interval;
    return Message { next->window, WM_TIMER, next->id, reinterpret_cast<LPARAM>(next->procedure),
        GetTickCount(), GetCursorPos() };
}

std::optional<unsigned> TimeToNextTimer()
{
    if (timers.empty())
        return {};
    auto const next = std::ranges::min_element(timers, {}, &Timer::Remaining);
    return static_cast<unsigned>(std::max(next->Remaining(), 0));
}

void ForgetTimers(Window window)
{
    std::erase_if(timers, [&](Timer const& timer) { return timer.window == window; });
}
