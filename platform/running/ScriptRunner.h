#pragma once

#include "platform/compiler/CompilerMessage.h"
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

    // False: there is no such script, or it is refused.
    bool Trigger(AttributeBlock const& object, std::string_view event);

    // What was refused, and why.
    std::vector<CompilerMessage> const& Messages() const { return messages; }

    // The scripts of all other events, each with a remark: nothing triggers them here.
    void TellOthers(std::span<std::string_view const> triggeredEvents);

private:
    // The object for which a script runs, the class that has its text, and its id there.
    using Source = std::tuple<AttributeBlock const*, std::uint16_t, std::uint16_t, ScriptId>;
    using Variables = std::map<std::string, Value>;
    class Scope;

    void Collect(AttributeBlock const& container);
    RunnableScript const* FindEvent(AttributeBlock const& object, ClassRef first, std::string_view name);
    // The object itself or the nearest one around it that has such a function; null: none has.
    AttributeBlock const* OwnerOf(AttributeBlock const& object, std::string_view function) const;
    AttributeBlock const* Around(AttributeBlock const* object) const; // null: nothing is
    struct OwnFunction {
        ClassRef cls;
        ScriptId id = noScript; // none: there is no such function
    };
    OwnFunction FindFunction(
        AttributeBlock const& root, std::string_view name, std::optional<std::size_t> arguments = {}) const;
    RunnableScript const* Prepare(AttributeBlock const& object, ClassRef, ScriptId);
    void Tell(Source const&, std::size_t place, std::string text, MessageKind = MessageKind::warning);

    Value Run(RunnableScript const&, std::vector<Value> arguments = {});
    void Run(std::vector<ScriptStatement> const&, Variables&);
    Value Evaluate(ScriptExpression const&, Variables&);
    Value Call(ScriptExpression const&, Variables&);
    void Stop(std::size_t place, std::string reason); // the running script, and all that wait for it

    Runtime& runtime;
    AttributeBlock const& window;
    Connection* const connection;
    std::function<bool()> const mayStore;
    std::map<AttributeBlock const*, AttributeBlock const*> parents;
    std::vector<AttributeBlock const*> roots; // the window and its menu
    std::map<std::pair<AttributeBlock const*, std::string>, RunnableScript const*> events;
    std::map<Source, RunnableScript> scripts;
    std::vector<CompilerMessage> messages;

    RunnableScript const* running = nullptr;
    int depth = 0; // of scripts that wait for others
    int calls = 0; // since the first of them began
    std::size_t written = 0;
    bool isStopped = false, isRefusedToStore = false; // until that one has ended
};
