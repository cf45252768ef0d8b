/*
 * Runs the open menus as a stack of levels, with the bar or a first popup at the bottom and each
 * further popup opened from the level before it. Begin ends an earlier run, grabs the input and
 * tells the owner; Leave gives the input back and closes everything. Mouse and keys meet in Mark,
 * OpenMarked and Activate, and a command goes out through Choose. Messages sent to the owner on
 * the way may end the menus before they return, which is why `isOver` and the number of levels are
 * looked at again afterwards.
 */
#include "platform/windows/menus/MenuMode.h"

#include "platform/CodePage.h"
#include "platform/drawing/Labels.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/menus/MenuBar.h"
#include "platform/windows/menus/MenuLayout.h"

#include <algorithm>
#include <utility>

namespace {

constexpr unsigned hoverDelay = 250; // on its way to a popup the pointer may cross other items
constexpr int menusClosed = 0xFFFF; // flags of WM_MENUSELECT at the end

// Grey items are not skipped: keys can mark them, but Activate does not choose them.
bool IsSkippedByKeys(MenuEntry const& item)
{
    return item.IsSeparator() || (item.flags & MF_SYSMENU && !item.popup);
}

bool HasKey(MenuEntry const& item, int key) { return Label(item.text).Key() == key; }

// An item that has a key of its own does not answer to its first letter.
bool BeginsWithKey(MenuEntry const& item, int key)
{
    Label const label(item.text);
    return !label.Key() && !label.text.empty() && label.LetterAt(0) == key;
}

// Their codes are those of their characters. Other keys choose by what they type, such as umlauts.
bool IsLetterOrDigit(int key) { return (key >= 'A' && key <= 'Z') || (key >= '0' && key <= '9'); }

}

MenuMode& MenuMode::Get()
{
    static MenuMode mode;
    return mode;
}

void MenuMode::MarkBarItem(Window forOwner, int item)
{
    Menu const bar = GetMenu(forOwner);
    Begin(forOwner, bar, WM_COMMAND);
    // The owner may have left the menus while it handled WM_INITMENU. The levels are empty then,
    // and the calls that PullDown and PressBarItem make for level 0 do nothing.
    if (isOver)
        return;
    levels.push_back({ .menu = bar });
    Mark(0, item);
}

// Unlike PressBarItem, this also marks the first item of the popup, as suits the keyboard.
void MenuMode::PullDown(Window forOwner, int item)
{
    MarkBarItem(forOwner, item);
    Activate(0);
}

void MenuMode::PressBarItem(Window forOwner, int item)
{
    MarkBarItem(forOwner, item);
    // Has to follow MarkBarItem, since Begin clears it. While it is set, letting go outside the
    // menus leaves them.
    isPressed = true;
    OpenMarked(0);
}

void MenuMode::OpenSystemMenu(Window forOwner, Menu menu, Rect icon)
{
    Begin(forOwner, menu, WM_SYSCOMMAND);
    OpenPopup(menu, 0, icon, PopupSide::below);
}

int MenuMode::Track(Menu menu, unsigned flags, Point screen, Window forOwner)
{
    if (!IsMenu(menu) || !IsWindow(forOwner))
        return 0;
    // With TPM_RETURNCMD the message is WM_NULL, and Choose posts nothing; the caller has only the
    // result.
    Begin(forOwner, menu, flags & TPM_RETURNCMD ? WM_NULL : WM_COMMAND);
    OpenPopup(menu, 0, RectAt(screen, {}), PopupSide::belowPoint);
    ModalWait const wait { .kind = ModalWait::Kind::menu, .window = forOwner, .menu = menu };
    if (!RunModalLoop(wait, isOver))
        Leave();
    // Still there after Leave, because only Begin resets it.
    return choice;
}

// Sets `isOver` before anything else, so that a further call during the closing, such as from
// OnLost, returns at once. `owner` is kept, as Choose still posts to it.
void MenuMode::Leave()
{
    if (std::exchange(isOver, true))
        return;
    ReleaseGrab(*this);
    CloseFrom(0);
    SendMessage(owner, WM_MENUSELECT, MAKELONG(0, menusClosed));
}

void MenuMode::LeaveMenusOf(Window window)
{
    if (window == owner)
        Leave();
}

MenuMode::BarMark MenuMode::MarkOfBar(Window window) const
{
    if (!HasBar() || owner != window)
        return {};
    return { levels.front().marked, levels.size() > 1 };
}

