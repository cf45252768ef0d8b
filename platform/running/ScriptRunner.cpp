/*
 * Runs the scripts of a window and its menus by walking trees of statements. Trigger finds the
 * script of an event, and Prepare reads it once for each object and keeps it; while reading, Scope
 * looks up names and has the scripts that are called prepared, too. Running then goes back and
 * forth between Run, Evaluate and Call, and the outermost Run resets the limits. A stop sets a
 * flag that each level checks on its way out. As names are looked up during reading and the result
 * is kept, a menu must be added before scripts that name its objects are read.
 */
#include "platform/running/ScriptRunner.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/running/ScriptCalls.h"
#include "platform/running/ScriptTypes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/source/ScriptParts.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <set>

namespace {

// Without loops, only calls can go on for ever.
constexpr int mostNested = 50, mostCalls = 10000;
// That is 67,108,864. A text is counted again whenever it is converted, so this limits the work
// done, not the memory held at one time.
constexpr std::size_t mostCopied = 64 << 20; // bytes of all texts that one event works with

ClassRef ClassOf(AttributeBlock const& object)
{
    return object.classInfo ? vmGetInstanceClass(*object.classInfo) : ClassRef();
}

// The defaults of a type serve as the object where the window has none of its own, as for the
// transaction and the global functions.
AttributeBlock const& ObjectOf(TypeCode type) { return KindOf(type).defaults; }

// The signs are tested one by one: for 3 and 5, "<>" holds because of its "<", and "<=" likewise,
// but "=" does not.
bool IsTrue(std::string_view signs, std::strong_ordering order)
{
    return (signs.find('<') != signs.npos && order < 0) || (signs.find('>') != signs.npos && order > 0)
        || (signs.find('=') != signs.npos && order == 0);
}

}

// What names mean in one script.
class ScriptRunner::Scope final : public ScriptScope {
public:
    Scope(ScriptRunner& one, AttributeBlock const& script, ClassRef textClass)
        : runner(one)
        , object(script)
        , cls(textClass)
    {
    }

    AttributeBlock const* FindObject(std::string_view name) override
    {
        if (SameName(name, "this"))
            return &object;
        if (SameName(name, "parent"))
            return runner.Around(object);
        if (SameName(name, "parentwindow"))
            return &runner.window;
        if (SameName(name, "sqlca"))
            return &ObjectOf(SystemType::Transaction);
        auto const isNamed = [&](AttributeBlock const& each) { return SameName(each.name, name); };
        AttributeBlock const* found = nullptr;
        bool const isVariable = FindOutwards([&](AttributeBlock const& around, ClassRef scope) {
            auto const child = std::ranges::find_if(around.children, isNamed);
            found = child == around.children.end() ? nullptr : &*child;
            return found || runner.names.FindMember(scope, name);
        });
        // A hit without an object means that a variable of this name lies nearer. Null is returned
        // then, so that a window or menu of the same name does not take its place.
        if (isVariable)
            return found;
        auto const root
            = std::ranges::find_if(runner.roots, [&](auto const* each) { return isNamed(*each); });
        return root == runner.roots.end() ? nullptr : *root;
    }

    bool HasFunction(AttributeBlock const* of, std::string_view name) override
    {
        return OwnerOf(of, name) || (!of && HasSystemFunction(SystemType::GlobalFunctions, name));
    }

    bool FindFunction(ScriptExpression& call, std::string_view name, std::string& reason) override
    {
        auto const* const owner = OwnerOf(call.object, name);
        call.object = owner ? owner : &ObjectOf(SystemType::GlobalFunctions);
        // The developer's functions are asked first, so they hide functions of the system with the
        // same name, even if none of them fits the call.
        auto const own = FindOwnFunctions(runner.runtime, ClassOf(*call.object), name);
        if (own.empty())
            return FindSystemFunction(call, name, reason);
        auto const* const chosen = ChooseFunction(own, call, name, reason);
        if (!chosen)
            return false;
        // This reads the called script at once, so a refusal spreads to its callers. In a circle
        // of calls it may return a script that is still being read and has no refusal yet; Call
        // therefore checks again.
        call.script = runner.Prepare(*call.object, chosen->cls, chosen->id);
        reason = FormatText("This script calls %s, which the preview does not run.", name);
        return call.script && !call.script->refusal;
    }

