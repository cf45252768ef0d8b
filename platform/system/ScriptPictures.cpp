/*
 * Holds small pictures drawn as text and ties them to the commands that show them. Each string is
 * one row and each letter one dot, with spaces for the dots left blank. The table at the end pairs
 * command numbers with pictures, and the one exported object hands that table on. The pictures
 * refer to constants of the whole program's life, so nothing is copied or freed here.
 */
#include "platform/system/ToolPictures.h"

#include "platform/development/CommandIds.h"

namespace {

using Rows = std::string_view const[];

// clang-format off
constexpr Rows selectAll = {
    "bbbbbbbbbbbbb",
    "bwwwbwwwwwbwb",
    "bbbbbbbbbbbbb",
    "bwwwwwbwwwbbb",
    "bbbbbbbbbbbbb",
    "bwwbwwwwwwwbb",
    "bbbbbbbbbbbbb",
    "bwwwwbwwbbbbb",
    "bbbbbbbbbbbbb",
};

// Two slanting strokes stand before four lines of text. Rows may end early: the ones without text
// stop after the strokes.
constexpr Rows comment = {
    "   g  g",
    "   g  g kkkkkk",
    "  g  g",
    "  g  g  kkkk",
    " g  g",
    " g  g   kkkkkk",
    "g  g",
    "g  g    kkk",
};

// A cross lies over the strokes, and its letters replace theirs where they meet. The top line of
// text starts at column 10 and the others at 8, because an arm of the cross reaches column 8 in
// that row.
constexpr Rows uncomment = {
    "   s  s",
    "R  s  s R kkkkkk",
    " R s s R",
    "  Rs  R kkkk",
    "  sRsR",
    "  s R   kkkkkk",
    " s R R",
    "  R   R kkk",
    " R     R",
};

// A magnifying glass with its handle to the lower right. findNext repeats these rows, so a change
// to the glass belongs in both.
constexpr Rows find = {
    "  kkkk",
    " kCwwCk",
    "kCwwwwCk",
    "kwwwwwwk",
    "kwwwwwwk",
    "kCwwwwCk",
    " kCwwCk",
    "  kkkkkyy",
    "      yyyy",
    "       yyyy",
    "        yyy",
};

// The glass of find with an arrow down beside it. The arrow takes columns 10 to 14 of the first
// six rows, which are padded to reach it.
constexpr Rows findNext = {
    "  kkkk      B",
    " kCwwCk     B",
    "kCwwwwCk    B",
    "kwwwwwwk  BBBBB",
    "kwwwwwwk   BBB",
    "kCwwwwCk    B",
    " kCwwCk",
    "  kkkkkyy",
    "      yyyy",
    "       yyyy",
    "        yyy",
};

// The letter A at the upper left turns into a B at the lower right, with an arrow between them
// that shares rows with both.
constexpr Rows replace = {
    " rr",
    " rr",
    "r  r",
    "rrrr  B",
    "r  r  BB",
    "   BBBBBB  bbb",
    "      BB   b  b",
    "      B    bbb",
    "           b  b",
    "           bbb",
};

// A page with a folded corner and a tick. The tick starts inside the page and overwrites its right
// and lower edges, so the two can't be moved apart without redrawing these.
constexpr Rows compile = {
    "kkkkkkkk",
    "kwwwwwwkk",
    "kwbbbwwkkk",
    "kwwwwwwwwk",
    "kwbbbbbwwk",
    "kwwwwwwwwk",
    "kwbbbwwwwk    gg",
    "kwwwwwwwwk   ggg",
    "kwbbbbggwk  ggg",
    "kwwwwwgggk ggg",
    "kkkkkkkgggggg",
    "        gggg",
    "         gg",
};

// An f before an x in round brackets.
constexpr Rows pasteFunction = {
    "   kk  B       B",
    "  kk  B         B",
    "  kk  B k   k   B",
    " kkkk B  k k    B",
    "  kk  B   k     B",
    "  kk  B  k k    B",
    "  kk  B k   k   B",
    " kk   B         B",
    "       B       B",
};

// A drum in three tiers. Two commands show it, FormEditSelect and PasteSql, so a change is seen at
// both.
constexpr Rows pasteSql = {
    "   kkkkkk",
    " kkYYYYYYkk",
    "kYYYYYYYYYYk",
    "kkkYYYYYYkkk",
    "kyykkkkkkyyk",
    "kyyyyyyyyyyk",
    "kkkyyyyyykkk",
    "kyykkkkkkyyk",
    "kyyyyyyyyyyk",
    " kkyyyyyykk",
    "   kkkkkk",
};

// A diamond of a flow chart with one arrow down and one to the right.
constexpr Rows pasteStatement = {
    "    kk",
    "   kCCk",
    "  kCCCCk",
    " kCCCCCCk",
    "kCCCCCCCCkkk",
    " kCCCCCCk  k",
    "  kCCCCk   k",
    "   kCCk  kkkkk",
    "    kk    kkk",
    "    k      k",
    "  kkkkk",
    "   kkk",
    "    k",
};

// A G in a frame of 14 by 13. The pictures for shared and instance have the same frame and differ
// only in the letter, so the three look alike in a row.
constexpr Rows pasteGlobal = {
    "bbbbbbbbbbbbbb",
    "bwwwwwwwwwwwwb",
    "bwwwwkkkkwwwwb",
    "bwwwkkwwkkwwwb",
    "bwwwkkwwwwwwwb",
    "bwwwkkwwwwwwwb",
    "bwwwkkwkkkwwwb",
    "bwwwkkwwkkwwwb",
    "bwwwkkwwkkwwwb",
    "bwwwwkkkkkwwwb",
    "bwwwwwwwwwwwwb",
    "bwwwwwwwwwwwwb",
    "bbbbbbbbbbbbbb",
};

constexpr Rows pasteShared = {
    "bbbbbbbbbbbbbb",
    "bwwwwwwwwwwwwb",
    "bwwwwkkkkwwwwb",
    "bwwwkkwwkkwwwb",
    "bwwwkkwwwwwwwb",
    "bwwwwkkkkwwwwb",
    "bwwwwwwwkkwwwb",
    "bwwwwwwwkkwwwb",
    "bwwwkkwwkkwwwb",
    "bwwwwkkkkwwwwb",
    "bwwwwwwwwwwwwb",
    "bwwwwwwwwwwwwb",
    "bbbbbbbbbbbbbb",
};

constexpr Rows pasteInstance = {
    "bbbbbbbbbbbbbb",
    "bwwwwwwwwwwwwb",
    "bwwwwkkkkwwwwb",
    "bwwwwwkkwwwwwb",
    "bwwwwwkkwwwwwb",
    "bwwwwwkkwwwwwb",
    "bwwwwwkkwwwwwb",
    "bwwwwwkkwwwwwb",
    "bwwwwwkkwwwwwb",
    "bwwwwkkkkwwwwb",
    "bwwwwwwwwwwwwb",
    "bwwwwwwwwwwwwb",
    "bbbbbbbbbbbbbb",
};

// A small a in round brackets instead of the frame, which sets arguments apart from the three
// kinds of variables above.
constexpr Rows pasteArgument = {
    "  b         b",
    " b           b",
    "b   kkkk      b",
    "b      kk     b",
    "b   kkkkk     b",
    "b  kk  kk     b",
    "b  kk  kk     b",
    "b   kkkkk     b",
    " b           b",
    "  b         b",
};

constexpr Rows pasteWindow = {
    "kkkkkkkkkkkkkkk",
    "kbbbbbbbbbbbbbk",
    "kbbbbbbbbbwbwbk",
    "kbbbbbbbbbbbbbk",
    "kwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwk",
    "kkkkkkkkkkkkkkk",
};

// A raised button, a rounded block and a triangle. Row 5 serves twice: it is the lower edge of the
// button and the top of the block.
constexpr Rows pasteObject = {
    "wwwwwwwwk",
    "wlllllllk",
    "wlllllllk",
    "wlllllllk",
    "wlllllllk",
    "kkkkkkkkkkkkk",
    "        kRRRRk",
    "   k    kRRRRk",
    "  kgk   kRRRRk",
    "  kgk   kRRRRk",
    " kgggk   kkkk",
    "kgggggk",
};

// A clipboard with a star over its lower right corner; the star's letters replace the board's
// edge.
constexpr Rows pasteSpecial = {
    "   kkk",
    "kkkYkYkkk",
    "kyykkkyyk",
    "kyyyyyyyk",
    "kyyyyyyyk",
    "kyyyyyyyk R",
    "kyyyyyyyR R R",
    "kyyyyyyykRRR",
    "kyyyyyyRRRRRRR",
    "kyyyyyyykRRR",
    "kkkkkkkkR R R",
    "          R",
};

// A triangle pointing right: its rows grow by two from 2 to 10 and shrink again to 2.
constexpr Rows run = {
    "gg",
    "gggg",
    "gggggg",
    "gggggggg",
    "gggggggggg",
    "gggggggg",
    "gggggg",
    "gggg",
    "gg",
};

// Two pieces of a table with a new row between them. The empty strings are blank rows and count
// for the height: without them the new row would touch its neighbours. MenuItemInsert shows this
// picture, too.
constexpr Rows insertRow = {
    "kkkkkkkkkkkkkkkk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kkkkkkkkkkkkkkkk",
    "",
    "B  BBBBBBBBBBBBB",
    "BB BBBBBBBBBBBBB",
    "B  BBBBBBBBBBBBB",
    "",
    "kkkkkkkkkkkkkkkk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kkkkkkkkkkkkkkkk",
};

// The same two pieces as in insertRow, with a cross in the five rows between, so both pictures are
// 13 rows high.
constexpr Rows deleteRow = {
    "kkkkkkkkkkkkkkkk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kkkkkkkkkkkkkkkk",
    "   RR    RR",
    "    RR  RR",
    "     RRRR",
    "    RR  RR",
    "   RR    RR",
    "kkkkkkkkkkkkkkkk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kkkkkkkkkkkkkkkk",
};

constexpr Rows back = {
    "   b",
    "  bb",
    " bbbbbbbbb",
    "bbbbbbbbbbb",
    " bbb     bbb",
    "  bb      bb",
    "   b      bb",
    "         bbb",
    "     bbbbbb",
    "     bbbbb",
};

// The empty string keeps the lid apart from the can. EditDelete and MenuItemDelete share this
// picture.
constexpr Rows trashCan = {
    "    kkkk",
    " kkkkkkkkkk",
    "",
    "  kkkkkkkk",
    "  kwswswsk",
    "  kwswswsk",
    "  kwswswsk",
    "  kwswswsk",
    "  kwswswsk",
    "  kwswswsk",
    "  kkkkkkkk",
};

// clang-format on

constexpr PictureResource pictures[] = {
    { CommandId::EditDelete, trashCan },
    { CommandId::EditSelectAll, selectAll },
    { CommandId::ScriptComment, comment },
    { CommandId::ScriptUncomment, uncomment },
    { CommandId::FormEditSelect, pasteSql },
    { CommandId::PasteStatement, pasteStatement },
    { CommandId::ScriptFind, find },
    { CommandId::ScriptFindNext, findNext },
    { CommandId::ScriptReplace, replace },
    { CommandId::PasteFunction, pasteFunction },
    { CommandId::PasteSql, pasteSql },
    { CommandId::ScriptCompile, compile },
    { CommandId::PasteSpecial, pasteSpecial },
    { CommandId::PasteGlobal, pasteGlobal },
    { CommandId::PasteShared, pasteShared },
    { CommandId::PasteInstance, pasteInstance },
    { CommandId::PasteWindow, pasteWindow },
    { CommandId::PasteObject, pasteObject },
    { CommandId::PasteArgument, pasteArgument },
    { CommandId::FormRun, run },
    { CommandId::InsertRow, insertRow },
    { CommandId::DeleteRow, deleteRow },
    { CommandId::FunctionClose, back },
    { CommandId::MenuItemDelete, trashCan },
    { CommandId::MenuItemInsert, insertRow },
};

}

// Only the bitmaps are set; the other tables keep their defaults. A new picture is found only once
// its command has a line in the table above.
ResourceTables const scriptPictures { .bitmaps = pictures };
