/*
 * Reaches the parts of a painted Gridsheet by their names, to list them, read and set their
 * properties, and add or delete them. Find turns a name into the object for Get, Set, Destroy and
 * the band of Create; an empty name means the Gridsheet itself. The undo step opens in the
 * constructor and ends with this object, so it must live as long as the changes that belong
 * together.
 */
#include "surface/gridsheets/PaintedAccess.h"

#include "controls/GridsheetColumns.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/values/Literals.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "symbols/PropertyValues.h"
#include "symbols/ValueTexts.h"

PaintedAccess::PaintedAccess(PainterRecord& record, ControlObject& painted)
    : painter(record)
    , gridsheet(painted)
    , step(record.services.GetService<UndoManager>(), LoadString(TextId::PropertyChangeStep))
{
}

std::vector<GridsheetAccess::Object> PaintedAccess::Objects() const
{
    // Each band comes before the objects in it and has an empty band name, which Create reads as
    // lying directly in the Gridsheet.
    std::vector<Object> objects;
    for (auto const& band : gridsheet.GetChildren()) {
        objects.push_back({ band->GetName(), {}, band->GetTypeCode() });
        for (auto const& object : band->GetChildren())
            objects.push_back({ object->GetName(), band->GetName(), object->GetTypeCode() });
    }
    return objects;
}

std::vector<GridsheetAccess::Column> PaintedAccess::Columns() const
{
    std::vector<Column> columns;
    // A select whose columns cannot be had gives an empty list, not a failure.
    if (auto const selected = ColumnsOf(painter.environment, gridsheet))
        for (auto const& column : selected->columns)
            columns.push_back({ column.name, TypeText(column) });
    return columns;
}

// Looks two levels deep, and the first match wins: a band is compared before its own objects, and
// those before the next band. Null when nothing has the name.
ControlObject* PaintedAccess::Find(std::string_view name) const
{
    if (name.empty())
        return &gridsheet;
    for (auto const& band : gridsheet.GetChildren()) {
        if (SameName(band->GetName(), name))
            return band.get();
        for (auto const& object : band->GetChildren())
            if (SameName(object->GetName(), name))
                return object.get();
    }
    return nullptr;
}

Value PaintedAccess::Get(std::string_view name, PropertyWord property) const
{
    auto const* const object = Find(name);
    auto const* const row = object ? FindProperty(object->GetTypeCode(), property) : nullptr;
    // An empty value stands both for an object that is not there and for a property that its type
    // does not have.
    return row ? PropertyValue(*row, object->GetPropertyText(property)) : Value();
}

void PaintedAccess::Set(std::string_view name, PropertyWord property, Value const& value)
{
    auto* const object = Find(name);
    auto const* const row = object ? FindProperty(object->GetTypeCode(), property) : nullptr;
    if (!row)
        return;
    if (!row->isList) {
        // A value that cannot be written as the property's type leaves the old text in place.
        if (auto const text = ValueToText(row->type, value))
            object->SetPropertyText(property, *text);
        return;
    }
    // A list is replaced as a whole, not added to.
    std::vector<std::string> texts;
    for (auto const& item : value.Items())
        texts.push_back(item.Text());
    object->SetPropertyText(property, FormatStringList(texts));
}

void PaintedAccess::Create(Object const& wanted)
{
    // Made once and kept, since AddControl is handed its address.
    static PropertyValues const ofItsClass;
    // If the named band does not exist, nothing is created.
    if (auto* const container = wanted.band.empty() ? &gridsheet : Find(wanted.band))
        AddControl(painter,
            { .ancestor = systemClass(wanted.type),
                .container = *container,
                .name = wanted.name,
                .values = &ofItsClass });
}

void PaintedAccess::Destroy(std::string_view name)
{
    if (auto* const object = Find(name))
        DeleteControls(painter, { object });
}
