#pragma once

#include "platform/drawing/Handles.h"
#include "symbols/ScriptDefinition.h"

// What a developer declares is checked before it is written. Nothing here changes anything.

enum class PrototypePart : std::uint8_t { name, returnType, argumentType, argumentName, throws };

struct PrototypeFault {
    TextId text {};
    std::string word; // that the text names
    PrototypePart part = PrototypePart::name; // that is wrong
    std::size_t argument = 0; // which one, if it is part of one
};
std::string Describe(PrototypeFault const&); // a sentence for the developer

// Where something is to be declared, and in whose place.
struct DeclarationSite {
    Runtime& runtime;
    ClassRef object;
    ScriptForm form = ScriptForm::event;
    ScriptId former = noScript;
};

using PrototypeCheck = std::optional<PrototypeFault>; // none: all is right
PrototypeCheck CheckArgumentName(DeclarationSite const&, ScriptPrototype const&, std::size_t argument);
PrototypeCheck CheckArgumentType(DeclarationSite const&, std::string_view type);
PrototypeCheck CheckExceptions(DeclarationSite const&, std::vector<std::string> const&);
PrototypeCheck CheckReturnType(DeclarationSite const&, std::string_view type); // empty: no value
PrototypeCheck CheckName(DeclarationSite const&, ScriptPrototype const&);
PrototypeCheck CheckPrototype(DeclarationSite const&, ScriptPrototype const&); // all of these

// The argument hides a variable. The declaration is right all the same.
PrototypeCheck FindHidden(DeclarationSite const&, ScriptPrototype const&, std::size_t argument);

bool IsValidIdentifier(std::string_view); // also with bounds: "a[1 to 10, 20]"
std::vector<std::string> SplitExceptions(std::string_view); // "e_a, e_b"
std::string JoinExceptions(std::vector<std::string> const&); // "e_a,e_b"
