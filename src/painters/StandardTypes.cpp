#include "painters/StandardTypes.h"

#include "KVUDO90.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/Environment.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Resources.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/TextIds.h"

namespace {

// The texts of both lists have numbers that follow each other.
struct TypeList {
    TextId caption;
    int first, last;
};
constexpr TypeList visualTypes { TextId::VisualTypesCaption, 4331, 4359 },
    classTypes { TextId::ClassTypesCaption, 4361, 4392 };

TypeList const& ListOf(PainterRecord const& painter)
{
    return painter.newUserObject.isVisual ? visualTypes : classTypes;
}

void Fill(Window dialog, PainterRecord const& painter)
{
    auto const& list = ListOf(painter);
    SetWindowText(dialog, LoadString(list.caption));
    Window const types = GetDlgItem(dialog, StandardTypesDialog::types);
    for (int id = list.first; id <= list.last; ++id)
        SendMessage(types, LB_ADDSTRING, {}, LoadString(TextId { id }).c_str());
    SendMessage(types, LB_SETCURSEL, 0);
    SetFocus(types);
}

void TakeSelected(Window dialog, PainterRecord& painter)
{
    Window const types = GetDlgItem(dialog, StandardTypesDialog::types);
    auto const selected = static_cast<int>(SendMessage(types, LB_GETCURSEL));
    if (auto const* const chosen = FindSystemClass(GetListText(types, selected)))
        painter.newUserObject.type = chosen->code;
}

}

std::intptr_t PU_MainNewStdProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        SetWindowLong(dialog, DWL_USER, lParam);
        Fill(dialog, *RecordAt<PainterRecord>(lParam));
        return 0; // the list has the keyboard
    }
    auto* const painter = RecordAt<PainterRecord>(GetWindowLong(dialog, DWL_USER));
    if (message != WM_COMMAND || !painter)
        return 0;
    int const control = LOWORD(wParam);
    if (control == StandardTypesDialog::types && HIWORD(wParam) == LBN_DBLCLK)
        PostMessage(dialog, WM_COMMAND, IDOK);
    if (control == StandardTypesDialog::help)
        sysShowHelp(painter->environment, HelpTopic::StandardTypes);
    if (control == IDOK)
        TakeSelected(dialog, *painter);
    if (control == IDOK || control == IDCANCEL)
        EndDialog(dialog, control);
    return 1;
}

std::optional<TypeCode> AskForStandardType(PainterRecord& painter, bool isVisual)
{
    painter.newUserObject = { .isVisual = isVisual };
    auto const answer
        = DialogBoxParam(StandardTypesDialog::dialog, painter.frameWindow, PU_MainNewStdProc, &painter);
    return answer == IDOK && painter.newUserObject.type ? std::optional(painter.newUserObject.type)
                                                        : std::nullopt;
}
