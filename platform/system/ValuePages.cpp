/*
 * Builds two property sheet pages, one for a font with optional colours and one for a file path,
 * and carries their values between the controls and the caller's setting. FontPage fills its
 * fields through a ValueEditor for each typed value, reads all of them back with Read, and uses
 * that reading for the sample, for the check on leaving the page and for the final taking over.
 * FilePage keeps the path as typed. In both, the setting is written only on PSN_APPLY.
 */
#include "platform/system/ValuePages.h"

#include "platform/development/properties/ValueEditor.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/dialogs/OwnedDialog.h"
#include "platform/dialogs/PropertySheet.h"
#include "platform/drawing/Drawing.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/values/Colours.h"
#include "platform/values/Units.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <algorithm>
#include <memory>

namespace {

constexpr Style choice = WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWN | CBS_AUTOHSCROLL,
                checkBox = WS_TABSTOP | BS_AUTOCHECKBOX;
constexpr DialogItemResource fontItems[] = {
    { "Static", "&Font:", -1, 7, 9, 45, 8, SS_LEFT },
    { "ComboBox", "", ValuePage::face, 55, 7, 110, 80, choice },
    { "Static", "&Size:", -1, 172, 9, 20, 8, SS_LEFT },
    { "ComboBox", "", ValuePage::size, 194, 7, 38, 100, choice },
    { "Button", "&Bold", ValuePage::bold, 55, 26, 50, 10, checkBox },
    { "Button", "&Italic", ValuePage::italic, 110, 26, 50, 10, checkBox },
    { "Button", "&Underline", ValuePage::underline, 165, 26, 60, 10, checkBox },
    { "Static", "&Text:", ValuePage::textColorLabel, 7, 45, 45, 8, SS_LEFT },
    { "ComboBox", "", ValuePage::textColor, 55, 43, 90, 100, choice },
    { "Static", "Bac&kground:", ValuePage::backColorLabel, 7, 62, 45, 8, SS_LEFT },
    { "ComboBox", "", ValuePage::backColor, 55, 60, 90, 100, choice },
    { "Static", "Korvane 123", ValuePage::sample, 7, 80, 225, 34, SS_CENTER | SS_CENTERIMAGE,
        WS_EX_CLIENTEDGE },
};
constexpr DialogItemResource fileItems[] = {
    { "Static", "&File:", -1, 7, 9, 30, 8, SS_LEFT },
    { "Edit", "", ValuePage::path, 40, 7, 135, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Button", "B&rowse...", ValuePage::browse, 180, 7, 52, 14, DialogStyle::button },
};
constexpr DialogResource dialogs[] = {
    { ValuePage::font, "", 0, 0, 240, 120, WS_CHILD, fontItems },
    { ValuePage::file, "", 0, 0, 240, 120, WS_CHILD, fileItems },
};

// A value that is typed or chosen as in the property list.
struct TypedValue {
    int field;
    char const* descriptor;
    // get and set pass text as the editor stores it, not as the control shows it; the editor's
    // Shown and Read turn one into the other.
    std::string (*get)(FontSetting const&);
    void (*set)(FontSetting&, std::string const&);
};
// The member is a template argument, so the lambdas capture nothing and can turn into the plain
// function pointers of TypedValue.
template<Colour FontSetting::*Value>
constexpr TypedValue ColourIn(int field)
{
    return { field, "Style=Color", [](FontSetting const& setting) { return std::to_string(setting.*Value); },
        [](FontSetting& setting, std::string const& text) {
            setting.*Value = static_cast<Colour>(std::stoll(text));
        } };
}
// The order matters: TypedValuesOf takes the first two for a setting without colours, so the font
// values have to stand before the colours.
constexpr TypedValue typedValues[] = {
    { ValuePage::face, "Style=Font\tFontProperty=FaceName",
        [](FontSetting const& setting) { return setting.font.face; },
        [](FontSetting& setting, std::string const& text) { setting.font.face = text; } },
    { ValuePage::size, "Style=Font\tFontProperty=TextSize\tExtra=Negative",
        [](FontSetting const& setting) { return std::to_string(setting.font.height); },
        [](FontSetting& setting, std::string const& text) { setting.font.height = std::stoi(text); } },
    ColourIn<&FontSetting::textColor>(ValuePage::textColor),
    ColourIn<&FontSetting::backColor>(ValuePage::backColor),
};

std::span<TypedValue const> TypedValuesOf(FontSetting const& setting)
{
    return std::span(typedValues).first(setting.hasColours ? 4 : 2);
}

std::unique_ptr<ValueEditor> EditorOf(TypedValue const& value)
{
    return MakeEditor(EntryDescriptor(value.descriptor));
}

class FontPage final : public DialogObjectBase {
public:
    explicit FontPage(FontSetting& edited)
        : setting(edited)
    {
    }

private:
    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_CTLCOLORSTATIC && GetDlgCtrlID(Window(lParam)) == ValuePage::sample)
            return static_cast<std::intptr_t>(ColourSample(*RecordAt<DeviceContext>(wParam)).value);
        // The page gets WM_DESTROY before its child windows do, so the sample can still be asked
        // for its font.
        if (message == WM_DESTROY)
            ForgetSample();
        // For both codes a result other than 0 keeps the sheet on this page, hence the negation: a
        // Take that fails gives 1.
        if (int const code = message == WM_NOTIFY ? RecordAt<NotifyHeader>(lParam)->code : 0;
            code == PSN_KILLACTIVE || code == PSN_APPLY)
            SetWindowLong(window, DWL_MSGRESULT, !Take(code == PSN_APPLY));
        // The result set above counts only if the dialog procedure returns true, so WM_NOTIFY ends
        // here and does not reach the base.
        return message == WM_NOTIFY || DialogObjectBase::DialogProc(message, wParam, lParam);
    }

