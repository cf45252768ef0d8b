#include "controls/NameProperty.h"

#include "controls/ControlHost.h"
#include "controls/ControlRenameUnit.h"
#include "platform/development/Environment.h"
#include "platform/development/PropertyList.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

void NameProperty::GetProperties(PropertyList& list, ControlObject::Shown shown)
{
    entry = nullptr;
    if (shown != ControlObject::Shown::alone || owner.IsMainObject())
        return;
    entry = list.AddEntry("Name", LoadString(TextId::NameEntry));
    ShowValue();
}

void NameProperty::ShowValue()
{
    if (!entry)
        return;
    auto& runtime = host.services.GetService<Environment>()->runtime;
    bool const isInherited = owner.IsInherited();
    auto const ancestor
        = isInherited ? vmGetAncestorClass(runtime, host.mainObject->GetClassRef()) : ClassRef();
    entry->SetValue(
        isInherited ? vmGetClassName(runtime, ancestor) + "::" + owner.GetName() : owner.GetName());
    entry->Enable(!isInherited && !owner.LacksAncestor());
}

void NameProperty::SetProperty(PropertyEntry& changed)
{
    if (&changed != entry.get())
        return;
    auto const newName = changed.GetValue();
    auto const oldName = owner.GetName();
    bool const isAccepted = host.VerifyObjectName(owner, newName);
    if (isAccepted && sameName(oldName, newName))
        return ShowValue();
    if (isAccepted && owner.Rename(newName)) {
        if (auto* const undo = host.services.GetService<UndoManager>())
            undo->Add(std::make_shared<ControlRenameUnit>(owner, oldName, newName));
        return;
    }
    ShowValue();
    changed.Focus();
}
