#include "controls/PictureItemsProperty.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/development/PropertyList.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

void PictureItemsProperty::GetProperties(PropertyList& list, ControlObject::Shown shown)
{
    entry = nullptr;
    if (!FindProperty(owner.GetTypeCode(), Property::ItemPictureIndex))
        return;
    for (auto const* const single : { "Item", "ItemPictureIndex" })
        if (auto const separate = list.FindEntry(single))
            separate->Show(false);
    if (shown == ControlObject::Shown::withOthers)
        return;
    entry = list.AddEntry("Items", LoadString(TextId::PictureItemsEntry));
    ShowValue();
}

void PictureItemsProperty::SetProperty(PropertyEntry& changed)
{
    if (&changed != entry.get())
        return;
    std::vector<std::string> texts;
    std::vector<std::int32_t> pictures;
    for (auto const& row : entry->GetRows()) {
        texts.push_back(row[0]);
        pictures.push_back(row[1].empty() ? 1 : static_cast<std::int32_t>(ParseInteger(row[1]).value));
    }
    owner.SetPropertyText(Property::ItemPictureIndex, FormatIntegerList(pictures));
    owner.SetPropertyText(Property::Item, FormatStringList(texts));
}

void PictureItemsProperty::ShowValue()
{
    if (!entry)
        return;
    auto const pictures = ParseIntegerList(owner.GetPropertyText(Property::ItemPictureIndex));
    PropertyEntry::Rows rows;
    for (auto& text : ParseStringList(owner.GetPropertyText(Property::Item))) {
        int const picture = rows.size() < pictures.size() ? pictures[rows.size()] : 0;
        rows.push_back({ std::move(text), std::to_string(picture) });
    }
    entry->SetRows(std::move(rows));
}
