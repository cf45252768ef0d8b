#include "platform/system/databases/TextDialog.h"

#include "platform/dialogs/ShellDialog.h"
#include "platform/system/databases/DatabaseDialogs.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"

namespace {

class TextDialog final : public ShellDialog {
public:
    explicit TextDialog(TextQuestion const& asked)
        : question(asked)
    {
    }
    std::optional<std::string> Ask(Window owner)
    {
        bool const isTaken = DialogBoxParam(DatabaseDialog::text, owner, Procedure, Self()) == IDOK;
        return isTaken ? std::optional(text) : std::nullopt;
    }

private:
    std::intptr_t OnMessage(unsigned message, WPARAM wParam, LPARAM) override
    {
        if (message == WM_INITDIALOG)
            Start();
        else if (message == WM_COMMAND)
            OnCommand(LOWORD(wParam), HIWORD(wParam));
        return message == WM_INITDIALOG || message == WM_COMMAND;
    }

    void Start()
    {
        SetWindowText(dialog, question.caption);
        SetDlgItemText(dialog, DatabaseDialog::firstLabel, question.firstLabel);
        SetDlgItemText(dialog, DatabaseDialog::secondLabel, question.secondLabel);
        SetDlgItemText(dialog, DatabaseDialog::edit, question.text);
        Fill(DatabaseDialog::firstList, question.first);
        ListSecond();
    }

    void Fill(int list, TextQuestion::Names const& names)
    {
        SendDlgItemMessage(dialog, list, LB_RESETCONTENT);
        for (auto const& name : names)
            SendDlgItemMessage(dialog, list, LB_ADDSTRING, 0, name.c_str());
    }

    std::string Chosen(int list) const
    {
        Window const box = GetDlgItem(dialog, list);
        return GetListText(box, static_cast<int>(SendMessage(box, LB_GETCURSEL)));
    }

    void ListSecond()
    {
        Fill(DatabaseDialog::secondList, question.second(Chosen(DatabaseDialog::firstList)));
    }

    void OnCommand(int item, int notification)
    {
        if (item == IDCANCEL)
            EndDialog(dialog, IDCANCEL);
        else if (item == IDOK)
            Take();
        else if (notification == LBN_DBLCLK && item != DatabaseDialog::edit)
            Insert(Chosen(item));
        else if (item == DatabaseDialog::firstList && notification == LBN_SELCHANGE)
            ListSecond();
    }

    void Insert(std::string const& name)
    {
        if (name.empty())
            return;
        SendDlgItemMessage(dialog, DatabaseDialog::edit, EM_REPLACESEL, true, question.written(name).c_str());
        SetFocus(GetDlgItem(dialog, DatabaseDialog::edit));
    }

    void Take()
    {
        text = GetDlgItemText(dialog, DatabaseDialog::edit);
        auto const refusal = question.refusal(text);
        SetDlgItemText(dialog, DatabaseDialog::refusal, refusal);
        if (refusal.empty())
            EndDialog(dialog, IDOK);
        else
            SetFocus(GetDlgItem(dialog, DatabaseDialog::edit));
    }

    TextQuestion const& question;
    std::string text;
};

}

std::optional<std::string> AskForText(Window owner, TextQuestion const& question)
{
    return TextDialog(question).Ask(owner);
}
