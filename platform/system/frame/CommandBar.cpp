#include "platform/system/frame/CommandBar.h"

#include "platform/development/CommandIds.h"
#include "platform/drawing/Glyphs.h"
#include "platform/system/frame/ToolChoices.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr int top = 3;
constexpr int separatorWidth = 8;
constexpr int boxGap = 4;

struct Box {
    int command;
    char const* className;
    Style style;
    int width, height = toolButtonSize.height; // with the list that drops down
};
constexpr Box boxes[] = {
    { CommandId::StyleText, "Edit", ES_AUTOHSCROLL, 180 },
    { CommandId::StyleFont, "ComboBox", CBS_DROPDOWNLIST | WS_VSCROLL, 150, 300 },
    { CommandId::StyleFontSize, "ComboBox", CBS_DROPDOWN | WS_VSCROLL, 50, 300 },
};

// Behind them the next menu item is selected, which would go, too.
constexpr int takingAway[] = { CommandId::EditCut, CommandId::EditDelete, CommandId::MenuItemDelete };

Window CreateBox(Box const& box, Point place, Window parent)
{
    Window const window
        = CreateWindowEx(WS_EX_CLIENTEDGE, box.className, "", box.style | WS_CHILD | WS_VISIBLE | WS_DISABLED,
            place.x, place.y, box.width, box.height, parent, box.command);
    SetFont(window, GetStockFont(DEFAULT_GUI_FONT));
    return window;
}

}

CommandBar::CommandBar(Window parent, std::function<void()> arrowPressed)
    : HeldWindow({ .className = "KorvaneCommandBar",
        .style = WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN,
        .parent = parent,
        .classStyle = CS_DBLCLKS })
    , onArrow(std::move(arrowPressed))
{
}

void CommandBar::SetCommands(Commands const& states, std::vector<BarCommand> shown)
{
    commands = &states;
    if (shown != listed) {
        listed = std::move(shown);
        MakeItems();
    }
    Refresh();
}

void CommandBar::MakeItems()
{
    for (Item const& item : items) {
        if (item.box)
            DestroyWindow(item.box);
    }
    items.clear();
    int left = 4;
    for (BarCommand const& entry : listed) {
        if (entry == separator) {
            left += separatorWidth;
            continue;
        }
        Item& item = items.emplace_back();
        item.command = entry.command;
        auto const box = std::ranges::find(boxes, entry.command, &Box::command);
        Size size = toolButtonSize;
        if (box != std::end(boxes)) {
            size.width = box->width;
            item.box = CreateBox(*box, { left, top }, window);
        } else {
            item.picture = LoadToolPicture(entry.picture);
            if (DropsDown(entry.command)) {
                item.look = ButtonLook::dropsDown;
                size.width += dropArrowWidth;
            }
        }
        item.place = RectAt({ left, top }, size);
        left = item.place.right + (item.box ? boxGap : 0);
    }
    InvalidateRect(window);
}

void CommandBar::SetPicture(int command, PixelBuffer picture)
{
    auto const item = std::ranges::find(items, command, &Item::command);
    if (item == items.end() || item->picture == picture)
        return;
    item->picture = std::move(picture);
    InvalidateRect(window, &item->place);
}

void CommandBar::Remap(int former, int command)
{
    std::ranges::replace(listed | std::views::transform(&BarCommand::command), former, command);
    std::ranges::replace(items | std::views::transform(&Item::command), former, command);
    Refresh();
}

void CommandBar::Refresh()
{
    for (Item& item : items) {
        ButtonState const state = commands->GetState(item.command);
        if (state == item.shown)
            continue;
        item.shown = state;
        if (item.box)
            EnableWindow(item.box, state != ButtonState::disabled);
        else
            InvalidateRect(window, &item.place);
    }
}

std::optional<int> CommandBar::CommandAt(Point client) const
{
    Item const* const item = ItemAt(client);
    return item ? std::optional(item->command) : std::nullopt;
}

Rect CommandBar::PlaceOf(int command) const
{
    Item const* const item = FindItem(command);
    if (item && IsHidden(*item))
        return ArrowPlace();
    return item ? item->place.Offset(ClientToScreen(window, {})) : Rect {};
}

