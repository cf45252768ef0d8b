#include "platform/running/ScriptRunner.h"

#include "platform/CodePage.h"
#include "platform/catalogue/BuiltInFunctions.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/DeclarationReader.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/source/ScriptParts.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <cmath>

namespace {

// Without loops, only calls can go on for ever.
constexpr int mostNested = 50, mostCalls = 10000;
constexpr std::size_t mostWritten = 256 << 20; // bytes of all texts that one event puts together
constexpr char notTogether[] = "Here a text and a number meet: the preview stopped this script.";

ClassRef ClassOf(AttributeBlock const& object)
{
    return object.classInfo ? vmGetInstanceClass(*object.classInfo) : ClassRef();
}

AttributeBlock const& ObjectOf(TypeCode type) { return KindOf(type).defaults; }

ScriptFunction const* FindFunction(
    TypeCode type, std::string_view name, std::optional<std::size_t> arguments = {})
{
    auto const functions = KindOf(type).kind.functions;
    auto const found = std::ranges::find_if(functions, [&](ScriptFunction const& each) {
        return sameName(each.name, name)
            && (!arguments || each.arguments == ScriptFunction::anyNumber
                || each.arguments == static_cast<int>(*arguments));
    });
    return found == functions.end() ? nullptr : &*found;
}

std::partial_ordering Compare(Value const& a, Value const& b)
{
    if (a.IsMissing() || b.IsMissing())
        return std::partial_ordering::unordered;
    auto const *const day = std::get_if<DateTime>(&a), *const other = std::get_if<DateTime>(&b);
    if (day && other)
        return std::tie(day->date, day->time) <=> std::tie(other->date, other->time);
    if (std::holds_alternative<std::string>(a) && std::holds_alternative<std::string>(b))
        return a.Text() <=> b.Text();
    if (std::holds_alternative<std::int64_t>(a) && std::holds_alternative<std::int64_t>(b))
        return a.Integer() <=> b.Integer();
    // Beyond the digits that a number really has, 0.1 + 0.2 is not 0.3.
    double const first = a.Double(), second = b.Double();
    if (std::abs(first - second) <= 1e-15 * std::max(std::abs(first), std::abs(second)))
        return std::partial_ordering::equivalent;
    return first <=> second;
}

// A text is compared and joined with texts only.
bool GoTogether(Value const& a, Value const& b)
{
    return a.IsMissing() || b.IsMissing()
        || std::holds_alternative<std::string>(a) == std::holds_alternative<std::string>(b);
}

bool IsTrue(std::string_view signs, std::partial_ordering order)
{
    return (signs.find('<') != signs.npos && order < 0) || (signs.find('>') != signs.npos && order > 0)
        || (signs.find('=') != signs.npos && order == 0);
}

Value Add(Value const& a, Value const& b, char sign)
{
    auto const *const first = std::get_if<std::int64_t>(&a), *const second = std::get_if<std::int64_t>(&b);
    if (a.IsMissing() || b.IsMissing())
        return {};
    if (std::holds_alternative<std::string>(a) && sign == '+')
        return a.Text() + b.Text();
    std::int64_t sum = 0;
    if (first && second
        && !(sign == '+' ? __builtin_add_overflow(*first, *second, &sum)
                         : __builtin_sub_overflow(*first, *second, &sum)))
        return sum;
    return sign == '+' ? a.Double() + b.Double() : a.Double() - b.Double();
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
        if (sameName(name, "this"))
            return &object;
        if (sameName(name, "parent"))
            return runner.Around(&object);
        if (sameName(name, "parentwindow"))
            return &runner.window;
        if (sameName(name, "sqlca"))
            return &ObjectOf(SystemType::Transaction);
        // The nearest one counts: two user objects have controls of the same names.
        auto const isNamed = [&](AttributeBlock const& each) { return sameName(each.name, name); };
        for (auto const* around = &object; around; around = runner.Around(around)) {
            auto const found = std::ranges::find_if(around->children, isNamed);
            if (isNamed(*around) || found != around->children.end())
                return isNamed(*around) ? around : &*found;
        }
        auto const root
            = std::ranges::find_if(runner.roots, [&](auto const* each) { return isNamed(*each); });
        return root == runner.roots.end() ? nullptr : *root;
    }

    bool HasFunction(AttributeBlock const* of, std::string_view name) override
    {
        return OwnerOf(of, name)
            || ::FindFunction((of ? *of : ObjectOf(SystemType::GlobalFunctions)).typeCode, name);
    }

    bool FindFunction(ScriptExpression& call, std::string_view name) override
    {
        auto const* const around = OwnerOf(call.object, name);
        if (auto const own = around ? runner.FindFunction(*around, name, call.parts.size()) : OwnFunction();
            own.id != noScript) {
            call.script = runner.Prepare(*around, own.cls, own.id);
            if (call.script && call.script->refusal)
                reason = formatText("This script calls %s, which the preview does not run.", name);
            return call.script && !call.script->refusal;
        }
        auto const& owner = call.object ? *call.object : ObjectOf(SystemType::GlobalFunctions);
        call.object = &owner;
        call.function = ::FindFunction(owner.typeCode, name, call.parts.size());
        if (!call.function)
            reason = WhyNot(name, around, owner.typeCode);
        return call.function;
    }

