/*
 * Holds what the views of one painter share: the painted object, its controls and non-visual
 * objects, the current object and the options. Changes are announced through the notification hub,
 * and the same way serves for questions, which a view answers with handled. Undo works on a
 * context made from this record, so the record registers it when it is made and withdraws it when
 * it goes.
 */
#include "painted/PainterRecord.h"

#include "KVUDO90.h"
#include "painted/PaintedKind.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/system/Application.h"
#include "platform/system/OwnColourDialog.h"
#include "platform/windows/Input.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Windows.h"

PainterRecord::PainterRecord(ServiceRegistry& registry, PaintedKind const& painted)
    : ControlHost(registry)
    , environment(*registry.GetService<Environment>())
    , kind(painted)
    , scriptCommand(CommandId::ScriptEdit)
    , undoContext(MakeUndoContext(*this))
{
    if (auto* const undo = services.GetService<UndoManager>())
        undo->SetContext(undoContext.get());
    ReadOptions();
    toolCursor = LoadCursor(IDC_CROSS);
}

PainterRecord::~PainterRecord()
{
    // The body runs before the members are destroyed, so the manager lets go of the context while
    // it still exists.
    if (auto* const undo = services.GetService<UndoManager>())
        undo->SetContext(nullptr);
}

void PainterRecord::SetMainObject(std::unique_ptr<ControlObject> object)
{
    // The pointer has to be taken first: after the move, object is empty.
    mainObject = object.get();
    controlList.SetMain(std::move(object));
}

ControlObject* PainterRecord::Find(ClassRef ref) const
{
    if (auto* const control = controlList.Find(ref))
        return control;
    auto const found = std::ranges::find(nonVisualObjects, ref, &ControlObject::GetClassRef);
    return found == nonVisualObjects.end() ? nullptr : found->get();
}

void PainterRecord::ApplyShowInvisibles()
{
    {
        // The inner block ends the selection change before the views are told below.
        SelectionChange selection(*this);
        for (auto& object : controlList) {
            if (object.IsVisible())
                continue;
            object.ShowOrHide();
            // Objects that are now hidden may not stay selected. The painted object itself is
            // excepted.
            if (!showInvisibles && !object.IsMainObject())
                selection.Remove(object);
        }
    }
    TellViews(NotifyCode::NamesChanged);
    TellViews(NotifyCode::SelectionShown);
}

void PainterRecord::ReadOptions()
{
    StyleDefaults const next(CurrentApplication(environment), IsDefault3D(environment));
    // Follow gets the former defaults beside the new ones, and givenDefaults already keeps the new
    // ones for the next reading.
    defaults.Follow(std::exchange(givenDefaults, next), next);
    grid.Read(environment);
    OwnColours::Read(environment);
}

bool PainterRecord::HasUnsaved() const
{
    // The views are asked only when the record itself is unmodified. Without a hub the answer is
    // none, which counts as nothing unsaved.
    return IsModified() || TellViews(NotifyCode::AskUnstored) == Answer::handled;
}

Answer PainterRecord::TellViews(NotifyCode code, Notice notice) const
{
    auto* const hub = services.GetService<NotificationHub>();
    return hub ? hub->Notify(code, notice) : Answer::none;
}

bool PainterRecord::IsViewOpen(std::string code) const
{
    return TellViews(NotifyCode::IsViewOpen, &code) == Answer::handled;
}

void PainterRecord::Forget(ControlObject const& object)
{
    // Tracking and the tab order mode end whatever the object is. The current object and the stale
    // containers are dropped only if the object holds them, so that no pointer into it remains
    // there.
    tracking.Cancel();
    tabOrderMode.reset();
    if (currentObject && object.Holds(*currentObject))
        currentObject = nullptr;
    std::erase_if(stale.containers, [&](auto const* container) { return object.Holds(*container); });
}

bool PainterRecord::IsClassInUse(ClassRef ref) const
{
    auto const isOfIt = [&](auto const& object) {
        // Climbs from the object's class through the developer's classes and stops at the one
        // asked for, or at the first that is not a developer's. An inherited class therefore
        // counts as used too.
        auto each = object->GetClassRef();
        while (each.isDeveloper() && each != ref)
            each = vmGetAncestorClass(environment.runtime, each);
        return each == ref;
    };
    return controlList.Uses(ref) || std::ranges::any_of(nonVisualObjects, isOfIt);
}

ClassRef PainterRecord::PaintedClass() const { return mainObject ? mainObject->GetClassRef() : ClassRef(); }

std::vector<ControlObject*> PainterRecord::ObjectsInPropertyList() const { return ShownObjects(*this); }

void PainterRecord::WatchDocuments()
{
    constexpr unsigned pause = 1000;
    // Ticks once a second. Calling this again replaces the timer, because the number 1 is the
    // same.
    if (painterWindow)
        SetTimer(painterWindow, 1, pause); // the only one there
}

bool PainterRecord::IsFrameActive() const
{
    // The MDI client answers with its active child, which is compared with this painter's frame.
    return Window(SendMessage(environment.mdiClient, WM_MDIGETACTIVE, {}, {})) == frameWindow;
}
