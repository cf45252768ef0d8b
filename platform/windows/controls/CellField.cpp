/*
 * Puts a real edit or combo box over one cell at a time, inside a window that cuts off its edge.
 * Open creates the control, fills it and sets InnerProcedure in front of its own procedure; Close
 * destroys it again. In between, a message passes TakeFromInner, where the parent or the listener
 * may take it, then the control, and last the bookkeeping in HandleInner; notifications come back
 * through OnInnerCommand. While the field is open, `inner` equal to `edit` means a plain edit, and
 * a null `edit` means a list in which one can only choose.
 */
#include "platform/windows/controls/CellField.h"

#include "platform/windows/Controls.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"
#include "platform/windows/controls/TypedSearch.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace {

constexpr int edge = 2; // of a combo box
constexpr int droppedHeight = 250;
constexpr int mostLines = 8; // that the field grows to
constexpr unsigned chosenMessage = WM_USER; // posted, because the combo box has still to close

}

FieldRange SelectedText(Window edit)
{
    unsigned begin = 0, end = 0;
    if (edit)
        SendMessage(edit, EM_GETSEL, &begin, &end);
    return { static_cast<int>(begin), static_cast<int>(end) };
}

bool CellField::Create(Ref<void> const& view, Window parent)
{
    list = parent;
    return CreateHeld(view, "kvcellfield", 0, parent);
}

void CellField::Open(Rect place, CellContent const& wanted, std::string const& text, bool canChange)
{
    Close();
    // Set before the control exists, because an owner-drawn combo box sends WM_MEASUREITEM while
    // it is being created, and the answer reads `content`.
    content = &wanted;
    openedByMouse = IsDown(VK_LBUTTON) ? std::optional(MousePress {}) : std::nullopt;
    auto field = content->GetField();
    if (!canChange)
        field = { .className = "Edit",
            .style = (field.style & ES_MULTILINE) | ES_AUTOHSCROLL | ES_READONLY,
            .font = field.font };
    bool const isList = field.className == std::string_view("ComboBox");
    if (isList) // as high as its choices
        field.style = (field.style | CBS_AUTOHSCROLL | WS_VSCROLL) & ~Style { CBS_NOINTEGRALHEIGHT };
    // CBS_HASSTRINGS keeps the texts in the control although DrawChoice paints them; without it
    // SetText could not find an entry by its text.
    if (isList && content->PictureWidth() > 0)
        field.style |= CBS_OWNERDRAWFIXED | CBS_HASSTRINGS;

    inner = CreateWindowEx(0, field.className, {}, field.style | WS_CHILD | WS_VISIBLE, 0, 0,
        place.Width() - 2, droppedHeight, window);
    edit = isList ? GetWindow(inner, GW_CHILD) : inner;
    // The edit comes last, so that `watched.back()` is its entry; InsertLine and Press count on
    // that.
    Watch(inner);
    if (edit != inner)
        Watch(edit);
    SendMessage(inner, WM_SETFONT, field.font ? field.font : GetStockFont(DEFAULT_GUI_FONT));
    SendMessage(inner, isList ? unsigned { CB_LIMITTEXT } : unsigned { EM_LIMITTEXT }, field.limit);
    content->Prepare(inner);
    if (isList)
        FillList();
    SetText(text);
    Move(place);
    ShowWindow(window, SW_SHOWNA);
}

void CellField::Close()
{
    if (!IsOpen())
        return;
    // `inner` is emptied before the window goes, so that IsOpen is false for whatever its
    // destruction sets off. `watched` is cleared after it, because HandleInner still looks up the
    // control's own procedure for the last messages.
    Window const closed = std::exchange(inner, {});
    edit = {};
    pressed.reset();
    isBeingClicked = false;
    ShowWindow(window, SW_HIDE);
    DestroyWindow(closed);
    watched.clear();
}

void CellField::Watch(Window control)
{
    if (!control)
        return;
    // Has to come before the new procedure, which finds this object through the user data.
    SetWindowLong(control, GWL_USERDATA, this);
    auto const own = SetWindowLong(control, GWL_WNDPROC, &InnerProcedure);
    watched.emplace_back(control, reinterpret_cast<WNDPROC>(own));
}

void CellField::FillList()
{
    // The item data keeps the index in `choices`, for in a sorted list the places differ: of "b"
    // and "a", the second lands at place 0 but keeps the number 1.
    for (std::size_t i = 0; i < content->choices.size(); ++i) {
        auto const place = SendMessage(inner, CB_ADDSTRING, 0, content->choices[i].text.c_str());
        SendMessage(inner, CB_SETITEMDATA, place, i);
    }
}

// Text

