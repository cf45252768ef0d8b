#include "platform/development/properties/ChoicePictures.h"

#include "platform/windows/DrawingObjects.h"
#include "platform/windows/Resources.h"

#include <map>

namespace {

using Rows = std::string_view const[];

// clang-format off
// 24 wide: continuous, dash, dot, dash dot, dash dot dot
constexpr std::string_view line
    = "  kkkkkkkkkkkkkkkkkkkk    kkkkkk  kkkkkk  kkkk    kk  kk  kk  kk  kk      kkkkkk  kk  kkkkkk      kkkkkk  kk  kk  kkkk  ";
constexpr Rows lineStyles = { {}, {}, {}, {}, {}, {}, line, line, {}, {}, {}, {}, {} };

// 16 wide: left, right, centre
constexpr Rows alignments = {
    "                                                ",
    "                                                ",
    "  kkkkkkkkkkkk    kkkkkkkkkkkk    kkkkkkkkkkkk  ",
    "                                                ",
    "                                                ",
    "  kkkkkkkk            kkkkkkkk      kkkkkkkk    ",
    "                                                ",
    "                                                ",
    "  kkkkkkkkkkkk    kkkkkkkkkkkk    kkkkkkkkkkkk  ",
    "                                                ",
    "                                                ",
    "  kkkkkk                kkkkkk       kkkkkk     ",
    "                                                ",
};
// clang-format on

constexpr PictureResource pictures[] = { { 102, lineStyles }, { 106, alignments } };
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
