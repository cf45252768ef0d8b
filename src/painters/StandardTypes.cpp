#include "painters/StandardTypes.h"

#include "KVUDO90.h"
#include "foundation/OwnedDialog.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/Environment.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Resources.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/TextIds.h"

using namespace StandardTypesDialog;

namespace {

constexpr DialogItemResource standardTypesDialogItems[] = {
    { "Static", "&Types:", -1, 7, 7, 120, 8, SS_LEFT },
    { "ListBox", "", types, 7, 18, 120, 130, WS_TABSTOP | WS_VSCROLL | LBS_SORT | LBS_NOTIFY,
        WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 134, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 134, 24, 50, 14, DialogStyle::button },
    { "Button", "&Help", help, 134, 41, 50, 14, DialogStyle::button },
};

}

DialogResource const standardTypesDialog { StandardTypesDialog::dialog, "", 0, 0, 191, 155,
    DialogStyle::dialog, standardTypesDialogItems };

namespace {

// The texts of both lists have numbers that follow each other.
struct TypeList {
    TextId caption;
    int first, last;
};
constexpr TypeList visualTypes { TextId::VisualTypesCaption, 4331, 4359 },
    classTypes { TextId::ClassTypesCaption, 4361, 4392 };

class StandardTypes final : public DialogObjectBase {
public:
    StandardTypes(PainterRecord& painter, bool isVisual)
        : DialogObjectBase({ painter.frameWindow, {} }, dialog)
        , environment(painter.environment)
        , list(isVisual ? visualTypes : classTypes)
    {
    }
    explicit StandardTypes(PainterRecord& painter)
        : StandardTypes(painter, painter.kind.HasSurface())
    {
    }

    std::optional<TypeCode> chosen;

private:
    bool OnInit() override
    {
        SetWindowText(window, LoadString(list.caption));
        Window const box = GetDlgItem(window, types);
        for (int id = list.first; id <= list.last; ++id)
            SendMessage(box, LB_ADDSTRING, {}, LoadString(TextId { id }).c_str());
        SendMessage(box, LB_SETCURSEL, 0);
        SetFocus(box);
        return false;
    }

    bool OnCommand(int control, int notification) override
    {
        if (control == types && notification == LBN_DBLCLK)
            PostMessage(window, WM_COMMAND, IDOK);
        if (control == help)
            sysShowHelp(environment, HelpTopic::StandardTypes);
        if (control == IDOK)
            TakeSelected();
        if (control == IDOK || control == IDCANCEL)
            EndDialog(window, control);
        return true;
    }

    void TakeSelected()
    {
        Window const box = GetDlgItem(window, types);
        auto const selected = static_cast<int>(SendMessage(box, LB_GETCURSEL));
        if (auto const* const type = FindSystemClass(GetListText(box, selected)))
            chosen = type->code;
    }

    Environment& environment;
    TypeList const& list;
};

}

std::intptr_t PU_MainNewStdProc(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunOwnedDialog<StandardTypes, PainterRecord>(window, message, wParam, lParam);
}

std::optional<TypeCode> AskForStandardType(PainterRecord& painter, bool isVisual)
{
    StandardTypes question(painter, isVisual);
    question.DoModal();
    return question.chosen;
}
