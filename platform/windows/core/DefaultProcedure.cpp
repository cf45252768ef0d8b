/*
 * Gives the usual answer to messages that a window leaves to it. DefWindowProc sees to text,
 * closing, painting, cursor and colours itself, and passes what is left to HandleFrame. Keys for
 * the menu or for closing become a WM_SYSCOMMAND to the top-level window, so its own procedure
 * sees the command before SystemCommand carries it out. A window without a record gets 0 for every
 * message.
 */
#include "platform/windows/Input.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/core/FramePulling.h"
#include "platform/windows/core/Frames.h"
#include "platform/windows/core/InputQueue.h"
#include "platform/windows/core/Repainting.h"
#include "platform/windows/menus/MenuBar.h"

namespace {

// Controls leave the cursor, the press that activates and the wheel to their parent first.
LRESULT AskParent(WindowRecord const& window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // A parent that leaves the message to DefWindowProc asks its own parent in turn, up to the
    // top-level window. 0 means that nobody answered.
    bool const hasParent = window.parent && !window.IsTopLevel();
    return hasParent ? SendMessage(window.parent->handle, message, wParam, lParam) : 0;
}

LRESULT SetText(WindowRecord& window, char const* text)
{
    // Null counts as an empty text.
    window.text = text ? text : "";
    if (window.Has(WS_CAPTION))
        RepaintFrame(window);
    return true;
}

LRESULT EraseBackground(WindowRecord const& window, DeviceContext& context)
{
    Brush const background = window.windowClass->background;
    if (background)
        FillRect(context, RectAt({}, window.ClientSize()), background);
    // Without a brush the answer is 0, from which BeginPaint tells the painter that the background
    // is still to be erased.
    return static_cast<bool>(background);
}

LRESULT PaintNothing(Window window)
{
    // The pair is needed though nothing is drawn between: BeginPaint takes the stale area and has
    // the background erased if that is due, and EndPaint closes the context.
    PaintStruct paint;
    BeginPaint(window, paint);
    EndPaint(window, paint);
    return 0;
}

LRESULT ControlColours(unsigned message, DeviceContext& context)
{
    bool const field = message == WM_CTLCOLOREDIT || message == WM_CTLCOLORLISTBOX;
    int const back = field ? COLOR_WINDOW : message == WM_CTLCOLORSCROLLBAR ? COLOR_SCROLLBAR : COLOR_BTNFACE;
    SetTextColor(context, GetSysColor(COLOR_WINDOWTEXT));
    SetBkColor(context, GetSysColor(back));
    // The brush travels as the answer. It has the colour set behind the text, so that the two
    // blend.
    return Parameter(GetSysColorBrush(back)).value;
}

LRESULT ChooseCursor(WindowRecord const& window, WPARAM hitWindow, LPARAM lParam)
{
    if (AskParent(window, WM_SETCURSOR, hitWindow, lParam))
        return true;
    // A message that came up from a child carries the child's handle. The parent then answers 0
    // and the child sets its own cursor.
    if (Window { hitWindow } != window.handle)
        return false;
    // Hit codes can be negative: without the cast, HTERROR, which is -2, would come out as 65534.
    int const where = static_cast<std::int16_t>(LOWORD(lParam));
    Cursor const own = window.windowClass->cursor;
    if (where != HTCLIENT)
        SetCursor(FrameCursor(where));
    else if (own)
        SetCursor(own);
    return false;
}

LRESULT ActivateByMouse(WindowRecord const& window, WPARAM wParam, LPARAM lParam)
{
    LRESULT const answer = AskParent(window, WM_MOUSEACTIVATE, wParam, lParam);
    // 0 is no answer here, since the MA_ values begin at 1.
    return answer ? answer : LRESULT { MA_ACTIVATE };
}

LRESULT SystemCommand(WindowRecord const& window, int command, LPARAM lParam)
{
    Window const handle = window.handle;
    // The low four bits only tell how a command came about: 0xF012 becomes 0xF010, which is
    // SC_MOVE. PullFrame gets the command with these bits still in it.
    switch (command & 0xFFF0) {
    case SC_CLOSE:
        SendMessage(handle, WM_CLOSE);
        break;
    case SC_MINIMIZE:
        ShowWindow(handle, SW_MINIMIZE);
        break;
    case SC_MAXIMIZE:
        ShowWindow(handle, SW_MAXIMIZE);
        break;
    case SC_RESTORE:
        ShowWindow(handle, SW_RESTORE);
        break;
    case SC_MOVE:
    case SC_SIZE:
        PullFrame(handle, command);
        break;
    case SC_KEYMENU:
        // The low word holds the character typed, the high word the Latin letter that
        // SystemCharacter got for the key, or 0 if there is none. The second is tried only when
        // the first opens nothing, and the beep comes when both fail.
        if (int const latin = HIWORD(lParam);
            !OpenMenuByKey(handle, LOWORD(lParam)) && !(latin && OpenMenuByKey(handle, latin)))
            MessageBeep();
        break;
    }
    return 0;
}

// F10 opens the menu bar when it is released. The press may have closed a menu: then it does not come here.
// Alt alone opens none: desktops use it with keys of their own, of which this window never hears.
LRESULT SystemKey(WindowRecord& window, unsigned message, int key)
{
    // One flag for all windows, so it still holds when the release reaches another window than the
    // press did.
    static bool isPressed = false;
    Window const top = TopLevelOf(window).handle;
    if (message == WM_SYSKEYDOWN) {
        if (key == VK_F10 && IsDown(VK_SHIFT)) // on keyboards that have no such key
            return SendMessage(window.handle, WM_KEYDOWN, VK_APPS);
        // Another system key pressed before the release, Alt+F4 for instance, clears the flag
        // again, and the menu stays closed.
        isPressed = key == VK_F10 && !IsDown(VK_CONTROL) && !IsDown(VK_MENU);
        if (key == VK_F4 && IsDown(VK_MENU))
            SendMessage(top, WM_SYSCOMMAND, SC_CLOSE);
    } else if (key == VK_F10 && std::exchange(isPressed, false)) {
        SendMessage(top, WM_SYSCOMMAND, SC_KEYMENU);
    }
    return 0;
}

LRESULT SystemCharacter(WindowRecord& window, int character, int latin)
{
    // Codes below the space, such as those of Return and Escape, name no menu.
    if (character >= ' ')
        SendMessage(TopLevelOf(window).handle, WM_SYSCOMMAND, SC_KEYMENU, MAKELONG(character, latin));
    return 0;
}

// Border, caption and menu bar, and the keys that work them.
LRESULT HandleFrame(WindowRecord& window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SETICON:
        window.icon = Icon { lParam };
        RepaintFrame(window);
        return 0;
    case WM_NCPAINT:
        DrawFrame(window);
        return 0;
    case WM_NCACTIVATE:
        // Kept in the record, so that later drawings of the frame show the same state without
        // another message.
        window.activeFrame = wParam;
        RepaintFrame(window);
        return true;
    case WM_NCHITTEST:
        return HitFrame(window, PointOf(lParam));
    case WM_NCLBUTTONDOWN:
        PressFrame(window.handle, static_cast<int>(wParam), PointOf(lParam));
        return 0;
    case WM_NCLBUTTONDBLCLK:
        DoubleClickFrame(window.handle, static_cast<int>(wParam), PointOf(lParam));
        return 0;
    case WM_SYSCOMMAND:
        return SystemCommand(window, static_cast<int>(wParam), lParam);
    case WM_SYSKEYDOWN:
    case WM_SYSKEYUP:
        return SystemKey(window, message, static_cast<int>(wParam));
    case WM_SYSCHAR:
        return SystemCharacter(window, static_cast<int>(wParam), LatinLetterOf(lParam));
    }
    return 0;
}

}

