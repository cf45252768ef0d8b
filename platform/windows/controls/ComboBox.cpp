#include <algorithm>
#include <span>
#include <string>

#include "platform/drawing/Glyphs.h"
#include "platform/drawing/ImageList.h"
#include "platform/windows/InputGrab.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/ScrollBars.h"

namespace {

constexpr int border = 2;
constexpr int fieldEdges = 2 * border + 2; // above and below the text
constexpr int editId = 1001;
constexpr int highestImage = 48; // that the field grows for
constexpr int imageGap = 4;
constexpr int usualRows = 8; // of a list that was given no height

constexpr Style frameStyles = WS_BORDER | WS_VSCROLL | WS_HSCROLL;
constexpr Style frameExStyles = WS_EX_CLIENTEDGE | WS_EX_STATICEDGE | WS_EX_DLGMODALFRAME;

struct StyleBits {
    Style combo, inner;
};
constexpr StyleBits listStyles[] = {
    { CBS_OWNERDRAWFIXED, LBS_OWNERDRAWFIXED },
    { CBS_OWNERDRAWVARIABLE, LBS_OWNERDRAWVARIABLE },
    { CBS_SORT, LBS_SORT },
    { CBS_HASSTRINGS, LBS_HASSTRINGS },
    { CBS_DISABLENOSCROLL, LBS_DISABLENOSCROLL },
    { WS_VSCROLL, WS_VSCROLL },
    { WS_HSCROLL, WS_HSCROLL },
};
constexpr StyleBits editStyles[] = {
    { CBS_UPPERCASE, ES_UPPERCASE },
    { CBS_LOWERCASE, ES_LOWERCASE },
    { WS_DISABLED, WS_DISABLED },
};

Style Translated(Style style, std::span<StyleBits const> table)
{
    Style inner = 0;
    for (auto const& row : table)
        if (style & row.combo)
            inner |= row.inner;
    return inner;
}

struct MessagePair {
    unsigned combo, list;
};
constexpr MessagePair listMessages[] = {
    { CB_ADDSTRING, LB_ADDSTRING },
    { CB_INSERTSTRING, LB_INSERTSTRING },
    { CB_DELETESTRING, LB_DELETESTRING },
    { CB_GETCOUNT, LB_GETCOUNT },
    { CB_GETCURSEL, LB_GETCURSEL },
    { CB_GETLBTEXT, LB_GETTEXT },
    { CB_GETLBTEXTLEN, LB_GETTEXTLEN },
    { CB_FINDSTRING, LB_FINDSTRING },
    { CB_FINDSTRINGEXACT, LB_FINDSTRINGEXACT },
    { CB_GETITEMDATA, LB_GETITEMDATA },
    { CB_SETITEMDATA, LB_SETITEMDATA },
    { CB_GETITEMIMAGE, LB_GETITEMIMAGE },
};

// A field with a list that drops down, or stands below it always. The list is a window of its own, and so is
// the field when text can be typed in it.
class ComboBox final
    : public Control
    , private InputGrab {
public:
    ComboBox(Window, CreateStruct const&);

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void FontChanged() override;

private:
    bool IsSimple() const { return (GetStyle() & CBS_DROPDOWNLIST) == CBS_SIMPLE; }
    bool HasFocus() const { return GetFocus() == window || (edit && GetFocus() == edit); }

    void CreateInner(Style);
    void RemoveFrame();
    static LRESULT InnerProcedure(Window, unsigned message, WPARAM, LPARAM);
    LRESULT HandleInner(Window, unsigned message, WPARAM, LPARAM);
    LRESULT HandleItems(unsigned message, WPARAM, LPARAM);
    LRESULT HandleField(unsigned message, WPARAM, LPARAM);
    void OnInnerCommand(Window from, int code);
    template<class Record>
    LRESULT PassOn(unsigned message, LPARAM);

    // Choice
    int Selected() const { return static_cast<int>(SendMessage(list, LB_GETCURSEL)); }
    void Select(int item);
    void ShowSelectedText();
    void ShowText(std::string const&);
    void TellSelection();
    void SelectTypedText() const;
    void Chosen();
    bool OnKey(int key, bool alt);

    // The open list
    void Open();
    enum class Outcome { accept, cancel };
    void Close(Outcome);
    Rect DroppedRect() const;
    void OnMouse(unsigned message, Point screen) override;
    void OnWheel(int notches) override;
    bool OnKey(Message const&) override;
    bool IsLeftBy(Point screen) const override
    {
        return !GetWindowRect(window).Contains(screen) && !GetWindowRect(list).Contains(screen);
    }
    void OnLost() override;

    // Place on the screen
    int ClosedHeight() const { return fieldHeight + fieldEdges; }
    Rect Field() const { return { 0, 0, GetClientRect(window).right, ClosedHeight() }; }
    Rect ButtonRect() const;
    Rect TextRect() const;
    int ImageWidth() const { return images ? GetImageSize(images).width + imageGap : 0; }
    void Arrange();
    void PaintSelected(DeviceContext&) const;
    void PaintImage(DeviceContext&, int item) const;

    Window edit, list;
    ImageList images;
    WNDPROC editProcedure = nullptr, listProcedure = nullptr;
    int fieldHeight = 0;
    int droppedHeight = 0; // of field and list, as the last one who sized the window wanted it
    int toldItem = -1; // the selection that the parent knows of, while the list is open
    int selectedBefore = -1; // when the list was opened
    std::string textBefore; // then, or typed since
    bool isOpen = false;
    bool isScrolling = false; // the list's scroll bar has the mouse
    bool isFilling = false; // the edit gets its text from the list
};

ComboBox::ComboBox(Window owner, CreateStruct const&)
    : Control(owner)
{
}

LRESULT ComboBox::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        CreateInner(GetStyle());
        RemoveFrame();
        FontChanged();
        ShowText(RecordAt<CreateStruct>(lParam)->name);
        return 0;
    case WM_NCDESTROY:
        Close(Outcome::cancel);
        if (IsWindow(list))
            DestroyWindow(list);
        break;
    case WM_STYLECHANGING: // the field draws its own edge, and the list has the scroll bars
        RecordAt<StyleStruct>(lParam)->newStyle
            &= ~(wParam == static_cast<WPARAM>(GWL_STYLE) ? frameStyles : frameExStyles);
        return 0;
    case WM_SIZE:
        if (int const height = GetWindowRect(window).Height(); height > ClosedHeight())
            droppedHeight = height;
        Arrange();
        return 0;
    case WM_ENABLE:
        if (edit)
            EnableWindow(edit, wParam != 0);
        break;
    case WM_SETFOCUS:
        if (edit) {
            SetFocus(edit);
            SendMessage(edit, EM_SETSEL, 0, -1);
            return 0;
        }
        Redraw();
        NotifyParent(CBN_SETFOCUS);
        return 0;
    case WM_KILLFOCUS:
        if (edit)
            return 0;
        Close(Outcome::cancel);
        Redraw();
        NotifyParent(CBN_KILLFOCUS);
        return 0;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        if (!HasFocus())
            SetFocus(window);
        if (!IsSimple())
            Open();
        return 0;
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
        if (OnKey(static_cast<int>(wParam), message == WM_SYSKEYDOWN))
            return 0;
        break;
    case WM_CHAR:
        return SendMessage(list, WM_CHAR, wParam, lParam);
    case WM_MOUSEWHEEL:
        if (!HasFocus())
            break;
        OnKey(WheelLines(wParam) > 0 ? VK_UP : VK_DOWN, false);
        return 0;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_COMMAND:
        OnInnerCommand(Window(lParam), HIWORD(wParam));
        return 0;
    case WM_CTLCOLOREDIT:
    case WM_CTLCOLORLISTBOX:
    case WM_CTLCOLORSTATIC:
        return SendMessage(GetParent(window), message, wParam, window); // it knows no windows in here
    case WM_DRAWITEM:
        return PassOn<DrawItemStruct>(message, lParam);
    case WM_MEASUREITEM:
        return PassOn<MeasureItemStruct>(message, lParam);
    case WM_DELETEITEM:
        return PassOn<DeleteItemStruct>(message, lParam);
    case WM_COMPAREITEM:
        return PassOn<CompareItemStruct>(message, lParam);
    }
    return HandleItems(message, wParam, lParam);
}

