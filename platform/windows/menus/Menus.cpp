/*
 * Keeps menus as lists of entries in one table, under number handles; a popup is a menu of its own
 * to which an entry of another menu points. Functions that take an item go through Find, which
 * reads it as a place or, with the help of FindCommand, as a command sought through the popups
 * below. FindCommand answers from a cache that is filled at the first question, so whatever moves
 * entries or changes their commands has to clear it. Changes of state and ModifyMenu tell the
 * watcher; adding and removing do not.
 */
#include "platform/windows/menus/Menus.h"

#include "platform/Log.h"
#include "platform/drawing/Labels.h"
#include "platform/windows/Resources.h"
#include "platform/windows/Windows.h"
#include "platform/windows/menus/MenuEntries.h"
#include "platform/windows/menus/MenuMode.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

namespace {

using Items = std::vector<MenuEntry>;

std::unordered_map<Menu, Items>& Menus()
{
    static std::unordered_map<Menu, Items> menus;
    return menus;
}

// Where the commands of a whole menu stand, until any menu changes. Painters ask for a hundred at a time.
using Places = std::unordered_map<int, MenuItemPlace>;
// The key is the menu that was asked, and its places reach into its popups. A change in a popup
// thus spoils the entries of the menus above it as well, which is why changes clear the whole map
// and not one key.
std::unordered_map<Menu, Places>& KnownPlaces()
{
    static std::unordered_map<Menu, Places> places;
    return places;
}

std::function<void()> watcher;

void TellWatcher()
{
    // Calling an empty std::function throws, and there may be no watcher yet.
    if (watcher)
        watcher();
}

Items* FindItems(Menu menu)
{
    auto const found = Menus().find(menu);
    return found == Menus().end() ? nullptr : &found->second;
}

// Stays good while other menus come and go, since an unordered_map does not move its values. It
// ends with its own menu, and after an insertion or removal the position can mean another entry.
struct FoundItem {
    Items& items;
    std::size_t position;

    MenuEntry* operator->() const { return &items[position]; }
    Items::iterator Iterator() const { return items.begin() + static_cast<std::ptrdiff_t>(position); }
};

std::optional<FoundItem> Find(Menu menu, int item, unsigned flags)
{
    // A place counts in this menu alone, while a command may turn up in a popup, so the menu of
    // the result can differ from the one that was asked.
    std::optional<MenuItemPlace> const place
        = flags & MF_BYPOSITION ? MenuItemPlace { menu, item } : FindCommand(menu, item);
    Items* const items = place ? FindItems(place->menu) : nullptr;
    // Places come unchecked from callers: in a menu of three entries, -1 and 3 both find nothing.
    if (!items || place->position < 0 || static_cast<std::size_t>(place->position) >= items->size())
        return {};
    return FoundItem { *items, static_cast<std::size_t>(place->position) };
}

MenuEntry MakeItem(unsigned flags, Parameter idOrPopup, std::string_view text)
{
    // MF_BYPOSITION only says how the caller names an item. It is no state, and GetMenuState would
    // give it back if it were kept.
    MenuEntry item { flags & ~MF_BYPOSITION, 0, {}, std::string(text) };
    if (flags & MF_POPUP)
        item.popup = Menu(idOrPopup.value);
    else
        item.id = static_cast<int>(idOrPopup.value);
    return item;
}

// Gives the state before.
int ChangeState(Menu menu, int item, unsigned flags, unsigned mask)
{
    auto const found = Find(menu, item, flags);
    if (!found)
        return -1;
    // The mask keeps all other bits of the caller, MF_BYPOSITION among them, out of the entry.
    // Graying an enabled item gives before 0 and after 1, so the exclusive or sets bit 1 alone,
    // and the answer is 0.
    unsigned const before = (*found)->flags & mask, after = flags & mask;
    if (after != before) {
        (*found)->flags ^= before ^ after;
        TellWatcher();
    }
    return static_cast<int>(before);
}

using Rows = std::span<MenuItemResource const>;

// The rows that follow and lie deeper.
Rows TakeRowsBelow(int level, Rows& rest)
{
    // With level 0 and rows of levels 1, 2, 1, 0 that follow, the first three are taken and `rest`
    // begins at the last.
    auto const end = std::ranges::find_if(rest, [level](auto const& row) { return row.level <= level; });
    Rows const below = rest.first(static_cast<std::size_t>(end - rest.begin()));
    rest = rest.subspan(below.size());
    return below;
}

Rows RowsOfPopup(int menu, std::string_view label)
{
    MenuResource const* const resource = FindMenu(menu);
    Rows rest = resource ? resource->items : Rows();
    while (!rest.empty()) {
        MenuItemResource const& row = rest.front();
        // Goes on by one row only, not past the rows below it, so that popups within popups are
        // found too.
        rest = rest.subspan(1);
        if (row.command == 0 && Label(row.text).text == Label(label).text)
            return TakeRowsBelow(row.level, rest);
    }
    return {};
}

Menu MakeMenu(Rows rows)
{
    Menu const menu = CreateMenu();
    while (!rows.empty()) {
        MenuItemResource const& row = rows.front();
        rows = rows.subspan(1);
        if (row.command != 0)
            AppendMenu(menu, row.state, row.command, row.text);
        else if (row.text.empty())
            AppendMenu(menu, MF_SEPARATOR, 0, {});
        else {
            // Taken off `rows` even when the popup is filled from another menu; otherwise these
            // rows would be added to this menu as well.
            Rows const below = TakeRowsBelow(row.level, rows);
            AppendMenu(menu, row.state | MF_POPUP,
                MakeMenu(row.menu ? RowsOfPopup(row.menu, row.text) : below), row.text);
        }
    }
    return menu;
}

// GWL_ID holds the menu of a window only when it is no child; in a child the same place holds its
// number.
bool HasMenuBar(Window window) { return IsWindow(window) && !(StyleOf(window) & WS_CHILD); }

}

