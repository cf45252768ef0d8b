#pragma once

#include "platform/runtime/Scripts.h"
#include "platform/source/TokenReader.h"
#include "platform/values/Value.h"

// A variable that the developer declared, or a member of a structure.
struct VariableDeclaration {
    std::string name, type, bounds;
    std::uint32_t length = 0; // of a blob
    int decimals = 0;
    Access access = Access::Public, writeAccess = Access::Public, readAccess = Access::Public;
    bool isConstant = false, isIndirect = false;
    std::string initialValue; // as written
};

// One line: [protected] [constant] decimal{2} name [= value], name[10]. What makes no sense is left out.
// `access` is what a line such as "private:" sets for those after it.
void ReadVariables(TokenReader&, Access& access, std::vector<VariableDeclaration>&);
// Everything between the first and the last line of a variables text.
std::vector<VariableDeclaration> ReadVariablesText(std::string_view);

// event NAME EVENTID, or event [type TYPE] NAME (ARGUMENTS) [throws NAMES] [external]
[[nodiscard]] bool ReadEventDeclaration(TokenReader&, ScriptPrototype&);
// The declaration that begins the text of an event or a function.
[[nodiscard]] bool ReadScriptDeclaration(TokenReader&, ScriptPrototype&);
[[nodiscard]] bool ReadScriptDeclaration(std::string_view text, ScriptPrototype&);
// The functions of other libraries that a text of prototypes declares.
std::vector<ScriptPrototype> ReadPrototypesText(std::string_view);
std::vector<Argument> ReadArgumentList(std::string_view); // long row, string data
