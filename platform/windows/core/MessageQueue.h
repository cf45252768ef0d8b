#pragma once

#include "platform/windows/core/WindowTree.h"

void QueueMessage(Message const&);

// Timers of windows and of nobody.
std::optional<Message> TakeTimer(Window of); // one whose time has come
std::optional<unsigned> TimeToNextTimer(); // milliseconds; none: no timer runs
void ForgetTimers(Window);
