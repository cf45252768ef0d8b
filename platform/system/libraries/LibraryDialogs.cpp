/*
 * Offers the steps around libraries in which the developer has a say: choosing and saving objects,
 * adding and removing libraries, and hearing why an object did not open. OpenDialog and SaveDialog
 * do the work of the two large dialogs; here they are started, or passed over when there is
 * nothing to ask. libMayReplace puts the question before a stored object is replaced. A library
 * joins the list only if it opens, and leaves it only if nothing open needs it.
 */
#include "platform/system/libraries/LibraryDialogs.h"

#include "platform/CodePage.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Dependents.h"
#include "platform/runtime/Source.h"
#include "platform/system/ShellResources.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/system/libraries/DependentTexts.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/system/libraries/OpenDialog.h"
#include "platform/system/libraries/SaveDialog.h"

#include <algorithm>

std::optional<PainterOpenRequest> libSelectObjectDialog(
    Environment& environment, EntryKind kind, Window owner, ChooseFor purpose)
{
    return OpenDialog(environment, kind, purpose).Ask(owner);
}

bool libSaveAsDialog(Environment& environment, SavedKind kind, Window owner, std::string_view name,
    std::string_view library, AskForName ask, SaveAs const& save)
{
    // The caller gets the result of save itself, without a dialog in between.
    if (ask == AskForName::whenMissing && !library.empty()) // it is stored there under that name
        return save({ std::string(name), std::string(library), {} });
    sysBringToFront(environment, owner);
    return SaveDialog(environment, kind, { std::string(name), std::string(library) }, save).Run(owner);
}

// Those who need an object of one kind can do little with another one.
static std::string DescribeChange(
    Runtime& runtime, SavedKind saved, std::string const& name, std::string const& library)
{
    // Without a type nothing is loaded, and the question gets no addition; nor does it when the
    // stored object has the same type as the new one.
    auto const stored
        = saved.type ? vmLoadEntryClass(runtime, library, name, RowOf(saved.kind).type) : ClassRef();
    bool const isOther = stored && vmGetSystemType(runtime, stored) != saved.type;
    return isOther ? DescribeUsers(runtime, name) : std::string();
}

bool libMayReplace(Environment& environment, SavedKind saved, Window owner, FoundInPlace found,
    std::string const& name, std::string const& library)
{
    // Indexed by the value of found, so the order has to follow FoundInPlace: 0 asks replace, 1
    // replaceNewer, 2 saveDeleted.
    static constexpr TextId questions[]
        = { LibraryDialog::replace, LibraryDialog::replaceNewer, LibraryDialog::saveDeleted };
    std::string const kind = RowOf(saved.kind).name;
    auto const id = questions[static_cast<std::size_t>(found)];
    auto const question = FormatText(LoadString(id), LowerName(kind), name, library)
        + DescribeChange(environment.runtime, saved, name, library);
    // No is the default button, so a hasty Enter replaces nothing.
    return sysShowMessageBox(
               environment, owner, kind, MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2, id, question)
        == IDYES;
}

bool libAddLibrary(Environment& environment, Window owner, std::string const& file)
{
    // Opening it for reading is the whole test; the library that this gives is released again at
    // once.
    if (vmOpenLibrary(file, LibraryAccess::Read)) {
        AddLibrary(environment, file);
        return true;
    }
    sysShowMessageBox(
        environment, owner, "Library", MB_ICONEXCLAMATION, LibraryDialog::unusable, LibraryFailure());
    return false;
}

void libRemoveLibrary(Environment& environment, Window owner, std::string const& path)
{
    // The names serve twice: if there are none, the library may go, and otherwise the message
    // lists them as what has to be closed first.
    auto const open = vmListOpenWith(environment.runtime, path);
    if (open.empty())
        RemoveLibrary(environment, path);
    else
        sysMessageBox(environment, owner, "Library", MB_ICONEXCLAMATION, LibraryDialog::isNeeded, path,
            JoinNames(open));
}

std::optional<std::string> libSelectLibraryDialog(Environment& environment, Window owner)
{
    // accepts runs libAddLibrary on the chosen file, so a path that it takes is already in the
    // list when the caller gets it.
    return vmGetOpenFileName({ .owner = owner,
        .title = "Select Library",
        .filter = "Libraries (*.kvl),*.kvl,All Files (*.*),*.*,",
        .accepts = [&](auto const& file) { return libAddLibrary(environment, owner, file); } });
}

void libReportOpenFailure(
    Environment& environment, Window owner, std::string_view caption, std::string_view name)
{
    sysMessageBox(environment, owner, caption, MB_ICONEXCLAMATION, openFailureText, name,
        DescribeFailure(vmGetSourceFailure(environment.runtime)));
}
