/*
 * Gives the Gridsheets of a form their names: the form, an @ and a number from 1 up. The
 * constructor collects the numbers that the painter's own entries hold under the form's former
 * name. Of lets such a number stand the first time it is asked for, and otherwise looks for the
 * lowest that is neither taken nor given. The numbers in the library are read at most once, when
 * the first new number is needed.
 */
#include "surface/gridsheets/GridsheetNames.h"

#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/runtime/Classes.h"
#include "platform/values/Formats.h"

// 0: the name has none.
static int NumberIn(std::string_view name)
{
    auto const number = IsGridsheetOfForm(name) ? ParseInteger(name.substr(FormOf(name).size() + 1))
                                                : ParsedNumber<std::int64_t>();
    // "f_order@12" gives 12, while "f_order@0" and "f_order@1000" count as having no number.
    return number.whole && number.value > 0 && number.value < 1000 ? static_cast<int>(number.value) : 0;
}

GridsheetNames::GridsheetNames(PainterRecord const& painter, std::string place, std::string wanted)
    : library(std::move(place))
    , form(std::move(wanted))
    , former(vmGetEntryName(painter.environment.runtime, painter.entry))
{
    for (auto const& edited : painter.gridsheetEntries)
        if (auto const name = vmGetEntryName(painter.environment.runtime, edited); IsOwn(name))
            taken.insert(NumberIn(name));
}

// Most saves need no new number, and a library can have many entries.
void GridsheetNames::FindStored()
{
    // The flag is set before the library is opened, so one that cannot be opened is not tried
    // again.
    if (std::exchange(knowsStored, true))
        return;
    if (auto const file = vmOpenLibrary(library, LibraryAccess::Read))
        for (auto const& stored : GridsheetsOfForm(*file, form))
            taken.insert(NumberIn(WithoutExtension(stored)));
}

bool GridsheetNames::IsOwn(std::string_view present) const
{
    return NumberIn(present) != 0 && SameName(FormOf(present), former);
}

std::string GridsheetNames::Of(std::string_view present)
{
    int number = IsOwn(present) ? NumberIn(present) : 0;
    // Each call uses up a number: asking twice for "f_order@2" gives 2 first and then, with 1 and
    // 2 taken, 3.
    if (number == 0 || given.contains(number)) {
        FindStored();
        for (number = 1; taken.contains(number) || given.contains(number);)
            ++number;
    }
    given.insert(number);
    return form + '@' + std::to_string(number);
}
