/*
 * Gives an entry a function that lists class names on demand.
 */
#include "controls/ClassChoices.h"

#include "platform/CodePage.h"
#include "platform/development/PropertyList.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/runtime/Classes.h"

void OfferClasses(
    PropertyList& list, std::string_view name, Runtime& runtime, TypeCode kind, std::string_view except)
{
    // The function outlives this call, so it holds its own copy of except; the runtime is held by
    // reference and must live as long.
    if (auto const entry = list.FindEntry(name))
        entry->OfferWhenOpened([&runtime, kind, left = std::string(except)] {
            auto names = vmListClassNames(runtime, kind);
            std::erase_if(names,
                [&](std::string const& each) { return IsGridsheetOfForm(each) || SameName(each, left); });
            return names;
        });
}
