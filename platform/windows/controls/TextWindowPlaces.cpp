#include "platform/windows/Caret.h"
#include "platform/windows/controls/ScrollBars.h"
#include "platform/windows/controls/TextWindow.h"

#include <algorithm>

// Where the lines of a text window stand on the screen, and which of them are seen.

namespace {

constexpr Size margin { 2, 1 };

}

Rect TextWindow::TextArea() const
{
    auto const client = GetClientRect(window);
    int const left = around.left + LeftMargin();
    int const room = client.Height() - around.top - around.bottom - LineHeight();
    int const top = around.top + std::clamp(room / 2, 0, margin.height);
    return { left, top, std::max(client.right - around.right - margin.width, left + 1),
        std::max(client.bottom - around.bottom, top) };
}

std::size_t TextWindow::VisibleLines() const
{
    return static_cast<std::size_t>(std::max(TextArea().Height() / LineHeight(), 1));
}

int TextWindow::TextWidth() const
{
    return HasLines() ? Lines().WidestLine() : Lines().Ruler().Width(ShownLine(0));
}

Point TextWindow::PlaceOf(std::size_t position) const
{
    auto const line = Lines().LineOf(position);
    auto const down = static_cast<std::intptr_t>(line) - static_cast<std::intptr_t>(topLine);
    return { LineLeft(line) + Lines().Ruler().Offset(ShownLine(line), position - Lines().Begin(line)),
        TextArea().top + static_cast<int>(down) * LineHeight() };
}

std::size_t TextWindow::PositionAt(Point at) const
{
    int const height = LineHeight(), y = at.y - TextArea().top;
    auto const down = static_cast<std::intptr_t>(topLine) + (y < 0 ? y - height + 1 : y) / height;
    auto const last = static_cast<std::intptr_t>(Lines().Count()) - 1;
    auto const line = static_cast<std::size_t>(std::clamp<std::intptr_t>(down, 0, last));
    auto const index = Lines().Ruler().Index(ShownLine(line), at.x - LineLeft(line));
    return Lines().Border(std::min(Lines().Begin(line) + index, Lines().End(line)));
}

TextWindow::LineRange TextWindow::LinesToPaint(DeviceContext const& context) const
{
    Rect const drawn = context.Visible();
    int const top = TextArea().top, height = LineHeight();
    auto const count = std::min(VisibleLines(), Lines().Count() - topLine);
    auto const lineAt = [&](int y) {
        return topLine + std::min(static_cast<std::size_t>(std::max(y - top, 0) / height), count);
    };
    return { lineAt(drawn.top), lineAt(drawn.bottom - 1 + height) };
}

void TextWindow::PaintLines(DeviceContext& context, Selection const& shown)
{
    IntersectClipRect(context, TextArea().Inflated(1, 0));
    auto const lines = LinesToPaint(context);
    for (auto line = lines.begin; line < lines.end; ++line)
        PaintLine(context, line, shown);
}

void TextWindow::RedrawLine(std::size_t line) const
{
    int const top = PlaceOf(Lines().Begin(line)).y;
    Rect const place { 0, top, GetClientRect(window).right, top + LineHeight() };
    InvalidateRect(window, &place);
}

void TextWindow::RedrawSelection(Selection const& selection) const
{
    auto const end = std::min(Lines().LineOf(selection.End()) + 1, topLine + VisibleLines() + 1);
    for (auto line = std::max(Lines().LineOf(selection.Begin()), topLine); line < end; ++line)
        RedrawLine(line);
}

void TextWindow::PaintLine(DeviceContext& context, std::size_t line, Selection const& shown) const
{
    auto const content = ShownLine(line);
    auto const begin = Lines().Begin(line), end = begin + content.size();
    Point const at { LineLeft(line), PlaceOf(begin).y };
    DrawLine(context, at, line);
    if (shown.End() <= begin || shown.Begin() > end || shown.IsEmpty())
        return;
    auto const offset = [&](std::size_t position) {
        return at.x + Lines().Ruler().Offset(content, std::clamp(position, begin, end) - begin);
    };
    bool const hasEnd = line + 1 < Lines().Count() && Lines().Begin(line + 1) > end; // else it is wrapped
    int const lineEnd = hasEnd && shown.End() > end ? LineHeight() / 4 : 0; // shown as a narrow blank
    Rect const marked { offset(shown.Begin()), at.y, offset(shown.End()) + lineEnd, at.y + LineHeight() };
    SavedContext const saved(context);
    IntersectClipRect(context, marked);
    FillRect(context, marked, GetSysColorBrush(COLOR_HIGHLIGHT));
    SetTextColor(context, GetSysColor(COLOR_HIGHLIGHTTEXT));
    Lines().Ruler().Draw(context, at, content);
}

