#include "surface/StackingOrder.h"

#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/PropertyWords.h"
#include "surface/ObjectPlaces.h"
#include "surface/PainterRecord.h"

namespace {

bool IsGroupBox(ControlObject const& object) { return object.GetTypeCode() == SystemType::GroupBox; }

ControlObject* FirstOwn(ControlObject const& parent)
{
    auto const& siblings = parent.GetChildren();
    auto const found
        = std::ranges::find_if(siblings, [](auto const& child) { return !child->IsInherited(); });
    return found == siblings.end() ? nullptr : found->get();
}

// The first of the last children that all lie at the bottom.
ControlObject* FirstOfGround(ControlObject const& parent, bool withGroupBoxes)
{
    auto const& siblings = parent.GetChildren();
    ControlObject* first = nullptr;
    for (auto child = siblings.rbegin(); child != siblings.rend() && !(*child)->IsInherited()
         && (IsShape(**child) || (withGroupBoxes && IsGroupBox(**child)));
         ++child)
        first = child->get();
    return first;
}

// Its place in the control list, as one change.
class OrderUnit final : public UndoUnit {
public:
    OrderUnit(PainterRecord& record, ControlObject& object, ControlObject* successor)
        : painter(record)
        , moved(object)
        , other(successor)
    {
    }
    bool Undo() override
    {
        auto* const successor = moved.GetNext();
        painter.controlList.Move(moved, std::exchange(other, successor));
        ApplyWindowOrder(painter, moved);
        return true;
    }
    bool Redo() override { return Undo(); }
    bool ChangesLayout() const override { return true; }

private:
    PainterRecord& painter;
    ControlObject& moved;
    ControlObject* other; // what follows it on the other side of the change
};

// The window over that of the object, where the list says; a window of the same layer comes right before or
// after it, so the search is short.
Window WindowAbove(ControlObject const& object)
{
    bool const isOnTop = object.GetAttributes().bringToTop;
    for (auto const* other = object.GetNext(); other; other = other->GetNext())
        if (auto const& block = other->GetAttributes(); block.window && block.bringToTop == isOnTop)
            return isOnTop ? block.window : GetWindow(block.window, GW_HWNDPREV);
    return isOnTop ? HWND_TOP : HWND_BOTTOM;
}

}

ControlObject* SuccessorOfNew(ControlObject const& object, ControlObject const& parent)
{
    auto const& siblings = parent.GetChildren();
    if (siblings.empty() || IsShape(object) || parent.GetTypeCode() == SystemType::Tab)
        return nullptr;
    if (IsGroupBox(object))
        return FirstOfGround(parent, false);
    auto* const first = siblings.front().get();
    return first->IsInherited() ? FirstOfGround(parent, true) : first;
}

void MoveTo(PainterRecord& painter, ControlObject& object, Layer layer)
{
    bool const toFront = layer == Layer::front;
    bool const keepsLayer = IsShape(object) || (toFront && IsGroupBox(object));
    bool const goesFirst = keepsLayer && toFront == IsGroupBox(object);

    UndoGroup const step(painter.services.GetService<UndoManager>());
    if (!keepsLayer)
        object.SetPropertyLong(Property::BringToTop, toFront);
    auto* const former = object.GetNext();
    auto* const first = goesFirst ? FirstOwn(*object.parent) : nullptr;
    if (first != &object)
        painter.controlList.Move(object, first);
    if (auto* const undo = painter.services.GetService<UndoManager>(); former != object.GetNext())
        undo->Add(std::make_shared<OrderUnit>(painter, object, former));
    ApplyWindowOrder(painter, object);
    painter.modified = true;
}

void MoveSelectionTo(PainterRecord& painter, Layer layer)
{
    UndoGroup const step(painter.services.GetService<UndoManager>());
    for (auto* const object : painter.selectionList)
        if (!object->IsInherited())
            MoveTo(painter, *object, layer);
    painter.TellViews(NotifyCode::NamesChanged);
}

void ApplyWindowOrder(PainterRecord& painter, ControlObject& object)
{
    Window const window = object.GetAttributes().window;
    if (!window)
        return painter.InvalidatePaintedObject(object);
    if (Window const above = WindowAbove(object); above != window)
        SetWindowPos(window, above, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}
