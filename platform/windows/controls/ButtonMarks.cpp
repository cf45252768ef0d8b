#include "platform/windows/controls/ButtonMarks.h"

#include "platform/drawing/Glyphs.h"
#include "platform/windows/Metrics.h"

namespace {

constexpr std::string_view ring[] = {
    "    ssss    ",
    "  ssddddss  ",
    " sddwwwwddh ",
    " sdwwwwwwlh ",
    "sdwwwwwwwwlh",
    "sdwwwwwwwwlh",
    "sdwwwwwwwwlh",
    "sdwwwwwwwwlh",
    " sdwwwwwwlh ",
    " sllwwwwllh ",
    "  hhllllhh  ",
    "    hhhh    ",
};
constexpr std::string_view dot[] = { " ## ", "####", "####", " ## " };

}

void DrawCheckMark(DeviceContext& context, Point at, ButtonMark look)
{
    bool const plain = look.isEnabled && !look.isPushed && look.check != BST_INDETERMINATE;
    auto const inside = DrawEdge(context, RectAt(at, checkMarkSize), EDGE_SUNKEN, BF_RECT);
    FillRect(context, inside, GetSysColorBrush(plain ? COLOR_WINDOW : COLOR_BTNFACE));
    bool const grey = !look.isEnabled || look.check == BST_INDETERMINATE;
    if (look.check != BST_UNCHECKED)
        DrawTick(context, inside, GetSysColor(grey ? COLOR_BTNSHADOW : COLOR_WINDOWTEXT));
}

void DrawRadioMark(DeviceContext& context, Point at, ButtonMark look)
{
    Colour const field = GetSysColor(look.isEnabled && !look.isPushed ? COLOR_WINDOW : COLOR_BTNFACE);
    DrawGlyph(context, at, ring, 0, field);
    if (look.check != BST_UNCHECKED)
        DrawGlyph(context, at + Point { 4, 4 }, dot,
            GetSysColor(look.isEnabled ? COLOR_WINDOWTEXT : COLOR_BTNSHADOW), 0);
}
