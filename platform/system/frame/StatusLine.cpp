/*
 * Collects texts from many tellers and shows one of them, with the panes to its right. Tell,
 * EndMessages and SetPainter change what Find chooses from, and then ShowText compares the result
 * with what is on display and invalidates the text only if it differs. Paint draws from that
 * stored text and the panes. All places are counted from PlaceOfText, so painting, invalidating
 * and the button test must keep to the same widths and gaps.
 */
#include "platform/system/frame/StatusLine.h"

#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "platform/windows/core/Screen.h"

#include <utility>

namespace {

constexpr int gap = 2; // round the panes and between them

Rect PlaceBehind(Rect former, StatusPane const& pane)
{
    int const left = former.right + gap;
    return { left, former.top, left + pane.width, former.bottom };
}

}

StatusLine::StatusLine(Window parent, std::function<void()> click)
    : HeldWindow({ .className = "KorvaneStatusLine", .style = WS_CHILD | WS_VISIBLE, .parent = parent })
    , onClick(std::move(click))
{
}

// A font 13 high gives 21: the gaps above and below take 4, and the other 4 leave room for the
// edge of a pane.
int StatusLine::Height() { return GetTextMetrics(GetStockFont(DEFAULT_GUI_FONT)).height + 3 * gap + 2; }

void StatusLine::Tell(void const* teller, StatusNews told)
{
    // The former text of this teller and kind goes first, so an empty text just withdraws it. Its
    // texts of other kinds stay.
    std::erase_if(
        news, [&](auto const& each) { return each.first == teller && each.second.kind == told.kind; });
    if (!told.text.empty())
        news.emplace(news.begin(), teller, std::move(told));
    ShowText();
}

void StatusLine::EndMessages()
{
    std::erase_if(news, [](auto const& each) { return each.second.kind == StatusKind::message; });
    ShowText();
}

void StatusLine::SetPainter(Window inFront)
{
    painter = inFront;
    ShowText();
}

std::string StatusLine::Find(StatusKind first, StatusKind last) const
{
    StatusNews const* found = nullptr;
    // A smaller kind is more urgent, so a mistake hides a ready text. Texts of a painter that is
    // not in front are passed over but kept, and can show again when it returns.
    for (auto const& [teller, each] : news)
        if (each.kind >= first && each.kind <= last && (!each.painter || each.painter == painter)
            && (!found || each.kind < found->kind))
            found = &each;
    return found ? found->text : std::string();
}

std::string StatusLine::GetText() const { return Find(StatusKind::hint, StatusKind::ready); }
std::string StatusLine::GetMessage() const { return Find(StatusKind::message, StatusKind::message); }

void StatusLine::ShowText()
{
    if (auto next = GetText(); std::exchange(shown, next) != next) {
        Rect const place = PlaceOfText();
        InvalidateRect(window, &place);
    }
}

void StatusLine::ShowAtOnce() const
{
    // UpdateWindow paints what is invalid now, without waiting for the message loop, which may not
    // run during long work.
    UpdateWindow(window);
    ShowChanges();
}

void StatusLine::SetPanes(std::vector<StatusPane> next)
{
    // Another width or number of panes moves the general text as well, so everything is drawn
    // again. Otherwise the loop below invalidates only the panes that differ.
    if (!std::ranges::equal(panes, next, {}, &StatusPane::width, &StatusPane::width))
        InvalidateRect(window);
    Rect place = PlaceOfText();
    for (std::size_t i = 0; i < std::min(panes.size(), next.size()); ++i) {
        place = PlaceBehind(place, panes[i]);
        if (panes[i] != next[i])
            InvalidateRect(window, &place);
    }
    panes = std::move(next);
}

LRESULT StatusLine::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        InvalidateRect(window);
        return 0;
    case WM_LBUTTONDOWN:
        if (IsOnButton())
            onClick();
        return 0;
    case WM_SETCURSOR:
        // Elsewhere the usual handling sets the ordinary cursor; the 1 below tells Windows that
        // the cursor has been set.
        if (!IsOnButton())
            break;
        SetCursor(LoadCursor(IDC_HAND));
        return 1;
    case WM_PAINT:
        Paint();
        return 0;
    }
    return HeldWindow::OnMessage(message, wParam, lParam);
}

void StatusLine::Paint()
{
    PaintStruct paint;
    DeviceContext& context = BeginPaint(window, paint);
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, GetSysColor(COLOR_BTNTEXT));
    auto const draw = [&](Rect place, std::string_view shown, bool isButton = false) {
        // Parts outside the region to be painted are skipped, so a change in one pane does not
        // redraw the others.
        if (!RectVisible(context, place))
            return;
        Rect inside = DrawEdge(context, place, isButton ? EDGE_RAISED : BDR_SUNKENOUTER, BF_RECT | BF_ADJUST)
                          .Inflated(-gap, 0);
        DrawText(context, shown, inside, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    };
    Rect place = PlaceOfText();
    draw(place, shown);
    for (StatusPane const& pane : panes) {
        place = PlaceBehind(place, pane);
        draw(place, pane.text, pane.isButton);
    }
    EndPaint(window, paint);
}

// The panes take their widths from the right: in a client area 400 wide, panes of 80 and 60 leave
// the text 2 to 254, and stand at 256 to 336 and 338 to 398.
Rect StatusLine::PlaceOfText() const
{
    Rect place = GetClientRect(window).Inflated(-gap, -gap);
    for (StatusPane const& pane : panes)
        place.right -= pane.width + gap;
    return place;
}

bool StatusLine::IsOnButton() const
{
    // Asks for the cursor position itself, because WM_SETCURSOR carries none. Only x is compared,
    // with the same steps as in PlaceBehind.
    Point const at = ScreenToClient(window, GetCursorPos());
    int left = PlaceOfText().right;
    for (StatusPane const& pane : panes) {
        if (pane.isButton && at.x >= left + gap && at.x < left + gap + pane.width)
            return true;
        left += gap + pane.width;
    }
    return false;
}
