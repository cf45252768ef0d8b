/*
 * Puts a new control where the armed create tool is pressed. A press on a gridsheet may go to
 * PlaceField instead; otherwise the container under the point is looked up through the shown pages
 * of tabs, the class is chosen, and AddControl makes the control inside one undo group. The tool
 * is put down on the way, unless Shift keeps it for another press. Presses that find no command or
 * no container end early and leave the tool armed.
 */
#include "surface/dragging/CreateToolPress.h"

#include "controls/OleControlObject.h"
#include "painted/GridsheetRoles.h"
#include "painted/MessageBoxes.h"
#include "painted/ObjectPlaces.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"
#include "resources/TextIds.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/CreateCommands.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/gridsheets/PlaceField.h"

namespace {

bool IsTab(ControlObject const& object) { return object.GetTypeCode() == SystemType::Tab; }

// A page's place counts from the origin of its tab, so the point is shifted there first. Null when
// the point misses the page, even if it is on the tab.
ControlObject* ShownPageAt(PainterRecord const& painter, ControlObject const& tab, Point surface)
{
    auto* const page = ShownPageOf(painter, tab);
    bool const isHit = page && page->IsDeclaredHere() && !page->IsLostContainer()
        && PlaceOf(*page).Contains(surface - OriginOf(painter, tab));
    return isHit ? page : nullptr;
}

// The page that lies under the point in a container, which may be a tab itself. Of several the uppermost.
ControlObject* PageAt(PainterRecord const& painter, ControlObject const& container, Point surface)
{
    if (IsTab(container))
        return ShownPageAt(painter, container, surface);
    ControlObject* uppermost = nullptr;
    for (auto const& child : container.GetChildren())
        if (TakesPages(*child) && IsOnScreen(painter, *child)
            && (!uppermost || child->GetAttributes().bringToTop))
            if (auto* const page = ShownPageAt(painter, *child, surface))
                uppermost = page;
    return uppermost;
}

// What a control that is put there lies on: the painted object, or a page through any depth of tabs.
ControlObject* FindDropTarget(PainterRecord const& painter, Point surface)
{
    auto* target = painter.mainObject;
    // Each turn goes one page deeper, and the last page found is the innermost.
    while (auto* const page = PageAt(painter, *target, surface))
        target = page;
    // The target is still a tab only when the painted object is one and no page of it was hit.
    // Then there is nothing to put a control on.
    return IsTab(*target) ? nullptr : target;
}

ClassRef ChosenClass(PainterRecord& painter, CreateCommand const& command)
{
    return command.id == CommandId::ToolUserObject ? FindPlaceableClass(painter, painter.tool.userObjectClass)
                                                   : systemClass(command.type);
}

}

void CreateToolPress(PainterRecord& painter, Point surface)
{
    auto const* const command = FindCreateCommand(painter.tool.command);
    if (!command || !GetClientRect(painter.surfaceWindow).Contains(surface))
        return;
    auto* const gridsheet = GridsheetAt(painter, surface);
    // On a gridsheet that is just one control among others, a command without inGridsheet goes on
    // below and places a normal control. On a painted gridsheet each command ends in PlaceField.
    if (gridsheet && (command->inGridsheet || gridsheet == painter.mainObject))
        return PlaceField(painter, *gridsheet, *command, surface);
    if (command->type == 0) {
        painter.SetTool(CreateTool::none);
        return MessageBeep();
    }
    auto* const container = FindDropTarget(painter, surface);
    if (!container)
        return;
    // Such a page takes no new controls. The class is then left empty, which also puts the tool
    // down despite Shift.
    bool const isFixed = container->IsTabPage() && container->HasUserAncestor();
    auto const ancestor = isFixed ? ClassRef() : ChosenClass(painter, *command);
    bool const placesMore = ancestor && IsDown(VK_SHIFT);
    // Copied before SetTool puts the tool down, because AddControl and the OLE branch need it
    // afterwards.
    auto const document = painter.tool.document;
    if (!placesMore)
        painter.SetTool(CreateTool::none);
    if (isFixed)
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::PageIsUserObject);
    if (!ancestor)
        return;
    // Declared before the selection change and so destroyed after it: the change of selection ends
    // while the undo group is still open.
    UndoGroup const step(painter.services.GetService<UndoManager>(), painter.kind.AddStep());
    SelectionChange selection(painter);
    selection.Clear();
    // Snapped in surface coordinates and only then made relative to the container, so controls in
    // different containers line up on the same dots.
    auto* const control = AddControl(painter,
        { .ancestor = ancestor,
            .container = *container,
            .place = painter.grid.Snap(surface) - OriginOf(painter, *container),
            .document = document });
    // A new tab gets its first page at once. SelectOnly comes after that, so the tab itself ends
    // up as the selection.
    if (control && TakesPages(*control)) {
        InsertTabPage(painter, *control);
        SelectOnly(painter, *control);
    }
    painter.currentObject = control;
    if (auto* const ole = AsOleControl(control); ole && document)
        ole->OpenDocument(); // its picture or name is seen, even when nothing opens it
    else if (ole)
        PostMessage(painter.painterWindow, WM_COMMAND, CommandId::OleInsert);
}
