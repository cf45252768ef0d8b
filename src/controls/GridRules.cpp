#include "controls/GridRules.h"

#include "controls/ControlObject.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/controls/AttributeBlock.h"

#include <algorithm>

namespace {

constexpr int bandMargin = 16; // above and below what lies in a band, in units

void Set(ControlObject& object, PropertyWord property, int value)
{
    if (object.GetPropertyLong(property) != value)
        object.SetPropertyLong(property, value);
}

void FollowHeight(ControlObject& band, int height) { Set(band, Property::Height, height + bandMargin); }

void FollowBackground(ControlObject& band, TypeCode type, int colour)
{
    if (static_cast<Colour>(colour) == TransparentColour)
        return;
    Set(band, Property::BackColor, colour);
    if (type == SystemType::GridsheetColumn)
        Set(*band.parent, Property::BackColor, colour);
}

}

bool IsGrid(ControlObject const& gridsheet)
{
    auto const* const own = std::get_if<GridsheetExtension>(&gridsheet.GetAttributes().extension);
    return own && own->isGrid;
}

bool IsInGrid(ControlObject const& object)
{
    return object.parent && object.parent->parent && IsGrid(*object.parent->parent);
}

bool LiesInRow(ControlObject const& object)
{
    return object.GetTypeCode() == SystemType::GridsheetColumn && IsInGrid(object);
}

ControlObject* HeadingOf(ControlObject const& column)
{
    if (!LiesInRow(column))
        return nullptr;
    ControlObject* found = nullptr;
    for (auto const& band : column.parent->parent->GetChildren()) {
        if (!sameName(band->GetAttributes().name, "header"))
            continue;
        for (auto const& text : band->GetChildren())
            if (text->GetTypeCode() == SystemType::GridsheetText
                && text->GetAttributes().x == column.GetAttributes().x
                && (!found || sameName(text->GetAttributes().name, column.GetAttributes().name + "_t")))
                found = text.get();
    }
    return found;
}

void AddHeadings(std::vector<ControlObject*>& objects)
{
    for (std::size_t i = 0, count = objects.size(); i < count; ++i)
        if (auto* const heading = HeadingOf(*objects[i]);
            heading && std::ranges::find(objects, heading) == objects.end())
            objects.push_back(heading);
}

void FollowInGrid(ControlObject& changed, PropertyWord property)
{
    constexpr PropertyWord alike[]
        = { Property::Border, Property::TextColor, Property::BackColor, Property::Height };
    static bool isFollowing = false; // what follows is followed by nobody
    if (isFollowing || std::ranges::find(alike, property) == std::end(alike))
        return;
    isFollowing = true;
    int const value = changed.GetPropertyLong(property);
    auto& band = *changed.parent;
    for (auto const& other : band.GetChildren())
        if (other->GetTypeCode() == changed.GetTypeCode())
            Set(*other, property, value);
    if (property == Property::Height)
        FollowHeight(band, value);
    if (property == Property::BackColor)
        FollowBackground(band, changed.GetTypeCode(), value);
    isFollowing = false;
}
