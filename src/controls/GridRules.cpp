/*
 * Keeps the columns and headings of a grid in line when one of them is moved, restyled, added or
 * hidden. ColumnsIn is the base: it pairs the columns of a band with texts in the header band
 * afresh on each call. A move takes two steps, a GridRow made before the change and Arrange called
 * after it, because the pairs may depend on the old positions. StandSideBySide then lays out the
 * row, while FollowInGrid spreads a change of look. Each of the two has a flag, shared by all
 * grids, that stops its own writes from starting another round.
 */
#include "controls/GridRules.h"

#include "controls/ControlObject.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/controls/AttributeBlock.h"

#include <algorithm>
#include <set>
#include <unordered_map>
#include <unordered_set>
#include <utility>

namespace {

constexpr int bandMargin = 16; // above and below what lies in a band, in units
constexpr int gapInRow = bandMargin / 2; // before each column

// What objects of one type in a band share. Y is not among them: JoinGrid takes it over once, and
// afterwards each object can be moved up or down by itself.
constexpr PropertyWord alike[]
    = { Property::Border, Property::TextColor, Property::BackColor, Property::Height };
bool IsAlike(TypeCode type)
{
    return type == SystemType::GridsheetColumn || type == SystemType::GridsheetText;
}

// A value that is already there is not written again, so a round over a whole band changes just
// the objects that differ.
void Set(ControlObject& object, PropertyWord property, int value)
{
    if (object.GetPropertyLong(property) != value)
        object.SetPropertyLong(property, value);
}

bool IsBandOfGrid(ControlObject const& band) { return band.parent && IsGrid(*band.parent); }

// Twice the pixels, so that there is something between two of them.
int PlaceInRow(ControlObject const& object) { return 2 * object.GetAttributes().x; }

// The heading has the name of its column, else it stands above it.
std::vector<GridColumn> ColumnsIn(ControlObject const& band)
{
    // Names go first. A text found by name is taken out of this map, so it can't be found a second
    // time by its place for another column.
    std::unordered_map<std::string, ControlObject*> named;
    std::unordered_map<int, ControlObject*> placed;
    if (auto const* const header = FindBand(*band.parent, "header"))
        for (auto const& text : header->GetChildren())
            if (text->GetTypeCode() == SystemType::GridsheetText)
                named.emplace(LowerName(text->GetAttributes().name), text.get());
    std::vector<GridColumn> columns;
    for (auto const& object : band.GetChildren()) {
        if (object->GetTypeCode() != SystemType::GridsheetColumn)
            continue;
        // If no text has this name, extract gives an empty handle and the heading stays null for
        // now.
        auto const heading = named.extract(LowerName(object->GetAttributes().name).append(headingEnd));
        columns.push_back({ object.get(), heading ? heading.mapped() : nullptr, PlaceInRow(*object) });
    }
    for (auto const& [name, text] : named)
        placed.emplace(PlaceInRow(*text), text);
    // For columns still without a heading the places must be equal: a text at x 66 fits a column
    // at x 66, not one at 67.
    for (auto& column : columns)
        if (auto const above = column.heading ? placed.end() : placed.find(column.place);
            above != placed.end())
            column.heading = above->second;
    return columns;
}

// While this is set, a new GridRow stays empty and its Arrange does nothing, so the positions
// written below can't start a nested arrangement.
bool isArranging = false; // what follows is followed by nobody

void StandSideBySide(std::vector<GridColumn> columns)
{
    if (std::exchange(isArranging, true))
        return;
    // Columns with equal places keep the order they have as children of the band.
    std::ranges::stable_sort(columns, {}, &GridColumn::place);
    int left = gapInRow;
    for (auto const& [column, heading, place] : columns) {
        int const width = column->GetPropertyLong(Property::Width);
        Set(*column, Property::X, left);
        if (heading) {
            Set(*heading, Property::X, left);
            Set(*heading, Property::Width, width);
        }
        // With widths 50 and 30 the first column stands at 8, the second at 8 + 50 + 8 = 66 and
        // the third at 66 + 30 + 8 = 104. If the second is hidden, the third stands at 66 as well.
        if (column->GetPropertyLong(Property::Visible)) // others take no room
            left += width + gapInRow;
    }
    isArranging = false;
}

// Those in which one can type, from left to right.
std::vector<ControlObject*> TypedColumns(std::vector<GridColumn> columns)
{
    std::ranges::stable_sort(columns, {}, &GridColumn::place);
    // A column whose TabOrder is 0 is left out, so Arrange gives it no number.
    std::vector<ControlObject*> typed;
    for (auto const& each : columns)
        if (each.column->GetPropertyLong(Property::TabOrder))
            typed.push_back(each.column);
    return typed;
}

// As far as the lowest of them: one may stand below the others.
void FollowHeight(ControlObject& band)
{
    int end = 0;
    for (auto const& object : band.GetChildren())
        if (IsAlike(object->GetTypeCode()))
            end = std::max<int>(
                end, object->GetPropertyLong(Property::Y) + object->GetPropertyLong(Property::Height));
    // If the lowest object ends at 84, the band becomes 92 high; a band without columns and texts
    // shrinks to 8.
    Set(band, Property::Height, end + bandMargin / 2);
}

void FollowBackground(ControlObject& band, TypeCode type, int colour)
{
    if (static_cast<Colour>(colour) == TransparentColour)
        return;
    Set(band, Property::BackColor, colour);
    // A heading colours its band alone, a column the Gridsheet too.
    if (type == SystemType::GridsheetColumn)
        Set(*band.parent, Property::BackColor, colour);
}

}