// The parent knows the combo box only, not the windows in it.
template<class Record>
LRESULT ComboBox::PassOn(unsigned message, LPARAM lParam)
{
    auto& item = *RecordAt<Record>(lParam);
    item.controlType = ODT_COMBOBOX;
    item.controlId = GetDlgCtrlID(window);
    if constexpr (requires { item.window; })
        item.window = window;
    return SendMessage(GetParent(window), message, item.controlId, &item);
}

LRESULT ComboBox::HandleItems(unsigned message, WPARAM wParam, LPARAM lParam)
{
    for (auto const& pair : listMessages)
        if (pair.combo == message)
            return SendMessage(list, pair.list, wParam, lParam);
    switch (message) {
    case CB_RESETCONTENT:
        SendMessage(list, LB_RESETCONTENT);
        ShowSelectedText();
        return CB_OKAY;
    case CB_SETCURSEL:
        Select(static_cast<std::int32_t>(wParam));
        return Selected();
    case CB_SELECTSTRING: {
        auto const found = static_cast<int>(SendMessage(list, LB_FINDSTRING, wParam, lParam));
        if (found != CB_ERR)
            Select(found);
        return found;
    }
    case CB_SETIMAGELIST:
        if (std::exchange(images, ImageList(lParam)) == images)
            return CB_OKAY;
        SendMessage(list, LB_SETIMAGELIST, 0, lParam);
        FontChanged();
        return CB_OKAY;
    case CB_SETITEMIMAGE:
        Redraw();
        return SendMessage(list, LB_SETITEMIMAGE, wParam, lParam);
    case CB_SETITEMHEIGHT:
        if (static_cast<std::int32_t>(wParam) != -1)
            return SendMessage(list, LB_SETITEMHEIGHT, wParam, lParam);
        fieldHeight = std::max(static_cast<int>(lParam), 1);
        Arrange();
        return CB_OKAY;
    case CB_GETITEMHEIGHT:
        return static_cast<std::int32_t>(wParam) == -1 ? fieldHeight
                                                       : SendMessage(list, LB_GETITEMHEIGHT, wParam);
    case CB_SHOWDROPDOWN:
        if (wParam)
            Open();
        else
            Close(Outcome::cancel);
        return 1;
    case CB_GETDROPPEDSTATE:
        return isOpen || IsSimple();
    case CB_GETDROPPEDCONTROLRECT:
        *RecordAt<Rect>(lParam) = DroppedRect();
        return 1;
    case CB_SETEXTENDEDUI:
        return CB_OKAY;
    default:
        return HandleField(message, wParam, lParam);
    }
}

