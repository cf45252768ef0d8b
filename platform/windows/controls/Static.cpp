/*
 * Draws labels, filled areas, frames and etched lines, or has the parent draw them. KindOf turns
 * the type in the window style into a look and one detail, and Paint fills the background and then
 * draws by that look. Mouse messages reach the control only with SS_NOTIFY, and clicks are passed
 * to the parent as notifications.
 */
#include "platform/drawing/Labels.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"

namespace {

enum class Look { text, area, frame, edge, owner };

struct Kind {
    Look look = Look::text;
    unsigned detail = 0; // DT_… of a text, COLOR_… of an area or frame, BF_… of an edge
};

Kind KindOf(Style style)
{
    // The type is a number in the low bits, not a set of flags, so it is cut out and compared as a
    // whole. Flags such as SS_NOTIFY lie outside the mask and are tested on their own.
    switch (style & SS_TYPEMASK) {
    case SS_CENTER:
        return { Look::text, DT_CENTER | DT_WORDBREAK };
    case SS_RIGHT:
        return { Look::text, DT_RIGHT | DT_WORDBREAK };
    case SS_SIMPLE:
    case SS_LEFTNOWORDWRAP:
        return { Look::text, DT_LEFT };
    case SS_BLACKRECT:
        return { Look::area, COLOR_WINDOWFRAME };
    case SS_GRAYRECT:
        return { Look::area, COLOR_BTNSHADOW };
    case SS_WHITERECT:
        return { Look::area, COLOR_WINDOW };
    case SS_BLACKFRAME:
        return { Look::frame, COLOR_WINDOWFRAME };
    case SS_GRAYFRAME:
        return { Look::frame, COLOR_BTNSHADOW };
    case SS_WHITEFRAME:
        return { Look::frame, COLOR_WINDOW };
    case SS_ETCHEDHORZ:
        // One side of the rectangle is enough for a line, which therefore lies at the top however
        // high the control is.
        return { Look::edge, BF_TOP };
    case SS_ETCHEDVERT:
        return { Look::edge, BF_LEFT };
    case SS_ETCHEDFRAME:
        return { Look::edge, BF_RECT };
    case SS_OWNERDRAW:
        return { Look::owner };
    default:
        return { Look::text, DT_LEFT | DT_WORDBREAK };
    }
}

// Labels, lines and frames: seen, and only with SS_NOTIFY touched.
class Static final : public Control {
public:
    using Control::Control;

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;

private:
    void PaintText(DeviceContext&, Rect, unsigned format) const;
    std::string CutTextAt(Point) override;
};

LRESULT Static::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SETTEXT: {
        // The text has to be stored before the redraw, as PaintText reads it from the window.
        LRESULT const result = Control::Handle(message, wParam, lParam);
        Redraw();
        return result;
    }
    case WM_NCHITTEST:
        // Lets the mouse through to what lies beneath, so the clicks below are not meant for a
        // plain label.
        if (!HasStyle(SS_NOTIFY))
            return HTTRANSPARENT;
        break;
    case WM_LBUTTONDOWN:
        return NotifyParent(STN_CLICKED);
    case WM_LBUTTONDBLCLK:
        return NotifyParent(STN_DBLCLK);
    case WM_GETDLGCODE:
        return DLGC_STATIC;
    }
    return Control::Handle(message, wParam, lParam);
}

void Static::Paint(DeviceContext& context)
{
    auto const area = GetClientRect(window);
    auto const [look, detail] = KindOf(GetStyle());
    // The parent is asked for its colours before anything is drawn. PaintText comes later, so its
    // grey for a disabled control wins over the parent's text colour.
    FillRect(context, area, AskForColours(context, WM_CTLCOLORSTATIC));
    switch (look) {
    case Look::text:
        PaintText(context, area, detail);
        break;
    case Look::area:
        FillRect(context, area, GetSysColorBrush(static_cast<int>(detail)));
        break;
    case Look::frame:
        FrameRect(context, area, GetSysColorBrush(static_cast<int>(detail)));
        break;
    case Look::edge:
        DrawEdge(context, area, EDGE_ETCHED, detail);
        break;
    case Look::owner:
        AskParentToPaint(context, { .controlType = ODT_STATIC, .rect = area });
        break;
    }
}

void Static::PaintText(DeviceContext& context, Rect area, unsigned format) const
{
    SelectObject(context, font);
    SetBkMode(context, TRANSPARENT);
    if (HasStyle(SS_NOPREFIX))
        format |= DT_NOPREFIX;
    // DT_VCENTER works only on a single line, so wrapping has to go.
    if (HasStyle(SS_CENTERIMAGE))
        format = (format & ~DT_WORDBREAK) | DT_VCENTER | DT_SINGLELINE;
    // The ellipsis too is for one line only, and CutTextAt relies on that when it measures the
    // text as a single line.
    if (HasStyle(SS_ENDELLIPSIS))
        format = (format & ~DT_WORDBREAK) | DT_SINGLELINE | DT_END_ELLIPSIS;
    if (!IsWindowEnabled(window))
        SetTextColor(context, GetSysColor(COLOR_GRAYTEXT));
    DrawText(context, GetWindowText(window), area, format | DT_EXPANDTABS);
}

// Gives the whole text when the ellipsis hides some of it, and otherwise an empty string. With
// SS_NOPREFIX ampersands are drawn as they are, so the text is measured unchanged.
std::string Static::CutTextAt(Point)
{
    auto const text = HasStyle(SS_NOPREFIX) ? GetWindowText(window) : Label(GetWindowText(window)).text;
    bool const isCut
        = HasStyle(SS_ENDELLIPSIS) && GetTextExtentPoint(font, text).width > GetClientRect(window).Width();
    return isCut ? text : std::string();
}

ControlClass const staticClass { "Static", Control::Procedure<Static>, CS_DBLCLKS, IDC_ARROW };

}
