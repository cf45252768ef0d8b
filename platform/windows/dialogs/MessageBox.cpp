/*
 * Builds message boxes on the modal dialogs: the style picks buttons, icon and focus from tables,
 * the text is cut until it fits, and the box is laid out around it. A Box on the stack of
 * MessageBox carries these choices; BoxProcedure gets it with WM_INITDIALOG and keeps its address
 * for later messages. Keys pass through TypingOn before the dialog sees them, so that somebody who
 * is still writing does not answer by chance. A button's command ends the dialog with its id,
 * which is the answer.
 */
#include "platform/CodePage.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "platform/windows/core/InputQueue.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/DialogWindow.h"
#include "platform/windows/dialogs/TypingOn.h"

#include <algorithm>
#include <array>
#include <optional>

namespace {

struct BoxKind {
    // Ids from left to right; a place left at 0 ends the row.
    std::array<int, 3> buttons;
    int escape; // what Escape and the close button choose; 0: nothing
};
constexpr BoxKind kinds[] = {
    // by MB_OK to MB_RETRYCANCEL
    { { IDOK }, IDOK },
    { { IDOK, IDCANCEL }, IDCANCEL },
    { { IDABORT, IDRETRY, IDIGNORE }, 0 },
    { { IDYES, IDNO, IDCANCEL }, IDCANCEL },
    { { IDYES, IDNO }, 0 },
    { { IDRETRY, IDCANCEL }, IDCANCEL },
};
constexpr std::string_view buttonTexts[]
    = { "", "OK", "Cancel", "Abort", "Retry", "Ignore", "Yes", "No" }; // by id

struct BoxIcon {
    unsigned style;
    char const* sign;
    Colour field, ink;
};
constexpr BoxIcon icons[] = {
    { MB_ICONHAND, "\xD7", RGB(200, 0, 0), RGB(255, 255, 255) },
    { MB_ICONQUESTION, "?", RGB(255, 255, 255), RGB(0, 0, 160) },
    { MB_ICONEXCLAMATION, "!", RGB(255, 220, 0), RGB(0, 0, 0) },
    { MB_ICONASTERISK, "i", RGB(255, 255, 255), RGB(0, 0, 160) },
};

constexpr int margin = 12;
constexpr int iconSize = 32;
constexpr Size buttonSize { 75, 23 };
constexpr int buttonGap = 6;
constexpr int iconId = 20, textId = 0xFFFF;

struct Box {
    BoxKind const& kind;
    BoxIcon const* icon;
    int focusedButton;
    std::optional<TypingOn> typing = {};
};

void DrawIcon(DeviceContext& context, BoxIcon const& icon, Rect place)
{
    SavedContext const saved(context);
    Brush const field = CreateSolidBrush(icon.field);
    SelectObject(context, field);
    SelectObject(context, GetStockPen(BLACK_PEN));
    if (icon.style == MB_ICONEXCLAMATION) {
        Point const corners[] = { { place.Centre().x, place.top }, { place.right - 1, place.bottom - 2 },
            { place.left, place.bottom - 2 } };
        Polygon(context, corners);
        // A triangle is narrow at the top, so the sign moves down: 6 off the top lower its centre
        // by 3.
        place.top += 6;
    } else
        Ellipse(context, place);
    Font const font = CreateFontIndirect({ .height = 24, .weight = 700, .face = "Arial" });
    SelectObject(context, font);
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, icon.ink);
    DrawText(context, icon.sign, place, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    DeleteObject(font);
    DeleteObject(field);
}

// Where Alt+N is "Next", somebody may go on with it, and it must not be "No".
void MarkFreeLetter(Window button, Window behind)
{
    std::string text = GetWindowText(button);
    // With N taken behind, "No" becomes "N&o", provided that letter is free there. If none is
    // free, the text stays unmarked.
    auto const letter = std::ranges::find_if(text, [=](char each) { return !UsesLetter(behind, each); });
    if (letter != text.end()) {
        text.insert(letter, '&');
        SetWindowText(button, text);
    }
}

void Start(Window dialog, Box& box)
{
    for (int const id : box.kind.buttons)
        if (id > IDCANCEL) // Return and Escape press the others
            MarkFreeLetter(GetDlgItem(dialog, id), GetWindow(dialog, GW_OWNER));
    Window const first = GetDlgItem(dialog, box.focusedButton);
    SetFocus(first);
    box.typing.emplace(first);
    auto& state = *FindDialogState(dialog);
    state.lettersNeedAlt = true;
    // Holds the Box by reference, which outlives the dialog: RunDialog destroys the window before
    // MessageBox returns.
    state.onShortcut = [&](Message const& key) { return box.typing->Takes(key); };
    ForgetClicks(); // the box may come right where somebody has worked on while the program was busy
}

std::intptr_t BoxProcedure(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto* const box = reinterpret_cast<Box*>(GetWindowLong(dialog, DWL_USER));
    switch (message) {
    case WM_INITDIALOG:
        SetWindowLong(dialog, DWL_USER, lParam);
        Start(dialog, *RecordAt<Box>(lParam));
        return 0;
    case WM_DRAWITEM: {
        auto const& item = *RecordAt<DrawItemStruct>(lParam);
        DrawIcon(*item.context, *box->icon, item.rect);
        return 1;
    }
    case WM_COMMAND: {
        // Escape and the close button send IDCANCEL even where there is no such button: it becomes
        // IDOK in a box with only OK, and 0 in one with Yes and No. No control has the id 0, so
        // nothing ends then.
        int const button = LOWORD(wParam) == IDCANCEL ? box->kind.escape : LOWORD(wParam);
        if (GetDlgItem(dialog, button))
            EndDialog(dialog, button);
        return 1;
    }
    }
    return 0;
}

std::string WithoutLongWords(std::string_view text)
{
    constexpr std::size_t longest = 200;
    std::string shown;
    // Lines break only at blanks, so one long path could make the box wider than the screen. Each
    // turn takes a word and the blanks behind it; the word is empty where the text begins with
    // blanks, and these then bring the loop on.
    while (!text.empty()) {
        auto const word = text.substr(0, text.find_first_of(" \t\r\n"));
        auto const kept = CutAtCharacter(word, longest);
        shown.append(kept).append(kept.size() < word.size() ? "..." : "");
        text.remove_prefix(word.size());
        auto const between = std::min(text.find_first_not_of(" \t\r\n"), text.size());
        shown.append(text.substr(0, between));
        text.remove_prefix(between);
    }
    return shown;
}

Size MeasureText(std::string_view text, int maxWidth)
{
    WindowContext screen { Window {} };
    // Font and flags have to suit the control that shows the text, or its lines break elsewhere
    // than measured.
    SelectObject(screen, GetStockFont(DEFAULT_GUI_FONT));
    Rect size { 0, 0, maxWidth, 0 };
    DrawText(screen, text, size, DT_CALCRECT | DT_WORDBREAK | DT_EXPANDTABS | DT_NOPREFIX);
    return size.GetSize();
}

Size RoomForText()
{
    Size const screen = GetWindowRect(GetDesktopWindow()).GetSize();
    return { screen.width / 2, screen.height / 2 };
}

// What a message quotes can be of any length, and its buttons must stay on the screen.
std::string TextThatFits(std::string_view text)
{
    constexpr std::size_t longest = 5000;
    Size const room = RoomForText();
    // Takes off a tenth and one more each time: 5000, 4499, 4049. The one lets short lengths
    // shrink too, so that 0 is reached at last, and there the loop ends whatever the height.
    for (std::size_t length = std::min(text.size(), longest);; length -= length / 10 + 1) {
        std::string shown = WithoutLongWords(CutAtCharacter(text, length));
        shown.append(length < text.size() ? "..." : "");
        if (length == 0 || MeasureText(shown, room.width).height <= room.height)
            return shown;
    }
}

DialogLayout LayOut(Box const& box, std::string_view text, std::string_view caption)
{
    int const textLeft = margin + (box.icon ? iconSize + margin : 0);
    Size const size = MeasureText(text, RoomForText().width);
    auto const count
        = static_cast<int>(std::ranges::count_if(box.kind.buttons, [](int id) { return id != 0; }));
    // Two buttons need 2 * 81 - 6 = 156. With a text 100 wide and no icon the box is max(112, 168)
    // + 12 = 180 wide, and the buttons begin at 12.
    int const buttonsWidth = count * (buttonSize.width + buttonGap) - buttonGap;
    int const width = std::max(textLeft + size.width, margin + buttonsWidth) + margin;
    int const textHeight = std::max(size.height, box.icon ? iconSize : 0);
    int const buttonTop = margin + textHeight + margin;

    bool const hasCloseButton = box.kind.escape != 0; // else it would do nothing
    DialogLayout layout { .caption = caption,
        .client = { width, buttonTop + buttonSize.height + margin },
        .style = hasCloseButton ? DialogStyle::dialog : DialogStyle::dialog & ~WS_SYSMENU };
    Rect button = RectAt({ (width - buttonsWidth) / 2, buttonTop }, buttonSize);
    for (int const id : box.kind.buttons) {
        if (id == 0)
            break;
        bool const isDefault = id == box.focusedButton;
        layout.controls.push_back({ "Button", buttonTexts[id], id, button,
            WS_TABSTOP | (isDefault ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON) });
        button = button.Offset({ buttonSize.width + buttonGap, 0 });
    }
    if (box.icon)
        layout.controls.push_back(
            { "Static", {}, iconId, RectAt({ margin, margin }, { iconSize, iconSize }), SS_OWNERDRAW });
    Point const textCorner { textLeft, margin + (textHeight - size.height) / 2 };
    layout.controls.push_back({ "Static", text, textId, RectAt(textCorner, size), SS_LEFT | SS_NOPREFIX });
    return layout;
}

}

