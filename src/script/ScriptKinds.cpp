#include "script/ScriptKinds.h"

#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"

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

// "event type long cb_1::ue_go (long row);", and "call super::ue_go;" when the ancestor's script comes first.
std::string EventHeader(Runtime& runtime, ScriptPlace const& place, bool extendsAncestor)
{
    auto prototype = vmGetScriptPrototype(runtime, place.object, place.script);
    bool const isUserEvent = prototype.eventId.empty();
    auto const returnType = std::exchange(prototype.returnType, {});
    std::string header = "event ";
    if (isUserEvent && !returnType.empty())
        header += "type " + returnType + ' ';
    bool const isInherited
        = vmIsInheritedClass(runtime, place.object) || vmIsInheritedMember(runtime, place.object);
    if (isInherited && vmGetEnclosingClass(runtime, place.object))
        header += vmGetClassName(runtime, place.object) + "::";
    header += isUserEvent ? libFormatPrototype(prototype) : prototype.name;
    if (extendsAncestor)
        header += ";call super::" + prototype.name;
    return header + ';';
}

constexpr ScriptKind event { ReadScript, StoreScript, RemoveScript, EventHeader, "end event" };

}

ScriptKind const& KindOf(ScriptPlace const&) { return event; }
