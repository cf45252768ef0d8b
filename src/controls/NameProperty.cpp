/*
 * Shows the owner's name as an entry and turns what is typed there into a renaming, with the
 * owner's MakeName deciding the name.
 */
#include "controls/NameProperty.h"

#include "controls/ControlRenameUnit.h"
#include "platform/CodePage.h"
#include "platform/development/PropertyList.h"
#include "platform/runtime/UntitledNames.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

void NameProperty::GetProperties(PropertyList& list, ControlObject::Shown shown)
{
    entry = nullptr;
    if (shown == ControlObject::Shown::withOthers)
        return;
    entry = list.AddEntry("Name", LoadString(TextId::NameEntry));
    ShowValue();
}

void NameProperty::ShowValue()
{
    if (!entry)
        return;
    auto const name = owner.GetQualifiedName();
    entry->SetValue(owner.IsMainObject() ? ShownName(name) : name);
    entry->Enable(!owner.IsNameFixed());
}

void NameProperty::SetProperty(PropertyEntry& changed)
{
    if (&changed != entry.get())
        return;
    auto const name = owner.MakeName(changed.GetValue());
    // The name it already has counts as done and is not renamed.
    bool const isDone = name && (SameName(*name, owner.GetName()) || RenameAsStep(owner, *name));
    // Shown in either case, so that a refused text gives way to the owner's real name.
    ShowValue();
    if (!isDone)
        changed.Focus();
}
