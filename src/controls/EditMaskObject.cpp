#include "controls/EditMaskObject.h"

#include "platform/development/PropertyList.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

void EditMaskObject::GetProperties(PropertyList& list, Shown shown)
{
    constexpr std::string_view meaningless[] = { "HScrollBar", "VScrollBar", "AutoHScroll", "AutoVScroll",
        "HideSelection", "IgnoreDefaultButton", "RightToLeft", "Limit", "TabStop" };

    VisualControl::GetProperties(list, shown);
    for (auto const name : meaningless)
        if (auto const entry = list.FindEntry(name))
            entry->Show(false);
    maskEntry = list.FindEntry("Mask");
    OfferMasks();
    bool const isAlone = shown == Shown::alone;
    minEntry = isAlone ? list.AddEntry("Min", LoadString(TextId::MinEntry)) : nullptr;
    maxEntry = isAlone ? list.AddEntry("Max", LoadString(TextId::MaxEntry)) : nullptr;
    ShowRange();
}

void EditMaskObject::SetProperty(PropertyEntry& entry)
{
    VisualControl::SetProperty(entry);
    if (&entry == minEntry.get() || &entry == maxEntry.get())
        SetPropertyText(Property::MinMax, minEntry->GetValue() + "~" + maxEntry->GetValue());
}

void EditMaskObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    VisualControl::OnPropertyChanged(variable);
    if (variable.GetProperty() == Property::MaskDataType)
        OfferMasks();
    else if (variable.GetProperty() == Property::MinMax)
        ShowRange();
}

void EditMaskObject::OfferMasks()
{
    constexpr TextId masks[] = { TextId::StringMasks, TextId::NumberMasks, TextId::DateMasks,
        TextId::TimeMasks, TextId::DateTimeMasks, TextId::NumberMasks }; // by the kind of data, from 1 on
    auto const kind = static_cast<std::size_t>(GetPropertyLong(Property::MaskDataType)) - 1;
    if (!maskEntry || kind >= std::size(masks))
        return;
    maskEntry->ClearChoices();
    maskEntry->AddChoice(LoadString(masks[kind]));
}

void EditMaskObject::ShowRange()
{
    if (!minEntry || !maxEntry)
        return;
    auto const range = GetPropertyText(Property::MinMax);
    auto const parting = FindAtCharacter(range, "~");
    minEntry->SetValue(range.substr(0, parting));
    if (parting != std::string::npos)
        maxEntry->SetValue(range.substr(parting + 1));
    else if (range.empty())
        maxEntry->SetValue({});
}
