#pragma once

#include "platform/windows/ListView.h"
#include "platform/windows/TreeView.h"
#include "platform/windows/Windows.h"

#include <string>
#include <utility>
#include <vector>

// "Button"
enum : Style {
    BS_PUSHBUTTON = 0,
    BS_DEFPUSHBUTTON = 1,
    BS_CHECKBOX = 2,
    BS_AUTOCHECKBOX = 3,
    BS_RADIOBUTTON = 4,
    BS_3STATE = 5,
    BS_AUTO3STATE = 6,
    BS_GROUPBOX = 7,
    BS_AUTORADIOBUTTON = 9,
    BS_OWNERDRAW = 11,
    BS_TYPEMASK = 0x0F,
    BS_LEFTTEXT = 0x0020,
    BS_BITMAP = 0x0080, // the parent draws what lies below the text of a push button
    BS_LEFT = 0x0100,
    BS_RIGHT = 0x0200,
    BS_CENTER = 0x0300,
    BS_TOP = 0x0400,
    BS_BOTTOM = 0x0800,
    BS_VCENTER = 0x0C00,
    BS_PUSHLIKE = 0x1000, // the frame of a group box stands out
    BS_MULTILINE = 0x2000,
    BS_NOTIFY = 0x4000,
    BS_FLAT = 0x8000, // of a group box only
};
enum : unsigned {
    BM_GETCHECK = 0xF0,
    BM_SETCHECK = 0xF1,
    BM_GETSTATE = 0xF2,
    BM_SETSTYLE = 0xF4,
    BM_CLICK = 0xF5
};
enum : unsigned { BCM_GETIDEALSIZE = 0x1601 }; // into a Size: text and mark, and what lies round them
enum { BST_UNCHECKED = 0, BST_CHECKED = 1, BST_INDETERMINATE = 2, BST_PUSHED = 4, BST_FOCUS = 8 };
enum { BN_CLICKED = 0, BN_DOUBLECLICKED = 5, BN_SETFOCUS = 6, BN_KILLFOCUS = 7 };

class CheckBox : public KnownWindow {
public:
    using KnownWindow::KnownWindow;

    int State() const { return static_cast<int>(SendMessage(*this, BM_GETCHECK)); } // BST_CHECKED…
    void SetState(int state) const { SendMessage(*this, BM_SETCHECK, state); }
};

// "Static"
enum : Style {
    SS_LEFT = 0,
    SS_CENTER = 1,
    SS_RIGHT = 2,
    SS_BLACKRECT = 4,
    SS_GRAYRECT = 5,
    SS_WHITERECT = 6,
    SS_BLACKFRAME = 7,
    SS_GRAYFRAME = 8,
    SS_WHITEFRAME = 9,
    SS_SIMPLE = 11,
    SS_LEFTNOWORDWRAP = 12,
    SS_OWNERDRAW = 13,
    SS_ETCHEDHORZ = 16,
    SS_ETCHEDVERT = 17,
    SS_ETCHEDFRAME = 18,
    SS_TYPEMASK = 0x1F,
    SS_NOPREFIX = 0x0080,
    SS_NOTIFY = 0x0100,
    SS_CENTERIMAGE = 0x0200,
    SS_SUNKEN = 0x1000,
    SS_ENDELLIPSIS = 0x4000, // one line; with SS_NOTIFY, a tip shows what there is no room for
};
enum { STN_CLICKED = 0, STN_DBLCLK = 1 };

