#include "platform/system/databases/TextDialog.h"

#include "platform/dialogs/DialogObjectBase.h"
#include "platform/system/databases/DatabaseDialogs.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"

static constexpr DialogItemResource textItems[] = {
    { "Edit", "", DatabaseDialog::edit, 7, 7, 260, 84,
        WS_TABSTOP | WS_VSCROLL | ES_MULTILINE | ES_WANTRETURN | ES_AUTOVSCROLL, WS_EX_CLIENTEDGE },
    { "Static", "", DatabaseDialog::refusal, 7, 94, 260, 16, SS_LEFT | SS_NOPREFIX },
    { "Static", "", DatabaseDialog::firstLabel, 7, 113, 126, 8, SS_LEFT },
    { "ListBox", "", DatabaseDialog::firstList, 7, 123, 126, 80, DialogStyle::list, WS_EX_CLIENTEDGE },
    { "Static", "", DatabaseDialog::secondLabel, 141, 113, 126, 8, SS_LEFT },
    { "ListBox", "", DatabaseDialog::secondList, 141, 123, 126, 80, DialogStyle::list, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 274, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 274, 24, 50, 14, DialogStyle::button },
};
DialogResource const namesInTextDialog { DatabaseDialog::text, "", 0, 0, 331, 210, DialogStyle::dialog,
    textItems };

namespace {

class TextDialog final : public DialogObjectBase {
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
    bool OnInit() override
    {
        SetWindowText(window, question.caption);
        SetDlgItemText(window, DatabaseDialog::firstLabel, question.firstLabel);
        SetDlgItemText(window, DatabaseDialog::secondLabel, question.secondLabel);
        SetDlgItemText(window, DatabaseDialog::edit, question.text);
        Fill(DatabaseDialog::firstList, question.first);
        ListBox const first(GetDlgItem(window, DatabaseDialog::firstList));
        first.Select(first.Find(question.chosen));
        ListSecond();
        EditField const edit(GetDlgItem(window, DatabaseDialog::edit));
        auto const caret = std::min(question.caret, question.text.size());
        SetFocus(edit);
        edit.Select(caret, caret);
        return false; // else all would be selected, and the first name would take its place
    }

    void Fill(int list, TextQuestion::Names const& names)
    {
        ListBox const box(GetDlgItem(window, list));
        box.Clear();
        for (auto const& name : names)
            box.Add(name);
    }

    std::string Chosen(int list) const
    {
        ListBox const box(GetDlgItem(window, list));
        return box.TextOf(box.Selected());
    }

    void ListSecond()
    {
        Fill(DatabaseDialog::secondList, question.second(Chosen(DatabaseDialog::firstList)));
    }

    bool OnCommand(int item, int notification) override
    {
        if (item == IDCANCEL)
            EndDialog(window, IDCANCEL);
        else if (item == IDOK)
            Take();
        else if (notification == LBN_DBLCLK && item != DatabaseDialog::edit)
            Insert(Chosen(item));
        else if (item == DatabaseDialog::firstList && notification == LBN_SELCHANGE)
            ListSecond();
        else if (item == DatabaseDialog::edit && notification == EN_CHANGE)
            SetDlgItemText(window, DatabaseDialog::refusal, {});
        return true;
    }

    void Insert(std::string const& name)
    {
        if (name.empty())
            return;
        EditField const edit(GetDlgItem(window, DatabaseDialog::edit));
        auto const former = GetWindowText(edit).substr(0, edit.Selection().first);
        edit.ReplaceSelection(question.written(name, former));
        SetFocus(edit);
    }

    void Take()
    {
        text = GetDlgItemText(window, DatabaseDialog::edit);
        auto const refusal = question.refusal(text);
        SetDlgItemText(window, DatabaseDialog::refusal, refusal);
        if (refusal.empty())
            EndDialog(window, IDOK);
        else
            SetFocus(GetDlgItem(window, DatabaseDialog::edit));
    }

    TextQuestion const& question;
    std::string text;
};

}

std::optional<std::string> AskForText(Window owner, TextQuestion const& question)
{
    return TextDialog(question).Ask(owner);
}
