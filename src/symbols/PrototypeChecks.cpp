/*
 * Tests a declared prototype rule by rule and gives back the first fault, or none. CheckPrototype
 * takes the arguments in order, then the exceptions, the return type and at last the name; the
 * single checks can also be called alone, and then leave part and argument at their defaults. What
 * already exists is asked of the runtime at the given site, where the former script is the one
 * being replaced and does not count as a clash with itself.
 */
#include "symbols/PrototypeChecks.h"

#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/source/ReservedWords.h"
#include "platform/values/Formats.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>
#include <array>

namespace {

constexpr std::size_t longestArgument = 80; // with its bounds

PrototypeFault Fault(TextId text, std::string_view word = {}) { return { text, std::string(word) }; }

// Adds the place to a fault and passes an empty result through, so that a check can be wrapped
// without a test of its result.
PrototypeCheck In(PrototypePart part, PrototypeCheck fault, std::size_t argument = 0)
{
    if (fault) {
        fault->part = part;
        fault->argument = argument;
    }
    return fault;
}

bool IsGlobal(DeclarationSite const& site)
{
    return vmGetSystemType(site.runtime, site.object) == SystemType::FunctionObject;
}

// Reads the bounds of an array, from behind the "[".
class BoundsReader {
public:
    explicit BoundsReader(std::string_view text)
        : rest(text)
    {
    }

    // For "1 to 10, 20]" the loop reads a range, takes the comma, reads a single bound and must
    // then find just "]". Anything behind the bracket makes it invalid, as does a comma with no
    // bound after it.
    bool IsValid()
    {
        // An array without bounds, "[]".
        if (rest == "]")
            return true;
        do
            if (!ReadBound())
                return false;
        while (Take(','));
        return rest == "]";
    }

private:
    bool ReadBound()
    {
        SkipBlanks();
        // Looked at before ReadNumber takes the sign away. A single bound must not be negative,
        // but a range may begin below zero: "-5" is refused and "-5 to 5" is right.
        bool const isNegative = rest.starts_with('-');
        auto const lower = ReadNumber();
        bool const isParted = SkipBlanks();
        // Without "to" this is a single bound. In "20 ]" the blank has been skipped by now, and
        // the caller finds the bracket.
        if (!lower || !isParted || !SameName(rest.substr(0, 2), "to"))
            return lower && !isNegative;
        rest.remove_prefix(2);
        // A blank is required behind "to" as well, so "1 to10" is refused.
        auto const upper = SkipBlanks() ? ReadNumber() : std::nullopt;
        SkipBlanks();
        // The lower bound must be the smaller one: "5 to 5" is refused.
        return upper && *lower < *upper;
    }
    std::optional<std::int64_t> ReadNumber()
    {
        bool const isNegative = Take('-');
        if (!isNegative)
            Take('+');
        auto const digits = rest.substr(0, std::min(rest.find_first_not_of("0123456789"), rest.size()));
        rest.remove_prefix(digits.size());
        auto const number = ParseInteger(digits).value;
        return digits.empty() ? std::nullopt : std::optional(isNegative ? -number : number);
    }
    bool SkipBlanks()
    {
        // When nothing but blanks is left the search gives npos; min makes it the length of the
        // rest, the most that remove_prefix may take.
        auto const blanks = std::min(rest.find_first_not_of(" \t"), rest.size());
        rest.remove_prefix(blanks);
        return blanks > 0;
    }
    bool Take(char sign)
    {
        bool const is = rest.starts_with(sign);
        // The bool serves as the count: one character goes when the sign is there, none otherwise.
        rest.remove_prefix(is);
        return is;
    }