int MessageBox(Window owner, std::string_view text, std::string_view caption, unsigned style, TextId id)
{
    // The low four bits choose the kind; numbers beyond the table take its last row.
    BoxKind const& kind = kinds[std::min<std::size_t>(style & 0x0F, std::size(kinds) - 1)];
    auto const icon = std::ranges::find(icons, style & 0xF0, &BoxIcon::style);
    // MB_DEFBUTTON2 gives 1 and MB_DEFBUTTON3 gives 2. A kind with fewer buttons has 0 there, and
    // its first button gets the focus instead.
    int const focused = kind.buttons[std::min<std::size_t>(style >> 8 & 0x0F, 2)];
    Box box { kind, icon == std::end(icons) ? nullptr : icon, focused ? focused : kind.buttons[0] };
    // The layout only views this string, which must live until the dialog is over. The wait below
    // gets the whole text, not the cut one.
    std::string const shown = TextThatFits(text);
    MessageBeep(style & 0xF0);
    std::intptr_t const answer
        = RunDialog(LayOut(box, shown, caption), owner ? owner : GetActiveWindow(), BoxProcedure, &box,
            { .kind = ModalWait::Kind::messageBox,
                .id = static_cast<int>(id),
                .text = std::string(text),
                .caption = std::string(caption) });
    // -1 means that the box could not be opened or went away without an answer; that counts as
    // Escape, which is 0 for boxes without a way to cancel.
    return answer < 0 ? kind.escape : static_cast<int>(answer);
}
