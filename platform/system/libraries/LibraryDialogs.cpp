#include "platform/system/libraries/LibraryDialogs.h"

#include "platform/CodePage.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Dependents.h"
#include "platform/runtime/Source.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/ShellResources.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/system/libraries/DependentTexts.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/system/libraries/OpenDialog.h"
#include "platform/system/libraries/SaveDialog.h"
#include "platform/windows/MessageLoop.h"

#include <algorithm>

std::optional<PainterOpenRequest> libSelectObjectDialog(
    Environment& environment, EntryKind kind, Window owner, ChooseFor purpose)
{
    return OpenDialog(environment, kind, purpose).Ask(owner);
}

// What would be lost else is found under it the next time.
static SaveChoice ChooseForDeveloper(
    Environment& environment, std::string_view name, std::string_view library)
{
    std::vector<std::string> taken;
    for (auto const& path : vmLibraryList(environment))
        if (auto const file = vmOpenLibrary(path, LibraryAccess::Read))
            for (auto const& entry : vmLibEnumEntries(*file, ".*"))
                taken.push_back(std::string(WithoutExtension(entry)));
    auto const isTaken = [&](std::string const& wanted) {
        return std::ranges::any_of(taken, [&](auto const& each) { return sameName(each, wanted); });
    };
    std::string first(name.empty() ? "unsaved" : name);
    std::ranges::replace(first, '@', '_'); // of a Gridsheet that belongs to a form
    auto const numbered = [&](int number) { // the end of a long name makes room
        auto const end
            = (library.empty() ? "" : "_unsaved") + (number > 1 ? std::to_string(number) : std::string());
        return std::string(CutAtCharacter(first, longestName - end.size())) + end;
    };
    int number = 1;
    while (isTaken(numbered(number)))
        ++number;
    auto const canBeWritten = [](std::string const& path, int tries) {
        for (; tries > 0; --tries) // another program may have locked it for a moment
            if (auto const file = vmOpenLibrary(path, LibraryAccess::Write);
                file && LibraryTransaction(*file).Commit())
                return true;
        return false;
    };
    constexpr int patience = 5;
    auto place = library.empty() ? LibraryForNew(environment) : std::string(library);
    auto others = vmLibraryList(environment);
    std::erase(others, place);
    if (!others.empty() && !canBeWritten(place, patience))
        for (auto const& other : others)
            if (canBeWritten(other, 1)) {
                place = other;
                break;
            }
    return { numbered(number), place };
}

bool libSaveAsDialog(Environment& environment, SavedKind kind, Window owner, std::string_view name,
    std::string_view library, AskForName ask, SaveAs const& save)
{
    bool const isStored = ask == AskForName::whenMissing && !library.empty(); // there, under that name
    if (isStored && save({ std::string(name), std::string(library), {} }))
        return true;
    if (IsAnybodyThere()) {
        sysBringToFront(environment, owner);
        return !isStored
            && SaveDialog(environment, kind, { std::string(name), std::string(library) }, save).Run(owner);
    }
    // Other programs that end now take names, too.
    constexpr int mostTries = 10;
    for (int tries = 0; tries < mostTries; ++tries)
        if (save(ChooseForDeveloper(environment, name, library)))
            return true;
    return false;
}

// Those who need an object of one kind can do little with another one.
static std::string DescribeChange(
    Runtime& runtime, SavedKind saved, std::string const& name, std::string const& library)
{
    auto const stored
        = saved.type ? vmLoadEntryClass(runtime, library, name, RowOf(saved.kind).type) : ClassRef();
    bool const isOther = stored && vmGetSystemType(runtime, stored) != saved.type;
    return isOther ? DescribeUsers(runtime, name) : std::string();
}

bool libMayReplace(Environment& environment, SavedKind saved, Window owner, FoundInPlace found,
    std::string const& name, std::string const& library)
{
    static constexpr TextId questions[]
        = { LibraryDialog::replace, LibraryDialog::replaceNewer, LibraryDialog::saveDeleted };
    std::string const kind = RowOf(saved.kind).name;
    auto const id = questions[static_cast<std::size_t>(found)];
    auto const question = formatText(LoadString(id), lowerName(kind), name, library)
        + DescribeChange(environment.runtime, saved, name, library);
    return sysShowMessageBox(
               environment, owner, kind, MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2, id, question)
        == IDYES;
}

bool libAddLibrary(Environment& environment, Window owner, std::string const& file)
{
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
    auto const open = vmListOpenWith(environment.runtime, path);
    if (open.empty())
        RemoveLibrary(environment, path);
    else
        sysMessageBox(environment, owner, "Library", MB_ICONEXCLAMATION, LibraryDialog::isNeeded, path,
            JoinNames(open));
}

std::optional<std::string> libSelectLibraryDialog(Environment& environment, Window owner)
{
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
