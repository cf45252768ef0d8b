#include "platform/development/properties/LinePainter.h"
#include "platform/development/properties/PropertyListBox.h"
#include "platform/drawing/Glyphs.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"

#include <algorithm>
#include <utility>

constexpr int dividerReach = 3; // pixels beside the divider that still catch it
constexpr int leastColumn = 40, leastValue = 80;

// Place on the screen

void PropertyListBox::Arrange()
{
    auto const count = static_cast<int>(table.Lines().size());
    scrolling.Fit(count * LineLayout::height, GetClientRect(window).Height());
    layout.width = GetClientRect(window).Width();
    int const most = labelShare ? std::max(layout.width - leastColumn, leastColumn)
                                : std::max({ layout.width - leastValue, layout.width / 2, leastColumn });
    constexpr int besideLabel = 8;
    int const wanted = labelShare ? static_cast<int>(layout.width * *labelShare)
                                  : LineLayout::margin + table.WidestLabel() + besideLabel;
    layout.divider = std::clamp(wanted, leastColumn, most);
    layout.scrolled = scrolling.Position();
    if (edited.entry)
        field.Move(FieldPlace());
}

void PropertyListBox::ScrollTo(int y)
{
    Lines();
    if (scrolling.ScrollTo(y))
        OnScrolled();
}

void PropertyListBox::OnScrolled()
{
    Arrange();
    InvalidateRect(window);
}

void PropertyListBox::ScrollIntoView()
{
    if (current < 0)
        return;
    int const top = current * LineLayout::height;
    bool const isSeen = top + LineLayout::height > layout.scrolled
        && top < layout.scrolled + GetClientRect(window).Height();
    if (IsDown(VK_LBUTTON) && isSeen) // or a second click would hit its neighbour
        return;
    if (scrolling.Reveal(top, top + LineLayout::height))
        OnScrolled();
}

void PropertyListBox::OnTyping()
{
    if (field.IsChanged()) {
        wasTyped = true;
        ScrollIntoView(); // its line may have been scrolled away
    }
    owner.OnTyping();
}

Rect PropertyListBox::FieldPlace()
{
    auto const& editor = edited.Editor();
    auto const* const grid = edited.entry->Editor().AsGrid();
    auto room = layout.Cell(current, edited.column, grid ? static_cast<int>(grid->columns.size()) : 1);
    room = editor.TextIn(room);
    room.right = std::min(room.right, ButtonPlace().left);
    return room;
}

// Two buttons at the end of the current line, empty when it does not have them: that of the editor, and one
// that removes a row.
Rect PropertyListBox::ButtonPlace()
{
    auto const cell = CellOfPlace();
    auto room = layout.Value(current);
    if (cell.entry && cell.Editor().IsButton())
        return room;
    bool const hasButton
        = cell.entry && cell.entry->IsEnabled() && cell.Editor().GetButton() != ValueEditor::Button::none;
    room.right = RemoverPlace().left;
    room.left = room.right - (hasButton ? room.Height() : 0);
    return room;
}

Rect PropertyListBox::RemoverPlace()
{
    auto const cell = CellOfPlace();
    auto room = layout.Value(current);
    room.left = room.right - (cell.EntryValueWithoutRow() ? room.Height() : 0);
    return room;
}

// Mouse

bool PropertyListBox::IsOnDivider(Point at) const { return std::abs(at.x - layout.divider) <= dividerReach; }

void PropertyListBox::Capture(Pulled what)
{
    SetCapture(window);
    pulled = what;
    pulledTo = place.row;
    InvalidateRect(window);
}

