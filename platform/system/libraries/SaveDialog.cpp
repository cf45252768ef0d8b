#include "platform/system/libraries/SaveDialog.h"

#include <algorithm>

#include "platform/runtime/Catalogue.h"
#include "platform/runtime/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"

static constexpr int longestComment = 255;

// A type of the language would hide an object of its name.
static bool IsObjectName(std::string const& name)
{
    return libIsUsableName(name) && FindSystemType(name) == ClassRef::unknown;
}

SaveDialog::SaveDialog(Environment& shared, EntryKind entryKind, Place place)
    : ObjectDialog(shared, entryKind)
    , own(std::move(place))
{
    auto const isOwn = [this](std::string const& path) { return IsSameLibrary(path, own.library); };
    if (!own.library.empty() && std::ranges::none_of(libraries, isOwn))
        libraries.push_back(own.library);
}

std::optional<SaveChoice> SaveDialog::Ask(Window owner)
{
    Place const first { own.name, own.library.empty() ? LastPlace().library : own.library };
    return Run(LibraryDialog::save, owner, first) ? std::optional(choice) : std::nullopt;
}

void SaveDialog::OnStart()
{
    SetWindowText(dialog, formatText("Save %s As", kind.name));
    SendDlgItemMessage(dialog, LibraryDialog::comment, EM_LIMITTEXT, longestComment);
    if (auto const info = InfoOf(own.name))
        SetDlgItemText(dialog, LibraryDialog::comment, info->comment);
}

void SaveDialog::ShowName(std::string const& name) { SetWindowText(nameBox, name); }

void SaveDialog::OnNameChanged(std::string const& name)
{
    SelectFound(name, Match::whole);
    EnableWindow(GetDlgItem(dialog, IDOK), library && !name.empty());
}

void SaveDialog::OnButton(int)
{
    choice = { GetWindowText(nameBox), LibraryPath(), GetDlgItemText(dialog, LibraryDialog::comment) };
    if (!IsObjectName(choice.name))
        sysMessageBox(
            environment, dialog, kind.name, MB_ICONEXCLAMATION, LibraryDialog::badName, choice.name);
    else if (MayReplace(choice)) {
        Remember({ choice.name, choice.library });
        EndDialog(dialog, IDOK);
        return;
    }
    SetFocus(nameBox);
}

bool SaveDialog::MayReplace(SaveChoice const& place) const
{
    bool const isOwnPlace = sameName(place.name, own.name) && IsSameLibrary(place.library, own.library);
    return isOwnPlace || !vmFindLibraryEntry(*library, place.name + kind.extension)
        || sysMessageBox(environment, dialog, kind.name, MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2,
               LibraryDialog::replace, lowerName(kind.name), place.name)
        == IDYES;
}
