/*
 * Notes the state of an object's entries, and ties the last look at a place to the writing into
 * it.
 */
#include "platform/libraries/Replacing.h"

#include "platform/CodePage.h"
#include "platform/libraries/ObjectEntries.h"

std::size_t MarkOf(std::string_view text) { return std::hash<std::string_view>()(text); }

ObjectContent ContentOfObject(Library const& library, EntryKindRow const& kind, std::string const& name)
{
    ObjectContent content;
    for (auto const& file : EntriesOfObject(library, kind, name))
        if (auto const text = vmLibReadEntry(library, file))
            content.emplace(LowerName(file), MarkOf(*text));
    return content;
}

bool ReplaceKnown(Library& library, std::function<Question()> const& look,
    std::function<bool(LibraryTransaction&)> const& write)
{
    while (true) {
        Question question;
        {
            // Lives only in this block, so that no transaction is open while the developer thinks
            // about the question.
            LibraryTransaction step(library);
            question = look();
            if (!question)
                return write(step);
        }
        // A yes does not write yet: the next round looks again, as the place may have changed
        // meanwhile.
        if (!question())
            return false;
    }
}
