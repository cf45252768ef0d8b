#include "platform/system/libraries/OpenDialog.h"

#include "platform/CodePage.h"
#include "platform/system/UserMessages.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"

#include <algorithm>

static constexpr DialogItemResource openItems[] = {
    { "Static", "&Library:", -1, 7, 9, 38, 8, SS_LEFT },
    { "ComboBox", "", LibraryDialog::library, 46, 7, 280, 100, DialogStyle::dropDown },
    { "Static", "&Name:", -1, 7, 25, 38, 8, SS_LEFT },
    { "Static", "", LibraryDialog::emptyNote, 50, 41, 272, 24, SS_LEFT | SS_NOPREFIX },
    { "ComboBox", "", LibraryDialog::name, 46, 23, 280, 112, LibraryDialog::nameStyle },
    { "Button", "&Open", IDOK, 333, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 333, 24, 50, 14, DialogStyle::button },
    { "Button", "Ne&w", LibraryDialog::create, 333, 41, 50, 14, DialogStyle::button },
    { "Button", "&Inherit", LibraryDialog::inherit, 333, 58, 50, 14, DialogStyle::button },
};
DialogResource const openObjectDialog { LibraryDialog::open, "Open", 0, 0, 390, 142, DialogStyle::dialog,
    openItems };

OpenDialog::OpenDialog(Environment& shared, EntryKind entryKind, ChooseFor chosenFor)
    : ObjectDialog(shared, entryKind)
    , purpose(chosenFor)
{
}

std::optional<PainterOpenRequest> OpenDialog::Ask(Window owner)
{
    return Run(LibraryDialog::open, owner, LastChoice()) ? std::optional(request) : std::nullopt;
}

void OpenDialog::OnStart()
{
    static constexpr struct {
        char const *caption, *button;
    } words[] = { { "Open %s", "&Open" }, { "Select %s", "OK" }, { "Inherit from %s", "&Inherit" },
        { "Delete %s", "&Delete" } };
    auto const& [caption, button] = words[static_cast<int>(purpose)];
    SetWindowText(window, FormatText(caption, kind.name));
    SetDlgItemText(window, IDOK, button);
    if (purpose == ChooseFor::inheriting || purpose == ChooseFor::deleting || !kind.canBeCreated)
        DestroyWindow(GetDlgItem(window, LibraryDialog::create));
    if (purpose != ChooseFor::opening || !kind.canBeInherited)
        DestroyWindow(GetDlgItem(window, LibraryDialog::inherit));
}

void OpenDialog::ShowName(std::string const& name)
{
    int const found = nameBox.Find(name);
    if (found < 0 && isNameTyped)
        SetWindowText(nameBox, name);
    else
        nameBox.Select(std::max(found, 0));
}

void OpenDialog::OnNameTyped(std::string const& name)
{
    Find(name);
    OnNameChanged(name);
}

// An object of just that name goes before all that only begin so, and the library that is shown before the
// others.
void OpenDialog::Find(std::string const& typed)
{
    if (objects.empty())
        for (auto const& path : libraries)
            objects.push_back(ObjectsIn(path));
    int const shown = LibraryBox().Selected();
    auto const has = [&](int index, Match match) {
        return std::ranges::any_of(objects[static_cast<std::size_t>(index)], [&](std::string_view name) {
            return SameName(match == Match::whole ? name : name.substr(0, typed.size()), typed);
        });
    };
    for (auto const match : { Match::whole, Match::begin }) {
        if (typed.empty() || shown < 0 || has(shown, match))
            return;
        for (int index = 0; index < std::ssize(objects); ++index)
            if (has(index, match))
                return ShowLibrary(index);
    }
}

// What is typed selects the first object that begins so.
void OpenDialog::OnNameChanged(std::string const& name)
{
    if (Selected() < 0)
        SelectFound(name, Match::begin);
    for (int const button : { int(IDOK), LibraryDialog::inherit })
        EnableWindow(GetDlgItem(window, button), Selected() >= 0 || !name.empty());
}

// Another library has been chosen since. Nothing is opened that nobody has seen.
void OpenDialog::FindAgain()
{
    auto const typed = GetWindowText(nameBox);
    OnNameTyped(typed);
    if (Selected() >= 0)
        return;
    sysMessageBox(environment, window, kind.name, MB_ICONEXCLAMATION, LibraryDialog::notFound,
        LowerName(kind.name), typed);
    FocusControl(nameBox);
}

void OpenDialog::OnButton(int id)
{
    if (id != LibraryDialog::create && Selected() < 0)
        return FindAgain();
    bool const inherits = id == LibraryDialog::inherit || purpose == ChooseFor::inheriting;
    int const inherit
        = kind.kind == EntryKind::form ? PainterOpenRequest::inheritForm : PainterOpenRequest::inherit;
    request = { .library = LibraryPath(),
        .action = id == LibraryDialog::create ? PainterOpenRequest::create
            : inherits                        ? inherit
                                              : PainterOpenRequest::edit,
        .objectKind = kind.objectKind };
    if (id != LibraryDialog::create) {
        request.entry = nameBox.TextOf(Selected());
        Remember({ request.entry, request.library });
    }
    EndDialog(window, IDOK);
}
