#pragma once

#include "platform/windows/Windows.h"

#include <chrono>

// Work that keeps the program from everything else, such as a SELECT. It asks now and then whether it is
// stopped: by Escape, or by the end of the session. After a second a notice says so.
class LongWork {
public:
    LongWork();
    ~LongWork();
    LongWork(LongWork const&) = delete;
    LongWork& operator=(LongWork const&) = delete;

    bool IsStopped();
    bool IsStoppedLately(); // the same for who asks thousands of times a second: the desktop takes its time

private:
    void ShowNotice();

    using Clock = std::chrono::steady_clock;

    unsigned const begin;
    Clock::time_point lastLook = Clock::now(); // for keys
    Window notice;
};

// What is at work, and whatever follows before the program listens again.
void StopLongWork();
