/*
 * Declares the undo unit of a rename, and the function that renames an object and records the unit
 * in one go.
 */
#pragma once

#include "platform/development/UndoUnit.h"

class ControlObject;

class ControlRenameUnit final : public UndoUnit {
public:
    ControlRenameUnit(ControlObject& object, std::string nameBefore, std::string nameAfter)
        : target(object)
        , before(std::move(nameBefore))
        , after(std::move(nameAfter))
    {
    }
    bool Undo() override;
    bool Redo() override;
    std::string Description() const override;
    bool ChangesLayout() const override { return true; }

private:
    // Not owned: the object has to stay alive at this address while the unit can be run.
    ControlObject& target;
    std::string const before, after;
};

[[nodiscard]] bool RenameAsStep(ControlObject&, std::string_view name); // false: refused
