#include "platform/runtime/Scripts.h"

#include "platform/PlannedFailure.h"
#include "platform/runtime/Catalogue.h"
#include "platform/runtime/ClassStore.h"

#include <set>

namespace {

std::vector<ClassRef> LineOf(ClassStore& store, ClassRef ref) // the topmost class first
{
    std::vector<ClassRef> line;
    for (; ref; ref = store.Ancestor(ref))
        line.push_back(ref);
    std::ranges::reverse(line);
    return line;
}

ScriptPrototype PrototypeOf(EventRow const& event)
{
    ScriptPrototype prototype;
    prototype.name = event.name;
    prototype.returnType = event.returnType;
    prototype.eventId = event.eventId;
    prototype.arguments = ReadArgumentList(event.arguments);
    return prototype;
}

Script* FindOwnScript(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto* record = runtime.classes().Find(ref);
    return record ? record->FindScript(id) : nullptr;
}

// Events that a class declares itself, in the order of its declaration.
std::vector<Script const*> DeclaredEvents(ClassRecord const& record)
{
    std::vector<Script const*> events;
    for (auto const& script : record.scripts)
        if (!script.isFunction && script.declaration != Script::notDeclared)
            events.push_back(&script);
    std::ranges::stable_sort(events, {}, &Script::declaration);
    return events;
}

int NextDeclaration(ClassRecord const& record)
{
    int next = 0;
    for (auto const& script : record.scripts)
        next = std::max(next, script.declaration + 1);
    return next;
}

bool HasSameTypes(ScriptPrototype const& a, ScriptPrototype const& b)
{
    return sameName(SignatureOf(a), SignatureOf(b));
}

bool HasSamePassing(ScriptPrototype const& a, ScriptPrototype const& b)
{
    return std::ranges::equal(a.arguments, b.arguments, {}, &Argument::passing, &Argument::passing);
}

bool IsSameDeclaration(ScriptPrototype const& a, ScriptPrototype const& b)
{
    return HasSameTypes(a, b) && HasSamePassing(a, b) && sameName(a.returnType, b.returnType)
        && sameName(a.eventId, b.eventId) && a.throws == b.throws && a.external == b.external;
}

}

std::string_view WithoutSize(std::string_view type)
{
    return type.substr(0, std::min(type.find_first_of(" {"), type.size()));
}

std::vector<EventEntry> vmGetEventList(Runtime& runtime, ClassRef ref)
{
    auto& store = runtime.classes();
    std::vector<EventEntry> events;
    std::set<ScriptId> seen;
    auto const add = [&](std::string_view name, std::string_view eventId, ClassRef owner, ScriptId id) {
        if (seen.insert(id).second)
            events.push_back({ std::string(name), std::string(eventId), owner, id });
    };
    for (auto const& owner : LineOf(store, ref)) {
        for (auto const& event : owner.isSystem() ? EventsOf(owner.cls) : std::span<EventRow const>())
            add(event.name, event.eventId, owner, event.id);
        if (auto const* record = store.Find(owner))
            for (auto const* script : DeclaredEvents(*record))
                add(script->prototype.name, script->prototype.eventId, owner, script->id);
    }
    return events;
}

std::vector<ScriptId> vmGetScriptIds(Runtime& runtime, ClassRef ref)
{
    std::vector<ScriptId> ids;
    for (auto const& event : vmGetEventList(runtime, ref))
        ids.push_back(event.id);
    return ids;
}

std::vector<ScriptPrototype> vmGetDeclaredEvents(Runtime& runtime, ClassRef ref)
{
    std::vector<ScriptPrototype> events;
    if (auto const* record = runtime.classes().Find(ref))
        for (auto const* script : DeclaredEvents(*record))
            events.push_back(script->prototype);
    return events;
}

std::vector<ScriptId> vmGetFunctionTable(Runtime& runtime, ClassRef ref)
{
    std::vector<ScriptId> ids;
    std::set<ScriptId> seen;
    for (auto const& owner : LineOf(runtime.classes(), ref))
        if (auto const* record = runtime.classes().Find(owner))
            for (auto const& script : record->scripts)
                if (script.isFunction && seen.insert(script.id).second)
                    ids.push_back(script.id);
    return ids;
}

ScriptPrototype vmGetScriptPrototype(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const known = runtime.classes().FindScript(ref, id);
    auto prototype = known.script ? known.script->prototype
        : known.event             ? PrototypeOf(*known.event)
                                  : ScriptPrototype();
    prototype.inherited = known && known.owner != ref;
    return prototype;
}

std::string vmGetScriptName(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const known = runtime.classes().FindScript(ref, id);
    return known.script ? known.script->prototype.name
        : known.event   ? std::string(known.event->name)
                        : std::string();
}

std::span<EventIdInfo const> vmGetEventIds()
{
    struct Table {
        std::vector<std::vector<Argument>> arguments;
        std::vector<EventIdInfo> rows;
    };
    static Table const table = [] {
        std::set<std::string_view> seen;
        Table result;
        std::vector<std::string_view> names;
        for (auto const& type : SystemClasses()) {
            for (auto const& event : EventsOf(type.code)) {
                if (event.eventId.empty() || !seen.insert(event.eventId).second)
                    continue;
                names.push_back(event.eventId);
                result.arguments.push_back(ReadArgumentList(event.arguments));
            }
        }
        for (std::size_t place = 0; place < names.size(); ++place)
            result.rows.push_back({ names[place], result.arguments[place] });
        return result;
    }();
    return table.rows;
}