LRESULT ComboBox::HandleField(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (!edit && message != WM_GETTEXT && message != WM_GETTEXTLENGTH)
        return message == WM_SETTEXT ? CB_ERR : Control::Handle(message, wParam, lParam);
    switch (message) {
    case WM_GETTEXT:
        return CopyText(edit ? GetWindowText(edit) : GetListText(list, Selected()), wParam, lParam);
    case WM_GETTEXTLENGTH:
        return static_cast<LRESULT>((edit ? GetWindowText(edit) : GetListText(list, Selected())).size());
    case WM_SETTEXT:
        ShowText(std::string(TextAt(lParam)));
        return 1;
    case WM_CUT:
    case WM_COPY:
    case WM_PASTE:
    case WM_CLEAR:
    case WM_UNDO:
        return SendMessage(edit, message, wParam, lParam);
    case CB_LIMITTEXT:
        SendMessage(edit, EM_LIMITTEXT, wParam);
        return 1;
    case CB_GETEDITSEL:
        return SendMessage(edit, EM_GETSEL, wParam, lParam);
    case CB_SETEDITSEL: {
        auto const signedHalf = [](int half) { return static_cast<std::int16_t>(half); };
        SendMessage(edit, EM_SETSEL, signedHalf(LOWORD(lParam)), signedHalf(HIWORD(lParam)));
        return 1;
    }
    default:
        return Control::Handle(message, wParam, lParam);
    }
}

