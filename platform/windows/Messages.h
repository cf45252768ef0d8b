/*
 * Defines the vocabulary that windows, controls and message loops share: message numbers, the
 * codes that travel in their parameters, and the records that some of them point to. The numbers
 * follow the Windows API, apart from a few additions of the program's own. A record's comment
 * names the message that brings it, and the small enums after the records give the values for its
 * type, action and state fields. Nothing here has state or behaviour beyond one test for modifier
 * keys.
 */
#pragma once

#include "platform/drawing/Handles.h"

enum : unsigned {
    WM_NULL = 0x0000,
    WM_CREATE = 0x0001,
    WM_DESTROY = 0x0002,
    WM_MOVE = 0x0003,
    WM_SIZE = 0x0005,
    WM_ACTIVATE = 0x0006,
    WM_SETFOCUS = 0x0007,
    WM_KILLFOCUS = 0x0008,
    WM_ENABLE = 0x000A,
    WM_SETREDRAW = 0x000B,
    WM_SETTEXT = 0x000C,
    WM_GETTEXT = 0x000D,
    WM_GETTEXTLENGTH = 0x000E,
    WM_PAINT = 0x000F,
    WM_CLOSE = 0x0010,
    WM_QUERYENDSESSION = 0x0011,
    // Belongs to no window: loops end on it, and its wParam is the exit code that RunMessageLoop
    // returns.
    WM_QUIT = 0x0012,
    WM_ERASEBKGND = 0x0014,
    WM_ENDSESSION = 0x0016,
    WM_SHOWWINDOW = 0x0018,
    WM_ACTIVATEAPP = 0x001C,
    WM_CANCELMODE = 0x001F,
    WM_SETCURSOR = 0x0020,
    WM_MOUSEACTIVATE = 0x0021,
    WM_CHILDACTIVATE = 0x0022,
    WM_NEXTDLGCTL = 0x0028,
    WM_DRAWITEM = 0x002B,
    WM_MEASUREITEM = 0x002C,
    WM_DELETEITEM = 0x002D,
    WM_VKEYTOITEM = 0x002E,
    WM_CHARTOITEM = 0x002F,
    WM_SETFONT = 0x0030,
    WM_GETFONT = 0x0031,
    WM_COMPAREITEM = 0x0039,
    WM_WINDOWPOSCHANGING = 0x0046,
    WM_NOTIFY = 0x004E,
    WM_STYLECHANGING = 0x007C,
    WM_STYLECHANGED = 0x007D,
    WM_SETICON = 0x0080,
    WM_NCCREATE = 0x0081,
    WM_NCDESTROY = 0x0082,
    WM_NCHITTEST = 0x0084,
    WM_NCPAINT = 0x0085,
    WM_NCACTIVATE = 0x0086,
    WM_GETDLGCODE = 0x0087,
    // The messages from here to WM_NCRBUTTONDBLCLK lie 0x160 below their counterparts for the
    // client area: 0x00A1 + 0x160 = 0x0201, WM_LBUTTONDOWN.
    WM_NCMOUSEMOVE = 0x00A0,
    WM_NCLBUTTONDOWN = 0x00A1,
    WM_NCLBUTTONUP = 0x00A2,
    WM_NCLBUTTONDBLCLK = 0x00A3,
    WM_NCRBUTTONDOWN = 0x00A4,
    WM_NCRBUTTONUP = 0x00A5,
    WM_NCRBUTTONDBLCLK = 0x00A6,
    WM_KEYDOWN = 0x0100,
    WM_KEYUP = 0x0101,
    WM_CHAR = 0x0102, // brings a whole character: CharacterOf(wParam)
    WM_SYSKEYDOWN = 0x0104,
    WM_SYSKEYUP = 0x0105,
    WM_SYSCHAR = 0x0106,
    WM_INITDIALOG = 0x0110,
    WM_COMMAND = 0x0111,
    WM_SYSCOMMAND = 0x0112,
    WM_TIMER = 0x0113,
    WM_HSCROLL = 0x0114,
    WM_VSCROLL = 0x0115,
    WM_INITMENU = 0x0116,
    WM_INITMENUPOPUP = 0x0117,
    WM_MENUSELECT = 0x011F,
    // The seven WM_CTLCOLOR numbers have no gap, so a test from this one to WM_CTLCOLORSTATIC
    // catches them all.
    WM_CTLCOLORMSGBOX = 0x0132,
    WM_CTLCOLOREDIT = 0x0133,
    WM_CTLCOLORLISTBOX = 0x0134,
    WM_CTLCOLORBTN = 0x0135,
    WM_CTLCOLORDLG = 0x0136,
    WM_CTLCOLORSCROLLBAR = 0x0137,
    WM_CTLCOLORSTATIC = 0x0138,
    WM_MOUSEMOVE = 0x0200,
    WM_LBUTTONDOWN = 0x0201,
    WM_LBUTTONUP = 0x0202,
    WM_LBUTTONDBLCLK = 0x0203,
    WM_RBUTTONDOWN = 0x0204,
    WM_RBUTTONUP = 0x0205,
    WM_RBUTTONDBLCLK = 0x0206,
    WM_MBUTTONDOWN = 0x0207,
    WM_MBUTTONUP = 0x0208,
    WM_MBUTTONDBLCLK = 0x0209,
    WM_MOUSEWHEEL = 0x020A,
    WM_CAPTURECHANGED = 0x0215,
    WM_MDICREATE = 0x0220,
    WM_MDIACTIVATE = 0x0222,
    WM_MDITILE = 0x0226,
    WM_MDICASCADE = 0x0227,
    WM_MDIGETACTIVE = 0x0229,
    WM_MDISETMENU = 0x0230,
    WM_MDIREFRESHMENU = 0x0234,
    WM_MOUSELEAVE = 0x02A3,
    WM_CUT = 0x0300,
    WM_COPY = 0x0301,
    WM_PASTE = 0x0302,
    WM_CLEAR = 0x0303,
    WM_DESTROYCLIPBOARD = 0x0307,
    WM_LETTERSLOST = 0x03F0, // some that were typed or pasted here have become "?"
    WM_GETVAINWORD = 0x03F1, // lParam: std::string*, filled in, see VainWordIn; wParam: 1 to forget it
    // Window classes number their private messages from here on; the program's own two above stay
    // below it and so clash with none of those.
    WM_USER = 0x0400,
};

