#pragma once

#include "platform/windows/LongWork.h"

#include <string>

// Appears when a report takes long, and tells what is being printed. While a report runs, nothing else of the
// program can be used: only this window gets its messages.
class CancelWindow {
public:
    explicit CancelWindow(Window owner);
    ~CancelWindow();
    CancelWindow(CancelWindow const&) = delete;
    CancelWindow& operator=(CancelWindow const&) = delete;

    void Tell(std::string_view title);
    bool WasPressed(); // after it has seen what the developer did

private:
    void Show();

    LongWork const work; // who closes the program does not wait for the last page
    Window const owner;
    unsigned const begin;
    std::string caption;
    Window window;
};
