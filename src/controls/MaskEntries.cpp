/*
 * Offers masks for the kind of data and splits the one property MinMax into two entries, which are
 * joined again with "~" when one of them is typed. GetProperties has to run first, for the other
 * methods work on the entries it has kept. Changes in the owner arrive through OnPropertyChanged,
 * which refreshes the masks or the range.
 */
#include "controls/MaskEntries.h"

#include "controls/ControlHost.h"
#include "controls/KeepSelected.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/development/PropertyList.h"
#include "platform/system/UserMessages.h"
#include "platform/values/Formats.h"
#include "platform/values/InputMask.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

MaskEntries::MaskEntries(ControlObject& control, ControlHost& painter, TextId least, TextId most)
    : owner(control)
    , host(painter)
    , minText(least)
    , maxText(most)
{
}

void MaskEntries::GetProperties(PropertyList& list, ControlObject::Shown shown)
{
    maskEntry = list.FindEntry("Mask");
    OfferMasks();
    bool const isAlone = shown == ControlObject::Shown::alone;
    minEntry = isAlone ? list.AddEntry("Min", LoadString(minText)) : nullptr;
    maxEntry = isAlone ? list.AddEntry("Max", LoadString(maxText)) : nullptr;
    ShowRange();
}

void MaskEntries::SetProperty(PropertyEntry& entry)
{
    if (&entry != minEntry.get() && &entry != maxEntry.get())
        return;
    auto const typed = entry.GetValue();
    // Only numbers are checked, and an empty entry passes: "1" and nothing are stored as "1~".
    if (IsNumber(static_cast<MaskType>(owner.GetPropertyLong(Property::MaskDataType))) && !typed.empty()
        && !ParseDouble(typed).whole)
        return Refuse(entry);
    owner.SetPropertyText(Property::MinMax, minEntry->GetValue() + "~" + maxEntry->GetValue());
}

void MaskEntries::Refuse(PropertyEntry& entry)
{
    sysMessageBox(*host.services.GetService<Environment>(), host.surfaceWindow, entry.Name(),
        MB_ICONEXCLAMATION, TextId::EntryInvalid, entry.GetValue());
    // The message quotes what was typed, so the stored range is put back only after it.
    ShowRange();
    entry.Focus();
    KeepSelected(host.surfaceWindow, owner.GetClassRef());
}

void MaskEntries::OnPropertyChanged(PropertyWord property)
{
    if (property == Property::MaskDataType)
        OfferMasks();
    else if (property == Property::MinMax)
        ShowRange();
}

void MaskEntries::OfferMasks()
{
    constexpr TextId masks[] = { TextId::StringMasks, TextId::NumberMasks, TextId::DateMasks,
        TextId::TimeMasks, TextId::DateTimeMasks, TextId::NumberMasks }; // by the kind of data, from 1 on
    // Kind 1 gives index 0. Kind 0 wraps round to the largest size_t and fails the check below, as
    // 7 does with index 6; the choices then stay as they were.
    auto const kind = static_cast<std::size_t>(owner.GetPropertyLong(Property::MaskDataType)) - 1;
    if (!maskEntry || kind >= std::size(masks))
        return;
    maskEntry->ClearChoices();
    maskEntry->AddChoice(LoadString(masks[kind]));
}

void MaskEntries::ShowRange()
{
    if (!minEntry || !maxEntry)
        return;
    auto const range = owner.GetPropertyText(Property::MinMax);
    auto const parting = FindAtCharacter(range, "~");
    // "1~10" gives "1" and "10". Without a "~" all of it goes to the first entry, and the second
    // is emptied only when the whole range is empty.
    minEntry->SetValue(range.substr(0, parting));
    if (parting != std::string::npos)
        maxEntry->SetValue(range.substr(parting + 1));
    else if (range.empty())
        maxEntry->SetValue({});
}
