#include "controls/ClassChoices.h"

#include "platform/development/PropertyList.h"
#include "platform/runtime/Classes.h"

void OfferClasses(PropertyList& list, std::string_view name, Runtime& runtime, TypeCode kind)
{
    if (auto const entry = list.FindEntry(name))
        entry->OfferWhenOpened([&runtime, kind] { return vmListClassNames(runtime, kind); });
}
