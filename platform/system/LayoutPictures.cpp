/*
 * Pictures for the commands that arrange controls, as rows of characters tied to command ids in
 * the table at the end. In the pictures for aligning, spacing and sizing, boxes of k and C stand
 * for the controls, and R shows the line, gap or measure that the command works on. Several are
 * mirror images or near copies of one another, so a change to one usually means a change to its
 * partner. layoutPictures hands the table out.
 */
#include "platform/system/ToolPictures.h"

#include "platform/development/CommandIds.h"

namespace {

using Rows = std::string_view const[];

// clang-format off
constexpr Rows alignLeft = {
    "R",
    "R kkkkkkkkkkkk",
    "R kCCCCCCCCCCk",
    "R kCCCCCCCCCCk",
    "R kCCCCCCCCCCk",
    "R kkkkkkkkkkkk",
    "R",
    "R",
    "R kkkkkkk",
    "R kCCCCCk",
    "R kCCCCCk",
    "R kCCCCCk",
    "R kkkkkkk",
    "R",
};

// The table gives this to AlignCenterHorizontal: the guide lies across, and the boxes move up or
// down to it. Boxes of 13 and 7 rows both have their middle in row 6, where the guide is.
constexpr Rows alignMiddle = {
    " kkkkk",
    " kCCCk",
    " kCCCk",
    " kCCCk   kkkkk",
    " kCCCk   kCCCk",
    " kCCCk   kCCCk",
    "RkCCCkRRRkCCCkRR",
    " kCCCk   kCCCk",
    " kCCCk   kCCCk",
    " kCCCk   kkkkk",
    " kCCCk",
    " kCCCk",
    " kkkkk",
};

// alignLeft mirrored over 16 cells: the guide goes from column 0 to 15, and the small box from
// cells 2 to 8 to cells 7 to 13.
constexpr Rows alignRight = {
    "               R",
    "  kkkkkkkkkkkk R",
    "  kCCCCCCCCCCk R",
    "  kCCCCCCCCCCk R",
    "  kCCCCCCCCCCk R",
    "  kkkkkkkkkkkk R",
    "               R",
    "               R",
    "       kkkkkkk R",
    "       kCCCCCk R",
    "       kCCCCCk R",
    "       kCCCCCk R",
    "       kkkkkkk R",
    "               R",
};

constexpr Rows alignTop = {
    "RRRRRRRRRRRRRRRR",
    "",
    "  kkkkk  kkkkk",
    "  kCCCk  kCCCk",
    "  kCCCk  kCCCk",
    "  kCCCk  kCCCk",
    "  kCCCk  kCCCk",
    "  kCCCk  kCCCk",
    "  kCCCk  kkkkk",
    "  kCCCk",
    "  kCCCk",
    "  kCCCk",
    "  kCCCk",
    "  kkkkk",
};

// For AlignCenterVertical: the guide runs down column 7, which is the middle of both boxes, cells
// 1 to 13 and cells 4 to 10.
constexpr Rows alignCentre = {
    "       R",
    " kkkkkkkkkkkkk",
    " kCCCCCCCCCCCk",
    " kCCCCCCCCCCCk",
    " kCCCCCCCCCCCk",
    " kkkkkkkkkkkkk",
    "       R",
    "       R",
    "    kkkkkkk",
    "    kCCCCCk",
    "    kCCCCCk",
    "    kCCCCCk",
    "    kkkkkkk",
    "       R",
};

// alignTop upside down, with the same boxes of 12 and 7 rows.
constexpr Rows alignBottom = {
    "  kkkkk",
    "  kCCCk",
    "  kCCCk",
    "  kCCCk",
    "  kCCCk",
    "  kCCCk  kkkkk",
    "  kCCCk  kCCCk",
    "  kCCCk  kCCCk",
    "  kCCCk  kCCCk",
    "  kCCCk  kCCCk",
    "  kCCCk  kCCCk",
    "  kkkkk  kkkkk",
    "",
    "RRRRRRRRRRRRRRRR",
};

// Both gaps are two cells wide, and the R cells bridge them to show that it is the gaps that
// become equal.
constexpr Rows spaceAcross = {
    "kkkk  kkkk  kkkk",
    "kCCk  kCCk  kCCk",
    "kCCk  kCCk  kCCk",
    "kCCk  kCCk  kCCk",
    "kCCkRRkCCkRRkCCk",
    "kCCk  kCCk  kCCk",
    "kCCk  kCCk  kCCk",
    "kCCk  kCCk  kCCk",
    "kCCk  kCCk  kCCk",
    "kkkk  kkkk  kkkk",
};

constexpr Rows spaceDown = {
    "   kkkkkkkkkk",
    "   kCCCCCCCCk",
    "   kCCCCCCCCk",
    "   kkkkkkkkkk",
    "        R",
    "   kkkkkkkkkk",
    "   kCCCCCCCCk",
    "   kCCCCCCCCk",
    "   kkkkkkkkkk",
    "        R",
    "   kkkkkkkkkk",
    "   kCCCCCCCCk",
    "   kCCCCCCCCk",
    "   kkkkkkkkkk",
};

// The arrow is exactly as wide as the boxes, cells 1 to 14, since the width is what it measures.
constexpr Rows sameWidth = {
    " kkkkkkkkkkkkkk",
    " kCCCCCCCCCCCCk",
    " kCCCCCCCCCCCCk",
    " kkkkkkkkkkkkkk",
    "",
    "   R        R",
    "  RR        RR",
    " RRRRRRRRRRRRRR",
    "  RR        RR",
    "   R        R",
    " kkkkkkkkkkkkkk",
    " kCCCCCCCCCCCCk",
    " kCCCCCCCCCCCCk",
    " kkkkkkkkkkkkkk",
};

// The arrow runs through all 14 rows, the height of both boxes.
constexpr Rows sameHeight = {
    "kkkk   R    kkkk",
    "kCCk  RRR   kCCk",
    "kCCk RRRRR  kCCk",
    "kCCk   R    kCCk",
    "kCCk   R    kCCk",
    "kCCk   R    kCCk",
    "kCCk   R    kCCk",
    "kCCk   R    kCCk",
    "kCCk   R    kCCk",
    "kCCk   R    kCCk",
    "kCCk   R    kCCk",
    "kCCk RRRRR  kCCk",
    "kCCk  RRR   kCCk",
    "kkkk   R    kkkk",
};

constexpr Rows sameSize = {
    "kkkkkkk  kkkkkkk",
    "kCCCCCk  kCCCCCk",
    "kCCCCCk  kCCCCCk",
    "kCCCCCk  kCCCCCk",
    "kCCCCCk  kCCCCCk",
    "kCCCCCk  kCCCCCk",
    "kCCRRCk  kCRRCCk",
    "kCCCCCk  kCCCCCk",
    "kCCRRCk  kCRRCCk",
    "kCCCCCk  kCCCCCk",
    "kCCCCCk  kCCCCCk",
    "kCCCCCk  kCCCCCk",
    "kCCCCCk  kCCCCCk",
    "kkkkkkk  kkkkkkk",
};

// Differs from alignLeft only in the upper box, which has Y for C. That alone tells the menu of
// tools from the command.
constexpr Rows arrange = {
    "R",
    "R kkkkkkkkkkkk",
    "R kYYYYYYYYYYk",
    "R kYYYYYYYYYYk",
    "R kYYYYYYYYYYk",
    "R kkkkkkkkkkkk",
    "R",
    "R",
    "R kkkkkkk",
    "R kCCCCCk",
    "R kCCCCCk",
    "R kCCCCCk",
    "R kkkkkkk",
    "R",
};

// The B box lies whole over the corners of the two others. toBack has the same three boxes in the
// same places, so only the overlap differs.
constexpr Rows toFront = {
    "kkkkkkkk",
    "kwwwwwwk",
    "kwwwwwwk",
    "kwwkkkkkkkk",
    "kwwkBBBBBBk",
    "kwwkBBBBBBk",
    "kkkkBBBBBBkkkkk",
    "   kBBBBBBkwwwk",
    "   kBBBBBBkwwwk",
    "   kkkkkkkkwwwk",
    "       kwwwwwwk",
    "       kwwwwwwk",
    "       kkkkkkkk",
};

// Here the two w boxes are whole, and what remains of the B box shows at two corners.
constexpr Rows toBack = {
    "kkkkkkkk",
    "kwwwwwwk",
    "kwwwwwwk",
    "kwwwwwwkkkk",
    "kwwwwwwkBBk",
    "kwwwwwwkBBk",
    "kkkkkkkkkkkkkkk",
    "   kBBBkwwwwwwk",
    "   kBBBkwwwwwwk",
    "   kkkkkwwwwwwk",
    "       kwwwwwwk",
    "       kwwwwwwk",
    "       kkkkkkkk",
};

// The arrow leads from a 1 to a 2, the order in which the controls get the keyboard.
constexpr Rows tabOrder = {
    " b         bb",
    "bb        b  b",
    " b           b",
    " b   k      b",
    " b   kk    b",
    " b kkkkk  b",
    "bbb  kk   bbbb",
    "     k",
};

// A window with a title bar, and in it a triangle that grows from one cell to four and shrinks
// again, pointing right as on a play button.
constexpr Rows preview = {
    "kkkkkkkkkkkkkkkk",
    "kbbbbbbbbbbbbbbk",
    "kbbbbbbbbbbbbbbk",
    "kwwwwwwwwwwwwwwk",
    "kwwwwwgwwwwwwwwk",
    "kwwwwwggwwwwwwwk",
    "kwwwwwgggwwwwwwk",
    "kwwwwwggggwwwwwk",
    "kwwwwwgggwwwwwwk",
    "kwwwwwggwwwwwwwk",
    "kwwwwwgwwwwwwwwk",
    "kwwwwwwwwwwwwwwk",
    "kkkkkkkkkkkkkkkk",
};

// The arrow reaches from the upper line to the lower one, nine rows, and parts the text in the
// middle, so the height is seen to follow the text.
constexpr Rows autoHeight = {
    "kkkkkkkkkkkk",
    "     B",
    "    BBB",
    "   BBBBB",
    "     B",
    "  kkk B kkk",
    "     B",
    "   BBBBB",
    "    BBB",
    "     B",
    "kkkkkkkkkkkk",
};

// clang-format on

constexpr PictureResource pictures[] = {
    { CommandId::ArrangeTools, arrange },
    { CommandId::TabOrder, tabOrder },
    { CommandId::BringToFront, toFront },
    { CommandId::SendToBack, toBack },
    { CommandId::AlignLeft, alignLeft },
    { CommandId::AlignCenterHorizontal, alignMiddle },
    { CommandId::AlignRight, alignRight },
    { CommandId::AlignTop, alignTop },
    { CommandId::AlignCenterVertical, alignCentre },
    { CommandId::AlignBottom, alignBottom },
    { CommandId::SpaceHorizontal, spaceAcross },
    { CommandId::SpaceVertical, spaceDown },
    { CommandId::SameWidth, sameWidth },
    { CommandId::SameHeight, sameHeight },
    { CommandId::AutosizeHeight, autoHeight },
    { CommandId::Preview, preview },
    { CommandId::SameSize, sameSize },
};

}

// Refers to arrays of static storage, which last as long as the program.
ResourceTables const layoutPictures { .bitmaps = pictures };
