/*
 * Adds an entry to the property list that opens a sheet: GetProperties lists it under sheetEntry,
 * and OnCommand knows it again by that name.
 */
#include "controls/ApplicationObject.h"

#include "controls/ControlHost.h"
#include "platform/development/PropertyList.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

static constexpr char sheetEntry[] = "AppAddlProps";

void ApplicationObject::GetProperties(PropertyList& list, Shown)
{
    if (auto const name = list.FindEntry("AppName"))
        name->Enable(false); // it follows the name under which the application is saved
    list.AddEntry(sheetEntry, LoadString(TextId::AdditionalPropertiesEntry));
}

void ApplicationObject::OnCommand(PropertyEntry& entry)
{
    // Where no ApplicationSheet is registered, the command does nothing.
    auto* const sheet = host.services.GetService<ApplicationSheet>();
    if (sheet && entry.Name() == sheetEntry)
        sheet->ShowSheet();
}
