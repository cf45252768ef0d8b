/*
 * Carries out changes to the events and functions of a class and records them as steps of undo.
 * DeclareScript, AddScript and DeleteScript go through Change, which reads the definition, has Put
 * store or remove it, reads it again and hands both states to the undo manager. Undo and Redo go
 * through Exchange to the same Put, but add no step. Put ends in Tell, which makes the symbol
 * server forget its routines and then sends the notices.
 */
#include "symbols/ScriptChangeUnit.h"

#include "platform/development/Environment.h"
#include "platform/development/LayoutManager.h"
#include "platform/development/NotificationHub.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Formats.h"
#include "resources/TextIds.h"
#include "symbols/SymbolAttributeServer.h"

#include <algorithm>

namespace {

using State = ScriptChangeUnit::State;

Runtime& RuntimeOf(ServiceRegistry& services) { return services.GetService<Environment>()->runtime; }

ScriptLocation LocationOf(ClassRef object, ScriptId id, ScriptForm form)
{
    return { .object = object,
        .script = id,
        .kind = form == ScriptForm::event ? CodeKind::event : CodeKind::function,
        .viewCode = "WSS" };
}

// The state must have a definition, since its form is read without a check; Exchange tests for one
// before it calls this.
void Open(ServiceRegistry& services, ClassRef object, State const& state)
{
    if (auto* const panes = services.GetService<LayoutManager>())
        panes->ShowView("WSS");
    auto location = LocationOf(object, state.id, state.definition->form);
    if (auto* const hub = services.GetService<NotificationHub>())
        hub->Notify(NotifyCode::OpenScript, &location);
}

// `id` is where the script is now, and noScript means that it was removed. The former definition
// then gives the form for the notice, so it must be there. For a new script it is the former id
// that is noScript.
void Tell(ServiceRegistry& services, ClassRef object, State const& former, ScriptId id)
{
    // Goes before the notices, so that whoever answers one by asking for the routines does not get
    // the old ones.
    if (auto* const server = services.GetService<SymbolAttributeServer>())
        server->ForgetRoutines();
    auto* const hub = services.GetService<NotificationHub>();
    if (!hub)
        return;
    if (id == noScript) {
        auto location = LocationOf(object, former.id, former.definition->form);
        hub->Notify(NotifyCode::ScriptDeleted, &location);
    } else {
        hub->Notify(NotifyCode::PrototypeApplied, AppliedPrototype { object, id, former.id });
    }
    hub->Notify(NotifyCode::Changed);
}

// The one way by which events and functions come, go and change.
std::optional<ScriptId> Put(ServiceRegistry& services, ClassRef object, State const& former,
    std::optional<ScriptDefinition> const& definition)
{
    auto& runtime = RuntimeOf(services);
    // Stays noScript when a script is removed, which is a success; a refused definition gives an
    // empty optional instead.
    auto id = noScript;
    if (definition) {
        id = StoreDefinition(runtime, object, former.id, *definition);
        if (id == noScript)
            return {};
    } else {
        RemoveDefinition(runtime, object, former.id);
    }
    Tell(services, object, former, id);
    return id;
}

// None when Put refuses; noScript inside the optional when the script was removed. That is why
// DeleteScript can test the optional itself, while DeclareScript and AddScript turn none into
// noScript.
std::optional<ScriptId> Change(ServiceRegistry& services, ClassRef object, ScriptId former,
    std::optional<ScriptDefinition> const& definition)
{
    auto& runtime = RuntimeOf(services);
    State before { former, former == noScript ? std::nullopt : ReadDefinition(runtime, object, former) };
    auto const id = Put(services, object, before, definition);
    if (!id)
        return {};
    // Read back instead of copied from `definition`, so that Redo has what the class holds now,
    // with the order of a new script.
    State after { *id, *id == noScript ? std::nullopt : ReadDefinition(runtime, object, *id) };
    if (auto* const undo = services.GetService<UndoManager>())
        undo->Add(std::make_shared<ScriptChangeUnit>(services, object, std::move(before), std::move(after)));
    return id;
}

bool IsRight(ServiceRegistry& services, ClassRef object, ScriptForm form, ScriptPrototype const& prototype)
{
    auto& environment = *services.GetService<Environment>();
    // The empty text matters: without one, WithPrototype would write none for an event, and there
    // would be nothing to compile.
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
    // The three-iterator form of std::equal stays in range, as `after` is the longer one. From (a,
    // b) to (a, b, c) is an added argument, to (c, a, b) an inserted one.
    if (after.size() > before.size())
        return std::equal(before.begin(), before.end(), after.begin()) ? TextId::AddArgumentStep
                                                                       : TextId::InsertArgumentStep;
    auto const differs = [&](auto field) { return !std::ranges::equal(before, after, {}, field, field); };
    return differs(&Argument::passing) ? TextId::PassingChangeStep
        : differs(&Argument::type)     ? TextId::ArgumentTypeChangeStep
                                       : TextId::ArgumentNameChangeStep;
}

TextId DescribeChange(ScriptPrototype const& before, ScriptPrototype const& after)
{
    return before.eventId != after.eventId      ? TextId::EventIdChangeStep
        : before.name != after.name             ? TextId::ScriptNameChangeStep
        : before.returnType != after.returnType ? TextId::ReturnTypeChangeStep
        : before.access != after.access         ? TextId::AccessChangeStep
        : before.external != after.external     ? TextId::ExternalChangeStep
        : before.throws != after.throws         ? TextId::ExceptionChangeStep
                                                : DescribeArguments(before.arguments, after.arguments);
}

}

