#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/controls/ButtonMarks.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"

#include <algorithm>

namespace {

enum class Look { push, check, radio, group, owner };

struct Kind {
    Look look;
    int autoStates = 0; // a click goes on to the next of these; 0: the parent sets the state itself
    unsigned dialogCode = DLGC_BUTTON;
};

constexpr Kind pushButton { Look::push, 0, DLGC_BUTTON | DLGC_UNDEFPUSHBUTTON };
constexpr Kind kinds[BS_TYPEMASK + 1] = {
    pushButton, // BS_PUSHBUTTON
    { Look::push, 0, DLGC_BUTTON | DLGC_DEFPUSHBUTTON },
    { Look::check }, // BS_CHECKBOX
    { Look::check, 2 },
    { Look::radio, 0, DLGC_BUTTON | DLGC_RADIOBUTTON }, // BS_RADIOBUTTON
    { Look::check }, // BS_3STATE
    { Look::check, 3 },
    { Look::group, 0, DLGC_STATIC }, // BS_GROUPBOX
    pushButton,
    { Look::radio, 1, DLGC_BUTTON | DLGC_RADIOBUTTON }, // BS_AUTORADIOBUTTON
    pushButton,
    { Look::owner }, // BS_OWNERDRAW
    pushButton,
    pushButton,
    pushButton,
    pushButton,
};

constexpr int textGap = 4; // between a mark and its text
constexpr int groupIndent = 8;
constexpr int pushEdge = 3, pushIndent = 2; // round the text of a push button, and besides at its sides

class Button final : public Control {
public:
    using Control::Control;

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;

    void OnMouseDown(Point, unsigned /*keys*/) override { Press(HeldBy::mouse); }
    void OnDoubleClick(Point, unsigned keys) override;
    void OnMouseMove(Point) override;
    void OnMouseUp(Point) override;
    void OnMouseLost() override { Release(false); }
    void OnKeyDown(int key) override;
    void OnFocusChanged(bool gained, Window other) override;

private:
    enum class HeldBy : std::uint8_t { nothing, mouse, key };

    Kind const& GetKind() const { return kinds[GetStyle() & BS_TYPEMASK]; }
    bool HasFocus() const { return GetFocus() == window; }

    void Press(HeldBy);
    void Release(bool click);
    void Click();
    void SetPushed(bool);
    void SetCheck(int);
    void UncheckGroup();
    void SetKind(Style, bool redraw);

    Size IdealSize() const;
    void PaintPush(DeviceContext&, Rect) const;
    void PaintMarked(DeviceContext&, Rect) const;
    void PaintGroup(DeviceContext&, Rect) const;
    Rect PaintText(DeviceContext&, Rect, unsigned alignment) const; // gives the place of the text

    HeldBy held = HeldBy::nothing;
    std::uint8_t check = BST_UNCHECKED;
    bool pushed = false;
};

LRESULT Button::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_KEYUP:
        if (wParam == VK_SPACE && held == HeldBy::key)
            Release(true);
        return 0;
    case WM_CANCELMODE:
        Release(false);
        return 0;
    case WM_SETTEXT: {
        LRESULT const result = Control::Handle(message, wParam, lParam);
        Redraw();
        return result;
    }
    case WM_NCHITTEST:
        if (GetKind().look == Look::group)
            return HTTRANSPARENT;
        break;
    case WM_GETDLGCODE:
        if (GetKind().look == Look::owner && !HasStyle(WS_TABSTOP))
            return DLGC_STATIC; // the keyboard does not reach it: a label
        return GetKind().dialogCode;
    case BM_GETCHECK:
        return check;
    case BM_SETCHECK:
        SetCheck(static_cast<int>(wParam));
        return 0;
    case BM_GETSTATE:
        return check | (pushed ? BST_PUSHED : 0) | (HasFocus() ? BST_FOCUS : 0);
    case BM_SETSTYLE:
        SetKind(static_cast<Style>(wParam), lParam != 0);
        return 0;
    case BM_CLICK:
        Click();
        return 0;
    case BCM_GETIDEALSIZE:
        *RecordAt<Size>(lParam) = IdealSize();
        return true;
    }
    return Control::Handle(message, wParam, lParam);
}

void Button::OnDoubleClick(Point at, unsigned keys)
{
    if (HasStyle(BS_NOTIFY) || GetKind().look == Look::owner || GetKind().look == Look::radio)
        NotifyParent(BN_DOUBLECLICKED);
    else if (GetKind().look != Look::check) // the first click has ticked it already
        OnMouseDown(at, keys);
}

void Button::OnMouseMove(Point at)
{
    if (held == HeldBy::mouse)
        SetPushed(GetClientRect(window).Contains(at));
}