Rect CommandBar::ArrowPlace() const { return Arrow().Offset(ClientToScreen(window, {})); }

Rect CommandBar::Arrow() const
{
    constexpr int width = 14;
    Rect const room = GetClientRect(window);
    bool const isCut = onArrow && !items.empty() && items.back().place.right > room.right;
    return isCut ? Rect { room.right - width, top, room.right, top + toolButtonSize.height } : Rect {};
}

bool CommandBar::IsHidden(Item const& item) const
{
    Rect const arrow = Arrow();
    return !arrow.IsEmpty() && !item.box && item.place.right > arrow.left;
}

std::vector<PaletteChoice> CommandBar::HiddenChoices() const
{
    std::vector<PaletteChoice> choices;
    for (Item const& item : items)
        if (IsHidden(item)) {
            choices.push_back(ChoiceOf(item.command, *commands));
            choices.back().picture = item.picture;
            choices.back().name = Commands::NameOf(item.command);
        }
    return choices;
}

Window CommandBar::BoxOf(int command) const
{
    Item const* const item = FindItem(command);
    return item ? item->box : Window {};
}

LRESULT CommandBar::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT:
        Paint();
        return 0;
    case WM_SIZE:
        InvalidateRect(window); // the arrow comes, goes and moves
        return 0;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        Press(PointOf(lParam), message == WM_LBUTTONDBLCLK);
        return 0;
    case WM_MOUSEMOVE:
        Follow(PointOf(lParam));
        return 0;
    case WM_LBUTTONUP:
        Release();
        return 0;
    case WM_CAPTURECHANGED:
        pressed = 0;
        InvalidateRect(window);
        return 0;
    case WM_COMMAND:
    case WM_MOUSELEAVE:
        return SendMessage(GetParent(window), message, wParam, lParam);
    default:
        return HeldWindow::OnMessage(message, wParam, lParam);
    }
}

void CommandBar::Paint()
{
    PaintStruct paint;
    DeviceContext& context = BeginPaint(window, paint);
    for (Item const& item : items) {
        if (!item.box && !IsHidden(item))
            DrawToolButton(context, item.place, item.picture, StateOf(item), item.look);
    }
    if (Rect const arrow = Arrow(); !arrow.IsEmpty()) {
        DrawToolButton(context, arrow, {}, ButtonState::normal);
        DrawArrow(context, arrow, Direction::down, GetSysColor(COLOR_BTNTEXT));
    }
    EndPaint(window, paint);
}

CommandBar::Item const* CommandBar::FindItem(int command) const
{
    auto const found = std::ranges::find(items, command, &Item::command);
    return found == items.end() ? nullptr : &*found;
}

CommandBar::Item const* CommandBar::ItemAt(Point client) const
{
    auto const found = std::ranges::find_if(
        items, [&](Item const& item) { return item.place.Contains(client) && !IsHidden(item); });
    return found == items.end() ? nullptr : &*found;
}

ButtonState CommandBar::StateOf(Item const& item) const
{
    return item.command == pressed && inside ? ButtonState::pressed : item.shown;
}

void CommandBar::Press(Point at, bool twice)
{
    if (Arrow().Contains(at))
        return onArrow();
    Item const* const item = ItemAt(at);
    if (!item || item->shown == ButtonState::disabled)
        return;
    Meaning const meaning { commands, item->command, item->shown == ButtonState::pressed };
    bool const isSame = std::exchange(lastMeaning, meaning) == meaning;
    bool const takesAway = std::ranges::find(takingAway, item->command) != std::end(takingAway);
    if (twice && (!isSame || takesAway))
        return;
    if (item->look == ButtonLook::dropsDown) {
        SendMessage(GetParent(window), WM_COMMAND, item->command);
        return;
    }
    SetCapture(window);
    pressed = item->command;
    inside = true;
    InvalidateRect(window, &item->place);
}

void CommandBar::Follow(Point at)
{
    if (!pressed || inside == (CommandAt(at) == pressed))
        return;
    inside = !inside;
    InvalidateRect(window);
}

void CommandBar::Release()
{
    int const chosen = inside ? pressed : 0;
    if (pressed)
        ReleaseCapture();
    if (chosen)
        SendMessage(GetParent(window), WM_COMMAND, chosen);
}
