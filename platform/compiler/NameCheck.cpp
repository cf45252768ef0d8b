/*
 * Compares the names collected from a prototype, a script, a variable declaration or a structure
 * with those that KnownNames can find, and writes what does not fit to Findings. CheckScript runs
 * a chain of checks over one set of locals, which starts with the arguments and is filled up by
 * CheckRepeated, so the order of that chain matters. Undeclared names also go to the shared
 * KnownNames, where they add up over the texts of a compile. Where something cannot be known, such
 * as globals without an application, the checks that need it stay silent.
 */
#include "platform/compiler/NameCheck.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/source/ReservedWords.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

// Quotation marks and dashes of word processors, say
bool HasForeignCharacters(std::string_view name)
{
    // Where char is signed, bytes from 128 on are negative and make the name not plain.
    // HasNameCharacters then decides whether they may stand in a name.
    bool const isPlain = std::ranges::all_of(name, [](char c) { return c > 0; });
    return !isPlain && !HasNameCharacters(name);
}

static_assert(
    longestName == 40 && mostDecimals == 18, "messages say so: Findings.h, src/resources/Texts.cpp");

}

// Goes to Findings::Add and not to Findings::Fail, so several errors can be told for one statement
// or one place.
void NameCheck::Fail(std::size_t place, std::string text)
{
    findings.Add(MessageKind::error, place, std::move(text));
}

void NameCheck::CheckPrototype(DeclaredThing thing, ScriptPrototype const& prototype, std::size_t place)
{
    // "create" is let through although it may count as reserved.
    if (IsReservedWord(prototype.name) && !SameName(prototype.name, "create"))
        Fail(place,
            thing == DeclaredThing::event ? "Event name is a reserved word."
                                          : "Function name is a reserved word.");
    // An empty return type is no mistake: it means that nothing is returned. The size is cut off
    // for the lookup, while CheckDecimals needs the whole text, as in "decimal {2}".
    if (!prototype.returnType.empty() && !known.IsType(object.entry, WithoutSize(prototype.returnType)))
        Fail(place, "Return type is not defined.");
    CheckDecimals(prototype.returnType, place);
    CheckArguments(prototype.arguments, place);
    // An external function has no script here in which an argument could take precedence over a
    // variable.
    if (thing != DeclaredThing::externalFunction)
        CheckConflicts(prototype.arguments, place);
    CheckExceptions(prototype.throws, place);
}

void NameCheck::CheckArguments(std::vector<Argument> const& arguments, std::size_t place)
{
    Locals names;
    for (auto const& argument : arguments) {
        if (argument.passing == Passing::variableList)
            continue;
        // A reserved name is not put into names, so using it twice gives the reserved-word error
        // twice and no duplicate error.
        if (IsReservedWord(argument.name))
            Fail(place, FormatText("Argument name %s is a reserved word.", argument.name));
        else if (!names.insert(argument.name).second)
            Fail(place, FormatText("Argument name %s is a duplicate.", argument.name));
        if (!known.IsType(object.entry, WithoutSize(argument.type)))
            Fail(place, FormatText("Argument type %s is not defined.", argument.type));
        CheckDecimals(argument.type, place);
        if (IsTooLongForName(argument.name))
            findings.Add(MessageKind::warning, place, nameIsTooLong);
    }
}

void NameCheck::CheckDecimals(std::string_view type, std::size_t place)
{
    if (HasTooManyDecimals(type))
        Fail(place, tooManyDecimals);
}

void NameCheck::CheckConflicts(std::vector<Argument> const& arguments, std::size_t place)
{
    // FindVariable answers with the nearest scope, so an argument that hides both a property and a
    // global variable is told of the property alone. Members of outer objects fall to the default
    // and give no message.
    auto const describe = [&](std::string_view name) -> std::string_view {
        switch (known.FindVariable(object, name).scope) {
        case KnownNames::Scope::global:
            return "global variable";
        case KnownNames::Scope::object:
            return "property in this object";
        case KnownNames::Scope::shared:
            return "shared variable in this object";
        default:
            return {};
        }
    };
    // Counts from 1 because the number appears in the message: the first argument is number 1 and
    // stands at index 0.
    for (std::size_t number = 1; number <= arguments.size(); ++number)
        if (auto const other = describe(arguments[number - 1].name); !other.empty())
            findings.Add(MessageKind::information, place,
                FormatText("Argument name %d conflicts with an existing %s.  The argument value will take "
                           "precedence in this script.",
                    number, other));
}

void NameCheck::CheckExceptions(std::vector<std::string> const& exceptions, std::size_t place)
{
    Locals names;
    for (auto const& exception : exceptions) {
        // A repeated exception is told as a duplicate and its type is not looked up again. Names
        // that begin with "corba" pass without any lookup; substr gives the whole name when it is
        // shorter than five characters.
        if (!names.insert(exception).second)
            Fail(place, FormatText("Exception %s is a duplicate exception.", exception));
        else if (!SameName(exception.substr(0, 5), "corba") && !known.IsType(object.entry, exception))
            Fail(place, FormatText("Exception %s is not valid.", exception));
    }
}

