#include "surface/gridsheets/DataSource.h"

#include "controls/GridRules.h"
#include "painted/BandPlaces.h"
#include "painted/MessageBoxes.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/system/databases/SelectDialogs.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/adding/ControlAddDeleteUnit.h"

#include <algorithm>
#include <unordered_set>

std::vector<ControlObject*> ColumnFieldsOf(ControlObject const& gridsheet)
{
    std::vector<ControlObject*> fields;
    for (auto const& band : gridsheet.GetChildren())
        for (auto const& object : band->GetChildren())
            if (object->GetTypeCode() == SystemType::GridsheetColumn)
                fields.push_back(object.get());
    return fields;
}

namespace {

constexpr int tabStep = 10;

// The end when none is missing.
auto FindMissingKey(SelectedColumns const& selected, Table const& table)
{
    return std::ranges::find_if(table.key, [&](std::string const& key) {
        return std::ranges::none_of(selected.columns, [&](SelectedColumn const& column) {
            return sameName(column.table, table.name) && sameName(column.column, key);
        });
    });
}

// What the database works out is no column that can be stored.
bool IsStoredIn(Table const* table, SelectedColumn const& column)
{
    return table && sameName(column.table, table->name)
        && std::ranges::any_of(table->columns,
            [&](TableColumn const& each) { return !each.isGenerated && sameName(each.name, column.column); });
}

bool HasKeyOf(SelectedColumns const& selected, Table const& table)
{
    return !table.key.empty() && FindMissingKey(selected, table) == table.key.end();
}

// The others keep what they have. Bytes can only be emptied, so that the keyboard passes them by.
void NumberFields(ControlObject const& gridsheet, SelectedColumns const& selected, Table const* table)
{
    for (auto* const field : ColumnFieldsOf(gridsheet)) {
        auto const* const column = FindColumn(selected, field->GetPropertyText(Property::Column));
        bool const isTyped = column && IsStoredIn(table, *column);
        int const number = field->GetPropertyLong(Property::TabOrder);
        if (!isTyped && number != 0)
            field->SetPropertyLong(Property::TabOrder, 0);
        else if (isTyped && number == 0 && !HoldsBytes(column->type))
            field->SetPropertyLong(
                Property::TabOrder, static_cast<int>(column - selected.columns.data() + 1) * tabStep);
    }
}

// Outside of a grid only the name tells to which field a heading belongs.
void AddNamedHeadings(ControlObject const& gridsheet, std::vector<ControlObject*>& fields)
{
    std::unordered_set<std::string> names;
    for (auto const* const field : fields)
        names.insert(lowerName(field->GetName()).append(headingEnd));
    for (auto const& band : gridsheet.GetChildren())
        for (auto const& text : band->GetChildren())
            if (text->GetTypeCode() == SystemType::GridsheetText
                && names.contains(lowerName(text->GetName())))
                fields.push_back(text.get());
}

void SetText(ControlObject& object, PropertyWord property, std::string_view text)
{
    if (object.GetPropertyText(property) != text)
        object.SetPropertyText(property, text);
}

void UseTable(ControlObject& gridsheet, SelectedColumns const& selected, Table const* table)
{
    SetText(gridsheet, Property::UpdateTable, table ? table->name : "");
    NumberFields(gridsheet, selected, table);
}

}

static std::vector<Table> TablesOf(PainterRecord const& painter)
{
    auto const connection = FindConnection(painter.environment);
    return connection ? vmLoadTableList(*connection).value_or(std::vector<Table>()) : std::vector<Table>();
}

bool SetUpdateTable(PainterRecord& painter, ControlObject& gridsheet, std::string_view name)
{
    auto const selected = ColumnsOf(painter.environment, gridsheet);
    auto const tables = TablesOf(painter);
    auto const* const table = FindTable(tables, name);
    if (!selected || !table || !HasKeyOf(*selected, *table))
        return false;
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::PropertyChangeStep));
    UseTable(gridsheet, *selected, table);
    return true;
}

bool ChooseUpdateTable(PainterRecord& painter, ControlObject& gridsheet)
{
    auto const selected = ColumnsOf(painter.environment, gridsheet);
    if (!selected)
        return false;
    auto const present = gridsheet.GetPropertyText(Property::UpdateTable);
    if (!present.empty() && SetUpdateTable(painter, gridsheet, present))
        return true;
    // A row of one that others refer to may stand there several times: whoever deletes it in one place
    // means the row that refers to it.
    auto const tables = TablesOf(painter);
    auto names = selected->tables;
    std::ranges::stable_partition(names, [&](std::string const& name) {
        return std::ranges::none_of(selected->tables, [&](std::string const& other) {
            auto const* const table = FindTable(tables, other);
            return table && !sameName(other, name) && RefersTo(*table, name);
        });
    });
    for (auto const& table : names)
        if (SetUpdateTable(painter, gridsheet, table))
            return true;
    UseTable(gridsheet, *selected, nullptr);
    return false;
}

std::string DescribeMissingKey(
    PainterRecord const& painter, ControlObject const& gridsheet, TextId refusal, std::string_view name)
{
    auto text = LoadString(refusal);
    auto const selected = ColumnsOf(painter.environment, gridsheet);
    auto const tables = TablesOf(painter);
    auto const* const table = !selected             ? nullptr
        : name.empty() && !selected->tables.empty() ? FindTable(tables, selected->tables.front())
                                                    : FindTable(tables, name);
    if (!table)
        return text;
    if (auto const missing = FindMissingKey(*selected, *table); missing != table->key.end())
        return text
            + formatText("\n\nThe column \"%s\" of the table \"%s\" is missing.", *missing, table->name);
    return text + formatText("\n\nThe table \"%s\" has no key.", table->name);
}

bool ChangeSelect(PainterRecord& painter, ControlObject& gridsheet, std::string const& select)
{
    auto const connection = FindConnection(painter.environment);
    std::string reason = LoadString(TextId::NoDatabase);
    auto const selected = connection ? vmSelectedColumns(*connection, select, reason) : std::nullopt;
    if (!selected) {
        ShowMessageBox(painter, MB_ICONHAND, TextId::SelectRefused, reason);
        return false;
    }
    auto gone = ColumnFieldsOf(gridsheet);
    std::erase_if(gone, [&](ControlObject const* field) {
        return FindColumn(*selected, field->GetPropertyText(Property::Column));
    });
    if (!gone.empty() && ShowMessageBox(painter, MB_OKCANCEL | MB_ICONQUESTION, TextId::FieldsWillGo) != IDOK)
        return false;
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::PropertyChangeStep));
    AddNamedHeadings(gridsheet, gone);
    DeleteControls(painter, std::move(gone));
    SetText(gridsheet, Property::Select, select);
    ChooseUpdateTable(painter, gridsheet);
    return true;
}

void EditSelect(PainterRecord& painter, ControlObject& gridsheet)
{
    auto const connection = FindConnection(painter.environment);
    if (!connection) {
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::NoDatabase);
        return;
    }
    auto const present = gridsheet.GetPropertyText(Property::Select);
    if (auto const select = sqlEditSelect(*connection, painter.frameWindow, present);
        select && *select != present)
        ChangeSelect(painter, gridsheet, *select);
}
