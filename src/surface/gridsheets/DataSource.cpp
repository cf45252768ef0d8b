#include "surface/gridsheets/DataSource.h"

#include "controls/GridRules.h"
#include "foundation/HeldObject.h"
#include "painted/GridsheetRoles.h"
#include "painted/MessageBoxes.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/database/SqlExpression.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/system/databases/SelectDialogs.h"
#include "platform/values/Literals.h"
#include "resources/TextIds.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/gridsheets/UpdateTable.h"

#include <algorithm>
#include <map>

namespace {

// Outside of a grid only the name tells to which field a heading belongs.
void AddNamedHeadings(ControlObject const& gridsheet, std::vector<ControlObject*>& fields)
{
    std::unordered_set<std::string> names;
    for (auto const* const field : fields)
        names.insert(LowerName(field->GetName()).append(headingEnd));
    for (auto const& band : gridsheet.GetChildren())
        for (auto const& text : band->GetChildren())
            if (text->GetTypeCode() == SystemType::GridsheetText
                && names.contains(LowerName(text->GetName())))
                fields.push_back(text.get());
}

// What an ancestor has declared is there again when the object is opened: so it is only out of sight.
void Hide(ControlObject& field)
{
    field.SetPropertyLong(Property::Visible, false);
    if (field.GetTypeCode() == SystemType::GridsheetColumn)
        field.SetPropertyText(Property::Column, {});
}

std::string InheritedText(ControlObject const& field, PropertyWord property)
{
    return field.GetSymbol().GetAncestorType()->FindVariable(property)->GetValueText();
}

void ShowAgain(ControlObject& field)
{
    field.SetPropertyText(Property::Visible, InheritedText(field, Property::Visible));
    if (field.GetTypeCode() == SystemType::GridsheetColumn)
        field.SetPropertyText(Property::Column, InheritedText(field, Property::Column));
}

// Its column is there, and no other field shows that.
bool IsWantedAgain(
    ControlObject const& hidden, std::vector<ControlObject*> const& fields, SelectedColumns const& present)
{
    auto const column = InheritedText(hidden, Property::Column);
    return FindColumn(present, column) && std::ranges::none_of(fields, [&](ControlObject const* field) {
        return SameName(field->GetPropertyText(Property::Column), column);
    });
}

// What another SELECT does to the fields.
struct FieldChanges {
    FieldChanges(
        ControlObject const& gridsheet, SelectedColumns const* former, SelectedColumns const& present);

    std::vector<ControlObject*> gone;
    std::vector<ControlObject*> back; // inherited ones that went with their column, which is there again
    std::vector<std::pair<ControlObject*, std::string>> renamed; // with what their column is called now
    std::vector<ControlObject*> emptied; // those with an expression over a column that is gone or renamed

private:
    void FindEmptied(ControlObject const& gridsheet, std::vector<std::string> const& before,
        std::vector<std::string> const& now);
};

FieldChanges::FieldChanges(
    ControlObject const& gridsheet, SelectedColumns const* former, SelectedColumns const& present)
{
    // A SELECT that cannot be read any more has only told names.
    std::vector<std::string> before, now;
    std::map<std::string, SelectedColumn const*> found;
    auto const again = former ? FindAgain(*former, present) : std::vector<SelectedColumn const*>();
    for (std::size_t i = 0; i < again.size(); ++i) {
        auto const& name = former->columns[i].name;
        before.push_back(name);
        found[LowerName(name)] = again[i];
        if (again[i] && SameName(again[i]->name, name))
            now.push_back(name);
    }
    auto const fields = ColumnFieldsOf(gridsheet);
    for (auto* const field : fields) {
        auto const name = field->GetPropertyText(Property::Column);
        if (name.empty() && field->IsInherited()) {
            if (IsWantedAgain(*field, fields, present))
                back.push_back(field);
            continue;
        }
        auto const known = found.find(LowerName(name));
        auto const* const column = known == found.end() ? FindColumn(present, name) : known->second;
        if (!former) {
            before.push_back(name);
            if (column)
                now.push_back(name);
        }
        if (!column)
            gone.push_back(field);
        else if (!SameName(column->name, name))
            renamed.emplace_back(field, column->name);
    }
    FindEmptied(gridsheet, before, now);
}

// Its value, its rules for it, and those for its colour and other properties.
std::vector<std::string> ExpressionsOf(ControlObject const& field)
{
    auto const has = [&](PropertyWord word) { return FindProperty(field.GetTypeCode(), word) != nullptr; };
    std::vector<std::string> expressions;
    for (auto const word : { Property::Expression, Property::Validation, Property::ValidationMsg })
        if (has(word))
            expressions.push_back(field.GetPropertyText(word));
    if (has(Property::Expressions)) // "TextColor=if(paid, 0, 255)"
        for (auto const& each : ParseStringList(field.GetPropertyText(Property::Expressions)))
            if (auto const equals = each.find('='); equals != each.npos)
                expressions.push_back(each.substr(equals + 1));
    std::erase(expressions, std::string());
    return expressions;
}

void FieldChanges::FindEmptied(ControlObject const& gridsheet, std::vector<std::string> const& before,
    std::vector<std::string> const& now)
{
    if (before.size() == now.size())
        return;
    auto const isEmptied = [&](std::string const& expression) {
        return WhyNoExpression(expression, before).empty() && !WhyNoExpression(expression, now).empty();
    };
    for (auto const& band : gridsheet.GetChildren())
        for (auto const& field : band->GetChildren())
            if (std::ranges::any_of(ExpressionsOf(*field), isEmptied)
                && std::ranges::find(gone, field.get()) == gone.end())
                emptied.push_back(field.get());
}

bool AcceptsChanges(PainterRecord const& painter, FieldChanges const& changes)
{
    if (changes.gone.empty() && changes.emptied.empty())
        return true;
    auto text = LoadString(TextId::FieldsWillGo);
    auto const add = [&](TextId sentence, std::vector<ControlObject*> const& fields) {
        std::string names;
        for (auto const* const field : fields)
            names.append(names.empty() ? "" : ", ").append(field->GetName());
        if (!names.empty())
            text += FormatText(LoadString(sentence), names);
    };
    add(TextId::FieldsOfGoneColumns, changes.gone);
    add(TextId::ExpressionsLackColumn, changes.emptied);
    return ShowFilledMessageBox(painter, MB_OKCANCEL | MB_ICONQUESTION, TextId::FieldsWillGo, text) == IDOK;
}

// What else a form shows beside a grid are the same rows.
std::vector<ControlObject*> FollowersOf(ControlObject const& gridsheet)
{
    std::vector<ControlObject*> followers;
    auto const* const control = gridsheet.parent;
    if (!control || RoleOf(*control) != GridsheetRole::grid)
        return followers;
    for (auto const& other : control->parent->GetChildren())
        if (auto* const shown = GridsheetIn(*other); shown && shown != &gridsheet)
            followers.push_back(shown);
    return followers;
}

}