// WM_SIZE
enum { SIZE_RESTORED = 0, SIZE_MINIMIZED = 1, SIZE_MAXIMIZED = 2 };
// WM_ACTIVATE
enum { WA_INACTIVE = 0, WA_ACTIVE = 1, WA_CLICKACTIVE = 2 };
// WM_MOUSEACTIVATE
enum { MA_ACTIVATE = 1, MA_ACTIVATEANDEAT = 2, MA_NOACTIVATE = 3, MA_NOACTIVATEANDEAT = 4 };
// WM_NCHITTEST
enum {
    // Negative, so a hit-test result has to be kept in a signed type to compare equal to it.
    HTTRANSPARENT = -1,
    HTNOWHERE = 0,
    HTCLIENT = 1,
    HTCAPTION = 2,
    HTSYSMENU = 3,
    HTMENU = 5,
    HTHSCROLL = 6,
    HTVSCROLL = 7,
    HTMINBUTTON = 8,
    HTMAXBUTTON = 9,
    // From here to HTBOTTOMRIGHT the eight edges and corners run from 10 to 17 without a gap, so a
    // range test can tell them from the other parts.
    HTLEFT = 10,
    HTRIGHT = 11,
    HTTOP = 12,
    HTTOPLEFT = 13,
    HTTOPRIGHT = 14,
    HTBOTTOM = 15,
    HTBOTTOMLEFT = 16,
    HTBOTTOMRIGHT = 17,
    HTBORDER = 18,
    HTCLOSE = 20,
};
// Mouse messages: keys and buttons in wParam
enum { MK_LBUTTON = 0x01, MK_RBUTTON = 0x02, MK_SHIFT = 0x04, MK_CONTROL = 0x08, MK_MBUTTON = 0x10 };
// One notch of the wheel. Finer wheels may report less at a time, so parts of a notch have to be
// added up: three turns of 40 make one.
constexpr int WHEEL_DELTA = 120;
constexpr int repeatedKey = 1 << 30; // Key messages: set in lParam while the key is held
// WM_SYSCOMMAND
enum {
    // The lowest four bits of the command are not part of its number, so they are masked out
    // before comparing: 0xF012 & 0xFFF0 is SC_MOVE.
    SC_SIZE = 0xF000,
    SC_MOVE = 0xF010,
    SC_MINIMIZE = 0xF020,
    SC_MAXIMIZE = 0xF030,
    SC_NEXTWINDOW = 0xF040,
    SC_PREVWINDOW = 0xF050,
    SC_CLOSE = 0xF060,
    SC_KEYMENU = 0xF100,
    SC_RESTORE = 0xF120,
};
// WM_GETDLGCODE
enum {
    // These are bits, and a control may answer with several at once; test them with &, not with
    // ==.
    DLGC_WANTARROWS = 0x0001,
    DLGC_WANTTAB = 0x0002,
    DLGC_WANTALLKEYS = 0x0004,
    DLGC_HASSETSEL = 0x0008,
    DLGC_DEFPUSHBUTTON = 0x0010,
    DLGC_UNDEFPUSHBUTTON = 0x0020,
    DLGC_RADIOBUTTON = 0x0040,
    DLGC_WANTCHARS = 0x0080,
    DLGC_STATIC = 0x0100,
    DLGC_BUTTON = 0x2000,
};
// WM_HSCROLL and WM_VSCROLL
enum {
    // Both directions share their numbers, so only the message tells whether 0 means up or left.
    SB_LINEUP = 0,
    SB_LINELEFT = 0,
    SB_LINEDOWN = 1,
    SB_LINERIGHT = 1,
    SB_PAGEUP = 2,
    SB_PAGELEFT = 2,
    SB_PAGEDOWN = 3,
    SB_PAGERIGHT = 3,
    SB_THUMBPOSITION = 4,
    SB_THUMBTRACK = 5,
    SB_TOP = 6,
    SB_BOTTOM = 7,
    SB_ENDSCROLL = 8,
};