void TextWindow::SetTabStops(std::vector<int> stops)
{
    tabStops = std::move(stops);
    Arrange();
    Redraw();
}

void TextWindow::SetTextArea(Rect area)
{
    auto const client = GetClientRect(window);
    around = { area.left, area.top, client.right - area.right, client.bottom - area.bottom };
    Arrange();
    Redraw();
}

void TextWindow::Arrange()
{
    text.SetRuler(TabbedText(font, tabStops), IsWrapping() ? TextArea().Width() : 0);
    UpdateBars();
    ScrollBy(0, 0);
    MakeCaret();
}

void TextWindow::ScrollTo(std::intptr_t line, int x)
{
    auto const lastTop = static_cast<std::intptr_t>(Lines().Count())
        - static_cast<std::intptr_t>(std::min(VisibleLines(), Lines().Count()));
    auto const top = static_cast<std::size_t>(std::clamp<std::intptr_t>(line, 0, lastTop));
    int const left = x == 0 ? 0 : std::clamp(x, 0, std::max(0, TextWidth() + 1 - TextArea().Width()));
    if (top == topLine && left == scrolled)
        return;
    bool const down = top != topLine;
    topLine = top;
    scrolled = left;
    UpdateBars();
    PlaceCaret();
    Redraw();
    OnScrolled(down);
}

void TextWindow::ScrollToCaret()
{
    auto const line = Lines().LineOf(Selected().caret);
    auto const visible = VisibleLines();
    auto const top = line < topLine ? line : line >= topLine + visible ? line - visible + 1 : topLine;

    auto const area = TextArea();
    int const x = PlaceOf(Selected().caret).x;
    int const chunk = area.Width() / 4; // so that some of what comes next is seen
    int left = scrolled;
    if (x < area.left)
        left -= area.left - x + chunk;
    else if (x >= area.right)
        left += x - area.right + 1 + chunk;
    ScrollTo(static_cast<std::intptr_t>(top), left);
    PlaceCaret();
}

void TextWindow::OnScrollBar(int bar, int code)
{
    int const line = bar == SB_VERT ? 1 : GetTextMetrics(font).averageWidth;
    int const position = ScrolledPosition(GetScrollInfo(window, bar), code, line);
    if (bar == SB_VERT)
        ScrollTo(position, scrolled);
    else
        ScrollTo(static_cast<std::intptr_t>(topLine), position);
}

void TextWindow::UpdateBars()
{
    if (HasLines() && HasStyle(WS_VSCROLL))
        SetScrollInfo(window, SB_VERT,
            { .min = 0,
                .max = static_cast<int>(Lines().Count()) - 1,
                .page = static_cast<int>(VisibleLines()),
                .position = static_cast<int>(topLine) });
    if (HasStyle(WS_HSCROLL))
        SetScrollInfo(window, SB_HORZ,
            { .min = 0, .max = TextWidth(), .page = TextArea().Width(), .position = scrolled });
}

void TextWindow::MakeCaret() const
{
    if (GetFocus() != window)
        return;
    CreateCaret(window, { 1, LineHeight() });
    PlaceCaret();
    ShowCaret(window);
}

void TextWindow::PlaceCaret() const
{
    if (GetFocus() != window)
        return;
    auto place = PlaceOf(Selected().caret);
    if (IsWrapping()) // blanks at the end of a line may go on outside
        place.x = std::min(place.x, TextArea().right);
    SetCaretPos(place);
}

void TextWindow::OnFocus(bool gained)
{
    if (gained) {
        MakeCaret();
    } else {
        DestroyCaret();
        Release();
    }
    Redraw();
}