// "Edit"
enum : Style {
    ES_LEFT = 0x0000,
    ES_CENTER = 0x0001,
    ES_RIGHT = 0x0002,
    ES_MULTILINE = 0x0004,
    ES_UPPERCASE = 0x0008,
    ES_LOWERCASE = 0x0010,
    ES_PASSWORD = 0x0020,
    ES_AUTOVSCROLL = 0x0040,
    ES_AUTOHSCROLL = 0x0080,
    ES_NOHIDESEL = 0x0100,
    ES_READONLY = 0x0800,
    ES_WANTRETURN = 0x1000,
    ES_NUMBER = 0x2000,
};
enum : unsigned {
    EM_GETSEL = 0xB0, // beginning and end into two unsigned numbers
    EM_SETSEL = 0xB1, // 0 and -1: all; does not scroll
    EM_GETRECT = 0xB2,
    EM_SETRECT = 0xB3, // the text keeps its distance from the edges, however large the window becomes
    EM_GETLINECOUNT = 0xBA,
    EM_REPLACESEL = 0xC2,
    EM_LIMITTEXT = 0xC5, // for typing and pasting; 0: none, as at the beginning
    EM_LINEFROMCHAR = 0xC9,
    EM_SETTABSTOPS = 0xCB, // count, ints in quarters of the average width
    EM_GETFIRSTVISIBLELINE = 0xCE,
    EM_SETREADONLY = 0xCF,
    EM_POSFROMCHAR = 0xD6,
    EM_SETUNDOLIMIT = 0x452, // how many changes can be taken back; one, as at the beginning
    EM_SHOWMARKS = 0x453, // EditMark bits
    EM_CHOOSETEXT = 0x454, // WM_SETTEXT by the user, who can take it back
};
namespace EditMark { // what is seen of a text besides its characters
enum : unsigned { returns = 1, spaces = 2, tabs = 4 };
}
enum {
    EN_SETFOCUS = 0x100,
    EN_KILLFOCUS = 0x200,
    EN_CHANGE = 0x300,
    EN_UPDATE = 0x400,
    EN_MAXTEXT = 0x501,
    EN_HSCROLL = 0x601,
    EN_VSCROLL = 0x602
};

class EditField : public KnownWindow {
public:
    using KnownWindow::KnownWindow;

    void SelectAll() const { SendMessage(*this, EM_SETSEL, 0, -1); }
    void Select(std::size_t begin, std::size_t end) const { SendMessage(*this, EM_SETSEL, begin, end); }
    std::pair<unsigned, unsigned> Selection() const // its beginning and its end
    {
        unsigned begin = 0, end = 0;
        SendMessage(*this, EM_GETSEL, &begin, &end);
        return { begin, end };
    }
    void ReplaceSelection(std::string const& text) const
    {
        SendMessage(*this, EM_REPLACESEL, true, text.c_str());
    }

    void LimitText(std::size_t length) const { SendMessage(*this, EM_LIMITTEXT, length); }
    void SetReadOnly(bool on) const { SendMessage(*this, EM_SETREADONLY, on); }
    void SetTabStops(std::vector<int> const& stops) const
    {
        SendMessage(*this, EM_SETTABSTOPS, stops.size(), stops.data());
    }
    void SetUndoLimit(int changes) const { SendMessage(*this, EM_SETUNDOLIMIT, changes); }
    void ShowMarks(unsigned marks) const { SendMessage(*this, EM_SHOWMARKS, marks); }
    void SetTextRect(Rect place) const { SendMessage(*this, EM_SETRECT, 0, &place); }
};

// "RichTextBar", a child of an edit that shows formatted text
enum : Style { RTB_TOOLS = 0, RTB_RULER = 1, RTB_TABS = 2, RTB_TYPEMASK = 3 };