// --- The windows inside

void ComboBox::CreateInner(Style style)
{
    if ((style & CBS_DROPDOWNLIST) != CBS_DROPDOWNLIST) {
        edit = CreateWindowEx(0, "Edit", {},
            WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL | Translated(style, editStyles), 0, 0, 0, 0, window,
            editId);
        editProcedure = reinterpret_cast<WNDPROC>(SetWindowLong(edit, GWL_WNDPROC, &InnerProcedure));
    }
    Style const common = LBS_NOTIFY | LBS_NOINTEGRALHEIGHT | Translated(style, listStyles);
    Window maker = window;
    if (IsSimple()) {
        list = CreateWindowEx(WS_EX_CLIENTEDGE, "ComboLBox", {}, common | WS_CHILD | WS_VISIBLE, 0, 0, 0, 0,
            window, COMBO_LIST, &maker);
    } else { // owned by nobody, so that its entries are there until the combo box itself goes
        list = CreateWindowEx(
            WS_EX_TOOLWINDOW, "ComboLBox", {}, common | WS_POPUP | WS_BORDER, 0, 0, 0, 0, {}, {}, &maker);
        SetWindowLong(list, GWL_USERDATA, window);
    }
    listProcedure = reinterpret_cast<WNDPROC>(SetWindowLong(list, GWL_WNDPROC, &InnerProcedure));
}

void ComboBox::RemoveFrame()
{
    SetWindowLong(window, GWL_STYLE, GetStyle());
    SetWindowLong(window, GWL_EXSTYLE, GetWindowLong(window, GWL_EXSTYLE));
    RefitFrame(window);
}

LRESULT ComboBox::InnerProcedure(Window inner, unsigned message, WPARAM wParam, LPARAM lParam)
{
    bool const isChild = (StyleOf(inner) & WS_CHILD) != 0;
    Window const combo = isChild ? GetParent(inner) : Window(GetWindowLong(inner, GWL_USERDATA));
    auto* const control = reinterpret_cast<Control*>(GetWindowLong(combo, GWL_CONTROL));
    return static_cast<ComboBox*>(control)->HandleInner(inner, message, wParam, lParam);
}

LRESULT ComboBox::HandleInner(Window inner, unsigned message, WPARAM wParam, LPARAM lParam)
{
    bool const isKey = message == WM_KEYDOWN || message == WM_SYSKEYDOWN;
    if (inner == edit && isKey && OnKey(static_cast<int>(wParam), message == WM_SYSKEYDOWN))
        return 0;
    if (inner == list && message == WM_LBUTTONDOWN && !HasFocus())
        SetFocus(window);
    LRESULT const result
        = CallWindowProc(inner == edit ? editProcedure : listProcedure, inner, message, wParam, lParam);
    if (isScrolling && message == WM_VSCROLL && LOWORD(wParam) == SB_ENDSCROLL) {
        isScrolling = false;
        GrabInput(window, *this);
    }
    return result;
}

