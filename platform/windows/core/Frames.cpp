/*
 * Draws what surrounds the client area of a window and tells which part of it lies under a point.
 * Both sides use the same geometry, CaptionOf and CaptionButtonRect, so a button is hit exactly
 * where it is drawn. These rectangles count from the window's corner, whereas those of the menu
 * bar and the scroll bars are on the screen: drawing shifts them with FromCorner, and HitFrame
 * tests them with the unshifted point. The table of caption buttons gives their order, their
 * styles and their commands.
 */
#include "platform/windows/core/Frames.h"

#include "platform/windows/CaptionParts.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/OwnStyles.h"
#include "platform/windows/Painting.h"
#include "platform/windows/controls/ScrollBars.h"
#include "platform/windows/core/Borders.h"
#include "platform/windows/menus/MenuBar.h"

#include <algorithm>

namespace {

// From right to left. A window without WS_SYSMENU has none.
struct CaptionButton {
    int hit;
    Style style;
    int command;
    Style undone; // the state in which it restores instead
};
constexpr CaptionButton captionButtons[] = {
    { HTCLOSE, WS_SYSMENU, SC_CLOSE, 0 },
    { HTMAXBUTTON, WS_MAXIMIZEBOX, SC_MAXIMIZE, WS_MAXIMIZE },
    { HTMINBUTTON, WS_MINIMIZEBOX, SC_MINIMIZE, WS_MINIMIZE },
};

constexpr Size captionButtonSize { 16, 14 };
constexpr int cornerReach = 16; // how far along an edge its corner pulls both sides

// No extended style is passed, so a client edge does not count as border.
int BorderOf(WindowRecord const& window)
{
    return FrameOf(window.style & (WS_THICKFRAME | WS_CAPTION), 0, false).left;
}

// Counts from the window's corner and is empty without WS_CAPTION, which DrawCaption tests. With a
// border of 4 and a width of 200 it reaches from 4 to 196. The bottom is the top of the frame
// without menu bar and client edge, of which WS_EX_TOOLWINDOW alone may change the height.
Rect CaptionOf(WindowRecord const& window)
{
    if (!window.Has(WS_CAPTION))
        return {};
    int const border = BorderOf(window);
    Style const frame = window.style & (WS_THICKFRAME | WS_CAPTION);
    return { border, border, window.place.Width() - border,
        FrameOf(frame, window.exStyle & WS_EX_TOOLWINDOW, false).top };
}

// Asked by drawing and by HitFrame, so an icon that is not shown cannot be pressed.
bool HasIcon(WindowRecord const& window)
{
    return window.Has(WS_SYSMENU | WS_CAPTION)
        && !(window.exStyle & (WS_EX_TOOLWINDOW | WS_EX_DLGMODALFRAME));
}

Rect IconOf(Rect caption) { return RectAt({ caption.left + 2, caption.top + 1 }, { 16, 16 }); }

Rect FromCorner(WindowRecord const& window, Rect screen) { return screen.Offset(Point {} - window.Corner()); }

void DrawWindowBorder(DeviceContext& context, WindowRecord const& window)
{
    // WS_EX_CLIENTEDGE is masked out because its edge must not enclose caption and menu bar. What
    // DrawBorder leaves gives that edge its left, right and bottom.
    Rect edge = DrawBorder(
        context, RectAt({}, window.place.GetSize()), window.style, window.exStyle & ~WS_EX_CLIENTEDGE);
    if (!(window.exStyle & WS_EX_CLIENTEDGE))
        return;
    edge.top = window.client.top - GetSystemMetrics(SM_CYEDGE); // below caption and menu
    DrawEdge(context, edge, EDGE_SUNKEN, BF_RECT);
}

Font CaptionFont()
{
    // Made at the first use and shared by the captions of all windows.
    static Font const font = CreateFontIndirect({ .height = 13, .weight = 700 });
    return font;
}

void DrawCaption(DeviceContext& context, WindowRecord const& window)
{
    Rect const caption = CaptionOf(window);
    if (caption.IsEmpty())
        return;
    bool const active = window.activeFrame;
    FillRect(context, caption, GetSysColorBrush(active ? COLOR_ACTIVECAPTION : COLOR_INACTIVECAPTION));
    // The room for the title shrinks from both ends, by the icon on the left and by each existing
    // button on the right.
    Rect text = caption.Inflated(-4, 0);
    if (HasIcon(window)) {
        DrawWindowIcon(context, IconOf(caption), window.icon ? window.icon : window.windowClass->icon);
        text.left = IconOf(caption).right + 3;
    }
    for (CaptionButton const& button : captionButtons) {
        Rect const place = CaptionButtonRect(window, button.hit);
        if (place.IsEmpty())
            continue;
        DrawCaptionButton(context, place, CaptionCommand(window, button.hit), false);
        text.right = std::min(text.right, place.left - 2);
    }
    SelectObject(context, CaptionFont());
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, GetSysColor(active ? COLOR_CAPTIONTEXT : COLOR_INACTIVECAPTIONTEXT));
    // DT_NOPREFIX keeps an ampersand in a title as it is, and a title too long for its room ends
    // in dots.
    DrawText(context, window.text, text, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
}

void DrawScrollBars(DeviceContext& context, WindowRecord const& window)
{
    // The square where both bars meet: the vertical one gives its left and right, the horizontal
    // one its top and bottom. With one bar alone a pair stays unset, and nothing is filled.
    Rect corner;
    for (auto const& [bar, style] :
        { std::pair<int, Style> { SB_VERT, WS_VSCROLL }, { SB_HORZ, WS_HSCROLL } }) {
        if (!window.Has(style))
            continue;
        Rect const place = FromCorner(window, ScrollBarRect(window.handle, bar));
        DrawScrollBar(context, window.handle, bar, place);
        (bar == SB_VERT ? corner.left : corner.top) = bar == SB_VERT ? place.left : place.top;
        (bar == SB_VERT ? corner.right : corner.bottom) = bar == SB_VERT ? place.right : place.bottom;
    }
    if (!corner.IsEmpty())
        FillRect(context, corner, GetSysColorBrush(COLOR_BTNFACE));
}

// The sides that the pointer would pull; both near a corner.
int HitBorder(Point at, Size size)
{
    static constexpr int hits[3][3] = { { HTTOPLEFT, HTTOP, HTTOPRIGHT }, { HTLEFT, HTBORDER, HTRIGHT },
        { HTBOTTOMLEFT, HTBOTTOM, HTBOTTOMRIGHT } };
    // 0 is near the start, 2 near the end and 1 between. In a length of 200 these are 0 to 15, 184
    // to 199 and the rest. Below 32 the two reaches overlap, and the start wins because it is
    // tested first.
    auto const third = [](int position, int length) {
        return position < cornerReach ? 0 : position >= length - cornerReach ? 2 : 1;
    };
    return hits[third(at.y, size.height)][third(at.x, size.width)];
}

}

