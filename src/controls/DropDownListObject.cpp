#include "controls/DropDownListObject.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/development/PropertyList.h"

void DropDownListObject::GetProperties(PropertyList& list, Shown shown)
{
    VisualControl::GetProperties(list, shown);
    textEntry = list.FindEntry("Text");
    if (textEntry && !GetPropertyLong(Property::AllowEdit))
        textEntry->Enable(false);
}

void DropDownListObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    VisualControl::OnPropertyChanged(variable);
    auto const property = variable.GetProperty();
    bool const isOn = GetPropertyLong(property) != 0;
    if (property == Property::AllowEdit && textEntry)
        textEntry->Enable(isOn);
    if (property == Property::AllowEdit && !isOn)
        SetPropertyLong(Property::ShowList, false);
    if (property == Property::ShowList && isOn)
        SetPropertyLong(Property::AllowEdit, true);
}
