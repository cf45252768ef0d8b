#include "platform/drawing/Glyphs.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"

namespace {

constexpr int inch = 96;
constexpr int textLeft = 2; // where the text below begins

// One of the strips above a formatted text. They are only seen: the mouse goes through to the text's window.
class RichTextBar final : public Control {
public:
    using Control::Control;

protected:
    LRESULT Handle(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        return message == WM_NCHITTEST ? LRESULT { HTTRANSPARENT } : Control::Handle(message, wParam, lParam);
    }
    void Paint(DeviceContext&) override;
};

Rect PaintButton(DeviceContext& context, Point at)
{
    constexpr Size size { 20, 20 };
    return DrawEdge(context, RectAt(at, size), EDGE_RAISED, BF_RECT);
}

void PaintChoice(DeviceContext& context, Rect place, std::string_view chosen)
{
    Rect inside = DrawEdge(context, place, EDGE_SUNKEN, BF_RECT);
    FillRect(context, inside, GetSysColorBrush(COLOR_WINDOW));
    Rect button = inside;
    button.left = inside.right -= inside.Height();
    FillRect(context, button, GetSysColorBrush(COLOR_BTNFACE));
    DrawArrow(context, DrawEdge(context, button, EDGE_RAISED, BF_RECT), Direction::down,
        GetSysColor(COLOR_BTNTEXT));
    inside = inside.Inflated(-2, 0);
    DrawText(context, chosen, inside, DT_SINGLELINE | DT_VCENTER);
}

// Font, size, bold, italic, underlined, alignment.
void PaintTools(DeviceContext& context)
{
    static Font const letters[] = {
        CreateFontIndirect({ .height = 13, .weight = 700 }),
        CreateFontIndirect({ .height = 13, .italic = true }),
        CreateFontIndirect({ .height = 13, .underline = true }),
    };
    PaintChoice(context, { 3, 3, 123, 23 }, "Liberation Sans");
    PaintChoice(context, { 127, 3, 172, 23 }, "10");
    int x = 178;
    for (int i = 0; i < 3; ++i, x += 20) {
        SelectObject(context, letters[i]);
        Rect letter = PaintButton(context, { x, 3 });
        DrawText(context, std::string_view("BIU").substr(static_cast<std::size_t>(i), 1), letter,
            DT_SINGLELINE | DT_CENTER | DT_VCENTER);
    }
    x += 6;
    for (int alignment = 0; alignment < 3; ++alignment, x += 20) {
        Rect const lines = PaintButton(context, { x, 3 }).Inflated(-3, -4);
        for (int line = 0; line < 4; ++line) {
            int const missing = line % 2 * 4, left = lines.left + missing * alignment / 2;
            FillRect(context,
                { left, lines.top + line * 2, left + lines.Width() - missing, lines.top + line * 2 + 1 },
                GetSysColorBrush(COLOR_BTNTEXT));
        }
    }
}

// Inches, halves and eighths.
void PaintRuler(DeviceContext& context, Rect area)
{
    Rect const scale = area.Inflated(0, -3);
    FillRect(context, scale, GetSysColorBrush(COLOR_WINDOW));
    for (int eighth = 1, x = 0; (x = textLeft + eighth * inch / 8) < area.right; ++eighth) {
        if (eighth % 8 == 0) {
            Rect number { x - inch / 8, scale.top, x + inch / 8, scale.bottom };
            DrawText(context, std::to_string(eighth / 8), number, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
            continue;
        }
        int const half = eighth % 4 == 0 ? 3 : 1, middle = (scale.top + scale.bottom) / 2;
        FillRect(context, { x, middle - half, x + 1, middle + half }, GetSysColorBrush(COLOR_BTNTEXT));
    }
}

// The stops that a text has from the start.
void PaintTabs(DeviceContext& context, Rect area)
{
    static constexpr std::string_view stop[] = { "##    ", "##    ", "##    ", "######", "######" };
    for (int x = textLeft + inch / 2; x < area.right; x += inch / 2)
        DrawGlyph(context, { x, (area.Height() - 5) / 2 }, stop, GetSysColor(COLOR_BTNSHADOW), 0);
}

void RichTextBar::Paint(DeviceContext& context)
{
    auto const area = GetClientRect(window);
    FillRect(context, area, GetSysColorBrush(COLOR_BTNFACE));
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetTextColor(context, GetSysColor(COLOR_BTNTEXT));
    SetBkMode(context, TRANSPARENT);
    auto const inside = DrawEdge(context, area, BDR_SUNKENOUTER, BF_BOTTOM);
    switch (GetStyle() & RTB_TYPEMASK) {
    case RTB_TOOLS:
        return PaintTools(context);
    case RTB_RULER:
        return PaintRuler(context, inside);
    case RTB_TABS:
        return PaintTabs(context, inside);
    }
}

ControlClass const richTextBarClass { "RichTextBar", Control::Procedure<RichTextBar>, 0, IDC_ARROW };

}