void ComboBox::OnInnerCommand(Window from, int code)
{
    if (from == list) {
        if (code == LBN_SELCHANGE)
            Chosen();
        else if (code == LBN_DBLCLK)
            NotifyParent(CBN_DBLCLK);
        return;
    }
    switch (code) {
    case EN_SETFOCUS:
        NotifyParent(CBN_SETFOCUS);
        break;
    case EN_KILLFOCUS:
        Close(Outcome::cancel);
        NotifyParent(CBN_KILLFOCUS);
        break;
    case EN_UPDATE:
        if (!isFilling)
            NotifyParent(CBN_EDITUPDATE);
        break;
    case EN_CHANGE:
        if (images)
            Redraw();
        if (isFilling)
            break;
        SendMessage(list, LB_SETCURSEL, -1);
        selectedBefore = toldItem = -1;
        textBefore = GetWindowText(edit);
        NotifyParent(CBN_EDITCHANGE);
        break;
    }
}

// --- Choice

void ComboBox::Select(int item)
{
    SendMessage(list, LB_SETCURSEL, item);
    toldItem = Selected();
    ShowSelectedText();
}

void ComboBox::ShowSelectedText() { ShowText(GetListText(list, Selected())); }

void ComboBox::ShowText(std::string const& text)
{
    if (!edit)
        return Redraw();
    if (text == GetWindowText(edit))
        return;
    isFilling = true;
    SetWindowText(edit, text);
    SendMessage(edit, EM_SETSEL, 0, -1);
    isFilling = false;
    Redraw();
}

// The user went to another entry of the list by key, or in the list that stands open always.
void ComboBox::Chosen()
{
    if (isOpen) {
        TellSelection();
    } else {
        NotifyParent(CBN_SELENDOK); // the field still shows the former text
        NotifyParent(CBN_SELCHANGE);
    }
    ShowSelectedText();
}

void ComboBox::TellSelection()
{
    int const selected = Selected();
    if (std::exchange(toldItem, selected) != selected)
        NotifyParent(CBN_SELCHANGE);
}

bool ComboBox::OnKey(int key, bool alt)
{
    bool const opens = alt ? key == VK_DOWN || key == VK_UP : key == VK_F4;
    if (opens && !IsSimple()) {
        if (isOpen)
            Close(Outcome::accept);
        else
            Open();
        return true;
    }
    if (isOpen && (key == VK_RETURN || key == VK_ESCAPE || key == VK_TAB)) {
        Close(key == VK_ESCAPE ? Outcome::cancel : Outcome::accept);
        return key != VK_TAB;
    }
    bool const moves = key == VK_UP || key == VK_DOWN || key == VK_PRIOR || key == VK_NEXT
        || (!edit && (key == VK_HOME || key == VK_END || key == VK_LEFT || key == VK_RIGHT));
    if (!moves || alt)
        return false;
    if (edit && !isOpen)
        SelectTypedText();
    SendMessage(list, WM_KEYDOWN, key);
    return true;
}

// --- The open list

void ComboBox::Open()
{
    if (isOpen || IsSimple())
        return;
    NotifyParent(CBN_DROPDOWN); // may fill the list
    if (edit)
        SelectTypedText();
    selectedBefore = toldItem = Selected();
    textBefore = GetWindowText(window);
    isOpen = true;
    auto const place = DroppedRect();
    SetWindowPos(list, HWND_TOPMOST, place.left, place.top, place.Width(), place.Height(),
        SWP_NOACTIVATE | SWP_SHOWWINDOW);
    SendMessage(list, LB_SETCARETINDEX, selectedBefore); // now that its height is known
    GrabInput(window, *this);
    Redraw();
}

void ComboBox::SelectTypedText() const
{
    auto const text = GetWindowText(edit);
    if (text == GetListText(list, Selected()))
        return;
    auto found = SendMessage(list, LB_FINDSTRINGEXACT, -1, text.c_str());
    if (found == LB_ERR && !text.empty())
        found = SendMessage(list, LB_FINDSTRING, -1, text.c_str());
    SendMessage(list, LB_SETCURSEL, found);
}

