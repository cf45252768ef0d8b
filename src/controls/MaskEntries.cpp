#include "controls/MaskEntries.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/PropertyList.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

MaskEntries::MaskEntries(ControlObject& control, TextId least, TextId most)
    : owner(control)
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
    if (&entry == minEntry.get() || &entry == maxEntry.get())
        owner.SetPropertyText(Property::MinMax, minEntry->GetValue() + "~" + maxEntry->GetValue());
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
    minEntry->SetValue(range.substr(0, parting));
    if (parting != std::string::npos)
        maxEntry->SetValue(range.substr(parting + 1));
    else if (range.empty())
        maxEntry->SetValue({});
}
