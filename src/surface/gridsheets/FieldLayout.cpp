/*
 * Turns the columns of a SELECT into headings and fields in the bands of a Gridsheet. LayOutFields
 * stores the SELECT, drops the columns that a field shows already and hands the rest to LayOutFree
 * or LayOutGrid, which work out the rectangles and let one NewFields object create the controls.
 * The free layout first asks SightOf what can be seen without scrolling, and both ask EndOfFields
 * where former fields stop. The detail band must exist by then, which AddMissingBands sees to.
 */
#include "surface/gridsheets/FieldLayout.h"

#include "controls/GridRules.h"
#include "painted/BandPlaces.h"
#include "painted/ObjectPlaces.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/system/UserMessages.h"
#include "platform/values/Units.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Windows.h"
#include "resources/TextIds.h"
#include "surface/arranging/TabOrder.h"
#include "surface/gridsheets/DataSource.h"
#include "surface/gridsheets/NewFields.h"
#include "surface/gridsheets/UpdateTable.h"
#include "symbols/PropertyValues.h"

#include <algorithm>

namespace {

constexpr int spread = 35, topMargin = 20; // between fields, and above the first one
constexpr int gridMargin = 8;

// What can be seen without scrolling.
struct Sight {
    // A fresh Sight is 0 - 20 = -20 high, so SightOf prefers even an empty room to it.
    int top = topMargin, bottom = 0, left = spread;

    // Whole lines only: from 20 to 500 with a pitch of 105 there are 480 / 105 = 4. At least 1,
    // even if bottom lies above top, because LayOutFree advances by this number and would not end
    // with 0.
    int Rows(int pitch) const { return std::max(1, (bottom - top) / pitch); }
};

// What lies over a Gridsheet, from the top.
struct Covered {
    int top, height;
    int left = spread; // where fields can begin below it
};

// What stands at the right leaves room beside it. A group box has room in it.
std::vector<Covered> CoveredParts(ControlObject const& control)
{
    constexpr int groupText = 52;
    Rect leftHalf = PlaceOf(control);
    leftHalf.right -= leftHalf.Width() / 2;
    std::vector<Covered> parts;
    for (auto const& other : control.parent->GetChildren()) {
        if (other.get() == &control || !leftHalf.Contains(PlaceOf(*other).TopLeft()))
            continue;
        // Both places count from the same parent, so the difference is a place within the control.
        int const top = other->GetPropertyLong(Property::Y) - control.GetPropertyLong(Property::Y),
                  left = other->GetPropertyLong(Property::X) - control.GetPropertyLong(Property::X),
                  height = other->GetPropertyLong(Property::Height);
        // A group box gives two parts: a strip at its top, below which fields are indented to stay
        // inside, and a line without height at its lower edge, which ends that room. At top 100,
        // left 50 and height 400 these are { 100, 52, 85 } and { 500, 0, 35 }.
        if (IsGroupBox(*other))
            parts.insert(parts.end(), { { top, groupText, left + spread }, { top + height, 0 } });
        else
            parts.push_back({ top, height });
    }
    // SightOf goes down the parts once and needs them in order. A group box has put its lower edge
    // before the controls inside it.
    std::ranges::sort(parts, {}, &Covered::top);
    return parts;
}

// On a form the fields fill the largest room above, between or below the buttons that lie over them.
Sight SightOf(PainterRecord const& painter, ControlObject const& gridsheet)
{
    if (!IsInnerGridsheet(gridsheet)) {
        int const room = GetClientRect(painter.surfaceContainer).Height() - GetSystemMetrics(SM_CYHSCROLL);
        return { .bottom = vmConvertUnits(room, UnitCode::PixelsToUnitsDown) };
    }
    int const height = gridsheet.parent->GetPropertyLong(Property::Height);
    Sight largest, room;
    // Of two rooms with the same height the upper one stays.
    auto const endAt = [&](int bottom) {
        room.bottom = std::min(bottom, height);
        if (room.bottom - room.top > largest.bottom - largest.top)
            largest = room;
    };
    for (auto const& part : CoveredParts(*gridsheet.parent)) {
        endAt(part.top);
        // A part that ends above the present start, such as a button beside a taller one, must not
        // move it up again. With the group box above in a control 800 high, the rooms are 20 to
        // 100, 172 to 500 and 520 to 800: the middle one wins with 328.
        if (int const end = part.top + part.height + topMargin; end > room.top)
            room = { .top = end, .left = part.left };
    }
    endAt(height);
    return largest;
}

// A style may have fields already. The others follow them.
struct EndOfFields {
    explicit EndOfFields(ControlObject const& gridsheet)
    {
        for (auto const* const field : ColumnFieldsOf(gridsheet)) {
            auto const number = [&](PropertyWord word) { return field->GetPropertyLong(word); };
            // Hidden fields take no room, and their tab order does not count either.
            if (!number(Property::Visible))
                continue;
            right = std::max(right, number(Property::X) + number(Property::Width));
            bottom = std::max(bottom, number(Property::Y) + number(Property::Height));
            tabOrder = std::max(tabOrder, number(Property::TabOrder));
        }
    }

