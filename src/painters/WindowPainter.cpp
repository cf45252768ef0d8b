#include "painters/WindowPainter.h"

#include "KVUDO90.h"
#include "painters/CommandHandler.h"
#include "surface/PaintedObject.h"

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
    static constexpr CommandHandler<WindowPainter> handlers[] = {
        { 1450, &WindowPainter::Create },
        { openCommand, &WindowPainter::Open },
    };
    if (!RunCommand<WindowPainter>(*this, handlers, command.id))
        LayoutViewBase::OnCommand(command);
}

void WindowPainter::Create(int) { KVWS_CreatePaintSurface(record, { .action = PainterOpenRequest::create }); }

void WindowPainter::Open(int)
{
    if (auto const wanted = std::exchange(awaited, {}))
        KVWS_CreatePaintSurface(record, *wanted);
    else
        ShowPanes();
}
