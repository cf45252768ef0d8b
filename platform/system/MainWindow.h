#pragma once

#include "platform/development/Environment.h"
#include "platform/system/CommandBar.h"
#include "platform/system/StatusLine.h"

// Korvane's main window: menu bar, tool bar, style bar, the work area in which painters open, status line.
class MainWindow final : public ShellWindow {
public:
    explicit MainWindow(Environment&);
    ~MainWindow() override;

    StatusLine& GetStatusLine() { return statusLine; }
    void RefreshCommands(); // brings the buttons in line with the menu

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void Arrange();
    void ShowHintUnder(Window pointed);
    void ShowHintOfItem(int command, unsigned flags);

    Environment& environment;
    Commands commands;
    CommandBar toolBar, styleBar;
    StatusLine statusLine;
    Window const workArea;
};
