#include "painted/SelectionChange.h"

#include "KVUDO90.h"
#include "painted/BandPlaces.h"
#include "painted/GridsheetRoles.h"
#include "painted/HostObjects.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/ScriptCommand.h"
#include "painted/SurfaceScrolling.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/windows/Input.h"
#include "platform/windows/Messages.h"

#include <unordered_set>

namespace {

bool IsNonVisual(ControlObject const& object) { return !object.parent && !object.IsMainObject(); }

bool IsSelectable(ControlObject const& object)
{
    return object.parent && object.IsDeclaredHere() && !IsNeverSelected(object);
}

bool IsOnHiddenPage(PainterRecord const& painter, ControlObject const& object)
{
    for (auto const* each = &object; each; each = each->parent)
        if (each->IsTabPage() && !IsOnScreen(painter, *each))
            return true;
    return false;
}

// What was chosen by its name, say, or pasted. Of several objects one in sight is enough.
void BringIntoSight(PainterRecord const& painter)
{
    auto const& selected = painter.selectionList;
    if (std::ranges::all_of(selected, [&](auto const* each) { return IsOnHiddenPage(painter, *each); }))
        for (auto const* each = selected.First(); each; each = each->parent)
            if (each->IsTabPage())
                each->parent->ShowPage(*each);
    ScrollToSelection(painter);
}

void TellViews(PainterRecord& painter)
{
    auto const shown = ShownObjects(painter).front()->GetClassRef();
    painter.TellViews(NotifyCode::RefreshList, ListRefresh { ViewCode::eventList, shown, true });
    painter.TellViews(NotifyCode::ObjectSelected, ClassRef(shown));
}

// What is typed in the style bar was meant for what was selected before.
void LeaveStyleBar(PainterRecord const& painter)
{
    if (sysIsFrameActive(painter.environment, painter.frameWindow))
        sysForwardKey(painter.environment, GetFocus(), VK_RETURN);
}

void FollowUp(PainterRecord& painter)
{
    if (!painter.mainObject)
        return;
    LeaveStyleBar(painter);
    painter.ResetStatusLine();
    if (auto const shown = ShownObjects(painter); shown.size() == 1)
        ShowScriptCommand(painter, *shown.front());
    TellViews(painter);
    if (!std::exchange(painter.selectionList.isFollowed, true))
        PostMessage(painter.painterWindow, WM_COMMAND, CommandId::AfterSelection);
}

// Objects are kept by their classes: they may be gone when a selection comes back.
class SelectionOfSteps final : public UndoContext {
public:
    explicit SelectionOfSteps(PainterRecord& record)
        : painter(record)
    {
    }

    void Show() override
    {
        if (IsLayoutHidden(painter))
            painter.services.GetService<LayoutManager>()->UncoverView(ViewCode::layout);
    }

    Ref<void> Gather(std::size_t units) override { return std::make_shared<ChangedTogether>(painter, units); }

    std::any Selection() const override
    {
        Kept kept;
        for (auto const* const object : ShownObjects(painter))
            kept.push_back(object->GetSymbol().shared_from_this());
        return kept;
    }

    void Select(std::any const& kept) override
    {
        std::vector<ControlObject*> objects;
        for (auto const& symbol : std::any_cast<Kept const&>(kept))
            if (auto* const object = painter.Find(symbol->GetTypeRef()))
                objects.push_back(object);
        if (std::ranges::equal(objects, painter.selectionList) && painter.selectionList.NonVisual().empty())
            return BringIntoSight(painter);
        SelectionChange change(painter);
        change.Clear();
        for (auto* const object : objects)
            change.Add(*object);
    }

private:
    using Kept = std::vector<Ref<ClassTypeSymbol>>; // also while the object gets its first name

    PainterRecord& painter;
};

}

ChangedTogether::ChangedTogether(PainterRecord& painter, std::size_t objects)
    : selection(painter)
    , names(*painter.services.GetService<NotificationHub>())
{
    constexpr std::size_t many = 50; // below that, drawing all others anew would take longer
    if (objects >= many)
        drawing.emplace(painter.surfaceWindow);
}

SelectionChange::SelectionChange(PainterRecord& changed)
    : painter(changed)
{
    ++painter.selectionList.openChanges;
}

SelectionChange::~SelectionChange()
{
    auto& selection = painter.selectionList;
    if (--selection.openChanges > 0)
        return;
    if (std::exchange(selection.hasGrown, false))
        BringIntoSight(painter);
    bool const isStatusStale = std::exchange(selection.isStatusStale, false);
    if (std::exchange(selection.hasChanged, false))
        FollowUp(painter);
    else if (isStatusStale)
        painter.ResetStatusLine();
}

void SelectionChange::Add(ControlObject& object)
{
    if (IsNonVisual(object)) {
        if (!painter.selectionList.IsEmpty())
            Clear();
        return painter.selectionList.AddNonVisual(object);
    }
    if (!IsSelectable(object) || !painter.selectionList.Add(object))
        return;
    painter.currentObject = &object;
    painter.InvalidatePaintedObject(object);
}