    RunnableScript const* FindAncestorsEvent(std::string_view name) override
    {
        return runner.FindEvent(object, vmGetAncestorClass(runner.runtime, cls), name);
    }

    std::string reason; // why a function that is there was refused

private:
    AttributeBlock const* OwnerOf(AttributeBlock const* of, std::string_view name) const
    {
        if (of)
            return runner.FindFunction(*of, name).id != noScript ? of : nullptr;
        return runner.OwnerOf(object, name);
    }
    std::string WhyNot(std::string_view name, AttributeBlock const* root, TypeCode owner) const
    {
        if (auto const own = root ? runner.FindFunction(*root, name) : OwnFunction(); own.id != noScript)
            return Needs(name, vmGetScriptPrototype(runner.runtime, own.cls, own.id).arguments);
        auto const known = FunctionsOf(owner);
        auto const found
            = std::ranges::find_if(known, [&](auto const& each) { return sameName(each.name, name); });
        return found == known.end() || !::FindFunction(owner, name)
            ? std::string()
            : Needs(found->name, ReadArgumentList(found->arguments));
    }
    static std::string Needs(std::string_view name, std::vector<Argument> const& arguments)
    {
        if (arguments.empty())
            return formatText("%s needs no arguments.", name);
        return formatText("%s needs %i %s: %s.", name, arguments.size(),
            arguments.size() == 1 ? "argument" : "arguments", FormatArguments(arguments));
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
        isRefusedToStore = isRefusedToStore || (ask && !ask());
        return !isRefusedToStore;
    })
{
    roots.push_back(&window);
    Collect(window);
}

void ScriptRunner::AddMenu(AttributeBlock const& menu)
{
    roots.push_back(&menu);
    Collect(menu);
}

AttributeBlock const* ScriptRunner::Around(AttributeBlock const* object) const
{
    auto const parent = parents.find(object);
    return parent == parents.end() ? nullptr : parent->second;
}

AttributeBlock const* ScriptRunner::OwnerOf(AttributeBlock const& object, std::string_view function) const
{
    auto const* owner = &object;
    while (owner && FindFunction(*owner, function).id == noScript)
        owner = Around(owner);
    return owner;
}

void ScriptRunner::Collect(AttributeBlock const& container)
{
    for (auto const& child : container.children) {
        parents[&child] = &container;
        Collect(child);
    }
}

// Scripts

RunnableScript const* ScriptRunner::FindEvent(
    AttributeBlock const& object, ClassRef first, std::string_view name)
{
    auto const known = vmGetEventList(runtime, first);
    auto const event
        = std::ranges::find_if(known, [&](auto const& each) { return sameName(each.name, name); });
    if (event == known.end())
        return nullptr;
    for (auto cls = first; cls.isDeveloper(); cls = vmGetAncestorClass(runtime, cls))
        if (vmScriptExists(runtime, cls, event->id))
            return Prepare(object, cls, event->id);
    return nullptr;
}

ScriptRunner::OwnFunction ScriptRunner::FindFunction(
    AttributeBlock const& root, std::string_view name, std::optional<std::size_t> arguments) const
{
    for (auto cls = ClassOf(root); cls.isDeveloper(); cls = vmGetAncestorClass(runtime, cls))
        for (auto const id : vmGetOwnScripts(runtime, cls))
            if (vmIsFunction(runtime, cls, id) && vmScriptExists(runtime, cls, id)
                && sameName(vmGetScriptName(runtime, cls, id), name)
                && (!arguments || vmGetScriptPrototype(runtime, cls, id).arguments.size() == *arguments))
                return { cls, id };
    return {};
}

RunnableScript const* ScriptRunner::Prepare(AttributeBlock const& object, ClassRef cls, ScriptId id)
{
    Source const source { &object, cls.entry.number, cls.cls, id };
    if (auto const known = scripts.find(source); known != scripts.end())
        return &known->second; // perhaps it is just being read, and calls itself
    if (depth >= mostNested)
        return nullptr;
    auto& script = scripts[source];
    for (auto const& argument : vmGetScriptPrototype(runtime, cls, id).arguments) {
        script.arguments.push_back(lowerName(argument.name));
        if (auto const word = argument.passing == Passing::reference ? std::string("ref")
                : !argument.bounds.empty()                           ? argument.bounds
                : !IsRunnableType(argument.type)                     ? argument.type
                                                                     : std::string();
            !word.empty() && !script.refusal)
            script.refusal.reset(new RunnableScript::Refusal { 0, word });
    }
    auto const text = vmGetScriptText(runtime, cls, id).value_or("");
    auto const parts = SplitScript(text);
    auto const begin = parts.header.size();
    ++depth;
    Scope scope(*this, object, cls);
    ReadRunnableScript(script, text, begin, begin + parts.body.size(), scope);
    --depth;
    if (script.refusal)
        Tell(source, script.refusal->place,
            !scope.reason.empty() ? scope.reason
                : script.refusal->word.empty()
                ? "The preview does not run this script: here a line ends too early."
                : formatText(
                    "The preview does not run this script: it knows no \"%s\".", script.refusal->word));
    return &script;
}

