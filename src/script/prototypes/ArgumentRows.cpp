/*
 * Shows the arguments of a prototype in rows of three fields and reads them back. The fields lie
 * one after another in a single list, so row and column follow from the index by 3. SetCount makes
 * fields when they are needed and hides them when they are not; a hidden row is used again later.
 * Insert and Remove move contents between rows while the fields stay where they are. After the
 * number of rows has grown, Place must follow, since new fields have no position yet.
 */
#include "script/prototypes/ArgumentRows.h"

#include "platform/CodePage.h"
#include "platform/source/ReservedWords.h"
#include "resources/TextIds.h"

#include <algorithm>
#include <utility>

namespace {

constexpr std::string_view variableList = "...";

// In the order of Passing; a variable list is not chosen.
constexpr char const* passings[] = { "value", "reference", "value", "readonly" };

std::vector<std::string> ListPassings() { return { "value", "reference", "readonly" }; }

// "value" stands in the table twice and is found at 0, so a variable list never results from here.
// ReadRow recognises that one by its name.
Passing PassingOf(std::string_view text)
{
    return static_cast<Passing>(std::ranges::find(passings, text) - std::begin(passings));
}

// In the order of the columns
std::array<std::string, 3> TextsOf(Argument const& argument)
{
    bool const isList = argument.passing == Passing::variableList;
    return { passings[static_cast<std::size_t>(argument.passing)], argument.type,
        isList ? std::string(variableList) : argument.name + argument.bounds };
}

}

void ArgumentRows::Show(std::vector<Argument> const& arguments)
{
    SetCount(arguments.size());
    for (std::size_t row = 0; row < count; ++row)
        ShowRow(row, arguments[row]);
}

// The values that were set before remain, so the fields count as entered where they differ. Rows
// are added but not removed.
void ArgumentRows::Enter(std::vector<Argument> const& arguments)
{
    while (count < arguments.size())
        Insert(count);
    for (std::size_t row = 0; row < arguments.size(); ++row)
        for (auto const column : { passing, type, name })
            At(row, column).Enter(TextsOf(arguments[row])[column]);
    for (std::size_t row = arguments.size(); row < count; ++row) {
        // A surplus row needs both: without a name and with its type as it was given, IsArgument
        // passes over it and Read leaves it out.
        At(row, name).Enter("");
        At(row, type).TakeBack();
    }
}

std::vector<Argument> ArgumentRows::Read() const
{
    std::vector<Argument> arguments;
    for (std::size_t row = 0; row < count; ++row)
        if (IsArgument(row))
            arguments.push_back(ReadRow(row));
    return arguments;
}

PrototypeField& ArgumentRows::FieldOf(std::size_t argument, bool ofType) const
{
    std::size_t row = 0;
    // The number goes down only at rows that are arguments. With a, a row without a name, and b,
    // argument 1 leads to the third row. A number beyond the last one ends at the last row. At
    // least one row must have been made.
    while (row + 1 < count && (!IsArgument(row) || argument-- > 0))
        ++row;
    return At(row, ofType ? type : name);
}

Argument ArgumentRows::ReadRow(std::size_t row) const
{
    auto const text = At(row, name).Text();
    // Whatever type and passing the row shows are dropped for a variable list.
    if (text == variableList)
        return { .passing = Passing::variableList };
    // "values[10]" becomes the name "values" and the bounds "[10]". Without a bracket the position
    // is held to the length, and the bounds are empty.
    auto const bracket = std::min(FindAtCharacter(text, "["), text.size());
    return { text.substr(0, bracket), At(row, type).Text(), text.substr(bracket),
        PassingOf(At(row, passing).Text()) };
}

void ArgumentRows::ShowRow(std::size_t row, Argument const& argument)
{
    for (auto const column : { passing, type, name })
        At(row, column).SetText(TextsOf(argument)[column]);
}

void ArgumentRows::CopyRow(std::size_t from, std::size_t to)
{
    // Copy takes along the given text as well as the typed one, so a type that was entered still
    // counts as entered in its new row.
    for (auto const column : { passing, type, name })
        At(to, column).Copy(At(from, column));
}

bool ArgumentRows::IsArgument(std::size_t row) const { return HasName(row) || At(row, type).IsEntered(); }

bool ArgumentRows::HasRoomForName() const { return count > 0 && !HasName(count - 1); }

bool ArgumentRows::IsBegun() const
{
    auto const row = FocusedRow();
    return row && IsArgument(*row) && !HasName(*row);
}

void ArgumentRows::Insert(std::size_t wanted, std::string const& ofType)
{
    SetCount(count + 1);
    // From the end, so that no row is overwritten before it has been copied. With three rows and 1
    // wanted, row 2 goes to 3, then 1 to 2. If wanted equals the former count, nothing moves and
    // the row is added at the end.
    for (std::size_t row = count - 1; row > wanted; --row)
        CopyRow(row - 1, row);
    ShowRow(wanted, { .type = ofType });
}

void ArgumentRows::Remove(std::size_t wanted)
{
    // Here the copying runs forwards for the same reason. There must be a row to remove, since
    // count would wrap below zero.
    for (std::size_t row = wanted; row + 1 < count; ++row)
        CopyRow(row + 1, row);
    SetCount(count - 1);
}

std::optional<std::size_t> ArgumentRows::FocusedRow() const
{
    auto const focused = std::ranges::find_if(Fields(), &PrototypeField::HasFocus);
    // Field 7 belongs to row 2.
    return focused == Fields().end() ? std::nullopt
                                     : std::optional<std::size_t>((focused - Fields().begin()) / 3);
}

void ArgumentRows::SetCount(std::size_t wanted)
{
    constexpr PrototypeField::Kind kinds[]
        = { PrototypeField::Kind::choice, PrototypeField::Kind::typedChoice, PrototypeField::Kind::text };
    constexpr TextId steps[]
        = { TextId::PassingChangeStep, TextId::ArgumentTypeChangeStep, TextId::ArgumentNameChangeStep };
    PrototypeField::Texts const texts[] = { ListPassings, typeNames, {} };
    while (fields.size() < 3 * wanted) {
        auto const column = fields.size() % 3;
        made.push_back(
            std::make_unique<PrototypeField>(pane, sink, kinds[column], steps[column], texts[column]));
        fields.push_back(made.back().get());
        // Enable may have been called before this field existed.
        fields.back()->Enable(isEnabled);
        if (kinds[column] == PrototypeField::Kind::text)
            fields.back()->Limit(longestName);
    }
    // Only the rows between the two counts change: from 2 to 4 the fields 6 to 11 appear, and on
    // the way back they are hidden. The old count is needed here and is replaced afterwards.
    for (std::size_t i = 3 * std::min(count, wanted); i < 3 * std::max(count, wanted); ++i)
        fields[i]->Show(i < 3 * wanted);
    count = wanted;
}

void ArgumentRows::Enable(bool on)
{
    if (std::exchange(isEnabled, on) == on)
        return;
    // Hidden ones too, as SetCount shows them again without setting this.
    for (auto* const field : fields)
        field->Enable(on);
}

void ArgumentRows::Place(Point first, std::span<int const, 3> columns, int width)
{
    for (std::size_t i = 0; i < 3 * count; ++i) {
        // Field 7 is in column 1 of row 2, 44 below the first. The field is one lower than the
        // row, which leaves a gap.
        int const top = first.y + static_cast<int>(i / 3) * height;
        fields[i]->Place(RectAt({ first.x + columns[i % 3], top }, { width, height - 1 }));
    }
}
