#pragma once

#include "platform/windows/core/WindowTree.h"

void QueueMessage(Message const&);
// GetMessage that also gives up when what a loop waits for has happened, though no message came of it.
bool WaitForMessage(Message&, Window of, bool const& isOver);

// Timers of windows and of nobody.
std::optional<Message> TakeTimer(Window of); // one whose time has come
std::optional<unsigned> TimeToNextTimer(); // milliseconds; none: no timer runs
void ForgetTimers(Window);
