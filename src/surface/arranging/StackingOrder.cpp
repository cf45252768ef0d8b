/*
 * Keeps the order of controls in the list, their BringToTop property and the order of their
 * windows in step. Among controls with BringToTop, and among shapes, the last in the list lies
 * uppermost; among the others it is the first. Moves to front or back therefore set the property
 * before they choose the end of the list, through MoveInControlList. Changed containers gather in
 * painter.stale, and a posted message lets OrderWindows arrange their windows in one go.
 */
#include "surface/arranging/StackingOrder.h"

#include "painted/ObjectPlaces.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SurfaceMessages.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "surface/arranging/ControlOrder.h"

namespace {

// What is no ground, while no inherited control lies there.
bool TakesNewOnTop(ControlObject const& parent)
{
    // Looking at the first child alone relies on inherited children coming before the object's
    // own.
    auto const& siblings = parent.GetChildren();
    return parent.GetTypeCode() != SystemType::Tab && (siblings.empty() || !siblings.front()->IsInherited());
}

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
    // With a button, a group box and a shape in this order, the result is the group box if group
    // boxes count and the shape if not. When the last child is no ground there is none, and an
    // insertion before it goes to the end.
    auto const& siblings = parent.GetChildren();
    ControlObject* first = nullptr;
    for (auto child = siblings.rbegin(); child != siblings.rend() && !(*child)->IsInherited()
         && (withGroupBoxes ? IsGround(**child) : IsShape(**child));
         ++child)
        first = child->get();
    return first;
}

void OrderWindowsIn(ControlObject const& container)
{
    // HWND_TOP is null, and so is the previous window of the topmost one, so the comparison in
    // putBelow also spares the first window a needless call.
    Window above = HWND_TOP;
    auto const putBelow = [&](ControlObject const& child) {
        Window const window = child.GetAttributes().window;
        if (window && GetWindow(window, GW_HWNDPREV) != above)
            SetWindowPos(window, above, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        above = window ? window : above;
    };
    // The children A, B, C, D, of which B and D have BringToTop, are stacked D, B, A, C from the
    // top. Children without a window are passed over.
    auto const& children = container.GetChildren();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if ((*child)->GetAttributes().bringToTop)
            putBelow(**child);
    for (auto const& child : children)
        if (!child->GetAttributes().bringToTop)
            putBelow(*child);
}

// What can be moved, the uppermost first.
std::vector<ControlObject*> SelectedFromTop(PainterRecord& painter)
{
    std::vector<ControlObject*> objects;
    for (auto& object : painter.controlList)
        if (painter.selectionList.Contains(object) && !object.IsInherited())
            objects.push_back(&object);
    // These lie the higher the later they come in the list, so their part is reversed while the
    // rest keeps its order.
    auto const liesUnderNext
        = [](ControlObject const* object) { return object->GetAttributes().bringToTop || IsShape(*object); };
    auto const others = std::ranges::stable_partition(objects, liesUnderNext);
    std::reverse(objects.begin(), others.begin());
    return objects;
}

// Whether it has "BringToTop" there. A group box stays behind the controls in it.
bool IsOnTopIn(Layer layer, PainterRecord const& painter, ControlObject const& object)
{
    bool const isOnTop = object.GetAttributes().bringToTop;
    if (IsShape(object))
        return isOnTop;
    // In a form, a control that lies over inherited ones needs the property even at the back, or
    // it would vanish behind them.
    if (painter.kind.isForm && NeedsTopLayer(painter, object, *object.parent))
        return true;
    return layer == Layer::front && (isOnTop || !IsGroupBox(object));
}

void MoveToLayer(PainterRecord& painter, ControlObject& object, Layer layer)
{
    bool const isOnTop = IsOnTopIn(layer, painter, object);
    if (object.GetAttributes().bringToTop != isOnTop)
        object.SetPropertyLong(Property::BringToTop, isOnTop);
    // A control with BringToTop goes to the end of the list for the front and before the first own
    // one for the back; a group box without it goes the opposite way. The property has to be
    // settled first, since it decides which end is uppermost.
    bool const isLastUppermost = IsShape(object) || isOnTop;
    bool const goesLast = isLastUppermost == (layer == Layer::front);
    MoveInControlList(painter, object, *object.parent, goesLast ? nullptr : FirstOwn(*object.parent));
    // The list may not have changed when only the property did, so the window order is invalidated
    // here as well.
    painter.InvalidateWindowOrder(object);
}

}

