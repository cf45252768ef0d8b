/*
 * Builds the parts of a question that say who needs an object. The runtime finds the dependents,
 * NamesOf picks the names that fit one loss or one library, and Describe puts them into a text, or
 * gives nothing when no name remains. The parts are simply strung together, since each text starts
 * with its own blank line. Without dependents and unread libraries the result is empty.
 */
#include "platform/system/libraries/DependentTexts.h"

#include "platform/runtime/Classes.h"
#include "platform/runtime/Dependents.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

std::string Describe(TextId text, std::vector<std::string> const& names, std::size_t most = 10)
{
    return names.empty() ? std::string() : FormatText(LoadString(text), JoinNames(names, most));
}

template<class Wanted>
std::vector<std::string> NamesOf(Dependents const& dependents, Wanted isWanted)
{
    std::vector<std::string> names;
    for (auto const& object : dependents.objects)
        if (isWanted(object))
            names.push_back(object.name);
    return names;
}

}

std::string JoinNames(std::vector<std::string> const& names, std::size_t most)
{
    std::string joined;
    // With 12 names and most at 10, this joins ten of them, and " and 2 more" follows below.
    for (std::size_t i = 0; i < std::min(names.size(), most); ++i)
        joined.append(i ? ", " : "").append(names[i]);
    if (names.size() > most)
        joined += FormatText(" and %i more", names.size() - most);
    return joined;
}

std::string DescribeLosses(Runtime& runtime, std::string const& library, std::span<std::string const> names)
{
    static constexpr std::pair<Dependent::Loss, TextId> losses[]
        = { { Dependent::Loss::opensNoMore, LibraryDialog::opensNoMore },
              { Dependent::Loss::lacksObject, LibraryDialog::lacksObject },
              { Dependent::Loss::showsNothing, LibraryDialog::showsNothing },
              { Dependent::Loss::namesNothing, LibraryDialog::namesNothing } };
    auto const dependents = vmFindLosses(runtime, library, names);
    std::string text;
    // The order of the table is the order in the question. Dependents that would take an object
    // from another library are left to the loop below.
    for (auto const& [loss, id] : losses)
        text += Describe(id, NamesOf(dependents, [&](Dependent const& each) {
            return each.loss == loss && each.otherLibrary.empty();
        }));
    // One paragraph for each library that steps in, in the order of the list.
    for (auto const& path : runtime.libraryList)
        if (auto const takers
            = NamesOf(dependents, [&](Dependent const& each) { return each.otherLibrary == path; });
            !takers.empty())
            text += FormatText(LoadString(LibraryDialog::takesOther), path, JoinNames(takers));
    return text + Describe(LibraryDialog::wasNotRead, dependents.unread);
}

std::string DescribeUsers(Runtime& runtime, std::string const& name)
{
    return Describe(LibraryDialog::isOfOtherKind, vmFindDependents(runtime, name));
}

// All that the developer has to look through, as far as a question can show them.
std::string DescribeCallers(Runtime& runtime, std::string const& library, std::string const& function)
{
    std::string const names[] { function };
    auto const dependents = vmFindLosses(runtime, library, names);
    auto const callers = NamesOf(dependents, [](Dependent const&) { return true; });
    // Up to 100 callers are named instead of the usual ten; the unread libraries keep the limit of
    // ten.
    return Describe(LibraryDialog::namesNothing, callers, 100)
        + Describe(LibraryDialog::wasNotRead, dependents.unread);
}
