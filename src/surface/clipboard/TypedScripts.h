#pragma once

#include "symbols/ScriptDefinition.h"

// A script as it stands in an editor, or waits for one: its class has another text, or none.
struct TypedScript {
    ScriptForm form = ScriptForm::event;
    ScriptPrototype prototype;
    bool isNew = false; // not declared, so it may have no name yet
    std::string text; // without first and last line
    bool extendsAncestor = false;
    std::optional<ScriptPrototype> entered = {}; // of one that is declared: what its fields say instead
};

// What is copied takes them along. A service of the painter.
class TypedScripts {
public:
    virtual std::vector<TypedScript> Copy(ClassRef object, ScriptId only = noScript) const = 0;
    virtual void Paste(ClassRef copy, std::vector<TypedScript> const&) = 0;

protected:
    ~TypedScripts() = default;
};