    std::optional<RunnableScript const*> FindAncestorsEvent(std::string_view name) override
    {
        // The search starts above the class that has the text, not above the object's class. If
        // the object is of class C and the text is in its ancestor B, starting above C would find
        // the same script again.
        return runner.FindEvent(object, vmGetAncestorClass(runner.runtime, cls), name);
    }

private:
    // From the script's object to the one whose entry has the text: of those around that, it knows nothing.
    bool FindOutwards(auto const& isFound) const
    {
        // Object and class move outwards in step. The class is the one around the text, which can
        // be an ancestor of the class of the object reached.
        auto const* around = &object;
        for (auto scope = cls; around && scope.isDeveloper();
             scope = vmGetEnclosingClass(runner.runtime, scope)) {
            if (isFound(*around, scope))
                return true;
            around = runner.Around(*around);
        }
        return false;
    }

    // Null: only the system can have such a function.
    AttributeBlock const* OwnerOf(AttributeBlock const* of, std::string_view name) const
    {
        auto const hasIt = [&](AttributeBlock const& each) {
            return !FindOwnFunctions(runner.runtime, ClassOf(each), name).empty()
                || HasSystemFunction(each.typeCode, name);
        };
        if (of)
            return hasIt(*of) ? of : nullptr;
        FindOutwards([&](AttributeBlock const& around, ClassRef) {
            // Each miss sets this back to null, so null is also what remains when no object around
            // has the function.
            of = hasIt(around) ? &around : nullptr;
            return of;
        });
        return of;
    }

    ScriptRunner& runner;
    AttributeBlock const& object;
    ClassRef const cls;
};

ScriptRunner::ScriptRunner(
    Runtime& classes, AttributeBlock const& running, Connection* database, std::function<bool()> askToStore)
    : runtime(classes)
    , window(running)
    , connection(database)
    , mayStore([this, ask = std::move(askToStore)] {
        // Once refused, the question is not asked again until the next outermost script resets the
        // flag. Without a question, storing is allowed. The function holds this, so a copy of the
        // runner would still use the flag of the first one.
        isRefusedToStore = isRefusedToStore || (ask && !ask());
        return !isRefusedToStore;
    })
    , names(runtime, {})
{
    roots.push_back(&window);
    Collect(window);
}

void ScriptRunner::AddMenu(AttributeBlock const& menu)
{
    roots.push_back(&menu);
    Collect(menu);
}

AttributeBlock const* ScriptRunner::Around(AttributeBlock const& object) const
{
    auto const parent = parents.find(&object);
    return parent == parents.end() ? nullptr : parent->second;
}

void ScriptRunner::Collect(AttributeBlock const& container)
{
    for (auto const& child : container.children) {
        // Addresses are the keys, so children must not move afterwards. The container itself gets
        // no entry here, which is why Around gives null for a window or menu.
        parents[&child] = &container;
        Collect(child);
    }
}

// Scripts

std::optional<RunnableScript const*> ScriptRunner::FindEvent(
    AttributeBlock const& object, ClassRef first, std::string_view name)
{
    auto const known = vmGetEventList(runtime, first);
    auto const event
        = std::ranges::find_if(known, [&](auto const& each) { return SameName(each.name, name); });
    if (event == known.end())
        return {};
    // The nearest class with a text wins. The id found in the event list is used unchanged for all
    // ancestors.
    for (auto cls = first; cls.isDeveloper(); cls = vmGetAncestorClass(runtime, cls))
        if (vmScriptExists(runtime, cls, event->id))
            return Prepare(object, cls, event->id);
    return nullptr;
}

