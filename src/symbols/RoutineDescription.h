/*
 * Declares a routine symbol that holds its own prototype and refuses changes to its marks.
 */
#pragma once

#include "platform/runtime/Scripts.h"
#include "symbols/DeclaredVariable.h"

class RoutineDescription final : public IRoutineSymbol {
public:
    RoutineDescription(Ref<ClassTypeSymbol> const& scope, RoutineKind, ScriptPrototype);

    std::string const& GetName() const override { return prototype.name; }
    RoutineKind GetKind() const override { return kind; }
    Ref<ITypeSymbol> GetOwner() const override;
    std::string GetPrototype() const override;
    std::vector<Ref<IVariableSymbol>> GetArguments() const override;

    AttributeSet const& GetAttributes() const override { return marks; }
    /* False: the marks are set once, in the constructor. */
    bool SetAttribute(std::string_view, std::string_view) override { return false; }
    bool RemoveAttribute(std::string_view) override { return false; }

private:
    /* Weak, so that a routine does not keep its class alive: GetOwner gives null once that is
       gone. */
    std::weak_ptr<ClassTypeSymbol> const owner;
    RoutineKind const kind;
    ScriptPrototype const prototype;
    AttributeSet marks;
};
