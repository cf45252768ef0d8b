#include "platform/windows/DrawButton.h"

#include "platform/drawing/DrawText.h"
#include "platform/windows/Resources.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"

namespace {

class DrawButton final : public Control {
public:
    using Control::Control;

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;

private:
    LRESULT Change(auto& value, auto const& wanted)
    {
        value = wanted;
        Redraw();
        return 0;
    }

    bool isPressed = false;
    Icon icon;
};

int NotificationOf(WPARAM key)
{
    switch (key) {
    case VK_SPACE:
        return DBN_CLICKED;
    case VK_DOWN:
        return DBN_NEXT;
    case VK_LEFT:
        return DBN_LEFT;
    case VK_RIGHT:
        return DBN_RIGHT;
    case VK_UP:
        return DBN_UP;
    default:
        return 0;
    }
}

LRESULT DrawButton::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case DBM_SETPRESSED:
        return Change(isPressed, wParam != 0);
    case DBM_ISPRESSED:
        return isPressed;
    case DBM_SETICON:
        return Change(icon, Icon(wParam));
    case WM_LBUTTONDOWN:
        SetFocus(window);
        return NotifyParent(DBN_CLICKED);
    case WM_LBUTTONDBLCLK:
        return NotifyParent(DBN_DOUBLECLICKED);
    case WM_KEYDOWN:
        if (int const notification = NotificationOf(wParam))
            return NotifyParent(notification);
        return 0;
    case WM_SETFOCUS:
        Redraw();
        return NotifyParent(DBN_FOCUS);
    case WM_KILLFOCUS:
    case WM_ENABLE:
        Redraw();
        return 0;
    case WM_GETDLGCODE:
        return DLGC_BUTTON | DLGC_WANTARROWS;
    }
    return Control::Handle(message, wParam, lParam);
}

void DrawButton::Paint(DeviceContext& context)
{
    constexpr int margin = 4;
    Rect place = DrawEdge(
        context, GetClientRect(window), isPressed ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT | BF_SOFT | BF_MIDDLE);
    if (GetFocus() == window)
        DrawFocusRect(context, place.Inflated(-1, -1));
    if (isPressed)
        place = place.Offset({ 1, 1 });
    auto const picture = PictureOf(icon);
    Size const size = picture.GetSize();
    Rect const all = RectAt({}, size);
    if (!all.IsEmpty())
        DrawPicture(
            context, all.Offset({ place.Centre().x - size.width / 2, place.top + margin }), picture, all);
    SelectObject(context, font);
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, GetSysColor(IsWindowEnabled(window) ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
    Rect text { place.left, place.top + size.height + 2 * margin, place.right, place.bottom };
    DrawText(context, GetWindowText(window), text, DT_CENTER | DT_WORDBREAK);
}

ControlClass const drawButton { "kvdrawbt90", Control::Procedure<DrawButton>, CS_DBLCLKS, IDC_ARROW };

}