void NameCheck::CheckScript(ScriptNames const& names, std::vector<Argument> const& arguments)
{
    Locals locals;
    for (auto const& argument : arguments)
        locals.insert(argument.name);
    CheckTypes(names);
    // Has to run before CheckRepeated, while locals holds nothing but arguments. Afterwards the
    // declared variables would be in it too, and CheckHidden would pass over them all.
    CheckHidden(names, locals);
    // Adds the declared variables to locals; without it CheckUses and CheckChanges would not know
    // them.
    CheckRepeated(names, locals);
    CheckUses(names, locals);
    CheckChanges(names, locals);
    LocalTypes types;
    // Arguments go in first and try_emplace keeps what is there, so an argument's type wins over
    // that of a variable with the same name. The map holds views, so arguments and names must
    // outlive it.
    for (auto const& argument : arguments)
        types.try_emplace(argument.name, WithoutSize(argument.type));
    for (auto const& [type, variable] : names.variables)
        types.try_emplace(variable.name, type.name);
    CheckSteps(names, types);
}

void NameCheck::CheckVariables(ScriptNames const& names)
{
    Locals locals;
    CheckTypes(names);
    CheckRepeated(names, locals);
    CheckUses(names, locals);
}

void NameCheck::CheckMembers(ScriptNames const& names, std::string_view structure)
{
    std::unordered_set<std::string_view> seen; // their letter case counts
    for (auto const& [type, variable] : names.variables) {
        // "Total" and "total" can stand side by side in a structure, unlike in CheckRepeated,
        // where Locals compares by NameEqual.
        if (!seen.insert(variable.name).second)
            Fail(variable.place, "Duplicate variable name.");
        // Also true when the structure is reached through the members of other structures, since a
        // structure that holds itself would have no end. Asked before IsType so that one type
        // gives one message.
        if (known.IsWithin(object.entry, structure, type.name))
            Fail(type.place, "The variable type cannot be that of the structure.");
        else if (!known.IsType(object.entry, type.name))
            Fail(type.place, FormatText("%s is not defined.", type.name));
        if (SameName(variable.name, structure))
            Fail(variable.place, "The variable name cannot be the same as the structure name.");
        // The length comes first, so a name that is too long and ends in '!' gets one message for
        // this, not two.
        if (IsTooLongForName(variable.name))
            Fail(variable.place, nameIsTooLong);
        else if (variable.name.ends_with('!'))
            Fail(variable.place, "Invalid variable name.");
    }
}

void NameCheck::CheckTypes(ScriptNames const& names)
{
    // In "foo a, b" both variables carry the same place for foo. The first sets told to it and the
    // second is skipped. npos to begin with matches no real place.
    std::size_t told = std::string_view::npos; // several variables can share one type
    for (auto const& [type, variable] : names.variables) {
        if (type.place == told || known.IsType(object.entry, type.name))
            continue;
        told = type.place;
        Fail(told, FormatText("%s is not defined.", type.name));
    }
}

void NameCheck::CheckRepeated(ScriptNames const& names, Locals& locals)
{
    // The insert stands first in the condition so that names at a caught place also land in
    // locals, though they give no warning.
    for (auto const& [type, variable] : names.variables)
        if (!locals.insert(variable.name).second && !names.caught.contains(variable.place))
            findings.Add(
                MessageKind::warning, variable.place, FormatText("%s is declared twice.", variable.name));
}

void NameCheck::CheckHidden(ScriptNames const& names, Locals const& arguments)
{
    Locals told;
    // Arguments are left out because CheckConflicts tells of those. The insert into told limits it
    // to one message for each name.
    for (auto const& [type, variable] : names.variables)
        if (!arguments.contains(variable.name) && told.insert(variable.name).second
            && known.FindVariable(object, variable.name))
            findings.Add(MessageKind::information, variable.place,
                FormatText("%s also exists outside this script; here the local one counts.", variable.name));
}

void NameCheck::CheckUses(ScriptNames const& names, Locals const& locals)
{
    for (auto const& created : names.created)
        if (!known.IsType(object.entry, created.name))
            findings.Add(MessageKind::warning, created.place, FormatText("%s is not defined.", created.name));
    // Stands before the return below because such characters are an error even when the globals
    // are not known.
    for (auto const& [name, place] : names.used)
        if (HasForeignCharacters(name) && !IsKnown(name, locals))
            Fail(place, FormatText("\"%s\" does not belong here.", name));
    // Without the globals, any unknown name might be one of them.
    if (!known.AreGlobalsKnown())
        return;
    std::unordered_map<std::string_view, std::size_t, NameHash, NameEqual> firstUses;
    for (auto const& [name, place] : names.used)
        if (auto const unknown = FindUnknown(name, locals);
            !unknown.empty() && !HasForeignCharacters(unknown)) {
            // Keeps the smallest place, whatever the order of names.used: uses at 40 and then at
            // 12 give one warning, at 12.
            auto& first = firstUses.try_emplace(unknown, place).first->second;
            first = std::min(first, place);
        }
    for (auto const& [name, place] : firstUses) {
        findings.Add(MessageKind::warning, place, FormatText("%s is not declared.", name));
        known.undeclared.emplace(name);
    }
    Locals told;
    for (auto const& table : names.tablesInSql)
        if (!known.IsTable(table.name))
            findings.Add(
                MessageKind::database, table.place, FormatText("The database has no table %s.", table.name));
    // Names in SQL are looked up whole and not split at dashes as FindUnknown does.
    for (auto const& used : names.usedInSql)
        if (!IsKnown(used.name, locals) && told.insert(used.name).second)
            findings.Add(MessageKind::database, used.place, FormatText("%s is not declared.", used.name));
}

