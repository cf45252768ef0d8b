#include "surface/adding/DefaultNames.h"

#include "painted/PainterRecord.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/Settings.h"
#include "platform/windows/Resources.h"
#include "resources/NamePrefixes.h"

#include <algorithm>

std::string DefaultNames::KeyOf(NamePrefix const& prefix)
{
    return prefix.type == NamePrefix::tabPage ? LoadString(TextId::TabPageName)
                                              : std::string(SystemTypeName(prefix.type));
}

std::string DefaultNames::Make(std::string const& key, std::string const& standardPrefix, EntryId entry)
{
    auto& environment = painter.environment;
    auto prefix = sysGetSettingString(environment, "Window", key, "");
    if (!libIsUsableName(prefix + "1"))
        prefix = standardPrefix;
    for (int& number = lastNumbers[prefix];;)
        if (auto name = prefix + std::to_string(++number); !vmFindObject(environment.runtime, entry, name))
            return name;
}

std::string DefaultNames::OfControl(TypeCode type, EntryId entry)
{
    if (type == SystemType::OleCustomControl)
        type = SystemType::OleControl; // the developer knows one prefix for both
    auto const own = std::ranges::find(namePrefixes, type, &NamePrefix::type);
    if (own != std::end(namePrefixes))
        return Make(KeyOf(*own), LoadString(own->standard), entry);
    std::string const className(SystemTypeName(type));
    return Make(className, className + "_", entry);
}

std::string DefaultNames::OfTabPage(EntryId entry)
{
    return Make(LoadString(TextId::TabPageName), LoadString(TextId::TabPagePrefix), entry);
}
