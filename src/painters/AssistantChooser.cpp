#include "painters/AssistantChooser.h"

#include "platform/windows/ListView.h"
#include "platform/windows/dialogs/Dialogs.h"

namespace {

struct Question {
    int list;
    std::span<AssistantEntry const> entries;
    AssistantEntry const* chosen = nullptr;
};

void Fill(Window list, std::span<AssistantEntry const> entries)
{
    for (auto const& entry : entries) {
        ListViewItem const item {
            .item = static_cast<int>(&entry - entries.data()), .text = entry.name, .image = entry.picture
        };
        SendMessage(list, LVM_INSERTITEM, 0, &item);
    }
}

std::intptr_t Procedure(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        auto const& question = *RecordAt<Question>(lParam);
        SetWindowLong(dialog, DWL_USER, lParam);
        Fill(GetDlgItem(dialog, question.list), question.entries);
        return 1;
    }
    auto* const question = RecordAt<Question>(GetWindowLong(dialog, DWL_USER));
    if (!question)
        return 0;
    bool const isTaken = (message == WM_COMMAND && LOWORD(wParam) == IDOK)
        || (message == WM_NOTIFY && RecordAt<NotifyHeader>(lParam)->code == NM_DBLCLK);
    if (isTaken) {
        auto const selected
            = SendMessage(GetDlgItem(dialog, question->list), LVM_GETNEXTITEM, -1, LVNI_SELECTED);
        if (selected >= 0)
            question->chosen = &question->entries[static_cast<std::size_t>(selected)];
        EndDialog(dialog, selected >= 0 ? IDOK : IDCANCEL);
    } else if (message == WM_COMMAND && LOWORD(wParam) == IDCANCEL) {
        EndDialog(dialog, IDCANCEL);
    }
    return message == WM_COMMAND;
}

}

AssistantEntry const* ChooseAssistant(Window owner, int dialog, std::span<AssistantEntry const> entries)
{
    Question question { AssistantDialog::ListOf(dialog), entries };
    return DialogBoxParam(dialog, owner, Procedure, &question) == IDOK ? question.chosen : nullptr;
}
