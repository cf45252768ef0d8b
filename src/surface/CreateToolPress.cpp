#include "surface/CreateToolPress.h"

#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Catalogue.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "platform/windows/Windows.h"
#include "resources/TextIds.h"
#include "surface/AddControl.h"
#include "surface/CreateCommands.h"
#include "surface/ObjectPlaces.h"
#include "surface/PainterRecord.h"
#include "surface/SelectionChange.h"

void CreateToolPress(PainterRecord& painter, Point surface)
{
    auto const* const command = FindCreateCommand(painter.tool.command);
    Rect const area = GetClientRect(painter.surfaceWindow);
    if (!command || !area.Contains(surface))
        return;
    bool const placesMore = GetKeyState(VK_SHIFT) & 0x8000;
    if (!placesMore)
        painter.SetTool(CreateTool::none);
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(painter.kind.texts.addStep));
    SelectionChange selection(painter);
    selection.Clear();
    painter.currentObject = AddControl(painter,
        { .ancestor = systemClass(command->type),
            .container = *painter.mainObject,
            .place = painter.grid.Snap(surface) });
}
