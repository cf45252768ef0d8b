/*
 * Lets the base class fill the property list first, since only an entry that is already there can
 * be disabled.
 */
#include "controls/PaintedGridsheetObject.h"

#include "platform/development/PropertyList.h"

void PaintedGridsheetObject::GetProperties(PropertyList& list, Shown shown)
{
    VisualControl::GetProperties(list, shown);
    for (auto const* const name : { "Select", "UpdateTable" })
        if (auto const entry = list.FindEntry(name))
            entry->Enable(false);
}
