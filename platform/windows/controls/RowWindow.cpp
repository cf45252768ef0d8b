#include "platform/windows/controls/RowWindow.h"

LRESULT RowWindow::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        FontChanged();
        return 0;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_GETVAINWORD:
        return search.OnGetVainWord(CurrentRow(), wParam, lParam);
    default:
        return Control::Handle(message, wParam, lParam);
    }
}

void RowWindow::OnResized()
{
    Arrange();
    Redraw();
}

void RowWindow::OnCharacter(std::string_view character)
{
    int const found = search.Type(character, CurrentRow(),
        [this](int after, std::string_view typed, Match match) { return FindRow(after, typed, match); });
    if (found >= 0)
        GoTo(found);
}

void RowWindow::OnScrollBar(int bar, int code)
{
    auto const step = ScrollStep();
    if (bar == SB_VERT ? vertical.OnScroll(code, step.height) : horizontal.OnScroll(code, step.width))
        Redraw();
}

bool RowWindow::OnMouseWheel(int lines)
{
    if (vertical.ScrollTo(vertical.Position() - lines * ScrollStep().height))
        Redraw();
    return true;
}