    std::string_view rest;
};

// "string", "decimal {2}"
bool IsTypeName(std::string_view type)
{
    // "decimal {2}" is parted into "decimal" and "{2}". The size may be absent, but "{}" is
    // refused, as more than the two braces is asked for.
    auto const name = WithoutSize(type), size = Trimmed(type.substr(name.size()));
    bool const hasSize = size.size() > 2 && size.front() == '{' && size.back() == '}'
        && Trimmed(size.substr(1, size.size() - 2)).find_first_not_of("0123456789") == size.npos;
    return IsValidIdentifier(name) && (size.empty() || hasSize);
}

bool IsDefined(DeclarationSite const& site, std::string_view type)
{
    return vmIsTypeDefined(site.runtime, site.object.entry, WithoutSize(type));
}

PrototypeCheck CheckOverloads(DeclarationSite const& site, ScriptPrototype const& prototype)
{
    auto& runtime = site.runtime;
    // Goes from the object up through the developer's classes and ends at the first class that is
    // not one.
    for (auto ref = site.object; ref.isDeveloper(); ref = vmGetAncestorClass(runtime, ref)) {
        auto const found = vmFindFunction(runtime, ref, prototype);
        if (!found)
            continue;
        // The nearest match decides. If it is the script being replaced there is no fault, and the
        // ancestors above it are not searched.
        if (found->id == site.former)
            return {};
        return Fault(found->kind == FunctionMatch::Kind::same ? TextId::FunctionInObject
                : found->kind == FunctionMatch::Kind::passing ? TextId::FunctionDiffersByPassing
                                                              : TextId::FunctionDiffersByReturn);
    }
    return {};
}

bool IsOtherEvent(DeclarationSite const& site, std::string_view name)
{
    // The former event is passed over, so an event can keep its name.
    return std::ranges::any_of(vmGetEventList(site.runtime, site.object),
        [&](auto const& event) { return event.id != site.former && SameName(event.name, name); });
}

bool IsThrowable(DeclarationSite const& site, std::string_view name)
{
    auto& runtime = site.runtime;
    auto ref = vmFindSystemClass(runtime, name);
    // A name that does not lead to a developer's class is judged by its spelling alone: throwable,
    // exception, or a beginning of "corba".
    if (!ref.isDeveloper())
        return SameName(name, "throwable") || SameName(name, "exception")
            || SameName(name.substr(0, 5), "corba");
    // A developer's class must have throwable among its ancestors. If the climb runs out of
    // classes first, ref is empty and the answer is false.
    while (ref && !SameName(vmGetClassName(runtime, ref), "throwable"))
        ref = vmGetAncestorClass(runtime, ref);
    return static_cast<bool>(ref);
}

}

std::string Describe(PrototypeFault const& fault) { return FormatText(LoadString(fault.text), fault.word); }

bool IsValidIdentifier(std::string_view text)
{
    // "a[1 to 10]" is cut into the name "a" and the bounds "1 to 10]". Without a bracket the whole
    // text is the name and no bounds are read.
    auto const bracket = FindAtCharacter(text, "[");
    return HasNameCharacters(text.substr(0, bracket))
        && (bracket == text.npos || BoundsReader(text.substr(bracket + 1)).IsValid());
}

std::vector<std::string> SplitExceptions(std::string_view text)
{
    // Without a comma the text is one name, taken as it is and not trimmed; an empty text gives no
    // names at all.
    if (text.find(',') == text.npos)
        return text.empty() ? std::vector<std::string>() : std::vector { std::string(text) };
    std::vector<std::string> names;
    // The end of the text is included, so a comma at the end yields one more, empty name: "e_a,"
    // gives "e_a" and "", which CheckExceptions reports as missing.
    for (std::size_t begin = 0; begin <= text.size();) {
        auto const end = std::min(text.find(',', begin), text.size());
        names.emplace_back(Trimmed(text.substr(begin, end - begin)));
        begin = end + 1;
    }
    return names;
}

std::string JoinExceptions(std::vector<std::string> const& names)
{
    std::string text;
    for (auto const& name : names)
        text.append(text.empty() ? "" : ",").append(name);
    return text;
}

PrototypeCheck CheckArgumentName(
    DeclarationSite const& site, ScriptPrototype const& prototype, std::size_t number)
{
    // The arguments help to decide which function this one clashes with, so the overloads are
    // checked here too, before the argument itself. Events and global functions are left out.
    if (site.form == ScriptForm::function && !IsGlobal(site))
        if (auto const fault = CheckOverloads(site, prototype))
            return fault;
    // Bound by position: the members of an argument must stay in this order.
    auto const& [name, type, bounds, passing] = prototype.arguments[number];
    // A variable list needs no name, so the tests below do not apply to it.
    if (passing == Passing::variableList)
        return {};
    if (name.empty())
        return Fault(TextId::ArgumentNameMissing);
    // Counted in characters, not bytes, and together with the bounds; exactly 80 still passes.
    if (CountCharacters(name + bounds) > longestArgument)
        return Fault(TextId::ArgumentNameTooLong);
    if (IsTooLongForName(name) || !IsValidIdentifier(name + bounds))
        return Fault(TextId::ArgumentNameInvalid, name + bounds);
    if (IsReservedName(name))
        return Fault(TextId::ArgumentNameReserved, name);
    auto const isSame = [&](auto const& argument) { return SameName(argument.name, name); };
    // The argument counts itself, so only a count of 2 or more is a duplicate.
    return std::ranges::count_if(prototype.arguments, isSame) > 1
        ? PrototypeCheck(Fault(TextId::ArgumentNameTwice, name))
        : std::nullopt;
}

