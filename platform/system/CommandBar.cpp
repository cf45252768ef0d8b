/*
 * Shows a row of picture buttons and input boxes, and reports a clicked button to the parent
 * window as WM_COMMAND. SetCommands lays out the items from a list of command numbers; Refresh
 * then compares each item's state with the one last shown and updates those that differ. The bar
 * draws the buttons itself, while the boxes are child windows whose messages it passes on. A click
 * runs through Press, Follow and Release, which share `pressed`, the command held down or 0, and
 * `inside`, whether the pointer is still over it.
 */
#include "platform/system/CommandBar.h"

#include <algorithm>

#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Resources.h"

namespace {

constexpr Size buttonSize { 23, 22 };
constexpr int top = 3;
constexpr int separatorWidth = 8;
constexpr int boxGap = 4;

struct Box {
    int command;
    char const* className;
    Style style;
    int width;
};
constexpr Box boxes[] = {
    { 600, "Edit", ES_AUTOHSCROLL, 180 },
    { 602, "ComboBox", CBS_DROPDOWNLIST | WS_VSCROLL, 150 },
    { 604, "ComboBox", CBS_DROPDOWN | WS_VSCROLL, 50 },
};

Box const* BoxOf(int command)
{
    auto const found = std::ranges::find(boxes, command, &Box::command);
    return found == std::end(boxes) ? nullptr : found;
}

bool IsDark(std::uint32_t pixel)
{
    Colour const colour = ColourOf(pixel);
    // The limit is a mean of 160 per channel: a grey of 128 sums to 384 and is dark, one of 192
    // sums to 576 and is not.
    return pixel != transparentPixel && GetRValue(colour) + GetGValue(colour) + GetBValue(colour) < 3 * 160;
}

// The dark parts of a picture in one colour.
PixelBuffer Silhouette(PixelBuffer picture, int systemColour)
{
    for (int y = 0; y < picture.GetSize().height; ++y) {
        for (std::uint32_t& pixel :
            std::span(picture.Row(y), static_cast<std::size_t>(picture.GetSize().width)))
            pixel = IsDark(pixel) ? PixelOf(GetSysColor(systemColour)) : transparentPixel;
    }
    return picture;
}

PixelBuffer LoadPicture(int command)
{
    // The picture of a button is the bitmap resource with the command's own number.
    Bitmap const bitmap = LoadBitmap(command);
    PixelBuffer picture = PictureOf(bitmap);
    DeleteObject(bitmap);
    return picture;
}

Window CreateBox(Box const& box, Rect place, Window parent)
{
    // The command doubles as the child's identifier, so the box's notifications name it. The box
    // starts disabled until Refresh finds another state for it.
    Window const window
        = CreateWindowEx(WS_EX_CLIENTEDGE, box.className, "", box.style | WS_CHILD | WS_VISIBLE | WS_DISABLED,
            place.left, place.top, place.Width(), place.Height(), parent, box.command);
    SendMessage(window, WM_SETFONT, GetStockFont(DEFAULT_GUI_FONT));
    return window;
}

void DrawAt(DeviceContext& context, Point at, PixelBuffer const& picture)
{
    DrawPicture(context, RectAt(at, picture.GetSize()), picture, RectAt({}, picture.GetSize()));
}

}

CommandBar::CommandBar(Window parent, Commands const& states)
    : ShellWindow({ .className = "KorvaneCommandBar",
        .style = WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN,
        .parent = parent })
    , commands(states)
{
}

