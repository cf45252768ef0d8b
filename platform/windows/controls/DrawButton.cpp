/*
 * Draws a button with a picture above its text and tells the parent about clicks, arrow keys and
 * focus. Whether it looks pressed is up to the parent, which sends DBM_SETPRESSED; a click only
 * notifies and leaves that state alone.
 */
#include "platform/windows/DrawButton.h"

#include "platform/drawing/DrawText.h"
#include "platform/drawing/PictureStates.h"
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
    void OnMouseDown(Point, unsigned keys) override;
    void OnDoubleClick(Point, unsigned /*keys*/) override { NotifyParent(DBN_DOUBLECLICKED); }
    void OnKeyDown(int key) override;
    void OnFocusChanged(bool gained, Window other) override;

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

// 0 means that the key has no notification, and OnKeyDown then tells nothing, so none of the codes
// may be 0.
int NotificationOf(int key)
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
    case DBM_SETPRESSED: // Tab reaches the one that is pressed
        SetWindowLong(window, GWL_STYLE, wParam ? GetStyle() | WS_TABSTOP : GetStyle() & ~WS_TABSTOP);
        return Change(isPressed, wParam != 0);
    case DBM_ISPRESSED:
        return isPressed;
    case DBM_SETICON:
        return Change(icon, Icon(wParam));
    // Without DLGC_WANTARROWS a dialog would use the arrow keys to move between its controls, and
    // OnKeyDown would not get them.
    case WM_GETDLGCODE:
        return DLGC_BUTTON | DLGC_WANTARROWS;
    }
    return Control::Handle(message, wParam, lParam);
}

void DrawButton::OnMouseDown(Point, unsigned)
{
    // The focus moves first, so the parent hears DBN_FOCUS before DBN_CLICKED, unless the button
    // had the focus already.
    SetFocus(window);
    NotifyParent(DBN_CLICKED);
}

void DrawButton::OnKeyDown(int key)
{
    if (int const notification = NotificationOf(key))
        NotifyParent(notification);
}

void DrawButton::OnFocusChanged(bool gained, Window)
{
    Redraw();
    if (gained)
        NotifyParent(DBN_FOCUS);
}

void DrawButton::Paint(DeviceContext& context)
{
    constexpr int margin = 4;
    Rect place = DrawEdge(
        context, GetClientRect(window), isPressed ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT | BF_SOFT | BF_MIDDLE);
    if (GetFocus() == window)
        DrawFocusRect(context, place.Inflated(-1, -1));
    // Shifted only after the focus rectangle is drawn: picture and text move by a pixel, the
    // rectangle stays.
    if (isPressed)
        place = place.Offset({ 1, 1 });
    auto const picture = PictureOf(icon);
    Size const size = picture.GetSize();
    bool const isEnabled = IsWindowEnabled(window);
    // With the centre at 40 and a picture 32 wide, it begins at 24. If it is 32 high and the place
    // begins at 2, it lies at 6 and the text starts at 42, a margin below it.
    DrawPictureAt(context, { place.Centre().x - size.width / 2, place.top + margin }, picture,
        isEnabled ? PictureState::normal : PictureState::disabled);
    SelectObject(context, font);
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, GetSysColor(isEnabled ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
    Rect text { place.left, place.top + size.height + 2 * margin, place.right, place.bottom };
    DrawText(context, GetWindowText(window), text, DT_CENTER | DT_WORDBREAK);
}

ControlClass const drawButton { drawButtonClass, Control::Procedure<DrawButton>, CS_DBLCLKS, IDC_ARROW };

}
