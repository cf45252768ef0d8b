/*
 * Builds the frame around the painters and keeps it laid out: two command bars, the MDI work area
 * and the status line. The constructor publishes the window through the environment and the
 * service registry, and the destructor takes that back. Commands other than exit pass through
 * DefFrameProc, which hands them to the active MDI child.
 */
#include "platform/system/MainWindow.h"

#include "platform/system/ShellResources.h"
#include "platform/system/ToolPictures.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"

namespace {

constexpr int separator = CommandBar::separator;
// What most painters offer; grey while none is open.
constexpr int toolCommands[]
    = { 1452, separator, 1260, 1262, 1264, separator, 1258, 1348, separator, 1414, 1456, separator, 2290 };
constexpr int styleCommands[] = { 600, 602, 604, 1084, 1086, 1088, separator, 1092, 1094, 1096 };

Menu MakeMenu()
{
    // The menus and pictures must be registered before LoadMenu. This runs while the base class is
    // being set up, thus before the bars are made.
    AddResources(shellResources);
    AddResources(toolPictures);
    Menu const menu = LoadMenu(designMenu);
    InsertMenu(menu, 0, MF_BYPOSITION | MF_POPUP, LoadMenu(fileMenu), "&File");
    return menu;
}

}

MainWindow::MainWindow(Environment& shared)
    : ShellWindow({ .className = "Korvane",
        .name = "Korvane",
        .style = WS_POPUP | WS_CLIPCHILDREN,
        .menuOrId = MakeMenu() })
    , environment(shared)
    , commands(GetMenu(window))
    , toolBar(window, commands)
    , styleBar(window, commands)
    , statusLine(window)
    , workArea(CreateWindowEx(
          WS_EX_CLIENTEDGE, "MDICLIENT", "", WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 0, 0, window))
{
    environment.mainWindow = window;
    environment.mdiClient = workArea;
    environment.services.RegisterService<MainWindow>(*this);
    // Lets the keys of MDI windows, such as Ctrl+F4 and Ctrl+F6, work. The filter holds this, so
    // the destructor has to remove it.
    SetMessageFilter([this](Message const& message) { return TranslateMDISysAccel(workArea, message); });
    commands.SetState(exitCommand, ButtonState::normal);
    toolBar.SetCommands(toolCommands);
    styleBar.SetCommands(styleCommands);
    sysShowMessage(environment, 0, MessageSource::program);
    // Comes last, because the WM_SIZE it causes arranges the bars, the status line and the work
    // area, which must exist by then.
    ShowWindow(window, SW_MAXIMIZE);
}

MainWindow::~MainWindow()
{
    SetMessageFilter(nullptr);
    environment.services.Revoke<MainWindow>();
    environment.mainWindow = environment.mdiClient = {};
    RemoveResources(toolPictures);
    RemoveResources(shellResources);
}

void MainWindow::RefreshCommands()
{
    toolBar.Refresh();
    styleBar.Refresh();
}

LRESULT MainWindow::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        Arrange();
        return 0;
    case WM_COMMAND:
        if (wParam != exitCommand)
            break;
        // Posted and not sent, so that the command has been dealt with before closing begins.
        PostMessage(window, WM_CLOSE);
        return 0;
    case WM_MENUSELECT:
        ShowHintOfItem(LOWORD(wParam), HIWORD(wParam));
        // Breaks instead of returning, so that the frame still does its usual work for the
        // message.
        break;
    case WM_SETCURSOR:
        ShowHintUnder(Window(wParam));
        break;
    case WM_DESTROY:
        PostQuitMessage(0);
        return 0;
    }
    return DefFrameProc(window, workArea, message, wParam, lParam);
}

// Bars on top, the status line at the bottom, the work area between them.
void MainWindow::Arrange()
{
    Rect rest = GetClientRect(window);
    for (CommandBar const* const bar : { &toolBar, &styleBar }) {
        MoveWindow(bar->GetHandle(), 0, rest.top, rest.Width(), CommandBar::height);
        rest.top += CommandBar::height;
    }
    // In a very low window the status line would reach above the bars; the limit keeps the height
    // of the work area from going below 0.
    rest.bottom = std::max(rest.top, rest.bottom - StatusLine::Height());
    MoveWindow(statusLine.GetHandle(), 0, rest.bottom, rest.Width(), StatusLine::Height());
    MoveWindow(workArea, 0, rest.top, rest.Width(), rest.Height());
}

void MainWindow::ShowHintUnder(Window pointed)
{
    std::optional<int> command;
    for (CommandBar const* const bar : { &toolBar, &styleBar }) {
        if (pointed == bar->GetHandle())
            command = bar->CommandAt(ScreenToClient(pointed, GetCursorPos()));
    }
    // When the pointer is over neither bar, this clears the last hint.
    statusLine.ShowHint(command ? Commands::HintOf(*command) : "");
}

void MainWindow::ShowHintOfItem(int command, unsigned flags)
{
    // For a submenu the number is its position and not a command. When the menu closes, the flags
    // are 0xFFFF, which includes MF_POPUP, so the hint is cleared then as well.
    statusLine.ShowHint(flags & MF_POPUP ? "" : Commands::HintOf(command));
}
