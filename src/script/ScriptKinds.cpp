/*
 * Reads, stores, removes and heads scripts through the runtime, by the object and script of a
 * place. The four functions and the closing line form one constant row that lives as long as the
 * program, so the reference from KindOf can be kept.
 */
#include "script/ScriptKinds.h"

#include "platform/runtime/Scripts.h"
#include "symbols/ScriptDefinition.h"

namespace {

std::optional<std::string> ReadScript(Runtime& runtime, ScriptPlace const& place)
{
    return vmGetScriptText(runtime, place.object, place.script);
}

void StoreScript(Runtime& runtime, ScriptPlace const& place, std::string_view text)
{
    vmSetScriptSource(runtime, place.object, place.script, text);
}

void RemoveScript(Runtime& runtime, ScriptPlace const& place)
{
    vmDeleteScript(runtime, place.object, place.script);
}

// With "call super::ue_go;" when the ancestor's script comes first
std::string EventHeader(Runtime& runtime, ScriptPlace const& place, bool extendsAncestor)
{
    auto const prototype = vmGetScriptPrototype(runtime, place.object, place.script);
    auto header = WriteScriptHeader(runtime, place.object, ScriptForm::event, prototype);
    // The semicolon added last closes this call; without a call it ends the bare header.
    if (extendsAncestor)
        header += ";call super::" + prototype.name;
    return header + ';';
}

constexpr ScriptKind event { ReadScript, StoreScript, RemoveScript, EventHeader, "end event" };

}

ScriptKind const& KindOf(ScriptPlace const&) { return event; }