// Virtual keys
enum {
    VK_LBUTTON = 0x01,
    VK_RBUTTON = 0x02,
    VK_MBUTTON = 0x04,
    VK_BACK = 0x08,
    VK_TAB = 0x09,
    VK_RETURN = 0x0D,
    VK_SHIFT = 0x10,
    VK_CONTROL = 0x11,
    VK_MENU = 0x12,
    VK_PAUSE = 0x13,
    VK_CAPITAL = 0x14,
    VK_ESCAPE = 0x1B,
    VK_SPACE = 0x20,
    VK_PRIOR = 0x21,
    VK_NEXT = 0x22,
    VK_END = 0x23,
    VK_HOME = 0x24,
    VK_LEFT = 0x25,
    VK_UP = 0x26,
    VK_RIGHT = 0x27,
    VK_DOWN = 0x28,
    VK_INSERT = 0x2D,
    VK_DELETE = 0x2E,
    VK_HELP = 0x2F,
    VK_APPS = 0x5D, // opens the menu of what is selected, as Shift+F10 does
    // The other digits of the number pad follow directly, up to 0x69 for 9.
    VK_NUMPAD0 = 0x60,
    VK_MULTIPLY = 0x6A,
    VK_ADD = 0x6B,
    VK_SUBTRACT = 0x6D,
    VK_DECIMAL = 0x6E,
    VK_DIVIDE = 0x6F,
    // Function keys run on without a gap, also where none is named here: F10 is 0x70 + 9 = 0x79.
    VK_F1 = 0x70,
    VK_F2 = 0x71,
    VK_F4 = 0x73,
    VK_F6 = 0x75,
    VK_F10 = 0x79,
    VK_F12 = 0x7B,
}; // letters and digits are their own upper-case characters
constexpr int VK_PACKET = 0xE7; // a key without a number of its own: only what it types counts

