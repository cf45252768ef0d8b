/*
 * Collects what the paste commands offer and tells beforehand whether there is anything.
 * ListNamesToPaste takes script names, window names, controls or functions according to the
 * command, turns them into choices and sorts them at the end. HasNamesToPaste answers from the
 * classes themselves and stops at the first find, without making choices. Both leave out the same
 * controls, so that a command which is offered does not open an empty list.
 */
#include "script/completion/PasteLists.h"

#include "platform/catalogue/BuiltInFunctions.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Variables.h"
#include "platform/values/Formats.h"
#include "script/texts/ScriptTitles.h"
#include "script/texts/ShownScript.h"

#include <algorithm>

namespace {

using Choices = std::vector<CompletionChoice>;

// The type and the brackets of an array are only shown: "integer count[]" puts "count" into the
// text.
void AddVariables(Choices& choices, std::vector<KnownName> const& names, NameKind kind)
{
    for (auto const& name : names)
        if (name.kind == kind)
            choices.push_back(MakeChoice(
                name.type + ' ' + name.name + (name.isArray ? "[]" : ""), name.name, static_cast<int>(kind)));
}

// The arguments are shown but not pasted.
void AddFunction(Choices& choices, std::string_view name, std::string_view arguments)
{
    auto choice = MakeChoice(FormatText("%s(%s)", name, arguments), std::string(name) + " ()",
        static_cast<int>(NameKind::function));
    // For "Len ()" the size is 6, so the caret goes to 5, behind the opening bracket and before
    // the closing one. Nothing is selected, as both ends are equal.
    choice.selected.from = choice.selected.to = choice.text.size() - 1; // between the brackets
    choices.push_back(std::move(choice));
}

// One pass serves both commands: areExternal decides which half of the functions is taken. Those
// without a scope belong to neither.
void AddFunctions(Choices& choices, std::vector<KnownName> const& names, bool areExternal)
{
    for (auto const& name : names)
        if (name.kind == NameKind::function && name.scope && name.isExternal == areExternal)
            AddFunction(choices, name.name, FormatArguments(name.arguments));
}

void AddBuiltInFunctions(Choices& choices)
{
    for (auto const& type : SystemClasses())
        for (auto const& function : FunctionsOf(type.code))
            AddFunction(choices, function.name, function.arguments);
}

// The client area of an MDI frame is none that the developer has placed.
bool IsPlaced(Runtime& runtime, ClassRef object)
{
    return vmGetSystemType(runtime, object) != SystemType::MdiClient;
}

// With the names of the objects that each one lies in.
void AddControls(Choices& choices, Runtime& runtime, ClassRef container, std::string const& path)
{
    // Each control comes before those inside it, and the path grows on the way down: within tab_1
    // a page_1 is offered as "tab_1.page_1".
    for (auto const control : FindNestedObjects(runtime.classes(), container)) {
        // This leaves out whatever lies in it as well, and HasNamesToPaste relies on that.
        if (!IsPlaced(runtime, control))
            continue;
        auto const name = path + vmGetClassName(runtime, control);
        choices.push_back(MakeChoice(name, name, static_cast<int>(NameKind::field)));
        AddControls(choices, runtime, control, name + '.');
    }
}

}

// A command that is not among the cases gets an empty list.
std::vector<CompletionChoice> ListNamesToPaste(
    Environment& environment, ShownScript const& shown, int command)
{
    auto& runtime = environment.runtime;
    Choices choices;
    switch (command) {
    case CommandId::PasteGlobal:
        AddVariables(choices, shown.NamesAt(0), NameKind::global);
        break;
    case CommandId::PasteShared:
        AddVariables(choices, shown.NamesAt(0), NameKind::shared);
        break;
    case CommandId::PasteInstance:
        AddVariables(choices, shown.NamesAt(0), NameKind::instance);
        break;
    case CommandId::PasteArgument:
        AddVariables(choices, shown.NamesAt(0), NameKind::argument);
        break;
    case CommandId::PasteWindow:
        for (auto const& name : vmListClassNames(runtime, SystemType::Window))
            choices.push_back(MakeChoice(name, name, static_cast<int>(NameKind::global)));
        break;
    case CommandId::PasteObject: {
        // The script may belong to a control, but the list starts from the main class of its
        // entry, so all controls around it are offered too.
        auto const painted = runtime.classes().MainClass(shown.Place().object.entry);
        auto const name = vmGetClassName(runtime, painted);
        // Items go by the name of their menu. One that it loses with the first save would lead nowhere.
        bool const isNamedMenu = vmGetSystemType(runtime, painted) == SystemType::Menu
            && !IsDefaultObjectName(runtime, painted, name);
        // In a menu m_main an item m_file becomes "m_main.m_file". In anything else the path
        // begins empty, and controls go by their own names.
        AddControls(choices, runtime, painted, isNamedMenu ? name + '.' : "");
        break;
    }
    case CommandId::PasteBuiltInFunction:
        AddBuiltInFunctions(choices);
        break;
    case CommandId::PasteUserFunction:
        AddFunctions(choices, shown.NamesAt(0), false);
        break;
    case CommandId::PasteExternalFunction:
        AddFunctions(choices, shown.NamesAt(0), true);
        break;
    }
    SortChoices(choices);
    return choices;
}

// Asked after every step of the developer, so nothing is listed for it.
bool HasNamesToPaste(Environment& environment, ShownScript const& shown, int command)
{
    auto& runtime = environment.runtime;
    auto& classes = runtime.classes();
    auto const place = shown.Place();
    switch (command) {
    case CommandId::PasteGlobal:
        // Global variables are kept with the application object, whatever object the script
        // belongs to.
        return !ReadScopedVariables(classes, environment.applicationObject.entry, VariableScope::global)
                    .empty();
    case CommandId::PasteShared:
        return !ReadScopedVariables(classes, place.object.entry, VariableScope::shared).empty();
    case CommandId::PasteInstance:
        // The variables of enclosing objects count too, so the search goes outwards until one has
        // some or the developer's classes end.
        for (auto object = place.object; object.isDeveloper(); object = vmGetEnclosingClass(runtime, object))
            if (!FindInstanceVariables(classes, object).empty())
                return true;
        return false;
    case CommandId::PasteArgument:
        return !vmGetScriptPrototype(runtime, place.object, place.script).arguments.empty();
    case CommandId::PasteObject:
        // The outermost level is enough: AddControls reaches deeper ones only through a control
        // that is placed, and that one would have been found here.
        return std::ranges::any_of(FindNestedObjects(classes, classes.MainClass(place.object.entry)),
            [&](ClassRef object) { return IsPlaced(runtime, object); });
    // The remaining commands, those for windows and functions, stay available without a look, even
    // if their list turns out empty.
    default:
        return true;
    }
}