void CellField::SetText(std::string const& text)
{
    if (inner != edit) {
        auto place = SendMessage(inner, CB_FINDSTRINGEXACT, -1, text.c_str());
        if (place < 0 && !edit && !text.empty() && content->PictureWidth() == 0) // it is there all the same
            place = SendMessage(inner, CB_INSERTSTRING, 0, text.c_str());
        SendMessage(inner, CB_SETCURSEL, place);
    }
    if (edit) {
        if (inner == edit || Text() != text) // else the list would not show any more which one it is
            SetWindowText(edit, text);
        Select({});
    }
    SetUnchanged();
}

void CellField::TakeBack(std::string const& text)
{
    if (Text() != text && inner == edit) {
        SendMessage(edit, EM_CHOOSETEXT, 0, text.c_str());
        Select({});
    } else if (Text() != text) {
        SetText(text);
    }
    SetUnchanged();
}

// Both type bits have to be compared: CBS_DROPDOWNLIST is 3 and CBS_SIMPLE is 1, so a test for the
// simple bit alone would be true for a drop-down list, too. A closed field has two null windows
// and thus no list.
bool CellField::HasList() const { return inner != edit && (StyleOf(inner) & CBS_DROPDOWNLIST) != CBS_SIMPLE; }

std::string CellField::VainWord() const { return VainWordIn(inner, false); }

void CellField::AcceptLoss()
{
    areLettersLost = isEndLost = false;
    VainWordIn(inner, true);
}

bool CellField::OpenList()
{
    bool const isTyped = edit && IsChanged();
    bool const opens = HasList() && !isTyped;
    if (opens)
        SendMessage(inner, CB_SHOWDROPDOWN, true);
    return opens;
}

void CellField::Focus() { SetFocus(inner); }

void CellField::Select(FieldRange wanted)
{
    if (edit)
        SendMessage(edit, EM_SETSEL, wanted.begin, wanted.end);
}

void CellField::InsertText(std::string const& text) { SendMessage(edit, EM_REPLACESEL, true, text.c_str()); }

void CellField::InsertLine()
{
    if (!TakesLines())
        return;
    // Straight to the edit's own procedure, because TakeFromInner swallows a '\r' that comes as a
    // message. If there is no room, EN_MAXTEXT sets isFull; left set, it would make the next
    // change look like a cut paste.
    CallWindowProc(watched.back().second, edit, WM_CHAR, '\r', 0); // if there is room for it
    isFull = false;
}

bool CellField::TakesLines() const
{
    return edit && (StyleOf(edit) & (ES_MULTILINE | ES_READONLY)) == ES_MULTILINE;
}

bool CellField::IsTypedInLines() const
{
    auto const selected = SelectedText(edit);
    return TakesLines() && selected.end - selected.begin < static_cast<int>(Text().size());
}

bool CellField::MovesInText(int direction) const
{
    if (inner != edit && !HasList())
        return true;
    // -1 asks for the line of the caret. In the last of three lines, downwards gives 3 < 3, so
    // this is no move within the text; a single line fails in both directions.
    auto const line = edit ? SendMessage(edit, EM_LINEFROMCHAR, -1) + direction : -1;
    return line >= 0 && line < SendMessage(edit, EM_GETLINECOUNT) && GetFocus() == edit;
}

void CellField::Press(Point inParent, bool canPull)
{
    bool const hasLines = edit && StyleOf(edit) & ES_MULTILINE;
    if (!edit || (!hasLines && !canPull))
        return;
    auto const at = ScreenToClient(edit, ClientToScreen(list, inParent));
    // Not sent as a message, or HandleInner would take it for a click into a field that was open
    // before.
    CallWindowProc(watched.back().second, edit, WM_LBUTTONDOWN, MK_LBUTTON, MAKELPARAM(at));
    if (hasLines)
        return;
    pressed = at;
    Select({}); // until the mouse is pulled
}

void CellField::Release(Point at)
{
    auto const part = SelectedText(edit);
    // `pressed` must hold a point here, and one press is judged once. With a drag width of 4, a
    // mouse pressed at 50 and released at 52 was a click, so all is selected again.
    int const pull = std::abs(at.x - std::exchange(pressed, {})->x);
    if (pull < GetSystemMetrics(SM_CXDRAG) || part.begin == part.end) // a click, if not with a quiet hand
        Select({});
}

// Place

void CellField::Move(Rect place)
{
    cell = place;
    Arrange();
}

