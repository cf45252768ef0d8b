/*
 * Holds the bands of a Gridsheet with their objects, and joins them to the rows that they show.
 * The constructor wraps the tree of blocks; Bind then finds a column for every field and hands all
 * expressions to the rows together, so that InRow and DrawBand can read them like other columns.
 * LoadChoices fills the drop-down lists and notes why one could not be read, which Faults later
 * puts into sentences. The remaining methods answer questions about columns, labels and tab order,
 * and those that look at column numbers give useful answers after Bind.
 */
#include "platform/gridsheet/Bands.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/database/SqlExpression.h"
#include "platform/database/Tables.h"
#include "platform/source/GridsheetAccess.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <set>

// The block lives on the heap because bands and objects hold references into it. Moving a Bands
// moves the pointer and leaves the block where it is, so these references stay good.
Bands::Bands(AttributeBlock shown)
    : gridsheet(std::make_unique<AttributeBlock>(std::move(shown)))
{
    // Stands in when the block has no Gridsheet extension, so that `properties` is not null. It is
    // static and therefore outlives every Bands that points to it.
    static GridsheetExtension const none;
    properties = std::get_if<GridsheetExtension>(&gridsheet->extension);
    if (!properties)
        properties = &none;
    for (auto const& band : gridsheet->children) {
        auto& objects = bands.emplace_back(Band { band, {} }).objects;
        objects.reserve(band.children.size());
        for (auto const& object : band.children) {
            objects.push_back({ object, {}, 0, {} });
            // Content marks the objects that show data or text of a field. Without it,
            // DrawBandObject treats an object as a shape or control, and Bind passes it over.
            if (std::holds_alternative<GridsheetFieldExtension>(object.extension))
                objects.back().content.emplace(object);
        }
    }
}

// The pointer leads into `bands`. If two bands have the same name, the first is found.
Band const* Bands::Find(std::string_view name) const
{
    auto const found
        = std::ranges::find_if(bands, [&](Band const& band) { return SameName(band.block.name, name); });
    return found == bands.end() ? nullptr : &*found;
}

int Bands::HeightOf(std::string_view name) const
{
    auto const* const band = Find(name);
    return band ? band->block.height : 0;
}

bool BandObject::IsSeen() const
{
    // An expression for Visible can show the object in one row and hide it in another, so it
    // counts as seen whatever the style says. Expressions are there after Bind; before that the
    // style decides alone.
    return block.style & WS_VISIBLE
        || std::ranges::any_of(expressions, [](auto const& each) { return each.first == Property::Visible; });
}

bool BandObject::IsLabelOf(BandObject const& field) const
{
    return block.typeCode == SystemType::GridsheetText
        && SameName(block.name, field.block.name + std::string(headingEnd));
}

int Bands::Width() const
{
    int width = 0;
    for (auto const& band : bands)
        for (auto const& object : band.objects) {
            // The width of a line is the x of its other end. From x 10 with width 300, a line
            // reaches 300 and a column 310. Either end of a line may be the right one.
            auto const& block = object.block;
            if (object.IsSeen())
                width = std::max(width,
                    block.typeCode == SystemType::Line ? std::max(block.x, block.width)
                                                       : block.x + block.width);
        }
    return width;
}

std::vector<std::string> Bands::ColumnNames() const
{
    std::vector<std::string> names;
    // A column shown by several objects is named once, where it comes first. Fields without a
    // column, such as computed ones, are left out.
    for (auto const& band : bands)
        for (auto const& object : band.objects)
            if (object.content && !object.content->look.column.empty()
                && std::ranges::none_of(
                    names, [&](auto const& name) { return SameName(name, object.content->look.column); }))
                names.push_back(object.content->look.column);
    return names;
}

void Bands::Declare(RowSource::Column const& column)
{
    // The content is const inside its optional, so it is not changed but replaced by a new one.
    // That is worked out from the old one before emplace destroys it.
    for (auto& band : bands)
        for (auto& object : band.objects)
            if (object.content
                && (SameName(object.content->look.column, column.name)
                    || SameName(object.content->look.expression, column.name)))
                object.content.emplace(object.content->Over(column));
}

// It is seen to be off while nobody has touched it. New rows that need a value there begin so.
static bool IsBox(FieldContent const& content)
{
    // More than one choice is required because Bind takes the second, the unticked one, without
    // looking again.
    return content.look.editStyle == EditStyle::checkBox && !content.IsOn(Property::ThreeState)
        && content.choices.size() > 1;
}

