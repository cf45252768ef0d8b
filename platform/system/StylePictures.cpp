#include "platform/system/ToolPictures.h"

namespace {

using Rows = std::string_view const[];

// clang-format off
constexpr Rows noBorder = {
    "s s s s s s s",
    "",
    "s           s",
    "",
    "s           s",
    "",
    "s           s",
    "",
    "s           s",
    "",
    "s s s s s s s",
};

constexpr Rows underline = {
    "   k   k",
    "   k   k",
    "   k   k",
    "   k   k",
    "   k   k",
    "    kkk",
    "",
    "",
    "",
    "kkkkkkkkkkkkk",
    "kkkkkkkkkkkkk",
};

constexpr Rows boxBorder = {
    "kkkkkkkkkkkkkk",
    "kwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwk",
    "kkkkkkkkkkkkkk",
};

constexpr Rows shadowBorder = {
    "kkkkkkkkkkkkk",
    "kwwwwwwwwwwwk",
    "kwwwwwwwwwwwkss",
    "kwwwwwwwwwwwkss",
    "kwwwwwwwwwwwkss",
    "kwwwwwwwwwwwkss",
    "kwwwwwwwwwwwkss",
    "kwwwwwwwwwwwkss",
    "kwwwwwwwwwwwkss",
    "kwwwwwwwwwwwkss",
    "kkkkkkkkkkkkkss",
    "  sssssssssssss",
    "  sssssssssssss",
};

constexpr Rows raisedBorder = {
    "wwwwwwwwwwwwwk",
    "wlllllllllllsk",
    "wlllllllllllsk",
    "wlllllllllllsk",
    "wlllllllllllsk",
    "wlllllllllllsk",
    "wlllllllllllsk",
    "wlllllllllllsk",
    "wlllllllllllsk",
    "wssssssssssssk",
    "kkkkkkkkkkkkkk",
};

constexpr Rows loweredBorder = {
    "sssssssssssssw",
    "skkkkkkkkkkkkw",
    "sklllllllllllw",
    "sklllllllllllw",
    "sklllllllllllw",
    "sklllllllllllw",
    "sklllllllllllw",
    "sklllllllllllw",
    "sklllllllllllw",
    "sklllllllllllw",
    "wwwwwwwwwwwwww",
};

constexpr Rows resizeBorder = {
    "kkkkkkkkkkkkkkk",
    "ksssssssssssssk",
    "kskkkkkkkkkkksk",
    "kskwwwwwwwwwksk",
    "kskwwwwwwwwwksk",
    "kskwwwwwwwwwksk",
    "kskwwwwwwwwwksk",
    "kskwwwwwwwwwksk",
    "kskwwwwwwwwwksk",
    "kskkkkkkkkkkksk",
    "ksssssssssssssk",
    "kkkkkkkkkkkkkkk",
};

constexpr Rows background = {
    "     kk",
    "    k  k",
    "   k kk k",
    "  k  k  kk",
    " k   k   kb",
    "k        kbb",
    " k      k bb",
    "  k    k   b",
    "   k  k",
    "    kk",
    "kkkkkkkkkkkkkk",
    "kkkkkkkkkkkkkk",
    "kkkkkkkkkkkkkk",
    "kkkkkkkkkkkkkk",
};

constexpr Rows textColour = {
    "      kk",
    "      kk",
    "     kkkk",
    "     k kk",
    "    kk  kk",
    "    k   kk",
    "   kkkkkkkk",
    "   k     kk",
    "  kkk   kkkk",
    "",
    "kkkkkkkkkkkkkk",
    "kkkkkkkkkkkkkk",
    "kkkkkkkkkkkkkk",
    "kkkkkkkkkkkkkk",
};

constexpr Rows border = { // of several kinds
    "kkkkkkkkkkkkkk",
    "k",
    "k            s",
    "k",
    "k            s",
    "k",
    "k            s",
    "k",
    "k            s",
    "k",
    "k s s s s s s",
};

// clang-format on

constexpr PictureResource pictures[] = {
    { 700, background },
    { 702, textColour },
    { 728, border },
    { 730, border },
    { 1760, noBorder },
    { 1762, underline },
    { 1764, boxBorder },
    { 1766, shadowBorder },
    { 1768, raisedBorder },
    { 1770, loweredBorder },
    { 1772, resizeBorder },
};

}

ResourceTables const stylePictures { .bitmaps = pictures };
