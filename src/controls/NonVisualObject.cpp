/*
 * Adds the name entry for an object that is not the main one, keeps it current when the type is
 * renamed, and disables the entries that tell about an error.
 */
#include "controls/NonVisualObject.h"

#include "platform/development/PropertyList.h"

void NonVisualObject::GetProperties(PropertyList& list, Shown shown)
{
    if (!IsMainObject())
        nameProperty.GetProperties(list, shown);
    if (GetTypeCode() != SystemType::RuntimeError)
        return;
    for (auto const* const told : { "Number", "Text", "RoutineName", "ObjectName", "Class", "Line" })
        if (auto const entry = list.FindEntry(told))
            entry->Enable(false); // what an error tells is set when it happens
}

void NonVisualObject::OnTypeNameChanged(ITypeSymbol const& type)
{
    ControlObject::OnTypeNameChanged(type);
    nameProperty.ShowValue();
}