int CaptionCommand(WindowRecord const& window, int hit)
{
    auto const button = std::ranges::find(captionButtons, hit, &CaptionButton::hit);
    if (button == std::end(captionButtons))
        return 0;
    // HTMAXBUTTON of a maximised window gives SC_RESTORE, while its HTMINBUTTON still gives
    // SC_MINIMIZE. HTCLOSE has 0 as `undone` and keeps its command in every state.
    return button->undone && window.Has(button->undone) ? SC_RESTORE : button->command;
}

Rect CaptionButtonRect(WindowRecord const& window, int hit)
{
    if (!window.Has(WS_CAPTION | WS_SYSMENU))
        return {};
    Rect const caption = CaptionOf(window);
    // Walks left from the caption's end. With caption.right at 196, HTCLOSE lies from 178 to 194,
    // HTMAXBUTTON after a gap of 2 from 160 to 176, and HTMINBUTTON right beside it from 144 to
    // 160. A button that the window lacks takes no room, so the next ones move up.
    int right = caption.right - 2;
    for (CaptionButton const& button : captionButtons) {
        if (!HasBox(window.style, window.exStyle, button.style))
            continue;
        int const left = right - captionButtonSize.width;
        if (button.hit == hit)
            return RectAt({ left, caption.top + 2 }, captionButtonSize);
        right = button.hit == HTCLOSE ? left - 2 : left;
    }
    return {};
}

void DrawFrame(WindowRecord const& window)
{
    // A client area that fills the whole window leaves no frame to draw.
    if (window.client == RectAt({}, window.place.GetSize()))
        return;
    DeviceContext& context = GetWindowDC(window.handle);
    DrawWindowBorder(context, window);
    DrawCaption(context, window);
    // A minimised window shows border and caption alone.
    if (!window.Has(WS_MINIMIZE)) {
        if (Rect const bar = MenuBarRect(window.handle); !bar.IsEmpty())
            PaintMenuBar(context, window.handle, FromCorner(window, bar));
        DrawScrollBars(context, window);
    }
    ReleaseDC(window.handle, context);
}

int HitFrame(WindowRecord const& window, Point screen)
{
    // `at` is for what counts from the window's corner, `screen` for what the menu bar and the
    // scroll bars report.
    Point const at = screen - window.Corner();
    Size const size = window.place.GetSize();
    if (!RectAt({}, size).Contains(at))
        return HTNOWHERE;
    if (window.client.Contains(at))
        return HTCLIENT;
    // Buttons and icon lie within the caption, so they must be asked before it; otherwise each hit
    // on them would be HTCAPTION.
    for (CaptionButton const& button : captionButtons) {
        if (CaptionButtonRect(window, button.hit).Contains(at))
            return button.hit;
    }
    Rect const caption = CaptionOf(window);
    if (HasIcon(window) && IconOf(caption).Contains(at))
        return HTSYSMENU;
    if (caption.Contains(at))
        return HTCAPTION;
    if (MenuBarRect(window.handle).Contains(screen))
        return HTMENU;
    if (window.Has(WS_VSCROLL) && ScrollBarRect(window.handle, SB_VERT).Contains(screen))
        return HTVSCROLL;
    if (window.Has(WS_HSCROLL) && ScrollBarRect(window.handle, SB_HORZ).Contains(screen))
        return HTHSCROLL;
    // What is left is border. A maximised, minimised or fixed window gets HTBORDER, for which
    // PressFrame does nothing.
    bool const sizable = window.Has(WS_THICKFRAME) && !(window.style & (WS_MAXIMIZE | WS_MINIMIZE));
    return sizable ? HitBorder(at, size) : HTBORDER;
}

// Opposite sides and opposite corners share a cursor, since they are pulled along the same line.
Cursor FrameCursor(int hit)
{
    switch (hit) {
    case HTLEFT:
    case HTRIGHT:
        return LoadCursor(IDC_SIZEWE);
    case HTTOP:
    case HTBOTTOM:
        return LoadCursor(IDC_SIZENS);
    case HTTOPLEFT:
    case HTBOTTOMRIGHT:
        return LoadCursor(IDC_SIZENWSE);
    case HTTOPRIGHT:
    case HTBOTTOMLEFT:
        return LoadCursor(IDC_SIZENESW);
    }
    return LoadCursor(IDC_ARROW);
}
