/*
 * Paints the list line by line into a device context. DrawLine picks the form of each line: a
 * heading, a divider, the captions of a grid, or a label with its cells. Geometry comes from the
 * layout and contents from the entries, and the painter changes neither. The constructor selects
 * the font and the transparent text mode on which the later drawing and measuring rely, so the
 * context must not lose them in between.
 */
#include "platform/development/properties/LinePainter.h"

#include <algorithm>

namespace {

constexpr Point textOffset { 3, 2 }; // as in the fields
constexpr int markSize = 9;

// A text in one line, whatever it holds.
std::string OneLine(std::string text)
{
    // Dropped before line feeds become blanks, so that a CR LF pair leaves one blank, not two.
    std::erase(text, '\r');
    std::ranges::replace(text, '\n', ' ');
    std::ranges::replace(text, '\t', ' ');
    return text;
}

}

Font BoldFont()
{
    // Made at the first call and shared from then on; callers must not delete it.
    static Font const bold = [] {
        LogFont font = GetLogFont(GetStockFont(DEFAULT_GUI_FONT));
        font.weight = 700;
        return CreateFontIndirect(font);
    }();
    return bold;
}

LinePainter::LinePainter(DeviceContext& target, LineLayout const& places, bool listHasFocus)
    : context(target)
    , layout(places)
    , hasFocus(listHasFocus)
{
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
}

void LinePainter::DrawLine(int index, EntryTable::Line const& line, bool isFolded, bool isCurrent)
{
    auto const whole = layout.Line(index);
    // Lines outside the area to be repainted cost nothing more than this test.
    if (!RectVisible(context, whole))
        return;
    // A heading has no entry, so it must be dealt with before anything below reads one.
    if (!line.entry)
        return DrawHeading(index, line, isFolded, isCurrent);
    // The grey between the cells is what the ground shows through.
    FillRect(context, whole, GetSysColorBrush(COLOR_BTNFACE));
    if (line.entry->isDivider)
        return DrawDivider(index, *line.entry);
    DrawLabel(index, line, isCurrent);
    auto const* const grid = line.entry->Editor().AsGrid();
    // The line of the grid itself shows captions or a summary; its cells stand in the lines with a
    // row.
    if (grid && line.row < 0) {
        DrawFoldMark(layout.Mark(index), isFolded);
        return DrawGridCaption(index, *line.entry, isFolded);
    }
    int const columns = grid ? static_cast<int>(grid->columns.size()) : 1;
    // The cell holds a shared reference while the line has a bare pointer. This works because the
    // table creates each entry as a shared one.
    for (int column = 0; column < columns; ++column)
        DrawValue(layout.Cell(index, column, columns),
            { .entry = line.entry->shared_from_this(), .row = line.row, .column = column });
}

void LinePainter::DrawRest(int firstFree, int bottom)
{
    Rect const rest { 0, layout.Line(firstFree).top, layout.width, bottom };
    FillRect(context, rest, GetSysColorBrush(COLOR_WINDOW));
}

// A bar two pixels high that ends at the top of the line: unscrolled, index 3 begins at 54, so the
// bar covers 52 and 53. The index may be one behind the last line, as only its place is used.
void LinePainter::DrawGap(int index)
{
    int const y = layout.Line(index).top;
    FillRect(context, { LineLayout::margin, y - 2, layout.width, y }, GetSysColorBrush(COLOR_WINDOWTEXT));
}

void LinePainter::DrawHeading(int index, EntryTable::Line const& line, bool isFolded, bool isCurrent)
{
    auto place = layout.Line(index);
    FillRect(context, place, GetSysColorBrush(COLOR_BTNFACE));
    DrawFoldMark(layout.Mark(index), isFolded);
    // The bold font stays selected until the focus frame is drawn, since its width is measured
    // from the bold text. Then the plain one must return for the lines that follow.
    Font const plain = SelectObject(context, BoldFont());
    place.left = LineLayout::margin;
    std::string const text(line.group);
    DrawText(place, text, COLOR_BTNTEXT);
    if (isCurrent && hasFocus)
        DrawFocusRect(context,
            RectAt(place.TopLeft() + Point { 1, 1 },
                { GetTextExtentPoint(context, text).width + 4, place.Height() - 2 }));
    SelectObject(context, plain);
}

void LinePainter::DrawDivider(int index, ListedEntry const& entry)
{
    auto place = layout.Line(index);
    place.left = LineLayout::margin;
    FillRect(context, place, GetSysColorBrush(COLOR_WINDOW));
    int const textWidth = GetTextExtentPoint(context, entry.label).width;
    DrawText(place, entry.label, COLOR_GRAYTEXT);
    int const middle = place.Centre().y;
    // The rule begins behind the label: one 40 pixels wide puts it at 15 + 3 + 40 + 5 = 63.
    // Without a label it starts at 18, where the text would.
    int const left = place.left + textOffset.x + (textWidth ? textWidth + 5 : 0);
    FillRect(context, { left, middle, place.right - 4, middle + 1 }, GetSysColorBrush(COLOR_BTNFACE));
}

