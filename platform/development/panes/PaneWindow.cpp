#include "platform/development/panes/PaneWindow.h"

#include "platform/development/panes/PaneDrag.h"
#include "platform/development/panes/PaneLayout.h"
#include "platform/development/panes/PanePulls.h"
#include "platform/windows/CaptionParts.h"

namespace {

using Part = PanePart::Kind;

void DrawLabel(DeviceContext& context, Rect place, std::string_view text, int colour)
{
    SetTextColor(context, GetSysColor(colour));
    DrawText(context, text, place, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
}

void DrawTitle(DeviceContext& context, PanePart const& part, bool painterActive)
{
    PaneFrame const& frame = *part.pane->frame;
    bool const active = painterActive && frame.GetView()->GetViewState().active;
    FillRect(context, part.place, GetSysColorBrush(active ? COLOR_ACTIVECAPTION : COLOR_INACTIVECAPTION));
    Rect const text { part.place.left + 4, part.place.top, part.place.right - 20, part.place.bottom };
    DrawLabel(context, text, frame.Title(), COLOR_CAPTIONTEXT);
}

void DrawTab(DeviceContext& context, PanePart const& part)
{
    bool const front = &FrontChild(*part.pane->parent) == part.pane;
    Rect tab = part.place;
    if (!front)
        tab.bottom -= 2;
    DrawEdge(context, tab, EDGE_RAISED,
        BF_LEFT | BF_RIGHT | BF_BOTTOM | BF_SOFT | (front ? 0u : unsigned { BF_TOP }));
    DrawLabel(context, tab.Inflated(-6, 0), TabTitle(*part.pane), COLOR_BTNTEXT);
}

struct Contents {
    PaneLayout& layout;
    Pane& area;
};

}

void PaneWindow::Create(PaneLayout& layout, Pane& area)
{
    constexpr char const* className = "KVPanes";
    if (!GetClassInfo(className)) {
        RegisterClass({ .name = className,
            .procedure = Procedure<PaneWindow>,
            .style = CS_DBLCLKS,
            .cursor = LoadCursor(IDC_ARROW) });
    }
    bool const floats = layout.IsFloating(area);
    Rect const place = floats ? area.place : GetClientRect(layout.painter);
    Contents contents { layout, area };
    area.window
        = CreateWindowEx(0, className, {}, WS_CHILD | WS_CLIPCHILDREN | (floats ? WS_THICKFRAME : WS_VISIBLE),
            place.left, place.top, place.Width(), place.Height(), layout.painter, {}, &contents);
    BringWindowToTop(area.window); // floating ones lie over the others
}

PaneWindow::PaneWindow(Window owner, CreateStruct const& create)
    : Control(owner)
    , layout(static_cast<Contents*>(create.createParams)->layout)
    , area(static_cast<Contents*>(create.createParams)->area)
{
    area.window = window; // which is sized before it is ready
}

LRESULT PaneWindow::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        KeepPlace();
        layout.Refresh(area);
        return 0;
    case WM_MOVE:
        KeepPlace();
        return 0;
    case WM_SETFOCUS:
        layout.FocusActive();
        return 0;
    case WM_MOUSEACTIVATE:
        if (layout.IsFloating(area))
            BringWindowToTop(window);
        break;
    case WM_SETCURSOR:
        if (Window { wParam } == window && LOWORD(lParam) == HTCLIENT && ChooseCursor())
            return true;
        break;
    case WM_LBUTTONDOWN:
        Press(PointOf(lParam));
        return 0;
    case WM_LBUTTONDBLCLK:
        DoubleClick(PointOf(lParam));
        return 0;
    // What views tell their parent is meant for the painter.
    case WM_CLOSE:
    case WM_COMMAND:
    case WM_NOTIFY:
    case WM_INITMENUPOPUP:
        return SendMessage(layout.painter, message, wParam, lParam);
    }
    return Control::Handle(message, wParam, lParam);
}

std::vector<PanePart> PaneWindow::Parts() const
{
    Rect const client = GetClientRect(window);
    return Arrange(area, { client.right, client.bottom });
}

void PaneWindow::Paint(DeviceContext& context)
{
    FillRect(context, GetClientRect(window), GetSysColorBrush(COLOR_BTNFACE));
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    for (PanePart const& part : Parts()) {
        if (part.kind == Part::Title)
            DrawTitle(context, part, layout.IsPainterActive());
        else if (part.kind == Part::CloseButton)
            DrawCaptionButton(context, part.place, SC_CLOSE, false);
        else if (part.kind == Part::Tab)
            DrawTab(context, part);
    }
}

void PaneWindow::Press(Point at)
{
    auto const parts = Parts();
    PanePart const* const part = PartAt(parts, at);
    if (!part)
        return;
    if (part->kind == Part::Divider)
        return layout.Hold(PullDivider(layout, *part->pane));
    if (part->kind == Part::CloseButton)
        return layout.Hold(PressCloseButton(*part));
    // The title of a floating area moves all of it.
    bool const moves = part->kind == Part::Title && layout.IsFloating(area);
    layout.Hold(DragPane(layout, moves ? *area.children.front() : *part->pane));
    layout.BringForward(*FrontView(*part->pane));
}

void PaneWindow::DoubleClick(Point at)
{
    auto const parts = Parts();
    PanePart const* const part = PartAt(parts, at);
    if (part && part->kind == Part::CloseButton) // the first click has closed a view, and another came there
        return;
    if (!part || part->kind != Part::Title)
        return Press(at);
    if (layout.IsFloating(area))
        return layout.DockAtHome(*area.children.front());
    Rect const room = GetClientRect(layout.painter);
    layout.Float(*part->pane, FloatingPlace(layout, *part->pane, { room.right / 2, room.bottom / 6 }));
}

bool PaneWindow::ChooseCursor() const
{
    auto const parts = Parts();
    PanePart const* const part = PartAt(parts, ScreenToClient(window, GetCursorPos()));
    if (!part || part->kind != Part::Divider)
        return false;
    SetCursor(LoadCursor(part->pane->parent->kind == Pane::Kind::Row ? IDC_SIZEWE : IDC_SIZENS));
    return true;
}

void PaneWindow::KeepPlace() const
{
    if (GetCapture() == window) // a person pulls it
        area.place = MapWindowPoints({}, layout.painter, GetWindowRect(window));
}
