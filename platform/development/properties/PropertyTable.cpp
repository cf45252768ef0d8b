#include "platform/development/properties/PropertyTable.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <limits>

static std::string NumberKeys(std::int64_t least, std::int64_t most)
{
    return "Style=Number\tExtra=Min=" + std::to_string(least) + "\tMax=" + std::to_string(most);
}

template<class Integer>
static std::string NumberKeys()
{
    return NumberKeys(std::numeric_limits<Integer>::min(), std::numeric_limits<Integer>::max());
}

static std::string KeysOfType(TypeCode type)
{
    switch (type) {
    case SimpleType::Boolean:
        return "Style=Boolean";
    case SimpleType::Integer:
        return NumberKeys<std::int16_t>();
    case SimpleType::UnsignedInteger:
        return NumberKeys<std::uint16_t>();
    case SimpleType::Long:
        return NumberKeys<std::int32_t>();
    case SimpleType::UnsignedLong:
        return NumberKeys<std::uint32_t>();
    case SimpleType::Double:
        return "Style=Number\tDataType=double";
    case SimpleType::String:
        return "Style=EditText";
    default:
        return "Style=Enum\tDataType=string\tSystemType=" + std::string(SystemTypeName(type));
    }
}

int PlaceOfGroup(std::string_view name)
{
    static constexpr std::string_view groups[] = { "Form", "General", "TabPage", "Edit", "Mask", "Format",
        "Validation", "Items", "Page Order", "Range", "Document", "Graph", "Axis", "Text", "Appearance",
        "Font", "Pictures", "Position", "Scroll", "Toolbar" };
    auto const found = std::ranges::find_if(groups, [&](auto group) { return SameName(group, name); });
    return static_cast<int>(found - std::begin(groups));
}

std::string DescriptorOf(PropertyRow const& property)
{
    constexpr std::string_view picture = "Style=Picture";
    bool const isPicture = property.editor == picture, isNumber = property.type != SimpleType::String;
    std::string const type = !property.isList ? KeysOfType(property.type)
        : isNumber                            ? "Style=Grid\tStyles=Number"
        : isPicture                           ? "Style=Grid\tStyles=Picture\tHeaders=Picture"
                                              : "Style=Grid\tStyles=EditText";
    return FormatText("Group=%s\tOrder=%d\tLabel=%s\t%s\t%s\tHelp=%s", property.group, property.place,
        property.label, property.isList && isPicture ? "" : property.editor, type, property.help);
}
