#pragma once

#include "platform/development/Environment.h"
#include "platform/windows/Windows.h"

// Painters work in frames in the work area. The one in front has the main window's menu bar, tool bars and
// status panes.
//
// `procedure` gets every message of the painter window first. Answers it 0, the usual handling follows; any
// other answer stands. But WM_COMMAND, WM_CLOSE, WM_QUERYENDSESSION and the messages of PainterMessages.h
// have no usual handling: there 0 is an answer, too. From its frame the painter window gets
// - WM_CLOSE and WM_QUERYENDSESSION: 0 lets the frame close, anything else keeps it open. With a wParam
//   WM_CLOSE does not ask the developer.
// - WM_COMMAND of menus, keys and tool bars, with notification code 0, and of the text box of the style bar.
// - WM_INITMENU and WM_INITMENUPOPUP when command states are needed. Both carry the whole menu.
// - WM_MENUSELECT and WM_NCACTIVATE, whose answers do not matter.
struct PainterWindowRecord {
    std::string caption;
    int menu = 0; // its first popup becomes the File menu: the shell adds its items at the marks there
    int shortcutMenu = 0; // more commands that can have a key
    int accelerators = 0;
    WNDPROC procedure = nullptr;
    int painterType = 0;
    int icon = 0;
};

// Gives the painter window; its parent is the frame. WM_CREATE comes inside the call. None: the painter
// refused it.
[[nodiscard]] Window sysCreatePainterWindow(Environment&, PainterWindowRecord const&);

// Opens an object in a painter of its kind, or brings the one forward that holds it.
void gspOpenPainter(Environment&, PainterOpenRequest const&);

// From here on a painter's window is its frame, the painter window or any window within.

void sysBringToFront(Environment&, Window); // when it stands behind another one
bool sysIsFrameActive(Environment&, Window); // false: a right click is not for the painter
void* sysGetWindowValue(Environment&, Window); // what the painter has stored; null when there is no painter
void sysSetWindowValue(Environment&, Window, void*);

// Asks all painters until one answers something other than 0.
std::intptr_t sysAskPainterState(
    Environment&, unsigned message, Parameter wParam = {}, Parameter lParam = {});
void sysNotifyShell(Environment&, unsigned message, Parameter wParam = {}, Parameter lParam = {});

// Key down and up for the shell's own bars. False: the shell has no use for it.
bool sysForwardKey(Environment&, Window focus, int virtualKey);

// The panes at the right end of the status line, 1 to 3; pane 0, the general text, takes the rest.
void sysSetStatusPanes(Environment&, Window, std::vector<int> widths);
