/*
 * Takes objects off the surface and puts them back, for adding, deleting, undo and redo alike. A
 * unit is a switch: while absent is empty, the painter's lists own the object, otherwise the unit
 * does, and Swap changes from one to the other whichever change was recorded. Deletion makes one
 * unit for each outermost target within an undo group. The window functions at the end serve both
 * new controls and those that come back.
 */
#include "surface/adding/ControlAddDeleteUnit.h"

#include "controls/GridRules.h"
#include "foundation/HeldObject.h"
#include "painted/BandPlaces.h"
#include "painted/HostObjects.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "surface/arranging/TabOrder.h"
#include "symbols/SymbolAttributeServer.h"

#include <set>

namespace {

// The end for none.
auto PlaceOfNonVisual(PainterRecord& painter, ControlObject const* object)
{
    return std::ranges::find(painter.nonVisualObjects, object, &std::unique_ptr<ControlObject>::get);
}

template<class Call>
void ForEachIn(ControlObject& object, Call call)
{
    // Relies on the list having the contents of an object right before the object itself, so the
    // object comes last. It must also work on an absent object, as the destructor and PutBack walk
    // through one.
    for (auto each = ControlList::FirstIn(&object); &*each != &object; ++each)
        call(*each);
    call(object);
}

}

ControlAddDeleteUnit::ControlAddDeleteUnit(PainterRecord& record, ControlObject& target, Change kind)
    : painter(record)
    , object(target)
    , container(target.parent)
    , change(kind)
{
    // An added object is already in its place and stays there until the first Undo.
    if (change == Change::deleted)
        TakeOut();
}

ControlAddDeleteUnit::~ControlAddDeleteUnit()
{
    // An object that is present belongs to the painter and outlives the unit.
    if (!absent)
        return;
    // Gathered while the objects still exist; the views and the server hear of the classes only
    // after the objects are gone.
    std::vector<ClassRef> classes;
    ForEachIn(*absent, [&](ControlObject& each) {
        if (each.IsDeclaredHere()) // else its class belongs to a user object
            classes.push_back(each.GetClassRef());
    });
    absent.reset();
    painter.TellViews(NotifyCode::ClassesGone, &classes);
    if (auto* const server = painter.services.GetService<SymbolAttributeServer>())
        for (auto const ref : classes)
            server->ReleaseClassType(ref);
}

std::string ControlAddDeleteUnit::Description() const
{
    return change == Change::added ? painter.kind.AddStep() : painter.kind.DeleteStep();
}

bool ControlAddDeleteUnit::Swap()
{
    // Asks where the object is, not which change this was: the first Undo of an addition takes
    // out, that of a deletion puts back.
    if (absent)
        PutBack();
    else
        TakeOut();
    return true;
}

void ControlAddDeleteUnit::TakeOut()
{
    SelectionChange selection(painter);
    ForEachIn(object, [&](ControlObject& each) { selection.Remove(each); });
    painter.Forget(object);
    painter.InvalidatePaintedObject(object);
    object.DestroyControlWindow();

    // Each time the object goes, its names are read afresh, as they may have changed since the
    // last time.
    names.clear();
    ForEachIn(object, [&](ControlObject& each) {
        // Kept for inherited parts too, though only those declared here are hidden: PutBack steps
        // through the names in the same walk, and a gap would shift all that follow.
        names.push_back(each.GetName());
        if (each.IsDeclaredHere())
            each.GetSymbol().Hide();
    });
    if (container) {
        // Read before Take, while the object still has its neighbour. The pointer can serve later
        // because steps are undone in reverse order, which brings the list back to this state
        // first.
        successor = object.GetNext();
        absent = painter.controlList.Take(object);
        container->ArrangePages();
    } else {
        auto const place = PlaceOfNonVisual(painter, &object);
        absent = std::move(*place);
        // The move has left an empty pointer in the list, which has to go. If nothing follows, the
        // successor is null, and PutBack then inserts at the end.
        auto const next = painter.nonVisualObjects.erase(place);
        successor = next == painter.nonVisualObjects.end() ? nullptr : next->get();
    }
    painter.TellViews(NotifyCode::NamesChanged);
}

