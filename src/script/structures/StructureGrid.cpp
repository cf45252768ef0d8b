/*
 * Describes the grid, fills and reads its rows, and keeps entryRow on the marked row while rows
 * come and go. Rows count from 1 and include the entry row; places count from 0 and include named
 * rows alone, so PlaceOf and GoToVariable translate between them. Deleting, inserting and moving
 * work on a list of variables, which Fill then writes into an emptied grid. The typing handlers
 * work on single rows instead and pass what they know about the entry row to each other through
 * three flags.
 */
#include "script/structures/StructureGrid.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/drawing/Drawing.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"

#include <algorithm>

namespace {

constexpr char markName[] = "var_row", entryMark[] = ">", firstType[] = "string";
constexpr std::int64_t longestCell = 40;
constexpr int margin = 5; // of a row's height

int LetterHeight() { return GetTextMetrics(GetStockFont(DEFAULT_GUI_FONT)).height; }

struct Cells {
    int x = 0, width = 0;
};

AttributeBlock Object(TypeCode type, Cells cells)
{
    auto block = KindOf(type).defaults;
    block.x = cells.x;
    block.width = cells.width;
    // One less than the band: letters 13 high give a field of 17 in a row of 18.
    block.height = LetterHeight() + margin - 1;
    return block;
}

AttributeBlock Caption(std::string text, Cells cells)
{
    auto block = Object(SystemType::GridsheetText, cells);
    block.text = std::move(text);
    return block;
}

AttributeBlock Field(std::string name, Cells cells, int tabOrder)
{
    auto block = Object(SystemType::GridsheetColumn, cells);
    block.tabOrder = tabOrder;
    auto& look = block.As<GridsheetFieldExtension>();
    look.column = std::move(name);
    look.control[Property::Limit] = longestCell;
    return block;
}

AttributeBlock Band(std::string name, std::vector<AttributeBlock> objects)
{
    auto band = KindOf(SystemType::GridsheetBand).defaults;
    band.name = std::move(name);
    band.height = LetterHeight() + margin;
    band.children = std::move(objects);
    return band;
}

}

StructureGrid::StructureGrid(Window parent, TypeCheck check)
    : grid(
        CreateWindowEx(0, gridClass, {}, WS_CHILD | WS_VISIBLE | WS_HSCROLL | WS_VSCROLL, 0, 0, 0, 0, parent))
    , isType(std::move(check))
{
}

// The row marker two letters high, the type four, the name eight; what is left goes to type and name.
void StructureGrid::Describe()
{
    // With letters 13 high and a width of 300, spare is 118. The type begins at 26 and is 78 wide,
    // the name begins at 107 and is 190 wide, with gaps of 3 between the columns. Below 14 letter
    // heights spare is 0 and the columns keep their least widths.
    int const height = LetterHeight(), spare = std::max(width - 14 * height, 0);
    Cells const mark { 0, 2 * height - 3 }, type { 2 * height, 4 * height + spare / 4 - 3 },
        name { type.x + type.width + 3, 8 * height + spare - spare / 4 - 3 };
    auto typeField = Field("var_type", type, 1);
    auto& look = typeField.As<GridsheetFieldExtension>();
    look.editStyle = EditStyle::dropDownList;
    look.control[Property::AllowEdit] = std::int64_t { 1 };
    for (auto const& each : types)
        look.codes.push_back({ each, each });
    auto markField = Field(markName, mark, 0);
    markField.backColor = ButtonFaceColour;
    markField.As<GridsheetFieldExtension>().alignment = 1;

    auto gridsheet = KindOf(SystemType::GridsheetObject).defaults;
    gridsheet.As<GridsheetExtension>()
        = { .gridlines = true, .rowMarker = markName, .returnColumn = "var_name" };
    auto header = Band("header", { Caption("Type", type), Caption("Name", name) });
    header.backColor = ButtonFaceColour;
    // The order of the fields must match the Column enum: type, name, mark, although the mark
    // stands leftmost by its x.
    gridsheet.children = { std::move(header),
        Band("detail", { std::move(typeField), Field("var_name", name, 2), std::move(markField) }) };
    gsDescribeRows(grid, std::move(gridsheet));
}

void StructureGrid::Arrange(Rect place)
{
    MoveWindow(grid, place.left, place.top, place.Width(), place.Height());
    int const room = place.Width() - GetSystemMetrics(SM_CXVSCROLL); // many variables need the bar
    if (std::exchange(width, room) != room)
        Describe();
}

void StructureGrid::OfferTypes(std::vector<std::string> offered)
{
    // The old list is compared with the new one, which is in types by then. The flag adds up over
    // several calls until Fill describes the grid anew.
    areTypesNew |= std::exchange(types, std::move(offered)) != types;
}

