/*
 * Shows whether a class of the developer's own is instantiated automatically, and changes it. The
 * runtime keeps the flag, and it is asked anew each time. An edit in the property list goes
 * through ChangeAutoInstantiate, which adds the undo step, to SetAutoInstantiate, which brings
 * runtime, modified mark and entry into line.
 */
#include "controls/CustomClassObject.h"

#include "controls/ControlHost.h"
#include "controls/SetterUnit.h"
#include "platform/development/PropertyList.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

bool CustomClassObject::IsAutoInstantiate() const { return vmIsAutoInstantiate(GetRuntime(), GetClassRef()); }

bool CustomClassObject::InheritsAutoInstantiate() const
{
    return vmIsAutoInstantiate(GetRuntime(), vmGetAncestorClass(GetRuntime(), GetClassRef()));
}

void CustomClassObject::ChangeAutoInstantiate(bool isOn)
{
    // An entry set to the value it already has leaves no empty undo step. Past this check the old
    // value can only be !isOn.
    if (isOn == IsAutoInstantiate())
        return;
    if (auto* const undo = GetUndoManager())
        undo->Add(std::make_shared<SetterUnit<CustomClassObject, bool>>(
            *this, &CustomClassObject::SetAutoInstantiate, !isOn, isOn));
    SetAutoInstantiate(isOn);
}

void CustomClassObject::SetAutoInstantiate(bool isOn)
{
    vmSetAutoInstantiate(GetRuntime(), GetClassRef(), isOn);
    host.SetModified();
    if (autoInstantiateEntry)
        autoInstantiateEntry->SetBoolean(isOn);
}

void CustomClassObject::GetProperties(PropertyList& list, Shown shown)
{
    NonVisualObject::GetProperties(list, shown);
    // Dropped before the early return, so that SetProperty cannot match an entry of an earlier
    // list.
    autoInstantiateEntry = nullptr;
    if (!IsMainObject())
        return;
    autoInstantiateEntry = list.AddEntry("AutoInstantiate", LoadString(TextId::AutoInstantiateEntry));
    if (autoInstantiateEntry) {
        autoInstantiateEntry->SetBoolean(IsAutoInstantiate());
        // What the ancestor has switched on cannot be changed here.
        autoInstantiateEntry->Enable(!InheritsAutoInstantiate());
    }
    // No server for component projects can be reached.
    if (auto const project = list.AddEntry("MarlockProject", LoadString(TextId::ComponentProjectEntry)))
        project->Enable(false);
}

void CustomClassObject::SetProperty(PropertyEntry& entry)
{
    NonVisualObject::SetProperty(entry);
    if (&entry == autoInstantiateEntry.get())
        ChangeAutoInstantiate(entry.GetBoolean());
}
