/*
 * Answers questions about the events and functions of a class and changes them. Lists go through
 * the ancestors from the top with LineOf, while texts, stamps and changes concern the record of
 * the class itself. A script has text when its stamp is not 0. What is removed through TakeOut
 * leaves its source and place behind as a former script, and AddScript and vmSetScriptSource bring
 * these back. Scripts lie in a vector, so pointers to them do not outlast adding, removing or
 * reordering.
 */
#include "platform/runtime/Scripts.h"

#include "platform/CodePage.h"
#include "platform/PlannedFailure.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/runtime/ClassStore.h"
#include "platform/runtime/Source.h"
#include "platform/values/Formats.h"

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

// Does not look at ancestors: null means that this class has no such script, even when it inherits
// one.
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
    // Scripts with the same number keep the order of the text.
    std::ranges::stable_sort(events, {}, &Script::declaration);
    return events;
}

// Undo can bring it back, and it then stands where it was.
void NoteFormer(Runtime& runtime, ClassRef ref, Script const& script)
{
    // The place can be asked for only while the script is still in the table, so this runs before
    // the removal. A later removal of the same id replaces what was noted.
    RareContent::FormerScript former { vmGetScriptOrder(runtime, ref, script.id).text, script.source };
    former.source.isTakenAway = true;
    runtime.classes().Find(ref)->rare.Get().formerScripts.insert_or_assign(script.id, std::move(former));
}

RareContent::FormerScript const* FindFormer(ClassRecord const& record, ScriptId id)
{
    auto const* const rare = record.rare.Find();
    return rare && rare->formerScripts.contains(id) ? &rare->formerScripts.at(id) : nullptr;
}

Script& AddScript(ClassRecord& record, Script script)
{
    // The former source comes with what stood before its declaration line. It is still marked as
    // taken away until Set gives it text.
    if (auto const* const former = FindFormer(record, script.id))
        script.source = former->source;
    return record.scripts.Add(std::move(script));
}

void TakeOut(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto& record = *runtime.classes().Find(ref);
    // The script must exist, as the result of FindScript is not checked.
    NoteFormer(runtime, ref, *record.FindScript(id));
    record.scripts.Remove([&](auto const& script) { return script.id == id; });
}

int NextDeclaration(ClassRecord const& record)
{
    // An undeclared script has -1 and so adds nothing. Gaps are not filled: -1, 0 and 3 give 4.
    int next = 0;
    for (auto const& script : record.scripts)
        next = std::max(next, script.declaration + 1);
    return next;
}

bool HasSameTypes(ScriptPrototype const& a, ScriptPrototype const& b)
{
    // Compared as names, because a signature spells out types that are not system types.
    return SameName(SignatureOf(a), SignatureOf(b));
}

bool HasSamePassing(ScriptPrototype const& a, ScriptPrototype const& b)
{
    return std::ranges::equal(a.arguments, b.arguments, {}, &Argument::passing, &Argument::passing);
}

bool IsSameDeclaration(ScriptPrototype const& a, ScriptPrototype const& b)
{
    return HasSameTypes(a, b) && HasSamePassing(a, b) && SameName(a.returnType, b.returnType)
        && SameName(a.eventId, b.eventId) && a.throws == b.throws && a.external == b.external;
}

}

std::string_view WithoutSize(std::string_view type)
{
    // Without a blank or a brace the whole type is kept; "decimal {2}" and "decimal{2}" both give
    // "decimal".
    return type.substr(0, std::min(type.find(' '), FindAtCharacter(type, "{")));
}

bool HasTooManyDecimals(std::string_view type)
{
    // For "decimal{4}" this is "{4}", and the number is read behind the brace. A type without a
    // brace gives an empty text and false. The number of a blob is not one of decimals.
    auto const size = type.substr(std::min(FindAtCharacter(type, "{"), type.size()));
    return !size.empty() && !SameName(WithoutSize(type), "blob")
        && ParseInteger(size.substr(1)).value > mostDecimals;
}

std::vector<EventEntry> vmGetEventList(Runtime& runtime, ClassRef ref)
{
    auto& store = runtime.classes();
    std::vector<EventEntry> events;
    std::set<ScriptId> seen;
    // The first owner of an id wins. As the line starts at the top, an event is listed with the
    // highest class that has it.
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
    // Unlike vmGetEventList, this leaves out events that the ancestor has lost.
    std::vector<ScriptPrototype> events;
    if (auto const* record = runtime.classes().Find(ref))
        for (auto const* script : DeclaredEvents(*record))
            if (!script->IsOrphan())
                events.push_back(script->prototype);
    return events;
}

