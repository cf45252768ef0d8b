#pragma once

#include "platform/windows/Messages.h"

#include <optional>
#include <string_view>

// Window styles
enum : Style {
    WS_OVERLAPPED = 0x00000000,
    WS_TABSTOP = 0x00010000,
    WS_MAXIMIZEBOX = 0x00010000,
    WS_GROUP = 0x00020000,
    WS_MINIMIZEBOX = 0x00020000,
    WS_THICKFRAME = 0x00040000,
    WS_SYSMENU = 0x00080000,
    WS_HSCROLL = 0x00100000,
    WS_VSCROLL = 0x00200000,
    WS_DLGFRAME = 0x00400000,
    WS_BORDER = 0x00800000,
    WS_CAPTION = 0x00C00000,
    WS_MAXIMIZE = 0x01000000,
    WS_CLIPCHILDREN = 0x02000000,
    WS_CLIPSIBLINGS = 0x04000000,
    WS_DISABLED = 0x08000000,
    WS_VISIBLE = 0x10000000,
    WS_MINIMIZE = 0x20000000,
    WS_CHILD = 0x40000000,
    WS_POPUP = 0x80000000,
    WS_OVERLAPPEDWINDOW = 0x00CF0000,
};
enum : Style {
    WS_EX_DLGMODALFRAME = 0x0001,
    WS_EX_NOPARENTNOTIFY = 0x0004,
    WS_EX_TOPMOST = 0x0008,
    WS_EX_TRANSPARENT = 0x0020,
    WS_EX_MDICHILD = 0x0040,
    WS_EX_TOOLWINDOW = 0x0080,
    WS_EX_WINDOWEDGE = 0x0100,
    WS_EX_CLIENTEDGE = 0x0200,
    WS_EX_CONTEXTHELP = 0x0400,
    WS_EX_RIGHT = 0x1000,
    WS_EX_RTLREADING = 0x2000,
    WS_EX_LEFTSCROLLBAR = 0x4000,
    WS_EX_CONTROLPARENT = 0x10000,
    WS_EX_STATICEDGE = 0x20000,
    // Frames that only the controls of an application have.
    WS_EX_SHADOWBOX = 0x10000000, // with WS_BORDER: the box throws a shadow
    WS_EX_UNDERLINE = 0x20000000,
};
enum : unsigned {
    CS_VREDRAW = 0x0001,
    CS_HREDRAW = 0x0002,
    CS_DBLCLKS = 0x0008,
    CS_SAVEBITS = 0x0800,
    CS_GLOBALCLASS = 0x4000
};

constexpr int CW_USEDEFAULT = static_cast<int>(0x80000000);

struct WindowClass {
    std::string name;
    WNDPROC procedure = nullptr;
    unsigned style = 0;
    Icon icon;
    Cursor cursor; // none: the window procedure sets the cursor itself
    Brush background; // none: it is left to WM_ERASEBKGND
    int menu = 0; // resource number
};

// Class names compare without regard to case. False: the name is taken, or not registered.
bool RegisterClass(WindowClass const&);
bool UnregisterClass(std::string_view name); // refused while a window of the class exists
std::optional<WindowClass> GetClassInfo(std::string_view name);

// The null window when WM_NCCREATE answers 0 or WM_CREATE -1. `menuOrId` is the id of a child, else a menu.
[[nodiscard]] Window CreateWindowEx(Style exStyle, std::string_view className, std::string_view name,
    Style style, int x, int y, int width, int height, Window parent, Parameter menuOrId = {},
    void* createParams = nullptr);
bool DestroyWindow(Window);
bool IsWindow(Window);
LRESULT DefWindowProc(Window, unsigned message, WPARAM, LPARAM);
LRESULT CallWindowProc(WNDPROC, Window, unsigned message, WPARAM, LPARAM);

// Tree and order: the first child lies on top.
Window GetDesktopWindow();
Window GetParent(Window); // a top-level window's parent is its owner
Window SetParent(Window child, Window parent); // gives the former parent
enum { GW_HWNDFIRST = 0, GW_HWNDLAST = 1, GW_HWNDNEXT = 2, GW_HWNDPREV = 3, GW_OWNER = 4, GW_CHILD = 5 };
Window GetWindow(Window, int relation);
Window GetTopWindow(Window parent);
Window GetDlgItem(Window parent, int id);
int GetDlgCtrlID(Window);
bool IsChild(Window ancestor, Window);
bool BringWindowToTop(Window);
Window WindowFromPoint(Point screen); // the innermost window, invisible and disabled ones left out
Window FindWindow(std::string_view className, std::string_view name = {});

