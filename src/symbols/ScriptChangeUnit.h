#pragma once

#include "platform/development/UndoUnit.h"
#include "symbols/ScriptDefinition.h"

class ServiceRegistry;

// Declares an event or a function, or gives one another prototype: a wrong declaration changes nothing. One
// that is new has no text yet. noScript: nothing has changed.
ScriptId DeclareScript(ServiceRegistry&, ClassRef, ScriptId former, ScriptForm, ScriptPrototype const&);
// One more, as it was copied. noScript: there is one of its kind already.
ScriptId AddScript(ServiceRegistry&, ClassRef, ScriptDefinition const&);
bool DeleteScript(ServiceRegistry&, ClassRef, ScriptId); // false: it belongs to an ancestor

// An event or function that came, went or changed: the definitions before and after. Each way of doing it is
// one of the functions above.
class ScriptChangeUnit final : public UndoUnit {
public:
    struct State {
        ScriptId id = noScript; // noScript: there was none
        std::optional<ScriptDefinition> definition;
    };

    ScriptChangeUnit(ServiceRegistry&, ClassRef, State before, State after);

    bool Undo() override { return Exchange(after, before); }
    bool Redo() override { return Exchange(before, after); }
    std::string Description() const override;

private:
    bool Exchange(State const& present, State const& wanted);

    ServiceRegistry& services;
    ClassRef const object;
    State const before, after;
};