std::optional<Rect> MenuMode::PlaceOnTheWayTo(int command) const
{
    // From the innermost level outwards: once the popup with the command is open, the next click
    // belongs there and not in the bar.
    for (std::size_t level = levels.size(); level-- > 0;) {
        int const position = PositionTowards(levels[level].menu, command);
        if (position >= 0)
            return ItemPlaces(levels[level])[static_cast<std::size_t>(position)];
    }
    return {};
}

void MenuMode::OnMouse(unsigned message, Point screen)
{
    std::optional<Hit> const hit = HitTest(screen);
    switch (message) {
    case WM_MOUSEMOVE:
        if (hit)
            Hover(*hit);
        else if (levels.back().popup)
            Mark(levels.size() - 1, -1);
        break;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONDBLCLK:
        Press(hit);
        break;
    case WM_LBUTTONUP:
    case WM_RBUTTONUP:
        Release(hit);
        break;
    }
}

// Marks first the items that lead to the level under the pointer, because the pointer may have
// crossed others on its way. A bar opens popups at once if one is open or the button is down, and
// otherwise only marks. Inside a popup the opening waits for a timer, which each newly marked item
// starts afresh.
void MenuMode::Hover(Hit hit)
{
    for (std::size_t above = 0; above < hit.level; ++above)
        Mark(above, levels[above + 1].openedFrom);
    bool const isBar = !levels[hit.level].popup;
    if (hit.item == levels[hit.level].marked || (isBar && hit.item < 0))
        return;
    bool const followsAtOnce = isBar && (levels.size() > 1 || isPressed);
    Mark(hit.level, hit.item);
    if (followsAtOnce)
        FollowMark(hit.level);
    else if (!isBar)
        SetTimer(levels[hit.level].popup, 1, hoverDelay, OnHoverTimer);
}

// Does nothing if the next level already belongs to the marked item. If that item has no popup,
// the deeper levels are just closed.
void MenuMode::FollowMark(std::size_t level)
{
    if (level + 1 < levels.size() && levels[level + 1].openedFrom == levels[level].marked)
        return;
    CloseFrom(level + 1);
    OpenMarked(level);
}

void MenuMode::OnHoverTimer(Window popup, unsigned, std::uintptr_t timer, unsigned)
{
    // Timers repeat, and this one is meant to fire once. The popup is looked up because its level
    // may be gone, and what gets opened is the mark of now, not that of the start.
    KillTimer(popup, timer);
    auto const level = std::ranges::find(Get().levels, popup, &Level::popup);
    if (level != Get().levels.end())
        Get().FollowMark(static_cast<std::size_t>(level - Get().levels.begin()));
}

void MenuMode::Press(std::optional<Hit> hit)
{
    if (!hit)
        return;
    isPressed = true;
    // Decided before Hover changes anything. With the popup of the first bar item open, a press on
    // that item closes the menus, while a press on the second one switches to its popup.
    bool const closesBar
        = hit->level == 0 && HasBar() && levels.size() > 1 && levels[1].openedFrom == hit->item;
    if (closesBar)
        return Leave();
    Hover(*hit);
    // Hover sends WM_MENUSELECT, and its receiver may have closed this level.
    if (hit->level < levels.size())
        FollowMark(hit->level);
}

// A release outside leaves the menus only after a press inside them. On an item with a popup it
// keeps that popup open, so a plain click on the bar opens a menu that stays; on other items it
// chooses. Edges and lines do nothing.
void MenuMode::Release(std::optional<Hit> hit)
{
    bool const wasPressed = std::exchange(isPressed, false);
    if (!hit && wasPressed)
        return Leave();
    if (!hit || hit->item < 0)
        return;
    Hover(*hit);
    MenuEntry const* const item = MarkedItem(hit->level);
    if (item && item->popup)
        FollowMark(hit->level);
    else
        Activate(hit->level);
}

