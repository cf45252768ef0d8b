/*
 * Adds a preview to the commands of the layout painters, and checks that an MDI frame names a
 * menu. What is not the preview command goes on to the base class.
 */
#include "painters/WindowPainter.h"

#include "controls/WindowRules.h"
#include "painters/PaintedKinds.h"
#include "painters/Preview.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/system/UserMessages.h"
#include "surface/Captions.h"

WindowPainter::WindowPainter(Environment& shell, PainterStart start)
    : LayoutPainterBase(shell, windowKind, std::move(start))
{
}

void WindowPainter::OnCommand(Command const& command)
{
    if (command.id == CommandId::Preview)
        Preview(record);
    else
        LayoutPainterBase::OnCommand(command);
}

void WindowPainter::GetCommandStates(CommandStateTable& table)
{
    LayoutPainterBase::GetCommandStates(table);
    table.Add(CommandId::Preview, record.mainObject);
}

// The main object is read without a test, so it has to exist. A message appears only when false is
// returned, for a frame with an empty menu name.
bool HasNeededMenu(PainterRecord& painter)
{
    auto const& window = *painter.mainObject;
    if (!IsMdiFrame(window.GetAttributes()) || !window.GetPropertyText(Property::MenuName).empty())
        return true;
    sysMessageBox(painter.environment, painter.frameWindow, GetKindName(painter), MB_ICONEXCLAMATION,
        TextId::MdiFrameNeedsMenu);
    return false;
}