PrototypeCheck CheckArgumentType(DeclarationSite const& site, std::string_view type)
{
    // The form is tested before the runtime is asked, so a malformed text is reported as invalid
    // and not as unknown.
    if (!IsTypeName(type))
        return Fault(TextId::ArgumentTypeInvalid, type);
    if (HasTooManyDecimals(type))
        return Fault(TextId::DecimalsInvalid);
    return IsDefined(site, type) ? std::nullopt : PrototypeCheck(Fault(TextId::ArgumentTypeUnknown, type));
}

PrototypeCheck CheckExceptions(DeclarationSite const& site, std::vector<std::string> const& names)
{
    for (auto name = names.begin(); name != names.end(); ++name) {
        if (name->empty())
            return Fault(TextId::ExceptionMissing);
        if (!IsValidIdentifier(*name))
            return Fault(TextId::ExceptionNameInvalid, *name);
        if (!IsThrowable(site, *name))
            return Fault(TextId::ExceptionUnknown, *name);
        // Compares with the names before this one only: in "e_a,e_b,e_a" the fault falls on the
        // third, and no name meets itself.
        if (std::any_of(names.begin(), name, [&](auto const& other) { return SameName(other, *name); }))
            return Fault(TextId::ExceptionTwice, *name);
    }
    return {};
}

PrototypeCheck CheckReturnType(DeclarationSite const& site, std::string_view type)
{
    if (type.empty())
        return {};
    if (!IsTypeName(type))
        return Fault(TextId::ReturnTypeInvalid);
    if (HasTooManyDecimals(type))
        return Fault(TextId::DecimalsInvalid);
    return IsDefined(site, type) ? std::nullopt : PrototypeCheck(Fault(TextId::ReturnTypeUnknown));
}

PrototypeCheck CheckName(DeclarationSite const& site, ScriptPrototype const& prototype)
{
    bool const isEvent = site.form == ScriptForm::event;
    if (IsTooLongForName(prototype.name) || !IsValidIdentifier(prototype.name))
        return Fault(TextId::ScriptNameInvalid);
    // "create" is let through although it may be reserved.
    if (IsReservedWord(prototype.name) && !SameName(prototype.name, "create"))
        return Fault(isEvent ? TextId::EventNameReserved : TextId::FunctionNameReserved);
    if (isEvent)
        return IsOtherEvent(site, prototype.name) ? PrototypeCheck(Fault(TextId::EventNameTwice))
                                                  : std::nullopt;
    if (!IsGlobal(site))
        return CheckOverloads(site, prototype);
    // The test for noScript comes first, since the prototype of the former script is read only if
    // there is one.
    bool const keepsName = site.former != noScript // and another library may have one of that name
        && SameName(vmGetScriptPrototype(site.runtime, site.object, site.former).name, prototype.name);
    if (keepsName)
        return {};
    auto const other = vmFindSystemClass(site.runtime, prototype.name);
    // Finding the object's own class under this name is no clash.
    return other && other != site.object ? PrototypeCheck(Fault(TextId::FunctionInLibrary)) : std::nullopt;
}

PrototypeCheck CheckPrototype(DeclarationSite const& site, ScriptPrototype const& prototype)
{
    PrototypeCheck fault;
    for (std::size_t number = 0; !fault && number < prototype.arguments.size(); ++number) {
        // A function of a class that clashes with another is reported here already, at argument 0,
        // if it has arguments; without any, CheckName finds the clash.
        fault = In(PrototypePart::argumentName, CheckArgumentName(site, prototype, number), number);
        // A variable list has no type to check either.
        if (!fault && prototype.arguments[number].passing != Passing::variableList)
            fault = In(PrototypePart::argumentType, CheckArgumentType(site, prototype.arguments[number].type),
                number);
    }
    if (!fault)
        fault = In(PrototypePart::throws, CheckExceptions(site, prototype.throws));
    if (!fault)
        fault = In(PrototypePart::returnType, CheckReturnType(site, prototype.returnType));
    // Needs no In, because a new fault has the name as its part by default.
    return fault ? fault : CheckName(site, prototype);
}

PrototypeCheck FindHidden(DeclarationSite const& site, ScriptPrototype const& prototype, std::size_t number)
{
    auto const hidden = vmFindVariable(site.runtime, site.object, prototype.arguments[number].name);
    if (!hidden)
        return {};
    // Indexed by the kind that vmFindVariable returns, so the order must stay 0 property, 1
    // shared, 2 global.
    constexpr std::array texts { TextId::ArgumentHidesProperty, TextId::ArgumentHidesShared,
        TextId::ArgumentHidesGlobal };
    // Arguments are counted from 0 here but from 1 in the sentence: the first one is named "1".
    return Fault(texts[static_cast<std::size_t>(*hidden)], std::to_string(number + 1));
}
