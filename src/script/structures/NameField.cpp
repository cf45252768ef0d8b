/*
 * Makes a label and an edit field for the name of a structure, and takes over the messages of the
 * edit field. SetText gives the text that counts as unchanged, and each key press is noted along
 * with whether the text differs from it. Tab and Enter call onLeave instead of reaching the field.
 */
#include "script/structures/NameField.h"

#include "platform/CodePage.h"
#include "platform/source/ReservedWords.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "resources/TextIds.h"

#include <algorithm>

constexpr int topMargin = 5, width = 200, border = 10;

static int LetterHeight() { return GetTextMetrics(GetStockFont(DEFAULT_GUI_FONT)).height; }

NameField::NameField(Window parent, std::function<void()> leave)
    : label(CreateWindowEx(0, "static", LoadString(TextId::StructureNameLabel), WS_CHILD | WS_VISIBLE, 0,
        topMargin, 0, LetterHeight(), parent))
    , onLeave(std::move(leave))
{
    auto const font = GetStockFont(DEFAULT_GUI_FONT);
    auto const text = GetWindowText(label);
    int const labelWidth = static_cast<int>(text.size()) * GetTextMetrics(font).averageWidth + topMargin;
    MoveWindow(label, 0, topMargin, labelWidth, LetterHeight());
    EditField const edit(CreateWindowEx(WS_EX_CLIENTEDGE, "edit", {},
        WS_CHILD | WS_VISIBLE | WS_TABSTOP | ES_AUTOHSCROLL, labelWidth, 0, width, Height(), parent));
    for (Window const part : { label, Window(edit) })
        SetFont(part, font);
    edit.LimitText(longestName);
    SubclassWindowObject(edit);
}

int NameField::Height() const { return LetterHeight() + border; }

std::string NameField::Text() const { return std::string(Trimmed(GetWindowText(window))); }

void NameField::SetText(std::string_view text)
{
    // Kept even when the field shows this text already, since typing is measured against it.
    given = text;
    if (GetWindowText(window) == text)
        return;
    // Before the text is replaced, while the field still holds the old one.
    typed.Leave(EditField(window));
    SetWindowText(window, text);
    if (GetFocus() == window && !typed.GoBack(EditField(window)))
        EditField(window).SelectAll();
}

void NameField::Focus() const
{
    SetFocus(window);
    EditField(window).SelectAll();
}

LRESULT NameField::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    bool const leaves = wParam == VK_TAB || wParam == VK_RETURN;
    if (message == WM_KEYDOWN && leaves) {
        // With Shift the key is swallowed, but nobody leaves.
        if (!IsDown(VK_SHIFT))
            onLeave();
        return 0;
    }
    if (message == WM_KEYDOWN)
        typed.OnKey(EditField(window), static_cast<int>(wParam), GetWindowText(window) != given);
    // The character follows the key press as a message of its own, and a single-line edit field
    // would beep at it.
    if (message == WM_CHAR && leaves)
        return 0;
    // Otherwise a dialog would use Tab itself.
    if (message == WM_GETDLGCODE)
        return WindowObjectBase::WindowProc(message, wParam, lParam) | DLGC_WANTTAB;
    return WindowObjectBase::WindowProc(message, wParam, lParam);
}