std::optional<std::string> vmGetScriptText(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const* script = FindOwnScript(runtime, ref, id);
    return script && script->stamp != 0 ? std::optional(std::string(script->source.Content())) : std::nullopt;
}

void vmSetScriptSource(Runtime& runtime, ClassRef ref, ScriptId id, std::string_view text)
{
    auto& store = runtime.classes();
    auto* record = store.Find(ref);
    if (!record || text.empty())
        return vmDeleteScript(runtime, ref, id);
    auto* script = record->FindScript(id);
    if (!script) {
        auto const known = store.FindScript(ref, id);
        if (!known)
            return;
        script = &record->scripts.emplace_back();
        script->id = id;
        script->isFunction = known.script && known.script->isFunction;
        script->prototype = known.script ? known.script->prototype : PrototypeOf(*known.event);
    }
    script->source.text.replace(script->source.begin, std::string::npos, text);
    script->stamp = store.NextStamp();
    record->isInferred = record->isForwardOnly = false;
}

bool vmScriptExists(Runtime& runtime, ClassRef ref, ScriptId id)
{
    return vmGetScriptStamp(runtime, ref, id) != 0;
}

bool vmClassHasScript(Runtime& runtime, ClassRef ref, ScriptId id)
{
    return static_cast<bool>(runtime.classes().FindScript(ref, id));
}

bool vmClassHasScripts(Runtime& runtime, ClassRef ref)
{
    auto const* record = runtime.classes().Find(ref);
    return record && std::ranges::any_of(record->scripts, [](auto const& script) {
        return !script.isFunction && script.stamp != 0;
    });
}

std::uint32_t vmGetScriptStamp(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const* script = FindOwnScript(runtime, ref, id);
    return script ? script->stamp : 0;
}

void vmDeleteScript(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto* script = FindOwnScript(runtime, ref, id);
    if (!script)
        return;
    script->source = {};
    script->stamp = 0;
    if (!script->isFunction && script->declaration == Script::notDeclared)
        std::erase_if(runtime.classes().Find(ref)->scripts, [&](auto const& each) { return each.id == id; });
}

bool vmEventPrototypeChanged(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const* own = FindOwnScript(runtime, ref, id);
    auto const known = runtime.classes().FindScript(runtime.classes().Ancestor(ref), id);
    if (!own || own->stamp == 0 || !known)
        return false;
    ScriptPrototype stored;
    if (!ReadScriptDeclaration(own->source.Content(), stored))
        return true;
    auto const declared = known.script ? known.script->prototype : PrototypeOf(*known.event);
    bool const tellsArguments = !stored.arguments.empty() || !stored.returnType.empty();
    stored.eventId = declared.eventId;
    return tellsArguments && !IsSameDeclaration(stored, declared);
}

ScriptId vmCreateEvent(
    Runtime& runtime, ClassRef ref, ScriptPrototype const& prototype, std::optional<std::string> text)
{
    if (FailsByPlan())
        return noScript;
    auto& store = runtime.classes();
    auto* record = store.Find(ref);
    if (!record || prototype.name.empty())
        return noScript;
    auto const id = store.MakeScriptId(ref, prototype, false);
    if (id == noScript || store.FindScript(ref, id))
        return noScript;
    std::erase_if(record->scripts, [&](auto const& script) { return script.id == id; });
    record->scripts.push_back({ .id = id, .declaration = NextDeclaration(*record), .prototype = prototype });
    if (text)
        vmSetScriptSource(runtime, ref, id, *text);
    store.NoteChange(ref.entry);
    return id;
}

void vmSetEventPrototype(Runtime& runtime, ClassRef ref, ScriptId id, ScriptPrototype const& prototype)
{
    auto* script = FindOwnScript(runtime, ref, id);
    if (!script || script->isFunction)
        return;
    if (!sameName(script->prototype.name, prototype.name))
        runtime.classes().RenameScript(ref, script->prototype, prototype);
    script->prototype = prototype;
    runtime.classes().NoteChange(ref.entry);
}

bool vmDeleteEvent(Runtime& runtime, ClassRef ref, std::string_view name)
{
    if (FailsByPlan())
        return false;
    auto* record = runtime.classes().Find(ref);
    return record && std::erase_if(record->scripts, [&](auto const& script) {
        return !script.isFunction && script.declaration != Script::notDeclared
            && sameName(script.prototype.name, name);
    }) > 0;
}

void vmRemoveFunctionScript(Runtime& runtime, ClassRef ref, ScriptId id)
{
    if (auto* record = runtime.classes().Find(ref))
        std::erase_if(
            record->scripts, [&](auto const& script) { return script.isFunction && script.id == id; });
}

std::optional<FunctionMatch> vmFindFunction(Runtime& runtime, ClassRef ref, ScriptPrototype const& wanted)
{
    auto const* record = runtime.classes().Find(ref);
    if (!record)
        return {};
    std::optional<FunctionMatch> match;
    for (auto const& script : record->scripts) {
        auto const& prototype = script.prototype;
        if (!script.isFunction || !sameName(prototype.name, wanted.name) || !HasSameTypes(prototype, wanted))
            continue;
        if (!HasSamePassing(prototype, wanted))
            match = { script.id, FunctionMatch::Kind::passing };
        else if (!sameName(prototype.returnType, wanted.returnType))
            match = { script.id, FunctionMatch::Kind::returnType };
        else
            return FunctionMatch { script.id, FunctionMatch::Kind::same };
    }
    return match;
}
