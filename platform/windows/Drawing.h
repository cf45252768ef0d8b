#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "platform/windows/PixelBuffer.h"
#include "platform/windows/Region.h"

// Pens, brushes and fonts are shared by number and live until DeleteObject; stock objects live for ever.
enum {
    PS_SOLID = 0,
    PS_DASH = 1,
    PS_DOT = 2,
    PS_DASHDOT = 3,
    PS_DASHDOTDOT = 4,
    PS_NULL = 5,
    PS_INSIDEFRAME = 6
};
enum {
    HS_HORIZONTAL = 0,
    HS_VERTICAL = 1,
    HS_FDIAGONAL = 2,
    HS_BDIAGONAL = 3,
    HS_CROSS = 4,
    HS_DIAGCROSS = 5
};
Pen CreatePen(int style, int width, Colour);
Brush CreateSolidBrush(Colour);
Brush CreateHatchBrush(int hatch, Colour);
Brush CreatePatternBrush(Bitmap);

enum {
    WHITE_BRUSH = 0,
    LTGRAY_BRUSH = 1,
    GRAY_BRUSH = 2,
    DKGRAY_BRUSH = 3,
    BLACK_BRUSH = 4,
    NULL_BRUSH = 5,
    WHITE_PEN = 6,
    BLACK_PEN = 7,
    NULL_PEN = 8,
    ANSI_FIXED_FONT = 11,
    ANSI_VAR_FONT = 12,
    SYSTEM_FONT = 13,
    DEFAULT_GUI_FONT = 17,
};
Pen GetStockPen(int);
Brush GetStockBrush(int);
Font GetStockFont(int);

enum {
    COLOR_SCROLLBAR = 0,
    COLOR_BACKGROUND = 1,
    COLOR_ACTIVECAPTION = 2,
    COLOR_INACTIVECAPTION = 3,
    COLOR_MENU = 4,
    COLOR_WINDOW = 5,
    COLOR_WINDOWFRAME = 6,
    COLOR_MENUTEXT = 7,
    COLOR_WINDOWTEXT = 8,
    COLOR_CAPTIONTEXT = 9,
    COLOR_ACTIVEBORDER = 10,
    COLOR_INACTIVEBORDER = 11,
    COLOR_APPWORKSPACE = 12,
    COLOR_HIGHLIGHT = 13,
    COLOR_HIGHLIGHTTEXT = 14,
    COLOR_BTNFACE = 15,
    COLOR_BTNSHADOW = 16,
    COLOR_GRAYTEXT = 17,
    COLOR_BTNTEXT = 18,
    COLOR_INACTIVECAPTIONTEXT = 19,
    COLOR_BTNHIGHLIGHT = 20,
    COLOR_3DDKSHADOW = 21,
    COLOR_3DLIGHT = 22,
    COLOR_INFOTEXT = 23,
    COLOR_INFOBK = 24,
};
Colour GetSysColor(int);
Brush GetSysColorBrush(int); // also good as a class background

bool DeleteObject(Pen);
bool DeleteObject(Brush);
bool DeleteObject(Font);
bool DeleteObject(Bitmap);

struct LogFont {
    int height = 0; // pixels; the sign does not matter
    int weight = 400; // from 600 on: bold
    int escapement = 0;
    bool italic = false, underline = false, strikeOut = false;
    int charSet = 0;
    int pitchAndFamily = 0;
    std::string face;

    friend bool operator==(LogFont const&, LogFont const&) = default;
};
enum {
    DEFAULT_PITCH = 0,
    FIXED_PITCH = 1,
    VARIABLE_PITCH = 2,
    FF_ROMAN = 0x10,
    FF_SWISS = 0x20,
    FF_MODERN = 0x30
};
Font CreateFontIndirect(LogFont const&);
LogFont GetLogFont(Font);

// Raster operations that mix what is drawn with what is there
enum {
    R2_BLACK = 1,
    R2_NOT = 6,
    R2_XORPEN = 7,
    R2_NOTXORPEN = 10,
    R2_NOP = 11,
    R2_COPYPEN = 13,
    R2_WHITE = 16
};
enum { TRANSPARENT = 1, OPAQUE = 2 };

// Draws into a pixel buffer, from an origin and inside a clip region.
class DeviceContext {
public:
    DeviceContext(PixelBuffer&, Point origin, Region clip); // the clip counts in pixels of the buffer

    PixelBuffer& buffer;
    Point origin;
    Region clip;

    Pen pen = GetStockPen(BLACK_PEN);
    Brush brush = GetStockBrush(WHITE_BRUSH);
    Font font = GetStockFont(SYSTEM_FONT);
    Colour textColour = 0, backColour = RGB(255, 255, 255);
    int backMode = OPAQUE;
    int rasterOperation = R2_COPYPEN;
    Point position;
    Point brushOrigin;
};