std::vector<ScriptId> vmGetFunctionTable(Runtime& runtime, ClassRef ref)
{
    std::vector<ScriptId> ids;
    std::set<ScriptId> seen;
    // An overridden function keeps the place that it has in the topmost class, since both share
    // one id.
    for (auto const& owner : LineOf(runtime.classes(), ref))
        if (auto const* record = runtime.classes().Find(owner))
            for (auto const& script : record->scripts)
                if (script.isFunction && seen.insert(script.id).second)
                    ids.push_back(script.id);
    return ids;
}

std::vector<ScriptId> vmGetOwnScripts(Runtime& runtime, ClassRef ref)
{
    std::vector<ScriptId> ids;
    if (auto const* record = runtime.classes().Find(ref))
        std::ranges::transform(record->scripts, std::back_inserter(ids), &Script::id);
    return ids;
}

ScriptPrototype vmGetScriptPrototype(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const known = runtime.classes().FindScript(ref, id);
    auto prototype = known.script ? known.script->prototype
        : known.event             ? PrototypeOf(*known.event)
                                  : ScriptPrototype();
    // The flag is added to and not set anew, so an orphan keeps it although its owner is the class
    // itself.
    prototype.inherited |= known && known.owner != ref;
    return prototype;
}

std::string vmGetScriptName(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const known = runtime.classes().FindScript(ref, id);
    return known.script ? known.script->prototype.name
        : known.event   ? std::string(known.event->name)
                        : std::string();
}

bool vmIsFunction(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const known = runtime.classes().FindScript(ref, id);
    return known.script && known.script->isFunction;
}

std::span<EventIdInfo const> vmGetEventIds()
{
    constexpr int customIds = 10; // for events that no system class has
    struct Table {
        std::vector<std::string> customNames;
        std::vector<std::vector<Argument>> arguments;
        std::vector<EventIdInfo> rows;
    };
    // Built at the first call and kept, so the rows handed out stay valid.
    static Table const table = [] {
        Table result;
        std::vector<std::string_view> names;
        NameMap<bool> seen;
        auto const add = [&](std::string_view name, std::string_view arguments) {
            // The first event with an id settles its arguments; later ones of the same name are
            // passed over.
            if (name.empty() || !seen.emplace(name, true).second)
                return;
            names.push_back(name);
            result.arguments.push_back(ReadArgumentList(arguments));
        };
        for (auto const& type : SystemClasses())
            for (auto const& event : EventsOf(type.code))
                add(event.eventId, event.arguments);
        for (int number = 1; number <= customIds; ++number)
            result.customNames.push_back(FormatText("kv_custom%02d", number));
        // `names` holds views of these strings, so customNames must be complete before the first
        // one is added: growing the vector would move them.
        for (auto const& name : result.customNames)
            add(name, "long wparam, long lparam");
        for (std::size_t place = 0; place < names.size(); ++place)
            result.rows.push_back({ names[place], result.arguments[place] });
        return result;
    }();
    return table.rows;
}

EventIdInfo const* vmFindEventId(std::string_view name)
{
    auto const rows = vmGetEventIds();
    auto const found = std::ranges::find_if(rows, [&](auto const& row) { return SameName(row.name, name); });
    return found == rows.end() ? nullptr : &*found;
}

std::optional<std::string> vmGetScriptText(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const* script = FindOwnScript(runtime, ref, id);
    // The stamp decides and not the length, so the caller can tell a script without text from one
    // that the class has.
    return script && script->stamp != 0 ? std::optional(std::string(script->source.Content())) : std::nullopt;
}

std::string vmGetLastScriptText(Runtime& runtime, ClassRef ref, ScriptId id)
{
    // Last gives text that was taken away too. A script that has left the table is looked for
    // among the former ones.
    if (auto const* const script = FindOwnScript(runtime, ref, id))
        return std::string(script->source.Last());
    auto const* const record = runtime.classes().Find(ref);
    auto const* const former = record ? FindFormer(*record, id) : nullptr;
    return former ? std::string(former->source.Last()) : std::string();
}

