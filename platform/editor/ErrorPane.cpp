#include "platform/editor/ErrorPane.h"

#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"

namespace {

std::string RowOf(CompilerMessage const& message)
{
    return std::string(NameOf(message.kind)) + " in line " + std::to_string(message.line) + ": "
        + message.text;
}

}

ErrorPane::ErrorPane(Ref<void> const& view, Window viewWindow, Editor& shown)
    : editor(shown)
{
    if (!CreateHeld(view, "KVScriptErrors", 0, viewWindow))
        return;
    list = ListBox(CreateWindowEx(WS_EX_CLIENTEDGE, "ListBox", {},
        WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_VSCROLL | LBS_NOTIFY | LBS_NOINTEGRALHEIGHT
            | LBS_WANTKEYBOARDINPUT,
        0, 0, 0, 0, window, 1));
    SetFont(list, GetStockFont(DEFAULT_GUI_FONT));
}

void ErrorPane::Fill(std::vector<CompilerMessage> const& shown) const
{
    list.Clear();
    for (auto const& message : shown)
        list.Add(RowOf(message));
}

void ErrorPane::Arrange(Rect place)
{
    MoveWindow(window, place.left, place.top, place.Width(), place.Height());
    MoveWindow(list, 0, 0, place.Width(), place.Height());
    ShowWindow(window, SW_SHOWNA);
}

void ErrorPane::Hide() { ShowWindow(window, SW_HIDE); }

void ErrorPane::TakeFocus() { SetFocus(list); }

LRESULT ErrorPane::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    messages.Hear(window, message, wParam);
    if (message == WM_VKEYTOITEM && LOWORD(wParam) == VK_RETURN) { // the line is shown already
        SetFocus(editor.GetWindow());
        return -2;
    }
    int const code = HIWORD(wParam);
    if (message != WM_COMMAND || (code != LBN_SELCHANGE && code != LBN_DBLCLK))
        return HeldWindow::OnMessage(message, wParam, lParam);
    auto const chosen = static_cast<std::size_t>(list.Selected());
    if (chosen >= messages.Count())
        return 0;
    editor.GoTo(static_cast<std::size_t>(std::max(messages.At(chosen).line, 1) - 1));
    if (code == LBN_DBLCLK)
        SetFocus(editor.GetWindow());
    return 0;
}