// "ListBox"
enum : Style {
    LBS_NOTIFY = 0x0001,
    LBS_SORT = 0x0002,
    LBS_MULTIPLESEL = 0x0008,
    LBS_OWNERDRAWFIXED = 0x0010,
    LBS_OWNERDRAWVARIABLE = 0x0020,
    LBS_HASSTRINGS = 0x0040,
    LBS_USETABSTOPS = 0x0080,
    LBS_NOINTEGRALHEIGHT = 0x0100,
    LBS_WANTKEYBOARDINPUT = 0x0400,
    LBS_EXTENDEDSEL = 0x0800,
    LBS_DISABLENOSCROLL = 0x1000,
    LBS_NOSEL = 0x4000,
};
enum : unsigned {
    LB_ADDSTRING = 0x180,
    LB_INSERTSTRING = 0x181,
    LB_DELETESTRING = 0x182,
    LB_RESETCONTENT = 0x184,
    LB_SETSEL = 0x185,
    LB_SETCURSEL = 0x186,
    LB_GETSEL = 0x187,
    LB_GETCURSEL = 0x188,
    LB_GETTEXT = 0x189,
    LB_GETTEXTLEN = 0x18A,
    LB_GETCOUNT = 0x18B,
    LB_GETTOPINDEX = 0x18E,
    LB_FINDSTRING = 0x18F,
    LB_GETSELCOUNT = 0x190,
    LB_GETSELITEMS = 0x191, // room, ints
    LB_SETTABSTOPS = 0x192, // as EM_SETTABSTOPS
    LB_SETHORIZONTALEXTENT = 0x194,
    LB_GETITEMRECT = 0x198,
    LB_GETITEMDATA = 0x199,
    LB_SETITEMDATA = 0x19A,
    LB_SELITEMRANGE = 0x19B,
    LB_SETCARETINDEX = 0x19E,
    LB_GETITEMHEIGHT = 0x1A1,
    LB_FINDSTRINGEXACT = 0x1A2,
    LB_ITEMFROMPOINT = 0x1A9,
    LB_SETIMAGELIST = 0x1B8, // ImageList, from which entries have pictures in front of their text
    LB_GETITEMIMAGE = 0x1B9,
    LB_SETITEMIMAGE = 0x1BA,
};
constexpr int LB_OKAY = 0, LB_ERR = -1;
enum { LBN_SELCHANGE = 1, LBN_DBLCLK = 2, LBN_SETFOCUS = 4, LBN_KILLFOCUS = 5 };

class ListBox : public KnownWindow {
public:
    using KnownWindow::KnownWindow;

    int Count() const { return static_cast<int>(SendMessage(*this, LB_GETCOUNT)); }
    int Add(std::string const& line) const // gives its place
    {
        return static_cast<int>(SendMessage(*this, LB_ADDSTRING, 0, line.c_str()));
    }
    void Clear() const { SendMessage(*this, LB_RESETCONTENT); }
    int Find(std::string const& line) const // below 0: it is not there
    {
        return static_cast<int>(SendMessage(*this, LB_FINDSTRINGEXACT, -1, line.c_str()));
    }
    std::string TextOf(int index) const; // empty when there is no such line

    int Selected() const { return static_cast<int>(SendMessage(*this, LB_GETCURSEL)); } // below 0: none
    void Select(int index) const { SendMessage(*this, LB_SETCURSEL, index); } // -1: none
    bool IsSelected(int index) const { return SendMessage(*this, LB_GETSEL, index) != 0; }
    void SetSelected(int index, bool selected) const // among others; the caret stays where it is
    {
        SendMessage(*this, LB_SELITEMRANGE, selected, MAKELONG(index, index));
    }
    std::vector<int> AllSelected() const // of a list with LBS_MULTIPLESEL or LBS_EXTENDEDSEL
    {
        std::vector<int> selected(static_cast<std::size_t>(SendMessage(*this, LB_GETSELCOUNT)));
        SendMessage(*this, LB_GETSELITEMS, selected.size(), selected.data());
        return selected;
    }

    int LineHeight() const { return static_cast<int>(SendMessage(*this, LB_GETITEMHEIGHT)); }
    void SetPictures(ImageList pictures) const { SendMessage(*this, LB_SETIMAGELIST, 0, pictures); }
    void SetPicture(int index, int picture) const { SendMessage(*this, LB_SETITEMIMAGE, index, picture); }
    void SetTabStops(std::vector<int> const& stops) const
    {
        SendMessage(*this, LB_SETTABSTOPS, stops.size(), stops.data());
    }
    void SetExtent(int width) const { SendMessage(*this, LB_SETHORIZONTALEXTENT, width); }
};

