/*
 * Adds editing in place, images and focus notices to a window of rows. Messages go to secondClick
 * first, WM_COMMAND then to the editor, and what neither uses to RowWindow. Scrolling ends editing
 * before the rows move from under the editor.
 */
#include "platform/windows/controls/ItemWindow.h"

#include "platform/windows/ListView.h"
#include "platform/windows/controls/RowParts.h"

#include <utility>

LRESULT ItemWindow::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (secondClick.Hears(message, wParam)) {
        EditCurrent();
        return 0;
    }
    switch (message) {
    case WM_STYLECHANGED:
        if (ChangesOwnStyle(wParam, lParam))
            FontChanged();
        else
            BarsTaken();
        return 0;
    case WM_COMMAND:
        if (editor.OnCommand(wParam, lParam))
            return 0;
        break;
    }
    return RowWindow::Handle(message, wParam, lParam);
}

void ItemWindow::OnFocusChanged(bool gained, Window)
{
    Redraw();
    TellFocus(gained ? NM_SETFOCUS : NM_KILLFOCUS);
}

void ItemWindow::OnScrollBar(int bar, int code)
{
    editor.End(true);
    RowWindow::OnScrollBar(bar, code);
}

bool ItemWindow::OnMouseWheel(int lines)
{
    editor.End(true);
    return RowWindow::OnMouseWheel(lines);
}

void ItemWindow::TakeKeyboard()
{
    editor.End(true);
    SetFocus(window);
}

LRESULT ItemWindow::SetImages(WPARAM kind, ImageList list)
{
    // An unknown kind changes nothing and returns 0, the same answer as for a kind without a list
    // before.
    if (kind >= std::size(images))
        return 0;
    auto const before = std::exchange(images[kind], list);
    if (before != list)
        FontChanged();
    return static_cast<LRESULT>(before.value);
}

// State 2 becomes 1; any other, 0 included, becomes 2.
unsigned ItemWindow::Turned(unsigned state) { return INDEXTOSTATEIMAGEMASK(StateOf(state) == 2 ? 1 : 2); }
