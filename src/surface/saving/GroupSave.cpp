/*
 * Takes a painter through a save, or through a compile for a preview. The views first commit their
 * edits, then the kind's own check runs, the views are asked, and the library dialog calls
 * SaveObject with the chosen place. A refusal at one step ends the whole. Messages and dialogs can
 * close the painter meanwhile, so the held window is asked again before the painter is used
 * further.
 */
#include "KVUDO90.h"
#include "foundation/HeldObject.h"
#include "painted/Captions.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/Notifications.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/runtime/Classes.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "surface/saving/Saving.h"

// Holds just for kinds that have a text for this question. An object without a library yet is not
// out of the path.
static bool IsOutOfPath(PainterRecord const& painter, std::string const& library)
{
    auto const& searched = painter.environment.runtime.libraryList;
    return painter.kind.texts.notInPath != TextId {} && !library.empty()
        && FindLibrary(searched, library) == searched.end();
}

static bool Save(PainterRecord& painter, HeldObject const& held, SaveUnder name, SaveFor purpose)
{
    auto& environment = painter.environment;
    if (painter.TellViews(NotifyCode::CommitEdits) == Answer::refused)
        return false;
    auto const& steps = painter.kind.steps;
    if (!held.HasWindow())
        return false;
    if (steps.beforeSaving && !steps.beforeSaving(painter))
        return false;
    // A preview compiles what is painted now; it neither asks the views about saving nor needs a
    // name or a library.
    if (purpose == SaveFor::preview)
        return CompileObject(painter);
    if (!AskViewsToSave(painter) || !held.HasWindow()) // before the developer chooses a name in vain
        return false;
    auto const library = GetObjectLibrary(painter);
    // Yes leads on to the dialog for a new name and place, and another answer cancels the save.
    if (name == SaveUnder::sameName && IsOutOfPath(painter, library)) {
        if (sysMessageBox(environment, painter.painterWindow, GetKindName(painter),
                MB_YESNO | MB_ICONQUESTION, painter.kind.texts.notInPath, library)
                != IDYES
            || !held.HasWindow())
            return false;
        name = SaveUnder::newName;
    }
    // An untitled object has no name to offer, so its kind may propose one.
    auto const propose = painter.isUntitled ? steps.proposeName : nullptr;
    SavedKind const kind { painter.kind.entryKind,
        vmGetSystemType(environment.runtime, painter.entry.Object()) };
    // The dialog may have been open for long, so the window is checked once more before the choice
    // is carried out.
    return libSaveAsDialog(environment, kind, painter.frameWindow,
        propose ? propose(painter) : GetObjectName(painter), library,
        name == SaveUnder::newName ? AskForName::always : AskForName::whenMissing,
        [&](SaveChoice const& choice) { return held.HasWindow() && SaveObject(painter, choice); });
}

// False also when the developer cancels. The caller must not take the painter to exist still after
// that.
bool KVWS_GroupSave(PainterRecord& painter, SaveUnder name, SaveFor purpose)
{
    if (!painter.mainObject) // it comes with a message that still waits
        return false;
    // Taken before the first step, because afterwards the painter itself can't be asked whether it
    // is still there.
    HeldObject const held(painter.painterWindow);
    bool const isDone = Save(painter, held, name, purpose);
    if (!isDone && held.HasWindow()) // the reason is seen there
        sysBringToFront(painter.environment, painter.frameWindow);
    return isDone;
}
