#include "painters/AssistantChooser.h"

#include "platform/windows/ListView.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/Dialogs.h"

namespace {

constexpr std::array<DialogItemResource, 3> MakeItems(int dialog)
{
    constexpr Style pictures = WS_TABSTOP | WS_BORDER | LVS_ICON | LVS_SINGLESEL | LVS_AUTOARRANGE;
    return { { { "SysListView32", "List1", AssistantDialog::ListOf(dialog), 7, 13, 280, 80, pictures },
        { "Button", "OK", IDOK, 182, 106, 50, 14, DialogStyle::defaultButton },
        { "Button", "Cancel", IDCANCEL, 237, 106, 50, 14, DialogStyle::button } } };
}
constexpr auto addItems = MakeItems(AssistantDialog::add), removeItems = MakeItems(AssistantDialog::remove);

}

DialogResource const addAssistantDialog { AssistantDialog::add, "Add", 0, 0, 296, 126, DialogStyle::dialog,
    addItems };
DialogResource const removeAssistantDialog { AssistantDialog::remove, "Remove", 0, 0, 296, 126,
    DialogStyle::dialog, removeItems };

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
