/*
 * Works out which function a call in a script means, from its name and its arguments. For
 * functions of the developer's classes, the candidates are gathered along the chain of ancestors,
 * and then a single one is picked by the types of its arguments. Functions of the system are
 * looked up by name and number of arguments and then checked against the catalogue's list. The
 * reason counts when a search has failed; the one for system functions is filled in beforehand,
 * even if the call turns out to fit.
 */
#include "platform/running/ScriptCalls.h"

#include "platform/CodePage.h"
#include "platform/catalogue/BuiltInFunctions.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/running/ScriptTypes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/DeclarationReader.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

TypeCode TypeOf(Argument const& argument) { return FindSystemType(WithoutSize(argument.type)); }

bool IsObject(ScriptExpression const& value) { return value.kind == ScriptExpression::Kind::object; }

bool TakesObject(Argument const& argument) { return KindOfType(TypeOf(argument)) == ValueKind::none; }

bool Fits(ScriptExpression const& value, Argument const& argument)
{
    // An object fits an argument whose type has no kind of value; which class is asked for is not
    // compared. Plain values need the same kind, not the same type.
    return IsObject(value) ? TakesObject(argument) : KindOfType(value.type) == KindOfType(TypeOf(argument));
}

bool FitsExactly(ScriptExpression const& value, Argument const& argument)
{
    return value.type == TypeOf(argument);
}

bool FitsOrIsShown(ScriptExpression const& value, Argument const& argument)
{
    auto const kind = KindOfType(value.type);
    // A text argument also takes values of other kinds, except truth values and whatever has no
    // kind.
    bool const isShown = KindOfType(TypeOf(argument)) == ValueKind::text && kind != ValueKind::none
        && kind != ValueKind::truth;
    return isShown || Fits(value, argument);
}

std::string Needs(std::string_view name, std::vector<Argument> const& arguments)
{
    if (arguments.empty())
        return FormatText("%s needs no arguments.", name);
    return FormatText("%s needs %i %s: %s.", name, arguments.size(),
        arguments.size() == 1 ? "argument" : "arguments", FormatArguments(arguments));
}

ScriptFunction const* FindFunction(
    TypeCode type, std::string_view name, std::optional<std::size_t> arguments = {})
{
    auto const functions = KindOf(type).kind.functions;
    auto const found = std::ranges::find_if(functions, [&](ScriptFunction const& each) {
        return SameName(each.name, name)
            && (!arguments || each.arguments == ScriptFunction::anyNumber
                || each.arguments == static_cast<int>(*arguments));
    });
    return found == functions.end() ? nullptr : &*found;
}

}

std::vector<OwnFunction> FindOwnFunctions(Runtime& runtime, ClassRef cls, std::string_view name)
{
    std::vector<OwnFunction> found;
    for (; cls.isDeveloper(); cls = vmGetAncestorClass(runtime, cls))
        for (auto const id : vmGetOwnScripts(runtime, cls)) {
            if (!vmIsFunction(runtime, cls, id) || !vmScriptExists(runtime, cls, id)
                || !SameName(vmGetScriptName(runtime, cls, id), name))
                continue;
            auto arguments = vmGetScriptPrototype(runtime, cls, id).arguments;
            // With f(long) in the class, and f(long) and f(string) in its ancestor, two remain:
            // the nearer f(long), and f(string). Names of arguments and the way they are passed do
            // not count.
            auto const hidesIt = [&](OwnFunction const& nearer) {
                return std::ranges::equal(
                    nearer.arguments, arguments, SameName, &Argument::type, &Argument::type);
            };
            if (std::ranges::none_of(found, hidesIt))
                found.push_back({ cls, id, std::move(arguments) });
        }
    return found;
}

// Needs at least one function, as the reason may describe the first. The result points into the
// given vector, which must outlive it.
OwnFunction const* ChooseFunction(std::vector<OwnFunction> const& functions, ScriptExpression const& call,
    std::string_view name, std::string& reason)
{
    auto const choose = [&](auto const& fits) {
        std::vector<OwnFunction const*> fitting;
        for (auto const& each : functions)
            if (std::ranges::equal(call.parts, each.arguments, fits))
                fitting.push_back(&each);
        return fitting;
    };
    auto fitting = choose(FitsExactly);
    // An exact match wins even where another function takes the same kinds of values. Unless
    // exactly one matches so, the kinds decide.
    if (fitting.size() != 1)
        fitting = choose(Fits);
    if (fitting.size() == 1)
        return fitting.front();
    reason = fitting.empty()
        ? Needs(name, functions.front().arguments)
        : FormatText("The preview does not choose between %s (%s) and %s (%s).", name,
            FormatArguments(fitting[0]->arguments), name, FormatArguments(fitting[1]->arguments));
    return nullptr;
}

// Goes by the name alone, so it also holds for a call with the wrong number of arguments.
bool HasSystemFunction(TypeCode type, std::string_view name) { return FindFunction(type, name); }

bool FindSystemFunction(ScriptExpression& call, std::string_view name, std::string& reason)
{
    auto const known = FunctionsOf(call.object->typeCode);
    auto const row = std::ranges::find_if(known, [&](auto const& each) { return SameName(each.name, name); });
    bool const isListed = row != known.end();
    call.function = FindFunction(call.object->typeCode, name, call.parts.size());
    // A function that is not listed, or is listed without a return type, counts as giving a Long.
    call.type = isListed && !row->returnType.empty() ? FindSystemType(row->returnType)
                                                     : TypeCode { SimpleType::Long };
    // Where any number of arguments will do, the catalogue's list is not compared; the call just
    // must not pass an object.
    if (call.function && call.function->arguments == ScriptFunction::anyNumber) {
        reason = FormatText("%s takes no objects.", name);
        return std::ranges::none_of(call.parts, IsObject);
    }
    auto const arguments = isListed ? ReadArgumentList(row->arguments) : std::vector<Argument>();
    reason = Needs(isListed ? row->name : name, arguments);
    // The null check has to come first, because showsValues is read from the function.
    return call.function
        && std::ranges::equal(call.parts, arguments, call.function->showsValues ? FitsOrIsShown : Fits);
}