    bool OnInit() override
    {
        SetWindowText(window, setting.label);
        for (auto const& value : TypedValuesOf(setting)) {
            auto const editor = EditorOf(value);
            for (auto const& each : editor->choices)
                ComboBox(GetDlgItem(window, value.field)).Add(each.text);
            SetDlgItemText(window, value.field, editor->Shown(value.get(setting)));
        }
        // The box knows two states, so 600 and above show as bold, and Read then gives 700;
        // anything lower comes back as 400.
        CheckDlgButton(window, ValuePage::bold, setting.font.weight >= 600);
        CheckDlgButton(window, ValuePage::italic, setting.font.italic);
        CheckDlgButton(window, ValuePage::underline, setting.font.underline);
        if (!setting.hasColours)
            HideColours();
        ShowSample();
        return true;
    }

    bool OnCommand(int, int) override
    {
        ShowSample();
        return false;
    }

    // The sample takes their place.
    void HideColours()
    {
        Window const sample = GetDlgItem(window, ValuePage::sample);
        // Screen coordinates less the screen position of the page's own origin give the
        // coordinates MoveWindow needs for a child: with the origin at 300, 200 an item at 310,
        // 260 is at 10, 60.
        auto const placeOf
            = [&](Window item) { return GetWindowRect(item).Offset(Point {} - ClientToScreen(window, {})); };
        Rect place = placeOf(sample);
        // The bottom edge stays, so the sample grows upwards: in dialog units it reached from 80
        // to 114 and now reaches from 43 to 114.
        place.top = placeOf(GetDlgItem(window, ValuePage::textColor)).top;
        MoveWindow(sample, place.left, place.top, place.Width(), place.Height());
        for (int const item : { ValuePage::textColor, ValuePage::textColorLabel, ValuePage::backColor,
                 ValuePage::backColorLabel })
            ShowWindow(GetDlgItem(window, item), SW_HIDE);
    }

