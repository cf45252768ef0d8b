/*
 * Lets the developer edit the library, class name, text and style bits of the painter's main
 * object in a modal dialog. EditExternalStyle runs PU_MainStyleProc, which hands the dialog's
 * messages to StyleDialog. OnInit fills the controls from the object's properties, Browse replaces
 * the library with a chosen file, and Apply writes the controls back as one undo step. For an
 * object whose ObjectType is 0, the same class reads and writes four scroll units in place of the
 * texts.
 */
#include "painters/ExternalStyle.h"

#include "KVUDO90.h"
#include "foundation/StartAndStop.h"
#include "painted/PainterDialog.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Resources.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"

#include <charconv>
#include <tuple>

using namespace ExternalStyleDialog;

namespace {

// The order of the rows counts: it is the tab order, and the mnemonic of a Static moves the focus
// to the control that follows it. Keep a label directly before its field.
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

// Apply starts from these bits, so the stored style has them whatever is ticked or typed.
constexpr Style fixedStyle = WS_CHILD | WS_CLIPSIBLINGS | WS_CLIPCHILDREN;
struct Tick {
    int control;
    Style bits;
};
constexpr Tick ticks[] = { { border, WS_BORDER }, { hScrollBar, WS_HSCROLL }, { vScrollBar, WS_VSCROLL } };
// These bits are kept out of the number in the style field. A style of 0x50800003 (WS_CHILD,
// WS_VISIBLE, WS_BORDER and 3) ticks Border and shows 3.
constexpr Style saidByTicks = fixedStyle | WS_VISIBLE | WS_BORDER | WS_HSCROLL | WS_VSCROLL;

// The edit control enforces the longest length while the developer types. Apply does not check it
// again.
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
// These take the place of the texts when IsExternal is false. Their controls are not among
// externalStyleDialogItems.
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

class StyleDialog final : public PainterDialog {
public:
    // The main object must exist, for it is dereferenced here and kept by reference as long as the
    // dialog lives.
    explicit StyleDialog(PainterRecord& record)
        : PainterDialog(record)
        , object(*record.mainObject)
    {
    }

private:
    bool OnInit() override
    {
        for (auto const& [control, bits] : ticks)
            CheckDlgButton(window, control, (StyleOf(object) & bits) != 0);
        if (!IsExternal(object)) {
            for (auto const& [control, property] : scrollUnits)
                SetDlgItemInt(window, control, object.GetPropertyLong(property));
            return false;
        }
        for (auto const& [control, property, longest] : texts) {
            EditField(GetDlgItem(window, control)).LimitText(longest);
            SetDlgItemText(window, control, object.GetPropertyText(property));
        }
        SetDlgItemText(window, style, std::to_string(StyleOf(object) & ~saidByTicks));
        // An object without a library is of no use here, so the file dialog comes at once. Giving
        // it up cancels the whole dialog.
        if (object.GetPropertyText(Property::LibraryName).empty() && !Browse())
            EndDialog(window, IDCANCEL);
        return false;
    }

    bool OnCommand(int control, int) override
    {
        switch (control) {
        case IDOK:
        case okAndScript:
            // The properties are stored before the script is opened, so whatever KVWS_ScriptInvoke
            // reads from the object is already the new state.
            Apply();
            EndDialog(window, IDOK);
            if (control == okAndScript)
                KVWS_ScriptInvoke(painter, object);
            break;
        case IDCANCEL:
            EndDialog(window, IDCANCEL);
            break;
        case browse:
            Browse();
            break;
        case help:
            sysShowHelp(painter.environment,
                IsExternal(object) ? HelpTopic::ExternalObject : HelpTopic::ExternalSize);
            break;
        default:
            break;
        }
        return true;
    }

    bool Browse()
    {
        // The path now in the field is where the file dialog begins. An empty answer leaves the
        // three fields as they were.
        auto const chosen = PU_UtilGetDLLName(painter.environment, window, GetDlgItemText(window, library));
        if (chosen.empty())
            return false;
        SetDlgItemText(window, library, chosen);
        // The class name is proposed from the file name without folder and extension: gauge.dll
        // gives gauge. The developer can still overtype it.
        SetDlgItemText(
            window, className, WithoutExtension(std::string_view(chosen).substr(FolderOf(chosen).size())));
        // Style bits below the ticks have a meaning of their own in each window class, so the
        // number starts again at 0. The ticks stay.
        SetDlgItemText(window, style, "0");
        return true;
    }

    void Apply()
    {
        // Must be made before the first property is set, so that undoing once takes back the whole
        // dialog.
        OwnUndoStep const step(
            painter.services.GetService<UndoManager>(), LoadString(TextId::PropertyChangeStep));
        Style chosen = fixedStyle;
        for (auto const& [control, bits] : ticks)
            chosen |= IsDlgButtonChecked(window, control) ? bits : Style { 0 };
        if (IsExternal(object)) {
            // Only a text that differs from the stored one is set, which leaves untouched
            // properties alone.
            for (auto const& [control, property, longest] : texts)
                if (auto const typed = GetDlgItemText(window, control);
                    typed != object.GetPropertyText(property))
                    object.SetPropertyText(property, typed);
            auto const typed = GetDlgItemText(window, style);
            // Stays 0 if the text does not begin with a digit or the number does not fit in 32
            // bits. Of "12ab" the 12 is taken.
            std::uint32_t more = 0;
            std::from_chars(typed.data(), typed.data() + typed.size(), more);
            // The number can add bits but not clear them. With Border ticked and 3 typed,
            // 0x46000000 becomes 0x46800003.
            chosen |= more;
        } else {
            for (auto const& [control, property] : scrollUnits)
                object.SetPropertyLong(property, GetDlgItemInt(window, control).value_or(0));
        }
        object.SetPropertyLong(Property::Style, static_cast<int>(chosen));
        painter.SetModified();
    }

    ControlObject& object;
};

}

std::intptr_t PU_MainStyleProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunPainterDialog<StyleDialog>(dialog, message, wParam, lParam);
}

std::string PU_UtilGetDLLName(Environment&, Window owner, std::string_view path)
{
    // The caller sees the same empty text as when the developer cancels, so OnInit closes the
    // dialog in this case too.
    if (!IsLibraryStarted())
        return {};
    auto filter = LoadString(TextId::DllFilter);
    // "Libraries|*.dll" would become "Libraries,*.dll" before it goes to the file dialog.
    std::ranges::replace(filter, '|', ',');
    auto const chosen = vmGetOpenFileName({ .owner = owner,
        .title = LoadString(TextId::ChooseDllCaption),
        .filter = filter,
        .file = std::string(path) });
    return chosen.value_or("");
}

std::intptr_t PU_UtilGetDLLNameProc(Window, unsigned, WPARAM, LPARAM) { return 0; }

void EditExternalStyle(PainterRecord& painter)
{
    // The result is not needed: Apply has stored the answers before the dialog ends, and Cancel
    // stores nothing.
    std::ignore = DialogBoxParam(ExternalStyleDialog::id, painter.frameWindow, PU_MainStyleProc, &painter);
}
