/*
 * Lets the user edit up to 16 custom colors, which are kept in the settings as a list of integers.
 * Stored reads and filters that list, the dialog shows it as text beside live samples, and
 * OwnColours::Ask writes it back after OK. Fields and samples are paired by control number, a
 * fixed distance of count apart.
 */
#include "platform/system/OwnColourDialog.h"

#include "platform/dialogs/DialogObjectBase.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/system/Settings.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"
#include "platform/values/OwnColours.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Painting.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/DialogWindow.h"

namespace {

constexpr char section[] = "KV", key[] = "CustomColors";
// Fields have the numbers 1000 to 1015 and their samples 1016 to 1031, so adding count to a field
// gives its sample.
constexpr int rows = 8, count = 2 * rows, firstSample = OwnColours::firstField + count;

std::vector<Colour> Stored(Environment& environment)
{
    std::vector<Colour> colours;
    // Numbers beyond 24 bits are skipped, and so are those after the sixteenth color. The limit
    // matters to OnInit, which fills one field per color without counting.
    for (auto const number : ParseIntegerList(sysGetSettingString(environment, section, key, "{}")))
        if (number >= 0 && number <= 0xFFFFFF && colours.size() < count)
            colours.push_back(static_cast<Colour>(number));
    return colours;
}

// One field for each colour, beside a sample of what is typed there.
class OwnColourDialog final : public DialogObjectBase {
public:
    explicit OwnColourDialog(std::vector<Colour> present)
        : colours(std::move(present))
    {
    }

    bool Ask(Window owner);

    // Holds the colors to start from and, after OK, those that were typed. Cancel leaves it
    // unchanged.
    std::vector<Colour> colours;

private:
    std::intptr_t DialogProc(unsigned message, WPARAM, LPARAM) override;
    bool OnInit() override;
    bool OnCommand(int item, int notification) override;
    void Accept();

    std::string TextOf(int number) const { return GetDlgItemText(window, OwnColours::firstField + number); }
    // Accepts the same range as Stored, so a color that passes here isn't dropped when the
    // settings are read again.
    static std::optional<Colour> ReadMixed(std::string const& text)
    {
        auto const colour = ReadColour(text);
        return colour && *colour <= 0xFFFFFF ? colour : std::nullopt;
    }
};

bool OwnColourDialog::Ask(Window owner)
{
    constexpr int margin = 10, rowHeight = 27, columnWidth = 160, sampleWidth = 34;
    DialogLayout layout { .caption = "Set Custom Colors",
        .client = { margin + 2 * columnWidth, 3 * margin + rows * rowHeight + 41 },
        .style = DialogStyle::dialog };
    layout.controls.push_back({ "Static", "Red, green and blue of each color, as in 255, 128, 0:", -1,
        { margin, margin, 2 * columnWidth, margin + 14 }, SS_LEFT });
    for (int i = 0; i < count; ++i) {
        // Fills the left column first, then the right. Field 11 is in column 1, row 3: left is 10
        // + 160 = 170 and top is 20 + 14 + 81 = 115.
        int const left = margin + i / rows * columnWidth, top = 2 * margin + 14 + i % rows * rowHeight;
        int const middle = left + sampleWidth, right = left + columnWidth - margin;
        layout.controls.push_back({ "Static", "", firstSample + i, { left, top, middle - 4, top + 21 },
            SS_LEFT, WS_EX_CLIENTEDGE });
        layout.controls.push_back({ "Edit", "", OwnColours::firstField + i, { middle, top, right, top + 21 },
            DialogStyle::field, WS_EX_CLIENTEDGE });
    }
    int const right = layout.client.width - margin, bottom = layout.client.height - margin;
    layout.controls.push_back({ "Button", "OK", IDOK, { right - 160, bottom - 23, right - 85, bottom },
        DialogStyle::defaultButton });
    layout.controls.push_back(
        { "Button", "Cancel", IDCANCEL, { right - 75, bottom - 23, right, bottom }, DialogStyle::button });
    return RunDialog(layout, owner, Procedure, Self(),
               { .kind = ModalWait::Kind::dialog,
                   .id = OwnColours::dialog,
                   .caption = std::string(layout.caption) })
        == IDOK;
}

std::intptr_t OwnColourDialog::DialogProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Gives a sample the brush of the color typed beside it. The heading has the number -1 and so
    // falls below 0 like other messages do; samples have the highest numbers in the dialog and
    // need no upper check.
    int const sample = message == WM_CTLCOLORSTATIC ? GetDlgCtrlID(Window(lParam)) - firstSample : -1;
    // While the text is empty or can't be read, the sample is drawn in the usual way.
    if (sample >= 0)
        if (auto const colour = ReadMixed(TextOf(sample)))
            return static_cast<std::intptr_t>(SolidBrush(*colour).value);
    return DialogObjectBase::DialogProc(message, wParam, lParam);
}

bool OwnColourDialog::OnInit()
{
    int field = OwnColours::firstField;
    for (Colour const colour : colours)
        SetDlgItemText(window, field++, ColourText(colour));
    return true;
}

bool OwnColourDialog::OnCommand(int item, int notification)
{
    if (item == IDCANCEL)
        EndDialog(window, IDCANCEL);
    else if (item == IDOK)
        Accept();
    else if (notification == EN_CHANGE)
        InvalidateRect(GetDlgItem(window, item + count));
    return true;
}

// An empty field is no colour.
void OwnColourDialog::Accept()
{
    std::vector<Colour> typed;
    for (int i = 0; i < count; ++i) {
        auto const text = TextOf(i);
        auto const colour = ReadMixed(text);
        if (colour) {
            typed.push_back(*colour);
        } else if (!text.empty()) {
            MessageBox(window,
                FormatText("\"%s\" is no color. Type its red, green and blue: 255, 128, 0.", text),
                GetWindowText(window), MB_ICONEXCLAMATION, TextId(OwnColours::dialog));
            return FocusControl(GetDlgItem(window, OwnColours::firstField + i));
        }
    }
    colours = std::move(typed);
    EndDialog(window, IDOK);
}

}

void OwnColours::Read(Environment& environment) { SetOwnColours(Stored(environment)); }

bool OwnColours::Ask(Environment& environment, Window owner)
{
    // Starts from the settings, not from what an earlier dialog held.
    OwnColourDialog question(Stored(environment));
    if (!question.Ask(owner))
        return false;
    sysSetSetting(environment, section, key,
        FormatIntegerList(std::vector<std::int32_t>(question.colours.begin(), question.colours.end())));
    return true;
}
