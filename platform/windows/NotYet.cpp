// Places for menus and controls until they arrive; their own functions take precedence.
#include "platform/windows/Clipboard.h"
#include "platform/windows/Dialogs.h"
#include "platform/windows/MenuBar.h"
#include "platform/windows/Menus.h"

// A weak definition gives way to an ordinary one of the same function at link time, without an
// error about duplicates. The parameter types must match exactly, or the two count as different
// functions and callers of this signature still end up here.
#define NOT_YET __attribute__((weak))

NOT_YET Rect MenuBarRect(Window) { return {}; }
NOT_YET std::optional<Rect> NextStepTo(Window, int) { return {}; }
NOT_YET void PaintMenuBar(DeviceContext&, Window, Rect) { }
NOT_YET void PressMenuBar(Window, Point) { }
NOT_YET bool OpenMenuByKey(Window, int) { return false; }
NOT_YET void OpenSystemMenu(Window) { }
NOT_YET Menu LoadMenu(int) { return {}; }
NOT_YET bool DestroyMenu(Menu) { return false; }
// False means not handled, so HandleMessage goes on to translate and dispatch the message.
NOT_YET bool IsDialogMessage(Window, Message const&) { return false; }
NOT_YET bool OpenClipboard(Window) { return false; }
NOT_YET bool EmptyClipboard() { return false; }
NOT_YET bool SetClipboardData(unsigned, std::string) { return false; }
NOT_YET std::optional<std::string> GetClipboardData(unsigned) { return {}; }
NOT_YET bool CloseClipboard() { return false; }
NOT_YET Menu CreatePopupMenu() { return {}; }
NOT_YET bool AppendMenu(Menu, unsigned, Parameter, std::string_view) { return false; }
NOT_YET bool InsertMenu(Menu, int, unsigned, Parameter, std::string_view) { return false; }
NOT_YET bool DeleteMenu(Menu, int, unsigned) { return false; }
NOT_YET int GetMenuItemCount(Menu) { return 0; }
NOT_YET std::optional<unsigned> GetMenuState(Menu, int, unsigned) { return {}; }
NOT_YET Menu GetMenu(Window) { return {}; }
NOT_YET bool SetMenu(Window, Menu) { return false; }
NOT_YET bool DrawMenuBar(Window) { return false; }
NOT_YET bool IsMenu(Menu) { return false; }
NOT_YET Menu GetSubMenu(Menu, int) { return {}; }
// -1 says that there is no such item; 0 would be read as a former state, namely enabled.
NOT_YET int EnableMenuItem(Menu, int, unsigned) { return -1; }
NOT_YET int CheckMenuItem(Menu, int, unsigned) { return -1; }
NOT_YET Window CreateDialogParam(int, Window, DLGPROC, Parameter) { return {}; }
// -1 reports that no dialog could be shown, as in the Windows API.
NOT_YET std::intptr_t DialogBoxParam(int, Window, DLGPROC, Parameter) { return -1; }
NOT_YET bool EndDialog(Window, std::intptr_t) { return false; }
// 0 is the number of no button, so it can't be mistaken for an answer.
NOT_YET int MessageBox(Window, std::string_view, std::string_view, unsigned, int) { return 0; }
