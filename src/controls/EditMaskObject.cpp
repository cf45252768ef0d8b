/*
 * Shows an edit mask's properties without the entries that mean nothing for it, and passes each
 * event on to the mask entries, after the base class has had it.
 */
#include "controls/EditMaskObject.h"

#include "platform/development/PropertyList.h"

void EditMaskObject::GetProperties(PropertyList& list, Shown shown)
{
    constexpr std::string_view meaningless[] = { "HScrollBar", "VScrollBar", "AutoHScroll", "AutoVScroll",
        "HideSelection", "IgnoreDefaultButton", "RightToLeft", "Limit", "TabStop" };

    // Must come first, as only entries already in the list can be found and hidden.
    VisualControl::GetProperties(list, shown);
    for (auto const name : meaningless)
        if (auto const entry = list.FindEntry(name))
            entry->Show(false);
    mask.GetProperties(list, shown);
}

void EditMaskObject::SetProperty(PropertyEntry& entry)
{
    VisualControl::SetProperty(entry);
    mask.SetProperty(entry);
}

void EditMaskObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    VisualControl::OnPropertyChanged(variable);
    mask.OnPropertyChanged(variable.GetProperty());
}
