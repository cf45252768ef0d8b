#pragma once

#include "symbols/ScriptDefinition.h"

class ServiceRegistry;

// Each of these changes is one step of undo.

// Declares an event or a function, or gives one another prototype: a wrong declaration changes nothing. One
// that is new has no text yet. noScript: nothing has changed.
ScriptId DeclareScript(ServiceRegistry&, ClassRef, ScriptId former, ScriptForm, ScriptPrototype const&);
// One more, as it was copied. An event that is known and has no text gets this one. noScript: there is one
// of its kind already.
ScriptId AddScript(ServiceRegistry&, ClassRef, ScriptDefinition const&);
// Gives an event that every object of the kind has another text, or takes it away. False: there is no such
// event.
bool SetEventText(ServiceRegistry&, ClassRef, std::string_view event, std::optional<std::string> text);
bool DeleteScript(ServiceRegistry&, ClassRef, ScriptId); // false: it belongs to an ancestor