// "ComboBox"
enum : Style {
    CBS_SIMPLE = 0x0001,
    CBS_DROPDOWN = 0x0002,
    CBS_DROPDOWNLIST = 0x0003,
    CBS_OWNERDRAWFIXED = 0x0010,
    CBS_OWNERDRAWVARIABLE = 0x0020,
    CBS_AUTOHSCROLL = 0x0040,
    CBS_SORT = 0x0100,
    CBS_HASSTRINGS = 0x0200,
    CBS_NOINTEGRALHEIGHT = 0x0400,
    CBS_DISABLENOSCROLL = 0x0800,
    CBS_UPPERCASE = 0x2000,
    CBS_LOWERCASE = 0x4000,
};
enum : unsigned {
    CB_LIMITTEXT = 0x141,
    CB_ADDSTRING = 0x143,
    CB_DELETESTRING = 0x144,
    CB_GETCOUNT = 0x146,
    CB_GETCURSEL = 0x147,
    CB_GETLBTEXT = 0x148,
    CB_GETLBTEXTLEN = 0x149,
    CB_INSERTSTRING = 0x14A,
    CB_RESETCONTENT = 0x14B,
    CB_FINDSTRING = 0x14C,
    CB_SELECTSTRING = 0x14D,
    CB_SETCURSEL = 0x14E,
    CB_SHOWDROPDOWN = 0x14F,
    CB_GETITEMDATA = 0x150,
    CB_SETITEMDATA = 0x151,
    CB_GETDROPPEDCONTROLRECT = 0x152,
    CB_GETITEMHEIGHT = 0x154,
    CB_GETDROPPEDSTATE = 0x157,
    CB_FINDSTRINGEXACT = 0x158,
    CB_SETIMAGELIST = 0x168, // as those of list boxes
    CB_GETITEMIMAGE = 0x169,
    CB_SETITEMIMAGE = 0x16A,
};
constexpr int COMBO_LIST = 1000; // the list of a combo box with CBS_SIMPLE, as a child
constexpr int CB_OKAY = 0, CB_ERR = -1;
enum {
    CBN_SELCHANGE = 1,
    CBN_DBLCLK = 2,
    CBN_SETFOCUS = 3,
    CBN_KILLFOCUS = 4,
    CBN_EDITCHANGE = 5,
    CBN_EDITUPDATE = 6,
    CBN_DROPDOWN = 7,
    CBN_CLOSEUP = 8,
    CBN_SELENDOK = 9,
    CBN_SELENDCANCEL = 10,
};

class ComboBox : public KnownWindow {
public:
    using KnownWindow::KnownWindow;

    int Count() const { return static_cast<int>(SendMessage(*this, CB_GETCOUNT)); }
    int Add(std::string const& line) const // gives its place
    {
        return static_cast<int>(SendMessage(*this, CB_ADDSTRING, 0, line.c_str()));
    }
    void Clear() const { SendMessage(*this, CB_RESETCONTENT); }
    int Find(std::string const& line) const // below 0: it is not there
    {
        return static_cast<int>(SendMessage(*this, CB_FINDSTRINGEXACT, -1, line.c_str()));
    }
    std::string TextOf(int index) const; // empty when there is no such line
    int FindBeginning(std::string const& text) const // the first line that begins so
    {
        return static_cast<int>(SendMessage(*this, CB_FINDSTRING, -1, text.c_str()));
    }

    int Selected() const { return static_cast<int>(SendMessage(*this, CB_GETCURSEL)); } // below 0: none
    void Select(int index) const { SendMessage(*this, CB_SETCURSEL, index); } // -1: none
    void SelectOrAdd(std::string const& line) const
    {
        int const found = Find(line);
        Select(found < 0 ? Add(line) : found);
    }