LRESULT DefWindowProc(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    WindowRecord* const record = RecordOf(window);
    if (!record)
        return 0;
    switch (message) {
    case WM_NCCREATE:
    case WM_QUERYENDSESSION:
        // 0 would refuse: the window would not be created, or the session not end.
        return true;
    case WM_CLOSE:
        // A window that wants to ask before it goes must handle WM_CLOSE itself and not pass it
        // on.
        DestroyWindow(window);
        return 0;
    case WM_SETTEXT:
        return SetText(*record, RecordAt<char const>(lParam));
    case WM_GETTEXT:
        return CopyText(record->text, wParam, lParam);
    case WM_GETTEXTLENGTH:
        return static_cast<LRESULT>(record->text.size());
    case WM_ACTIVATE:
        // A minimised window is left out here. Activate gives it the focus afterwards, if nothing
        // within has it.
        if (LOWORD(wParam) != WA_INACTIVE && !record->Has(WS_MINIMIZE))
            SetFocus(window);
        return 0;
    case WM_CANCELMODE:
        // Only the window that holds the capture may end it; that of another one stays.
        if (GetCapture() == window)
            ReleaseCapture();
        return 0;
    case WM_SETREDRAW:
        SetRedraw(*record, wParam);
        return 0;
    case WM_PAINT:
        return PaintNothing(window);
    case WM_ERASEBKGND:
        return EraseBackground(*record, *RecordAt<DeviceContext>(wParam));
    case WM_SETCURSOR:
        return ChooseCursor(*record, wParam, lParam);
    case WM_MOUSEACTIVATE:
        return ActivateByMouse(*record, wParam, lParam);
    case WM_MOUSEWHEEL:
        return AskParent(*record, message, wParam, lParam);
    case WM_CTLCOLORMSGBOX:
    case WM_CTLCOLOREDIT:
    case WM_CTLCOLORLISTBOX:
    case WM_CTLCOLORBTN:
    case WM_CTLCOLORDLG:
    case WM_CTLCOLORSCROLLBAR:
    case WM_CTLCOLORSTATIC:
        return ControlColours(message, *RecordAt<DeviceContext>(wParam));
    case WM_VKEYTOITEM:
    case WM_CHARTOITEM:
        // Tells the list box to treat the key in its own way, where 0 or more would name a row.
        return -1;
    }
    return HandleFrame(*record, message, wParam, lParam);
}
