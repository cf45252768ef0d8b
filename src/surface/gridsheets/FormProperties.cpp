/*
 * Gathers the properties of a form's Gridsheet, its control and its window in one group of the
 * property list. ListFormProperties decides whether the shown object gets the group and which
 * owners add to it; FormEntries replaces entries of the same name and numbers the new ones, so the
 * order of the Add calls is the order in the group.
 */
#include "surface/gridsheets/FormProperties.h"

#include "painted/GridsheetRoles.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/development/PropertyList.h"
#include "platform/values/Formats.h"
#include "symbols/ClassTypeSymbol.h"

#include <initializer_list>

namespace {

class FormEntries {
public:
    FormEntries(PropertyList& shownIn, Runtime& shared)
        : list(shownIn)
        , runtime(shared)
    {
    }

    void Add(ControlObject& owner, std::initializer_list<char const*> properties, bool canChange = true)
    {
        for (auto const* const name : properties) {
            if (auto const other = list.FindEntry(name))
                list.RemoveEntry(*other);
            // The count goes on from call to call: for a window that is filled, Title is 1,
            // BackColor 2 and RightToLeft 4.
            auto const entry = list.AddProperty(runtime, owner.GetSymbol().shared_from_this(), name,
                FormatText("Group=Form\tOrder=%d", ++count));
            entry->Enable(canChange);
        }
    }

private:
    PropertyList& list;
    Runtime& runtime;
    int count = 0;
};

}

void ListFormProperties(PainterRecord& painter, ControlObject& shown, PropertyList& list)
{
    if (auto const ofFrames = list.FindEntry("MDIClientColor"))
        list.RemoveEntry(*ofFrames);
    // The window stands for its leading Gridsheet, but only if that fills it; otherwise it keeps
    // its own entries.
    auto* const control = shown.IsMainObject() ? FindLeading(painter) : &shown;
    auto* const gridsheet = control ? GridsheetIn(*control) : nullptr;
    bool const fillsWindow = gridsheet && FillsWindow(*control);
    if (!gridsheet || (shown.IsMainObject() && !fillsWindow))
        return;
    if (!shown.IsMainObject()) // its name tells what it is there for
        for (auto const& entry : list.Entries())
            list.RemoveEntry(*entry);

    FormEntries entries(list, painter.environment.runtime);
    if (fillsWindow)
        entries.Add(*painter.mainObject, { "Title" });
    entries.Add(*gridsheet, { "BackColor", "Pointer" });
    entries.Add(*control, { "RightToLeft", "HScrollBar", "VScrollBar", "HSplitScroll", "LiveScroll" });
    // Left out for a control that fills the window, whose place and size FitFreeForms sets.
    if (!fillsWindow)
        entries.Add(*control, { "Border", "BorderStyle", "X", "Y", "Width", "Height", "Visible" });
    entries.Add(*control, { "TabOrder" });
    entries.Add(*gridsheet, { "Select", "UpdateTable", "LinkColumns" }, false); // they have dialogs
}
