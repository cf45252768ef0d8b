/*
 * Answers the messages of a combo box that is built from other windows: a list box with the
 * entries and, unless one can only choose, an edit for the text. What Handle does not answer goes
 * on to HandleItems, HandleField and Control::Handle, and many item messages are translated for
 * the list. Both inner windows get InnerProcedure in front of their own, and what they tell is
 * passed on in the name of the combo box, so that the parent deals with one window.
 */
#include "platform/windows/OwnStyles.h"
#include "platform/windows/controls/ComboBoxControl.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/TypedSearch.h"

#include <algorithm>
#include <span>

namespace {

constexpr int editId = 1001;

constexpr Style frameStyles = WS_BORDER | WS_DLGFRAME | WS_VSCROLL | WS_HSCROLL;
constexpr Style frameExStyles
    = WS_EX_CLIENTEDGE | WS_EX_STATICEDGE | WS_EX_DLGMODALFRAME | WS_EX_SHADOWBOX | WS_EX_UNDERLINE;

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
    { CBS_FIXEDTEXT, ES_FIXEDTEXT },
    { WS_DISABLED, WS_DISABLED },
};

// Bits without a row are dropped, since the same bit means something else in another class:
// CBS_SORT is 0x100, which a list box would read as LBS_NOINTEGRALHEIGHT.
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
// Parameters and answers pass through unchanged, so a pair belongs here only if both messages use
// them alike. CB_SETCURSEL is handled apart, because it has to go through Select.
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
    { WM_GETVAINWORD, WM_GETVAINWORD },
};

}

LRESULT ComboBoxControl::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        // The frame has to be noted before RemoveFrame takes its bits off the window; the scroll
        // bar bits are handed to the list by CreateInner.
        borderStyle = GetStyle() & (WS_BORDER | WS_DLGFRAME);
        borderExStyle = ExStyleOf(window) & frameExStyles;
        CreateInner(GetStyle());
        RemoveFrame();
        FontChanged();
        ShowText(RecordAt<CreateStruct>(lParam)->name, By::program);
        return 0;
    case WM_NCDESTROY:
        Close(Outcome::cancel);
        // A list that drops down has no parent or owner and would outlive the combo box. The list
        // of a simple one is a child and gone by now, hence the question.
        if (IsWindow(list))
            DestroyWindow(list);
        break;
    case WM_STYLECHANGING: // the field draws its own edge, and the list has the scroll bars
        RecordAt<StyleStruct>(lParam)->newStyle
            &= ~(wParam == static_cast<WPARAM>(GWL_STYLE) ? frameStyles : frameExStyles);
        return 0;
    case WM_ENABLE:
        if (edit)
            EnableWindow(edit, wParam != 0);
        if (IsSimple())
            EnableWindow(list, wParam != 0);
        break;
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
LRESULT ComboBoxControl::PassOn(unsigned message, LPARAM lParam)
{
    // The list's record is changed in place and not copied, so what the parent writes into it,
    // such as an item height, reaches the list.
    auto& item = *RecordAt<Record>(lParam);
    item.controlType = ODT_COMBOBOX;
    item.controlId = GetDlgCtrlID(window);
    // For a record that holds no window, this step falls away when the template is compiled.
    if constexpr (requires { item.window; })
        item.window = window;
    return SendMessage(GetParent(window), message, item.controlId, &item);
}

LRESULT ComboBoxControl::HandleItems(unsigned message, WPARAM wParam, LPARAM lParam)
{
    for (auto const& pair : listMessages)
        if (pair.combo == message)
            return SendMessage(list, pair.list, wParam, lParam);
    switch (message) {
    case CB_RESETCONTENT:
        SendMessage(list, LB_RESETCONTENT);
        ShowSelectedText(By::program);
        return CB_OKAY;
    case CB_SETCURSEL:
        // The cast brings back a -1 that arrives as 0xFFFFFFFF. The answer is what is selected
        // afterwards, not simply the index that was asked for.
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
    default:
        return HandleField(message, wParam, lParam);
    }
}

LRESULT ComboBoxControl::HandleField(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Without an edit, only the two questions for the text go on, and they are answered from the
    // shown entry; setting a text is refused. The other cases below can rely on `edit`.
    if (!edit && message != WM_GETTEXT && message != WM_GETTEXTLENGTH)
        return message == WM_SETTEXT ? CB_ERR : Control::Handle(message, wParam, lParam);
    switch (message) {
    case WM_GETTEXT:
        return CopyText(edit ? GetWindowText(edit) : ListBox(list).TextOf(Shown()), wParam, lParam);
    case WM_GETTEXTLENGTH:
        return static_cast<LRESULT>((edit ? GetWindowText(edit) : ListBox(list).TextOf(Shown())).size());
    case WM_SETTEXT:
        ShowText(std::string(TextAt(lParam)), By::program);
        return 1;
    case WM_CUT:
    case WM_COPY:
    case WM_PASTE:
    case WM_CLEAR:
        return SendMessage(edit, message, wParam, lParam);
    case CB_LIMITTEXT:
        SendMessage(edit, EM_LIMITTEXT, wParam);
        return 1;
    default:
        return Control::Handle(message, wParam, lParam);
    }
}

