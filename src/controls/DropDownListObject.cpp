/*
 * Lets the mouse through where only the opened list would be, and keeps AllowEdit, ShowList and
 * the "Text" entry in step with each other.
 */
#include "controls/DropDownListObject.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/development/PropertyList.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Windows.h"

// What lies behind the closed list is seen, and gets the mouse: the labels of a tab, for one.
LRESULT DropDownListObject::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Both are screen coordinates: with the top at 100 and a field 24 high, y = 123 is still the
    // control and 124 goes to what lies behind.
    bool const isInList = message == WM_NCHITTEST && DropsDown(attributes)
        && PointOf(lParam).y >= GetWindowRect(window).top + ComboBox(window).FieldHeight();
    return isInList ? LRESULT { HTTRANSPARENT } : VisualControl::WindowProc(message, wParam, lParam);
}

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
    // The two rules cannot chase each other: switching ShowList off or AllowEdit on sets no
    // further property.
    if (property == Property::AllowEdit && !isOn)
        SetPropertyLong(Property::ShowList, false);
    if (property == Property::ShowList && isOn)
        SetPropertyLong(Property::AllowEdit, true);
}
