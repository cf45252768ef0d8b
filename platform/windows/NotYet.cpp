// Places for menus and controls until they arrive; their own functions take precedence.
#include "platform/windows/Controls.h"
#include "platform/windows/Dialogs.h"
#include "platform/windows/MenuBar.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/ScrollBars.h"

#define NOT_YET __attribute__((weak))

NOT_YET bool HideCaret(Window) { return false; }
NOT_YET bool ShowCaret(Window) { return false; }
NOT_YET std::vector<WindowClass> ControlClasses() { return {}; }
NOT_YET Rect ScrollBarRect(Window, int) { return {}; }
NOT_YET void DrawScrollBar(DeviceContext&, Window, int, Rect) { }
NOT_YET void PressScrollBar(Window, int, Point) { }
NOT_YET void ForgetScrollBars(Window) { }
NOT_YET Rect MenuBarRect(Window) { return {}; }
NOT_YET std::optional<Rect> NextStepTo(Window, int) { return {}; }
NOT_YET void PaintMenuBar(DeviceContext&, Window, Rect) { }
NOT_YET void PressMenuBar(Window, Point) { }
NOT_YET bool OpenMenuByKey(Window, int) { return false; }
NOT_YET void OpenSystemMenu(Window) { }
NOT_YET Menu LoadMenu(int) { return {}; }
NOT_YET bool DestroyMenu(Menu) { return false; }
NOT_YET bool IsDialogMessage(Window, Message const&) { return false; }
