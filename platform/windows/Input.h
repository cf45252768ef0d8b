#pragma once

#include "platform/drawing/Handles.h"

#include <vector>

Window SetFocus(Window); // gives the former focus window
Window GetFocus();
Window GetActiveWindow();
Window SetActiveWindow(Window);

// The keyboard goes through siblings by their numbers, and through those of one number as they lie.
void SetKeyboardPlace(Window, int);
std::vector<Window> InKeyboardOrder(Window parent);

// Of its radio buttons one is checked, and arrows go round them. It reaches from a control with WS_GROUP up
// to the next one, or holds the siblings that are joined by the same window, wherever Tab finds them.
std::vector<Window> KeyboardGroupOf(Window);
void JoinKeyboardGroup(Window, Window joining);

Window SetCapture(Window); // the former one is told by WM_CAPTURECHANGED
Window GetCapture();
void ReleaseCapture();
void TrackMouseLeave(Window); // sends it WM_MOUSELEAVE, once, when the mouse is no longer over it

bool IsDown(int virtualKey); // as of the message being handled
// The letter on the key of a key message, 0 for other keys. A Russian or Greek keyboard types another one,
// and reaches the same menus and buttons.
int LatinLetterOf(LPARAM);
Point GetCursorPos();
void SetCursorPos(Point screen);
void ClipCursor(Rect const* screen); // null: anywhere

enum {
    IDC_ARROW = 32512,
    IDC_IBEAM = 32513,
    IDC_WAIT = 32514,
    IDC_CROSS = 32515,
    IDC_SIZENWSE = 32642,
    IDC_SIZENESW = 32643,
    IDC_SIZEWE = 32644,
    IDC_SIZENS = 32645,
    IDC_SIZEALL = 32646,
    IDC_NO = 32648,
    IDC_HAND = 32649,
    IDC_APPSTARTING = 32650,
    IDC_HELP = 32651,
};
Cursor LoadCursor(int id);
Icon LoadIcon(int id);
Cursor SetCursor(Cursor); // gives the former one
Cursor GetCursor();

unsigned GetTickCount();
// When somebody did what is being handled: a busy program hears of it late. The clock may be another one.
unsigned GetMessageTime();
int GetDoubleClickTime();
bool IsRepeatedPress(unsigned after, Point by); // so soon and so near that both are one click
void MessageBeep(unsigned kind = 0);
// The keyboard has left a text, and who types there may not know it: he has closed its window by mistake, or
// undo has led elsewhere. What he types on is not for the window that has it now, until he pauses or clicks.
void ForgetTyping();
