/*
 * Passes what child controls send to the container on to Listener, with the parameters unchanged,
 * and leaves the rest to Control. The window class at the end also has its parent paint it and
 * sends its own scrolling there.
 */
#include "platform/windows/controls/ContainerControl.h"

#include "platform/windows/controls/ControlClasses.h"

LRESULT ContainerControl::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    bool const isAboutChild = message == WM_DRAWITEM || message == WM_NOTIFY || message == WM_COMMAND
        || message == WM_HSCROLL || message == WM_VSCROLL
        || (message >= WM_CTLCOLORMSGBOX && message <= WM_CTLCOLORSTATIC);
    bool const leavesChild = message == WM_NEXTDLGCTL; // which the dialog answers
    // For commands and scrolling, lParam is the control; 0 means a menu or the window's own bar,
    // and the message stays here.
    return leavesChild || (isAboutChild && lParam) ? SendMessage(Listener(), message, wParam, lParam)
                                                   : Control::Handle(message, wParam, lParam);
}

namespace {

// Its face is drawn by its parent.
class UserObjectWindow final : public ContainerControl {
public:
    using ContainerControl::ContainerControl;

protected:
    void Paint(DeviceContext& context) override
    {
        AskParentToPaint(context, { .controlType = ODT_STATIC, .rect = GetClientRect(window) });
    }
    void OnScrollBar(int bar, int code) override
    {
        SendMessage(Listener(), bar == SB_VERT ? WM_VSCROLL : WM_HSCROLL, code, window);
    }
};

ControlClass const userObjectClass { "kvudo390", Control::Procedure<UserObjectWindow>, CS_DBLCLKS,
    IDC_ARROW };

}