// Place and state
inline constexpr Window HWND_TOP { 0 };
inline constexpr Window HWND_BOTTOM { 1 };
inline constexpr Window HWND_TOPMOST { -1 };
enum : unsigned {
    SWP_NOSIZE = 0x0001,
    SWP_NOMOVE = 0x0002,
    SWP_NOZORDER = 0x0004,
    SWP_NOREDRAW = 0x0008,
    SWP_NOACTIVATE = 0x0010,
    SWP_FRAMECHANGED = 0x0020,
    SWP_SHOWWINDOW = 0x0040,
    SWP_HIDEWINDOW = 0x0080,
};
enum {
    SW_HIDE = 0,
    SW_SHOWNORMAL = 1,
    SW_SHOWMINIMIZED = 2,
    SW_MAXIMIZE = 3,
    SW_SHOWNOACTIVATE = 4,
    SW_SHOW = 5,
    SW_MINIMIZE = 6,
    SW_SHOWNA = 8,
    SW_RESTORE = 9,
};
bool SetWindowPos(Window, Window insertAfter, int x, int y, int width, int height, unsigned flags);
bool MoveWindow(Window, int x, int y, int width, int height, bool repaint = true);
bool RefitFrame(Window); // after a change of its styles or its menu
bool ShowWindow(Window, int show); // tells whether it was visible
bool IsWindowVisible(Window); // with all its parents
bool EnableWindow(Window, bool enable); // tells whether it was disabled
bool IsWindowEnabled(Window);
bool IsZoomed(Window);
bool IsIconic(Window);
Rect GetClientRect(Window);
Rect GetWindowRect(Window); // on the screen
Point ClientToScreen(Window, Point);
Point ScreenToClient(Window, Point);
Point MapWindowPoints(Window from, Window to, Point); // the null window stands for the screen
Rect MapWindowPoints(Window from, Window to, Rect);
Rect AdjustWindowRect(Rect client, Style, Style exStyle, bool menu);

// Data of a window
enum {
    GWL_WNDPROC = -4,
    GWL_ID = -12,
    GWL_STYLE = -16,
    GWL_EXSTYLE = -20,
    GWL_USERDATA = -21,
    DWL_MSGRESULT = 0,
    DWL_DLGPROC = 4,
    DWL_USER = 8,
    GWL_CONTROL = 16, // for the procedure of a control's class: what it keeps of the window
};
std::intptr_t GetWindowLong(Window, int index);
std::intptr_t SetWindowLong(Window, int index, Parameter); // gives the former value
inline Style StyleOf(Window window) { return static_cast<Style>(GetWindowLong(window, GWL_STYLE)); }
inline Style ExStyleOf(Window window) { return static_cast<Style>(GetWindowLong(window, GWL_EXSTYLE)); }
std::string GetClassName(Window);
std::string GetWindowText(Window);
bool SetWindowText(Window, std::string_view);

using Atom = std::uint16_t;
Atom GlobalAddAtom(std::string_view name);
Atom GlobalFindAtom(std::string_view name); // 0 when there is none
void GlobalDeleteAtom(Atom);
bool SetProp(Window, Atom, void*);
void* GetProp(Window, Atom);
void* RemoveProp(Window, Atom);

// Messages
struct Message {
    Window window;
    unsigned message = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
    unsigned time = 0;
    Point point;
};
LRESULT SendMessage(Window, unsigned message, Parameter wParam = {}, Parameter lParam = {});
bool PostMessage(Window, unsigned message, Parameter wParam = {}, Parameter lParam = {});
LRESULT SendDlgItemMessage(
    Window parent, int id, unsigned message, Parameter wParam = {}, Parameter lParam = {});
inline void SetFont(Window window, Font font, bool redraw = false)
{
    SendMessage(window, WM_SETFONT, font, redraw);
}
// Off: nothing of it is drawn until it is on again.
inline void SetRedraw(Window window, bool on) { SendMessage(window, WM_SETREDRAW, on); }
void PostQuitMessage(int code);
// Waits for the next message, of `of` and its children only when it is given. False for WM_QUIT.
bool GetMessage(Message&, Window of = {});
bool PeekMessage(Message&, Window of = {}, unsigned first = 0, unsigned last = 0, bool remove = true);
bool TranslateMessage(Message const&); // WM_KEYDOWN brings the WM_CHARs of what was typed
LRESULT DispatchMessage(Message const&);

using TimerProc = void (*)(Window, unsigned message, std::uintptr_t id, unsigned time);
std::uintptr_t SetTimer(Window, std::uintptr_t id, unsigned milliseconds, TimerProc = nullptr);
bool KillTimer(Window, std::uintptr_t id);

// MDI: the class "MDICLIENT" arranges its children; their frame hands its unused messages to DefFrameProc.
struct MdiCreateStruct { // WM_MDICREATE
    std::string className, title;
    int x = CW_USEDEFAULT, y = CW_USEDEFAULT, width = CW_USEDEFAULT, height = CW_USEDEFAULT;
    Style style = 0;
    void* createParams = nullptr;
};
LRESULT DefFrameProc(Window frame, Window mdiClient, unsigned message, WPARAM, LPARAM);
LRESULT DefMDIChildProc(Window, unsigned message, WPARAM, LPARAM);
bool TranslateMDISysAccel(Window mdiClient, Message const&);
