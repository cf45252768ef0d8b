#pragma once

#include "platform/windows/core/WindowTree.h"

void QueueMessage(Message const&);
// GetMessage that also ends when what a loop waits for has happened: the next message is for the loop
// outside.
bool WaitForMessage(Message&, Window of, bool const& isOver);

// Timers of windows and of nobody.
std::optional<Message> TakeTimer(Window of, unsigned dueBy); // one whose time had come by then
std::optional<unsigned> TimeToNextTimer(); // milliseconds; none: no timer runs
void ForgetTimers(Window);
