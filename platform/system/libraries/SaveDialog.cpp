#include "platform/system/libraries/SaveDialog.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/DialogStyles.h"

#include <algorithm>
#include <filesystem>

static constexpr DialogItemResource saveItems[] = {
    { "Static", "&Library:", -1, 7, 9, 38, 8, SS_LEFT },
    { "ComboBox", "", LibraryDialog::library, 46, 7, 280, 100,
        WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWN | CBS_AUTOHSCROLL },
    { "Static", "&Name:", -1, 7, 25, 38, 8, SS_LEFT },
    { "Static", "", LibraryDialog::emptyNote, 50, 41, 272, 24, SS_LEFT | SS_NOPREFIX },
    { "ComboBox", "", LibraryDialog::name, 46, 23, 280, 80, LibraryDialog::nameStyle },
    { "Static", "&Comment:", -1, 7, 109, 38, 8, SS_LEFT },
    { "Edit", "", LibraryDialog::comment, 46, 107, 280, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Button", "&Save", IDOK, 333, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 333, 24, 50, 14, DialogStyle::button },
};
DialogResource const saveObjectDialog { LibraryDialog::save, "Save As", 0, 0, 390, 127, DialogStyle::dialog,
    saveItems };

static constexpr int longestComment = 255;

// A type of the language would hide an object of its name.
static bool IsObjectName(std::string const& name)
{
    return libIsUsableName(name) && FindSystemType(name) == ClassRef::unknown;
}

SaveDialog::SaveDialog(Environment& shared, SavedKind savedKind, StoredName place, SaveAs const& saveAs)
    : ObjectDialog(shared, savedKind.kind)
    , saved(savedKind)
    , own(std::move(place))
    , save(saveAs)
{
    if (!own.library.empty() && FindLibrary(libraries, own.library) == libraries.end())
        libraries.push_back(own.library);
}

bool SaveDialog::Run(Window owner)
{
    ObjectDialog::Run(LibraryDialog::save, owner, { own.name, OfferedLibrary() });
    return isSaved;
}

std::string SaveDialog::OfferedLibrary() const
{
    return own.library.empty() ? LibraryForNew(environment) : own.library;
}

void SaveDialog::OnStart()
{
    SetWindowText(window, FormatText("Save %s As", kind.name));
    EditField(GetDlgItem(window, LibraryDialog::comment)).LimitText(longestComment);
    if (auto const info = InfoOf(own.name))
        SetDlgItemText(window, LibraryDialog::comment, info->comment);
}

std::string SaveDialog::LibraryPath() const
{
    auto const chosen = ObjectDialog::LibraryPath();
    return chosen.empty() ? TypedLibrary() : chosen;
}

// A name alone means the library of that name in the list. A new one goes beside the one that was offered.
std::string SaveDialog::TypedLibrary() const
{
    std::filesystem::path path
        = TypedPath(PathOf(std::string(Trimmed(GetDlgItemText(window, LibraryDialog::library)))));
    if (path.empty())
        return {};
    if (!path.has_extension())
        path += ".kvl";
    auto const name = FromUtf8(path.string());
    auto const listed
        = std::ranges::find_if(libraries, [&](auto const& each) { return SameName(FileNameOf(each), name); });
    if (listed != libraries.end())
        return *listed;
    auto const folder = std::filesystem::path(FindFile(OfferedLibrary())).parent_path();
    return FromUtf8((folder / path).string());
}

// One of the list is not, though its file may be out of reach now: what is saved in its place would be hidden
// when that comes back.
bool SaveDialog::IsNewLibrary() const
{
    auto const path = LibraryPath();
    return !path.empty() && !vmFileExists(path) && FindLibrary(libraries, path) == libraries.end();
}

std::string SaveDialog::WhyEmpty() const
{
    return IsNewLibrary() ? FormatText("The library %s is new. Saving makes it.", LibraryPath())
                          : ObjectDialog::WhyEmpty();
}

void SaveDialog::ShowName(std::string const& name) { SetWindowText(nameBox, name); }

void SaveDialog::OnNameChanged(std::string const& name)
{
    SelectFound(name, Match::whole);
    EnableWindow(GetDlgItem(window, IDOK), (library || IsNewLibrary()) && !name.empty());
}

void SaveDialog::OnButton(int)
{
    SaveChoice choice { GetWindowText(nameBox), LibraryPath(),
        GetDlgItemText(window, LibraryDialog::comment) };
    if (!IsOwnPlace(choice) && !IsObjectName(choice.name))
        sysMessageBox(environment, window, kind.name, MB_ICONEXCLAMATION, LibraryDialog::badName, choice.name,
            longestName);
    else if (MakeLibrary(choice.library) && MayReplace(choice)) {
        AddLibrary(environment, choice.library);
        isSaved = save(choice);
        if (isSaved) {
            Remember({ choice.name, choice.library });
            EndDialog(window, IDOK);
            return;
        }
    }
    SetFocus(nameBox);
}

bool SaveDialog::MakeLibrary(std::string const& path)
{
    if (!library && vmCreateLibrary(path))
        library = vmOpenLibrary(path, LibraryAccess::Read);
    if (!library)
        MessageBox(window, LibraryFailure(), kind.name, MB_ICONEXCLAMATION, LibraryDialog::unusable);
    return library != nullptr;
}

bool SaveDialog::IsOwnPlace(SaveChoice const& place) const
{
    return !own.library.empty() && SameName(place.name, own.name)
        && IsSameLibrary(place.library, own.library);
}

bool SaveDialog::MayReplace(SaveChoice& place) const
{
    if (IsOwnPlace(place))
        return true;
    place.replaced = ContentOfObject(*library, kind, place.name);
    if (auto const& failure = LibraryFailure(); !failure.empty()) {
        MessageBox(window, failure, kind.name, MB_ICONEXCLAMATION, LibraryDialog::unusable);
        return false;
    }
    return place.replaced.empty()
        || libMayReplace(environment, saved, window, FoundInPlace::otherObject, place.name, place.library);
}