// Gives false only for a shortcut with Ctrl, after leaving the menus. Letters and digits are taken
// from the key message and other characters from the character message, so that no key chooses
// twice.
bool MenuMode::OnKey(Message const& key)
{
    bool const isRepeated = key.lParam & repeatedKey; // the one that opened the menu may still be down
    if (int const letter = UpperLetter(static_cast<int>(key.wParam));
        (key.message == WM_CHAR || key.message == WM_SYSCHAR) && !isRepeated && !IsLetterOrDigit(letter))
        ChooseByLetter(letter);
    if (key.message != WM_KEYDOWN && key.message != WM_SYSKEYDOWN)
        return true;
    // Ctrl together with Alt is not taken for a shortcut, since AltGr arrives as both.
    if (IsDown(VK_CONTROL) && !IsDown(VK_MENU) && IsLetterOrDigit(static_cast<int>(key.wParam))) {
        Leave(); // a shortcut, and none of the letters in the menu
        return false;
    }
    std::size_t const last = levels.size() - 1;
    switch (key.wParam) {
    case VK_MENU:
    case VK_F10:
        Leave();
        break;
    case VK_ESCAPE:
        GoBack();
        break;
    case VK_RETURN:
        Activate(last);
        break;
    case VK_UP:
        Step(-1);
        break;
    case VK_DOWN:
        Step(1);
        break;
    case VK_LEFT:
        GoLeft();
        break;
    case VK_RIGHT:
        GoRight();
        break;
    case VK_HOME:
        // Starting before the first item and stepping forward finds the first one; End starts at
        // item 0 and steps backwards, round to the last.
        Mark(last, NextItem(last, -1, 1));
        break;
    case VK_END:
        Mark(last, NextItem(last, 0, -1));
        break;
    default:
        if (int const code = static_cast<int>(key.wParam); !isRepeated && IsLetterOrDigit(code))
            ChooseByLetter(code);
    }
    return true;
}

// In the bar both directions open the marked item's popup.
void MenuMode::Step(int direction)
{
    std::size_t const last = levels.size() - 1;
    if (levels[last].popup)
        Mark(last, NextItem(last, levels[last].marked, direction));
    else
        Activate(last);
}

void MenuMode::StepInBar(int direction)
{
    if (!HasBar())
        return;
    // Has to be read before CloseFrom, which removes the popups.
    bool const wasOpen = levels.size() > 1;
    CloseFrom(1);
    Mark(0, NextItem(0, levels[0].marked, direction));
    if (wasOpen)
        Activate(0);
}

void MenuMode::GoRight()
{
    MenuEntry const* const item = MarkedItem(levels.size() - 1);
    if (levels.back().popup && item && item->popup)
        Activate(levels.size() - 1);
    else
        StepInBar(1);
}

void MenuMode::GoLeft()
{
    // A popup directly below the bar is level 1 of two, so Left moves along the bar. From three
    // levels on, or from two without a bar, it closes the innermost.
    if (levels.size() > (HasBar() ? 2 : 1))
        GoBack();
    else
        StepInBar(-1);
}

void MenuMode::GoBack()
{
    if (levels.size() == 1)
        return Leave();
    CloseFrom(levels.size() - 1);
    // The mark of the level above becomes the current one without changing, so Mark would not
    // report it.
    TellMark();
}

// Items with the letter as their key win over items that merely begin with it. A single match is
// activated at once. Among several, each press only marks the next one after the current mark,
// going round.
void MenuMode::ChooseByLetter(int key)
{
    std::size_t const last = levels.size() - 1;
    auto const& items = ItemsOf(levels[last].menu);
    bool const isMarked = std::ranges::any_of(items, [key](auto const& item) { return HasKey(item, key); });
    auto const isMeant
        = [&](MenuEntry const& item) { return isMarked ? HasKey(item, key) : BeginsWithKey(item, key); };
    auto const count = std::ranges::count_if(items, isMeant);
    // The search below stops only at a match, so there has to be one.
    if (count == 0)
        return;
    int next = NextItem(last, levels[last].marked, 1);
    while (!isMeant(items[static_cast<std::size_t>(next)]))
        next = NextItem(last, next, 1);
    Mark(last, next);
    if (count == 1)
        Activate(last);
}

void MenuMode::Begin(Window forOwner, Menu menu, unsigned message)
{
    // Comes before the new owner is set, because Leave reports the end to the old one.
    Leave();
    owner = forOwner;
    commandMessage = message;
    choice = 0;
    isPressed = false;
    isOver = false;
    GrabInput(owner, *this);
    SetCursor(LoadCursor(IDC_ARROW));
    // Sent last, when the state is complete, as the owner may call back into the menus. The levels
    // are still empty here; the caller adds the first.
    SendMessage(owner, WM_INITMENU, menu);
}

void MenuMode::Mark(std::size_t level, int item)
{
    // An unchanged mark is not drawn or reported again. A level that does not exist is ignored,
    // which Activate relies on when no popup came up.
    if (level >= levels.size() || levels[level].marked == item)
        return;
    levels[level].marked = item;
    if (levels[level].popup)
        MarkPopupItem(levels[level].popup, item);
    else
        DrawMenuBar(owner);
    TellMark();
}

// Gives true for a grey item with a popup as well, although nothing opens; otherwise Activate
// would go on to treat it as a command.
bool MenuMode::OpenMarked(std::size_t level)
{
    MenuEntry const* const item = MarkedItem(level);
    if (!item || !item->popup)
        return false;
    int const position = levels[level].marked;
    if (item->IsEnabled())
        OpenPopup(item->popup, position, ItemPlaces(levels[level])[static_cast<std::size_t>(position)],
            levels[level].popup ? PopupSide::right : PopupSide::below);
    return true;
}