void ComboBox::Close(Outcome outcome)
{
    if (!std::exchange(isOpen, false))
        return;
    ReleaseGrab(*this);
    isScrolling = false;
    if (outcome == Outcome::cancel)
        SendMessage(list, LB_SETCURSEL, selectedBefore);
    NotifyParent(outcome == Outcome::accept ? CBN_SELENDOK : CBN_SELENDCANCEL);
    ShowWindow(list, SW_HIDE);
    Redraw();
    NotifyParent(CBN_CLOSEUP);
    TellSelection();
    if (outcome == Outcome::accept && Selected() != LB_ERR)
        ShowSelectedText();
    else
        ShowText(textBefore);
}

Rect ComboBox::DroppedRect() const
{
    auto const field = Field().Offset(ClientToScreen(window, {}));
    int const row = std::max(static_cast<int>(SendMessage(list, LB_GETITEMHEIGHT)), 1);
    int const count = std::max(static_cast<int>(SendMessage(list, LB_GETCOUNT)), 1);
    int height = droppedHeight > ClosedHeight() ? droppedHeight - ClosedHeight() : usualRows * row + 2;
    if (!HasStyle(CBS_NOINTEGRALHEIGHT))
        height = std::clamp((height - 2) / row, 1, count) * row + 2;
    bool const fitsBelow = field.bottom + height <= GetClientRect(GetDesktopWindow()).bottom;
    int const top = fitsBelow || field.top < height ? field.bottom : field.top - height;
    return { field.left, top, field.right, top + height };
}

void ComboBox::OnMouse(unsigned message, Point screen)
{
    auto const at = ScreenToClient(list, screen);
    bool const inside = GetClientRect(list).Contains(at);
    if (inside && message == WM_MOUSEMOVE)
        SendMessage(list, LB_SETCURSEL, LOWORD(SendMessage(list, LB_ITEMFROMPOINT, 0, MAKELPARAM(at))));
    else if (inside && message == WM_LBUTTONUP)
        Close(Outcome::accept);
    if (inside || message != WM_LBUTTONDOWN)
        return;
    if (ScrollBarRect(list, SB_VERT).Contains(screen) && (StyleOf(list) & WS_VSCROLL)) {
        isScrolling = true;
        PressScrollBar(list, SB_VERT, screen);
        isScrolling = GetCapture() == list; // not when there is nothing to scroll
    } else {
        Close(Outcome::cancel);
    }
}

void ComboBox::OnWheel(int notches)
{
    SendMessage(list, WM_MOUSEWHEEL, MAKELONG(0, notches * WHEEL_DELTA));
    OnMouse(WM_MOUSEMOVE, GetCursorPos());
}

bool ComboBox::OnKey(Message const& message)
{
    bool const isKey = message.message == WM_KEYDOWN || message.message == WM_SYSKEYDOWN;
    return isKey && OnKey(static_cast<int>(message.wParam), message.message == WM_SYSKEYDOWN);
}

void ComboBox::OnLost()
{
    if (!isScrolling)
        Close(Outcome::cancel);
}

// --- Place on the screen

void ComboBox::FontChanged()
{
    int const imageHeight = std::min(GetImageSize(images).height, highestImage);
    fieldHeight = std::max(GetTextMetrics(font).height, imageHeight) + 2;
    for (Window const inner : { edit, list })
        if (inner)
            SendMessage(inner, WM_SETFONT, font, 1);
    Arrange();
}

Rect ComboBox::ButtonRect() const
{
    auto const inside = Field().Inflated(-border, -border);
    return { std::max(inside.left, inside.right - GetSystemMetrics(SM_CXVSCROLL)), inside.top, inside.right,
        inside.bottom };
}

Rect ComboBox::TextRect() const
{
    auto const inside = Field().Inflated(-border, -border);
    return { inside.left, inside.top, IsSimple() ? inside.right : ButtonRect().left, inside.bottom };
}

