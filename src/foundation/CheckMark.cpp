/*
 * Measures the system's check mark bitmap once on request and keeps the result, so
 * MeasureCheckMark must run before CheckMarkSize is of use.
 */
#include "foundation/CheckMark.h"

#include "platform/drawing/Drawing.h"
#include "platform/windows/Resources.h"

namespace {

constexpr int checkMarkBitmap = 32760;

Size size;

}

Size CheckMarkSize() { return size; }

void MeasureCheckMark()
{
    Bitmap const bitmap = LoadBitmap(checkMarkBitmap);
    size = RoomForCheckMark(GetBitmapSize(bitmap));
    DeleteObject(bitmap);
}

// A bitmap of { 12, 20 } is given { 14, 14 }; other sizes stay.
Size RoomForCheckMark(Size bitmap) { return bitmap == Size { 12, 20 } ? Size { 14, 14 } : bitmap; }
