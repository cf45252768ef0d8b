/*
 * Runs one side of a bracket, and takes two steps for the same when they have the same target and
 * side.
 */
#include "controls/UpdateBracketUnit.h"

#include "controls/ControlObject.h"

bool UpdateBracketUnit::IsSameAs(UndoUnit const& next) const
{
    auto const* const other = dynamic_cast<UpdateBracketUnit const*>(&next);
    return other && &other->target == &target && other->side == side;
}

bool UpdateBracketUnit::Run(Side which)
{
    if (which == Side::Begin)
        target.BeginPropertyChange();
    else
        target.EndPropertyChange();
    return true;
}
