#pragma once

#include "platform/windows/Windows.h"

// Work that keeps the program from everything else, such as a SELECT. It asks now and then whether it is
// stopped: by Escape, or because the program or the session is to end. After a second a notice says so.
class LongWork {
public:
    LongWork();
    ~LongWork();
    LongWork(LongWork const&) = delete;
    LongWork& operator=(LongWork const&) = delete;

    bool IsStopped(); // may be asked thousands of times a second

private:
    void ShowNotice();

    unsigned const begin;
    Window notice;
};

// What is at work, and whatever follows before the program listens again.
void StopLongWork();
bool IsWorkStopped(); // for work that looks after the keyboard itself
