/*
 * Holds the pictures of the edit, save, text style, alignment and similar tool buttons as rows of
 * characters and lists them by command. toolPictures hands out the list as bitmaps; the row tables
 * are reached through it alone, being local to the unnamed namespace. Some pictures serve several
 * commands, so a change to their rows shows on each of these buttons. Rows stop after their last
 * mark, and an empty string keeps a blank row in its place.
 */
#include "platform/system/ToolPictures.h"

#include "platform/development/CommandIds.h"

namespace {

using Rows = std::string_view const[];

// clang-format off
constexpr Rows save = {
    "kkkkkkkkkkkkkk",
    "kykwwwwwwwwkyk",
    "kykwwwwwwwwkyk",
    "kykwwwwwwwwkyk",
    "kykwwwwwwwwkyk",
    "kykwwwwwwwwkyk",
    "kyykkkkkkkkyyk",
    "kyyyyyyyyyyyyk",
    "kyykkkkkkkkyyk",
    "kyykkkkkwwkyyk",
    "kyykkkkkwwkyyk",
    "kyykkkkkwwkyyk",
    " kkkkkkkkkkkk",
};

constexpr Rows cut = {
    " k     k",
    " k     k",
    " kk   kk",
    "  k   k",
    "  kk kk",
    "   k k",
    "   kkk",
    "    k",
    "   b b",
    " bbb bbb",
    "b  b b  b",
    "b  b b  b",
    "b  b b  b",
    " bb   bb",
};

// The front sheet starts at column 5, row 3, counted from 0, and overwrites part of the one
// behind; moving it means drawing the uncovered cells again.
constexpr Rows copy = {
    "kkkkkk",
    "kwwwwkk",
    "kwkkwkkk",
    "kwwwwbbbbbb",
    "kwkkkbwwwwbb",
    "kwwwwbwwwwbwb",
    "kwkkkbwkkwbbbb",
    "kwwwwbwwwwwwwb",
    "kkkkkbwkkkkkwb",
    "     bwwwwwwwb",
    "     bwkkkkkwb",
    "     bwwwwwwwb",
    "     bbbbbbbbb",
};

// The sheet runs one row below the board: the board ends with row 12, the sheet with row 13,
// counted from 0.
constexpr Rows paste = {
    "    kkk",
    "kkkkYkYkkkk",
    "kyykYYYkyyk",
    "kykkkkkkkyk",
    "kyyyyyyyyyyk",
    "kyyyybbbbbb",
    "kyyyybwwwwbb",
    "kyyyybwkkwbwb",
    "kyyyybwwwwbbbb",
    "kyyyybwkkkkkwb",
    "kyyyybwwwwwwwb",
    "kyyyybwkkkkkwb",
    " kkkkbwwwwwwwb",
    "     bbbbbbbbb",
};

constexpr Rows undo = {
    "     bbbbb",
    "b  bb     bb",
    "b b         b",
    "bb          b",
    "bbbbb       b",
    "            b",
    "           b",
    "         bb",
};

// The mirror image of undo in a width of 13: its column 0 is column 12 there. To stay a pair the
// two have to change together.
constexpr Rows redo = {
    "   bbbbb",
    " bb     bb  b",
    "b         b b",
    "b          bb",
    "b       bbbbb",
    "b",
    " b",
    "  bb",
};

constexpr Rows script = {
    "kkkkkkkkk",
    "kwwwwwwwkk",
    "kwbbbbwwkkk",
    "kwwwwwwwwwk",
    "kwbbbbbbwwk",
    "kwwwwwwwwwk",
    "kwbbbbwwwwk",
    "kwwwwwwwwwk",
    "kwbbbbbbbwk",
    "kwwwwwwwwwk",
    "kwbbbwwwwwk",
    "kwwwwwwwwwk",
    "kkkkkkkkkkk",
};

constexpr Rows properties = {
    "kkkkkkkkkkkk",
    "kbbbbbbbbbbk",
    "kkkkkkkkkkkk",
    "kwwwwwwwwwwk",
    "kwkkwssssswk",
    "kwkkwwwwwwwk",
    "kwwwwwwwwwwk",
    "kwkkwssssswk",
    "kwkkwwwwwwwk",
    "kwwwwwwwwwwk",
    "kwkkwssssswk",
    "kwkkwwwwwwwk",
    "kkkkkkkkkkkk",
};

constexpr Rows close = {
    "rr      rr",
    "rrr    rrr",
    " rrr  rrr",
    "  rrrrrr",
    "   rrrr",
    "   rrrr",
    "  rrrrrr",
    " rrr  rrr",
    "rrr    rrr",
    "rr      rr",
};

constexpr Rows bold = {
    "kkkkkkk",
    " kk   kk",
    " kk   kk",
    " kk   kk",
    " kkkkkk",
    " kk   kk",
    " kk   kk",
    " kk   kk",
    "kkkkkkk",
};

constexpr Rows italic = {
    "   kkkkk",
    "    kk",
    "    kk",
    "   kk",
    "   kk",
    "   kk",
    "  kk",
    "  kk",
    "kkkkk",
};

constexpr Rows underline = {
    "kkkk  kkk",
    " kk    k",
    " kk    k",
    " kk    k",
    " kk    k",
    " kk    k",
    " kk    k",
    "  kkkkk",
    "",
    "kkkkkkkkk",
};

constexpr Rows textLeft = {
    "kkkkkkkkkkkk",
    "",
    "kkkkkkkk",
    "",
    "kkkkkkkkkkkk",
    "",
    "kkkkkkkk",
    "",
    "kkkkkkkkkkkk",
};

// The short lines are 8 of 12 wide, so they start at (12 - 8) / 2 = 2; in textLeft they start at 0
// and in textRight at 12 - 8 = 4.
constexpr Rows textCentred = {
    "kkkkkkkkkkkk",
    "",
    "  kkkkkkkk",
    "",
    "kkkkkkkkkkkk",
    "",
    "  kkkkkkkk",
    "",
    "kkkkkkkkkkkk",
};

constexpr Rows textRight = {
    "kkkkkkkkkkkk",
    "",
    "    kkkkkkkk",
    "",
    "kkkkkkkkkkkk",
    "",
    "    kkkkkkkk",
    "",
    "kkkkkkkkkkkk",
};

// clang-format on

constexpr PictureResource pictures[] = {
    { CommandId::StyleBold, bold },
    { CommandId::StyleItalic, italic },
    { CommandId::StyleUnderline, underline },
    { CommandId::AlignTextLeft, textLeft },
    { CommandId::AlignTextCenter, textCentred },
    { CommandId::AlignTextRight, textRight },
    { CommandId::EditUndo, undo },
    { CommandId::EditCut, cut },
    { CommandId::EditCopy, copy },
    { CommandId::EditPaste, paste },
    { CommandId::EditRedo, redo },
    { CommandId::ScriptEdit, script },
    { CommandId::ScriptEditItem, script },
    { CommandId::FileSave, save },
    { CommandId::ShowProperties, properties },
    { CommandId::FileClose, close },
    { CommandId::UserObjectSave, save },
    { CommandId::FormSave, save },
};

}

// The extern declaration in the header lets other files see this; a const object without one would
// be local here.
ResourceTables const toolPictures { .bitmaps = pictures };
