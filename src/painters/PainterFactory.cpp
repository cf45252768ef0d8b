/*
 * Opens a new painter for a kind number, or puts another object into a painter that is already
 * there. For a new one, the number selects a row of paintedKinds, the request is checked against
 * it, and the row makes the painter. For an existing one, changes are settled first.
 */
#include "KVUDO90.h"
#include "foundation/HeldObject.h"
#include "foundation/StartAndStop.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painters/PaintedKinds.h"
#include "painters/PainterFrameBase.h"
#include "painters/SaveQuestion.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/MessageLoop.h"
#include "resources/TextIds.h"
#include "surface/opening/PaintedObject.h"

#include <algorithm>

// What belongs to an object has a number of its own, and the same painter.
static int NumberOfKind(int painterKind)
{
    return painterKind == PainterKind::FunctionOfObject ? int { PainterKind::Function }
        : painterKind == PainterKind::StructureOfObject ? int { PainterKind::Structure }
                                                        : painterKind;
}

static bool HasLibrary(PainterOpenRequest const& request, Environment& environment)
{
    if (request.library.empty() || vmFileExists(request.library)) // without one, all libraries are meant
        return true;
    sysMessageBox(environment, {}, LoadString(TextId::NoLibraryCaption), MB_ICONHAND, TextId::NoLibrary,
        request.library);
    return false;
}

// An action not listed here is refused, so a new one has to be added before it can open anything.
static bool CanDo(PaintedKind const& kind, int action)
{
    switch (action) {
    case PainterOpenRequest::edit:
    case PainterOpenRequest::create:
        return true;
    case PainterOpenRequest::inherit:
        return kind.Entry().canBeInherited;
    case PainterOpenRequest::inheritForm:
        return kind.isForm;
    default:
        return false;
    }
}

Window KVWS_Create(
    int, int number, int shellArgument, PainterOpenRequest const* request, Environment& environment)
{
    auto const kind = std::ranges::find_if(paintedKinds,
        [number](auto const* each) { return each->Entry().painterKind == NumberOfKind(number); });
    // The order matters: the row is used only after the test against end(), and a missing library
    // is reported before the action is judged.
    if (!IsLibraryStarted() || !environment.mainWindow || kind == paintedKinds.end()
        || (request && (!HasLibrary(*request, environment) || !CanDo(**kind, request->action))))
        return {};
    // Keeps the number as asked: FunctionOfObject finds the row for Function, but the painter
    // still sees FunctionOfObject.
    PainterStart start { number, shellArgument };
    if (request)
        start.wanted = *request;
    return PainterFrameBase::Open((*kind)->makePainter(environment, std::move(start)));
}

bool KVWS_CreatePaintSurface(PainterRecord& painter, PainterOpenRequest const& request)
{
    if (CurrentModalWait()) // about something of the present object
        return false;
    // The window may close while the question is up, so it is checked before the painter is used
    // again.
    HeldObject const held(painter.painterWindow);
    return AskToSave(painter, Changes::mayBeLost) && held.HasWindow() && OpenPaintedObject(painter, request);
}
