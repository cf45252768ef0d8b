/*
 * Shows a modal dialog with a list of pictures and hands back the entry that was picked. Adding
 * and removing use the same layout and the same class; only the dialog number, and with it the
 * list's number and the title, differ. The list's item numbers are positions in the caller's span,
 * which is how a selection finds its way back to an entry.
 */
#include "painters/AssistantChooser.h"

#include "platform/dialogs/DialogObjectBase.h"
#include "platform/windows/ListView.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/PainterDialogs.h"

namespace {

// The list's number follows from the dialog's: 7532 gives 7533 and 7534 gives 7535. Chooser
// derives it in the same way, so both have to go through ListOf.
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

// Copies no entries: the span and chosen both point into the caller's data, which must stay in
// place as long as the result is used.
class Chooser final : public DialogObjectBase {
public:
    Chooser(Window owner, int dialog, std::span<AssistantEntry const> offered)
        : DialogObjectBase({ owner, {} }, dialog)
        , listId(AssistantDialog::ListOf(dialog))
        , entries(offered)
    {
    }

    AssistantEntry const* chosen = nullptr;

private:
    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        // A double click acts like OK. On an empty spot nothing is selected, so the dialog then
        // closes as if cancelled.
        if (message == WM_NOTIFY && RecordAt<NotifyHeader>(lParam)->code == NM_DBLCLK)
            Take();
        return DialogObjectBase::DialogProc(message, wParam, lParam);
    }

    bool OnInit() override
    {
        // The item number is the entry's distance from the start of the span, 2 for the third one.
        // Take uses it as an index, so the list must not be sorted.
        for (auto const& entry : entries)
            List().Insert({ .item = static_cast<int>(&entry - entries.data()),
                .text = entry.name,
                .image = entry.picture });
        return true;
    }

    bool OnCommand(int control, int) override
    {
        if (control == IDOK)
            Take();
        if (control == IDCANCEL)
            EndDialog(window, IDCANCEL);
        return true;
    }

    void Take()
    {
        // NextSelected gives a negative number when nothing is selected. Then chosen stays null,
        // and even OK ends the dialog with IDCANCEL.
        if (int const selected = List().NextSelected(); selected >= 0)
            chosen = &entries[static_cast<std::size_t>(selected)];
        EndDialog(window, chosen ? IDOK : IDCANCEL);
    }

    ListView List() const { return ListView(GetDlgItem(window, listId)); }

    int const listId;
    std::span<AssistantEntry const> const entries;
};

}

AssistantEntry const* ChooseAssistant(Window owner, int dialog, std::span<AssistantEntry const> entries)
{
    Chooser question(owner, dialog, entries);
    // The dialog's result is not needed, since chosen is null in the cases where it was left
    // without a choice.
    question.DoModal();
    return question.chosen;
}
