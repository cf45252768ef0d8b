#include "painters/WindowPainter.h"

#include "KVUDO90.h"
#include "painters/CommandHandler.h"
#include "painters/SaveQuestion.h"
#include "platform/development/CommandIds.h"
#include "platform/system/RunningWindow.h"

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

void WindowPainter::Start() { PostMessage(window, WM_COMMAND, CommandId::FileOpen); }

void WindowPainter::OnCommand(Command const& command)
{
    static constexpr CommandHandler<WindowPainter> handlers[] = {
        { CommandId::FileNew, &WindowPainter::Create },
        { CommandId::Preview, &WindowPainter::Preview },
        { CommandId::FileOpen, &WindowPainter::Open },
        { CommandId::WindowInherit, &WindowPainter::Inherit },
    };
    if (!RunCommand<WindowPainter>(*this, handlers, command.id))
        LayoutViewBase::OnCommand(command);
}

void WindowPainter::GetCommandStates(CommandStateTable& table)
{
    LayoutViewBase::GetCommandStates(table);
    table.Add(CommandId::Preview, record.mainObject);
}

// As it is drawn, saved or not.
void WindowPainter::Preview(int)
{
    hub.Notify(NotifyCode::CommitEdits);
    bool const isStored = !record.modified && !record.isUntitled;
    if (isStored || KVWS_GroupSave(record, false, false))
        vmRunClass(environment, record.mainObject->GetClassRef());
}

void WindowPainter::Create(int)
{
    if (AskToSave(record, Changes::mayBeLost))
        KVWS_CreatePaintSurface(record, { .action = PainterOpenRequest::create });
}

void WindowPainter::Open(int)
{
    if (auto const wanted = std::exchange(awaited, {}))
        KVWS_CreatePaintSurface(record, *wanted);
    else
        OpenChosen(ChooseFor::opening);
}

void WindowPainter::Inherit(int) { OpenChosen(ChooseFor::inheriting); }

void WindowPainter::OpenChosen(ChooseFor purpose)
{
    if (!AskToSave(record, Changes::mayBeLost))
        return;
    if (auto const wanted = libSelectObjectDialog(environment, EntryKind::window, window, purpose))
        KVWS_CreatePaintSurface(record, *wanted);
    else if (!record.mainObject)
        PostMessage(record.frameWindow, WM_CLOSE);
}