void PropertyListBox::Press(Point at, bool twice)
{
    pressedAt = at;
    if (!currentCell.HasKeyboard())
        SetFocus(window);
    if (IsOnDivider(at))
        return Capture(Pulled::divider);
    if (!Apply())
        return;
    auto const& lines = Lines();
    auto const index = static_cast<std::size_t>(layout.LineAt(at.y));
    if ((twice && current < 0) || index >= lines.size()
        || (lines[index].entry && lines[index].entry->isDivider))
        return;
    auto const cells = layout.Value(static_cast<int>(index));
    int const column = (at.x - cells.left) * lines[index].Columns() / std::max(cells.Width(), 1);
    GoTo(CellOf(lines[index], column));

    auto const* const line = CurrentLine();
    if (!line || !layout.Line(current).Contains(at))
        return;
    bool const isOnMark = line->CanFold() && layout.Mark(current).Contains(at);
    if (twice && isOnMark) // the first click has folded it already
        return;
    if (CellOfPlace().IsPulledWhole())
        Capture(Pulled::row);
    else if (isOnMark || (twice && line->CanFold()))
        table.Fold(Line(*line), !table.IsFolded(*line));
    else if (line->entry && (twice || layout.Value(current).Contains(at)))
        PressValue(at, twice);
    else if (line->row >= 0)
        Capture(Pulled::row);
}

void PropertyListBox::PressValue(Point at, bool twice)
{
    auto const& editor = CellOfPlace().Editor();
    bool const isOnBox = editor.PictureIn(layout.Value(current)).Contains(at);
    if (editor.IsSwitch() && twice != isOnBox) // a click on the box has turned it already
        TurnSwitch();
    else if (ButtonPlace().Contains(at))
        Capture(Pulled::button);
    else if (!twice && RemoverPlace().Contains(at)) // or the row goes, too, that came there
        Capture(Pulled::remover);
}

void PropertyListBox::Pull(Point at)
{
    if (pulled == Pulled::divider) {
        labelShare = static_cast<double>(at.x) / std::max(layout.width, 1);
        Arrange();
    } else if (pulled == Pulled::row) {
        pulledTo = place.row + (IsDrag(at - pressedAt) ? layout.LineAt(at.y) - current : 0);
    } else {
        return;
    }
    InvalidateRect(window);
}

void PropertyListBox::Release(Point at)
{
    auto const what = std::exchange(pulled, Pulled::nothing);
    if (what == Pulled::nothing)
        return;
    ReleaseCapture();
    if (what == Pulled::row)
        MoveRow(pulledTo);
    else if (what == Pulled::button && ButtonPlace().Contains(at))
        PressButton();
    else if (what == Pulled::remover && RemoverPlace().Contains(at))
        RemoveRow();
}

// Painting

void PropertyListBox::Paint()
{
    auto const& lines = Lines();
    if (isFieldStale)
        RefreshField();
    PaintStruct paint;
    auto& context = BeginPaint(window, paint);
    LinePainter painter(context, layout, currentCell.HasKeyboard());
    auto const count = static_cast<int>(lines.size());
    for (int index = layout.LineAt(paint.paint.top);
         index < std::min(layout.LineAt(paint.paint.bottom) + 1, count); ++index) {
        auto const& line = lines[static_cast<std::size_t>(index)];
        painter.DrawLine(index, line, table.IsFolded(line), index == current);
    }
    painter.DrawRest(count, paint.paint.bottom);
    if (current >= 0 && currentCell.HasKeyboard())
        PaintButtons(context);
    if (pulled == Pulled::row && pulledTo != place.row)
        painter.DrawGap(current - place.row + pulledTo + (pulledTo > place.row ? 1 : 0));
    EndPaint(window, paint);
}

void PropertyListBox::PaintButtons(DeviceContext& context)
{
    if (auto const remover = RemoverPlace(); !remover.IsEmpty())
        DrawPropertyButton(context, remover, "x", pulled == Pulled::remover);
    auto const button = ButtonPlace();
    if (button.IsEmpty())
        return;
    auto const cell = CellOfPlace();
    bool const isPressed = pulled == Pulled::button;
    switch (cell.Editor().GetButton()) {
    case ValueEditor::Button::none:
        return;
    case ValueEditor::Button::dialog:
        return DrawPropertyButton(context, button, "...", isPressed);
    case ValueEditor::Button::menu:
        DrawPropertyButton(context, button, {}, isPressed);
        return DrawArrow(context, button, Direction::down, GetSysColor(COLOR_BTNTEXT));
    case ValueEditor::Button::whole:
        return DrawPropertyButton(context, button, cell.entry->label, isPressed);
    }
}
