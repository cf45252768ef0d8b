/*
 * Joins two properties of the owner, a list of texts and a list of picture numbers that belong
 * together by position, in one entry of the property list. SetProperty splits the rows into the
 * two lists, and ShowValue reads both and builds the rows again. KeepPictures renumbers the
 * pictures when the owner gets other ones. It compares their former names with the next, so it has
 * to run while the owner still holds the former.
 */
#include "controls/PictureItemsProperty.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/development/PropertyList.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>

void PictureItemsProperty::GetProperties(PropertyList& list, ControlObject::Shown shown)
{
    // Cleared before the early returns, after which ShowValue and SetProperty find no entry and do
    // nothing.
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
    // Both lists are taken from the rows before either property is set, since
    // VisualControl::FollowUp shows the rows anew after a change of one of them.
    std::vector<std::string> texts;
    std::vector<std::int32_t> pictures;
    for (auto const& row : entry->GetRows()) {
        texts.push_back(row[0]);
        pictures.push_back(row[1].empty() ? 1 : static_cast<std::int32_t>(ParseInteger(row[1]).value));
    }
    owner.SetPropertyText(Property::ItemPictureIndex, FormatIntegerList(pictures));
    owner.SetPropertyText(Property::Item, FormatStringList(texts));
    ShowValue(); // with the pictures that were left out
}

void PictureItemsProperty::ShowValue()
{
    if (!entry)
        return;
    auto const pictures = ParseIntegerList(owner.GetPropertyText(Property::ItemPictureIndex));
    PropertyEntry::Rows rows;
    for (auto& text : ParseStringList(owner.GetPropertyText(Property::Item))) {
        // The number of rows so far is the position of this text. A text beyond the last picture
        // number shows 0.
        int const picture = rows.size() < pictures.size() ? pictures[rows.size()] : 0;
        rows.push_back({ std::move(text), std::to_string(picture) });
    }
    entry->SetRows(std::move(rows));
}

using Names = std::vector<std::string>;
using Places = std::vector<std::int32_t>; // of the former pictures in the next list; 0: it was taken out

// One was moved. A name can come twice.
static Places PlacesInOtherOrder(Names const& former, Names const& next)
{
    Places places;
    // A place that was found is emptied, so a name that comes twice gets two places: from a, b, a
    // to b, a, a they are 2, 1, 3. The search needs lists with the same names.
    std::vector<std::optional<std::string>> rest(next.begin(), next.end());
    for (auto const& name : former) {
        auto const place = std::ranges::find(rest, name);
        places.push_back(static_cast<std::int32_t>(place - rest.begin()) + 1);
        place->reset();
    }
    return places;
}

// Empty: others came, or none went.
static Places PlacesOfThoseLeft(Names const& former, Names const& next)
{
    Places places;
    std::size_t kept = 0;
    // Goes through both lists in step: from a, b, c to a, c the places are 1, 0, 2.
    for (auto const& name : former)
        places.push_back(kept < next.size() && next[kept] == name ? static_cast<std::int32_t>(++kept) : 0);
    return kept < next.size() || kept == former.size() ? Places() : places;
}

void PictureItemsProperty::KeepPictures(std::vector<std::string> const& next)
{
    auto const& former = owner.GetAttributes().As<ListExtension>().pictures.names;
    auto const places = std::ranges::is_permutation(former, next) ? PlacesInOtherOrder(former, next)
                                                                  : PlacesOfThoseLeft(former, next);
    auto const before = ParseIntegerList(owner.GetPropertyText(Property::ItemPictureIndex));
    auto after = before;
    // Numbers below 1 or beyond the places stay as they are, so empty places change nothing.
    for (auto& picture : after)
        if (picture > 0 && static_cast<std::size_t>(picture) <= places.size())
            picture = places[static_cast<std::size_t>(picture) - 1];
    if (after != before)
        owner.SetPropertyText(Property::ItemPictureIndex, FormatIntegerList(after));
}