// The two strings are only pointed to, so a window that needs them later must copy them.
struct CreateStruct { // WM_NCCREATE, WM_CREATE
    void* createParams = nullptr;
    Window parent;
    // A child window has its id here, any other window its menu.
    std::uintptr_t menuOrId = 0;
    int x = 0, y = 0, width = 0, height = 0;
    Style style = 0, exStyle = 0;
    char const* name = nullptr;
    char const* className = nullptr;
};
// Relies on Shift, Control and Alt being neighbours, 0x10 to 0x12; VK_PAUSE at 0x13 is already
// outside.
constexpr bool IsModifier(int key) { return key >= VK_SHIFT && key <= VK_MENU; }

struct WindowPos { // WM_WINDOWPOSCHANGING; the window may change the size
    Window window, insertAfter;
    int x = 0, y = 0, width = 0, height = 0;
    unsigned flags = 0;
};

struct StyleStruct { // WM_STYLECHANGED; wParam is GWL_STYLE or GWL_EXSTYLE
    Style oldStyle = 0, newStyle = 0;
};

// It has to stay the first member of such a record: the receiver gets a pointer to the header,
// looks at the code and only then knows which larger record it may read.
struct NotifyHeader { // WM_NOTIFY; records of single codes begin with it
    Window from;
    std::uintptr_t id = 0;
    int code = 0;
};

// Codes that several controls send
enum {
    // Negative, which keeps them apart from the positive codes in which controls number other
    // things.
    NM_CLICK = -2,
    NM_DBLCLK = -3,
    NM_RETURN = -4,
    NM_RCLICK = -5,
    NM_SETFOCUS = -7,
    NM_KILLFOCUS = -8,
};
struct KeyNotify { // LVN_KEYDOWN, TVN_KEYDOWN
    NotifyHeader header;
    int key = 0;
};

struct DrawItemStruct { // WM_DRAWITEM
    unsigned controlType = 0;
    int controlId = 0, itemId = 0;
    unsigned itemAction = 0, itemState = 0;
    Window window;
    DeviceContext* context = nullptr;
    Rect rect;
    std::uintptr_t itemData = 0;
};

// The receiver fills in itemWidth and itemHeight. No window is given, so controlId has to tell
// which control asks.
struct MeasureItemStruct { // WM_MEASUREITEM
    unsigned controlType = 0;
    int controlId = 0, itemId = 0, itemWidth = 0, itemHeight = 0;
    std::uintptr_t itemData = 0;
};

// The last chance to free what itemData refers to.
struct DeleteItemStruct { // WM_DELETEITEM
    unsigned controlType = 0;
    int controlId = 0, itemId = 0;
    Window window;
    std::uintptr_t itemData = 0;
};

// The answer gives the order: negative when the first item comes before the second, zero when they
// are equal, positive otherwise.
struct CompareItemStruct { // WM_COMPAREITEM
    unsigned controlType = 0;
    int controlId = 0;
    Window window;
    std::uintptr_t itemData1 = 0, itemData2 = 0;
};

enum { ODT_LISTBOX = 2, ODT_COMBOBOX = 3, ODT_BUTTON = 4, ODT_STATIC = 5 };
enum { ODA_DRAWENTIRE = 1 };
// Bits of itemState, which may be combined; ODS_COMBOBOXEDIT marks the field of a combo box as
// opposed to its list.
enum { ODS_SELECTED = 0x01, ODS_DISABLED = 0x04, ODS_FOCUS = 0x10, ODS_COMBOBOXEDIT = 0x1000 };
