/*
 * Pops up a grid of tool buttons below the button that opened it and lets the user pick one by
 * mouse or keyboard. The window doesn't take the focus; input reaches it through the grab that the
 * constructor takes and Close gives back. Both ways of input move one mark, and onHover hears of
 * each change. A choice closes the palette first and then goes to onChoice.
 */
#include "platform/system/Palette.h"

#include <algorithm>
#include <utility>

#include "platform/system/ToolButton.h"
#include "platform/windows/Painting.h"

namespace {

constexpr int columns = 8;
constexpr int edge = 3;

// Ten choices give 8 columns and (10 + 7) / 8 = 2 rows. The left side is moved to keep the grid on
// the screen; the inner max keeps the limits of clamp in order when the grid is wider than the
// screen.
Rect PaletteRect(Rect button, std::size_t count)
{
    int const shown = static_cast<int>(count);
    Size const size { std::min(shown, columns) * toolButtonSize.width + 2 * edge,
        (shown + columns - 1) / columns * toolButtonSize.height + 2 * edge };
    int const screenWidth = GetWindowRect(GetDesktopWindow()).Width();
    return RectAt({ std::clamp(button.left, 0, std::max(0, screenWidth - size.width)), button.bottom }, size);
}

}

Palette::Palette(
    Window owner, Rect openedBy, std::vector<PaletteChoice> offered, Listener hover, Listener choice)
    : ShellWindow({ .className = "KorvanePalette",
        .style = WS_POPUP,
        .exStyle = WS_EX_TOPMOST,
        .rect = PaletteRect(openedBy, offered.size()),
        .parent = owner })
    , button(openedBy)
    , choices(std::move(offered))
    , onHover(std::move(hover))
    , onChoice(std::move(choice))
{
    ShowWindow(window, SW_SHOWNOACTIVATE);
    GrabInput(owner, *this);
}

// Close may have run before, so onHover must put up with being called with null more than once,
// even this late.
Palette::~Palette() { Close(); }

LRESULT Palette::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_PAINT)
        return ShellWindow::OnMessage(message, wParam, lParam);
    Paint();
    return 0;
}

void Palette::Paint()
{
    PaintStruct paint;
    DeviceContext& context = BeginPaint(window, paint);
    DrawEdge(context, GetClientRect(window), EDGE_RAISED, BF_RECT);
    for (std::size_t i = 0; i < choices.size(); ++i) {
        bool const isMarked = static_cast<int>(i) == marked && choices[i].state != ButtonState::disabled;
        DrawToolButton(
            context, PlaceOf(i), choices[i].picture, isMarked ? ButtonState::pressed : choices[i].state);
    }
    EndPaint(window, paint);
}

Rect Palette::PlaceOf(std::size_t choice) const
{
    int const number = static_cast<int>(choice);
    return RectAt(
        { edge + number % columns * toolButtonSize.width, edge + number / columns * toolButtonSize.height },
        toolButtonSize);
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
    // The mark is set first, so that a release chooses what is under the pointer. Letting go over
    // the opening button marks nothing and leaves the palette open.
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
    case VK_LEFT:
        MoveMark(-1);
        break;
    case VK_RIGHT:
        MoveMark(1);
        break;
    case VK_UP:
        MoveMark(-columns);
        break;
    case VK_DOWN:
        // With nothing marked, marked is -1 and a step of 8 would land on 7; a step of 1 starts at
        // the first choice.
        MoveMark(marked < 0 ? 1 : columns);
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
    // Without a change there is no redrawing and no call, so moving within one button stays quiet.
    if (std::exchange(marked, choice) == choice)
        return;
    InvalidateRect(window);
    onHover(FindChoice(marked));
}

// Goes over what cannot be chosen.
void Palette::MoveMark(int by)
{
    // Repeating the same step keeps up and down within the column: from 2 down, if 10 is disabled,
    // 18 is tried. If the steps run out of the grid, the mark stays. by must not be 0, or a
    // disabled choice would loop forever.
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
    // Copied for the same reason as the listener; the pointer passed on is good only during the
    // call.
    PaletteChoice const chosen = *choice;
    Close();
    tell(&chosen);
}

void Palette::Close()
{
    // A grab that has since passed to something else is left alone.
    if (CurrentGrab() == this)
        ReleaseGrab(*this);
    ShowWindow(window, SW_HIDE);
    onHover(nullptr);
}
