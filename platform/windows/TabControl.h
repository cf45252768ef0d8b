#pragma once

#include "platform/Ref.h"
#include "platform/windows/KnownWindow.h"
#include "platform/windows/Messages.h"

#include <optional>
#include <vector>

class PixelBuffer;

// Labels round an area in which the window of the chosen page is shown. The others are hidden. The mouse and
// the arrow keys choose.
constexpr char tabClass[] = "DUVurIzirave32_90";

struct TabLabel {
    Window page;
    std::string text;
    Ref<PixelBuffer const> picture;
    Colour textColour = 0, backColour = 0;
};

enum : unsigned {
    TCM_GETITEMCOUNT = 0x1304,
    TCM_GETITEM = 0x1305, // wParam: its number; into a TabLabel
    TCM_GETCURSEL = 0x130B, // -1: there are no pages
    TCM_SETCURSEL = 0x130C, // wParam: a number
    TCM_HITTEST = 0x130D, // lParam: Point of the window. Number of the label, noLabel or tabArrows
    TCM_ADJUSTRECT = 0x1328, // lParam: Rect, which becomes that of the pages
    TCM_SETSTYLE = 0x1364, // lParam: TabLook bits
    TCM_SETITEMS = 0x1365, // lParam: std::vector<TabLabel>; the page that is shown stays if it is among them
};

// WM_NOTIFY, when a label is chosen by mouse or key
enum {
    TCN_SELCHANGE = -551,
    TCN_SELCHANGING = -552, // 1 forbids it
};
struct TabNotify {
    NotifyHeader header;
    int label = 0; // the one that is chosen now, or would be
};

constexpr int noLabel = -1, tabArrows = -2; // the arrows scroll labels that have no room

namespace TabLook {
enum Bits : unsigned {
    AtLeft = 0x20, // where the labels begin; neither this nor AtRight: in the middle
    Multiline = 0x200,
    FixedWidth = 0x400,
    RaggedRight = 0x800, // else several rows fill the whole width
    FocusOnButtonDown = 0x1000,
    Bottom = 0x10000,
    Left = 0x20000,
    Right = 0x40000,
    TopBottom = 0x80000, // the labels after the chosen one go to the opposite side
    LeftRight = 0x100000,
    Reversed = 0x10000000, // with one of the last two
    PositionMask = 0x101F0000,
    BoldSelectedText = 0x200000,
    AtRight = 0x400000,
    PictureOnRight = 0x800000,
    NoText = 0x1000000,
    NoPicture = 0x2000000,
    PerpendicularText = 0x4000000,
    Flickhints = 0x8000000,
};
}

class TabView : public KnownWindow {
public:
    using KnownWindow::KnownWindow;

    int Count() const { return static_cast<int>(SendMessage(*this, TCM_GETITEMCOUNT)); }
    std::optional<TabLabel> Label(int number) const
    {
        TabLabel label;
        return SendMessage(*this, TCM_GETITEM, number, &label) ? std::optional(label) : std::nullopt;
    }
    void SetLabels(std::vector<TabLabel> const& labels) const
    {
        SendMessage(*this, TCM_SETITEMS, 0, &labels);
    }
    int LabelAt(Point at) const // noLabel or tabArrows: it is none
    {
        return static_cast<int>(SendMessage(*this, TCM_HITTEST, 0, &at));
    }

    int Selected() const { return static_cast<int>(SendMessage(*this, TCM_GETCURSEL)); } // -1: no pages
    void Select(int number) const { SendMessage(*this, TCM_SETCURSEL, number); }
    Rect PageRect() const
    {
        Rect area;
        SendMessage(*this, TCM_ADJUSTRECT, 0, &area);
        return area;
    }
    void SetLook(unsigned bits) const { SendMessage(*this, TCM_SETSTYLE, 0, bits); }
};
