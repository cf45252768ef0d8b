/*
 * Moves an object within the control list or into another container and makes the change undoable.
 * MoveInControlList notes the old position, lets Move do the work and then records a
 * ControlMoveUnit. The unit calls the same Move to go back and forth, without adding another undo
 * step.
 */
#include "surface/arranging/ControlOrder.h"

#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

namespace {

bool Move(PainterRecord& painter, ControlObject& object, ControlObject& container, ControlObject* successor)
{
    auto& former = *object.parent;
    // The class goes first because this is the step that can be refused; until it succeeds,
    // neither list nor display has been touched.
    if (&container != &former
        && !vmMoveClass(painter.environment.runtime, object.GetClassRef(), container.GetClassRef()))
        return false;
    // The object is invalidated on both sides of the move, since the move can change its parent
    // and with it the area to repaint.
    painter.InvalidatePaintedObject(object);
    painter.controlList.Move(object, container, successor);
    painter.InvalidatePaintedObject(object);
    if (&former != &container)
        former.ArrangePages();
    container.ArrangePages();
    painter.InvalidateWindowOrder(object);
    return true;
}

class ControlMoveUnit final : public UndoUnit {
public:
    ControlMoveUnit(PainterRecord& record, ControlObject& object, ControlObject& from, ControlObject* next)
        : painter(record)
        , moved(object)
        , container(&from)
        , successor(next)
    {
    }
    bool Undo() override
    {
        // The present position is read before Move changes it, and then becomes the target of the
        // next call. In A, B, C with C moved before A, the unit holds no successor; Undo puts C
        // last and keeps A, so Redo puts C before A again. After a refusal the stored target stays
        // as it was.
        auto* const formerContainer = moved.parent;
        auto* const formerSuccessor = moved.GetNext();
        if (!Move(painter, moved, *container, successor))
            return false;
        container = formerContainer;
        successor = formerSuccessor;
        painter.TellViews(NotifyCode::NamesChanged);
        return true;
    }
    bool Redo() override { return Undo(); }
    std::string Description() const override { return LoadString(TextId::PropertyChangeStep); }
    bool ChangesLayout() const override { return true; }

private:
    PainterRecord& painter;
    ControlObject& moved;
    ControlObject *container, *successor; // on the other side of the change
};

}

bool MoveInControlList(
    PainterRecord& painter, ControlObject& object, ControlObject& container, ControlObject* successor)
{
    auto& from = *object.parent;
    auto* const next = object.GetNext();
    // An object that would come before itself or before its present successor already lies right:
    // this succeeds without an undo step or a modified mark.
    if (&from == &container && (successor == next || successor == &object))
        return true;
    if (!Move(painter, object, container, successor))
        return false;
    if (auto* const undo = painter.services.GetService<UndoManager>())
        undo->Add(std::make_shared<ControlMoveUnit>(painter, object, from, next));
    painter.SetModified();
    return true;
}
