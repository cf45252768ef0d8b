/*
 * Opens an application for editing and makes it the current one first if it is not. The painter
 * puts its record and itself, as the one who shows the sheet, among the services, and the sheet
 * later edits that same record. A change of application is refused while certain other painters
 * are open, and saving under another name is refused while several objects are open.
 */
#include "painters/ApplicationPainter.h"

#include "painted/PaintedKind.h"
#include "painters/ApplicationPages.h"
#include "painters/PaintedKinds.h"
#include "platform/CodePage.h"
#include "platform/development/CommandIds.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/runtime/PainterClaims.h"
#include "platform/system/Application.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "resources/TextIds.h"

namespace {

// Name and library must both agree: an application of the same name in another library is a
// different one.
bool IsCurrent(Environment& environment, PainterOpenRequest const* request)
{
    auto const& current = CurrentApplication(environment);
    return SameName(request->entry, current.name) && IsSameLibrary(request->library, current.path);
}

void TellOthersAreOpen(Environment& environment, Window owner, unsigned icon)
{
    sysMessageBox(environment, owner, LoadString(TextId::ApplicationMessageCaption), icon,
        TextId::ApplicationNeedsOthersClosed);
}

}

ApplicationPainter::ApplicationPainter(Environment& shell, PainterStart start)
    : LayoutPainterBase(shell, applicationKind, std::move(start))
{
    // The base class is constructed before the application member, so its constructor cannot use
    // these services yet; they exist only from here on.
    services.RegisterService<ApplicationRecord>(application);
    services.RegisterService<ApplicationSheet>(*this);
}

// The order matters: the current application is accepted without asking anybody, and the switch is
// made only after both questions to the painters have been answered with no.
bool ApplicationPainter::Accepts(PainterStart const& start)
{
    if (!start.wanted || start.wanted->action != PainterOpenRequest::edit)
        return false;
    if (IsCurrent(environment, &*start.wanted))
        return true;
    if (sysAskPainterState(environment, PainterMessage::FindPainter, applicationKind.frame.painterType)) {
        TellOthersAreOpen(environment, {}, MB_ICONHAND);
        return false;
    }
    if (sysAskPainterState(environment, PainterMessage::ApplicationChanging))
        return false; // the mistake is seen
    // Past this point the current application has changed, even though the painter is only being
    // opened.
    if (devMakeApplicationCurrent(environment, start.wanted->entry, start.wanted->library))
        return true;
    libReportOpenFailure(environment, {}, LoadString(TextId::ApplicationMessageCaption), start.wanted->entry);
    return false;
}

void ApplicationPainter::OnCommand(Command const& command)
{
    // Compared by the standard command, so a command of the painter's own that stands for Save As
    // is caught too. One open object is allowed: with a count of 1 the command goes on to the base
    // class, with 2 the message appears.
    if (record.kind.StandardCommand(command.id) == CommandId::FileSaveAs
        && vmCountOpenObjects(environment.runtime) > 1)
        TellOthersAreOpen(environment, record.frameWindow, MB_ICONEXCLAMATION);
    else
        LayoutPainterBase::OnCommand(command);
}

void ApplicationPainter::ShowSheet() { EditApplicationRecord(record); }