void vmSetScriptSource(Runtime& runtime, ClassRef ref, ScriptId id, std::string_view text)
{
    auto& store = runtime.classes();
    auto* record = store.Find(ref);
    // Empty text means deletion.
    if (!record || text.empty())
        return vmDeleteScript(runtime, ref, id);
    auto* script = record->FindScript(id);
    bool const isNew = !script;
    if (isNew) {
        // A new script needs an event or function that the class already knows from its line; an
        // unknown id changes nothing. Flag and prototype are taken from there.
        auto const known = store.FindScript(ref, id);
        if (!known)
            return;
        script = &AddScript(*record, { .id = id });
        script->isFunction = known.script && known.script->isFunction;
        script->prototype = known.script ? known.script->prototype : PrototypeOf(*known.event);
    }
    // Replaces the text from the declaration line on, so comments before it stay, also those that
    // AddScript has brought back.
    script->source.Set(text);
    script->stamp = store.NextStamp();
    record->isInferred = record->isForwardOnly = false;
    // Comes last, because the reordering moves scripts and `script` may then point to another one.
    if (auto const* const former = isNew ? FindFormer(*record, id) : nullptr)
        vmSetScriptOrder(runtime, ref, id, { .text = former->order });
}

bool vmScriptExists(Runtime& runtime, ClassRef ref, ScriptId id)
{
    // Asks for text in this class, whereas vmClassHasScript is content with a declaration anywhere
    // in the line.
    return vmGetScriptStamp(runtime, ref, id) != 0;
}

bool vmClassHasScript(Runtime& runtime, ClassRef ref, ScriptId id)
{
    return static_cast<bool>(runtime.classes().FindScript(ref, id));
}