void Button::OnMouseUp(Point at)
{
    if (held == HeldBy::mouse)
        Release(GetClientRect(window).Contains(at));
}

void Button::OnKeyDown(int key)
{
    if (key == VK_SPACE && held == HeldBy::nothing)
        Press(HeldBy::key);
}

void Button::Press(HeldBy by)
{
    if (by == HeldBy::mouse) {
        SetFocus(window);
        SetCapture(window);
    }
    held = by;
    SetPushed(true);
}

void Button::Release(bool click)
{
    if (held == HeldBy::nothing)
        return;
    bool const mouse = std::exchange(held, HeldBy::nothing) == HeldBy::mouse;
    SetPushed(false);
    if (mouse && GetCapture() == window)
        ReleaseCapture();
    if (click)
        Click();
}

void Button::Click()
{
    if (int const states = GetKind().autoStates; states == 1) {
        UncheckGroup();
        SetCheck(BST_CHECKED);
    } else if (states > 1) {
        SetCheck((check + 1) % states);
    }
    NotifyParent(BN_CLICKED);
}

void Button::SetPushed(bool wanted)
{
    if (std::exchange(pushed, wanted) != wanted)
        Redraw();
}

void Button::SetCheck(int wanted)
{
    if (GetKind().look == Look::radio) { // Tab reaches the one that is chosen
        Style const reached = wanted == BST_CHECKED ? GetStyle() | WS_TABSTOP : GetStyle() & ~WS_TABSTOP;
        if (reached != GetStyle())
            SetWindowLong(window, GWL_STYLE, reached);
    }
    if (std::exchange(check, static_cast<std::uint8_t>(wanted)) != wanted)
        Redraw();
}

void Button::UncheckGroup()
{
    for (Window const each : KeyboardGroupOf(window))
        if (each != window && (SendMessage(each, WM_GETDLGCODE) & DLGC_RADIOBUTTON))
            SendMessage(each, BM_SETCHECK, BST_UNCHECKED);
}

void Button::SetKind(Style kind, bool redraw)
{
    SetWindowLong(window, GWL_STYLE, (GetStyle() & ~Style { BS_TYPEMASK }) | (kind & BS_TYPEMASK));
    if (redraw)
        Redraw();
}

void Button::OnFocusChanged(bool gained, Window)
{
    if (!gained)
        Release(false);
    Redraw();
    if (HasStyle(BS_NOTIFY))
        NotifyParent(gained ? BN_SETFOCUS : BN_KILLFOCUS);
}

Size Button::IdealSize() const
{
    WindowContext context(window);
    SelectObject(context, font);
    Rect text;
    DrawText(context, GetWindowText(window), text, DT_CALCRECT);
    auto const [width, height] = text.GetSize();
    switch (GetKind().look) {
    case Look::push: {
        int const edge = pushEdge + ((GetStyle() & BS_TYPEMASK) == BS_DEFPUSHBUTTON ? 1 : 0);
        return { width + 2 * (edge + pushIndent), height + 2 * edge };
    }
    case Look::check:
    case Look::radio:
        return { checkMarkSize.width + textGap + width, std::max(height, checkMarkSize.height) };
    case Look::group:
        return { width + 2 * groupIndent, 2 * height };
    default:
        return { width, height };
    }
}

void Button::Paint(DeviceContext& context)
{
    auto const area = GetClientRect(window);
    auto const look = GetKind().look;
    SelectObject(context, font);
    SetBkMode(context, TRANSPARENT);
    if (look == Look::owner) {
        AskForColours(context, WM_CTLCOLORBTN);
        AskParentToPaint(
            context, { .controlType = ODT_BUTTON, .rect = area, .selected = pushed, .focused = HasFocus() });
    } else if (look == Look::group)
        PaintGroup(context, area);
    else if (look == Look::push || HasStyle(BS_PUSHLIKE))
        PaintPush(context, area);
    else
        PaintMarked(context, area);
}

void Button::PaintPush(DeviceContext& context, Rect area) const
{
    auto const face = area.Inflated(-pushEdge, -pushEdge);
    bool const isDefault = (GetStyle() & BS_TYPEMASK) == BS_DEFPUSHBUTTON;
    bool const down = pushed || check == BST_CHECKED;
    AskForColours(context, WM_CTLCOLORBTN);
    SetTextColor(context, GetSysColor(COLOR_BTNTEXT)); // a face of its own, whatever colours the parent has
    FillRect(context, area, GetSysColorBrush(COLOR_BTNFACE));
    if (isDefault) {
        FrameRect(context, area, GetSysColorBrush(COLOR_WINDOWFRAME));
        area = area.Inflated(-1, -1);
    }
    if (down && isDefault)
        FrameRect(context, area, GetSysColorBrush(COLOR_BTNSHADOW));
    else
        DrawEdge(context, area, down ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT);
    auto const inside = area.Inflated(-pushEdge, -pushEdge);
    Point const moved = down ? Point { 1, 1 } : Point {};
    if (HasStyle(BS_BITMAP))
        AskParentToPaint(context,
            { .controlType = ODT_BUTTON,
                .rect = face.Offset(moved),
                .selected = down,
                .focused = HasFocus() });
    PaintText(
        context, face.Inflated(-pushIndent, 0).Offset(moved), DT_CENTER); // also with the frame of a default
    if (HasFocus())
        DrawFocusRect(context, inside);
}

