/*
 * Keeps the order in which objects lie over each other, which is made of their order among their
 * siblings and the BringToTop layer. Commands change the control list and record an OrderUnit for
 * undo. The windows follow later: InvalidateWindowOrder collects the containers concerned and
 * posts one message, and OrderWindows then arranges each of them.
 */
#include "surface/StackingOrder.h"

#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/ObjectPlaces.h"
#include "surface/PaintSurface.h"
#include "surface/PainterRecord.h"

namespace {

bool IsGroupBox(ControlObject const& object) { return object.GetTypeCode() == SystemType::GroupBox; }

// Inherited children keep their places, so the foremost place an object can be moved to is before
// the first that is not inherited. Null when there is none.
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
    // Walks from the end and stops at the first child that is inherited or not of the ground. With
    // children A, a group box G and a shape S it gives G, or S without group boxes. Null when the
    // last child is already none.
    auto const& siblings = parent.GetChildren();
    ControlObject* first = nullptr;
    for (auto child = siblings.rbegin(); child != siblings.rend() && !(*child)->IsInherited()
         && (withGroupBoxes ? IsGround(**child) : IsShape(**child));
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
        // Undo and redo are the same exchange. If A was moved from before B to the end, other is
        // B: undoing puts A before B and keeps null, the end, for redoing.
        auto* const successor = moved.GetNext();
        painter.controlList.Move(moved, std::exchange(other, successor));
        moved.parent->ArrangePages();
        painter.InvalidateWindowOrder(moved);
        return true;
    }
    bool Redo() override { return Undo(); }
    bool ChangesLayout() const override { return true; }

private:
    PainterRecord& painter;
    ControlObject& moved;
    ControlObject* other; // what follows it on the other side of the change
};

void OrderWindowsIn(ControlObject const& container)
{
    // HWND_TOP is null, and so is the window before the topmost one. The first window is therefore
    // left alone when it is on top already.
    Window above = HWND_TOP;
    auto const putBelow = [&](ControlObject const& child) {
        Window const window = child.GetAttributes().window;
        if (window && GetWindow(window, GW_HWNDPREV) != above)
            SetWindowPos(window, above, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        // A child without a window must not break the chain: the next one goes below the last real
        // window.
        above = window ? window : above;
    };
    auto const& children = container.GetChildren();
    // The top layer is laid from the last child to the first, the rest from first to last.
    // Children A, B, C, D with B and D in the top layer thus lie as D, B, A, C from the top down.
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if ((*child)->GetAttributes().bringToTop)
            putBelow(**child);
    for (auto const& child : children)
        if (!child->GetAttributes().bringToTop)
            putBelow(*child);
}

void MoveInList(PainterRecord& painter, UndoManager& undo, ControlObject& object, Layer layer)
{
    bool const toFront = layer == Layer::front;
    // Shapes stay in their layer either way, and a group box does when it goes to the front, so
    // these move by list order alone. Other objects change BringToTop and go last in the list,
    // which is the top of the top layer or the bottom of the other.
    bool const keepsLayer = IsShape(object) || (toFront && IsGroupBox(object));
    // A group box goes first to reach the front, a shape goes first to reach the back. All else
    // goes last.
    bool const goesFirst = keepsLayer && toFront == IsGroupBox(object);
    if (!keepsLayer)
        object.SetPropertyLong(Property::BringToTop, toFront);
    auto* const former = object.GetNext();
    auto* const first = goesFirst ? FirstOwn(*object.parent) : nullptr;
    // An object that is first already cannot be put before itself.
    if (first != &object)
        painter.controlList.Move(object, first);
    // The successor is compared so that a move that changed nothing in the list leaves no unit
    // behind.
    if (former != object.GetNext())
        undo.Add(std::make_shared<OrderUnit>(painter, object, former));
    painter.InvalidateWindowOrder(object);
}

}