void MenuMode::OpenPopup(Menu menu, int openedFrom, Rect from, PopupSide side)
{
    std::size_t const depth = levels.size();
    // Comes before the popup is measured, so that the owner can still change its items.
    SendMessage(owner, WM_INITMENUPOPUP, menu, openedFrom);
    if (isOver || levels.size() != depth)
        return; // the owner thought better of it
    levels.push_back({ menu, OpenMenuPopup(menu, owner, from, side), openedFrom });
    // The bar item now looks open instead of just marked.
    if (HasBar())
        DrawMenuBar(owner);
}

void MenuMode::CloseFrom(std::size_t level)
{
    // Remembered first, since closing from level 0 removes the bar's own level too. Each level is
    // taken off before its window is destroyed, so code that runs meanwhile does not find it.
    bool const hadBar = HasBar();
    while (levels.size() > level) {
        Window const popup = levels.back().popup;
        levels.pop_back();
        if (popup)
            DestroyWindow(popup);
    }
    if (hadBar)
        DrawMenuBar(owner);
}

void MenuMode::Activate(std::size_t level)
{
    if (OpenMarked(level))
        return Mark(level + 1, NextItem(level + 1, -1, 1));
    MenuEntry const* const item = MarkedItem(level);
    if (item && item->IsEnabled())
        Choose(item->id);
}

// Leaves first and posts instead of sending, so the command is handled after the menus have closed
// and this call has returned.
void MenuMode::Choose(int command)
{
    choice = command;
    Leave();
    if (commandMessage != WM_NULL)
        PostMessage(owner, commandMessage, command);
}

void MenuMode::TellMark() const
{
    // Between two items the one above, from which the popup was opened, is the marked one.
    std::size_t level = levels.size() - 1;
    while (level > 0 && levels[level].marked < 0)
        --level;
    // An item with a popup is reported by its position, others by their command. Without a mark on
    // any level nothing is sent.
    if (MenuEntry const* const item = MarkedItem(level))
        SendMessage(owner, WM_MENUSELECT,
            MAKELONG(
                item->popup ? levels[level].marked : item->id, static_cast<int>(item->flags | MF_HILITE)),
            levels[level].menu);
}

MenuEntry const* MenuMode::MarkedItem(std::size_t level) const
{
    if (level >= levels.size())
        return nullptr;
    auto const& items = ItemsOf(levels[level].menu);
    // A mark of -1 turns into a huge number, so the one comparison covers both no mark and a mark
    // beyond the end of the menu.
    auto const marked = static_cast<std::size_t>(levels[level].marked);
    return marked < items.size() ? &items[marked] : nullptr;
}

int MenuMode::NextItem(std::size_t level, int from, int direction) const
{
    if (level >= levels.size())
        return -1;
    auto const& items = ItemsOf(levels[level].menu);
    int const count = static_cast<int>(items.size());
    // Without a mark, going backwards must begin at 0 to reach the last item: with five items (0 -
    // 1 + 5) % 5 is 4, whereas -1 would give 3. At most one round is made, and -1 means that there
    // is nothing to mark.
    int next = from < 0 && direction < 0 ? 0 : from;
    for (int tried = 0; tried < count; ++tried) {
        next = (next + direction + count) % count;
        if (!IsSkippedByKeys(items[static_cast<std::size_t>(next)]))
            return next;
    }
    return -1;
}

std::vector<Rect> MenuMode::ItemPlaces(Level const& level) const
{
    return level.popup ? PopupItemPlaces(level.popup)
                       : BarItemPlaces(ItemsOf(level.menu), MenuBarRect(owner));
}

// Looks at the innermost popup first, because popups overlap the ones they came from. A point on
// its edge or on a line counts as a hit without an item and does not fall through to the level
// below.
std::optional<MenuMode::Hit> MenuMode::HitTest(Point screen) const
{
    for (std::size_t level = levels.size(); level-- > 0;) {
        Window const popup = levels[level].popup;
        if (!(popup ? GetWindowRect(popup) : MenuBarRect(owner)).Contains(screen))
            continue;
        auto const& items = ItemsOf(levels[level].menu);
        auto const places = ItemPlaces(levels[level]);
        for (std::size_t i = 0; i < places.size(); ++i) {
            if (places[i].Contains(screen) && !items[i].IsSeparator())
                return Hit { level, static_cast<int>(i) };
        }
        return Hit { level, -1 };
    }
    return {};
}