void Button::PaintMarked(DeviceContext& context, Rect area) const
{
    FillRect(context, area, AskForColours(context, WM_CTLCOLORSTATIC));
    int const markWidth = checkMarkSize.width;
    bool const textLeft = HasStyle(BS_LEFTTEXT);
    Point const mark { textLeft ? area.right - markWidth : area.left,
        area.top + (area.Height() - checkMarkSize.height) / 2 };
    ButtonMark const look { check, IsWindowEnabled(window), pushed };
    if (GetKind().look == Look::check)
        DrawCheckMark(context, mark, look);
    else
        DrawRadioMark(context, mark, look);

    (textLeft ? area.right : area.left) += (textLeft ? -1 : 1) * (markWidth + textGap);
    auto const text = PaintText(context, area, DT_LEFT);
    if (HasFocus() && !text.IsEmpty())
        DrawFocusRect(context, text.Inflated(1, 1).Intersected(GetClientRect(window)));
}

void Button::PaintGroup(DeviceContext& context, Rect area) const
{
    Brush const background = AskForColours(context, WM_CTLCOLORSTATIC);
    if (!(GetWindowLong(window, GWL_EXSTYLE) & LRESULT { WS_EX_TRANSPARENT }))
        FillRect(context, area, background);
    auto const text = GetWindowText(window);
    int const height = GetTextMetrics(font).height;
    Rect title { area.left + groupIndent, area.top, area.right - groupIndent, area.top + height };
    if (!text.empty()) {
        int const right = title.right;
        DrawText(context, text, title, DT_SINGLELINE | DT_CALCRECT);
        if ((GetStyle() & BS_CENTER) == BS_RIGHT)
            title = title.Offset({ right - title.right, 0 });
        title = title.Inflated(2, 0);
        FillRect(context, title, background);
        PaintText(context, title.Inflated(-2, 0), DT_LEFT);
        ExcludeClipRect(context, title);
    }
    area.top += height / 2;
    if (HasStyle(BS_FLAT))
        FrameRect(context, area, GetSysColorBrush(COLOR_WINDOWFRAME));
    else
        DrawEdge(context, area, HasStyle(BS_PUSHLIKE) ? EDGE_BUMP : EDGE_ETCHED, BF_RECT);
}

Rect Button::PaintText(DeviceContext& context, Rect area, unsigned alignment) const
{
    auto const text = GetWindowText(window);
    if (text.empty())
        return {};
    auto const style = GetStyle();
    if (Style const across = style & BS_CENTER)
        alignment = across == BS_CENTER ? DT_CENTER : across == BS_RIGHT ? DT_RIGHT : DT_LEFT;
    unsigned const format = style & BS_MULTILINE ? unsigned { DT_WORDBREAK } : 0;

    Rect place { area.left, area.top, area.right, area.top };
    DrawText(context, text, place, format | DT_CALCRECT);
    int const acrossRoom = area.Width() - place.Width(), downRoom = area.Height() - place.Height();
    Style const down = style & BS_VCENTER;
    int const inMiddle = style & BS_BITMAP && !down ? downRoom / 4 : downRoom / 2; // or above it on a picture
    place = place.Offset({ alignment == DT_CENTER ? acrossRoom / 2
            : alignment == DT_RIGHT               ? acrossRoom
                                                  : 0,
        down == BS_TOP          ? 0
            : down == BS_BOTTOM ? downRoom
                                : inMiddle });

    SavedContext const saved(context);
    IntersectClipRect(context, area);
    if (!IsWindowEnabled(window)) {
        SetTextColor(context, GetSysColor(COLOR_BTNHIGHLIGHT));
        auto shadow = place.Offset({ 1, 1 });
        DrawText(context, text, shadow, format | alignment);
        SetTextColor(context, GetSysColor(COLOR_GRAYTEXT));
    }
    DrawText(context, text, place, format | alignment);
    return place.Intersected(area);
}

ControlClass const buttonClass { "Button", Control::Procedure<Button>, CS_DBLCLKS, IDC_ARROW };

}
