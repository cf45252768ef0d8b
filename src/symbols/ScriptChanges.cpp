/*
 * Changes the events and functions of a class and makes a step of undo of each change that
 * succeeds. Change has Put store or remove the definition and send the notices; the states read
 * before and after that go into a ValueChangeUnit. Exchange takes such a step back or does it
 * again through the same Put, after it has brought the recorded states up to date with the class.
 * For events, AddScript and SetEventText first look for one of that name, as it may be inherited
 * and still without text.
 */
#include "symbols/ScriptChanges.h"

#include "platform/development/Environment.h"
#include "platform/development/NotificationHub.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/Orphans.h"
#include "platform/source/ScriptParts.h"
#include "platform/values/Formats.h"
#include "resources/TextIds.h"
#include "symbols/SymbolHost.h"
#include "symbols/ValueChangeUnit.h"

#include <algorithm>

namespace {

// One side of a step: a script of one class, by its id, with a copy of what it was. Exchange and
// DescribeChange take it, so argument-dependent lookup can find them from ValueChangeUnit<State>.
struct State {
    ClassRef object;
    ScriptId id = noScript; // noScript: there was none
    std::optional<ScriptDefinition> definition;
};

Runtime& RuntimeOf(ServiceRegistry& services) { return services.GetService<Environment>()->runtime; }

ScriptLocation LocationOf(ClassRef object, ScriptId id, ScriptForm form)
{
    return { .object = object,
        .script = id,
        .kind = form == ScriptForm::event ? CodeKind::event : CodeKind::function,
        .viewCode = ViewCode::script };
}

// Whoever types in its fields, or goes through a list beside it, stays there.
void Open(ServiceRegistry& services, State const& state)
{
    if (auto* const panes = services.GetService<LayoutManager>())
        panes->UncoverView(ViewCode::script);
    auto location = LocationOf(state.object, state.id, state.definition->form);
    location.quiet = true;
    if (auto* const hub = services.GetService<NotificationHub>())
        hub->Notify(NotifyCode::OpenScript, &location);
}

void Tell(ServiceRegistry& services, State const& former, ScriptId id)
{
    auto* const hub = services.GetService<NotificationHub>();
    if (!hub)
        return;
    if (id == noScript) {
        auto location = LocationOf(former.object, former.id, former.definition->form);
        hub->Notify(NotifyCode::ScriptDeleted, &location);
    } else {
        hub->Notify(NotifyCode::PrototypeApplied, AppliedPrototype { former.object, id, former.id });
    }
    hub->Notify(NotifyCode::Changed);
}

// The one way by which events and functions come, go and change.
std::optional<ScriptId> Put(
    ServiceRegistry& services, State const& former, std::optional<ScriptDefinition> const& definition)
{
    auto& runtime = RuntimeOf(services);
    auto id = noScript;
    if (definition) {
        id = StoreDefinition(runtime, former.object, former.id, *definition);
        if (id == noScript)
            return {};
    } else if (!RemoveDefinition(runtime, former.object, former.id)) {
        return {};
    }
    Tell(services, former, id);
    return id;
}

// None for an event without text, so that a missing body differs from an empty one.
std::optional<std::string_view> BodyOf(ScriptDefinition const& definition)
{
    return definition.text ? std::optional(SplitScript(*definition.text).body) : std::nullopt;
}

// A step that has changed nothing but the prototype leaves the text as it is by now: another step, or an
// editor in which it waited, can have brought a newer one.
void KeepText(Runtime& runtime, State const& present, State& wanted)
{
    // Goes on where both sides have the same body, or neither has text. A step that changed the
    // body, or made or removed the script, puts back the text that it recorded.
    if (!present.definition || !wanted.definition
        || BodyOf(*present.definition) != BodyOf(*wanted.definition))
        return;
    // The recorded state may be older than the class. If the text there is still the recorded one,
    // the wanted state stands as it is.
    auto const known = ReadDefinition(runtime, present.object, present.id);
    if (!known || known->text == present.definition->text)
        return;
    wanted.definition->text = known->text;
    auto const prototype = wanted.definition->prototype;
    auto const headerOf = [&](ScriptPrototype const& each) {
        return WriteScriptHeader(runtime, wanted.object, known->form, each);
    };
    if (headerOf(known->prototype) != headerOf(prototype))
        wanted.definition = WithPrototype(runtime, wanted.object, *std::move(wanted.definition), prototype);
}

bool Exchange(ServiceRegistry& services, State& known, State wanted)
{
    // Both states are redirected before the class is read or written. `known` is a reference, so
    // the caller's state keeps the result, and the text read below too, while `wanted` is a copy.
    known.object = wanted.object = InPaintedEntry(services, wanted.object);
    if (!wanted.definition) // the script goes, and is to come back with the text that it has now
        known.definition = ReadDefinition(RuntimeOf(services), known.object, known.id);
    auto const present = known;
    KeepText(RuntimeOf(services), present, wanted);
    if (!Put(services, present, wanted.definition))
        return false;
    if (wanted.definition)
        Open(services, wanted);
    return true;
}

// Serves a new script (`former` is noScript), a changed one and a removed one (`definition` is
// none). The result is none when Put refuses, and holds noScript after a removal.
std::optional<ScriptId> Change(ServiceRegistry& services, ClassRef object, ScriptId former,
    std::optional<ScriptDefinition> const& definition)
{
    auto& runtime = RuntimeOf(services);
    State before { object, former,
        former == noScript ? std::nullopt : ReadDefinition(runtime, object, former) };
    auto const id = Put(services, before, definition);
    if (!id)
        return {};
    State after { object, *id, *id == noScript ? std::nullopt : ReadDefinition(runtime, object, *id) };
    if (auto* const undo = services.GetService<UndoManager>())
        undo->Add(std::make_shared<ValueChangeUnit<State>>(services, std::move(before), std::move(after)));
    return id;
}

// Compiles a script that has the new header and an empty body, so that a mistake found is one of
// the declaration. cmpEndCompile follows whatever the result is.
bool IsRight(ServiceRegistry& services, ClassRef object, ScriptForm form, ScriptPrototype const& prototype)
{
    auto& environment = *services.GetService<Environment>();
    auto const declaration = WithPrototype(environment.runtime, object, { form, {}, "" }, prototype);
    bool const isRight = cmpCompileScript(environment.compiler, object, *declaration.text);
    cmpEndCompile(environment.compiler);
    return isRight;
}

// What tells one declaration from another, the most telling first.
TextId DescribeArguments(std::vector<Argument> const& before, std::vector<Argument> const& after)
{
    if (after.size() < before.size())
        return TextId::DeleteArgumentStep;
    if (after.size() > before.size())
        return std::equal(before.begin(), before.end(), after.begin()) ? TextId::AddArgumentStep
                                                                       : TextId::InsertArgumentStep;
    // Compares one field of both lists, place by place; they have the same length by now. The name
    // is left for last without a test, so two equal prototypes end there too.
    auto const differs = [&](auto field) { return !std::ranges::equal(before, after, {}, field, field); };
    return differs(&Argument::passing) ? TextId::PassingChangeStep
        : differs(&Argument::type)     ? TextId::ArgumentTypeChangeStep
                                       : TextId::ArgumentNameChangeStep;
}

TextId DescribePrototypes(ScriptPrototype const& before, ScriptPrototype const& after)
{
    return before.eventId != after.eventId      ? TextId::EventIdChangeStep
        : before.name != after.name             ? TextId::ScriptNameChangeStep
        : before.returnType != after.returnType ? TextId::ReturnTypeChangeStep
        : before.access != after.access         ? TextId::AccessChangeStep
        : before.external != after.external     ? TextId::ExternalChangeStep
        : before.throws != after.throws         ? TextId::ExceptionChangeStep
                                                : DescribeArguments(before.arguments, after.arguments);
}

std::string DescribeChange(State const& before, State const& after)
{
    bool const isEvent = (after.definition ? after : before).definition->form == ScriptForm::event;
    if (!before.definition)
        return LoadString(isEvent ? TextId::EventCreateStep : TextId::FunctionCreateStep);
    if (!after.definition)
        return LoadString(isEvent ? TextId::EventDeleteStep : TextId::FunctionDeleteStep);
    return FormatText(
        LoadString(DescribePrototypes(before.definition->prototype, after.definition->prototype)),
        LoadString(isEvent ? TextId::EventWord : TextId::FunctionWord));
}

}