bool vmClassHasScripts(Runtime& runtime, ClassRef ref, bool areFunctions)
{
    auto const* record = runtime.classes().Find(ref);
    return record && std::ranges::any_of(record->scripts, [&](auto const& script) {
        return script.isFunction == areFunctions && script.stamp != 0;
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
    script->source.Set({});
    script->stamp = 0;
    // Functions and declared events stay without text, since their prototype still counts. An
    // inherited event is in the table for its text alone, so it goes.
    if (!script->isFunction && script->declaration == Script::notDeclared)
        TakeOut(runtime, ref, id);
}

bool vmEventPrototypeChanged(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const* own = FindOwnScript(runtime, ref, id);
    auto const known = runtime.classes().FindScript(runtime.classes().Ancestor(ref), id);
    if (!own || own->stamp == 0 || !known)
        return false;
    ScriptPrototype stored;
    // A declaration that cannot be read counts as changed.
    if (!ReadScriptDeclaration(own->source.Content(), stored))
        return true;
    auto const declared = known.script ? known.script->prototype : PrototypeOf(*known.event);
    // Text that names neither arguments nor a return type makes no statement that could differ.
    // The event id is taken over from the ancestor, so it does not count either.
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
    // The name must be free in what FindScript sees of the line, not just in this class.
    if (id == noScript || store.FindScript(ref, id))
        return noScript;
    // The class may still have a script with this id that FindScript passes over. It goes, so that
    // the table has the id once.
    record->scripts.Remove([&](auto const& script) { return script.id == id; });
    // NextDeclaration is asked before the script is in the table, which puts the event behind
    // those already declared.
    AddScript(*record,
        { .id = id,
            .declaresItself = prototype.inherited,
            .declaration = NextDeclaration(*record),
            .prototype = prototype });
    if (text)
        vmSetScriptSource(runtime, ref, id, *text);
    store.NoteChange(ref.entry);
    return id;
}

ScriptId vmSetEventPrototype(
    Runtime& runtime, ClassRef ref, ScriptId former, ScriptPrototype const& prototype)
{
    if (FailsByPlan())
        return noScript;
    auto& store = runtime.classes();
    auto* script = FindOwnScript(runtime, ref, former);
    if (!script || script->isFunction || script->declaration == Script::notDeclared)
        return noScript;
    auto const id = store.MakeScriptId(ref, prototype, false);
    // Getting the former id again is no clash: it happens when the name stays and only the rest of
    // the prototype changes.
    if (id == noScript || (id != former && store.FindScript(ref, id)))
        return noScript;
    // Edit drops the index, which the changed id would make wrong. Text, stamp and places stay as
    // they are.
    auto& changed = store.Find(ref)->scripts.Edit();
    auto& event = *std::ranges::find(changed, former, &Script::id);
    event.id = id;
    event.prototype = prototype;
    event.declaresItself = prototype.inherited;
    store.NoteChange(ref.entry);
    return id;
}

bool vmDeleteEvent(Runtime& runtime, ClassRef ref, std::string_view name)
{
    auto const* const record = FailsByPlan() ? nullptr : runtime.classes().Find(ref);
    if (!record)
        return false;
    // Text for an inherited event of that name does not match, as it is not declared here.
    auto const event = std::ranges::find_if(record->scripts, [&](auto const& script) {
        return !script.isFunction && script.declaration != Script::notDeclared
            && SameName(script.prototype.name, name);
    });
    if (event == record->scripts.end())
        return false;
    TakeOut(runtime, ref, event->id);
    runtime.classes().NoteChange(ref.entry);
    return true;
}

ScriptId vmSetFunction(Runtime& runtime, ClassRef ref, ScriptId former, std::string_view text)
{
    if (FailsByPlan())
        return noScript;
    auto& store = runtime.classes();
    auto* record = store.Find(ref);
    ScriptPrototype prototype;
    // All refusals come before the first change, so a text that is no readable function leaves the
    // class as it was.
    auto const beginning = ReadPieceBeginning(text);
    if (!record || !beginning || beginning->kind != PieceKind::function
        || !ReadScriptDeclaration(text, prototype))
        return noScript;
    auto const id = store.MakeScriptId(ref, prototype, true);
    // Only this class is searched, since a function may override one of an ancestor. The id
    // follows from name and argument types, so changing a type can lead to another id.
    if (id == noScript || (id != former && record->FindScript(id)))
        return noScript;
    // When `former` is no function of this class, a new one is added.
    auto* script = record->FindScript(former);
    if (!script || !script->isFunction)
        script = &AddScript(*record, { .id = id, .isFunction = true });
    script->prototype = std::move(prototype);
    script->source.Set(text);
    script->stamp = store.NextStamp();
    // The id is changed first and Edit then drops the index, so that the next search builds it
    // with the new id.
    if (script->id != id) {
        script->id = id;
        record->scripts.Edit();
    }
    record->isInferred = record->isForwardOnly = false;
    store.NoteChange(ref.entry);
    return id;
}

void vmRemoveFunctionScript(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto const* const script = FindOwnScript(runtime, ref, id);
    if (!script || !script->isFunction)
        return;
    // Takes the function out altogether, while vmDeleteScript leaves its prototype behind.
    TakeOut(runtime, ref, id);
    runtime.classes().NoteChange(ref.entry);
}

ScriptOrder vmGetScriptOrder(Runtime& runtime, ClassRef ref, ScriptId id)
{
    ScriptOrder order;
    auto const* record = runtime.classes().Find(ref);
    auto const* script = FindOwnScript(runtime, ref, id);
    if (!script)
        return order;
    // The place is the distance from the first script. For one that is not a declared event,
    // `declaration` becomes the number of declared events.
    order.text = static_cast<std::size_t>(script - &*record->scripts.begin());
    auto const events = DeclaredEvents(*record);
    order.declaration = static_cast<std::size_t>(std::ranges::find(events, script) - events.begin());
    return order;
}

void vmSetScriptOrder(Runtime& runtime, ClassRef ref, ScriptId id, ScriptOrder order)
{
    auto* record = runtime.classes().Find(ref);
    auto const* script = FindOwnScript(runtime, ref, id);
    if (!script)
        return;
    auto events = DeclaredEvents(*record);
    // Taken out before it is put in, so the wanted place counts among the other events; one that
    // is too large means the end.
    if (std::erase(events, script) > 0)
        events.insert(
            events.begin() + static_cast<std::ptrdiff_t>(std::min(order.declaration, events.size())), script);
    auto& scripts = record->scripts.Edit();
    // Numbers the events from 0 without gaps. This must be done before the rotation below, while
    // the pointers in `events` still point to their scripts.
    for (std::size_t number = 0; number < events.size(); ++number)
        scripts[static_cast<std::size_t>(events[number] - scripts.data())].declaration
            = static_cast<int>(number);
    auto const from = std::ranges::find(scripts, id, &Script::id);
    auto const to = scripts.begin() + static_cast<std::ptrdiff_t>(std::min(order.text, scripts.size() - 1));
    // Moves one script and shifts those between. In A B C D, moving place 0 to 2 gives B C A D,
    // and moving 3 to 1 gives A D B C.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

std::optional<FunctionMatch> vmFindFunction(Runtime& runtime, ClassRef ref, ScriptPrototype const& wanted)
{
    auto const* record = runtime.classes().Find(ref);
    if (!record)
        return {};
    std::optional<FunctionMatch> match;
    for (auto const& script : record->scripts) {
        auto const& prototype = script.prototype;
        if (!script.isFunction || !SameName(prototype.name, wanted.name) || !HasSameTypes(prototype, wanted))
            continue;
        // A full match ends the search at once. A partial one is kept while the search goes on,
        // and a later one replaces it; a difference in passing is told before one in the return
        // type.
        if (!HasSamePassing(prototype, wanted))
            match = { script.id, FunctionMatch::Kind::passing };
        else if (!SameName(prototype.returnType, wanted.returnType))
            match = { script.id, FunctionMatch::Kind::returnType };
        else
            return FunctionMatch { script.id, FunctionMatch::Kind::same };
    }
    return match;
}