// --- The windows inside

void ComboBoxControl::CreateInner(Style style)
{
    // Both type bits count: simple is 1, drop-down 2 and drop-down list 3, the one kind without an
    // edit.
    if ((style & CBS_DROPDOWNLIST) != CBS_DROPDOWNLIST) {
        edit = CreateWindowEx(0, "Edit", {},
            WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL | Translated(style, editStyles), 0, 0, 0, 0, window,
            editId);
        editProcedure = reinterpret_cast<WNDPROC>(SetWindowLong(edit, GWL_WNDPROC, &InnerProcedure));
    }
    Style const common = LBS_NOTIFY | LBS_NOINTEGRALHEIGHT | Translated(style, listStyles);
    // The list gets the address of this variable, which ends with this method, so it may be read
    // only while the list is being created.
    Window maker = window;
    if (IsSimple()) {
        list = CreateWindowEx(WS_EX_CLIENTEDGE, "ComboLBox", {},
            common | (style & WS_DISABLED) | WS_CHILD | WS_VISIBLE, 0, 0, 0, 0, window, COMBO_LIST, &maker);
    } else { // owned by nobody, so that its entries are there until the combo box itself goes
        list = CreateWindowEx(
            WS_EX_TOOLWINDOW, "ComboLBox", {}, common | WS_POPUP | WS_BORDER, 0, 0, 0, 0, {}, {}, &maker);
        // With no parent to ask, InnerProcedure finds the combo box through this, so it has to be
        // there before the procedure is replaced.
        SetWindowLong(list, GWL_USERDATA, window);
    }
    listProcedure = reinterpret_cast<WNDPROC>(SetWindowLong(list, GWL_WNDPROC, &InnerProcedure));
}

void ComboBoxControl::RemoveFrame()
{
    // What matters is the WM_STYLECHANGING that setting the styles again sends: Handle takes the
    // frame bits off there.
    SetWindowLong(window, GWL_STYLE, GetStyle());
    SetWindowLong(window, GWL_EXSTYLE, GetWindowLong(window, GWL_EXSTYLE));
    RefitFrame(window);
}

LRESULT ComboBoxControl::InnerProcedure(Window inner, unsigned message, WPARAM wParam, LPARAM lParam)
{
    bool const isChild = (StyleOf(inner) & WS_CHILD) != 0;
    Window const combo = isChild ? GetParent(inner) : Window(GetWindowLong(inner, GWL_USERDATA));
    auto* const control = reinterpret_cast<Control*>(GetWindowLong(combo, GWL_CONTROL));
    auto const hold = control->shared_from_this(); // a key may close the program
    return static_cast<ComboBoxControl*>(control)->HandleInner(inner, message, wParam, lParam);
}

LRESULT ComboBoxControl::HandleInner(Window inner, unsigned message, WPARAM wParam, LPARAM lParam)
{
    bool const isKey = message == WM_KEYDOWN || message == WM_SYSKEYDOWN;
    if (inner == edit && isKey && OnKey(static_cast<int>(wParam), message == WM_SYSKEYDOWN))
        return 0;
    // The focus belongs to the combo box and not to its list, even when the list is what was
    // clicked.
    if (inner == list && message == WM_LBUTTONDOWN && !HasFocus())
        SetFocus(window);
    LRESULT const result
        = CallWindowProc(inner == edit ? editProcedure : listProcedure, inner, message, wParam, lParam);
    // The scroll bar of the list holds the mouse while it is used. Once the list itself has dealt
    // with the end of scrolling, the combo box takes the input back.
    if (isScrolling && message == WM_VSCROLL && LOWORD(wParam) == SB_ENDSCROLL) {
        isScrolling = false;
        GrabInput(window, *this);
    }
    return result;
}

void ComboBoxControl::OnInnerCommand(Window from, int code)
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
        // Closed first, so that the parent finds no dropped list when it hears of the lost focus.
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
        // While isFilling is set, a picture is still painted anew, but the selection stays and the
        // parent hears nothing.
        if (isFilling)
            break;
        // Typed text no longer stands for the entry that was selected, so the selection goes
        // before the parent is told.
        SendMessage(list, LB_SETCURSEL, -1);
        selectedBefore = toldItem = -1;
        textBefore = GetWindowText(edit);
        if (isOpen)
            SelectTypedText();
        NotifyParent(CBN_EDITCHANGE);
        break;
    }
}

// Without CS_DBLCLKS the window would get the second of two quick presses as another
// WM_LBUTTONDOWN.
static ControlClass const comboBoxClass { "ComboBox", Control::Procedure<ComboBoxControl>, CS_DBLCLKS,
    IDC_ARROW };

std::string ComboBox::TextOf(int index) const
{
    return TextOfEntry(*this, index, CB_GETLBTEXTLEN, CB_GETLBTEXT);
}