// A list that drops down takes no room: only the field is left of the height that somebody gave the window.
void ComboBox::Arrange()
{
    auto const size = GetWindowRect(window);
    auto text = TextRect().Inflated(-1, -1);
    text.left = std::min(text.left + ImageWidth(), text.right);
    if (IsSimple()) {
        MoveWindow(list, 0, ClosedHeight(), size.Width(), std::max(size.Height() - ClosedHeight(), 0));
    } else if (size.Height() != ClosedHeight()) {
        SetWindowPos(
            window, {}, 0, 0, size.Width(), ClosedHeight(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    if (edit)
        MoveWindow(edit, text.left, text.top, text.Width(), text.Height());
    Redraw();
}

void ComboBox::Paint(DeviceContext& context)
{
    bool const enabled = IsWindowEnabled(window);
    FillRect(context, TextRect(), AskForColours(context, enabled ? WM_CTLCOLOREDIT : WM_CTLCOLORSTATIC));
    if (edit)
        PaintImage(context,
            static_cast<int>(SendMessage(list, LB_FINDSTRINGEXACT, -1, GetWindowText(edit).c_str())));
    else
        PaintSelected(context);
    DrawEdge(context, Field(), EDGE_SUNKEN, BF_RECT);
    if (IsSimple())
        return;
    auto const button = ButtonRect();
    FillRect(context, button, GetSysColorBrush(COLOR_BTNFACE));
    if (isOpen)
        FrameRect(context, button, GetSysColorBrush(COLOR_BTNSHADOW));
    else
        DrawEdge(context, button, EDGE_RAISED, BF_RECT);
    if (enabled)
        DrawArrow(context, button, Direction::down, GetSysColor(COLOR_BTNTEXT));
    else
        DrawDisabledArrow(context, button, Direction::down);
}

void ComboBox::PaintSelected(DeviceContext& context) const
{
    auto const place = TextRect().Inflated(-1, -1);
    bool const marked = GetFocus() == window && !isOpen;
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    SelectObject(context, font);
    SetBkMode(context, TRANSPARENT);
    if (marked) {
        FillRect(context, place, GetSysColorBrush(COLOR_HIGHLIGHT));
        SetTextColor(context, GetSysColor(COLOR_HIGHLIGHTTEXT));
    } else if (!IsWindowEnabled(window)) {
        SetTextColor(context, GetSysColor(COLOR_GRAYTEXT));
    }
    int const selected = Selected();
    if (HasStyle(CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE)) {
        AskParentToPaint(context,
            { .controlType = ODT_COMBOBOX,
                .rect = place,
                .selected = marked,
                .focused = marked,
                .index = selected,
                .data = static_cast<std::uintptr_t>(SendMessage(list, LB_GETITEMDATA, selected)),
                .state = ODS_COMBOBOXEDIT });
    } else {
        PaintImage(context, selected);
        int const above = (place.Height() - GetTextMetrics(font).height) / 2;
        TextOut(context, place.TopLeft() + Point { 2 + ImageWidth(), above }, GetListText(list, selected));
    }
    if (marked)
        DrawFocusRect(context, place);
}

void ComboBox::PaintImage(DeviceContext& context, int item) const
{
    auto const place = TextRect().Inflated(-1, -1);
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    int const top = place.top + (place.Height() - GetImageSize(images).height) / 2;
    DrawImage(
        context, images, static_cast<int>(SendMessage(list, LB_GETITEMIMAGE, item)), { place.left + 2, top });
}

ControlClass const comboBoxClass { "ComboBox", Control::Procedure<ComboBox>, CS_DBLCLKS, IDC_ARROW };

}

std::string GetComboText(Window comboBox, int index)
{
    return TextOfEntry(comboBox, index, CB_GETLBTEXTLEN, CB_GETLBTEXT);
}

int GetComboFieldHeight(Window comboBox)
{
    return static_cast<int>(SendMessage(comboBox, CB_GETITEMHEIGHT, -1)) + fieldEdges;
}