std::vector<MenuEntry> const& ItemsOf(Menu menu)
{
    static Items const none;
    Items const* const items = FindItems(menu);
    return items ? *items : none;
}

// Goes depth first, and try_emplace keeps the first place of a command that stands in several.
// Separators and popups have no place of their own but are counted: in 10, separator, 20 the
// command 20 has position 2.
static void AddPlaces(Menu menu, Places& places)
{
    int position = 0;
    for (MenuEntry const& item : ItemsOf(menu)) {
        if (item.popup)
            AddPlaces(item.popup, places);
        else if (!item.IsSeparator())
            places.try_emplace(item.id, MenuItemPlace { menu, position });
        ++position;
    }
}

std::optional<MenuItemPlace> FindCommand(Menu menu, int command)
{
    auto const [known, isNew] = KnownPlaces().try_emplace(menu);
    if (isNew)
        AddPlaces(menu, known->second);
    auto const found = known->second.find(command);
    return found == known->second.end() ? std::nullopt : std::optional(found->second);
}

// Gives the entry of this very menu that is the command or leads to it through its popup, unlike
// FindCommand, which gives the place in the innermost menu.
int PositionTowards(Menu menu, int command)
{
    Items const& items = ItemsOf(menu);
    auto const found = std::ranges::find_if(items, [command](MenuEntry const& item) {
        return item.popup ? PositionTowards(item.popup, command) >= 0
                          : item.id == command && !item.IsSeparator();
    });
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

Menu LoadMenu(int id)
{
    MenuResource const* const resource = FindMenu(id);
    if (!resource) {
        LogLine("There is no menu " + std::to_string(id) + ".");
        return {};
    }
    return MakeMenu(resource->items);
}

Menu CreateMenu()
{
    static std::uintptr_t last = 0;
    // Counts from 1, so that no menu gets the null handle, and a handle that was destroyed is not
    // given out again.
    Menu const menu(++last);
    // Puts an empty list into the table; without it IsMenu would deny the menu and AppendMenu
    // would fail.
    Menus()[menu];
    return menu;
}

Menu CreatePopupMenu() { return CreateMenu(); }

bool DestroyMenu(Menu menu)
{
    KnownPlaces().clear();
    // The node leaves the table before its popups do, so the loop walks a list that the inner
    // calls cannot touch. Plain items have a null popup, for which nothing is found.
    auto const node = Menus().extract(menu);
    if (node.empty())
        return false;
    for (MenuEntry const& item : node.mapped())
        DestroyMenu(item.popup);
    return true;
}

bool IsMenu(Menu menu) { return FindItems(menu); }

int GetMenuItemCount(Menu menu) { return static_cast<int>(ItemsOf(menu).size()); }

Menu GetSubMenu(Menu menu, int position)
{
    auto const found = Find(menu, position, MF_BYPOSITION);
    return found ? (*found)->popup : Menu {};
}

int GetMenuItemID(Menu menu, int position)
{
    auto const found = Find(menu, position, MF_BYPOSITION);
    // A separator made by MakeMenu has the id 0, so it gives 0 and not -1.
    return found && !(*found)->popup ? (*found)->id : -1;
}

std::optional<unsigned> GetMenuState(Menu menu, int item, unsigned flags)
{
    auto const found = Find(menu, item, flags);
    return found ? std::optional((*found)->flags) : std::nullopt;
}

std::string GetMenuString(Menu menu, int item, unsigned flags)
{
    auto const found = Find(menu, item, flags);
    return found ? (*found)->text : std::string();
}

bool AppendMenu(Menu menu, unsigned flags, Parameter idOrPopup, std::string_view text)
{
    KnownPlaces().clear();
    Items* const items = FindItems(menu);
    if (items)
        items->push_back(MakeItem(flags, idOrPopup, text));
    return items;
}

bool InsertMenu(Menu menu, int item, unsigned flags, Parameter idOrPopup, std::string_view text)
{
    auto const before = Find(menu, item, flags);
    // Without such an item the new one goes to the end.
    if (!before)
        return AppendMenu(menu, flags, idOrPopup, text);
    // Has to come after Find, which may have filled the cache again.
    KnownPlaces().clear();
    before->items.insert(before->Iterator(), MakeItem(flags, idOrPopup, text));
    return true;
}

bool ModifyMenu(Menu menu, int item, unsigned flags, Parameter idOrPopup, std::string_view text)
{
    auto const found = Find(menu, item, flags);
    if (!found)
        return false;
    MenuEntry const former = std::exchange(*found->Iterator(), MakeItem(flags, idOrPopup, text));
    // Only these decide what AddPlaces stores; a new text or state leaves the cache as it is.
    if (former.id != (*found)->id || former.popup != (*found)->popup
        || former.IsSeparator() != (*found)->IsSeparator())
        KnownPlaces().clear();
    // The former popup would have no owner left. When the same one is passed again, it lives on.
    if (former.popup != (*found)->popup)
        DestroyMenu(former.popup);
    TellWatcher();
    return true;
}

bool RemoveMenu(Menu menu, int item, unsigned flags)
{
    auto const found = Find(menu, item, flags);
    KnownPlaces().clear();
    if (found)
        found->items.erase(found->Iterator());
    return found.has_value();
}

bool DeleteMenu(Menu menu, int item, unsigned flags)
{
    auto const found = Find(menu, item, flags);
    // Read before the entry is gone, since RemoveMenu leaves the popup alive. A command never
    // finds a popup's entry, so popups are deleted by position.
    Menu const popup = found ? (*found)->popup : Menu {};
    return RemoveMenu(menu, item, flags) && (!popup || DestroyMenu(popup));
}

int EnableMenuItem(Menu menu, int item, unsigned flags)
{
    return ChangeState(menu, item, flags, MF_GRAYED | MF_DISABLED);
}

int CheckMenuItem(Menu menu, int item, unsigned flags) { return ChangeState(menu, item, flags, MF_CHECKED); }

void SetMenuWatcher(std::function<void()> next) { watcher = std::move(next); }

Menu GetMenu(Window window) { return HasMenuBar(window) ? Menu(GetWindowLong(window, GWL_ID)) : Menu {}; }

bool SetMenu(Window window, Menu menu)
{
    if (!HasMenuBar(window))
        return false;
    // Comes first, while the window still has its former menu. That one is not destroyed here and
    // stays with the caller.
    MenuMode::Get().LeaveMenusOf(window);
    SetWindowLong(window, GWL_ID, menu);
    return RefitFrame(window);
}

int TrackPopupMenu(Menu menu, unsigned flags, Point screen, Window owner)
{
    return MenuMode::Get().Track(menu, flags, screen, owner);
}
