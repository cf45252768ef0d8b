/*
 * Holds the pictures of field-like controls as rows of characters and pairs them with the commands
 * of their tools. Most of the boxes share one sunken frame, s and k along the top and left and l
 * along the bottom and right, so they look alike side by side and differ in what stands inside.
 * The table at the end may name a picture more than once, as it does for tools and ole.
 * fieldPictures hands the table to the rest of the program.
 */
#include "platform/system/ToolPictures.h"

#include "platform/development/CommandIds.h"

namespace {

using Rows = std::string_view const[];

// clang-format off
constexpr Rows singleLineEdit = {
    "sssssssssssssssl",
    "skkkkkkkkkkkkkkl",
    "skwwwwwwwwwwwwwl",
    "skwwwwwkwwwbwwwl",
    "skwwkkwkkwwbwwwl",
    "skwwwkwkwkwbwwwl",
    "skwwkkwkwkwbwwwl",
    "skwwkkwkkwwbwwwl",
    "skwwwwwwwwwwwwwl",
    "llllllllllllllll",
};

// The frame and size of singleLineEdit, 16 by 10, with a number sign and a colon in place of
// letters and a caret.
constexpr Rows editMask = {
    "sssssssssssssssl",
    "skkkkkkkkkkkkkkl",
    "skwwwwwwwwwwwwwl",
    "skwwkwkwwwkkwwwl",
    "skwwkkkkwwkkwwwl",
    "skwwkwkwwwwwwwwl",
    "skwkkkkwwwkkwwwl",
    "skwwkwkwwwkkwwwl",
    "skwwwwwwwwwwwwwl",
    "llllllllllllllll",
};

// Lines of text alternate with empty rows, in 14 rows rather than the 10 of the single line. Their
// lengths differ, so that they read as text.
constexpr Rows multiLineEdit = {
    "sssssssssssssssl",
    "skkkkkkkkkkkkkkl",
    "skwwwwwwwwwwwwwl",
    "skwkkkwkkkkkwwwl",
    "skwwwwwwwwwwwwwl",
    "skwkkkkkwkkwwwwl",
    "skwwwwwwwwwwwwwl",
    "skwkkwkkkkwwwwwl",
    "skwwwwwwwwwwwwwl",
    "skwkkkkwwwwwwwwl",
    "skwwwwwwwwwwwwwl",
    "skwwwwwwwwwwwwwl",
    "skwwwwwwwwwwwwwl",
    "llllllllllllllll",
};

// The 14 rows of multiLineEdit, with blocks of other letters among the lines to show mixed
// formats.
constexpr Rows richTextEdit = {
    "sssssssssssssssl",
    "skkkkkkkkkkkkkkl",
    "skwwwwwwwwwwwwwl",
    "skwRRRwbbbbbwwwl",
    "skwRRRwwwwwwwwwl",
    "skwkkkkkwkkwwwwl",
    "skwwwwwwwwwwwwwl",
    "skwggwkkkkwwwwwl",
    "skwggwwwwwwwwwwl",
    "skwkkkkwbbbwwwwl",
    "skwwwwwwwbbwwwwl",
    "skwwwwwwwwwwwwwl",
    "skwwwwwwwwwwwwwl",
    "llllllllllllllll",
};

// 18 cells across: a button of 7, a track of 4 and a button of 7. The arrows mirror each other and
// point outwards.
constexpr Rows hScrollBar = {
    "wwwwwwkwwwwwwwwwwk",
    "wlllklkwwwwwlklllk",
    "wllkklkwwwwwlkkllk",
    "wlkkklkwwwwwlkkklk",
    "wllkklkwwwwwlkkllk",
    "wlllklkwwwwwlklllk",
    "kkkkkkkwwwwkkkkkkk",
};

// The same parts upright: 7 rows of button, 2 of track, 7 of button. The arrows point up and down,
// so this is not simply the other picture turned.
constexpr Rows vScrollBar = {
    "wwwwwwk",
    "wlllllk",
    "wllkllk",
    "wlkkklk",
    "wkkkkkk",
    "wlllllk",
    "kkkkkkk",
    "wwwwwww",
    "wwwwwww",
    "wwwwwwk",
    "wlllllk",
    "wkkkkkk",
    "wlkkklk",
    "wllkllk",
    "wlllllk",
    "kkkkkkk",
};

// The thumb covers cells 5 to 9 of the channel. The ticks stand at 0, 3, 6, 9, 12 and 15, which
// spans the full width.
constexpr Rows hTrackBar = {
    "     wwwwk",
    "     wlllk",
    "     wlllk",
    "ssssswlllkssssss",
    "ssssswlllkssssss",
    "wwwwwwlllkwwwwww",
    "     wlllk",
    "     kkkkk",
    "",
    "",
    "k  k  k  k  k  k",
};

// Ticks are in rows 0, 3, 6, 9, 12 and 15, all in column 10. The rows through the thumb need fewer
// spaces before the tick, since the thumb is wider than the channel: 8 cells and 2 spaces, against
// 6 and 4.
constexpr Rows vTrackBar = {
    "   ssw    k",
    "   ssw",
    "   ssw",
    "   ssw    k",
    "   ssw",
    "wwwwwwwk",
    "wllllllk  k",
    "wllllllk",
    "wllllllk",
    "kkkkkkkk  k",
    "   ssw",
    "   ssw",
    "   ssw    k",
    "   ssw",
    "   ssw",
    "   ssw    k",
};

// Blocks of two cells and a gap of one, from the left: cells 2 and 3, 5 and 6, 8 and 9. The rest
// stays empty, as in a bar that is partly done.
constexpr Rows hProgressBar = {
    "sssssssssssssssl",
    "skkkkkkkkkkkkkkl",
    "skbbwbbwbbwwwwwl",
    "skbbwbbwbbwwwwwl",
    "skbbwbbwbbwwwwwl",
    "skbbwbbwbbwwwwwl",
    "skwwwwwwwwwwwwwl",
    "llllllllllllllll",
};

// Fills from the bottom up. The lowest block has one row where the others have two, for the 16
// rows leave no more room.
constexpr Rows vProgressBar = {
    "sssssssl",
    "skkkkkkl",
    "skwwwwwl",
    "skwwwwwl",
    "skwwwwwl",
    "skwwwwwl",
    "skwwwwwl",
    "skbbbbwl",
    "skbbbbwl",
    "skwwwwwl",
    "skbbbbwl",
    "skbbbbwl",
    "skwwwwwl",
    "skbbbbwl",
    "skwwwwwl",
    "llllllll",
};

constexpr Rows dropDownListBox = {
    "sssssssssssssssl",
    "skkkkkkkkkkkkkkl",
    "skwwwwwwwwwwwwkl",
    "skwwwwwwwwllllkl",
    "skwkkkkwwwkkklkl",
    "skwwwwwwwwlkllkl",
    "skwkkkwwwwllllkl",
    "skwwwwwwwkkkkkkl",
    "skwwwwwwwwwwwwwl",
    "llllllllllllllll",
};

// The arrow button is in the same cells as in dropDownListBox. A change to its place or shape
// belongs in both.
constexpr Rows dropDownPictureListBox = {
    "sssssssssssssssl",
    "skkkkkkkkkkkkkkl",
    "skwwwwwwwwwwwwkl",
    "skwRRwwwwwllllkl",
    "skwRRwkkwwkkklkl",
    "skwwwwwwwwlkllkl",
    "skwBBwwwwwllllkl",
    "skwBBwkkwkkkkkkl",
    "skwwwwwwwwwwwwwl",
    "llllllllllllllll",
};

// The selected line is reversed: a bar of b with the text in w, where the other lines have k on w.
constexpr Rows listBox = {
    "sssssssssssssssl",
    "skkkkkkkkkkkkkkl",
    "skwwwwwwwwwwwwwl",
    "skwkkkkkwwwwwwwl",
    "skwwwwwwwwwwwwwl",
    "skbbbbbbbbbbbbwl",
    "skbwwwwbwwwwbbwl",
    "skbbbbbbbbbbbbwl",
    "skwwwwwwwwwwwwwl",
    "skwkkkwkkkwwwwwl",
    "skwwwwwwwwwwwwwl",
    "skwkkkkkkwwwwwwl",
    "skwwwwwwwwwwwwwl",
    "llllllllllllllll",
};

constexpr Rows pictureListBox = {
    "sssssssssssssssl",
    "skkkkkkkkkkkkkkl",
    "skwwwwwwwwwwwwwl",
    "skwRRwwwwwwwwwwl",
    "skwRRwkkkkkkwwwl",
    "skwwwwwwwwwwwwwl",
    "skwwwwwwwwwwwwwl",
    "skwBBwwwwwwwwwwl",
    "skwBBwkkkkwwwwwl",
    "skwwwwwwwwwwwwwl",
    "skwwwwwwwwwwwwwl",
    "skwggwwwwwwwwwwl",
    "skwggwkkkkkwwwwl",
    "llllllllllllllll",
};

// Four items, each a block with its label beneath, where pictureListBox has the label beside it.
// The case of a letter matters when editing: this has y where treeView has Y.
constexpr Rows listView = {
    "sssssssssssssssl",
    "skkkkkkkkkkkkkkl",
    "skwwwwwwwwwwwwwl",
    "skwRRRwwwBBBwwwl",
    "skwRRRwwwBBBwwwl",
    "skwwwwwwwwwwwwwl",
    "skwkkkwwwkkkwwwl",
    "skwwwwwwwwwwwwwl",
    "skwgggwwwyyywwwl",
    "skwgggwwwyyywwwl",
    "skwwwwwwwwwwwwwl",
    "skwkkkwwwkkkwwwl",
    "skwwwwwwwwwwwwwl",
    "llllllllllllllll",
};

// The s cells are the connecting lines: a trunk in column 1, with branches in the rows where the
// two child blocks begin.
constexpr Rows treeView = {
    "YYY",
    "YYY kkkkkk",
    " s",
    " s",
    " sssYYY",
    " s  YYY kkkk",
    " s",
    " s",
    " sssYYY",
    "    YYY kkkkk",
};

// The front tab has no k beneath it, so it runs into the page, while the second tab is closed off
// by the page's upper edge.
constexpr Rows tab = {
    " kkkkk kkkk",
    "kwwwwwkllllk",
    "kwwwwwkllllk",
    "kwwwwwkkkkkkkkkk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kkkkkkkkkkkkkkkk",
};

// Three columns of 4 cells with s between them: 1+4+1+4+1+4+1 makes 16. The heading is told apart
// by b.
constexpr Rows gridsheet = {
    "kkkkkkkkkkkkkkkk",
    "kbbbbsbbbbsbbbbk",
    "kbbbbsbbbbsbbbbk",
    "kssssssssssssssk",
    "kwwwwswwwwswwwwk",
    "kwwwwswwwwswwwwk",
    "kssssssssssssssk",
    "kwwwwswwwwswwwwk",
    "kwwwwswwwwswwwwk",
    "kssssssssssssssk",
    "kwwwwswwwwswwwwk",
    "kwwwwswwwwswwwwk",
    "kkkkkkkkkkkkkkkk",
};

// Bars of 6, 8 and 4 rows stand on the lower axis, uneven so that they read as data.
constexpr Rows graph = {
    "k",
    "k       RR",
    "k       RR",
    "k  BB   RR",
    "k  BB   RR",
    "k  BB   RR  gg",
    "k  BB   RR  gg",
    "k  BB   RR  gg",
    "k  BB   RR  gg",
    "kkkkkkkkkkkkkkk",
};

// Two overlapping boxes, the front one cutting the corner of the other. The table uses it for both
// OLE tools.
constexpr Rows ole = {
    "kkkkkkkkk",
    "kYYYYYYYk",
    "kYYYYYYYk",
    "kYYYYYYYk",
    "kYYYYkkkkkkkkk",
    "kYYYYkGGCCCCCk",
    "kYYYYkGGCCCCCk",
    "kYYYYkGGCCCCCk",
    "kkkkkkCCCCCCCk",
    "     kCCCCCCCk",
    "     kCCCCCCCk",
    "     kCCCCCCCk",
    "     kkkkkkkkk",
};

constexpr Rows userObject = {
    "    kkkk",
    "   kYYYYk",
    "   kYYYYk",
    "   kYYYYk",
    "    kkkk",
    "  kkBBBBkk",
    " kBBBBBBBBk",
    "kBBBBBBBBBBk",
    "kBBBBBBBBBBk",
    "kkkkkkkkkkkk",
};

// The grid of gridsheet with the same lines, where the middle column is marked by Y below the
// heading.
constexpr Rows column = {
    "kkkkkkkkkkkkkkkk",
    "kllllsllllsllllk",
    "kllllsllllsllllk",
    "kssssssssssssssk",
    "kwwwwsYYYYswwwwk",
    "kwwwwsYYYYswwwwk",
    "kssssssssssssssk",
    "kwwwwsYYYYswwwwk",
    "kwwwwsYYYYswwwwk",
    "kssssssssssssssk",
    "kwwwwsYYYYswwwwk",
    "kwwwwsYYYYswwwwk",
    "kkkkkkkkkkkkkkkk",
};

constexpr Rows computedField = {
    "kkkkkkkkk",
    "kk     kk",
    " kk     k",
    "  kk",
    "   kk",
    "    kk",
    "   kk",
    "  kk",
    " kk     k",
    "kk     kk",
    "kkkkkkkkk",
};

constexpr Rows report = {
    "kkkkkkkkkkkk",
    "kwwwwwwwwwwk",
    "kwbbbbbbbbwk",
    "kwbbbbbbbbwk",
    "kwwwwwwwwwwk",
    "kwkkkwkkkkwk",
    "kwwwwwwwwwwk",
    "kwkkkwkkkwwk",
    "kwwwwwwwwwwk",
    "kwkkkwkkkkwk",
    "kwwwwwwwwwwk",
    "kkkkkkkkkkkk",
};

// A button, a letter and a round button together stand for a whole group of tools. Both tool menus
// of the table share this picture.
constexpr Rows tools = {
    "wwwwwwwwwk",
    "wllllllllk",
    "wllklklllk",
    "wllklklllk",
    "wllllllllk",
    "kkkkkkkkkk",
    "           ssss",
    "   k      swwwws",
    "   k      swkkws",
    "  k k     swkkws",
    "  kkk     swwwws",
    " k   k     ssss",
    " k   k",
};

// clang-format on

constexpr PictureResource pictures[] = {
    { CommandId::ControlTools, tools },
    { CommandId::FormTools, tools },
    { CommandId::ToolDropDownListBox, dropDownListBox },
    { CommandId::ToolHScrollBar, hScrollBar },
    { CommandId::ToolListBox, listBox },
    { CommandId::ToolMultiLineEdit, multiLineEdit },
    { CommandId::ToolSingleLineEdit, singleLineEdit },
    { CommandId::ToolVScrollBar, vScrollBar },
    { CommandId::ToolGridsheet, gridsheet },
    { CommandId::ToolUserObject, userObject },
    { CommandId::ToolReport, report },
    { CommandId::ToolGraph, graph },
    { CommandId::ToolEditMask, editMask },
    { CommandId::ToolOle, ole },
    { CommandId::ToolTab, tab },
    { CommandId::ToolRichTextEdit, richTextEdit },
    { CommandId::ToolPictureListBox, pictureListBox },
    { CommandId::ToolDropDownPictureListBox, dropDownPictureListBox },
    { CommandId::ToolListView, listView },
    { CommandId::ToolTreeView, treeView },
    { CommandId::ToolHProgressBar, hProgressBar },
    { CommandId::ToolVProgressBar, vProgressBar },
    { CommandId::ToolHTrackBar, hTrackBar },
    { CommandId::ToolVTrackBar, vTrackBar },
    { CommandId::ToolComputedField, computedField },
    { CommandId::ToolColumn, column },
    { CommandId::ToolOleCustom, ole },
};

}

// A const object at namespace scope is private to its file unless it was declared extern before,
// so the included header must declare it.
ResourceTables const fieldPictures { .bitmaps = pictures };
