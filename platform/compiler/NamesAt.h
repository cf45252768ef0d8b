#pragma once

#include "platform/compiler/Compiler.h"
#include "platform/runtime/Scripts.h"

enum class NameKind : std::uint8_t {
    local,
    argument,
    instance, // a variable that the developer declared
    field, // a property or a control
    shared,
    global,
    function,
    event,
};

// A name that can stand at a place in a script.
struct KnownName {
    std::string name;
    NameKind kind = NameKind::local;
    std::string type; // of the variable, or of what the function returns
    EntryId scope {}; // whose types it may be
    std::vector<Argument> arguments; // of a function or event
    bool isArray = false;
    bool isExternal = false; // a function of another library
};

// All of them in the order in which the compiler looks for them; behind a point the members of what stands
// before it. None within a comment or a text, or where a new name is declared. `script` is whole, as it is
// stored.
std::vector<KnownName> cmpNamesAt(Compiler&, ClassRef object, std::string_view script, std::size_t caret);
