/*
 * Builds menu bars by loading menu resources and moving items between them, and lists the open
 * painters at the end of the Window menu. A bar starts from the design menu with its commands
 * greyed; a File menu goes in front and a Window menu behind, and the key names are written into
 * the captions last, once the items are in place. ListPainters can run again on the same bar,
 * because it first drops what an earlier run added.
 */
#include "platform/system/frame/MenuBars.h"

#include "platform/development/CommandIds.h"
#include "platform/system/ShellResources.h"
#include "platform/windows/Messages.h"
#include "platform/windows/menus/MenuEntries.h"

#include <algorithm>

namespace {

// ListPainters deletes from this index on, so the number must match the items that the windowMenu
// resource brings along.
constexpr int ownWindowItems = 5; // the rest of the Window menu are open painters

void GreyAll(Menu menu)
{
    for (int i = 0; i < GetMenuItemCount(menu); ++i) {
        // The popups themselves stay enabled, so a menu still opens and shows its grey commands.
        if (Menu const popup = GetSubMenu(menu, i))
            GreyAll(popup);
        else
            EnableMenuItem(menu, i, MF_BYPOSITION | MF_GRAYED);
    }
}

Menu LoadGreyMenu(int id) // until somebody reports what can be used
{
    Menu const menu = LoadMenu(id);
    GreyAll(menu);
    return menu;
}

void MoveFirstItem(Menu from, Menu to, int place)
{
    if (GetMenuItemCount(from) == 0)
        return;
    Menu const popup = GetSubMenu(from, 0);
    InsertMenu(to, place, MF_BYPOSITION | *GetMenuState(from, 0, MF_BYPOSITION),
        popup ? Parameter(popup) : GetMenuItemID(from, 0), GetMenuString(from, 0, MF_BYPOSITION));
    // RemoveMenu detaches a popup without destroying it; DeleteMenu would destroy the one that the
    // target has just received.
    RemoveMenu(from, 0, MF_BYPOSITION);
}

void MoveFirstPopup(int fromMenu, Menu to, int place)
{
    Menu const menu = LoadMenu(fromMenu);
    MoveFirstItem(menu, to, place);
    DestroyMenu(menu);
}

// The place of an item that only marks it and goes now; `otherwise` when there is none.
int TakeMark(Menu popup, int mark, int otherwise)
{
    for (int i = 0; i < GetMenuItemCount(popup); ++i) {
        if (GetMenuItemID(popup, i) == mark) {
            DeleteMenu(popup, i, MF_BYPOSITION);
            return i;
        }
    }
    return otherwise;
}

void InsertLine(Menu popup, int place) { InsertMenu(popup, place, MF_BYPOSITION | MF_SEPARATOR, 0, {}); }

// A painter's File menu marks the places for the shell's items: New and Open, a line, Exit.
void AddShellItems(Menu file)
{
    Menu const items = LoadMenu(fileMenu);
    // The last item is kept back for the bottom: of four items, three go to the first mark and the
    // fourth comes after the line.
    int const itemsAbove = GetMenuItemCount(items) - 1;
    int const top = TakeMark(file, CommandId::FileGroupMark1, 0);
    for (int i = 0; i < itemsAbove; ++i)
        MoveFirstItem(items, file, top + i);
    // 0 stands for no mark, but also for a mark in the first place, where a line would have
    // nothing above it.
    if (int const middle = TakeMark(file, CommandId::FileGroupMark2, 0))
        InsertLine(file, middle);
    // Looked up after the insertions above, which shift the places below them. Without a mark, the
    // line and the last item go to the end.
    int const bottom = TakeMark(file, CommandId::FileGroupMark3, GetMenuItemCount(file));
    InsertLine(file, bottom);
    MoveFirstItem(items, file, bottom + 1);
    DestroyMenu(items);
}

std::string KeyText(AcceleratorResource const& key)
{
    struct Name {
        int key;
        char const* text;
    };
    static constexpr Name names[] = { { VK_DELETE, "Del" }, { VK_ESCAPE, "Esc" }, { VK_INSERT, "Ins" } };
    std::string text;
    for (auto const& [modifier, name] :
        { std::pair(FCONTROL, "Ctrl+"), std::pair(FALT, "Alt+"), std::pair(FSHIFT, "Shift+") })
        text += key.modifiers & modifier ? name : "";
    // The codes of the function keys are consecutive: VK_F5 lies 4 above VK_F1 and gives "F5".
    if (key.key >= VK_F1 && key.key <= VK_F12)
        return text + "F" + std::to_string(key.key - VK_F1 + 1);
    auto const named = std::ranges::find(names, key.key, &Name::key);
    // The virtual key codes of letters and digits equal their characters, so FCONTROL with 0x53
    // becomes "Ctrl+S".
    return named == std::end(names) ? text + static_cast<char>(key.key) : text + named->text;
}

// The captions have none of their own, so no menu names a key that does nothing.
void ShowKeys(Menu bar, int accelerators)
{
    auto const* const table = accelerators ? FindAccelerators(accelerators) : nullptr;
    if (!table)
        return;
    // Commands that the bar lacks are skipped. The old state is handed back because ModifyMenu
    // replaces the flags, and a grey item would otherwise become usable.
    for (AcceleratorResource const& key : table->keys)
        if (auto const state = GetMenuState(bar, key.command, MF_BYCOMMAND))
            ModifyMenu(bar, key.command, *state, key.command,
                GetMenuString(bar, key.command, MF_BYCOMMAND) + '\t' + KeyText(key));
}

// "&" would mark a letter.
std::string LabelOf(std::string_view text)
{
    // "R&D" becomes "R&&D", which a menu shows as "R&D".
    std::string label;
    for (char const letter : text)
        label.append(letter == '&' ? 2 : 1, letter);
    return label;
}

}

