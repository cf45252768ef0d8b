/*
 * Remembers the text of one variable before and after a change, for undo to write the one and redo
 * the other.
 */
#pragma once

#include "platform/development/UndoUnit.h"
#include "symbols/PropertyVariable.h"

// One changed value. Successive changes of the same variable are one step.
class PropertyChangeUnit final : public MergeableUnit {
public:
    PropertyChangeUnit(Ref<PropertyVariable> variable, std::string valueBefore, std::string_view valueAfter)
        : target(std::move(variable))
        , before(std::move(valueBefore))
        , after(valueAfter)
    {
    }
    bool Undo() override;
    bool Redo() override;
    std::string Description() const override;
    bool ChangesLayout() const override { return true; }
    bool IsSameAs(UndoUnit const& next) const override;
    bool MergeWith(UndoUnit& next) override;

private:
    // Shared, so the variable lives as long as the step. It holds its class weakly, and replaying
    // after the class is gone changes nothing.
    Ref<PropertyVariable> const target;
    std::string const before;
    std::string after;
};
