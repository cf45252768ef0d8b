/*
 * Wraps the questions and messages about library entries (choosing one to open, choosing where to
 * save, confirming a replacement, reporting a failed load) as plain functions. Choices come back
 * as optionals or a bool, so the caller has to deal with a missing answer before it goes on.
 */
#include "platform/system/LibraryDialogs.h"
#include "platform/system/PainterWindows.h"

#include "platform/CodePage.h"
#include "platform/runtime/Source.h"
#include "platform/system/ShellResources.h"
#include "platform/system/UserMessages.h"
#include "platform/system/libraries/OpenDialog.h"
#include "platform/system/libraries/SaveDialog.h"

std::optional<PainterOpenRequest> libSelectObjectDialog(
    Environment& environment, EntryKind kind, Window owner, ChooseFor purpose)
{
    return OpenDialog(environment, kind, purpose).Ask(owner);
}

std::optional<SaveChoice> libSaveAsDialog(Environment& environment, EntryKind kind, Window owner,
    std::string_view name, std::string_view library, AskForName ask)
{
    // With an empty library there is no place to store the object yet, so the dialog comes up even
    // for whenMissing.
    if (ask == AskForName::whenMissing && !library.empty()) // it is stored there under that name
        return SaveChoice { std::string(name), std::string(library), {} };
    sysBringToFront(environment, owner);
    return SaveDialog(environment, kind, { std::string(name), std::string(library) }).Ask(owner);
}

bool libMayReplaceNewer(Environment& environment, EntryKind kind, Window owner, std::string_view name)
{
    std::string const kindName = RowOf(kind).name;
    // MB_DEFBUTTON2 makes No the default, so a hasty Enter replaces nothing; any result but IDYES
    // counts as a refusal.
    return sysMessageBox(environment, owner, kindName, MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2,
               LibraryDialog::replaceNewer, lowerName(kindName), name)
        == IDYES;
}

void libReportOpenFailure(
    Environment& environment, Window owner, std::string_view caption, std::string_view name)
{
    sysMessageBox(environment, owner, caption, MB_ICONEXCLAMATION, openFailureText, name,
        DescribeFailure(vmGetSourceFailure(environment.runtime)));
}
