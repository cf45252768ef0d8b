#include "painters/StandardTypes.h"

#include "KVUDO90.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/Environment.h"
#include "platform/dialogs/OwnedDialog.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Resources.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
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

constexpr TypeCode visualTypes[] = { SystemType::CheckBox, SystemType::CommandButton, SystemType::Gridsheet,
    SystemType::DropDownListBox, SystemType::EditMask, SystemType::Graph, SystemType::GroupBox,
    SystemType::HScrollBar, SystemType::ListBox, SystemType::MultiLineEdit, SystemType::Picture,
    SystemType::PictureButton, SystemType::RadioButton, SystemType::SingleLineEdit, SystemType::StaticText,
    SystemType::VScrollBar, SystemType::OleControl, SystemType::TreeView, SystemType::PictureListBox,
    SystemType::RichTextEdit, SystemType::DropDownPictureListBox, SystemType::ListView, SystemType::Tab,
    SystemType::StaticHyperlink, SystemType::PictureHyperlink, SystemType::HProgressBar,
    SystemType::VProgressBar, SystemType::HTrackBar, SystemType::VTrackBar };
constexpr TypeCode classTypes[] = { SystemType::AdoResultSet, SystemType::Connection,
    SystemType::ContextInformation, SystemType::ContextKeyword, SystemType::DataStore,
    SystemType::DynamicDescriptionArea, SystemType::DynamicStagingArea, SystemType::Error,
    SystemType::ErrorLogging, SystemType::Inet, SystemType::InternetResult, SystemType::MarlockOrb,
    SystemType::MailSession, SystemType::Message, SystemType::OleObject, SystemType::OleStorage,
    SystemType::OleStream, SystemType::OleTxnObject, SystemType::Pipeline, SystemType::Profiling,
    SystemType::Service, SystemType::SslCallback, SystemType::SslServiceProvider, SystemType::Timing,
    SystemType::TraceFile, SystemType::TraceTree, SystemType::Transaction, SystemType::TransactionServer,
    SystemType::Exception, SystemType::RuntimeError, SystemType::Throwable, SystemType::CorbaUnion };

class StandardTypes final : public DialogObjectBase {
public:
    StandardTypes(PainterRecord& painter, bool visual)
        : DialogObjectBase({ painter.frameWindow, {} }, dialog)
        , environment(painter.environment)
        , isVisual(visual)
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
        SetWindowText(window, LoadString(isVisual ? TextId::VisualTypesCaption : TextId::ClassTypesCaption));
        ListBox const box(GetDlgItem(window, types));
        for (auto const type : isVisual ? std::span<TypeCode const>(visualTypes) : classTypes)
            box.Add(std::string(SystemTypeName(type)));
        box.Select(0);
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
        ListBox const box(GetDlgItem(window, types));
        if (auto const* const type = FindSystemClass(box.TextOf(box.Selected())))
            chosen = type->code;
    }

    Environment& environment;
    bool const isVisual;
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
