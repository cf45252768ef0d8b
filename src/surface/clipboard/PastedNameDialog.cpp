#include "surface/clipboard/PastedNameDialog.h"

#include "KVUDO90.h"
#include "foundation/OwnedDialog.h"
#include "painted/PainterRecord.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Controls.h"
#include "resources/HelpTopics.h"

namespace {

class PastedNameDialog final : public DialogObjectBase {
public:
    explicit PastedNameDialog(ClipNameRequest& asked)
        : DialogObjectBase({ asked.painter.frameWindow, {} })
        , request(asked)
    {
    }

private:
    static constexpr int edit = 7275, help = 7236;

    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM) override
    {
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
        case help:
            sysShowHelp(request.painter.environment, HelpTopic::PastedName);
            break;
        case edit:
            EnableWindow(GetDlgItem(window, IDOK), !GetDlgItemText(window, edit).empty());
            break;
        }
        return 1;
    }

    // The number at the end is most likely what changes.
    void Start() const
    {
        Window const box = GetDlgItem(window, edit);
        SetWindowText(box, request.name);
        SendMessage(box, EM_LIMITTEXT, longestName);
        auto const number = request.name.find_last_not_of("0123456789") + 1;
        SendMessage(box, EM_SETSEL, number, request.name.size());
        SetFocus(box);
    }

    void Accept() const
    {
        auto const name = GetDlgItemText(window, edit);
        if (!VerifyNewName(request.painter, name, request.typeName))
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
    PainterRecord& painter, std::string_view name, std::string_view typeName)
{
    constexpr int dialog = 6103;
    ClipNameRequest request { painter, std::string(name), std::string(typeName) };
    bool const isChosen = DialogBoxParam(dialog, painter.frameWindow, KVWS_ClipNameDlgProc, &request) == IDOK;
    return isChosen ? std::optional(request.name) : std::nullopt;
}