// Each gives what was there before.
Pen SelectObject(DeviceContext&, Pen);
Brush SelectObject(DeviceContext&, Brush);
Font SelectObject(DeviceContext&, Font);
int SetROP2(DeviceContext&, int);
Colour SetTextColor(DeviceContext&, Colour);
Colour SetBkColor(DeviceContext&, Colour);
int SetBkMode(DeviceContext&, int);
Point SetBrushOrg(DeviceContext&, Point);
// Keeps the settings of a context, the clip included, and puts them back.
class SavedContext {
public:
    explicit SavedContext(DeviceContext& target)
        : context(target)
        , saved(target)
    {
    }
    ~SavedContext();
    SavedContext(SavedContext const&) = delete;
    SavedContext& operator=(SavedContext const&) = delete;

private:
    DeviceContext& context;
    DeviceContext saved;
};
void IntersectClipRect(DeviceContext&, Rect);
void ExcludeClipRect(DeviceContext&, Rect);
bool RectVisible(DeviceContext const&, Rect);

void Rectangle(DeviceContext&, Rect);
void Ellipse(DeviceContext&, Rect);
void RoundRect(DeviceContext&, Rect, Size corner);
void Polyline(DeviceContext&, std::span<Point const>);
void Polygon(DeviceContext&, std::span<Point const>);
void MoveTo(DeviceContext&, Point);
void LineTo(DeviceContext&, Point); // without the last point
enum : unsigned {
    PATCOPY = 0x00F00021,
    PATINVERT = 0x005A0049,
    DSTINVERT = 0x00550009,
    BLACKNESS = 0x00000042,
    WHITENESS = 0x00FF0062
};
void PatBlt(DeviceContext&, Rect, unsigned operation);
void FillRect(DeviceContext&, Rect, Brush);
void FrameRect(DeviceContext&, Rect, Brush); // one pixel wide
void InvertRect(DeviceContext&, Rect);
void DrawFocusRect(DeviceContext&, Rect);
void SetPixel(DeviceContext&, Point, Colour);
std::optional<Colour> GetPixel(DeviceContext const&, Point);
void DrawPicture(DeviceContext&, Rect target, PixelBuffer const&, Rect source);

enum : unsigned {
    BDR_RAISEDOUTER = 0x0001,
    BDR_SUNKENOUTER = 0x0002,
    BDR_RAISEDINNER = 0x0004,
    BDR_SUNKENINNER = 0x0008,
    EDGE_RAISED = BDR_RAISEDOUTER | BDR_RAISEDINNER,
    EDGE_SUNKEN = BDR_SUNKENOUTER | BDR_SUNKENINNER,
    EDGE_ETCHED = BDR_SUNKENOUTER | BDR_RAISEDINNER,
    EDGE_BUMP = BDR_RAISEDOUTER | BDR_SUNKENINNER,
    BF_LEFT = 0x0001,
    BF_TOP = 0x0002,
    BF_RIGHT = 0x0004,
    BF_BOTTOM = 0x0008,
    BF_RECT = 0x000F,
    BF_MIDDLE = 0x0800,
    BF_SOFT = 0x1000,
    BF_ADJUST = 0x2000,
    BF_FLAT = 0x4000,
};
Rect DrawEdge(DeviceContext&, Rect, unsigned edge, unsigned flags); // gives what lies inside the edge

// Text. Measured, drawn and given its caret by the same widths, whatever the machine.
struct TextMetrics {
    int height = 0, ascent = 0, descent = 0, averageWidth = 0, maxWidth = 0;
};
TextMetrics GetTextMetrics(DeviceContext const&);
TextMetrics GetTextMetrics(Font);
Size GetTextExtentPoint(DeviceContext const&, std::string_view);
Size GetTextExtentPoint(Font, std::string_view);
int GetTextOffset(Font, std::string_view, std::size_t bytes); // where the caret stands before that byte
std::size_t GetTextIndex(Font, std::string_view, int x); // byte of the character border nearest to x
enum : unsigned { ETO_OPAQUE = 0x0002, ETO_CLIPPED = 0x0004 };
void TextOut(DeviceContext&, Point, std::string_view);
void ExtTextOut(DeviceContext&, Point, unsigned options, Rect const&, std::string_view);
enum : unsigned {
    DT_LEFT = 0x0000,
    DT_TOP = 0x0000,
    DT_CENTER = 0x0001,
    DT_RIGHT = 0x0002,
    DT_VCENTER = 0x0004,
    DT_BOTTOM = 0x0008,
    DT_WORDBREAK = 0x0010,
    DT_SINGLELINE = 0x0020,
    DT_EXPANDTABS = 0x0040,
    DT_NOCLIP = 0x0100,
    DT_CALCRECT = 0x0400,
    DT_NOPREFIX = 0x0800,
    DT_END_ELLIPSIS = 0x8000,
};
// "&" underlines the next character unless DT_NOPREFIX is given. DT_CALCRECT only measures into `rect`.
int DrawText(DeviceContext&, std::string_view, Rect& rect, unsigned format);

enum { LOGPIXELSX = 88, LOGPIXELSY = 90 };
int GetDeviceCaps(DeviceContext const&, int);
int MulDiv(int number, int numerator, int denominator); // rounded; -1 for a division by 0