void LinePainter::DrawLabel(int index, EntryTable::Line const& line, bool isCurrent)
{
    auto place = layout.Label(index);
    // The current line is highlighted only while the list has the focus; otherwise it merely turns
    // grey.
    bool const marked = isCurrent && hasFocus;
    FillRect(context, place,
        GetSysColorBrush(marked ? COLOR_HIGHLIGHT
                : isCurrent     ? COLOR_BTNFACE
                                : COLOR_WINDOW));
    // The ground is already filled, so leaving here keeps the label side blank; the button bears
    // the label itself.
    if (line.entry->Editor().IsButton())
        return;
    int const colour = marked     ? COLOR_HIGHLIGHTTEXT
        : line.entry->IsEnabled() ? COLOR_WINDOWTEXT
                                  : COLOR_GRAYTEXT;
    if (line.entry->Editor().GetButton() == ValueEditor::Button::whole)
        return; // it says the same
    if (line.row < 0)
        return DrawText(place, line.entry->label, colour);
    // Rows of a grid are indented by a further margin to stand below their entry.
    place.left += LineLayout::margin;
    // The row behind the last one is where a new one is typed; rows are counted from 1 on screen,
    // from 0 here.
    if (line.row >= static_cast<int>(line.entry->GetRows().size()))
        DrawText(place, "New", marked ? colour : COLOR_GRAYTEXT);
    else if (line.entry->Editor().AsGrid()->hasRowNumbers)
        DrawText(place, std::to_string(line.row + 1), colour);
}

void LinePainter::DrawValue(Rect place, EntryCell const& cell)
{
    // Affects only the colour of the text: grey where nothing can be typed.
    bool const canChange = cell.entry->IsEnabled() && !cell.IsPulledWhole();
    FillRect(context, place, GetSysColorBrush(COLOR_WINDOW));
    if (cell.Editor().IsButton())
        return DrawPropertyButton(context, place, cell.entry->label, false);
    auto const value = cell.Value();
    // The picture is drawn even when the objects differ, and the editor gets no value then; the
    // text is left out.
    if (cell.Editor().PictureWidth() > 0)
        cell.Editor().DrawPicture(context, cell.Editor().PictureIn(place), value);
    if (value && !cell.Editor().IsSwitch())
        DrawText(cell.Editor().TextIn(place), OneLine(cell.Editor().Shown(*value)),
            canChange ? COLOR_WINDOWTEXT : COLOR_GRAYTEXT);
}

// What the columns are called, or what lies folded away.
void LinePainter::DrawGridCaption(int index, ListedEntry const& entry, bool isFolded)
{
    auto const& columns = entry.Editor().AsGrid()->columns;
    auto const value = layout.Value(index);
    FillRect(context, value, GetSysColorBrush(COLOR_WINDOW));
    if (isFolded) {
        std::string contents;
        // Lists the first cell of each row, as in "Name, Size". No comma is put while the text is
        // still empty, so leading empty cells leave no trace.
        for (auto const& row : entry.GetRows())
            contents += (contents.empty() ? "" : ", ") + row.front();
        return DrawText(value, OneLine(contents), COLOR_GRAYTEXT);
    }
    auto const count = static_cast<int>(columns.size());
    for (int column = 0; column < count; ++column)
        DrawText(layout.Cell(index, column, count), columns[static_cast<std::size_t>(column)].caption,
            COLOR_GRAYTEXT);
}

void LinePainter::DrawFoldMark(Rect place, bool isFolded)
{
    auto const middle = place.Centre();
    // The size is odd, so the box reaches 4 pixels to each side of its middle one and the strokes
    // sit exactly in the centre.
    Rect const box = RectAt(middle - Point { markSize / 2, markSize / 2 }, { markSize, markSize });
    FillRect(context, box, GetSysColorBrush(COLOR_WINDOW));
    FrameRect(context, box, GetSysColorBrush(COLOR_BTNSHADOW));
    Brush const ink = GetSysColorBrush(COLOR_WINDOWTEXT);
    FillRect(context, { box.left + 2, middle.y, box.right - 2, middle.y + 1 }, ink);
    // The second stroke makes a plus of the minus: what is folded can be opened.
    if (isFolded)
        FillRect(context, { middle.x, box.top + 2, middle.x + 1, box.bottom - 2 }, ink);
}

// The colour is an index of a system colour, not an RGB value. An ampersand is drawn as it stands,
// and text that is too long ends in dots.
void LinePainter::DrawText(Rect place, std::string const& text, int colour)
{
    SetTextColor(context, GetSysColor(colour));
    Rect room { place.left + textOffset.x, place.top + textOffset.y, place.right - 1, place.bottom };
    ::DrawText(context, text, room, DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS);
}

void DrawPropertyButton(DeviceContext& context, Rect place, std::string_view label, bool isPressed)
{
    FillRect(context, place, GetSysColorBrush(COLOR_BTNFACE));
    DrawEdge(context, place, isPressed ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT);
    // The label moves one pixel right and down with the sunken edge, so the button looks pushed
    // in.
    Rect text = isPressed ? place.Offset({ 1, 1 }) : place;
    SetTextColor(context, GetSysColor(COLOR_BTNTEXT));
    DrawText(context, label, text, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOPREFIX);
}
