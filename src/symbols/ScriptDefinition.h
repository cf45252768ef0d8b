#pragma once

#include "platform/runtime/Scripts.h"

enum class ScriptForm : std::uint8_t { event, function };

// An event or a function as a value. Nothing in it refers to the class that it comes from.
struct ScriptDefinition {
    ScriptForm form = ScriptForm::event;
    ScriptPrototype prototype;
    std::optional<std::string> text; // whole, as it is stored; a function always has one
    bool isDeclared = true; // false: only the text of an event that an ancestor declares
    std::optional<ScriptOrder> order; // none: the last one
};

ScriptId FindEvent(Runtime&, ClassRef, std::string_view name); // noScript when there is none

// None when the class itself has neither declaration nor text.
std::optional<ScriptDefinition> ReadDefinition(Runtime&, ClassRef, ScriptId);

// Puts a definition into the class in the place of another one, or of none. noScript: there is one of its
// kind already, and nothing has changed.
[[nodiscard]] ScriptId StoreDefinition(Runtime&, ClassRef, ScriptId former, ScriptDefinition const&);
[[nodiscard]] bool RemoveDefinition(Runtime&, ClassRef, ScriptId); // false: nothing has changed

// Another prototype for a definition: the header is written anew, and the body stays as it is.
ScriptDefinition WithPrototype(Runtime&, ClassRef, ScriptDefinition, ScriptPrototype);
// The first line of a stored text, up to its ";": "event type long cb_1::ue_go (long row)".
std::string WriteScriptHeader(Runtime&, ClassRef, ScriptForm, ScriptPrototype const&);
std::string WriteScript(
    Runtime&, ClassRef, ScriptForm, ScriptPrototype const&, std::string_view body); // whole, as it is stored