    int right = 0, bottom = 0, tabOrder = 0;
};

void LayOutFree(
    PainterRecord const& painter, ControlObject& detail, SelectedColumns const& selected, NewFields& fields)
{
    auto const& gridsheet = *detail.parent;
    auto sight = SightOf(painter, gridsheet);
    EndOfFields const former(gridsheet);
    // A bottom of 0 means that no field can be seen yet. If former fields reach below the visible
    // part, Rows gives 1 and the new ones run to the right in a single line.
    if (former.bottom > 0)
        sight.top = std::max(sight.top, former.bottom + spread);
    int const height = fields.HeightOfLine(), pitch = height + spread;
    auto const rows = static_cast<std::size_t>(sight.Rows(pitch));
    auto const& columns = selected.columns;
    int left = sight.left, tabOrder = former.tabOrder;
    // Each pass fills one pair of columns, headings and their fields, from top to bottom. 10
    // columns with 4 rows take passes of 4, 4 and 2.
    for (std::size_t first = 0; first < columns.size(); first += rows) {
        auto const pair = std::span(columns).subspan(first, std::min(rows, columns.size() - first));
        int headings = 0, widest = 0, top = sight.top;
        // The fields of a pair begin at the same x, so its widest heading must be known before the
        // first is placed.
        for (auto const& column : pair)
            headings = std::max(headings, fields.WidthOfHeading(column));
        for (auto const& column : pair) {
            int const width = fields.WidthOf(column), x = left + headings + spread;
            // Without a field there is no heading, but the line and the tab number are used up.
            if (auto const* const field
                = fields.AddColumn(column, { x, top, x + width, top + height }, tabOrder += tabStep))
                fields.AddHeading(*field, detail, { left, top, left + headings, top + height });
            widest = std::max(widest, width);
            top += pitch;
        }
        // With left 35, headings of 200 and a widest field of 300, the fields lie between 270 and
        // 570, and the next pair begins at 605.
        left += headings + 2 * spread + widest;
    }
    int const shown = static_cast<int>(std::min(rows, columns.size()));
    int const end = sight.top + shown * pitch;
    // The first pair is the longest and sets the end. On a form the band is at least as high as
    // its control.
    int const room = IsInnerGridsheet(gridsheet) ? gridsheet.parent->GetPropertyLong(Property::Height) : 0;
    detail.SetPropertyLong(Property::Height, std::max(room, end));
}

void LayOutGrid(
    ControlObject& gridsheet, ControlObject& detail, SelectedColumns const& selected, NewFields& fields)
{
    auto* const header = FindBand(gridsheet, "header");
    int const height = fields.HeightOfLine();
    EndOfFields const former(gridsheet);
    int left = former.right + gridMargin, tabOrder = former.tabOrder;
    for (auto const& column : selected.columns) {
        // Field and heading share one rectangle, each in its own band, so the wider of them
        // decides.
        int const right = left + std::max(fields.WidthOf(column), fields.WidthOfHeading(column));
        Rect const place { left, gridMargin, right, gridMargin + height };
        if (auto const* const field = fields.AddColumn(column, place, tabOrder += tabStep); field && header)
            fields.AddHeading(*field, *header, place);
        left = right + gridMargin;
    }
    detail.SetPropertyLong(Property::Height, height + 2 * gridMargin);
    if (header)
        header->SetPropertyLong(Property::Height, height + 2 * gridMargin);
}

}

void AddMissingBands(PainterRecord& painter, ControlObject& gridsheet)
{
    static PropertyValues const none;
    constexpr std::string_view names[] = { "header", "detail", "summary", "footer" };
    if (FindBand(gridsheet, "detail")) // the others are not needed
        return;
    // Declared before bands and so destroyed after it: what NewControls does at its end is still
    // covered.
    PainterRecord::KeptUnmodified const opening(painter);
    NewControls bands(painter);
    for (auto name = std::begin(names); name != std::end(names); ++name) {
        if (FindBand(gridsheet, *name))
            continue;
        ControlObject* successor = nullptr;
        // Goes from the last name back to the one after *name and overwrites successor on the way,
        // so the nearest following band remains. If only summary and footer exist, header and
        // detail both go before summary. Null if no later band exists.
        for (auto next = std::end(names); --next != name;)
            if (auto* const band = FindBand(gridsheet, *next))
                successor = band;
        bands.Add({ .ancestor = systemClass(SystemType::GridsheetBand),
            .container = gridsheet,
            .name = std::string(*name),
            .values = &none,
            .findSuccessor = Before(successor) });
    }
}

bool LayOutFields(
    PainterRecord& painter, ControlObject& gridsheet, std::string const& select, FieldLayout layout)
{
    // Comes before ChangeSelect, so that the new SELECT and its fields are undone together.
    UndoGroup const step(painter.services.GetService<UndoManager>(), painter.kind.AddStep());
    auto* const detail = FindBand(gridsheet, "detail");
    if (!detail || !ChangeSelect(painter, gridsheet, select))
        return false;
    auto selected = TypedColumnsOf(painter.environment, gridsheet);
    if (!selected)
        return false;
    auto const shown = ColumnFieldsOf(gridsheet);
    std::erase_if(selected->columns, [&](SelectedColumn const& column) {
        return std::ranges::any_of(shown, [&](auto const* field) {
            return SameName(field->GetPropertyText(Property::Column), column.name);
        });
    });
    // The grid properties stay as they are, too, even if a grid was asked for.
    if (selected->columns.empty())
        return true;
    BusyMessage const busy(painter.environment, TextId::CreatingFields);
    {
        SelectionChange selection(painter);
        NewFields fields(painter, gridsheet, layout);
        if (layout == FieldLayout::grid)
            LayOutGrid(gridsheet, *detail, *selected, fields);
        else
            LayOutFree(painter, *detail, *selected, fields);
        selection.Clear();
    }
    if (layout == FieldLayout::grid) { // from now on its columns are alike
        gridsheet.SetPropertyLong(Property::Grid, true);
        gridsheet.SetPropertyLong(Property::Gridlines, true);
    }
    return true;
}