void Bands::Bind(RowSource& rows)
{
    std::vector<std::string> expressions;
    // Pointers into the objects, in the same order as `expressions`. They are filled at the end,
    // when the rows have said where the expressions begin.
    std::vector<int*> columns; // that wait for them
    auto const declared = rows.Columns();
    // Comes before the loop, so that ValueOf below already works with what is declared of the
    // column.
    for (auto const& column : declared)
        Declare(column);
    for (auto& band : bands)
        for (auto& object : band.objects) {
            // Binding again, to other rows perhaps, must not add the same properties a second
            // time.
            object.expressions.clear();
            if (!object.content)
                continue;
            auto const& look = object.content->look;
            object.column = rows.ColumnOf(look.column);
            // For column 0 this wraps round to the greatest number, so the comparison with the
            // size below also excludes fields without a column.
            auto const index = static_cast<std::size_t>(object.column) - 1;
            if (index < declared.size() && !declared[index].canBeEmpty && IsBox(*object.content))
                rows.BeginNewWith(object.column, object.content->ValueOf(object.content->choices[1]));
            // The expression goes first: its column later overwrites the one found by name, even
            // with 0 if the expressions were not accepted.
            if (!look.expression.empty()) {
                expressions.push_back(look.expression);
                columns.push_back(&object.column);
            }
            // Without this, a growing vector would move its pairs and leave the pointers in
            // `columns` hanging.
            object.expressions.reserve(look.expressions.size());
            for (auto const& each : look.expressions) {
                // Splits at the first equals sign, so the expression may contain others.
                // "TextColor=if(paid, 0, 255)" gives the word TextColor and the expression
                // "if(paid, 0, 255)". A text without the sign, or with an unknown word, is
                // skipped.
                auto const equals = std::min(each.find('='), each.size());
                auto const word = FindPropertyWord(each.substr(0, equals));
                if (word == noProperty || equals == each.size())
                    continue;
                object.expressions.emplace_back(word, 0);
                expressions.push_back(each.substr(equals + 1));
                columns.push_back(&object.expressions.back().second);
            }
        }
    // The expressions take consecutive columns: if the first is 8, three of them get 8, 9 and 10.
    // If it is 0, all get 0, which means no column.
    int next = rows.SetExpressions(expressions);
    for (auto* const column : columns)
        *column = next ? next++ : 0;
}

void Bands::LoadChoices(Connection& connection)
{
    constexpr auto most = " LIMIT 1000000"; // a SELECT may give rows without end
    for (auto& band : bands)
        for (auto& object : band.objects) {
            if (!object.content || object.content->look.editStyle != EditStyle::dropDownGridsheet)
                continue;
            auto const& look = object.content->look;
            // The first selected column is the text that is shown, the second the value that is
            // stored.
            Statement rows(connection,
                "SELECT " + QuotedName(look.displayColumn) + ", " + QuotedName(look.dataColumn) + " FROM "
                    + AsTable(WithComputed(connection, look.choicesSelect, look.choicesComputed)) + most);
            std::vector<CellContent::Choice> choices;
            std::set<std::string> texts;
            while (rows.Next()) { // each can be chosen; who types the text means the first one
                // A second "Smith" with the value 7 becomes "Smith (7)", so that the two can be
                // told apart in the list.
                auto& choice = choices.emplace_back(rows.Text(0), rows.Text(1));
                if (!texts.insert(choice.text).second)
                    choice.text += " (" + choice.value + ')';
            }
            // Parameters that nobody has bound are null in SQLite, so a condition on them mostly
            // finds nothing and yet gives no error. An empty list then needs a reason of its own.
            bool const lacksArguments = rows.IsDone() && choices.empty() && rows.ParameterCount() > 0;
            // The order matters: the missing arguments come before the plain success, which they
            // would otherwise pass for. The failure of the connection is left for when nothing
            // simpler explains it.
            object.unreadChoices = lacksArguments                       ? "a list gets no arguments"
                : rows.IsDone()                                         ? std::string()
                : look.choicesSelect.empty()                            ? "it is missing"
                : look.displayColumn.empty() || look.dataColumn.empty() ? "its columns are not chosen"
                                                                        : connection.Failure();
            // A list that broke off halfway is taken if there was none before; otherwise the
            // former choices stay.
            if (rows.IsDone() || object.content->choices.empty()) // else those from before are better
                object.content.emplace(object.content->With(choices));
        }
}