void ScriptRunner::TellOthers(std::span<std::string_view const> triggeredEvents)
{
    auto const tell = [&](AttributeBlock const& object) {
        for (auto cls = ClassOf(object); cls.isDeveloper(); cls = vmGetAncestorClass(runtime, cls))
            for (auto const id : vmGetOwnScripts(runtime, cls))
                if (id > destroyEvent && !vmIsFunction(runtime, cls, id) && vmScriptExists(runtime, cls, id)
                    && std::ranges::none_of(triggeredEvents,
                        [&](auto name) { return sameName(name, vmGetScriptName(runtime, cls, id)); }))
                    Tell({ &object, cls.entry.number, cls.cls, id }, 0,
                        "The preview does not trigger this event.", MessageKind::information);
    };
    std::ranges::for_each(roots, [&](auto const* root) { tell(*root); });
    for (auto const& [object, parent] : parents)
        tell(*object);
}

void ScriptRunner::Tell(Source const& source, std::size_t place, std::string text, MessageKind kind)
{
    auto const& [object, entry, number, id] = source;
    ClassRef const cls { { entry }, number };
    auto const script = vmGetScriptText(runtime, cls, id).value_or("");
    auto const begin = SplitScript(script).header.size();
    auto const before = std::string_view(script).substr(0, place).substr(std::min(begin, place));
    CompilerMessage message { kind, vmGetClassName(runtime, cls), vmGetScriptName(runtime, cls, id),
        static_cast<int>(std::ranges::count(before, '\n')) + 1, std::move(text),
        vmIsFunction(runtime, cls, id) ? CheckedText::function : CheckedText::event };
    if (std::ranges::find(messages, message) == messages.end())
        messages.push_back(std::move(message));
}

// Running them

bool ScriptRunner::Trigger(AttributeBlock const& object, std::string_view name)
{
    auto const [known, isNew] = events.try_emplace({ &object, std::string(name) });
    if (isNew)
        known->second = FindEvent(object, ClassOf(object), name);
    if (!known->second || known->second->refusal)
        return false;
    Run(*known->second);
    return true;
}

Value ScriptRunner::Run(RunnableScript const& script, std::vector<Value> arguments)
{
    if (depth == 0) {
        calls = 0;
        written = 0;
        isRefusedToStore = false;
    }
    auto const* const waiting = std::exchange(running, &script);
    if (depth >= mostNested || ++calls > mostCalls)
        Stop(0, "This script calls itself without end, and was stopped.");
    Variables variables = script.variables;
    for (std::size_t i = 0; i < arguments.size(); ++i)
        variables[script.arguments[i]] = std::move(arguments[i]);
    ++depth;
    if (!isStopped)
        Run(script.statements, variables);
    isStopped = --depth > 0 && isStopped;
    running = waiting;
    return {};
}

void ScriptRunner::Stop(std::size_t place, std::string reason)
{
    isStopped = true;
    for (auto const& [source, each] : scripts)
        if (&each == running)
            Tell(source, place, std::move(reason));
}

void ScriptRunner::Run(std::vector<ScriptStatement> const& statements, Variables& variables)
{
    for (auto const& statement : statements) {
        auto value = Evaluate(statement.value, variables);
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
    switch (expression.kind) {
    case ScriptExpression::Kind::variable:
        return variables[expression.name];
    case ScriptExpression::Kind::call:
        return Call(expression, variables);
    case ScriptExpression::Kind::comparison: {
        auto const first = Evaluate(parts[0], variables), second = Evaluate(parts[1], variables);
        if (!GoTogether(first, second))
            Stop(expression.place, notTogether);
        return std::int64_t { IsTrue(expression.name, Compare(first, second)) };
    }
    case ScriptExpression::Kind::sum: {
        auto sum = Evaluate(parts[0], variables);
        for (std::size_t i = 1; i < parts.size() && !isStopped; ++i) {
            auto const next = Evaluate(parts[i], variables);
            if (!GoTogether(sum, next) || (expression.name[i] == '-' && !next.Text().empty()))
                Stop(expression.place, notTogether);
            sum = Add(sum, next, expression.name[i]);
            if (auto const* const text = std::get_if<std::string>(&sum))
                isStopped |= (written += text->size()) > mostWritten;
        }
        return sum;
    }
    default:
        return expression.constant;
    }
}

Value ScriptRunner::Call(ScriptExpression const& call, Variables& variables)
{
    std::vector<ScriptArgument> arguments;
    for (auto const& part : call.parts)
        arguments.push_back({ Evaluate(part, variables),
            part.kind == ScriptExpression::Kind::object ? part.object : nullptr });
    if (isStopped)
        return {};
    if (call.function)
        return call.function->run({ *call.object, arguments, connection, mayStore });
    std::vector<Value> values;
    for (auto& argument : arguments)
        values.push_back(std::move(argument.value));
    return Run(*call.script, std::move(values));
}
