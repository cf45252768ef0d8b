/*
 * Reads a script out of a class as a value, writes such a value back and renders its source text.
 * Functions, events that the class declares and texts for an inherited event are stored and
 * removed in different ways. WithPrototype changes the prototype and the frame of the text
 * together, since a function reaches the runtime as text alone, while an event goes there as a
 * prototype and a source.
 */
#include "symbols/ScriptDefinition.h"

#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Orphans.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/source/ScriptParts.h"
#include "platform/source/WordMerge.h"
#include "symbols/PrototypeChecks.h"

#include <algorithm>

ScriptId FindEvent(Runtime& runtime, ClassRef ref, std::string_view name)
{
    auto const events = vmGetEventList(runtime, ref);
    auto const found
        = std::ranges::find_if(events, [&](auto const& event) { return SameName(event.name, name); });
    return found == events.end() ? noScript : found->id;
}

namespace {

std::string AccessWordOf(Runtime& runtime, ClassRef ref, ScriptPrototype const& prototype)
{
    if (vmGetSystemType(runtime, ref) == SystemType::FunctionObject)
        return "global ";
    return prototype.access == Access::Private  ? "private "
        : prototype.access == Access::Protected ? "protected "
                                                : "public ";
}

std::string WriteFunctionHeader(Runtime& runtime, ClassRef ref, ScriptPrototype const& prototype)
{
    auto header = AccessWordOf(runtime, ref, prototype);
    header += prototype.returnType.empty() ? "subroutine " : "function " + prototype.returnType + ' ';
    header += prototype.name + " (" + FormatArguments(prototype.arguments) + ')';
    if (!prototype.throws.empty())
        header += " throws " + JoinExceptions(prototype.throws);
    return header;
}

// A class that overrides the scripts of another one tells its name.
std::string WriteEventHeader(Runtime& runtime, ClassRef ref, ScriptPrototype const& prototype)
{
    // An event with an event id gets its name alone, say "event clicked"; one without has its
    // return type and arguments written too.
    bool const isUserEvent = prototype.eventId.empty();
    std::string header = "event ";
    if (isUserEvent && !prototype.returnType.empty())
        header += "type " + prototype.returnType + ' ';
    if (vmGetEnclosingClass(runtime, ref) && vmIsInheritedClass(runtime, ref))
        header += vmGetClassName(runtime, ref) + "::";
    header += prototype.name;
    if (isUserEvent)
        header += '(' + FormatArguments(prototype.arguments) + ')';
    return header;
}

ScriptId StoreEvent(Runtime& runtime, ClassRef ref, ScriptId former, ScriptDefinition const& definition)
{
    bool const isOwn = former != noScript && !vmGetScriptPrototype(runtime, ref, former).inherited;
    // The former event can be given the new prototype if this class declares it or it is an
    // orphan; otherwise a new event is created.
    bool const isHere = isOwn || vmIsOrphan(runtime, ref, former);
    auto prototype = definition.prototype;
    prototype.inherited = !definition.isDeclared; // the text waits for an event that the ancestor has lost
    // A text for an inherited event goes to the event of that name. The search is skipped for a
    // declaration, and for a former event of the class itself, which could otherwise be found as
    // its own replacement.
    auto id = definition.isDeclared || isOwn ? noScript : FindEvent(runtime, ref, prototype.name);
    if (id == noScript)
        id = isHere ? vmSetEventPrototype(runtime, ref, former, prototype)
                    : vmCreateEvent(runtime, ref, prototype);
    if (id != noScript)
        vmSetScriptSource(runtime, ref, id, definition.text.value_or(""));
    return id;
}

}

std::optional<ScriptDefinition> ReadDefinition(Runtime& runtime, ClassRef ref, ScriptId id)
{
    ScriptDefinition definition;
    definition.form = vmIsFunction(runtime, ref, id) ? ScriptForm::function : ScriptForm::event;
    definition.prototype = vmGetScriptPrototype(runtime, ref, id);
    definition.text = vmGetScriptText(runtime, ref, id);
    // Moves the flag out of the prototype and leaves false there: where a script comes from is
    // told by isDeclared alone.
    definition.isDeclared = !std::exchange(definition.prototype.inherited, false);
    if (!definition.isDeclared && !definition.text)
        return {};
    definition.order = vmGetScriptOrder(runtime, ref, id);
    return definition;
}

ScriptId StoreDefinition(Runtime& runtime, ClassRef ref, ScriptId former, ScriptDefinition const& definition)
{
    // The prototype of a function is not passed on: a change to it reaches the class through the
    // header in the text, which WithPrototype rewrites.
    auto const id = definition.form == ScriptForm::function
        ? vmSetFunction(runtime, ref, former, definition.text.value_or(""))
        : StoreEvent(runtime, ref, former, definition);
    if (id != noScript && definition.order)
        vmSetScriptOrder(runtime, ref, id, *definition.order);
    return id;
}

bool RemoveDefinition(Runtime& runtime, ClassRef ref, ScriptId id)
{
    // For an inherited event just the text goes, and the ancestor's event stays. An event of the
    // class itself is deleted by its name, the one case here that reports failure.
    if (vmIsFunction(runtime, ref, id))
        vmRemoveFunctionScript(runtime, ref, id);
    else if (vmGetScriptPrototype(runtime, ref, id).inherited)
        vmDeleteScript(runtime, ref, id);
    else
        return vmDeleteEvent(runtime, ref, vmGetScriptName(runtime, ref, id));
    return true;
}

ScriptDefinition WithPrototype(
    Runtime& runtime, ClassRef ref, ScriptDefinition definition, ScriptPrototype prototype)
{
    bool const isFunction = definition.form == ScriptForm::function;
    // An event without text stays without; a function gets at least a header and a last line.
    if (definition.text || isFunction) {
        auto const stored = definition.text.value_or("");
        auto const write = [&](ScriptPrototype const& each) {
            return WriteScript(runtime, ref, definition.form, each, SplitScript(stored).body);
        };
        // Both versions have the same body, so they differ in the header and the last line alone.
        // The former prototype is needed here, which is why the new one moves in afterwards.
        definition.text = MergeFrame(stored, write(definition.prototype), write(prototype));
    }
    definition.prototype = std::move(prototype);
    return definition;
}

std::string WriteScriptHeader(
    Runtime& runtime, ClassRef ref, ScriptForm form, ScriptPrototype const& prototype)
{
    return form == ScriptForm::function ? WriteFunctionHeader(runtime, ref, prototype)
                                        : WriteEventHeader(runtime, ref, prototype);
}

std::string WriteScript(
    Runtime& runtime, ClassRef ref, ScriptForm form, ScriptPrototype const& prototype, std::string_view body)
{
    // The body follows the semicolon directly and brings its own line break: "\r\nreturn 1" under
    // the header "event open" gives "event open;\r\nreturn 1\r\nend event\r\n".
    auto const lastLine = form == ScriptForm::event ? "\r\nend event\r\n"
        : prototype.returnType.empty()              ? "\r\nend subroutine\r\n"
                                                    : "\r\nend function\r\n";
    return WriteScriptHeader(runtime, ref, form, prototype).append(";").append(body).append(lastLine);
}