void SelectionChange::Remove(ControlObject& object)
{
    painter.selectionList.RemoveNonVisual(object);
    if (!painter.selectionList.Remove(object))
        return;
    painter.currentObject = painter.selectionList.First();
    painter.InvalidatePaintedObject(object);
}

void SelectionChange::Clear()
{
    for (auto* const object : painter.selectionList.TakeAll())
        painter.InvalidatePaintedObject(*object);
    painter.currentObject = nullptr;
}

std::vector<ControlObject*> ShownObjects(PainterRecord const& painter)
{
    std::vector<ControlObject*> objects(painter.selectionList.begin(), painter.selectionList.end());
    if (objects.empty())
        objects = painter.selectionList.NonVisual();
    if (objects.empty() && painter.mainObject)
        objects.push_back(painter.mainObject);
    return objects;
}

std::vector<ControlObject*> OutermostOf(std::vector<ControlObject*> objects)
{
    std::unordered_set<ControlObject const*> const all(objects.begin(), objects.end());
    std::erase_if(objects, [&](ControlObject const* object) {
        auto const* container = object->parent;
        while (container && !all.contains(container))
            container = container->parent;
        return container;
    });
    return objects;
}

void SelectPaintedObject(PainterRecord& painter)
{
    SelectionChange(painter).Clear();
    FollowUp(painter);
}

void KVWS_UtilSelectObject(PainterRecord& painter, ControlObject& object, bool select)
{
    if (!HasObject(painter, object))
        return;
    SelectionChange change(painter);
    if (select)
        change.Add(object);
    else
        change.Remove(object);
}

void KVWS_SelectObject(PainterRecord& painter, ControlObject& object)
{
    KVWS_UtilSelectObject(painter, object, true);
}

void SelectOnly(PainterRecord& painter, ControlObject& object)
{
    SelectionChange change(painter);
    change.Clear();
    change.Add(object);
}

using FoundObjects = std::vector<std::pair<Point, ControlObject*>>; // with their places on the surface

// The first one leads when they are arranged: the uppermost, or the left one of a row.
static void SelectAsTheyLie(PainterRecord& painter, FoundObjects found)
{
    SelectionChange change(painter);
    if (found.empty())
        return;
    auto const extent = [&](int Point::*along) {
        auto const at = [along](auto const& each) { return each.first.*along; };
        auto const [first, last] = std::ranges::minmax_element(found, {}, at);
        return at(*last) - at(*first);
    };
    auto const along = extent(&Point::x) > extent(&Point::y) ? &Point::x : &Point::y;
    std::ranges::stable_sort(found, {}, [along](auto const& each) { return each.first.*along; });
    for (auto const& [place, object] : found)
        change.Add(*object);
}

void SelectAll(PainterRecord& painter)
{
    ChangedTogether const together(painter, painter.mainObject->GetChildren().size());
    FoundObjects found;
    for (auto& object : painter.controlList)
        if (object.parent && painter.IsShown(object))
            found.emplace_back(AreaOf(object).TopLeft() + OriginOf(painter, *object.parent), &object);
    SelectAsTheyLie(painter, std::move(found));
}

void SelectInRect(PainterRecord& painter, Rect surface)
{
    FoundObjects touched;
    auto const addFrom = [&](ControlObject const& container) {
        Point const origin = OriginOf(painter, container);
        for (auto const& object : container.GetChildren())
            if (Rect const area = AreaOf(*object).Offset(origin);
                painter.IsShown(*object) && !FillsWindow(*object) && !area.Intersected(surface).IsEmpty())
                touched.emplace_back(area.TopLeft(), object.get());
    };
    addFrom(*painter.mainObject);
    SelectionChange change(painter);
    for (auto const& child : painter.mainObject->GetChildren()) {
        if (IsBand(*child))
            addFrom(*child);
        if (!FillsWindow(*child))
            continue;
        for (auto const& band : GridsheetIn(*child)->GetChildren())
            addFrom(*band);
        if (!touched.empty())
            change.Remove(*child); // the press has selected it
    }
    SelectAsTheyLie(painter, std::move(touched));
}

void SelectNextByTab(PainterRecord& painter, Step step)
{
    std::vector<ControlObject*> objects;
    for (auto& object : painter.controlList)
        if (object.IsMainObject() || (IsSelectable(object) && painter.IsShown(object)))
            objects.push_back(&object);
    auto const count = objects.size();
    if (count == 0)
        return;
    auto const* const first = painter.selectionList.First();
    auto const place = static_cast<std::size_t>(
        std::ranges::find(objects, first ? first : painter.mainObject) - objects.begin());
    SelectOnly(painter, *objects[(place + (step == Step::forward ? 1 : count - 1)) % count]);
}

std::unique_ptr<UndoContext> MakeUndoContext(PainterRecord& painter)
{
    return std::make_unique<SelectionOfSteps>(painter);
}
