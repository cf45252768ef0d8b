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

private:
    // The object for which a script runs, the class that has its text, and its id there.
    using Source = std::tuple<AttributeBlock const*, std::uint16_t, std::uint16_t, ScriptId>;
    using Variables = std::map<std::string, Value>;
    class Scope;

    void Collect(AttributeBlock const& container);
    RunnableScript const* FindEvent(AttributeBlock const& object, ClassRef first, std::string_view name);
    AttributeBlock const& RootOf(AttributeBlock const& object) const; // the window or the menu
    struct OwnFunction {
        ClassRef cls;
        ScriptId id = noScript; // none: there is no such function
    };
    OwnFunction FindFunction(
        AttributeBlock const& root, std::string_view name, std::optional<std::size_t> arguments = {}) const;
    RunnableScript const* Prepare(AttributeBlock const& object, ClassRef, ScriptId);
    void Tell(Source const&, std::size_t place, std::string text);

    Value Run(RunnableScript const&, std::vector<Value> arguments = {});
    void Run(std::vector<ScriptStatement> const&, Variables&);
    Value Evaluate(ScriptExpression const&, Variables&);
    Value Call(ScriptExpression const&, Variables&);
    void StopAt(RunnableScript const&);

    Runtime& runtime;
    AttributeBlock const& window;
    Connection* const connection;
    std::function<bool()> const mayStore;
    std::map<AttributeBlock const*, AttributeBlock const*> parents;
    std::map<std::string, AttributeBlock const*> objects; // by their names in lower case
    std::map<std::pair<AttributeBlock const*, std::string>, RunnableScript const*> events;
    std::map<Source, RunnableScript> scripts;
    std::vector<CompilerMessage> messages;

    int depth = 0; // of scripts that wait for others
    int calls = 0; // since the first of them began
    bool isStopped = false, isRefusedToStore = false; // until that one has ended
};
