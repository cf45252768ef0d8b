#pragma once

#include "platform/runtime/Runtime.h"

#include <optional>
#include <span>
#include <string_view>

enum class Passing : std::uint8_t { value, reference, variableList, readonly };

struct Argument {
    std::string name, type, bounds; // bounds: "[]", "[10]", "[1 to 10]" or empty
    Passing passing = Passing::value;

    friend bool operator==(Argument const&, Argument const&) = default;
};

std::string_view WithoutSize(std::string_view type); // "decimal" of "decimal {2}"
constexpr int mostDecimals = 18;
bool HasTooManyDecimals(std::string_view type);

struct ScriptPrototype {
    std::string name, returnType; // empty: no value
    Access access = Access::Public;
    std::vector<Argument> arguments;
    std::vector<std::string> throws;
    std::string eventId; // empty: user event
    bool external = false, inherited = false, listed = true;
};

struct EventEntry {
    std::string name, eventId;
    ClassRef declaredBy;
    ScriptId id = noScript;
};

struct FunctionMatch {
    enum class Kind : std::uint8_t { same, passing, returnType }; // what differs
    ScriptId id = noScript;
    Kind kind = Kind::same;
};

struct EventIdInfo {
    std::string_view name;
    std::span<Argument const> arguments; // of every event with this id, which also returns long
};

// Events and functions, own and inherited ones. Ids count within one class. The first two events are the
// create and the destroy event: callers skip them.
constexpr ScriptId createEvent = 0, destroyEvent = 1;
std::vector<EventEntry> vmGetEventList(Runtime&, ClassRef);
std::vector<ScriptId> vmGetScriptIds(Runtime&, ClassRef); // of vmGetEventList
std::vector<ScriptPrototype> vmGetDeclaredEvents(Runtime&, ClassRef); // by the class itself
std::vector<ScriptId> vmGetFunctionTable(Runtime&, ClassRef);
std::vector<ScriptId> vmGetOwnScripts(
    Runtime&, ClassRef); // that the class declares or has a text of, in order
ScriptPrototype vmGetScriptPrototype(Runtime&, ClassRef, ScriptId);
std::string vmGetScriptName(Runtime&, ClassRef, ScriptId);
bool vmIsFunction(Runtime&, ClassRef, ScriptId); // rather than an event
std::span<EventIdInfo const> vmGetEventIds();
EventIdInfo const* vmFindEventId(std::string_view name);

// Texts. A text belongs to one class: a descendant has none of an inherited script.
std::optional<std::string> vmGetScriptText(Runtime&, ClassRef, ScriptId);
void vmSetScriptSource(Runtime&, ClassRef, ScriptId, std::string_view);
bool vmScriptExists(Runtime&, ClassRef, ScriptId); // this very class holds a text
bool vmClassHasScript(
    Runtime&, ClassRef, ScriptId); // the class or an ancestor knows the id, with or without text
bool vmClassHasScripts(Runtime&, ClassRef, bool areFunctions = false); // any event, or function, has a text
std::uint32_t vmGetScriptStamp(Runtime&, ClassRef, ScriptId); // changes with the text; 0: no text
void vmDeleteScript(Runtime&, ClassRef, ScriptId); // the text only; the event stays

// Declarations. An event always has the same id when it has the same name, and a function when its argument
// types are the same, too: whatever gets another declaration can get another id.
bool vmEventPrototypeChanged(Runtime&, ClassRef, ScriptId);
[[nodiscard]] ScriptId vmCreateEvent(
    Runtime&, ClassRef, ScriptPrototype const&, std::optional<std::string> text = {});
// Keeps the text. noScript: the name is in use.
[[nodiscard]] ScriptId vmSetEventPrototype(Runtime&, ClassRef, ScriptId, ScriptPrototype const&);
[[nodiscard]] bool vmDeleteEvent(Runtime&, ClassRef, std::string_view name);
// Declares a function as its text tells, in the place of a former one or of none. noScript: the class has
// such a function already, or the text declares none.
[[nodiscard]] ScriptId vmSetFunction(Runtime&, ClassRef, ScriptId former, std::string_view text);
void vmRemoveFunctionScript(Runtime&, ClassRef, ScriptId);
std::optional<FunctionMatch> vmFindFunction(Runtime&, ClassRef, ScriptPrototype const&); // in this class only

// Where a script stands in the text of its class: among all scripts, and among the events that are declared.
struct ScriptOrder {
    std::size_t text = 0, declaration = 0;

    friend bool operator==(ScriptOrder const&, ScriptOrder const&) = default;
};
ScriptOrder vmGetScriptOrder(Runtime&, ClassRef, ScriptId);
void vmSetScriptOrder(Runtime&, ClassRef, ScriptId, ScriptOrder);
