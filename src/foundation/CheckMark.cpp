#include "foundation/CheckMark.h"

#include "platform/windows/Drawing.h"
#include "platform/windows/Resources.h"

namespace {

constexpr int checkMarkBitmap = 32760;

Size size;

}

Size CheckMarkSize() { return size; }

void MeasureCheckMark()
{
    Bitmap const bitmap = LoadBitmap(checkMarkBitmap);
    size = GetBitmapSize(bitmap);
    DeleteObject(bitmap);
    if (size == Size { 12, 20 })
        size = { 14, 14 };
}