RunnableScript const* ScriptRunner::Prepare(AttributeBlock const& object, ClassRef cls, ScriptId id)
{
    // The object is part of the key because the same text can mean other objects and functions
    // elsewhere.
    Source const source { &object, cls.entry.number, cls.cls, id };
    if (auto const known = scripts.find(source); known != scripts.end())
        return &known->second; // perhaps it is just being read, and calls itself
    // Nothing is stored for a script that is nested too deeply, so it can still be read later from
    // a place less deep.
    if (reading >= mostNested)
        return nullptr;
    // The entry must exist before the text is read, or a script that calls itself would be read
    // again and again. References into a map stay valid while further scripts are added.
    auto& script = scripts[source];
    for (auto const& argument : vmGetScriptPrototype(runtime, cls, id).arguments) {
        auto const type = FindSystemType(argument.type);
        // Names the first thing about the argument that the preview cannot handle. An empty word
        // stands for a plain value passed by value.
        auto const word = argument.passing == Passing::reference ? "ref"
            : argument.passing == Passing::variableList          ? "..."
            : !argument.bounds.empty()                           ? argument.bounds
            : KindOfType(type) == ValueKind::none                ? argument.type
                                                                 : std::string();
        if (!word.empty() && !script.refusal)
            script.refusal.reset(new RunnableScript::Refusal { 0, UnknownWord(word) });
        script.arguments.push_back(LowerName(argument.name));
        script.variables[script.arguments.back()] = type;
    }
    // The reader gets the whole text and the limits of the body, so places count from the start of
    // the text, header included.
    auto const text = vmGetScriptText(runtime, cls, id).value_or("");
    auto const parts = SplitScript(text);
    auto const begin = parts.header.size();
    ++reading;
    Scope scope(*this, object, cls);
    if (!script.refusal)
        ReadRunnableScript(script, text, begin, begin + parts.body.size(), scope);
    --reading;
    if (script.refusal)
        Tell(source, script.refusal->place, script.refusal->reason);
    return &script;
}

void ScriptRunner::TellOthers(
    std::function<bool(AttributeBlock const&, std::string_view event)> const& isTriggered)
{
    std::set<std::tuple<std::uint16_t, std::uint16_t, ScriptId>> seen; // an object can lie there twice
    // The entry in seen is made last, after all other conditions. Otherwise an object whose event
    // is triggered would hide the remark for another object that shares the script but is not
    // triggered.
    std::function<void(AttributeBlock const&)> const tell = [&](AttributeBlock const& object) {
        for (auto cls = ClassOf(object); cls.isDeveloper(); cls = vmGetAncestorClass(runtime, cls))
            for (auto const id : vmGetOwnScripts(runtime, cls))
                if (id > destroyEvent && !vmIsFunction(runtime, cls, id) && vmScriptExists(runtime, cls, id)
                    && !isTriggered(object, vmGetScriptName(runtime, cls, id))
                    && seen.emplace(cls.entry.number, cls.cls, id).second)
                    messages.push_back(Describe({ &object, cls.entry.number, cls.cls, id }, 0,
                        "The preview does not trigger this event.", MessageKind::information));
        std::ranges::for_each(object.children, tell);
    };
    for (auto const* const root : roots)
        tell(*root);
}

