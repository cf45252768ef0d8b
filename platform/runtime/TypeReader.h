#pragma once

#include "platform/runtime/ClassRecord.h"

// The first line of a type declaration:
// [global] type NAME from ANCESTOR[`MEMBER] [within PARENT] [autoinstantiate] [descriptor "KEY" = "VALUE"]…
struct TypeHeader {
    std::string_view name, ancestor, member, within;
    bool isGlobal = false, isAutoInstantiate = false;
    std::vector<AttributeSet::Attribute> descriptors;
};
[[nodiscard]] bool ReadTypeHeader(TokenReader&, TypeHeader&);
// Those of nested types, which a forward part names before they are declared.
[[nodiscard]] bool ReadForwardTypes(TokenReader&, std::vector<TypeHeader>&);

// What a type declaration and a create event say about a class.
struct TypeContent {
    std::vector<FieldValue> values;
    std::vector<std::pair<std::string, Value>> variableValues;
    std::string variableLines; // that give these values, as they are written
    std::vector<VariableDeclaration> members;
    std::vector<ScriptPrototype> events;
    std::vector<std::string_view> order; // names of controls, pages or menu items
    bool isWholeOrder = false;
};

enum class TypeOrigin : std::uint8_t { system, developer }; // a developer's ancestor may have lost a variable
// The lines up to "end type". `type` is the nearest system class.
[[nodiscard]] bool ReadTypeBody(TokenReader&, TypeCode type, TypeOrigin, TypeContent&);
// Assignments to saved properties and the order of controls or items; other lines mean nothing here.
[[nodiscard]] bool ReadCreateEvent(TokenReader&, TypeCode type, TypeContent&);
