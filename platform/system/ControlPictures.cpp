/*
 * Holds small pictures as text, one string for a row and one character for a cell, and ties each
 * to the command of a drawing tool. The array type has no bound, so the number of strings alone
 * sets a picture's height. Rows end at their last drawn cell and so differ in length. The table
 * after the arrays pairs command ids with pictures, and the object at the end hands that table out
 * of the unnamed namespace. A new picture needs both an array and an entry in the table.
 */
#include "platform/system/ToolPictures.h"

#include "platform/development/CommandIds.h"

namespace {

using Rows = std::string_view const[];

// clang-format off
constexpr Rows pointer = {
    "k",
    "kk",
    "kwk",
    "kwwk",
    "kwwwk",
    "kwwwwk",
    "kwwwwwk",
    "kwwwwwwk",
    "kwwwwkkkk",
    "kwkwwk",
    "kk kwwk",
    "k  kwwk",
    "    kk",
};

// The raised look comes from w along the top and left against s and k along the bottom and right.
// pictureButton has the same edges.
constexpr Rows commandButton = {
    "wwwwwwwwwwwwwwwk",
    "wlllllllllllllsk",
    "wlllllllllllllsk",
    "wlllkklklkllllsk",
    "wllkllkkklllllsk",
    "wllkllkkklllllsk",
    "wlllkklklkllllsk",
    "wlllllllllllllsk",
    "wlllllllllllllsk",
    "wssssssssssssssk",
    "kkkkkkkkkkkkkkkk",
};

constexpr Rows pictureButton = {
    "wwwwwwwwwwwwwwwk",
    "wlllllllllllllsk",
    "wlllllllllllllsk",
    "wllllYYllgllllsk",
    "wllllYYlggglllsk",
    "wlllllllggglllsk",
    "wlllbllgggggllsk",
    "wlllbbbbbbbbllsk",
    "wlllbbbbbbbbllsk",
    "wlllllllllllllsk",
    "wlllllllllllllsk",
    "wssssssssssssssk",
    "kkkkkkkkkkkkkkkk",
};

// The box is 11 by 11, and its inside is filled with w, whereas the shapes further down leave
// theirs as spaces.
constexpr Rows checkBox = {
    "sssssssssss",
    "swwwwwwwwws",
    "swwwwwwwwws",
    "swwwwwwwkws",
    "swwwwwwkkws",
    "swkwwwkkwws",
    "swkkwkkwwws",
    "swwkkkwwwws",
    "swwwkwwwwws",
    "swwwwwwwwws",
    "sssssssssss",
};

constexpr Rows radioButton = {
    "   ssss",
    "  swwwws",
    " swwwwwws",
    "swwwkkwwws",
    "swwkkkkwws",
    "swwkkkkwws",
    "swwwkkwwws",
    " swwwwwws",
    "  swwwws",
    "   ssss",
};

constexpr Rows staticText = {
    "    kk",
    "    kk",
    "   kkkk",
    "   k kk",
    "  kk  kk",
    "  k   kk",
    " kkkkkkkk",
    " k     kk",
    "kkk   kkkk",
};

// The letter of staticText with B for k, and a bar as wide as its foot, 10 cells. A change to one
// letter belongs in both.
constexpr Rows staticHyperLink = {
    "    BB",
    "    BB",
    "   BBBB",
    "   B BB",
    "  BB  BB",
    "  B   BB",
    " BBBBBBBB",
    " B     BB",
    "BBB   BBBB",
    "",
    "BBBBBBBBBB",
};

constexpr Rows picture = {
    "kkkkkkkkkkkkkk",
    "kCCCCCCCCYYCCk",
    "kCCCCCCCCYYCCk",
    "kCCCCgCCCCCCCk",
    "kCCCgggCCCgCCk",
    "kCCgggggCgggCk",
    "kCgggggggggggk",
    "kggggggggggggk",
    "kkkkkkkkkkkkkk",
};

// The nine rows of picture again, then a bar of the same 14 cells. The rows are copied, not
// shared, so the two must be edited together.
constexpr Rows pictureHyperLink = {
    "kkkkkkkkkkkkkk",
    "kCCCCCCCCYYCCk",
    "kCCCCCCCCYYCCk",
    "kCCCCgCCCCCCCk",
    "kCCCgggCCCgCCk",
    "kCCgggggCgggCk",
    "kCgggggggggggk",
    "kggggggggggggk",
    "kkkkkkkkkkkkkk",
    "",
    "BBBBBBBBBBBBBB",
};

// The frame starts in the third row, and the caption breaks through it there, as a group box shows
// its text.
constexpr Rows groupBox = {
    "   kkk k k",
    "   k k  k",
    "ss k k k kssssss",
    "s  kkk k k     s",
    "s              s",
    "s              s",
    "s              s",
    "s              s",
    "s              s",
    "s              s",
    "s              s",
    "ssssssssssssssss",
};

// Each row starts one cell further right and is two cells wide, so neighbours overlap by one:
// cells 0 and 1, then 1 and 2.
constexpr Rows line = {
    "kk",
    " kk",
    "  kk",
    "   kk",
    "    kk",
    "     kk",
    "      kk",
    "       kk",
    "        kk",
    "         kk",
    "          kk",
    "           kk",
};

// Oval, rectangle and round rectangle fill the same 14 by 10 cells.
constexpr Rows oval = {
    "    kkkkkk",
    "  kk      kk",
    " k          k",
    "k            k",
    "k            k",
    "k            k",
    "k            k",
    " k          k",
    "  kk      kk",
    "    kkkkkk",
};

constexpr Rows rectangle = {
    "kkkkkkkkkkkkkk",
    "k            k",
    "k            k",
    "k            k",
    "k            k",
    "k            k",
    "k            k",
    "k            k",
    "k            k",
    "kkkkkkkkkkkkkk",
};

constexpr Rows roundRectangle = {
    "  kkkkkkkkkk",
    " k          k",
    "k            k",
    "k            k",
    "k            k",
    "k            k",
    "k            k",
    "k            k",
    " k          k",
    "  kkkkkkkkkk",
};

// clang-format on

constexpr PictureResource pictures[] = {
    { CommandId::ToolSelect, pointer },
    { CommandId::ToolCheckBox, checkBox },
    { CommandId::ToolCommandButton, commandButton },
    { CommandId::ToolGroupBox, groupBox },
    { CommandId::ToolLine, line },
    { CommandId::ToolOval, oval },
    { CommandId::ToolPictureButton, pictureButton },
    { CommandId::ToolRadioButton, radioButton },
    { CommandId::ToolRectangle, rectangle },
    { CommandId::ToolRoundRectangle, roundRectangle },
    { CommandId::ToolStaticText, staticText },
    { CommandId::ToolPicture, picture },
    { CommandId::ToolStaticHyperLink, staticHyperLink },
    { CommandId::ToolPictureHyperLink, pictureHyperLink },
};

}

ResourceTables const controlPictures { .bitmaps = pictures };
