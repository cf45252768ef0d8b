#pragma once

#include "platform/compiler/CompilerMessage.h"
#include "platform/compiler/KnownNames.h"
#include "platform/running/RunnableScript.h"
#include "platform/runtime/Runtime.h"

#include <map>
#include <tuple>

// Runs the scripts of a window: calls, local variables and "if", which is what forms are made of. Any other
// script is refused before its first statement.
class ScriptRunner {
public:
    // The window's block stays where it is, and so does all that lies in it. There may be no connection. A
    // script that may not store rows does not ask again.
    ScriptRunner(
        Runtime&, AttributeBlock const& window, Connection*, std::function<bool()> askToStore = nullptr);

    // Its items run scripts, too. It stays where it is.
    void AddMenu(AttributeBlock const& menu);

    // None: there is no such script, or it is refused.
    std::optional<ScriptEvent> Trigger(
        AttributeBlock const& object, std::string_view event, std::vector<Value> arguments = {});

    // What was refused or stopped, and why.
    std::vector<CompilerMessage> const& Messages() const { return messages; }
    // The same of the last event that was triggered. What was refused is told of only once for each object.
    std::vector<CompilerMessage> const& News() const { return news; }

    // Adds a remark for each script that nothing triggers here.
    void TellOthers(std::function<bool(AttributeBlock const&, std::string_view event)> const& isTriggered);

private:
    // The object for which a script runs, the class that has its text, and its id there.
    using Source = std::tuple<AttributeBlock const*, std::uint16_t, std::uint16_t, ScriptId>;
    using Variables = std::map<std::string, Value>;
    class Scope;

    void Collect(AttributeBlock const& container);
    AttributeBlock const* Around(AttributeBlock const& object) const; // null: nothing is
    // None: there is no such event. Null: it has no script.
    std::optional<RunnableScript const*> FindEvent(
        AttributeBlock const& object, ClassRef first, std::string_view name);
    RunnableScript const* Prepare(AttributeBlock const& object, ClassRef, ScriptId);
    CompilerMessage Describe(Source const&, std::size_t place, std::string text, MessageKind) const;
    void Tell(Source const&, std::size_t place, std::string text);

    void Run(RunnableScript const&, std::vector<Value> arguments);
    void Run(std::vector<ScriptStatement> const&, Variables&);
    Value Evaluate(ScriptExpression const&, Variables&);
    Value EvaluateAs(TypeCode, ScriptExpression const&, Variables&);
    Value Call(ScriptExpression const&, Variables&);
    void Stop(std::size_t place, std::string reason); // the running script, and all that wait for it

    Runtime& runtime;
    AttributeBlock const& window;
    Connection* const connection;
    std::function<bool()> const mayStore;
    std::map<AttributeBlock const*, AttributeBlock const*> parents;
    std::vector<AttributeBlock const*> roots; // the window and its menu
    KnownNames names;
    std::map<std::pair<AttributeBlock const*, std::string>, RunnableScript const*> events;
    std::map<Source, RunnableScript> scripts;
    std::vector<CompilerMessage> messages, news;

    int reading = 0; // scripts that wait for those they call to be read
    RunnableScript const* running = nullptr;
    int depth = 0; // of scripts that wait for others
    int calls = 0; // since the first of them began
    std::size_t copied = 0; // bytes of texts
    bool isStopped = false, isRefusedToStore = false; // until that one has ended
    ScriptEvent* triggered = nullptr; // for which the running script runs
};