Menu MakeShellMenuBar()
{
    Menu const bar = LoadGreyMenu(designMenu);
    InsertMenu(bar, 0, MF_BYPOSITION | MF_POPUP, LoadMenu(fileMenu), "&File");
    AppendMenu(bar, MF_POPUP, LoadGreyMenu(windowMenu), "&Window");
    EnableMenuItem(bar, CommandId::ShowLibraries, MF_ENABLED);
    ShowKeys(bar, designMenu);
    return bar;
}

Menu MakePainterMenuBar(PainterWindowRecord const& painter)
{
    Menu const bar = LoadGreyMenu(designMenu);
    if (painter.shortcutMenu) {
        // Must come before the Window menu is appended, while the last popup is still that of the
        // design menu.
        Menu const design = GetSubMenu(bar, GetMenuItemCount(bar) - 1);
        AppendMenu(design, MF_SEPARATOR, 0, {});
        MoveFirstPopup(painter.shortcutMenu, design, GetMenuItemCount(design));
    }
    MoveFirstPopup(painter.menu, bar, 0);
    AddShellItems(GetSubMenu(bar, 0));
    AppendMenu(bar, MF_POPUP, LoadMenu(windowMenu), "&Window");
    for (int const keys : { designMenu, painter.accelerators })
        ShowKeys(bar, keys);
    return bar;
}

void ListPainters(Menu bar, std::vector<PainterTitle> const& painters)
{
    Menu const popup = GetSubMenu(bar, PositionTowards(bar, CommandId::WindowCascade));
    // Deleting at one index moves the next item up to it: with 8 items it takes 3 rounds to get
    // back to 5.
    while (GetMenuItemCount(popup) > ownWindowItems)
        DeleteMenu(popup, ownWindowItems, MF_BYPOSITION);
    if (!painters.empty())
        AppendMenu(popup, MF_SEPARATOR, 0, {});
    // Commands follow the order of the vector: the third painter gets WindowOfPainter + 2, so
    // finding a painter by its command needs the same order.
    int command = CommandId::WindowOfPainter;
    for (auto const& [title, isInFront] : painters)
        AppendMenu(popup, isInFront ? MF_CHECKED : MF_STRING, command++, LabelOf(title));
}