// Rows

void StructureGrid::Fill(std::vector<StructureVariable> const& variables)
{
    Fill(variables, variables.size());
}

void StructureGrid::Fill(std::vector<StructureVariable> const& variables, std::size_t entryPlace)
{
    // The cell is remembered by its number before the reset and set again at the end, whichever
    // variable stands there then.
    auto const current = gsGetCurrentCell(grid);
    hasPassedType = isBegunByName = false;
    gsReset(grid);
    if (std::exchange(areTypesNew, false))
        Describe();
    auto const add = [&](StructureVariable const& variable, std::string_view mark) {
        gsInsertRow(grid);
        int const row = gsRowCount(grid);
        gsSetItemText(grid, row, typeColumn, variable.type);
        gsSetItemText(grid, row, nameColumn, variable.name);
        if (!mark.empty())
            gsSetItemText(grid, row, markColumn, mark);
    };
    // The loop runs one place beyond the last variable, so that the entry row can come last.
    // Variables a and b with entryPlace 1 give the rows a, entry, b and entryRow 2. An entryPlace
    // above the number of variables would give no entry row.
    for (std::size_t place = 0; place <= variables.size(); ++place) {
        if (place == entryPlace) {
            add({}, entryMark);
            entryRow = gsRowCount(grid);
        }
        if (place < variables.size())
            add(variables[place], {});
    }
    if (current.row)
        gsSetCurrentCell(grid, current);
}

StructureVariable StructureGrid::ReadRow(int row) const
{
    StructureVariable variable { gsGetItemText(grid, row, typeColumn).value_or(""),
        gsGetItemText(grid, row, nameColumn).value_or("") };
    CompleteVariable(variable);
    return variable;
}

std::string StructureGrid::TypeAbove(int row) const
{
    // Empty and unknown types are passed over: below "long" and a misspelt "lnog" the answer is
    // "long". The first row gets firstType.
    while (--row >= 1)
        if (auto type = ReadRow(row).type; isType(type))
            return type;
    return firstType;
}

std::vector<StructureVariable> StructureGrid::Read()
{
    std::vector<StructureVariable> variables;
    for (int row = 1; row <= gsRowCount(grid); ++row) {
        auto variable = ReadRow(row);
        if (variable.name.empty())
            continue;
        // The type is written back before the next row is read, so a run of rows without types
        // takes the same one.
        if (variable.type.empty())
            variable.type = TypeAbove(row);
        if (variable.type != gsGetItemText(grid, row, typeColumn))
            gsSetItemText(grid, row, typeColumn, variable.type);
        variables.push_back(std::move(variable));
    }
    return variables;
}

std::size_t StructureGrid::PlaceOf(int row) const
{
    // In the rows a, entry, b both the entry row and b have place 1.
    std::size_t place = 0;
    for (int above = 1; above < row; ++above)
        place += !ReadRow(above).name.empty();
    return place;
}

void StructureGrid::GoToVariable(std::size_t place, bool toType)
{
    int row = 1;
    // place counts down at named rows only. For place 1 in the rows a, entry, b it drops to 0 at
    // a, skips the entry row and ends at b. A place too high ends at the last row.
    while (row < gsRowCount(grid) && (ReadRow(row).name.empty() || place-- > 0))
        ++row;
    gsSetCurrentCell(grid, { row, toType ? typeColumn : nameColumn });
}

// Typing

void StructureGrid::OnClicked()
{
    if (HasSelectedRows())
        EditField(gsGetEdit(grid)).Select(0, 0);
}

// The first letter of a name makes a variable of the entry row, and the next one comes.
void StructureGrid::OnTyped()
{
    auto const [row, column] = gsGetCurrentCell(grid);
    if (row != entryRow || column != nameColumn)
        return;
    // The row becomes a variable now, so it gets its type from above if it has none.
    OnRowChanged();
    // Whoever went through the type cell first means a name, even if it reads like a type.
    isBegunByName = !std::exchange(hasPassedType, false);
    gsSetItemText(grid, row, markColumn, {});
    entryRow = row + 1;
    // Row 0 appends, which is needed when the entry row was the last one.
    gsInsertRow(grid, row < gsRowCount(grid) ? entryRow : 0);
    gsSetItemText(grid, entryRow, markColumn, entryMark);
}

bool StructureGrid::TakeBackType()
{
    if (gsGetCurrentCell(grid) != Cell { entryRow, typeColumn })
        return false;
    gsSetItemText(grid, entryRow, typeColumn, TypeAbove(entryRow));
    return true;
}