void CommandBar::SetCommands(std::span<int const> shown)
{
    for (Item const& item : items)
        DestroyWindow(item.box);
    items.clear();
    // Buttons touch each other, and a separator only adds space: button, separator, button gives 4
    // to 27 and 35 to 58.
    int left = 4;
    for (int const command : shown) {
        if (command == separator) {
            left += separatorWidth;
            continue;
        }
        Item& item = items.emplace_back();
        item.command = command;
        if (Box const* const box = BoxOf(command)) {
            item.place = RectAt({ left, top }, { box->width, buttonSize.height });
            item.box = CreateBox(*box, item.place, window);
            left = item.place.right + boxGap;
        } else {
            item.place = RectAt({ left, top }, buttonSize);
            item.picture = LoadPicture(command);
            left = item.place.right;
        }
    }
    Refresh();
    InvalidateRect(window);
}

void CommandBar::Refresh()
{
    for (Item& item : items) {
        ButtonState const state = commands.GetState(item.command);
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

LRESULT CommandBar::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT:
        Paint();
        return 0;
    case WM_LBUTTONDOWN:
        Press(PointOf(lParam));
        return 0;
    case WM_MOUSEMOVE:
        Follow(PointOf(lParam));
        return 0;
    case WM_LBUTTONUP:
        Release();
        return 0;
    // Arrives when Release gives up the capture and also when another window takes it, so a press
    // that was cut short ends without a command.
    case WM_CAPTURECHANGED:
        pressed = 0;
        InvalidateRect(window);
        return 0;
    case WM_COMMAND:
        return SendMessage(GetParent(window), message, wParam, lParam);
    default:
        return ShellWindow::OnMessage(message, wParam, lParam);
    }
}

void CommandBar::Paint()
{
    PaintStruct paint;
    DeviceContext& context = BeginPaint(window, paint);
    for (Item const& item : items) {
        // The boxes paint themselves, and WS_CLIPCHILDREN keeps the bar from drawing over them.
        if (!item.box)
            DrawButton(context, item);
    }
    EndPaint(window, paint);
}

void CommandBar::DrawButton(DeviceContext& context, Item const& item) const
{
    bool const down = IsDown(item);
    DrawEdge(context, item.place, down ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT | BF_SOFT | BF_MIDDLE);
    // The picture moves by one pixel with the pressed edge.
    Point const at = item.place.TopLeft() + (down ? Point { 4, 4 } : Point { 3, 3 });
    if (item.shown == ButtonState::disabled) { // pressed into the button's face
        // The light copy goes first, one pixel down and to the right, so that the dark one covers
        // all but its rim.
        DrawAt(context, at + Point { 1, 1 }, Silhouette(item.picture, COLOR_BTNHIGHLIGHT));
        DrawAt(context, at, Silhouette(item.picture, COLOR_BTNSHADOW));
    } else
        DrawAt(context, at, item.picture);
}

CommandBar::Item const* CommandBar::ItemAt(Point client) const
{
    auto const found
        = std::ranges::find_if(items, [&](Item const& item) { return item.place.Contains(client); });
    return found == items.end() ? nullptr : &*found;
}

bool CommandBar::IsDown(Item const& item) const
{
    return item.shown == ButtonState::pressed || (item.command == pressed && inside);
}

void CommandBar::Press(Point at)
{
    Item const* const item = ItemAt(at);
    if (!item || item->shown == ButtonState::disabled)
        return;
    SetCapture(window);
    pressed = item->command;
    inside = true;
    InvalidateRect(window, &item->place);
}

void CommandBar::Follow(Point at)
{
    // Acts only when the pointer crosses the border of the held button, which rises outside and
    // sinks again on return; plain movement causes no repainting.
    if (!pressed || inside == (CommandAt(at) == pressed))
        return;
    inside = !inside;
    InvalidateRect(window);
}

void CommandBar::Release()
{
    // Read before ReleaseCapture, because that sends WM_CAPTURECHANGED, whose handler sets
    // `pressed` to 0. Letting go outside the button chooses nothing.
    int const chosen = inside ? pressed : 0;
    if (pressed)
        ReleaseCapture();
    // Sent last, when the press is over and no item is in use, so the parent may call SetCommands
    // in response.
    if (chosen)
        SendMessage(GetParent(window), WM_COMMAND, chosen);
}