ControlObject* SuccessorOfNew(ControlObject const& object, ControlObject const& parent)
{
    auto const& siblings = parent.GetChildren();
    // Null stands for the end of the list, where a shape lies over the other shapes and a page
    // comes behind the other pages.
    if (siblings.empty() || IsShape(object) || parent.GetTypeCode() == SystemType::Tab)
        return nullptr;
    if (IsGroupBox(object))
        return object.GetAttributes().bringToTop ? FirstOwn(parent) : FirstOfGround(parent, false);
    // Before the first child a new control is uppermost. Where inherited controls come first it
    // cannot go there, and is put behind the other controls but before the ground at the end.
    return TakesNewOnTop(parent) ? siblings.front().get() : FirstOfGround(parent, true);
}

bool IsGround(ControlObject const& object) { return IsShape(object) || IsGroupBox(object); }

bool NeedsTopLayer(PainterRecord const& painter, ControlObject const& object, ControlObject const& parent)
{
    // Outside forms a group box may stay below inherited controls; in a form it needs the top
    // layer like other controls.
    bool const canLieBelow = IsShape(object) || (IsGroupBox(object) && !painter.kind.isForm);
    return parent.GetTypeCode() != SystemType::Tab && !canLieBelow && !TakesNewOnTop(parent);
}

ControlObject* StackedCopies::SuccessorOf(ControlObject& copy, ControlObject const& parent, std::size_t place)
{
    int const layer = IsShape(copy) ? 2 : IsGroupBox(copy) ? 1 : 0;
    // The map is sorted by parent, layer and the original's place, so neighbours in it are
    // neighbours in the stack. For the places 5, 2, 9 in turn, the first goes where a new control
    // would, 2 goes before 5, and 9 finds no later copy and goes behind 5. Earlier copies must
    // already be in the control list, since GetNext is read from them.
    auto const own = copies.emplace(Place { &parent, layer, place }, &copy).first;
    auto const isBeside = [&](auto const& other) {
        return std::get<0>(other.first) == &parent && std::get<1>(other.first) == layer;
    };
    if (auto const next = std::next(own); next != copies.end() && isBeside(*next))
        return next->second;
    if (own != copies.begin() && isBeside(*std::prev(own)))
        return std::prev(own)->second->GetNext();
    return SuccessorOfNew(copy, parent);
}

void MoveTo(PainterRecord& painter, std::vector<ControlObject*> const& objects, Layer layer)
{
    UndoGroup const step(painter.services.GetService<UndoManager>());
    for (auto* const object : objects)
        MoveToLayer(painter, *object, layer);
}

void MoveSelectionTo(PainterRecord& painter, Layer layer)
{
    // The list comes uppermost first, which suits a move to the back: each object goes beneath the
    // one before it.
    auto objects = SelectedFromTop(painter);
    if (objects.empty())
        return;
    if (layer == Layer::front) // each comes to lie beyond the one before it, and so they keep their order
        std::ranges::reverse(objects);
    MoveTo(painter, objects, layer);
    painter.TellViews(NotifyCode::NamesChanged);
}

void OrderPages(PainterRecord& painter, ControlObject& tab, std::vector<std::string> const& names)
{
    UndoGroup const step(painter.services.GetService<UndoManager>());
    auto const& pages = tab.GetChildren();
    auto* next = pages.empty() ? nullptr : pages.front().get(); // the page that comes now
    while (
        next && next->IsInherited()) // these keep their places: the text of a descendant tells its own only
        next = next->GetNext();
    for (auto const& name : names) {
        auto const named
            = std::ranges::find_if(pages, [&](auto const& page) { return page->GetName() == name; });
        if (named == pages.end() || (*named)->IsInherited())
            continue;
        auto& page = **named;
        // A page that is already due stays and only the expected one advances. To get C, A, B from
        // A, B, C, C is moved before A, and then A and B are found in place: one move in all.
        if (&page == next) {
            next = page.GetNext();
            continue;
        }
        MoveInControlList(painter, page, tab, next);
    }
    // MoveInControlList arranges the pages only when one moves, so this covers an order that
    // needed no move.
    tab.ArrangePages();
    if (!std::ranges::equal(names, pages, {}, {}, [](auto const& page) { return page->GetName(); }))
        sysShowMessage(painter.environment, TextId::InheritedStays);
}

void WindowOrderChanged(PainterRecord& painter, ControlObject& moved)
{
    if (!painter.surfaceWindow || !moved.parent)
        return;
    if (IsShape(moved))
        return painter.InvalidatePaintedObject(moved);
    // Only the first stale container posts the message; those that follow join the set and are
    // served by the same one. Shapes are just repainted.
    if (painter.stale.containers.empty())
        PostMessage(painter.surfaceWindow, orderWindows);
    painter.stale.containers.insert(moved.parent);
}

void OrderWindows(PainterRecord& painter)
{
    // The set is emptied before the work, so a later change finds it empty and posts a new
    // message.
    for (auto const* const container : std::exchange(painter.stale.containers, {}))
        OrderWindowsIn(*container);
}
