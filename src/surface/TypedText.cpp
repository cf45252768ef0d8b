/*
 * Sets the text of a control and records it as an undo step that can take in the next one for the
 * same control. Both states are read from the control itself, so a width that changes with the
 * text is recorded too.
 */
#include "surface/TypedText.h"

#include "controls/ControlObject.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/UndoManager.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

TypedText::State::State(ControlObject const& control)
    : text(control.GetPropertyText(Property::Text))
    , width(control.GetPropertyLong(Property::Width))
    , isOriginalSize(control.GetPropertyLong(Property::OriginalSize))
{
}

TypedText::TypedText(ControlObject& control, State former)
    : object(control)
    , before(std::move(former))
    , after(control)
{
}

void TypedText::Set(UndoManager* undo, ControlObject& control, std::string_view text)
{
    State former(control);
    {
        // Keeps the setting of the text from adding steps beside the one made below.
        UndoSuspension const inOneUnit(undo);
        control.SetPropertyText(Property::Text, text);
    }
    if (undo)
        undo->Add(Ref<TypedText>(new TypedText(control, std::move(former))));
}

bool TypedText::Take(State const& state)
{
    // The text goes first: the width may follow it and is then put right.
    object.SetPropertyText(Property::Text, state.text);
    object.SetPropertyLong(Property::Width, state.width);
    object.SetPropertyLong(Property::OriginalSize, state.isOriginalSize); // of a button with a picture
    return true;
}

std::string TypedText::Description() const { return LoadString(TextId::PropertyChangeStep); }

bool TypedText::IsSameAs(UndoUnit const& next) const
{
    auto const* const other = dynamic_cast<TypedText const*>(&next);
    return other && &other->object == &object;
}

bool TypedText::MergeWith(UndoUnit& next)
{
    if (!IsSameAs(next))
        return false;
    // Only the end moves on: A to Ab, merged with Ab to Abc, becomes A to Abc.
    after = std::move(static_cast<TypedText&>(next).after);
    return true;
}