void ControlAddDeleteUnit::PutBack()
{
    auto name = names.begin();
    ForEachIn(object, [&](ControlObject& each) {
        if (each.IsDeclaredHere())
            each.GetSymbol().SetName(*name);
        ++name;
    });
    if (container) {
        painter.controlList.Insert(std::move(absent), *container, successor);
        ShowControl(painter, object);
    } else {
        painter.nonVisualObjects.insert(PlaceOfNonVisual(painter, successor), std::move(absent));
    }
    painter.TellViews(NotifyCode::NamesChanged);
}

void InsertNewControl(PainterRecord& painter, std::unique_ptr<ControlObject> control,
    ControlObject& container, ControlObject* successor)
{
    // Inserted before the unit is made, since the unit reads the parent when constructed.
    auto& added = painter.controlList.Insert(std::move(control), container, successor);
    auto* const undo = painter.services.GetService<UndoManager>();
    undo->Add(std::make_shared<ControlAddDeleteUnit>(painter, added, ControlAddDeleteUnit::Change::added));
    painter.SetModified();
}

void DeleteControls(PainterRecord& painter, std::vector<ControlObject*> targets, TabGaps gaps)
{
    AddHeadings(targets);
    // What lies inside another target goes with it; a unit of its own would take it out twice.
    targets = OutermostOf(std::move(targets));
    if (targets.empty())
        return;
    auto* const undo = painter.services.GetService<UndoManager>();
    UndoGroup const step(undo, painter.kind.DeleteStep()); // first: it brings the selection back
    ChangedTogether const together(painter, targets.size());
    // This temporary ends with the statement, before the first unit makes a SelectionChange of its
    // own.
    SelectionChange(painter).Clear();
    std::set<ControlObject*> numbered;
    for (auto* const target : targets) {
        bool const isField = target->parent && IsBand(*target->parent);
        // Noted before the unit is made, which takes the target out at once. A field counts for
        // its band, anything else for the main object, also a non-visual object, which has no
        // parent.
        numbered.insert(isField ? target->parent : painter.mainObject);
        undo->Add(
            std::make_shared<ControlAddDeleteUnit>(painter, *target, ControlAddDeleteUnit::Change::deleted));
    }
    // Once for each container, after all targets have gone: if 20 leaves 10, 20, 30, the others
    // become 10 and 20.
    for (auto* const container : numbered) {
        if (gaps == TabGaps::close)
            RenumberTabOrder(*container);
        ArrangeColumns(*container);
    }
    painter.SetModified();
}

void DeleteForHost(PainterRecord& painter, ControlObject& object)
{
    HeldObject const held(painter.painterWindow);
    if (IsPlacedOn(painter, object) && !object.IsInherited() && !IsNeverSelected(object)
        && !painter.mainObject->HasLockedLayout())
        DeleteControls(painter, { &object });
}

void CreateControlWindows(ControlObject& control, Window container)
{
    // Without a window of its own a control can be no parent, so its children are left out too.
    if (!container || !control.CreateControlWindow(container))
        return;
    for (auto const& child : control.GetChildren())
        CreateControlWindows(*child, control.GetAttributes().window);
    // Only now do all the pages have their windows.
    control.ArrangePages();
}

void ShowControl(PainterRecord& painter, ControlObject& control)
{
    // Needs a parent, so non-visual objects must not come here.
    auto& container = *control.parent;
    CreateControlWindows(control, container.GetAttributes().window);
    container.ArrangePages();
    // Its window was made after those of its neighbours and so lies below them, whatever its place
    // in the list.
    painter.InvalidateWindowOrder(control);
    painter.InvalidatePaintedObject(control);
}
