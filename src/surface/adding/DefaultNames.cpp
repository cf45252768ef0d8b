/*
 * Makes names for new controls by joining a prefix to the next number that gives a free name. Make
 * reads the prefix from the settings under the control's key and falls back on a standard one,
 * while lastNumbers carries the count for each prefix from one call to the next. InOrderOfNumbers
 * goes the other way and sorts names by the number at their end.
 */
#include "surface/adding/DefaultNames.h"

#include "painted/PainterRecord.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Variables.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/Settings.h"
#include "platform/windows/Resources.h"
#include "resources/PlacedControls.h"
#include "resources/TextIds.h"

#include <algorithm>
#include <charconv>
#include <numeric>

std::string DefaultNames::KeyOf(PlacedControl const& control)
{
    return control.type == PlacedControl::tabPage ? LoadString(TextId::TabPageName)
                                                  : std::string(SystemTypeName(control.type));
}

bool DefaultNames::CanBegin(std::string const& prefix) { return libIsUsableName(prefix + '1'); }

// Scripts know objects and variables by name alone.
static bool IsTaken(Runtime& runtime, EntryId entry, std::string const& name)
{
    auto& classes = runtime.classes();
    return vmFindObject(runtime, entry, name)
        || std::ranges::any_of(FindInstanceVariables(classes, classes.MainClass(entry)),
            [&](KnownVariable const& known) { return SameName(known.variable->name, name); });
}

std::string DefaultNames::Make(std::string const& key, std::string_view standardPrefix, EntryId entry)
{
    auto& environment = painter.environment;
    auto prefix = sysGetSettingString(environment, "Window", key, "");
    if (!CanBegin(prefix))
        prefix = standardPrefix;
    // The count starts at 0 and is raised before each try, so the first candidate ends in 1. With
    // cb_1 and cb_2 taken this returns cb_3, and the next call goes on with cb_4 even if cb_3 was
    // not declared.
    for (int& number = lastNumbers[prefix];;)
        if (auto name = prefix + std::to_string(++number); !IsTaken(environment.runtime, entry, name))
            return name;
}

std::string DefaultNames::OfControl(TypeCode type, EntryId entry)
{
    if (auto const* const own = PlacedControls::Find(type))
        return Make(KeyOf(*own), own->prefix, entry);
    std::string const className(SystemTypeName(type));
    return Make(className, className + "_", entry);
}

std::string DefaultNames::OfTabPage(EntryId entry) { return OfControl(PlacedControl::tabPage, entry); }

// 0 for none.
static unsigned long NumberOf(std::string_view name)
{
    // In a name of digits alone the search gives npos, and npos + 1 wraps to 0, so the whole name
    // is taken. from_chars leaves the 0 standing when there are no digits or the number is too
    // large.
    auto const digits = name.substr(name.find_last_not_of("0123456789") + 1);
    unsigned long number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

std::vector<std::size_t> InOrderOfNumbers(std::vector<std::string> const& names)
{
    std::vector<std::size_t> places(names.size());
    std::iota(places.begin(), places.end(), 0);
    // The names cb_10, cb_2 and st_a give the places 2, 1, 0; equal numbers keep their order.
    std::ranges::stable_sort(places, {}, [&](std::size_t place) { return NumberOf(names[place]); });
    return places;
}
