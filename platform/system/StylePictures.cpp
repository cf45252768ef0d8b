/*
 * Draws the pictures for the border, text colour and background commands as rows of characters,
 * one character to a cell, and lists them by command. The row tables have no code of their own:
 * the list pairs each with a CommandId, and stylePictures hands the list out as bitmaps. A new
 * picture therefore needs both its rows and an entry in the list. Rows may differ in length within
 * a picture, and an empty string holds the place of a blank row.
 */
#include "platform/system/ToolPictures.h"

#include "platform/development/CommandIds.h"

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

// The box is 13 by 11 and its shadow is the same size moved 2 right and 2 down, which makes the
// whole 15 by 13.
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

// Differs from raisedBorder in the sides that carry w: there the top and left, here the bottom and
// right.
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

// Like background it is 14 rows high with a bar in the last four: here 9 rows of letter, 1 blank
// and 4 of bar.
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

// Used for both StyleBorder and StyleBorderList, so a change here shows on both.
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
    { CommandId::StyleBackColor, background },
    { CommandId::StyleTextColor, textColour },
    { CommandId::StyleBorder, border },
    { CommandId::StyleBorderList, border },
    { CommandId::BorderNone, noBorder },
    { CommandId::BorderUnderline, underline },
    { CommandId::BorderBox, boxBorder },
    { CommandId::BorderShadowBox, shadowBorder },
    { CommandId::BorderRaised, raisedBorder },
    { CommandId::BorderLowered, loweredBorder },
    { CommandId::BorderResize, resizeBorder },
};

}

ResourceTables const stylePictures { .bitmaps = pictures };
