#pragma once

#include "platform/development/Symbols.h"

class ServiceRegistry;

// What all variables have in common: a change of the value is recorded, stored and told, and all that
// listeners change in answer to it is one undo step with it.
class VariableSymbol
    : public IVariableSymbolEdit
    , public std::enable_shared_from_this<VariableSymbol> {
public:
    VariableSymbol() = default;
    VariableSymbol(VariableSymbol const&) = delete;
    VariableSymbol& operator=(VariableSymbol const&) = delete;

    AttributeSet const& GetAttributes() const override { return marks ? *marks : GivenAttributes(); }
    bool SetAttribute(std::string_view name, std::string_view value) override;
    bool RemoveAttribute(std::string_view name) override;

    std::optional<int> GetInt() const override;
    std::optional<int> GetLong() const override;

    void SetValueText(std::string_view) override;
    bool SetInt(int) override;
    bool SetLong(int) override;

    virtual bool IsSameAs(VariableSymbol const& other) const { return this == &other; }

protected:
    virtual AttributeSet const& GivenAttributes() const = 0;
    virtual TypeCode GetTypeCode() const = 0;
    virtual ServiceRegistry* GetServices() const = 0; // null: the painter is gone, and nothing is recorded
    virtual void StoreValueText(std::string_view) = 0;
    virtual void TellListeners() = 0;

private:
    bool SetNumber(TypeCode, int);

    std::unique_ptr<AttributeSet> marks; // once somebody has changed them
};
