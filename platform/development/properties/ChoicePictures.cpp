#include "platform/development/properties/ChoicePictures.h"

#include "platform/drawing/DrawingObjects.h"
#include "platform/windows/Resources.h"

#include <map>

namespace {

constexpr PictureResource pictures[] = { { 102, "LineStyles" }, { 106, "Alignments" } };
constexpr ResourceTables tables { .bitmaps = pictures };

}

// Strips are kept: each choice of each list is drawn from them.
PixelBuffer const& PictureStrip(int bitmap)
{
    static std::map<int, PixelBuffer> strips;
    if (strips.empty())
        AddResources(tables);
    auto const [strip, isNew] = strips.try_emplace(bitmap);
    if (isNew) {
        Bitmap const loaded = LoadBitmap(bitmap);
        strip->second = PictureOf(loaded);
        DeleteObject(loaded);
    }
    return strip->second;
}