// Null means the end of the list. A group box goes before the shapes at the end, other controls go
// to the very front, or before all the ground at the end when inherited children hold the front.
ControlObject* SuccessorOfNew(ControlObject const& object, ControlObject const& parent)
{
    auto const& siblings = parent.GetChildren();
    if (siblings.empty() || IsShape(object) || parent.GetTypeCode() == SystemType::Tab)
        return nullptr;
    if (IsGroupBox(object))
        return FirstOfGround(parent, false);
    return TakesNewOnTop(parent) ? siblings.front().get() : FirstOfGround(parent, true);
}

bool IsGround(ControlObject const& object) { return IsShape(object) || IsGroupBox(object); }

bool TakesNewOnTop(ControlObject const& parent)
{
    auto const& siblings = parent.GetChildren();
    return parent.GetTypeCode() != SystemType::Tab && (siblings.empty() || !siblings.front()->IsInherited());
}

// Behind inherited children a new control would lie below them, and only the top layer lifts it
// above. Pages of a tab and objects of the ground do without it.
bool NeedsTopLayer(ControlObject const& object, ControlObject const& parent)
{
    return parent.GetTypeCode() != SystemType::Tab && !IsGround(object) && !TakesNewOnTop(parent);
}

void MoveTo(PainterRecord& painter, std::vector<ControlObject*> const& objects, Layer layer)
{
    auto& undo = *painter.services.GetService<UndoManager>();
    UndoGroup const step(&undo);
    // The order given matters: ordinary controls each go last, so of several brought to the front
    // the last one ends on top.
    for (auto* const object : objects)
        MoveInList(painter, undo, *object, layer);
    painter.modified = true;
}

void MoveSelectionTo(PainterRecord& painter, Layer layer)
{
    // A copy, so that leaving out inherited objects does not touch the selection.
    std::vector<ControlObject*> objects(painter.selectionList.begin(), painter.selectionList.end());
    std::erase_if(objects, [](ControlObject const* object) { return object->IsInherited(); });
    if (objects.empty())
        return;
    MoveTo(painter, objects, layer);
    painter.TellViews(NotifyCode::NamesChanged);
}

void PainterRecord::OrderPages(ControlObject& tab, std::vector<std::string> const& names)
{
    auto& undo = *services.GetService<UndoManager>();
    UndoGroup const step(&undo, LoadString(TextId::PropertyChangeStep));
    auto const& pages = tab.GetChildren();
    // Pages A, B, C with the names C, A, B need one move: C goes before A, and then A and B are
    // each found in place as next advances. Names without a page are skipped, and pages that are
    // not named end up behind the others.
    auto* next = pages.empty() ? nullptr : pages.front().get(); // the page that comes now
    for (auto const& name : names) {
        auto const named
            = std::ranges::find_if(pages, [&](auto const& page) { return page->GetName() == name; });
        if (named == pages.end())
            continue;
        auto& page = **named;
        if (&page == next) {
            next = page.GetNext();
            continue;
        }
        // Read before the move, since undo needs the old successor.
        auto* const successor = page.GetNext();
        controlList.Move(page, next);
        undo.Add(std::make_shared<OrderUnit>(*this, page, successor));
        modified = true;
    }
    tab.ArrangePages();
}

void PainterRecord::InvalidateWindowOrder(ControlObject& moved)
{
    if (!surfaceWindow || !moved.parent)
        return;
    // Shapes are not put in order as windows; repainting shows their new order.
    if (IsShape(moved))
        return InvalidatePaintedObject(moved);
    // Only the first container posts the message, so many moves in a row are settled by one pass.
    if (unorderedContainers.empty())
        PostMessage(surfaceWindow, orderWindows);
    unorderedContainers.insert(moved.parent);
}

void OrderWindows(PainterRecord& painter)
{
    // The set is emptied before the work starts, so a change from then on posts a new message.
    for (auto const* const container : std::exchange(painter.unorderedContainers, {}))
        OrderWindowsIn(*container);
}