    struct Typed {
        FontSetting setting;
        int wrongField = 0; // the first whose text says no value; 0: there is none
        std::string refusal;
    };
    // Reads the controls into a copy and leaves the page's setting alone. It stops at the first
    // field without a value and then gives back the unchanged setting with the field and the
    // editor's refusal.
    Typed Read() const
    {
        Typed typed { setting };
        for (auto const& value : TypedValuesOf(setting)) {
            auto const reading = EditorOf(value)->Read(GetDlgItemText(window, value.field));
            if (!reading.value)
                return { setting, value.field, reading.refusal };
            value.set(typed.setting, *reading.value);
        }
        typed.setting.font.weight = IsDlgButtonChecked(window, ValuePage::bold) ? 700 : 400;
        typed.setting.font.italic = IsDlgButtonChecked(window, ValuePage::italic);
        typed.setting.font.underline = IsDlgButtonChecked(window, ValuePage::underline);
        return typed;
    }

    // Checks the fields and, if isForGood, writes them to the caller's setting. Leaving the page
    // only checks, so a sheet that is cancelled later has changed nothing.
    bool Take(bool isForGood)
    {
        auto const typed = Read();
        if (!typed.wrongField) {
            if (isForGood)
                setting = typed.setting;
            return true;
        }
        MessageBox(window, typed.refusal, setting.label, MB_ICONEXCLAMATION, TextId(ValuePage::noValue));
        FocusControl(GetDlgItem(window, typed.wrongField));
        return false;
    }

    void ForgetSample() // a stock font stays
    {
        DeleteObject(Font(SendDlgItemMessage(window, ValuePage::sample, WM_GETFONT)));
    }

    void ShowSample()
    {
        auto typed = Read();
        // Half typed text is no reason for a message here; the sample keeps its last font.
        if (typed.wrongField)
            return;
        auto& font = typed.setting.font;
        // The setting keeps points; only this copy from Read goes over to pixels for the font.
        font.height = vmPointsToPixels(font.height);
        ForgetSample();
        SetFont(GetDlgItem(window, ValuePage::sample), CreateFontIndirect(font), true);
    }

    // In the colours that are chosen.
    Brush ColourSample(DeviceContext& context) const
    {
        // Read anew for each painting, so the colours need no copy that could fall behind the
        // fields.
        auto const [shown, wrongField, refusal] = Read();
        if (!shown.hasColours || wrongField)
            return {};
        SetTextColor(context, vmColorToRGB(shown.textColor));
        return shown.backColor == TransparentColour ? Brush() : SolidBrush(shown.backColor);
    }

    FontSetting& setting;
};

class FilePage final : public DialogObjectBase {
public:
    explicit FilePage(FileSetting& edited)
        : setting(edited)
    {
    }

private:
    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_NOTIFY && RecordAt<NotifyHeader>(lParam)->code == PSN_APPLY)
            setting.file = GetDlgItemText(window, ValuePage::path);
        return DialogObjectBase::DialogProc(message, wParam, lParam);
    }

    bool OnInit() override
    {
        SetWindowText(window, setting.label);
        SetDlgItemText(window, ValuePage::path, setting.file);
        return true;
    }

    bool OnCommand(int control, int) override
    {
        if (control != ValuePage::browse)
            return false;
        // The choice goes only into the field; it reaches the setting on PSN_APPLY. After a
        // cancelled dialog the field keeps its text.
        auto const chosen = vmGetOpenFileName({ .owner = window,
            .title = setting.label,
            .filter = setting.filter,
            .file = GetDlgItemText(window, ValuePage::path),
            .showsPictures = true });
        if (chosen)
            SetDlgItemText(window, ValuePage::path, *chosen);
        return true;
    }

    FileSetting& setting;
};

}

ResourceTables const valuePages { .dialogs = dialogs };

// Hands on the address of the setting, so the caller has to keep it until the sheet has closed.
PropertyPage vmFontPage(FontSetting& setting)
{
    return { ValuePage::font, RunOwnedPage<FontPage, FontSetting>, &setting };
}

PropertyPage vmTextPage(FileSetting& setting)
{
    return { ValuePage::file, RunOwnedPage<FilePage, FileSetting>, &setting };
}
