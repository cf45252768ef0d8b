/*
 * Gives a scroll bar that is its own window its painting, mouse and keys by calling the shared
 * scroll bar functions with SB_CTL. A press is handed to PressScrollBar, which sends the scroll
 * messages from then on, while a key is turned into a code and sent to the parent from here.
 */
#include "platform/windows/Input.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/ScrollBars.h"

namespace {

// A scroll bar as a window of its own: its parent hears of it by WM_HSCROLL and WM_VSCROLL.
class ScrollBar final : public Control {
public:
    using Control::Control;

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext& context) override
    {
        DrawScrollBar(context, window, SB_CTL, GetClientRect(window));
    }

    void OnMouseDown(Point, unsigned keys) override;
    void OnKeyDown(int key) override;

private:
    void Tell(int code) const;
};

LRESULT ScrollBar::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS;
    case WM_NCDESTROY:
        // The shared functions keep this bar's state by window, so the entry has to go when the
        // window does.
        ForgetScrollBars(window);
        break;
    }
    return Control::Handle(message, wParam, lParam);
}

void ScrollBar::OnMouseDown(Point client, unsigned)
{
    if (HasStyle(WS_TABSTOP))
        SetFocus(window);
    PressScrollBar(window, SB_CTL, ClientToScreen(window, client));
}

void ScrollBar::OnKeyDown(int key)
{
    if (auto const code = ScrollCodeOf(key)) {
        Tell(*code);
        // A key ends its scrolling the way a released button does.
        Tell(SB_ENDSCROLL);
    }
}

void ScrollBar::Tell(int code) const
{
    SendMessage(GetParent(window), HasStyle(SBS_VERT) ? WM_VSCROLL : WM_HSCROLL, code, window);
}

ControlClass const scrollBarClass { "ScrollBar", Control::Procedure<ScrollBar>, CS_DBLCLKS, IDC_ARROW };

}
