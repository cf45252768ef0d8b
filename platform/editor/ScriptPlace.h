#pragma once

#include "platform/development/Notifications.h"
#include "platform/runtime/Runtime.h"
#include "platform/source/ScriptParts.h"

struct Environment;

// One text of an object. An event or function without a number is the one that most likely is wanted.
struct ScriptPlace {
    ClassRef object;
    ScriptId script = noScript;
    CodeKind kind = CodeKind::event;

    friend bool operator==(ScriptPlace const&, ScriptPlace const&) = default;
};

constexpr bool IsDeclaration(CodeKind kind)
{
    return kind >= CodeKind::globalVariables && kind <= CodeKind::globalExternals;
}
// They belong to the application, whatever object is painted.
constexpr bool IsGlobal(CodeKind kind)
{
    return kind == CodeKind::globalVariables || kind == CodeKind::globalExternals;
}

struct Declaration {
    CodeKind kind;
    std::string_view name;
};
inline constexpr Declaration allDeclarations[] = {
    { CodeKind::instanceVariables, DeclarationName::instanceVariables },
    { CodeKind::sharedVariables, DeclarationName::sharedVariables },
    { CodeKind::globalVariables, DeclarationName::globalVariables },
    { CodeKind::localExternals, DeclarationName::localExternals },
    { CodeKind::globalExternals, DeclarationName::globalExternals },
};

// It is one function, and has neither events nor declarations of its own.
bool IsFunctionObject(Runtime&, ClassRef);

// The text of that kind which belongs to the object: only events are each object's own, all else lies in the
// object around it.
ScriptPlace PlaceOf(Runtime&, ClassRef, CodeKind, ScriptId = noScript);

// Which declarations the object has.
std::vector<ScriptPlace> ListDeclarations(Environment const&, ClassRef);

// Where the text belongs: a global one to the application that is painted, or else to the current one.
ClassRef OwnerOf(Environment const&, ScriptPlace const&);

bool HasScriptAbove(Runtime&, ClassRef, ScriptId); // an ancestor has a text of it

// The object and its ancestors, as far as they have the text.
std::vector<ClassRef> FindScriptLevels(Runtime&, ScriptPlace const&);