ControlObject* FindBand(ControlObject const& gridsheet, std::string_view name)
{
    auto const& bands = gridsheet.GetChildren();
    auto const found = std::ranges::find_if(
        bands, [&](auto const& band) { return SameName(band->GetAttributes().name, name); });
    return found == bands.end() ? nullptr : found->get();
}

bool IsGrid(ControlObject const& gridsheet)
{
    // get_if gives null for an object with another kind of extension, so any object can be asked.
    auto const* const own = std::get_if<GridsheetExtension>(&gridsheet.GetAttributes().extension);
    return own && own->isGrid;
}

bool IsInGrid(ControlObject const& object) { return object.parent && IsBandOfGrid(*object.parent); }

bool LiesInRow(ControlObject const& object)
{
    return object.GetTypeCode() == SystemType::GridsheetColumn && IsInGrid(object);
}

bool IsHeading(ControlObject const& object)
{
    // IsInGrid has checked both parents that are followed here. Without a detail band there are no
    // columns, hence no headings.
    auto const* const rows = IsInGrid(object) ? FindBand(*object.parent->parent, "detail") : nullptr;
    return rows && std::ranges::any_of(ColumnsIn(*rows), [&](GridColumn const& column) {
        return column.heading == &object;
    });
}

// The pairs are taken before the change because a heading may be known by its x alone: once it or
// its column has moved, the two would no longer match. For an object outside a grid the list stays
// empty.
GridRow::GridRow(ControlObject const& wanted)
    : changed(&wanted)
{
    if (isArranging || !IsInGrid(wanted))
        return;
    if (auto const* const band
        = LiesInRow(wanted) ? wanted.parent : FindBand(*wanted.parent->parent, "detail"))
        columns = ColumnsIn(*band);
}

void GridRow::Arrange()
{
    auto const own = std::ranges::find_if(
        columns, [&](auto const& each) { return each.column == changed || each.heading == changed; });
    if (own == columns.end())
        return;
    // Read in the former order, so this must come before the new place is set.
    std::vector<int> numbers;
    for (auto const* const column : TypedColumns(columns))
        numbers.push_back(column->GetPropertyLong(Property::TabOrder));
    // Where another one begins it takes the place of that.
    int const former = own->place, place = PlaceInRow(*changed);
    // Places are even, so one more or less falls between two of them. A column dragged right from
    // x 8 to 66, where another begins, gets 133 against 132 and sorts behind it; dragged left onto
    // another, it gets one less and sorts before it.
    own->place = place + (place > former) - (place < former);
    // The column must take over the width first, since StandSideBySide gives each heading the
    // width of its column.
    if (own->heading == changed)
        Set(*own->column, Property::Width, changed->GetPropertyLong(Property::Width));
    StandSideBySide(columns);
    if (!std::ranges::is_sorted(numbers)) // somebody wants another order
        return;
    // The numbers stay in their positions and the columns change beneath them. If A, B and C have
    // 10, 20 and 30 and C moves to the front, C gets 10, A 20 and B 30.
    for (auto number = numbers.begin(); auto* const column : TypedColumns(columns))
        Set(*column, Property::TabOrder, *number++);
}

