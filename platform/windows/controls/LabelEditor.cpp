#include "platform/windows/controls/LabelEditor.h"

#include "platform/drawing/TextLine.h"
#include "platform/windows/Input.h"

#include <algorithm>
#include <utility>

Window LabelEditor::Create(Window list, Font font, Rect label, std::string_view text)
{
    End(true);
    place = label.Inflated(1, 1);
    edit = CreateWindowEx(
        0, "Edit", text, WS_CHILD | WS_BORDER | ES_AUTOHSCROLL, place.left, place.top, 0, 0, list);
    if (!edit)
        return {};
    SendMessage(edit, WM_SETFONT, font);
    SetWindowLong(edit, GWL_USERDATA, this);
    editProcedure = reinterpret_cast<WNDPROC>(
        SetWindowLong(edit, GWL_WNDPROC, reinterpret_cast<std::intptr_t>(&Procedure)));
    return edit;
}

void LabelEditor::Show()
{
    Fit();
    ShowWindow(edit, SW_SHOW);
    SendMessage(edit, EM_SETSEL, 0, -1);
    SetFocus(edit);
}

void LabelEditor::Drop()
{
    if (Window const dropped = std::exchange(edit, {}))
        DestroyWindow(dropped);
}

void LabelEditor::End(bool keep)
{
    if (!edit)
        return;
    auto const text = keep ? std::optional(GetWindowText(edit)) : std::nullopt;
    Window const ended = std::exchange(edit, {});
    if (GetFocus() == ended)
        SetFocus(GetParent(ended));
    owner.OnLabelTyped(text);
    DestroyWindow(ended);
}

bool LabelEditor::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (!edit || Window(lParam) != edit)
        return false;
    if (HIWORD(wParam) == EN_KILLFOCUS)
        End(true);
    else if (HIWORD(wParam) == EN_CHANGE)
        Fit();
    return true;
}

// As wide as its text, as far as the list has room.
void LabelEditor::Fit()
{
    Font const font(SendMessage(edit, WM_GETFONT));
    int const room = GetClientRect(GetParent(edit)).right - place.left;
    int const text = GetTextExtentPoint(font, GetWindowText(edit)).width;
    int const width = std::min(text + 4 * GetTextMetrics(font).averageWidth, std::max(room, place.Width()));
    MoveWindow(edit, place.left, place.top, width, place.Height());
}

LRESULT LabelEditor::Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto& editor = *RecordAt<LabelEditor>(GetWindowLong(window, GWL_USERDATA));
    bool const ends = wParam == VK_RETURN || wParam == VK_ESCAPE;
    if (message == WM_KEYDOWN && ends) {
        editor.End(wParam == VK_RETURN);
        return 0;
    }
    if (message == WM_CHAR && ends)
        return 0;
    LRESULT const answer = CallWindowProc(editor.editProcedure, window, message, wParam, lParam);
    return message == WM_GETDLGCODE ? answer | DLGC_WANTALLKEYS : answer;
}
