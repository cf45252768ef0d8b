#pragma once

#include "platform/drawing/DrawingObjects.h"
#include "platform/drawing/Fonts.h"
#include "platform/drawing/PixelBuffer.h"
#include "platform/drawing/Region.h"

#include <string_view>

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

// What can be set in a context and put back.
struct ContextSettings {
    Point origin; // where the point 0, 0 lies in the buffer
    Region clip; // in pixels of the buffer

    Pen pen = GetStockPen(BLACK_PEN);
    Brush brush = GetStockBrush(WHITE_BRUSH);
    Font font = GetStockFont(SYSTEM_FONT);
    Colour textColour = 0, backColour = RGB(255, 255, 255);
    int backMode = OPAQUE;
    int rasterOperation = R2_COPYPEN;
    Point position;
};

// Draws into a pixel buffer, from an origin and inside a clip region.
class DeviceContext : public ContextSettings {
public:
    DeviceContext(PixelBuffer&, Point origin, Region clip);

    PixelBuffer& buffer;

    // Visits the parts of `rect` that may be drawn on, in pixels of the buffer.
    template<class Visit>
    void ForEachVisible(Rect rect, Visit visit) const
    {
        auto const [width, height] = buffer.GetSize();
        clip.ForEachWithin(rect.Offset(origin).Intersected({ 0, 0, width, height }), visit);
    }
    Rect Visible() const; // everything that can be drawn on lies in it
};

// Each gives what was there before.
Pen SelectObject(DeviceContext&, Pen);
Brush SelectObject(DeviceContext&, Brush);
Font SelectObject(DeviceContext&, Font);
int SetROP2(DeviceContext&, int);
Colour SetTextColor(DeviceContext&, Colour);
Colour SetBkColor(DeviceContext&, Colour);
int SetBkMode(DeviceContext&, int);

// Keeps the settings of a context, the clip included, and puts them back.
class SavedContext {
public:
    explicit SavedContext(DeviceContext& target)
        : context(target)
        , saved(target)
    {
    }
    ~SavedContext() { static_cast<ContextSettings&>(context) = std::move(saved); }
    SavedContext(SavedContext const&) = delete;
    SavedContext& operator=(SavedContext const&) = delete;

private:
    DeviceContext& context;
    ContextSettings saved;
};

void IntersectClipRect(DeviceContext&, Rect);
void ExcludeClipRect(DeviceContext&, Rect);
bool RectVisible(DeviceContext const&, Rect);

int MulDiv(int number, int numerator, int denominator); // rounded; -1 for a division by 0
