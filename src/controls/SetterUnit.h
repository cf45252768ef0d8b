/*
 * An undo step that calls one setter of an object, with the former value to undo and the next one
 * to redo. It keeps only a reference, so the object has to outlive the step.
 */
#pragma once

#include "platform/development/UndoManager.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

// Something of an object that is no property has another value.
template<class Object, class Value>
class SetterUnit final : public UndoUnit {
public:
    using Setter = void (Object::*)(Value);

    SetterUnit(Object& object, Setter setter, Value former, Value next)
        : target(object)
        , set(setter)
        , before(former)
        , after(next)
    {
    }
    bool Undo() override { return Set(before); }
    bool Redo() override { return Set(after); }
    std::string Description() const override { return LoadString(TextId::PropertyChangeStep); }
    bool ChangesLayout() const override { return true; }

private:
    bool Set(Value value)
    {
        (target.*set)(value);
        // The setter returns nothing, so a step counts as done once it was called.
        return true;
    }

    Object& target;
    Setter const set;
    Value const before, after;
};
