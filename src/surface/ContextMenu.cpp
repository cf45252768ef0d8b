/*
 * Chooses, prepares and shows the menu for a right click in a painter. The pressed object, or the
 * main object if none was pressed, determines the menu resource; then commands are greyed or
 * marked by their present state. Loading is separate from showing, and whoever loads a menu has to
 * destroy it. The painter record carries the current object and the point of the click on to the
 * commands.
 */
#include "surface/ContextMenu.h"

#include "KVUDO90.h"
#include "foundation/CommandMarks.h"
#include "painted/BandPlaces.h"
#include "painted/HostObjects.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Resources.h"
#include "resources/MenuIds.h"
#include "resources/TextIds.h"
#include "surface/clipboard/PasteControls.h"

#include <algorithm>

namespace {

struct MenuOfKind {
    TypeCode kind;
    int menu;
};
constexpr MenuOfKind menusOfKinds[] = {
    { SystemType::Gridsheet, MenuId::Gridsheet },
    { SystemType::OleControl, MenuId::OleControl },
    { SystemType::OleCustomControl, MenuId::OleCustomControl },
    { SystemType::Tab, MenuId::Tab },
    { SystemType::Menu, MenuId::TreeMenuItem },
    { SystemType::MenuCascade, MenuId::TreeMenuItem },
    { SystemType::Line, MenuId::Shape },
    { SystemType::Oval, MenuId::Shape },
    { SystemType::Rectangle, MenuId::Shape },
    { SystemType::RoundRectangle, MenuId::Shape },
};

// There are none in forms, nor in some modes of the shell.
bool CanEditScripts(PainterRecord const& painter)
{
    return !painter.kind.isForm && !painter.environment.IsRestricted();
}

void ShowCommandStates(PainterRecord const& painter, ControlObject const& object, Menu menu)
{
    GreyContextMenu(painter, menu);
    if (!CanPasteControlsAt(object))
        EnableMenuItem(menu, CommandId::EditPasteHere, MF_BYCOMMAND | MF_GRAYED);
}

// It takes pages or a document like one on a window.
bool IsPaintedControl(ControlObject const& object)
{
    auto const kind = object.GetTypeCode();
    return object.IsMainObject() && (kind == SystemType::Tab || kind == SystemType::OleControl);
}

// The order of the tests matters. A painted control is a main object too, so it comes first; main
// objects are dealt with before the test for a parent; and a band as parent outweighs the object's
// own kind, so a line on a band gets the menu of form objects.
int MenuOf(PainterRecord const& painter, ControlObject const& object)
{
    auto const own = std::ranges::find(menusOfKinds, object.GetTypeCode(), &MenuOfKind::kind);
    if (IsPaintedControl(object))
        return own->menu;
    if (object.IsMainObject())
        return painter.kind.HasSurface() && object.HasLockedLayout() ? MenuId::ExternalObject
                                                                     : painter.kind.contextMenu;
    if (!object.parent)
        return MenuId::NonVisualObject;
    if (object.IsTabPage())
        return MenuId::TabPage;
    if (IsBand(*object.parent))
        return MenuId::FormObject;
    if (own == std::end(menusOfKinds))
        return MenuId::Control;
    // Only the gridsheet has other menus for when scripts cannot be edited; the other rows hold
    // either way.
    if (own->menu != MenuId::Gridsheet || CanEditScripts(painter))
        return own->menu;
    return painter.kind.isForm ? MenuId::GridsheetOfForm : MenuId::GridsheetWithoutScripts;
}

}

void GreyContextMenu(PainterRecord const& painter, Menu menu)
{
    // Gives the window the message that precedes a popup, so that whatever it updates then is done
    // before the states are asked.
    SendMessage(painter.painterWindow, WM_INITMENUPOPUP);
    for (int i = 0; i < GetMenuItemCount(menu); ++i) {
        int const command = GetMenuItemID(menu, i);
        auto const state = sysGetButtonState(painter.environment, painter.painterWindow, command);
        // Only greys and marks. Nothing is enabled again, so the menu should be freshly loaded.
        if (state == ButtonState::disabled)
            EnableMenuItem(menu, i, MF_BYPOSITION | MF_GRAYED);
        else if (state == ButtonState::pressed)
            ShowMark(menu, command, true);
    }
}

Menu LoadContextMenu(PainterRecord& painter, ControlObject* control)
{
    auto* const object = control ? control : painter.mainObject;
    // A click beside all controls leaves this null, unless the main object is itself a painted
    // control. It is set before the states are asked, as these may depend on it.
    painter.currentObject = object && IsPaintedControl(*object) ? object : control;
    int const id = object ? MenuOf(painter, *object) : 0;
    Menu const menu = id ? LoadMenu(id) : Menu();
    // Also leaves when there is no object at all, so the lines below can rely on one.
    if (!menu)
        return menu;
    if (!CanEditScripts(painter)) // buttons have an action in place of one
        ModifyMenu(menu, CommandId::ScriptEditItem, MF_BYCOMMAND, CommandId::ScriptEditItem,
            LoadString(TextId::ActionCommand));
    // The resource is a bar whose first entry is the popup; the bar is what gets returned and
    // later destroyed.
    ShowCommandStates(painter, *object, GetSubMenu(menu, 0));
    return menu;
}

void KVWS_RightMouse(PainterRecord& painter, ControlObject* pressed, Point screen)
{
    if (pressed && !HasObject(painter, *pressed))
        return;
    Menu const menu = LoadContextMenu(painter, pressed);
    if (!menu)
        return;
    Rect const desktop = GetWindowRect(GetDesktopWindow());
    // Kept in screen coordinates for a paste chosen from the menu, and held within the desktop:
    // with a left edge of 0, an x of -5 becomes 0.
    painter.pastePoint = { std::clamp(screen.x, desktop.left, desktop.right),
        std::clamp(screen.y, desktop.top, desktop.bottom) };
    TrackPopupMenu(GetSubMenu(menu, 0), TPM_RIGHTBUTTON, painter.pastePoint, painter.environment.mainWindow);
    // Destroying the bar destroys its popup as well.
    DestroyMenu(menu);
}
