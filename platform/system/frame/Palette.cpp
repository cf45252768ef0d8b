/*
 * Shows choices as cells in a popup window and lets the mouse or the keys mark one. The
 * constructor lays out the cells, shows the window and then takes the input grab, through which
 * OnMouse and OnKey are called. Both change the mark by way of Mark, which tells onHover, and end
 * in ChooseMarked or Close. Painting and hit testing share PlaceOf, so what is drawn and what is
 * hit agree.
 */
#include "platform/system/frame/Palette.h"

#include "platform/system/frame/ToolButton.h"
#include "platform/windows/Painting.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int mostRows = 12;
constexpr int edge = 3, gap = 5; // round the palette, and round each name

}

Palette::Palette(
    Window owner, Rect openedBy, std::vector<PaletteChoice> offered, Listener hover, Listener choice)
    : HeldWindow({ .className = "KorvanePalette",
        .style = WS_POPUP,
        .exStyle = WS_EX_TOPMOST,
        .rect = Rect {},
        .parent = owner })
    , button(openedBy)
    , choices(std::move(offered))
    , onHover(std::move(hover))
    , onChoice(std::move(choice))
{
    Arrange();
    // Showing without activation leaves the keyboard focus where it was; keys arrive through the
    // grab instead.
    ShowWindow(window, SW_SHOWNOACTIVATE);
    GrabInput(owner, *this);
}

// Close calls onHover once more, so whatever that listener uses must still exist when the palette
// is destroyed.
Palette::~Palette() { Close(); }

LRESULT Palette::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_PAINT)
        return HeldWindow::OnMessage(message, wParam, lParam);
    Paint();
    return 0;
}

// Columns of the same length, as wide as the longest name takes.
void Palette::Arrange()
{
    // At least 1, since an empty list would give 0 columns, by which the line for the rows
    // divides.
    int const count = std::max(static_cast<int>(choices.size()), 1);
    int const columns = (count + mostRows - 1) / mostRows;
    // Both divisions round up: 25 choices need (25 + 11) / 12 = 3 columns, and then (25 + 2) / 3 =
    // 9 rows, not 12, which keeps the columns about even.
    rows = (count + columns - 1) / columns;
    WindowContext context(window);
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    for (PaletteChoice const& choice : choices)
        cellWidth = std::max(cellWidth, GetTextExtentPoint(context, choice.name).width);
    cellWidth += toolButtonSize.width + 2 * gap;
    Size const size { columns * cellWidth + 2 * edge, rows * toolButtonSize.height + 2 * edge };
    // The furthest left edge at which the palette still fits: 200 wide on a desktop of 1000, it
    // starts at 800 at most. Never below 0, because std::clamp needs a lower bound that does not
    // exceed the upper one.
    int const most = std::max(0, GetWindowRect(GetDesktopWindow()).Width() - size.width);
    MoveWindow(window, std::clamp(button.left, 0, most), button.bottom, size.width, size.height);
}

void Palette::Paint()
{
    PaintStruct paint;
    DeviceContext& context = BeginPaint(window, paint);
    DrawEdge(context, GetClientRect(window), EDGE_RAISED, BF_RECT);
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    for (std::size_t i = 0; i < choices.size(); ++i) {
        auto const& choice = choices[i];
        bool const isOff = choice.state == ButtonState::disabled;
        // A disabled choice can be marked by the mouse, and onHover hears of it, but it is not
        // highlighted.
        bool const isMarked = static_cast<int>(i) == marked && !isOff;
        Rect name = PlaceOf(i);
        DrawToolButton(context, RectAt(name.TopLeft(), toolButtonSize), choice.picture, choice.state);
        name.left += toolButtonSize.width;
        if (isMarked)
            FillRect(context, name, GetSysColorBrush(COLOR_HIGHLIGHT));
        SetTextColor(context,
            GetSysColor(isMarked ? COLOR_HIGHLIGHTTEXT
                    : isOff      ? COLOR_GRAYTEXT
                                 : COLOR_BTNTEXT));
        name = name.Inflated(-gap, 0);
        DrawText(context, choice.name, name, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    }
    EndPaint(window, paint);
}

// Client coordinates, filled column by column: with 9 rows, choice 11 stands in column 11 / 9 = 1
// and row 11 % 9 = 2.
Rect Palette::PlaceOf(std::size_t choice) const
{
    int const number = static_cast<int>(choice);
    return RectAt({ edge + number / rows * cellWidth, edge + number % rows * toolButtonSize.height },
        { cellWidth, toolButtonSize.height });
}

int Palette::ChoiceAt(Point screen) const
{
    Point const at = ScreenToClient(window, screen);
    for (std::size_t i = 0; i < choices.size(); ++i) {
        if (PlaceOf(i).Contains(at))
            return static_cast<int>(i);
    }
    return -1;
}

void Palette::OnMouse(unsigned message, Point screen)
{
    // The mark follows the pointer before the button is looked at, so a release chooses what is
    // under it even without a move before. A release on no cell sets the mark to -1 and chooses
    // nothing; the palette then stays open.
    Mark(ChoiceAt(screen));
    if (message == WM_LBUTTONDOWN && button.Contains(screen))
        Close();
    else if (message == WM_LBUTTONUP)
        ChooseMarked();
}

bool Palette::OnKey(Message const& key)
{
    if (key.message != WM_KEYDOWN)
        return true;
    switch (key.wParam) {
    case VK_ESCAPE:
        Close();
        break;
    case VK_RETURN:
    case VK_SPACE:
        ChooseMarked();
        break;
    case VK_UP:
        MoveMark(-1);
        break;
    case VK_DOWN:
        MoveMark(1);
        break;
    case VK_LEFT:
        MoveMark(-rows);
        break;
    case VK_RIGHT:
        // With no mark, a step by rows would go from -1 to the last cell of the first column; a
        // step of 1 reaches the first choice.
        MoveMark(marked < 0 ? 1 : rows);
        break;
    }
    return true;
}

PaletteChoice const* Palette::FindChoice(int number) const
{
    auto const place = static_cast<std::size_t>(number); // below 0 it is beyond all of them
    return place < choices.size() ? &choices[place] : nullptr;
}

void Palette::Mark(int choice)
{
    // onHover runs only when the mark changes, not on each mouse move within a cell.
    if (std::exchange(marked, choice) == choice)
        return;
    InvalidateRect(window);
    onHover(FindChoice(marked));
}

// Goes over what cannot be chosen.
void Palette::MoveMark(int by)
{
    // Repeats the same step over disabled choices: with 9 rows, going right from 2 past a disabled
    // 11 marks 20. If the steps leave the list, the mark stays where it was.
    int next = marked + by;
    while (FindChoice(next) && FindChoice(next)->state == ButtonState::disabled)
        next += by;
    if (FindChoice(next))
        Mark(next);
}

void Palette::ChooseMarked()
{
    PaletteChoice const* const choice = FindChoice(marked);
    if (!choice || choice->state == ButtonState::disabled)
        return;
    Listener const tell = onChoice; // the palette may be gone before the command is done
    PaletteChoice const chosen = *choice;
    // The grab is released and the window hidden before the listener runs, so the command does not
    // start under the palette's grab. The listener gets a pointer to a local copy, valid only
    // during the call.
    Close();
    tell(&chosen);
}

void Palette::Close()
{
    // When another grab has already taken over, there is nothing of its own to release. Close can
    // run again, as from the destructor after Escape, so onHover must bear repeated nulls.
    if (CurrentGrab() == this)
        ReleaseGrab(*this);
    ShowWindow(window, SW_HIDE);
    onHover(nullptr);
}
