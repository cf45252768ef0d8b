#include "surface/opening/PaintedObject.h"

#include "KVUDO90.h"
#include "foundation/HeldObject.h"
#include "painted/DesignObjects.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/runtime/Classes.h"
#include "platform/system/UserMessages.h"
#include "platform/system/libraries/PartRemarks.h"
#include "surface/NonVisualObjects.h"
#include "surface/opening/DuplicateNames.h"
#include "surface/opening/ObjectSearch.h"
#include "surface/opening/OpenedOrphans.h"
#include "surface/opening/PaneLayouts.h"
#include "surface/opening/WantedScript.h"
#include "surface/saving/BesideEntries.h"
#include "surface/saving/OpenedSource.h"
#include "symbols/SymbolAttributeServer.h"

namespace {

bool IsHeldHere(PainterRecord const& painter, PainterOpenRequest const& request)
{
    auto& runtime = painter.environment.runtime;
    return painter.mainObject && request.action == PainterOpenRequest::edit
        && SameName(request.entry, vmGetEntryName(runtime, painter.entry))
        && IsSameLibrary(request.library, vmGetClassLibrary(runtime, painter.entry));
}

// Whoever asked for another object has been asked about unsaved changes: no view asks again.
void LetGo(PainterRecord& painter)
{
    if (!painter.mainObject)
        return;
    StoreLayout(painter);
    painter.services.GetService<LayoutManager>()->EndViews();
    ReleaseAllControls(painter);
}

bool Take(PainterRecord& painter, EditedEntry entry, PainterOpenRequest const& request)
{
    UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
    painter.entry = std::move(entry);
    auto object = CreateDesignObject(painter, painter.entry.Object());
    if (!object) {
        ReleaseAllControls(painter);
        return false;
    }
    painter.SetMainObject(std::move(object));
    painter.nonVisualObjects = FindNonVisualObjects(painter);
    painter.isUntitled = request.action != PainterOpenRequest::edit;
    bool const isEmpty = request.action == PainterOpenRequest::create;
    if (isEmpty)
        painter.mainObject->InitDefaults();
    painter.SetModified(painter.isUntitled && !isEmpty); // else there is nothing to lose yet
    if (auto const finish = painter.kind.steps.afterOpening; finish && !finish(painter, request)) {
        ReleaseAllControls(painter);
        return false;
    }
    NoteOpenedSources(painter);
    return true;
}

void Show(PainterRecord& painter)
{
    ApplyStoredLayout(painter);
    KVWS_UtilSetCaption(painter);
    SelectPaintedObject(painter);
    painter.TellViews(NotifyCode::NamesChanged);
    painter.TellViews(NotifyCode::SelectionShown);
}

void TellOfParts(PainterRecord const& painter)
{
    std::vector<CompilerMessage> messages;
    libAddOutdatedParts(painter.environment, painter.entry, messages);
    if (!painter.isUntitled)
        libAddMovedParts(painter.environment, painter.entry, messages);
    sysSetMessageList(painter.environment, painter.frameWindow, std::move(messages));
}

bool Open(PainterRecord& painter, PainterOpenRequest const& request)
{
    std::optional<BusyMessage> busy(std::in_place, painter.environment, painter.kind.texts.opening);
    if (IsHeldHere(painter, request)) // it is read again
        LetGo(painter);
    auto found = FindObject(painter, request);
    if (found.entry) {
        LetGo(painter);
        if (Take(painter, std::move(found.entry), request)) {
            Show(painter);
            ShowWantedScript(painter, request);
            return true;
        }
        found.refusal = Refusal::isMissing;
    }
    busy.reset();
    ShowRefusal(painter, request, found);
    return false;
}

}

bool OpenPaintedObject(PainterRecord& painter, PainterOpenRequest const& request)
{
    HeldObject const held(painter.painterWindow);
    bool const isOpen = Open(painter, request);
    if (!held.HasWindow())
        return false;
    if (isOpen) {
        NoteBesideEntries(painter);
        CheckDuplicateNames(painter);
        CheckOrphans(painter);
        TellOfParts(painter);
    } else if (!painter.mainObject)
        PostMessage(painter.frameWindow, WM_CLOSE);
    return isOpen;
}

void ReleaseAllControls(PainterRecord& painter)
{
    painter.tracking.Cancel();
    painter.SetTool(CreateTool::none);
    if (painter.mainObject)
        painter.Forget(*painter.mainObject);
    if (auto* const undo = painter.services.GetService<UndoManager>())
        undo->Clear();
    painter.mainObject = nullptr;
    painter.currentObject = nullptr;
    SelectionChange(painter).Clear();
    painter.controlList.Clear();
    painter.nonVisualObjects.clear();
    if (auto* const server = painter.services.GetService<SymbolAttributeServer>())
        server->ForgetTypes();
    painter.gridsheetEntries.clear();
    painter.entry = {};
    painter.SetModified(false);
}
