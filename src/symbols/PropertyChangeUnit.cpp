/*
 * Replays a change by writing a whole text through the variable's SetValueText, so listeners hear
 * of undo and redo as well.
 */
#include "symbols/PropertyChangeUnit.h"

#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

bool PropertyChangeUnit::Undo()
{
    target->SetValueText(before);
    return true;
}

bool PropertyChangeUnit::Redo()
{
    target->SetValueText(after);
    return true;
}

std::string PropertyChangeUnit::Description() const { return LoadString(TextId::PropertyChangeStep); }

bool PropertyChangeUnit::IsSameAs(UndoUnit const& next) const
{
    auto const* const other = dynamic_cast<PropertyChangeUnit const*>(&next);
    return other && target->IsSameAs(*other->target);
}

bool PropertyChangeUnit::MergeWith(UndoUnit& next)
{
    if (!IsSameAs(next))
        return false;
    // IsSameAs has proved the type for this cast. Steps "a" to "b" and "b" to "c" become "a" to
    // "c", since the old text stays.
    after = std::move(static_cast<PropertyChangeUnit&>(next).after);
    return true;
}