void ArrangeColumns(ControlObject& band)
{
    if (IsBandOfGrid(band))
        StandSideBySide(ColumnsIn(band));
}

// The column must lie in a band of a Gridsheet: both parents are followed without a check.
void CloseRow(ControlObject const& column)
{
    auto const columns = ColumnsIn(*column.parent);
    auto const own = std::ranges::find(columns, &column, &GridColumn::column);
    if (own != columns.end() && own->heading)
        Set(*own->heading, Property::Visible, column.GetPropertyLong(Property::Visible));
    StandSideBySide(columns);
}

int StepInRow(ControlObject const& column, int direction)
{
    auto columns = ColumnsIn(*column.parent);
    std::ranges::stable_sort(columns, {}, &GridColumn::place);
    auto const own = std::ranges::find(columns, &column, &GridColumn::column) - columns.begin();
    auto const next = own + direction;
    // The step has a sign: between columns at 8 and 66 it is 58 to the right and -58 to the left.
    // Beyond either end it is 0.
    return next < 0 || next >= std::ssize(columns)
        ? 0
        : columns[static_cast<std::size_t>(next)].column->GetAttributes().x - column.GetAttributes().x;
}

void AddHeadings(std::vector<ControlObject*>& objects)
{
    // The loops walk and ask this copy, since the vector itself grows below.
    std::unordered_set<ControlObject const*> const chosen(objects.begin(), objects.end());
    // Each band is paired up once, however many of its columns are chosen.
    std::set<ControlObject const*> bands;
    for (auto const* const object : chosen)
        if (LiesInRow(*object))
            bands.insert(object->parent);
    for (auto const* const band : bands)
        for (auto const& [column, heading, place] : ColumnsIn(*band))
            if (heading && chosen.contains(column) && !chosen.contains(heading))
                objects.push_back(heading);
}

void JoinGrid(ControlObject& added)
{
    auto const isLikeIt = [&](auto const& other) {
        return other.get() != &added && other->GetTypeCode() == added.GetTypeCode();
    };
    bool const isOfRow = IsInGrid(added) && IsAlike(added.GetTypeCode());
    auto const& others = added.parent->GetChildren();
    auto const first = isOfRow ? std::ranges::find_if(others, isLikeIt) : others.end();
    // The first of its type in the band has no model and keeps its own look.
    if (first == others.end())
        return;
    Set(added, Property::Y, (*first)->GetPropertyLong(Property::Y));
    for (auto const property : alike)
        Set(added, property, (*first)->GetPropertyLong(property));
}

void FollowInGrid(ControlObject& changed, PropertyWord property)
{
    static bool isFollowing = false; // what follows is followed by nobody
    if (isFollowing || !IsInGrid(changed) || !IsAlike(changed.GetTypeCode())
        || std::ranges::find(alike, property) == std::end(alike))
        return;
    isFollowing = true;
    // Objects of the same type alone take this value: columns follow columns, and texts follow
    // texts.
    int const value = changed.GetPropertyLong(property);
    auto& band = *changed.parent;
    for (auto const& other : band.GetChildren())
        if (other->GetTypeCode() == changed.GetTypeCode())
            Set(*other, property, value);
    // This comes after the loop, as the height of the band is measured from the objects that have
    // just been changed.
    if (property == Property::Height)
        FollowHeight(band);
    if (property == Property::BackColor)
        FollowBackground(band, changed.GetTypeCode(), value);
    isFollowing = false;
}