    int FieldHeight() const; // its list lies below
    void ShowList(bool open) const { SendMessage(*this, CB_SHOWDROPDOWN, open); }
    bool IsListShown() const { return SendMessage(*this, CB_GETDROPPEDSTATE) != 0; }
    void LimitText(std::size_t length) const { SendMessage(*this, CB_LIMITTEXT, length); }
    void SetPictures(ImageList pictures) const { SendMessage(*this, CB_SETIMAGELIST, 0, pictures); }
    void SetPicture(int index, int picture) const { SendMessage(*this, CB_SETITEMIMAGE, index, picture); }
};

// "ScrollBar", and the bars of a window with WS_HSCROLL or WS_VSCROLL
enum : Style { SBS_HORZ = 0, SBS_VERT = 1 };
enum { SB_HORZ = 0, SB_VERT = 1, SB_CTL = 2, SB_BOTH = 3 };
struct ScrollInfo {
    int min = 0, max = 100, page = 0, position = 0, trackPosition = 0;
    friend constexpr bool operator==(ScrollInfo const&, ScrollInfo const&) = default;
};
ScrollInfo GetScrollInfo(Window, int bar);
int SetScrollInfo(Window, int bar, ScrollInfo const&, bool redraw = true); // gives the position it took
bool SetScrollRange(Window, int bar, int min, int max, bool redraw = true);
int GetScrollPos(Window, int bar);
int SetScrollPos(Window, int bar, int position, bool redraw = true);
bool ShowScrollBar(Window, int bar, bool show);
bool EnableScrollBar(Window, int bar, bool enable);

// "TrackBar": a slider on a track. Tells its parent what it does by WM_HSCROLL or WM_VSCROLL, with its window
// in lParam.
enum : Style {
    TBS_HORZ = 0x0000,
    TBS_VERT = 0x0002,
    TBS_TOP = 0x0004, // the ticks, or those of an upright one on the left
    TBS_BOTH = 0x0008,
    TBS_NOTICKS = 0x0010,
    TBS_NOTHUMB = 0x0080,
};
enum : unsigned {
    TBM_SETPOS = 0x405, // in lParam
    TBM_SETRANGE = 0x406, // minimum, maximum
    TBM_SETTICFREQ = 0x414, // in wParam; 0: ticks at the ends only
    TBM_SETPAGESIZE = 0x415, // 0: a fifth of the range
    TBM_SETLINESIZE = 0x417,
    TBM_SETTHUMBLENGTH = 0x41B, // in wParam; 0: the usual one
};

class Slider : public KnownWindow {
public:
    using KnownWindow::KnownWindow;

    void SetRange(int min, int max) const { SendMessage(*this, TBM_SETRANGE, min, max); }
    void SetPosition(int position) const { SendMessage(*this, TBM_SETPOS, 0, position); }
    void SetTickFrequency(int frequency) const { SendMessage(*this, TBM_SETTICFREQ, frequency); }
    void SetPageSize(int size) const { SendMessage(*this, TBM_SETPAGESIZE, 0, size); }
    void SetLineSize(int size) const { SendMessage(*this, TBM_SETLINESIZE, 0, size); }
    void SetThumbLength(int length) const { SendMessage(*this, TBM_SETTHUMBLENGTH, length); }
};

// "ProgressBar"
enum : Style { PBS_SMOOTH = 0x01, PBS_VERTICAL = 0x04 };
enum : unsigned {
    PBM_SETPOS = 0x402,
    PBM_SETSTEP = 0x404,
    PBM_SETRANGE = 0x406, // minimum, maximum
};

class ProgressView : public KnownWindow {
public:
    using KnownWindow::KnownWindow;

    void SetRange(int min, int max) const { SendMessage(*this, PBM_SETRANGE, min, max); }
    void SetStep(int step) const { SendMessage(*this, PBM_SETSTEP, step); }
    void SetPosition(int position) const { SendMessage(*this, PBM_SETPOS, position); }
};