ScriptId DeclareScript(ServiceRegistry& services, ClassRef object, ScriptId former, ScriptForm form,
    ScriptPrototype const& prototype)
{
    auto& runtime = RuntimeOf(services);
    auto definition = former == noScript ? std::nullopt : ReadDefinition(runtime, object, former);
    // A former script has to be a declaration of this class: the text of an event that an ancestor
    // declares cannot get another prototype here.
    if ((former != noScript && (!definition || !definition->isDeclared))
        || !IsRight(services, object, form, prototype))
        return noScript;
    return Change(services, object, former,
        WithPrototype(runtime, object, definition.value_or(ScriptDefinition { form }), prototype))
        .value_or(noScript);
}

ScriptId AddScript(ServiceRegistry& services, ClassRef object, ScriptDefinition const& definition)
{
    auto added = definition;
    added.order.reset();
    return Change(services, object, noScript, added).value_or(noScript);
}

bool DeleteScript(ServiceRegistry& services, ClassRef object, ScriptId id)
{
    return ReadDefinition(RuntimeOf(services), object, id) && Change(services, object, id, {});
}

ScriptChangeUnit::ScriptChangeUnit(ServiceRegistry& site, ClassRef changed, State former, State next)
    : services(site)
    , object(changed)
    , before(std::move(former))
    , after(std::move(next))
{
}

bool ScriptChangeUnit::Exchange(State const& present, State const& wanted)
{
    if (!Put(services, object, present, wanted.definition))
        return false;
    if (wanted.definition)
        Open(services, object, wanted);
    return true;
}

std::string ScriptChangeUnit::Description() const
{
    // One of the two states has to have a definition. The form comes from the later one, or from
    // the former when the script was deleted.
    bool const isEvent = (after.definition ? after : before).definition->form == ScriptForm::event;
    if (!before.definition)
        return LoadString(isEvent ? TextId::EventCreateStep : TextId::FunctionCreateStep);
    if (!after.definition)
        return LoadString(isEvent ? TextId::EventDeleteStep : TextId::FunctionDeleteStep);
    return formatText(LoadString(DescribeChange(before.definition->prototype, after.definition->prototype)),
        LoadString(isEvent ? TextId::EventWord : TextId::FunctionWord));
}
