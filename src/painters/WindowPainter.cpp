#include "painters/WindowPainter.h"

#include "KVUDO90.h"
#include "controls/WindowRules.h"
#include "painters/PaintedKinds.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/system/RunningWindow.h"
#include "platform/system/UserMessages.h"
#include "surface/Captions.h"
#include "surface/PaintedDocuments.h"

WindowPainter::WindowPainter(Environment& shell, PainterStart start)
    : LayoutPainterBase(shell, windowKind, std::move(start))
{
}

void WindowPainter::OnCommand(Command const& command)
{
    if (command.id == CommandId::Preview)
        Preview();
    else
        LayoutPainterBase::OnCommand(command);
}

void WindowPainter::GetCommandStates(CommandStateTable& table)
{
    LayoutPainterBase::GetCommandStates(table);
    table.Add(CommandId::Preview, record.mainObject);
}

// As it is drawn, saved or not.
void WindowPainter::Preview()
{
    hub.Notify(NotifyCode::CommitEdits);
    bool const isStored = !record.modified && !record.isUntitled;
    if (!isStored && !KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview))
        return;
    PaintedDocuments const documents(record);
    auto messages = vmRunClass(environment, record.mainObject->GetClassRef());
    if (!messages.empty())
        sysSetMessageList(environment, record.frameWindow, std::move(messages));
}

bool HasNeededMenu(PainterRecord& painter)
{
    auto const& window = *painter.mainObject;
    if (!IsMdiFrame(window.GetAttributes()) || !window.GetPropertyText(Property::MenuName).empty())
        return true;
    sysMessageBox(painter.environment, painter.frameWindow, GetKindName(painter), MB_ICONEXCLAMATION,
        TextId::MdiFrameNeedsMenu);
    return false;
}
