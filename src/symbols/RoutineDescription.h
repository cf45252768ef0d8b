#pragma once

#include "platform/runtime/Scripts.h"
#include "symbols/DeclaredVariable.h"

enum class RoutineKind : std::uint8_t { function, event };

// A function or event of a class.
class RoutineDescription final : public IAttributeSet {
public:
    RoutineDescription(Ref<ClassTypeSymbol> const& scope, RoutineKind, ScriptPrototype);

    std::string const& GetName() const { return prototype.name; }
    RoutineKind GetKind() const { return kind; }
    Ref<ClassTypeSymbol> GetOwner() const { return owner.lock(); } // the class that declares it
    std::string GetPrototype() const;
    std::vector<Ref<DeclaredVariable>> GetArguments() const; // without "..."

    AttributeSet const& GetAttributes() const override { return marks; }
    bool SetAttribute(std::string_view name, std::string_view value) override;
    bool RemoveAttribute(std::string_view name) override { return marks.Remove(name); }

private:
    std::weak_ptr<ClassTypeSymbol> const owner;
    RoutineKind const kind;
    ScriptPrototype const prototype;
    AttributeSet marks;
};
