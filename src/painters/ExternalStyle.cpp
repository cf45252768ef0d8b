#include "painters/ExternalStyle.h"

#include "KVUDO90.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/libraries/Libraries.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Resources.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/TextIds.h"

#include <charconv>
#include <tuple>

using namespace ExternalStyleDialog;

namespace {

constexpr DialogItemResource externalStyleDialogItems[] = {
    { "Static", "&Library:", -1, 7, 9, 50, 8, SS_LEFT },
    { "Edit", "", library, 60, 7, 140, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Button", "&Browse...", browse, 204, 7, 50, 14, DialogStyle::button },
    { "Static", "&Class Name:", -1, 7, 26, 50, 8, SS_LEFT },
    { "Edit", "", className, 60, 24, 140, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "&Text:", -1, 7, 43, 50, 8, SS_LEFT },
    { "Edit", "", ExternalStyleDialog::text, 60, 41, 140, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Static", "&Style:", -1, 7, 60, 50, 8, SS_LEFT },
    { "Edit", "", style, 60, 58, 80, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Button", "B&order", border, 60, 78, 140, 10, DialogStyle::checkBox },
    { "Button", "&Horizontal Scroll Bar", hScrollBar, 60, 91, 140, 10, DialogStyle::checkBox },
    { "Button", "&Vertical Scroll Bar", vScrollBar, 60, 104, 140, 10, DialogStyle::checkBox },
    { "Button", "OK", IDOK, 264, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 264, 24, 50, 14, DialogStyle::button },
    { "Button", "Sc&ript...", okAndScript, 264, 41, 50, 14, DialogStyle::button },
    { "Button", "H&elp", help, 264, 58, 50, 14, DialogStyle::button },
};

}

DialogResource const externalStyleDialog { ExternalStyleDialog::id, "External User Object", 0, 0, 321, 121,
    DialogStyle::dialog, externalStyleDialogItems };

namespace {

constexpr Style fixedStyle = WS_CHILD | WS_CLIPSIBLINGS | WS_CLIPCHILDREN;
struct Tick {
    int control;
    Style bits;
};
constexpr Tick ticks[] = { { border, WS_BORDER }, { hScrollBar, WS_HSCROLL }, { vScrollBar, WS_VSCROLL } };
constexpr Style saidByTicks = fixedStyle | WS_VISIBLE | WS_BORDER | WS_HSCROLL | WS_VSCROLL;

struct Field {
    int control;
    PropertyWord property;
    int longest;
};
constexpr Field texts[] = {
    { library, Property::LibraryName, 259 },
    { className, Property::ClassName, 32 },
    { text, Property::Text, 254 },
};
constexpr std::pair<int, PropertyWord> scrollUnits[] = {
    { unitsPerLine, Property::UnitsPerLine },
    { linesPerPage, Property::LinesPerPage },
    { unitsPerColumn, Property::UnitsPerColumn },
    { columnsPerPage, Property::ColumnsPerPage },
};

bool IsExternal(ControlObject const& object) { return object.GetPropertyLong(Property::ObjectType) != 0; }

Style StyleOf(ControlObject const& object)
{
    return static_cast<Style>(object.GetPropertyLong(Property::Style));
}

class StyleDialog {
public:
    StyleDialog(Window shown, PainterRecord& record)
        : dialog(shown)
        , painter(record)
        , object(*record.mainObject)
    {
    }

    void Start()
    {
        for (auto const& [control, bits] : ticks)
            CheckDlgButton(dialog, control, (StyleOf(object) & bits) != 0);
        if (!IsExternal(object)) {
            for (auto const& [control, property] : scrollUnits)
                SetDlgItemInt(dialog, control, object.GetPropertyLong(property));
            return;
        }
        for (auto const& [control, property, longest] : texts) {
            SendDlgItemMessage(dialog, control, EM_LIMITTEXT, longest);
            SetDlgItemText(dialog, control, object.GetPropertyText(property));
        }
        SetDlgItemText(dialog, style, std::to_string(StyleOf(object) & ~saidByTicks));
        if (object.GetPropertyText(Property::LibraryName).empty() && !Browse())
            EndDialog(dialog, IDCANCEL);
    }

    bool Browse()
    {
        auto const chosen = PU_UtilGetDLLName(painter.environment, dialog, GetDlgItemText(dialog, library));
        if (chosen.empty())
            return false;
        SetDlgItemText(dialog, library, chosen);
        SetDlgItemText(dialog, className,
            WithoutExtension(std::string_view(chosen).substr(chosen.find_last_of("\\/:") + 1)));
        SetDlgItemText(dialog, style, "0");
        return true;
    }

    void Apply()
    {
        UndoGroup const step(
            painter.services.GetService<UndoManager>(), LoadString(TextId::PropertyChangeStep));
        Style chosen = fixedStyle;
        for (auto const& [control, bits] : ticks)
            chosen |= IsDlgButtonChecked(dialog, control) ? bits : Style { 0 };
        if (IsExternal(object)) {
            for (auto const& [control, property, longest] : texts)
                if (auto const typed = GetDlgItemText(dialog, control);
                    typed != object.GetPropertyText(property))
                    object.SetPropertyText(property, typed);
            auto const typed = GetDlgItemText(dialog, style);
            std::uint32_t more = 0;
            std::from_chars(typed.data(), typed.data() + typed.size(), more);
            chosen |= more;
        } else {
            for (auto const& [control, property] : scrollUnits)
                object.SetPropertyLong(property, GetDlgItemInt(dialog, control).value_or(0));
        }
        object.SetPropertyLong(Property::Style, static_cast<int>(chosen));
        painter.modified = true;
    }

private:
    Window const dialog;
    PainterRecord& painter;
    ControlObject& object;
};

}

std::intptr_t PU_MainStyleProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        SetWindowLong(dialog, DWL_USER, lParam);
        StyleDialog(dialog, *RecordAt<PainterRecord>(lParam)).Start();
        return 0;
    }
    auto* const painter = RecordAt<PainterRecord>(GetWindowLong(dialog, DWL_USER));
    if (message != WM_COMMAND || !painter || !painter->mainObject)
        return 0;
    StyleDialog shown(dialog, *painter);
    int const control = LOWORD(wParam);
    switch (control) {
    case IDOK:
    case okAndScript:
        shown.Apply();
        EndDialog(dialog, IDOK);
        if (control == okAndScript)
            KVWS_ScriptInvoke(*painter, *painter->mainObject);
        break;
    case IDCANCEL:
        EndDialog(dialog, IDCANCEL);
        break;
    case browse:
        shown.Browse();
        break;
    case help:
        sysShowHelp(painter->environment,
            IsExternal(*painter->mainObject) ? HelpTopic::ExternalObject : HelpTopic::ExternalSize);
        break;
    default:
        break;
    }
    return 1;
}

std::string PU_UtilGetDLLName(Environment&, Window owner, std::string_view path)
{
    auto filter = LoadString(TextId::DllFilter);
    std::ranges::replace(filter, '|', ',');
    auto const chosen = vmGetOpenFileName({ .owner = owner,
        .title = LoadString(TextId::ChooseDllCaption),
        .filter = filter,
        .file = std::string(path) });
    return chosen ? lowerName(*chosen) : std::string();
}

std::intptr_t PU_UtilGetDLLNameProc(Window, unsigned, WPARAM, LPARAM) { return 0; }

void EditExternalStyle(PainterRecord& painter)
{
    std::ignore = DialogBoxParam(ExternalStyleDialog::id, painter.frameWindow, PU_MainStyleProc, &painter);
}
