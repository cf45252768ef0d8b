/*
 * Paints one row of a Gridsheet from a band and its objects. DrawBand fills the ground, moves the
 * origin to the row's corner and sends the objects through InRow, which lays the row's property
 * values and the shift from RowGrowth over the block. DrawBandObject then draws a shape, a control
 * or a field, and DrawContent chooses between marks and text. Places count from the corner of the
 * band, which is why WithinBorder and ButtonPlace can also serve code that finds out what a click
 * has hit.
 */
#include "platform/gridsheet/BandPainting.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/controls/ButtonMarks.h"
#include "platform/windows/core/Borders.h"

#include <algorithm>

namespace {

constexpr int leftMargin = 3, topMargin = 2, rightMargin = 3; // as in the field of the current cell
constexpr int textGap = 4; // between a mark and its text

// Alignment 1 is centred, 2 is right, and whatever else comes is left. Measuring in RowGrowth and
// drawing in DrawContent both take their flags from here. DT_NOPREFIX keeps an ampersand in the
// data from becoming an underline.
unsigned FormatOf(GridsheetFieldExtension const& look, bool hasLines)
{
    unsigned const alignment = look.alignment == 1 ? DT_CENTER : look.alignment == 2 ? DT_RIGHT : DT_LEFT;
    return alignment | DT_NOPREFIX | (hasLines ? DT_WORDBREAK : DT_SINGLELINE);
}

// With its mark beside it.
void DrawMarked(
    DeviceContext& context, Rect place, bool isLeft, int check, auto const& drawMark, std::string const& text)
{
    // In a place lower than the mark, the mark starts at the top instead of above it. With a mark
    // 13 high in a place 21 high, y lies 4 below the top.
    int const lineHeight = std::max(place.Height(), checkMarkSize.height);
    int const y = place.top + (lineHeight - checkMarkSize.height) / 2;
    // When the text stands on the left, the mark takes the right end. The place then loses the
    // mark and the gap on that same side, so that the text cannot run under it.
    drawMark(
        context, Point { isLeft ? place.right - checkMarkSize.width : place.left, y }, ButtonMark { check });
    (isLeft ? place.right : place.left) += (isLeft ? -1 : 1) * (checkMarkSize.width + textGap);
    DrawText(context, text, place, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

// Some of its digits would be another number.
std::string NumberIn(int room, std::string number, Font font)
{
    // A number too wide gives way to as many # as fit, and to one at least: with 30 pixels of room
    // and a # 7 wide, there are four.
    return GetTextExtentPoint(font, number).width <= room
        ? number
        : std::string(static_cast<std::size_t>(std::max(room / GetTextExtentPoint(font, "#").width, 1)), '#');
}

void DrawContent(DeviceContext& context, AttributeBlock const& field, FieldContent const& content,
    Value const& value, Rect place)
{
    auto const& look = content.look;
    bool const isColumn = field.typeCode == SystemType::GridsheetColumn;
    if (isColumn && look.editStyle == EditStyle::checkBox) {
        // The position of the choice gives the state: 0 is ticked, 1 is not, 2 is the third state.
        // A code outside these is drawn as not ticked.
        constexpr int states[] = { BST_CHECKED, BST_UNCHECKED, BST_INDETERMINATE };
        int const code = content.CodeOf(value);
        return DrawMarked(context, ButtonPlace(field, 1, 0), content.IsOn(Property::LeftText),
            code < 0 || code > 2 ? int { BST_UNCHECKED } : states[code], DrawCheckMark, field.text);
    }
    if (isColumn && look.editStyle == EditStyle::radioButtons) {
        // A code that is no index of a choice leaves all the buttons empty.
        auto const count = static_cast<int>(content.choices.size());
        for (int i = 0; i < count; ++i)
            DrawMarked(context, ButtonPlace(field, count, i), content.IsOn(Property::LeftText),
                content.CodeOf(value) == i ? BST_CHECKED : BST_UNCHECKED, DrawRadioMark,
                content.choices[static_cast<std::size_t>(i)].text);
        return;
    }
    auto text = field.typeCode == SystemType::GridsheetText ? field.text : content.Shown(value);
    if (text.empty())
        return;
    int const lineHeight = GetTextMetrics(context).height;
    place.left += leftMargin;
    place.top += std::clamp((place.Height() + 1 - lineHeight) / 2, 1, topMargin);
    place.right -= look.alignment == 0 ? 1 : rightMargin; // what is too long is cut as late as possible
    // Counts whole lines, after the space above is gone: 50 pixels less 2 leave 48, which is three
    // lines of 16. More than one line turns on word wrap below.
    int const lines = std::max(place.Height() / lineHeight, 1);
    bool const isNumber
        = std::holds_alternative<std::int64_t>(value) || std::holds_alternative<double>(value);
    // A value whose code is 0 or more stands for a choice, so it is cut like a text even if it is
    // a number. The limit for texts grows with the place: 100 pixels and 3 lines give 300.
    if (isNumber && lines == 1 && content.CodeOf(value) < 0)
        text = NumberIn(place.Width(), text, ControlFont(field.font));
    else // of a whole book only the first words are seen
        text = CutAtCharacter(text, static_cast<std::size_t>(std::max(place.Width(), 1) * lines));
    // DT_LEFT is 0, so taking away both other flags aligns a text that is too long to the left,
    // and its end is what the clipping hides.
    bool const isCut = lines == 1 && GetTextExtentPoint(context, text).width > place.Width();
    unsigned const dropped = isCut ? DT_CENTER | DT_RIGHT : 0; // a name is known by its beginning
    DrawText(context, text, place, FormatOf(look, lines > 1) & ~dropped);
}

bool Grows(BandObject const& object) { return object.content && object.content->look.autoHeight; }

// The object as it is in this row: by its expressions, and where the texts above leave it.
AttributeBlock const& InRow(
    BandObject const& object, RowSource const& rows, int row, RowGrowth const& growth, AttributeBlock& own)
{
    // Most rows need no copy. Otherwise the result refers to `own`, and holds until the next call
    // with the same `own`.
    if (object.expressions.empty() && growth.Whole() == 0)
        return object.block;
    own = object.block;
    // Column 0 means that the expression could not be bound. Such a property, like one with a
    // missing value, stays as the block has it.
    for (auto const& [word, column] : object.expressions)
        if (auto const value = column ? rows.Get(row, column) : Value(); !value.IsMissing())
            ApplyProperty(own, word, value);
    // The height of a line is the y of its other end, so both ends are shifted by themselves. A
    // line that runs past a grown text becomes longer.
    if (own.typeCode == SystemType::Line) { // ends where its size says
        own.height += growth.At(own.height);
        own.y += growth.At(own.y);
    } else {
        // PlaceOf starts from the block in the band. Adding the differences, instead of taking the
        // place itself, keeps a y or height that an expression has just set.
        auto const place = growth.PlaceOf(object);
        own.y += place.top - object.block.y;
        own.height += place.Height() - object.block.height;
    }
    return own;
}

}

// Works from the border style alone and needs no device context, so texts can be measured before
// anything is drawn.
Rect WithinBorder(AttributeBlock const& field)
{
    auto const frame
        = FrameOf(vmBorderStyle(0, field.borderStyle), vmBorderExStyle(0, field.borderStyle), false);
    auto const place = field.Place();
    return { place.left + frame.left, place.top + frame.top, place.right - frame.right,
        place.bottom - frame.bottom };
}

Rect ButtonPlace(AttributeBlock const& column, int count, int index)
{
    auto place = WithinBorder(column);
    if (place != column.Place()) // marks stand off a border as texts do
        place.left += leftMargin;
    // Three choices in 60 pixels get 20 each and stand one below the other if the mark is 13 high.
    // In 20 pixels they would get 6, so they share the width instead: 30 each of 90. The larger of
    // count and 1 avoids a division by zero.
    int const lineHeight = place.Height() / std::max(count, 1);
    if (lineHeight >= checkMarkSize.height) // one below the other
        return RectAt({ place.left, place.top + index * lineHeight }, { place.Width(), lineHeight });
    int const width = place.Width() / std::max(count, 1);
    return RectAt({ place.left + index * width, place.top }, { width, place.Height() });
}

void DrawBandObject(DeviceContext& context, AttributeBlock const& object, FieldContent const* content,
    Value const& value, bool isSelected)
{
    if (std::holds_alternative<ShapeExtension>(object.extension))
        return vmDrawShape(object, context);
    auto const place = object.Place();
    if (!RectVisible(context, place))
        return;
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    if (!content) {
        auto const inside = DrawBorder(
            context, place, vmBorderStyle(0, object.borderStyle), vmBorderExStyle(0, object.borderStyle));
        return vmDrawControlItem(object, { .context = &context, .rect = inside });
    }
    // DrawBand has already filled a selected row with the highlight colour, so a selected field
    // changes its text colour and leaves the ground alone.
    auto const background = vmControlColorBrush(object, context);
    if (isSelected)
        SetTextColor(context, GetSysColor(COLOR_HIGHLIGHTTEXT));
    else
        FillRect(context, place, background);
    auto const inside = DrawBorder(
        context, place, vmBorderStyle(0, object.borderStyle), vmBorderExStyle(0, object.borderStyle));
    // The font must be selected before DrawContent, which takes line height and text width from
    // the context.
    SelectObject(context, ControlFont(object.font));
    SetBkMode(context, TRANSPARENT);
    IntersectClipRect(context, inside);
    DrawContent(context, object, *content, value, inside);
}

RowGrowth::RowGrowth(Band const& band, RowSource const& rows, int row)
{
    std::vector<BandObject const*> texts;
    for (auto const& object : band.objects)
        if (Grows(object))
            texts.push_back(&object);
    if (texts.empty())
        return;
    // From top to bottom, because At() below has to know the growth of the texts above before a
    // lower one is entered.
    std::ranges::sort(texts, {}, [](auto const* text) { return text->block.y; });
    // One pixel is enough for a context in which texts are measured and nothing is painted.
    PixelBuffer pixel({ 1, 1 });
    DeviceContext measuring(pixel, {}, {});
    for (auto const* const each : texts) {
        auto const& object = *each;
        auto const font = ControlFont(object.block.font);
        auto const text
            = object.column ? object.content->Shown(rows.Get(row, object.column)) : object.block.text;
        // The width that DrawContent leaves to a left-aligned text: the left margin and one pixel
        // on the right are gone. DT_CALCRECT then sets the height without drawing.
        Rect needed { 0, 0, WithinBorder(object.block).Width() - leftMargin - 1, 0 };
        SelectObject(measuring, font);
        DrawText(measuring, text, needed, FormatOf(object.content->look, true) | DT_CALCRECT);
        // A text that needs 48 pixels, in a field 20 high inside its border, adds 48 + 2 - 20 =
        // 30. One with room to spare adds nothing, since rows do not shrink here.
        int const added = needed.Height() + topMargin - WithinBorder(object.block).Height();
        if (added > 0)
            grown.emplace_back(object.block.y + object.block.height, At(object.block.y) + added);
    }
}

int RowGrowth::At(int y) const
{
    constexpr int overlap = 4; // of what was drawn below by hand
    // The entries are already totals, so the greatest counts and not the sum: beside each other,
    // texts that grow by 30 and 10 push what is below by 30. An end at 40 counts from y 36 on.
    int lower = 0;
    for (auto const& [end, by] : grown)
        lower = end - overlap <= y ? std::max(lower, by) : lower;
    return lower;
}

// What stands around others grows with them.
Rect RowGrowth::PlaceOf(BandObject const& object) const
{
    auto place = object.block.Place();
    bool const isAround = std::holds_alternative<ShapeExtension>(object.block.extension);
    // Must be read before `top` moves. A growing text or a shape takes the shift at its bottom
    // edge and so can become higher; other objects take that of their top for both edges and keep
    // their height.
    int const end = Grows(object) || isAround ? place.bottom : place.top;
    place.top += At(place.top);
    place.bottom += At(end);
    return place;
}

void DrawBand(
    DeviceContext& context, Band const& band, Rect place, RowSource const& rows, int row, RowState state)
{
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    if (state.isSelected)
        FillRect(context, place, GetSysColorBrush(COLOR_HIGHLIGHT));
    else if (band.block.backColor != TransparentColour)
        FillRect(context, place, SolidBrush(band.block.backColor));
    // The clipping and the ground above use the place as given; from here on, places count from
    // the corner of the row.
    context.origin = context.origin + place.TopLeft();
    AttributeBlock own;
    // Measuring texts is dear, and a row no higher than its band has nothing to shift.
    auto const growth = place.Height() > band.block.height ? RowGrowth(band, rows, row) : RowGrowth();
    for (auto const& object : band.objects) {
        auto const& block = InRow(object, rows, row, growth, own);
        if (!(block.style & WS_VISIBLE))
            continue;
        DrawBandObject(context, block, object.content ? &*object.content : nullptr,
            object.column ? rows.Get(row, object.column) : Value(), state.isSelected);
        if (object.column && object.column == state.focusColumn
            && object.block.typeCode == SystemType::GridsheetColumn)
            DrawFocusRect(context, block.Place());
    }
}