void StructureGrid::OnStored()
{
    // Rows may have changed their order, so the mark is searched for; without one the last row is
    // taken.
    entryRow = 1;
    while (entryRow < gsRowCount(grid) && gsGetItemText(grid, entryRow, markColumn) != entryMark)
        ++entryRow;
    int const begun = entryRow - 1;
    // The flag is cleared at each storing, whichever key ended it, so only the first storing after
    // the name was begun can turn it into a type.
    if (std::exchange(isBegunByName, false) && IsDown(VK_TAB) && !IsDown(VK_SHIFT)
        && isType(ReadRow(begun).name))
        TakeNameAsType(begun);
}

// The type is the first column, but the keyboard waits in the second. Whoever types "string", Tab, "street"
// there means what it reads like.
void StructureGrid::TakeNameAsType(int row)
{
    gsSetItemText(grid, row, typeColumn, ReadRow(row).name);
    gsSetItemText(grid, row, nameColumn, {});
    // Read by the next OnRowChanged, which then calls ReturnToName.
    lacksName = true;
}

// Tab has just led on to the next row.
void StructureGrid::ReturnToName()
{
    // Cleared first, so that a row change told during these steps does not start them again. With
    // "string" in row 1 and the entry row in 2, row 2 goes and row 1 becomes the entry row, its
    // type filled in. hasPassedType then keeps the next word a name.
    lacksName = false;
    gsDeleteRow(grid, entryRow--);
    gsSetItemText(grid, entryRow, markColumn, entryMark);
    hasPassedType = true;
    GoToEntryRow();
}

void StructureGrid::OnCellChanged()
{
    hasPassedType |= gsGetCurrentCell(grid) == Cell { entryRow, typeColumn };
}

void StructureGrid::OnRowChanged()
{
    if (lacksName)
        return ReturnToName();
    int const row = gsGetCurrentCell(grid).row;
    // The entry row gets its type here, too, before its name is typed.
    if (row > 0 && ReadRow(row).type.empty())
        gsSetItemText(grid, row, typeColumn, TypeAbove(row));
}

// Selected rows

void StructureGrid::SelectCurrentRow()
{
    if (int const row = gsGetCurrentCell(grid).row; row != entryRow)
        gsSelectRow(grid, row);
}

std::vector<StructureVariable> StructureGrid::ReadSelected() const
{
    std::vector<StructureVariable> variables;
    for (int row = gsNextSelectedRow(grid); row; row = gsNextSelectedRow(grid, row))
        if (auto variable = ReadRow(row); !variable.name.empty())
            variables.push_back(std::move(variable));
    return variables;
}

void StructureGrid::DeleteSelected()
{
    std::vector<StructureVariable> kept;
    std::optional<std::size_t> entryPlace;
    // next runs ahead to the following selected row. If a, b, entry, c has b selected, a and c are
    // kept and entryPlace is 1. A selected entry row is not lost: it comes back after the last
    // variable.
    for (int row = 1, next = gsNextSelectedRow(grid); row <= gsRowCount(grid); ++row) {
        if (row == next)
            next = gsNextSelectedRow(grid, row);
        else if (row == entryRow)
            entryPlace = kept.size();
        else if (auto variable = ReadRow(row); !variable.name.empty())
            kept.push_back(std::move(variable));
    }
    Fill(kept, entryPlace.value_or(kept.size()));
    GoToEntryRow();
}

void StructureGrid::Insert(std::vector<StructureVariable> const& added)
{
    auto variables = Read();
    int const current = gsGetCurrentCell(grid).row;
    auto const place = PlaceOf(current ? current : entryRow);
    auto const entryPlace = PlaceOf(entryRow);
    // Rows are compared, not places, because the entry row and the variable just below it share a
    // place. In a, b, entry with b current, two new rows go to place 1 and the entry row moves
    // from place 2 to 4. Without a current row they go right above the entry row.
    bool const isAbove = current <= entryRow;
    variables.insert(variables.begin() + static_cast<std::ptrdiff_t>(place), added.begin(), added.end());
    Fill(variables, entryPlace + (isAbove ? added.size() : 0));
    GoToEntryRow();
}

void StructureGrid::MoveEntryRow()
{
    int const selected = gsNextSelectedRow(grid), row = selected ? selected : gsGetCurrentCell(grid).row;
    if (row > 0 && row != entryRow)
        MoveEntryRow(PlaceOf(row));
    else
        GoToEntryRow();
}

void StructureGrid::MoveEntryRow(std::size_t place, std::string_view type)
{
    Fill(Read(), place);
    // Fill leaves the entry row empty and sets entryRow anew, so the type can be written only
    // afterwards.
    gsSetItemText(grid, entryRow, typeColumn, type);
    GoToEntryRow();
}