ScriptId DeclareScript(ServiceRegistry& services, ClassRef object, ScriptId former, ScriptForm form,
    ScriptPrototype const& prototype)
{
    auto& runtime = RuntimeOf(services);
    auto definition = former == noScript ? std::nullopt : ReadDefinition(runtime, object, former);
    // An orphan can be read as inherited. Marked as declared here, it passes the test below, and
    // StoreEvent then writes it as an event of this class.
    if (definition && vmIsOrphan(runtime, object, former))
        definition->isDeclared = true;
    if ((former != noScript && (!definition || !definition->isDeclared))
        || !IsRight(services, object, form, prototype))
        return noScript;
    return Change(services, object, former,
        WithPrototype(runtime, object, definition.value_or(ScriptDefinition { form }), prototype))
        .value_or(noScript);
}

ScriptId AddScript(ServiceRegistry& services, ClassRef object, ScriptDefinition const& definition)
{
    auto& runtime = RuntimeOf(services);
    auto added = definition;
    // Without an order, StoreDefinition sets none, and the copy does not claim the place that the
    // original had.
    added.order.reset();
    bool const isEvent = definition.form == ScriptForm::event;
    // Just events are looked up by name. A function goes on as a new script, and StoreDefinition
    // refuses it if there is one of its kind.
    auto const known = isEvent ? FindEvent(runtime, object, definition.prototype.name) : noScript;
    if (known == noScript) {
        added.isDeclared = true;
        return Change(services, object, noScript, added).value_or(noScript);
    }
    // The copy brings no text, or there is one already that it would replace.
    if (!definition.text || vmScriptExists(runtime, object, known))
        return noScript;
    // It is there, but empty. A declaration of its own stays as it is.
    auto const former = ReadDefinition(runtime, object, known);
    // The event keeps its own prototype and takes over the text alone, so the frame of that text
    // is written for the prototype known here.
    auto filled
        = WithPrototype(runtime, object, { .text = definition.text, .isDeclared = former.has_value() },
            vmGetScriptPrototype(runtime, object, known));
    if (former)
        filled.order = former->order;
    // `former` is none when the event is inherited and has no text here. The text then takes the
    // place of nothing, and noScript says so.
    return Change(services, object, former ? known : noScript, filled).value_or(noScript);
}

bool SetEventText(
    ServiceRegistry& services, ClassRef object, std::string_view event, std::optional<std::string> text)
{
    auto& runtime = RuntimeOf(services);
    auto const known = FindEvent(runtime, object, event);
    if (known == noScript)
        return false;
    auto const former = ReadDefinition(runtime, object, known);
    // The event is known but has neither declaration nor text in this class: there is nothing to
    // take away, and no step is added.
    if (!former && !text)
        return true;
    std::optional<ScriptDefinition> wanted;
    // For an inherited event the name is enough: with isDeclared false, StoreEvent finds the event
    // by it and sets the source.
    if (text)
        wanted = { .prototype = { .name = vmGetScriptName(runtime, object, known) },
            .text = std::move(text),
            .isDeclared = false };
    return Change(services, object, former ? known : noScript, wanted).has_value();
}

bool DeleteScript(ServiceRegistry& services, ClassRef object, ScriptId id)
{
    // ReadDefinition gives none for an event that is merely inherited, so nothing is removed and
    // no step is added.
    return ReadDefinition(RuntimeOf(services), object, id) && Change(services, object, id, {});
}
