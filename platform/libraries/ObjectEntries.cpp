/*
 * Finds by their names the entries that belong to one object. A Gridsheet is tied to its form by
 * what stands before the "@", and documents by the name they share with the object.
 */
#include "platform/libraries/ObjectEntries.h"

#include "platform/CodePage.h"
#include "platform/libraries/Libraries.h"

#include <algorithm>

std::string_view FormOf(std::string_view gridsheet)
{
    return gridsheet.substr(0, FindAtCharacter(gridsheet, "@"));
}

bool IsGridsheetOfForm(std::string_view name) { return FormOf(name) != name; }

std::vector<std::string> GridsheetsOfForm(Library const& library, std::string_view form)
{
    // With the "@" at its end, "f_order" does not take in "f_order2@1".
    auto const beginning = std::string(form) + '@';
    // The "$" ties the extension to the end of the entry's name.
    auto entries = vmLibEnumEntries(library, std::string(RowOf(EntryKind::gridsheet).extension) + '$');
    std::erase_if(entries, [&](std::string const& entry) {
        return !SameName(std::string_view(entry).substr(0, beginning.size()), beginning);
    });
    return entries;
}

std::vector<std::string> EntriesOfObject(
    Library const& library, EntryKindRow const& kind, std::string const& name)
{
    auto const isThere = [&](std::string_view extension) {
        return vmFindLibraryEntry(library, std::string(name).append(extension));
    };
    auto const isLike
        = [&](EntryKind other) { return kind.extension == std::string_view(RowOf(other).extension); };
    auto entries = isLike(EntryKind::form) || isLike(EntryKind::userObject) ? GridsheetsOfForm(library, name)
                                                                            : std::vector<std::string>();
    // A ".bin" or ".rec" entry carries just the name, not the kind of its object. If a form and
    // another kind are both called "orders", the documents are left out for either.
    bool const isAlone = std::ranges::none_of(entryKinds, [&](EntryKindRow const& other) {
        return std::string_view(other.extension) != kind.extension && isThere(other.extension);
    });
    for (auto const* const extension : { ".bin", ".rec" }) // else they may be another object's
        if (isAlone && isThere(extension))
            entries.push_back(name + extension);
    entries.push_back(name + kind.extension);
    return entries;
}