bool ChangeSelect(PainterRecord& painter, ControlObject& gridsheet, std::string const& select)
{
    std::string reason;
    auto const present = ColumnsOf(painter.environment, select, reason);
    UpdateTable table(painter, gridsheet);
    if (!present || !table.failure.empty()) {
        ShowMessageBox(painter, MB_ICONHAND, TextId::SelectRefused, present ? table.failure : reason);
        return false;
    }
    FieldChanges changes(gridsheet, table.selected ? &*table.selected : nullptr, *present);
    HeldObject const held(painter.painterWindow);
    if (!AcceptsChanges(painter, changes) || !held.HasWindow())
        return false;
    OwnUndoStep const step(
        painter.services.GetService<UndoManager>(), LoadString(TextId::PropertyChangeStep));
    for (auto* const fields : { &changes.gone, &changes.back }) {
        AddNamedHeadings(gridsheet, *fields);
        AddHeadings(*fields);
    }
    for (auto* const field : changes.back)
        ShowAgain(*field);
    auto const inherited = std::ranges::stable_partition(
        changes.gone, [](auto const* field) { return !field->IsInherited(); });
    for (auto* const field : inherited)
        Hide(*field);
    changes.gone.erase(inherited.begin(), inherited.end());
    DeleteControls(painter, std::move(changes.gone));
    if (gridsheet.GetPropertyText(Property::Select) != select)
        gridsheet.SetPropertyText(Property::Select, select);
    for (auto const& [field, column] : changes.renamed) // another one may have had this name until now
        field->SetPropertyText(Property::Column, column);
    auto const name = gridsheet.GetPropertyText(Property::UpdateTable);
    if (!table.Follow(*present))
        ShowFilledMessageBox(
            painter, MB_ICONEXCLAMATION, TextId::NoUpdateTable, table.Describe(TextId::NoUpdateTable, name));
    for (auto* const follower : FollowersOf(gridsheet))
        if (held.HasWindow())
            ChangeSelect(painter, *follower, select);
    return true;
}

void EditSelect(PainterRecord& painter, ControlObject& gridsheet)
{
    auto const connection = FindConnection(painter.environment);
    if (!connection) {
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::NoDatabase);
        return;
    }
    HeldObject const held(painter.painterWindow);
    auto const present = gridsheet.GetPropertyText(Property::Select);
    // Whoever learns what goes, and does not want that, goes on with what he has typed.
    auto select = sqlEditSelect(*connection, painter.frameWindow, present);
    while (select && *select != present && !ChangeSelect(painter, gridsheet, *select) && held.HasWindow())
        select = sqlEditSelect(*connection, painter.frameWindow, *select);
}
