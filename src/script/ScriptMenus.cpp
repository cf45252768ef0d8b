/*
 * Loads the context menus of script and prototype, fits them to the view and shows them at a point
 * on the screen. For the script's menu the states come from one table taken from the view:
 * GreyMenu walks the items for what is enabled, then the marks are set. ShowStatesIn does this for
 * a host's menu too, which is why items that the table lacks keep their look.
 */
#include "script/ScriptMenus.h"

#include "foundation/CommandMarks.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/windows/menus/Menus.h"
#include "resources/MenuIds.h"
#include "resources/TextIds.h"
#include "script/ScriptView.h"
#include "surface/ContextMenu.h"

#include <algorithm>

// What the table does not know stays as it is.
static void GreyMenu(Menu menu, CommandStateTable const& table)
{
    for (int i = 0; i < GetMenuItemCount(menu); ++i) {
        // An item that opens a submenu has no command to look up, so the walk goes into it
        // instead.
        if (Menu const popup = GetSubMenu(menu, i)) {
            GreyMenu(popup, table);
            continue;
        }
        auto const state
            = std::ranges::find(table.states, GetMenuItemID(menu, i), &CommandStateTable::Entry::command);
        if (state != table.states.end())
            EnableMenuItem(menu, i,
                MF_BYPOSITION | (state->state & CommandStateTable::Enabled ? MF_ENABLED : MF_GRAYED));
    }
}

// "Delete Event" or "Delete Function"
static void NameDeletion(Menu popup, ScriptView const& view)
{
    // No state means that the popup lacks the item. ModifyMenu sets the state anew from its flags,
    // so the old one is passed along; otherwise a greyed item would come back enabled.
    if (auto const state = GetMenuState(popup, CommandId::ScriptDelete, MF_BYCOMMAND))
        ModifyMenu(popup, CommandId::ScriptDelete, MF_BYCOMMAND | *state, CommandId::ScriptDelete,
            LoadString(view.Script().Shown().Place().kind == CodeKind::function ? TextId::DeleteFunction
                                                                                : TextId::DeleteEvent));
}

void ShowStatesIn(Menu menu, ScriptView const& view)
{
    auto const table = view.States();
    GreyMenu(menu, table);
    // Entries with neither bit are no toggles and get no mark.
    for (auto const [command, state] : table.states)
        if (state & (CommandStateTable::Checked | CommandStateTable::Unchecked))
            ShowMark(menu, command, state & CommandStateTable::Checked);
}

void ShowScriptMenu(ScriptView& view, ScriptMenu part, Point screen)
{
    constexpr int pasteSpecial = 3;
    Menu const menu = LoadMenu(MenuId::Script);
    ShowStatesIn(menu, view);
    Menu shownPart = GetSubMenu(menu, 0);
    NameDeletion(shownPart, view);
    // A part is reached in steps: the popup, its submenu at position 3, and from functions on a
    // submenu of that one. functions gives index 0 and the enumerator after it 1, so their order
    // must match the menu resource.
    if (part != ScriptMenu::whole)
        shownPart = GetSubMenu(shownPart, pasteSpecial);
    if (part >= ScriptMenu::functions)
        shownPart = GetSubMenu(shownPart, static_cast<int>(part) - static_cast<int>(ScriptMenu::functions));
    TrackPopupMenu(shownPart, TPM_RIGHTBUTTON, screen, view.GetViewWindow());
    // Destroys the submenus along with it, so it has to wait until TrackPopupMenu has returned.
    DestroyMenu(menu);
}

void ShowPrototypeMenu(ScriptView& view, Point screen)
{
    view.Activate();
    bool const isGlobal = IsFunctionObject(view.environment.runtime, view.Script().Shown().Place().object);
    Menu const menu = LoadMenu(isGlobal ? MenuId::FunctionPrototype : MenuId::EventPrototype);
    Menu const popup = GetSubMenu(menu, 0);
    NameDeletion(popup, view);
    GreyContextMenu(*view.Painter(), popup);
    // Needs a view that has a prototype; in a view of declarations the pointer is null.
    if (view.Desk().prototype->HasLabels())
        CheckMenuItem(popup, CommandId::ShowLabels, MF_BYCOMMAND | MF_CHECKED);
    TrackPopupMenu(popup, TPM_RIGHTBUTTON, screen, view.GetViewWindow());
    DestroyMenu(menu);
}
