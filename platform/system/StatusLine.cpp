/*
 * Draws a row of sunken panes and keeps their texts. The setters store a value and mark the area
 * as invalid; the drawing itself waits for WM_PAINT. PlaceOf gives both sides the same rectangles.
 */
#include "platform/system/StatusLine.h"

#include "platform/windows/Painting.h"

namespace {

constexpr int gap = 2; // round the panes and between them

}

StatusLine::StatusLine(Window parent)
    : ShellWindow({ .className = "KorvaneStatusLine", .style = WS_CHILD | WS_VISIBLE, .parent = parent })
{
}

// With a font 13 high this gives 13 + 6 + 2 = 21.
int StatusLine::Height() { return GetTextMetrics(GetStockFont(DEFAULT_GUI_FONT)).height + 3 * gap + 2; }

void StatusLine::SetPanes(std::vector<int> widths)
{
    // One pane always remains, even for an empty list, because pane 0 takes the hint. Panes that
    // stay keep their texts.
    panes.resize(std::max<std::size_t>(widths.size(), 1));
    for (std::size_t i = 0; i < widths.size(); ++i)
        panes[i].width = widths[i];
    InvalidateRect(window);
}

void StatusLine::SetText(std::size_t pane, std::string_view text)
{
    // An unchanged text causes no repainting, and a pane that does not exist is ignored.
    if (pane >= panes.size() || panes[pane].text == text)
        return;
    panes[pane].text = text;
    Rect const place = PlaceOf(pane);
    InvalidateRect(window, &place);
}

std::string const& StatusLine::GetText(std::size_t pane) const
{
    // Static, because a reference to it is returned.
    static std::string const none;
    return pane < panes.size() ? panes[pane].text : none;
}

void StatusLine::ShowHint(std::string_view text)
{
    if (hint == text)
        return;
    hint = text;
    Rect const place = PlaceOf(0);
    InvalidateRect(window, &place);
}

LRESULT StatusLine::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        InvalidateRect(window);
        return 0;
    case WM_PAINT:
        Paint();
        return 0;
    default:
        return ShellWindow::OnMessage(message, wParam, lParam);
    }
}

void StatusLine::Paint()
{
    PaintStruct paint;
    DeviceContext& context = BeginPaint(window, paint);
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, GetSysColor(COLOR_BTNTEXT));
    for (std::size_t i = 0; i < panes.size(); ++i) {
        // The edge returns the space inside it, so the text can't run over the border. The hint
        // covers the text of pane 0 without changing it.
        Rect text = DrawEdge(context, PlaceOf(i), BDR_SUNKENOUTER, BF_RECT | BF_ADJUST).Inflated(-gap, 0);
        DrawText(context, i == 0 && !hint.empty() ? hint : panes[i].text, text,
            DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    }
    EndPaint(window, paint);
}

Rect StatusLine::PlaceOf(std::size_t pane) const
{
    Rect const line = GetClientRect(window).Inflated(-gap, -gap);
    if (panes.size() == 1)
        return line;
    // With widths 100 and 50 and the line starting at 2, pane 1 reaches from 104 to 154.
    int left = line.left;
    for (std::size_t i = 0; i < pane; ++i)
        left += panes[i].width + gap;
    return { left, line.top, left + panes[pane].width, line.bottom };
}