// Text of several lines covers the cells below.
void CellField::Arrange()
{
    // The combo box starts two pixels outside and is four wider than the cell, so its edge falls
    // outside this window. Its height includes the dropped list.
    if (inner != edit)
        return Place(cell, RectAt({ -edge, -edge }, { cell.Width() + 2 * edge, droppedHeight }));
    int const lineHeight = GetTextMetrics(Font(SendMessage(edit, WM_GETFONT))).height;
    auto const lines = std::min(static_cast<int>(SendMessage(edit, EM_GETLINECOUNT)), mostLines);
    // Three lines of 13 pixels in a cell of 17 make 3 * 13 + 5 = 44; a single line keeps the
    // height of the cell.
    int const height = lines > 1 ? std::max(cell.Height(), lines * lineHeight + 5) : cell.Height();
    auto const room = listener.RoomForField();
    coversOthers = height > cell.Height();
    bool const isSeen = cell.top < room.bottom; // it may have been scrolled away
    // Moves up as far as the lower end of the room demands, but not above the room. With a room
    // from 0 to 200, a cell at 180 and a height of 44, the field begins at 156.
    int const top
        = coversOthers && isSeen ? std::min(cell.top, std::max(room.bottom - height, room.top)) : cell.top;
    Place(RectAt({ cell.left, top }, { cell.Width(), height }),
        RectAt({ 1, 1 }, { cell.Width() - 2, height - (coversOthers ? 2 : 1) }));
}

void CellField::Place(Rect wanted, Rect innerPlace)
{
    auto const seen = wanted.Intersected(listener.RoomForField());
    // If the window would begin at -10 and is cut to 0, the control moves up by 10 inside it, and
    // the text stays where it was on the screen.
    auto const inside = innerPlace.Offset(wanted.TopLeft() - seen.TopLeft());
    MoveWindow(window, seen.left, seen.top, seen.Width(), seen.Height());
    MoveWindow(inner, inside.left, inside.top, inside.Width(), inside.Height());
}

// Messages

LRESULT CellField::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_COMMAND:
        OnInnerCommand(HIWORD(wParam));
        return 0;
    case WM_NEXTDLGCTL: // a mask is filled
        return SendMessage(list, message, wParam, lParam);
    case chosenMessage:
        listener.OnFieldChosen();
        return 0;
    case WM_ERASEBKGND: { // what covers other cells has a border
        FillRect(*RecordAt<DeviceContext>(wParam), GetClientRect(window),
            GetSysColorBrush(coversOthers ? COLOR_BTNSHADOW : COLOR_WINDOW));
        return 1;
    }
    case WM_MEASUREITEM: {
        auto& item = *RecordAt<MeasureItemStruct>(lParam);
        item.itemHeight = GetTextMetrics(GetStockFont(DEFAULT_GUI_FONT)).height + 2;
        item.itemWidth += content->TextIn({}).left;
        return 1;
    }
    case WM_DRAWITEM:
        DrawChoice(*RecordAt<DrawItemStruct>(lParam));
        return 1;
    default:
        return HeldWindow::OnMessage(message, wParam, lParam);
    }
}

// Tells a paste that was cut from a letter that found no room. The cut paste sends EN_MAXTEXT and
// then EN_CHANGE, so isFull is still set at the change and OnFieldCut follows. The letter changes
// nothing; isFull lasts until HandleInner turns it into isEndLost.
void CellField::OnInnerCommand(int code)
{
    isFull |= inner == edit && code == EN_MAXTEXT;
    if (inner == edit && code == EN_CHANGE) {
        isEndLost = false; // he has seen it, and goes on elsewhere
        Arrange();
        if (std::exchange(isFull, false))
            listener.OnFieldCut(content->GetField().limit);
    }
    if (code == (inner == edit ? int { EN_CHANGE } : int { CBN_EDITCHANGE }))
        listener.OnFieldUsed();
    if (code == CBN_SELENDOK || code == CBN_SELENDCANCEL)
        isChosen = code == CBN_SELENDOK;
    if (code == CBN_CLOSEUP && isChosen) // letters choose in a closed list, and count when the cell is left
        PostMessage(window, chosenMessage);
}