static void FindMissingColumns(
    BandObject const& object, std::span<std::string const> columns, std::vector<std::string>& faults)
{
    auto const& look = object.content->look;
    auto const isItsColumn = [&](std::string const& name) { return SameName(name, look.column); };
    if (!look.column.empty() && object.IsSeen() && std::ranges::none_of(columns, isItsColumn))
        faults.push_back(FormatText(
            "%s has nothing to show: its column, %s, is not selected.", object.block.name, look.column));
    std::vector expressions { look.expression };
    // A text without an equals sign is examined whole, because npos + 1 is 0.
    for (auto const& each : look.expressions) // "TextColor=if(paid, 0, 255)"
        expressions.push_back(each.substr(each.find('=') + 1));
    for (auto const& expression : expressions) {
        auto reason = expression.empty() ? std::string() : WhyNoExpression(expression, columns);
        // The sentence below brings its own full stop.
        if (reason.ends_with('.'))
            reason.pop_back();
        if (!reason.empty())
            faults.push_back(FormatText("The expression of %s, %s, cannot be worked out: %s.",
                object.block.name, expression, reason));
    }
}

std::vector<std::string> Bands::Faults(std::span<std::string const> columns) const
{
    std::vector<std::string> faults;
    for (auto const& band : bands)
        for (auto const& object : band.objects) {
            if (!object.content)
                continue;
            // A list is named by its data object here; without one, nothing is said about it.
            if (auto const& look = object.content->look;
                !object.unreadChoices.empty() && !look.dataObject.empty())
                faults.push_back(FormatText("The drop-down list of %s, %s, cannot be read: %s.", look.column,
                    look.dataObject, object.unreadChoices));
            if (!columns.empty())
                FindMissingColumns(object, columns, faults);
        }
    return faults;
}

// A code that is only shown may stand beside the list in which it is chosen.
BandObject const* Bands::FindColumn(int column) const
{
    BandObject const* found = nullptr;
    for (auto const& object : ObjectsOf(Find("detail"))) {
        // Column 0 stands for no column, so it must not match the objects that have none.
        bool const isColumn
            = column > 0 && object.column == column && object.block.typeCode == SystemType::GridsheetColumn;
        // The first object wins, unless it has tab order 0 and a later one can be reached: of two
        // with orders 0 and 20, the second is taken.
        if (isColumn && (!found || (found->block.tabOrder == 0 && object.block.tabOrder > 0)))
            found = &object;
    }
    return found;
}

BandObject const& Bands::FieldOf(BandObject const& text) const
{
    auto const fields = ObjectsOf(Find("detail"));
    // The text may stand in another band, such as a heading, but its field is looked for in the
    // detail band. The result refers to an object in a band or to `text` itself, so it is not a
    // copy.
    auto const field
        = std::ranges::find_if(fields, [&](BandObject const& each) { return text.IsLabelOf(each); });
    return field == fields.end() ? text : *field;
}

std::vector<int> Bands::TypedColumns() const
{
    std::vector<std::pair<int, int>> order;
    if (auto const* const detail = Find("detail"))
        for (auto const& object : detail->objects)
            if (object.block.tabOrder > 0 && object.column > 0 && object.IsSeen())
                order.emplace_back(object.block.tabOrder, object.column);
    // Stable, so that fields with the same tab order stay as they lie in the band. A column with
    // two fields then appears once, at its lower place.
    std::ranges::stable_sort(order, {}, &std::pair<int, int>::first);
    std::vector<int> columns;
    for (auto const& [place, column] : order)
        if (std::ranges::find(columns, column) == columns.end())
            columns.push_back(column);
    return columns;
}

// What is typed in a link column takes a detail to another master, while it is still shown with this one.
int Bands::FirstTypedColumn(RowSource const& rows) const
{
    auto const order = TypedColumns();
    auto const first = std::ranges::find_if(
        order, [&](int column) { return !rows.IsLink(FindColumn(column)->content->look.column); });
    // If all of the columns are links, typing starts in the first of them after all.
    return first != order.end() ? *first : order.empty() ? 0 : order.front();
}