// "long = 5"
void NameCheck::CheckChanges(ScriptNames const& names, Locals const& locals)
{
    if (!known.AreGlobalsKnown())
        return;
    // A variable may bear the name of a type, so the error needs a type name that is neither a
    // local nor a variable outside.
    for (auto const& [name, place] : names.changed)
        if (FindSystemType(name) != ClassRef::unknown && !locals.contains(name)
            && !known.FindVariable(object, name))
            Fail(place, "Here stands no variable.");
}

void NameCheck::CheckSteps(ScriptNames const& names, LocalTypes const& locals)
{
    // Holds, by index, the class that each step leads to. An empty one means that nobody can tell,
    // and the steps behind it are skipped. An owner has to stand before the steps that refer to
    // it, or its class would still be empty when they are reached.
    std::vector<ClassRef> classes(names.steps.size());
    std::unordered_set<std::string> told;
    for (std::size_t index = 0; index < classes.size(); ++index) {
        auto const& [step, owner, hasMembers] = names.steps[index];
        if (owner == ScriptNames::Step::none) {
            if (hasMembers)
                classes[index] = ClassOf(step.name, locals);
            continue;
        }
        if (!classes[owner])
            continue;
        if (auto const member = known.FindMember(classes[owner], step.name)) {
            classes[index] = known.FindClass(member.typesFrom, member.type);
            continue;
        }
        // In "a.width-b.width" the step behind a is "width-b". The part before the dash, "width",
        // is checked against a, while the class is taken from "width-b", which ClassOf cuts down
        // to "b", so that the last "width" is checked against b.
        auto const name = step.name.substr(0, step.name.find('-'));
        if (name.size() < step.name.size() && hasMembers) // "a.width-b.width"
            classes[index] = ClassOf(step.name, locals);
        if (!known.KnowsAllMembers(classes[owner]) || known.FindMember(classes[owner], name))
            continue;
        auto text = FormatText(
            "%s has no property, variable or part named %s.", names.steps[owner].name.name, name);
        // The whole message is the key, so the same missing part of the same owner is told once,
        // at the first step that has it.
        if (told.insert(text).second)
            findings.Add(MessageKind::warning, step.place, std::move(text));
    }
}

ClassRef NameCheck::ClassOf(std::string_view name, LocalTypes const& locals)
{
    if (auto const pronoun = FindPronoun(known.runtime, object, name))
        return *pronoun;
    // A local ends the search even when its type has no class, since it hides whatever has the
    // same name outside.
    if (auto const local = locals.find(name); local != locals.end())
        return known.FindClass(object.entry, local->second);
    if (auto const variable = known.FindVariable(object, name))
        return known.FindClass(variable.typesFrom, variable.type);
    if (auto const itself = known.FindClass(object.entry, name)) // the one object of a class
        return itself;
    // What stands directly before the point is the last operand: "total-dw_1" is tried again as
    // "dw_1". The name gets shorter with each call, so the recursion ends.
    auto const dash = name.rfind('-');
    return dash == name.npos ? ClassRef() : ClassOf(name.substr(dash + 1), locals);
}

std::string_view NameCheck::FindUnknown(std::string_view name, Locals const& locals)
{
    // The whole name is tried first because a dash can be part of a name; only an unknown one is
    // read as a subtraction.
    if (IsKnown(name, locals))
        return {};
    if (name.find('-') == name.npos)
        return name;
    while (!name.empty()) { // a subtraction
        auto const part = name.substr(0, name.find('-'));
        // An empty part, as between the dashes of "a--b", passes like a number.
        bool const isNumber = part.empty() || (part.front() >= '0' && part.front() <= '9');
        if (!isNumber && !IsKnown(part, locals))
            return part;
        // Takes the part and its dash. For "count-1" that is 6 characters, then "1" is left; there
        // 1 + 1 would go past the end, so min keeps it at 1.
        name.remove_prefix(std::min(part.size() + 1, name.size()));
    }
    return {};
}

bool NameCheck::IsKnown(std::string_view name, Locals const& locals)
{
    // A type name counts as known because it can also stand for the one object of its class. It is
    // asked last since IsType may have to go through the libraries.
    return locals.contains(name) || known.FindVariable(object, name) || known.IsType(object.entry, name);
}