void CellField::DrawChoice(DrawItemStruct const& item) const
{
    auto& context = *item.context;
    FillRect(context, item.rect, GetSysColorBrush(COLOR_WINDOW));
    if (item.itemId < 0)
        return;
    auto const& choice = content->choices[item.itemData];
    auto text = item.rect;
    if (!(item.itemState & ODS_COMBOBOXEDIT)) { // there the picture stands beside the field
        content->DrawPicture(context, content->PictureIn(item.rect), choice.value);
        text = content->TextIn(item.rect);
    }
    bool const selected = (item.itemState & ODS_SELECTED) != 0;
    if (selected)
        FillRect(context, text, GetSysColorBrush(COLOR_HIGHLIGHT));
    SetTextColor(context, GetSysColor(selected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    SetBkMode(context, TRANSPARENT);
    TextOut(context, text.TopLeft() + Point { 2, 1 }, choice.text);
}

// Who has come by keys has all selected, as by a click on another cell. This one keeps it so, or what he
// types next would stand beside the old value. It would, too, after he has saved what he typed.
bool CellField::IsFirstClick() const
{
    auto const selected = SelectedText(edit);
    bool const isAll = selected.begin == 0 && selected.end > 0 && selected.end == std::ssize(Text());
    bool const isDone = !isUsed && !IsChanged();
    return (isAll || isDone) && !openedByMouse && !(StyleOf(edit) & ES_MULTILINE);
}

// Of a double click on the cell, whose first has opened the field
bool CellField::IsSecondClick()
{
    auto const first = std::exchange(openedByMouse, {});
    return first && IsRepeatedPress(GetMessageTime() - first->time, GetCursorPos() - first->at);
}

LRESULT CellField::InnerProcedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto& field = *RecordAt<CellField>(GetWindowLong(window, GWL_USERDATA));
    auto const hold = field.Hold();
    return field.HandleInner(window, message, wParam, lParam);
}

static bool IsKeyDown(unsigned message) { return message == WM_KEYDOWN || message == WM_SYSKEYDOWN; }

// The keys are its own then, unless it is always open.
bool CellField::IsListDropped() const { return HasList() && SendMessage(inner, CB_GETDROPPEDSTATE); }

std::optional<LRESULT> CellField::TakeFromInner(
    Window control, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (IsKeyDown(message) && !IsListDropped() && listener.OnFieldKey(static_cast<int>(wParam)))
        return 0;
    // Tab, Enter and Escape come a second time, as characters. Backspace has to pass, since the
    // edit deletes on that character.
    if (message == WM_CHAR && wParam < ' ' && wParam != '\b' && !IsListDropped())
        return 0; // OnFieldKey knew what to do with the key
    if (message == WM_MOUSEWHEEL && (!edit || SendMessage(edit, EM_GETLINECOUNT) <= mostLines))
        return SendMessage(list, message, wParam, lParam); // a closed list would change its value
    if (message == WM_RBUTTONUP)
        return SendMessage(list, message, wParam,
            MAKELPARAM(ScreenToClient(list, ClientToScreen(control, PointOf(lParam)))));
    return {};
}

LRESULT CellField::HandleInner(Window control, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Looked up first, because the listener may close the field in TakeFromInner, and that clears
    // `watched`.
    auto const own = std::ranges::find(watched, control, &std::pair<Window, WNDPROC>::first)->second;
    if (auto const answer = TakeFromInner(control, message, wParam, lParam))
        return *answer;
    bool const isKey = IsKeyDown(message);
    if (isKey && !IsWindow(control)) // a new field has taken its place meanwhile
        return 0;
    if (message == WM_LBUTTONDOWN || message == WM_CHAR)
        pressed.reset(); // what comes later is no pull
    bool const isPress = message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK;
    bool const isClick = message == WM_LBUTTONUP && isBeingClicked;
    // Has to be asked before isUsed is set and before the control moves the selection, as
    // IsFirstClick looks at both.
    bool const isFirst = message == WM_LBUTTONDOWN && control == edit && IsFirstClick();
    if (isKey)
        openedByMouse.reset();
    isUsed |= isKey || isPress;
    areLettersLost |= message == WM_LETTERSLOST;
    // A press that opened the field from outside has not come through here, so its release finds
    // this false and is not told as a click.
    if (isPress || isClick)
        isBeingClicked = message == WM_LBUTTONDOWN;
    // If the first press went to another window, Windows sends the second as a plain
    // WM_LBUTTONDOWN and not as a double click, so the two are matched here.
    if (isPress && control == edit && IsSecondClick()) {
        if (!(StyleOf(edit) & ES_MULTILINE)) {
            openedByMouse = MousePress {}; // a third one means all, too
            Select({});
            return 0;
        }
        message = WM_LBUTTONDBLCLK; // a word of the lines
    }

    LRESULT const result = CallWindowProc(own, control, message, wParam, lParam);
    // The control has set its caret by now, so all can be selected again; `pressed` lets Release
    // keep a part if this press becomes a pull.
    if (isFirst) {
        openedByMouse = MousePress {};
        pressed = PointOf(lParam);
        Select({});
    }
    if (message == WM_LBUTTONUP && pressed)
        Release(PointOf(lParam));
    isEndLost |= message == WM_CHAR && isFull;
    if (isKey || message == WM_CHAR || message == WM_PASTE)
        isFull = false; // a letter too many is no matter of what comes later
    if (message == WM_GETDLGCODE) // Escape closes a dialog when there is nothing to take back
        return wParam != VK_ESCAPE || IsListDropped() || IsChanged() ? result | DLGC_WANTALLKEYS : result;
    Window const next { wParam };
    // The windows of this field are descendants of the parent, so a step between them is not
    // leaving. With no next window, as when another program comes forward, it is.
    if (message == WM_KILLFOCUS && next != list && !IsChild(list, next))
        listener.OnFieldLeft();
    else if (isKey || message == WM_CHAR || message == WM_LBUTTONUP)
        listener.OnFieldUsed();
    if (isClick)
        listener.OnFieldClicked();
    return result;
}
