/*
 * Offers the formats that suit a field's data, and a sample of the present one. GetProperties has
 * to find the entries first; without a "Format" entry, Show does nothing.
 */
#include "controls/FormatEntries.h"

#include "controls/GridsheetColumns.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/PropertyList.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

void FormatEntries::GetProperties(PropertyList& list, ControlObject::Shown shown)
{
    format = list.FindEntry("Format");
    sample = shown == ControlObject::Shown::alone
        ? list.AddEntry("SampleFormat", LoadString(TextId::SampleEntry))
        : nullptr;
}

void FormatEntries::Show(FormatGroup group)
{
    if (!format)
        return;
    auto const present = owner.GetPropertyText(Property::Format);
    format->ClearChoices();
    for (auto const choice : gspGetFormats(group))
        format->AddChoice(choice);
    // A format that is not among the usual ones becomes one more choice, so that the entry can
    // still show it.
    if (!format->IsChoice())
        format->AddChoice(present);
    if (sample)
        sample->SetValue(SampleOf(group, present));
}
