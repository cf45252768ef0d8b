#include "painters/WindowPainter.h"

#include "KVUDO90.h"

static constexpr int openCommand = 2300;

WindowPainter::WindowPainter(Environment& shell)
    : LayoutViewBase(shell, KindCode::window)
{
}

PainterWindowRecord WindowPainter::GetWindowRecord() const
{
    return { .menu = 6198,
        .shortcutMenu = 7506,
        .accelerators = 6008,
        .procedure = KV_WndProc,
        .painterType = 1037,
        .icon = 6032 };
}

void WindowPainter::Start() { PostMessage(window, WM_COMMAND, openCommand); }

void WindowPainter::OnCommand(Command const& command)
{
    if (command.id == openCommand)
        ShowPanes();
    else
        LayoutViewBase::OnCommand(command);
}
