#include "platform/system/libraries/OpenDialog.h"

#include <algorithm>

#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"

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
    bool const isOpening = purpose == ChooseFor::opening;
    bool const isDeleting = purpose == ChooseFor::deleting;
    SetWindowText(window,
        formatText(isOpening ? "Open %s"
                : isDeleting ? "Delete %s"
                             : "Inherit from %s",
            kind.name));
    if (!isOpening)
        SetDlgItemText(window, IDOK, isDeleting ? "&Delete" : "&Inherit");
    if (!isOpening || !kind.createAction)
        DestroyWindow(GetDlgItem(window, LibraryDialog::create));
    if (!isOpening || !kind.inheritAction)
        DestroyWindow(GetDlgItem(window, LibraryDialog::inherit));
}

void OpenDialog::ShowName(std::string const& name)
{
    auto const found = SendMessage(nameBox, CB_FINDSTRINGEXACT, -1, name.c_str());
    SendMessage(nameBox, CB_SETCURSEL, std::max<LRESULT>(found, 0));
}

// What is typed selects the first object that begins so.
void OpenDialog::OnNameChanged(std::string const& name)
{
    if (Selected() < 0)
        SelectFound(name, Match::begin);
    for (int const button : { int(IDOK), LibraryDialog::inherit })
        EnableWindow(GetDlgItem(window, button), Selected() >= 0);
}

void OpenDialog::OnButton(int id)
{
    bool const inherits = id == LibraryDialog::inherit || purpose == ChooseFor::inheriting;
    request = { .library = LibraryPath(),
        .action = id == LibraryDialog::create ? kind.createAction
            : inherits                        ? kind.inheritAction
                                              : PainterOpenRequest::edit,
        .objectKind = kind.objectKind };
    if (id != LibraryDialog::create) {
        request.entry = GetComboText(nameBox, Selected());
        Remember({ request.entry, request.library });
    }
    EndDialog(window, IDOK);
}
