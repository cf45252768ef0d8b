#pragma once

#include "platform/development/UndoUnit.h"

class ControlObject;

// The beginning or the end of several changes of an object's place and size. Run backwards, one is the other.
class UpdateBracketUnit final : public MergeableUnit {
public:
    enum class Side { Begin, End };

    UpdateBracketUnit(ControlObject& object, Side which)
        : target(object)
        , side(which)
    {
    }
    bool Undo() override { return Run(side == Side::Begin ? Side::End : Side::Begin); }
    bool Redo() override { return Run(side); }
    bool ChangesLayout() const override { return true; }
    bool IsSameAs(UndoUnit const& next) const override;
    bool MergeWith(UndoUnit& next) override { return IsSameAs(next); }

private:
    bool Run(Side);

    ControlObject& target;
    Side const side;
};