CompilerMessage ScriptRunner::Describe(
    Source const& source, std::size_t place, std::string text, MessageKind kind) const
{
    auto const& [object, entry, number, id] = source;
    ClassRef const cls { { entry }, number };
    auto const script = vmGetScriptText(runtime, cls, id).value_or("");
    auto const begin = SplitScript(script).header.size();
    auto const before = std::string_view(script).substr(0, place).substr(std::min(begin, place));
    ClassRef const own = ClassOf(*object);
    bool const isInWindow = own.entry == ClassOf(window).entry; // then it may have inherited the script
    bool const isFunction = vmIsFunction(runtime, cls, id);
    CompilerMessage message { kind, vmGetClassName(runtime, isInWindow ? own : cls),
        vmGetScriptName(runtime, cls, id), static_cast<int>(std::ranges::count(before, '\n')) + 1,
        std::move(text), isFunction ? CheckedText::function : CheckedText::event,
        isFunction ? libFormatPrototype(vmGetScriptPrototype(runtime, cls, id)) : "" };
    if (!isInWindow) {
        message.entry = vmGetEntryFile(runtime, cls.entry);
        message.library = vmGetClassLibrary(runtime, cls.entry);
        return message;
    }
    // The level is the number of steps from the object's class up to the one with the text: 0 for
    // its own script, 1 for one of its direct ancestor.
    for (auto above = own; above != cls && above.isDeveloper(); above = vmGetAncestorClass(runtime, above))
        ++message.level;
    return message;
}

void ScriptRunner::Tell(Source const& source, std::size_t place, std::string text)
{
    news.push_back(Describe(source, place, std::move(text), MessageKind::warning));
    if (std::ranges::find(messages, news.back()) == messages.end())
        messages.push_back(news.back());
}

// Running them

std::optional<ScriptEvent> ScriptRunner::Trigger(
    AttributeBlock const& object, std::string_view name, std::vector<Value> arguments)
{
    // An event triggered while a script runs adds to the news of the outer one instead of clearing
    // it.
    if (depth == 0)
        news.clear();
    // Null is kept as well, so an object without such a script is searched just once for each
    // spelling of the name.
    auto const [known, isNew] = events.try_emplace({ &object, std::string(name) });
    if (isNew)
        known->second = FindEvent(object, ClassOf(object), name).value_or(nullptr);
    auto const* const script = known->second;
    if (!script || script->refusal)
        return {};
    // Missing arguments become default values and surplus ones are dropped. Run relies on this,
    // since it takes the name of each argument by its position.
    arguments.resize(script->arguments.size());
    ScriptEvent event { object };
    // The event lives in this call. The pointer must be put back afterwards, so that an outer
    // script goes on with its own event.
    auto* const waiting = std::exchange(triggered, &event);
    Run(*script, std::move(arguments));
    triggered = waiting;
    return event;
}

void ScriptRunner::Run(RunnableScript const& script, std::vector<Value> arguments)
{
    if (depth == 0) {
        calls = 0;
        copied = 0;
        isRefusedToStore = false;
    }
    auto const* const waiting = std::exchange(running, &script);
    // Fifty scripts may be nested, and the fifty-first is stopped. Stop finds the script to blame
    // through running, which must be set by now.
    if (depth >= mostNested || ++calls > mostCalls)
        Stop(0, "This script calls itself without end, and was stopped.");
    Variables variables;
    for (auto const& [name, type] : script.variables)
        variables[name] = FirstValue(type);
    for (std::size_t i = 0; i < arguments.size(); ++i)
        variables[script.arguments[i]] = std::move(arguments[i]);
    ++depth;
    if (!isStopped)
        Run(script.statements, variables);
    // The flag stays set while callers remain, so that they end as well. A stop at depth 3 is kept
    // at 2 and 1, and cleared at 0.
    isStopped = --depth > 0 && isStopped;
    running = waiting;
}

void ScriptRunner::Stop(std::size_t place, std::string reason)
{
    // The first reason counts; what fails on the way out is not told of.
    if (std::exchange(isStopped, true))
        return;
    for (auto const& [source, each] : scripts)
        if (&each == running)
            Tell(source, place, std::move(reason));
}

void ScriptRunner::Run(std::vector<ScriptStatement> const& statements, Variables& variables)
{
    for (auto const& statement : statements) {
        auto const type = statement.kind == ScriptStatement::Kind::assignment
            ? running->variables.at(statement.variable)
            : statement.value.type;
        // A value that stands alone is not used any further, so it needs no conversion. An
        // assignment converts to the type of its variable.
        auto value = statement.kind == ScriptStatement::Kind::value
            ? Evaluate(statement.value, variables)
            : EvaluateAs(type, statement.value, variables);
        if (isStopped)
            return;
        if (statement.kind == ScriptStatement::Kind::choice)
            Run(value.Integer() ? statement.statements : statement.otherwise, variables);
        else if (statement.kind == ScriptStatement::Kind::assignment)
            variables[statement.variable] = std::move(value);
    }
}

