#include "platform/system/ValuePages.h"

#include <algorithm>
#include <memory>

#include "platform/development/properties/ValueEditor.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/dialogs/PropertySheet.h"
#include "platform/drawing/Drawing.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/values/Colours.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/dialogs/Dialogs.h"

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
    { "Edit", "", ValuePage::path, 40, 7, 135, 13, WS_TABSTOP | ES_AUTOHSCROLL, WS_EX_CLIENTEDGE },
    { "Button", "B&rowse...", ValuePage::browse, 180, 7, 52, 14, WS_TABSTOP | BS_PUSHBUTTON },
};
constexpr DialogResource dialogs[] = {
    { ValuePage::font, "", 0, 0, 240, 120, WS_CHILD, fontItems },
    { ValuePage::file, "", 0, 0, 240, 120, WS_CHILD, fileItems },
};

// A value that is typed or chosen as in the property list.
struct TypedValue {
    int field;
    char const* descriptor;
    std::string (*get)(FontSetting const&);
    void (*set)(FontSetting&, std::string const&);
};
template<Colour FontSetting::*Value>
constexpr TypedValue ColourIn(int field)
{
    return { field, "Style=Color", [](FontSetting const& setting) { return std::to_string(setting.*Value); },
        [](FontSetting& setting, std::string const& text) {
            setting.*Value = static_cast<Colour>(std::stoll(text));
        } };
}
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

void Fill(Window page, FontSetting const& setting)
{
    SetWindowText(page, setting.label);
    for (auto const& value : TypedValuesOf(setting)) {
        auto const editor = EditorOf(value);
        for (auto const& each : editor->choices)
            SendDlgItemMessage(page, value.field, CB_ADDSTRING, {}, each.text.c_str());
        SetDlgItemText(page, value.field, editor->Shown(value.get(setting)));
    }
    CheckDlgButton(page, ValuePage::bold, setting.font.weight >= 600);
    CheckDlgButton(page, ValuePage::italic, setting.font.italic);
    CheckDlgButton(page, ValuePage::underline, setting.font.underline);
    if (setting.hasColours)
        return;
    Window const sample = GetDlgItem(page, ValuePage::sample);
    auto const placeOf
        = [&](Window item) { return GetWindowRect(item).Offset(Point {} - ClientToScreen(page, {})); };
    Rect place = placeOf(sample);
    place.top = placeOf(GetDlgItem(page, ValuePage::textColor)).top;
    MoveWindow(sample, place.left, place.top, place.Width(), place.Height());
    for (int const item :
        { ValuePage::textColor, ValuePage::textColorLabel, ValuePage::backColor, ValuePage::backColorLabel })
        ShowWindow(GetDlgItem(page, item), SW_HIDE);
}

// The first field whose text says no value; 0: the setting has taken them all.
int Read(Window page, FontSetting& setting, std::string& refusal)
{
    for (auto const& value : TypedValuesOf(setting)) {
        auto const reading = EditorOf(value)->Read(GetDlgItemText(page, value.field));
        if (!reading.value) {
            refusal = reading.refusal;
            return value.field;
        }
        value.set(setting, *reading.value);
    }
    setting.font.weight = IsDlgButtonChecked(page, ValuePage::bold) ? 700 : 400;
    setting.font.italic = IsDlgButtonChecked(page, ValuePage::italic);
    setting.font.underline = IsDlgButtonChecked(page, ValuePage::underline);
    return 0;
}

bool Apply(Window page, FontSetting& setting)
{
    FontSetting typed = setting;
    std::string refusal;
    int const wrong = Read(page, typed, refusal);
    if (wrong) {
        MessageBox(page, refusal, setting.label, MB_ICONEXCLAMATION, TextId(ValuePage::noValue));
        FocusControl(GetDlgItem(page, wrong));
    } else {
        setting = typed;
    }
    return !wrong;
}

void ForgetSample(Window page)
{
    DeleteObject(
        Font(SendDlgItemMessage(page, ValuePage::sample, WM_GETFONT))); // does nothing to a stock font
}

void ShowSample(Window page, FontSetting shown)
{
    std::string refusal;
    if (Read(page, shown, refusal))
        return;
    shown.font.height = MulDiv(shown.font.height, 96, 72);
    ForgetSample(page);
    SendDlgItemMessage(page, ValuePage::sample, WM_SETFONT, CreateFontIndirect(shown.font), true);
}

// In the colours that are chosen.
Brush ColourSample(Window page, FontSetting shown, DeviceContext& context)
{
    std::string refusal;
    if (!shown.hasColours || Read(page, shown, refusal))
        return {};
    SetTextColor(context, vmColorToRGB(shown.textColor));
    return shown.backColor == TransparentColour ? Brush() : SolidBrush(shown.backColor);
}

std::intptr_t FontPageProcedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG)
        SetWindowLong(page, GWL_USERDATA, RecordAt<PropertyPage>(lParam)->value);
    auto* const setting = RecordAt<FontSetting>(GetWindowLong(page, GWL_USERDATA));
    if (!setting)
        return 0;
    if (message == WM_INITDIALOG)
        Fill(page, *setting);
    if (message == WM_CTLCOLORSTATIC && GetDlgCtrlID(Window(lParam)) == ValuePage::sample)
        return static_cast<std::intptr_t>(
            ColourSample(page, *setting, *RecordAt<DeviceContext>(wParam)).value);
    if (message == WM_INITDIALOG || message == WM_COMMAND)
        ShowSample(page, *setting);
    else if (message == WM_DESTROY)
        ForgetSample(page);
    else if (message == WM_NOTIFY && RecordAt<NotifyHeader>(lParam)->code == PSN_APPLY)
        SetWindowLong(page, DWL_MSGRESULT, !Apply(page, *setting));
    return message == WM_INITDIALOG || message == WM_NOTIFY;
}

void Browse(Window page, FileSetting const& setting)
{
    auto const chosen = vmGetOpenFileName({ .owner = page,
        .title = setting.label,
        .filter = setting.filter,
        .file = GetDlgItemText(page, ValuePage::path),
        .showsPictures = true });
    if (chosen)
        SetDlgItemText(page, ValuePage::path, *chosen);
}

std::intptr_t FilePageProcedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG)
        SetWindowLong(page, GWL_USERDATA, RecordAt<PropertyPage>(lParam)->value);
    auto* const setting = RecordAt<FileSetting>(GetWindowLong(page, GWL_USERDATA));
    if (!setting)
        return 0;
    if (message == WM_INITDIALOG) {
        SetWindowText(page, setting->label);
        SetDlgItemText(page, ValuePage::path, setting->file);
    } else if (message == WM_COMMAND && LOWORD(wParam) == ValuePage::browse)
        Browse(page, *setting);
    else if (message == WM_NOTIFY && RecordAt<NotifyHeader>(lParam)->code == PSN_APPLY)
        setting->file = GetDlgItemText(page, ValuePage::path);
    return message == WM_INITDIALOG;
}

}

ResourceTables const valuePages { .dialogs = dialogs };

PropertyPage vmFontPage(FontSetting& setting) { return { ValuePage::font, FontPageProcedure, &setting }; }

PropertyPage vmTextPage(FileSetting& setting) { return { ValuePage::file, FilePageProcedure, &setting }; }
