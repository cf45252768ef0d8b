#include "script/structures/TypeNames.h"

#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "resources/TextIds.h"

#include <algorithm>

std::vector<std::string> ListOfferedTypes(Runtime& runtime, EntryId entry)
{
    std::vector<std::string> types;
    for (int id = static_cast<int>(TextId::FirstTypeName); id <= static_cast<int>(TextId::LastTypeName); ++id)
        types.push_back(LoadString(TextId(id)));
    for (auto const& structure : vmListClassesOfKind(runtime, entry, SystemType::Structure))
        types.push_back(structure.name);
    std::ranges::sort(types, NameOrder());
    return types;
}
