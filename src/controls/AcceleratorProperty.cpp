/*
 * Shows one character in the property list and stores it as a character code. GetProperties must
 * run first: it makes the entry that SetProperty compares with and ShowValue fills.
 */
#include "controls/AcceleratorProperty.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/PropertyList.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

void AcceleratorProperty::GetProperties(PropertyList& list, ControlObject::Shown shown)
{
    // Drops the earlier entry first, so that after the early return ShowValue finds none to fill.
    entry = nullptr;
    if (shown == ControlObject::Shown::withOthers
        || !FindProperty(owner.GetTypeCode(), Property::Accelerator))
        return;
    entry = list.AddEntry("Accelerator", LoadString(TextId::AcceleratorEntry));
    ShowValue();
}

void AcceleratorProperty::SetProperty(PropertyEntry& changed)
{
    if (&changed != entry.get())
        return;
    auto const text = changed.GetValue();
    owner.SetPropertyLong(Property::Accelerator, CharacterCode(FirstCharacters(text, 1)));
}

void AcceleratorProperty::ShowValue()
{
    auto const code = static_cast<int>(owner.GetAttributes().accelerator);
    // Code 0 shows as an empty text.
    if (entry)
        entry->SetValue(code ? CharacterOf(code) : std::string());
}
