/*
 * Offers display formats that suit the result of a computed expression. OfferFormats passes the
 * expression and the columns of the SELECT to ResultOf, which tries it on one made-up row, and
 * shows the group of formats that comes back. This happens when the object is listed alone and
 * again when Expression or Format changes.
 */
#include "controls/ComputeObject.h"

#include "controls/ControlHost.h"
#include "controls/GridsheetColumns.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/database/SqlExpression.h"
#include "platform/development/PropertyList.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/system/UserMessages.h"
#include "platform/system/databases/SelectDialogs.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

namespace {

// A value as such a column may hold it.
Value AnyValue(ColumnKind kind)
{
    // Only the kind of the value matters, not its size. Dates and times are given as strings, so
    // an evaluated expression can't be told from a text by them.
    switch (FormatsOf(kind)) {
    case FormatGroup::numbers:
        return Value(std::int64_t { 1 });
    case FormatGroup::dates:
        return Value(std::string("2002-01-31"));
    case FormatGroup::times:
        return Value(std::string("12:30:00"));
    case FormatGroup::datesAndTimes:
        return Value(std::string("2002-01-31 12:30:00"));
    default:
        return Value(std::string("a"));
    }
}

struct Result {
    FormatGroup group = FormatGroup::texts;
    std::string refusal; // why the expression has no value
};

Result ResultOf(std::string const& expression, std::optional<SelectedColumns> const& selected)
{
    std::vector<std::pair<std::string, Value>> row;
    for (auto const& column : selected ? selected->columns : std::vector<SelectedColumn>())
        row.emplace_back(column.name, AnyValue(KindOfColumn(column.type)));
    // A column named alone is settled by its type, before anything is evaluated. Its made-up value
    // wouldn't do: a date is the string "2002-01-31" there and would come out as texts.
    if (auto const* const column = selected ? FindColumn(*selected, expression) : nullptr) {
        auto const kind = KindOfColumn(column->type);
        return { kind == ColumnKind::real ? FormatGroup::texts : FormatsOf(kind), {} };
    }
    Result result;
    // An empty expression counts as texts and gives no refusal, so no message appears.
    if (expression.empty())
        return result;
    auto const value = EvaluateExpression(expression, row, result.refusal);
    // Both whole and floating numbers make the group numbers. Any other value, or none, leaves it
    // at texts.
    if (value && (std::holds_alternative<std::int64_t>(*value) || std::holds_alternative<double>(*value)))
        result.group = FormatGroup::numbers;
    return result;
}

}

void ComputeObject::GetProperties(PropertyList& list, Shown shown)
{
    FieldObject::GetProperties(list, shown);
    format.GetProperties(list, shown);
    if (shown == Shown::alone)
        OfferFormats();
}

void ComputeObject::OnCommand(PropertyEntry& entry)
{
    // Without a parent there is no SELECT whose columns the dialog could offer.
    if (FindPropertyWord(entry.Name()) != Property::Expression || !parent)
        return FieldObject::OnCommand(entry);
    auto const names = ColumnNamesOf(*host.services.GetService<Environment>(), *parent->parent);
    if (auto const text = gsExpressionDialog(host.surfaceWindow, LoadString(TextId::ExpressionCaption),
            GetPropertyText(Property::Expression), names))
        SetPropertyText(Property::Expression, *text);
}

void ComputeObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    FieldObject::OnPropertyChanged(variable);
    if (variable.GetProperty() == Property::Expression || variable.GetProperty() == Property::Format)
        OfferFormats();
}

// An expression without a value stays as it was typed.
void ComputeObject::OfferFormats()
{
    auto& environment = *host.services.GetService<Environment>();
    auto const result = ResultOf(GetPropertyText(Property::Expression),
        parent ? ColumnsOf(environment, *parent->parent) : std::nullopt);
    format.Show(result.group);
    // The reason goes to the status text only; the expression itself isn't changed.
    if (!result.refusal.empty())
        sysSetStatusText(environment, host.surfaceWindow, 0, result.refusal);
}