Value ScriptRunner::Evaluate(ScriptExpression const& expression, Variables& variables)
{
    auto const& parts = expression.parts;
    auto const part
        = [&](std::size_t i) { return EvaluateAs(WidestType(parts[i].type), parts[i], variables); };
    switch (expression.kind) {
    case ScriptExpression::Kind::variable:
        return variables[expression.name];
    case ScriptExpression::Kind::call:
        return Call(expression, variables);
    case ScriptExpression::Kind::comparison: {
        // If either side is missing, so is the result: it is neither true nor false.
        auto const first = part(0), second = part(1);
        if (first.IsMissing() || second.IsMissing())
            return {};
        return std::int64_t { IsTrue(expression.name, Compare(first, second, KindOfType(parts[0].type))) };
    }
    case ScriptExpression::Kind::sum: {
        // Works from left to right. The sign at position i belongs to part i, so with three parts
        // name[1] and name[2] are used, and name[0] is not.
        auto sum = part(0);
        for (std::size_t i = 1; i < parts.size() && !isStopped; ++i)
            sum = Add(sum, part(i), expression.name[i]);
        return sum;
    }
    default:
        return expression.constant;
    }
}

// Numbers can be too large, and a column can hold something else than a function promises.
Value ScriptRunner::EvaluateAs(TypeCode type, ScriptExpression const& expression, Variables& variables)
{
    auto value = Evaluate(expression, variables);
    if (isStopped)
        return {};
    auto converted = Convert(std::move(value), type);
    if (!converted)
        Stop(expression.place,
            FormatText(
                "This script was stopped: here a value is no %s, or too large.", SystemTypeName(type)));
    else if ((copied += converted->Text().size()) > mostCopied)
        Stop(expression.place, "This script was stopped: its texts are too long.");
    // A failed conversion has set the flag through Stop, so the empty result is not accessed here.
    return isStopped ? Value() : std::move(*converted);
}

Value ScriptRunner::Call(ScriptExpression const& call, Variables& variables)
{
    if (call.function) {
        std::vector<ScriptArgument> arguments;
        // System functions get their values unconverted. An object is passed by its address, which
        // is null for plain values.
        for (auto const& part : call.parts)
            arguments.push_back({ Evaluate(part, variables),
                part.kind == ScriptExpression::Kind::object ? part.object : nullptr });
        if (call.object->typeCode == SystemType::Gridsheet)
            triggered->Note(call.object->window, ScriptEvent::used);
        // Keeps a function from running, and perhaps storing rows, after one of its arguments or
        // an earlier branch was stopped.
        if (isStopped)
            return {};
        auto value = call.function->run({ *call.object, arguments, connection, mayStore, *triggered });
        // The fault is taken out of the event, so that it does not stop the next script that uses
        // the same event.
        if (!triggered->fault.empty())
            Stop(call.place,
                FormatText("This script was stopped: %s", std::exchange(triggered->fault, std::string())));
        return value;
    }
    // Say A calls B and B calls A: B was accepted while A was still being read. If A was refused
    // after that, B finds out here, before any argument is evaluated.
    if (call.script->refusal) // it was still being read when this script was
        Stop(call.place, "This script was stopped: it calls one that the preview does not run.");
    std::vector<Value> arguments;
    for (std::size_t i = 0; i < call.parts.size() && !isStopped; ++i)
        arguments.push_back(
            EvaluateAs(call.script->variables.at(call.script->arguments[i]), call.parts[i], variables));
    if (!isStopped)
        Run(*call.script, std::move(arguments));
    return {};
}
