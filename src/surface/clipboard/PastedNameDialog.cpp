/*
 * Asks the developer for another name in a modal dialog. AskForPastedName keeps the request on its
 * stack and passes its address to the dialog, which shows the name, has the typed one verified and
 * writes it back into the same request. How the dialog ended decides whether that name is
 * returned.
 */
#include "surface/clipboard/PastedNameDialog.h"

#include "KVUDO90.h"
#include "painted/ObjectNames.h"
#include "painted/PainterRecord.h"
#include "platform/dialogs/OwnedDialog.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"

namespace {

constexpr int nameField = 7275, helpButton = 7236;

// ES_LOWERCASE turns what is typed into lower case.
constexpr DialogItemResource pastedNameDialogItems[] = {
    { "Static", "Unique Control &Name:", -1, 7, 7, 120, 8, SS_LEFT },
    { "Edit", "", nameField, 7, 18, 130, 13, DialogStyle::field | ES_LOWERCASE, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 146, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 146, 24, 50, 14, DialogStyle::button },
    { "Button", "&Help", helpButton, 146, 41, 50, 14, DialogStyle::button },
};

}

DialogResource const pastedNameDialog { 6103, "Paste Control Name Conflict", 0, 0, 203, 70,
    DialogStyle::dialog, pastedNameDialogItems };

namespace {

class PastedNameDialog final : public DialogObjectBase {
public:
    explicit PastedNameDialog(ClipNameRequest& asked)
        : DialogObjectBase({ asked.painter.frameWindow, {} })
        , request(asked)
    {
    }

private:
    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM) override
    {
        // Goes on to return 0, which tells Windows to leave the focus where Start has set it.
        if (message == WM_INITDIALOG)
            Start();
        if (message != WM_COMMAND)
            return 0;
        switch (LOWORD(wParam)) {
        case IDOK:
            Accept();
            break;
        case IDCANCEL:
            EndDialog(window, IDCANCEL);
            break;
        case helpButton:
            sysShowHelp(request.painter.environment, HelpTopic::PastedName);
            break;
        case nameField:
            // Runs at each notification of the field, so OK can be pressed only while there is
            // text in it.
            EnableWindow(GetDlgItem(window, IDOK), !GetDlgItemText(window, nameField).empty());
            break;
        }
        return 1;
    }

    // The number at the end is most likely what changes.
    void Start() const
    {
        EditField const box(GetDlgItem(window, nameField));
        SetWindowText(box, request.name);
        box.LimitText(longestName);
        // For "price12" this is 5, and "12" is selected. A name of digits alone gives npos + 1,
        // which is 0, so all of it is selected. Without a number at the end the selection is
        // empty, behind the last character.
        auto const number = request.name.find_last_not_of("0123456789") + 1;
        box.Select(number, request.name.size());
        SetFocus(box);
    }

    void Accept() const
    {
        auto const name = GetDlgItemText(window, nameField);
        // A name that is refused leaves the dialog open and the request as it was.
        if (!VerifyNewName(request.painter, request.entry, name, request.typeName))
            return;
        request.name = name;
        EndDialog(window, IDOK);
    }

    ClipNameRequest& request;
};

}

std::intptr_t KVWS_ClipNameDlgProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunOwnedDialog<PastedNameDialog, ClipNameRequest>(dialog, message, wParam, lParam);
}

std::optional<std::string> AskForPastedName(
    PainterRecord& painter, EntryId entry, std::string_view name, std::string_view typeName)
{
    ClipNameRequest request { painter, entry, std::string(name), std::string(typeName) };
    // Modal, so the request outlives the dialog that refers to it. Any result but IDOK gives none.
    bool const isChosen
        = DialogBoxParam(pastedNameDialog.id, painter.frameWindow, KVWS_ClipNameDlgProc, &request) == IDOK;
    return isChosen ? std::optional(request.name) : std::nullopt;
}
