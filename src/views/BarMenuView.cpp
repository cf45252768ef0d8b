/*
 * Shows a menu as a bar with its open popups, and lets the developer select, retype, drag and open
 * items by mouse and keyboard. Refresh lays out the picture; painting, hit tests and drop places
 * then read that layout. Its coordinates do not scroll, so the scroll position is added to client
 * points and subtracted from places that go to the screen. An item is selected before Open is
 * called, because Open notes the current item so that the refresh it causes keeps the chosen
 * popup. Retyping runs from EditText, which lays an edit field over the item, to EndField, which
 * removes the field and passes the text on.
 */
#include "views/BarMenuView.h"

#include "KVUDO90.h"
#include "controls/MenuItemObject.h"
#include "painted/Captions.h"
#include "painted/PainterRecord.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"
#include "platform/windows/controls/ScrollBars.h"
#include "platform/windows/controls/SecondClick.h"
#include "resources/TextIds.h"
#include "views/MenuPicture.h"
#include "views/MenuViewBase.h"

namespace {

constexpr ViewKind kindOfView {
    .code = ViewCode::menuBar, .windowClass = "CKVWS_BarMenuLayoutView", .style = WS_HSCROLL | WS_VSCROLL
};

// The field in which an item's text is typed. Enter, Tab, Escape and the loss of the keyboard end it.
class ItemField final : public WindowObjectBase {
public:
    std::function<void(int key)> onEnd; // 0: the keyboard has gone elsewhere
    std::function<void()> onTyped;

private:
    LRESULT WindowProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        // The key codes of Enter, Tab and Escape equal their characters (13, 9 and 27), so one
        // test serves both WM_KEYDOWN and WM_CHAR.
        bool const isEnd = wParam == VK_RETURN || wParam == VK_TAB || wParam == VK_ESCAPE;
        if (message == WM_KILLFOCUS || (message == WM_KEYDOWN && isEnd)) {
            // The handler unhooks this object and destroys the edit window, so the message must
            // not be passed on afterwards.
            onEnd(message == WM_KEYDOWN ? static_cast<int>(wParam) : 0);
            return 0;
        }
        // The character that belongs to an ending key is swallowed, so it is neither entered nor
        // reported as typing.
        if (message == WM_CHAR && isEnd)
            return 0;
        // The edit control takes the character first, so onTyped finds it already in the text.
        auto const answer = WindowObjectBase::WindowProc(message, wParam, lParam);
        if (message == WM_CHAR)
            onTyped();
        // Asks for all keys, since dialog key handling would otherwise keep Tab, Enter and Escape
        // from the field.
        return message == WM_GETDLGCODE ? answer | DLGC_WANTALLKEYS : answer;
    }
};

class BarMenuView final : public MenuViewBase {
public:
    BarMenuView(ServiceRegistry& services, ViewFrame& pane)
        : MenuViewBase(services, pane, kindOfView)
    {
        // Enter and the loss of the keyboard (key 0) both keep the text; only Escape gives it up.
        field.onEnd = [this](int key) {
            EndField(key == VK_ESCAPE ? End::giveUp : key == VK_TAB ? End::goOn : End::keep);
        };
        field.onTyped = [this] { OnTyped(); };
    }

private:
    void OnCreate() override
    {
        MenuViewBase::OnCreate();
        RefreshLater(Stale::items);
    }
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    void Paint();
    void DrawMark(DeviceContext&, Rect item) const;

    void Press(Point);
    void Pull(Point);
    void Release(Point);
    void Open(ControlObject const& menu); // null: only the bar
    void GoTo(int key);
    void ShowMenuOfCurrent();

    void EditText(MenuItemObject&) override;
    void EndEditing() override
    {
        // A second click still waited for would otherwise open the field again after editing was
        // ended.
        secondClick.Forget();
        EndField(End::keep);
    }
    Window LabelField() const override { return edited ? field.BoundWindow() : Window(); }
    void EndField(End);

    DropPlace FindDropPlace(Point screen) const override;
    void ShowDropMark(DropPlace) override;

    void Refresh(Stale) override;
    void FitScrollBars();
    void Scroll(int bar, int code);
    void ScrollTo(ControlObject const&);
    Point Scrolled() const { return { GetScrollPos(window, SB_HORZ), GetScrollPos(window, SB_VERT) }; }
    ControlObject* ItemAt(Point at) const { return picture.ItemAt(at + Scrolled()); }

    // Only Refresh lays it out, so code that needs places right after a change calls RefreshNow
    // first.
    MenuPicture picture;
    ClassRef open; // whose popup is the last one
    struct Shown {
        ClassRef item, menu; // that it lies in
        bool operator==(Shown const&) const = default;
    } shown; // what was current when the view was drawn last
    Shown Current() const;

    struct {
        bool isDown = false, tookFocus = false;
        Point at;
        // Release only compares this pointer with the item under the mouse and does not follow it.
        ControlObject const* current = nullptr; // before the press
    } press;
    SecondClick secondClick;

    ItemField field;
    // Empty while nothing is edited. It is a ClassRef and not a pointer, so Refresh can look the
    // item up and end the field when the item is gone.
    ClassRef edited;
    DropPlace mark;
};

LRESULT BarMenuView::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // The wait that Release began ends here, before any other handling: the current item gets its
    // edit field, unless it is the menu itself, which has no text in the picture.
    if (secondClick.Hears(message, wParam)) {
        if (auto* const item = dynamic_cast<MenuItemObject*>(CurrentMenuItem(painter));
            item && !item->IsMainObject())
            EditText(*item);
        return 0;
    }
    switch (message) {
    case WM_PAINT:
        Paint();
        return 0;
    case WM_SIZE:
        RefreshLater(Stale::items);
        return 0;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS;
    case WM_KEYDOWN:
        if (wParam == VK_APPS)
            ShowMenuOfCurrent();
        else if (!TakeKey(static_cast<int>(wParam)))
            GoTo(static_cast<int>(wParam));
        return 0;
    case WM_LBUTTONDOWN:
        Press(PointOf(lParam));
        return 0;
    case WM_MOUSEMOVE:
        Pull(PointOf(lParam));
        return 0;
    case WM_LBUTTONUP:
        Release(PointOf(lParam));
        return 0;
    // ReleaseCapture leads here too, which is how Pull and Release end a press. A capture lost to
    // another window ends it the same way, so no later move starts a drag.
    case WM_CAPTURECHANGED:
        press.isDown = false;
        return 0;
    case WM_LBUTTONDBLCLK: // the release that follows means nothing
        if (auto const* const item = ItemAt(PointOf(lParam)))
            KVWS_ScriptInvoke(painter, *item);
        return 0;
    case WM_RBUTTONDOWN:
        SetFocus(window);
        ShowContextMenu(ItemAt(PointOf(lParam)), ClientToScreen(window, PointOf(lParam)));
        return 0;
    case WM_HSCROLL:
    case WM_VSCROLL:
        Scroll(message == WM_HSCROLL ? SB_HORZ : SB_VERT, LOWORD(wParam));
        return 0;
    default:
        return MenuViewBase::WindowProc(message, wParam, lParam);
    }
}

void BarMenuView::Paint()
{
    PaintStruct paint;
    auto& context = BeginPaint(window, paint);
    if (painter.mainObject) {
        // Moves the origin so that the picture can draw in its own unscrolled coordinates:
        // scrolled down by 40, a place at y 50 appears at y 10.
        context.origin = context.origin - Scrolled();
        picture.Draw(context, painter);
        // An item that lies in no open popup has no place, and then no mark is drawn.
        if (auto const place = mark.item ? picture.PlaceOf(*mark.item) : std::nullopt)
            DrawMark(context, *place);
    }
    EndPaint(window, paint);
}

void BarMenuView::DrawMark(DeviceContext& context, Rect place) const
{
    constexpr int width = 2;
    if (mark.side == DropPlace::into)
        return FrameRect(context, place, GetSysColorBrush(COLOR_HIGHLIGHT));
    bool const isFirst = mark.side == DropPlace::before;
    // Items of the bar stand side by side, so the mark is an upright line; in a popup they are
    // stacked, so it lies flat. Starting one pixel before the edge centres the line on it: an edge
    // at 100 gives pixels 99 and 100.
    if (mark.item->parent->IsMainObject())
        place = RectAt({ (isFirst ? place.left : place.right) - 1, place.top }, { width, place.Height() });
    else
        place = RectAt({ place.left, (isFirst ? place.top : place.bottom) - 1 }, { place.Width(), width });
    FillRect(context, place, GetSysColorBrush(COLOR_HIGHLIGHT));
}

// Items

BarMenuView::Shown BarMenuView::Current() const
{
    auto const& item = *CurrentMenuItem(painter);
    return { item.GetClassRef(), item.parent ? item.parent->GetClassRef() : ClassRef() };
}

void BarMenuView::Refresh(Stale stale)
{
    auto& menu = *painter.mainObject;
    auto const& current = *CurrentMenuItem(painter);
    if (stale == Stale::items) {
        frame.SetTitle(GetTitle(painter));
        frame.SetShortTitle("Menu Bar");
    }
    // The edited item has been deleted, so there is nothing left to take the text.
    if (edited && !painter.controlList.Find(edited))
        EndField(End::giveUp);
    // When the item whose popup was open is gone, or none was, only the bar remains.
    auto const* last = open ? painter.controlList.Find(open) : nullptr;
    if (!last)
        last = &menu;
    // What has become current comes into sight, and so does the current item in its new place.
    bool const isOther = std::exchange(shown, Current()) != Current();
    // The awaited second click was meant for the item that was current before.
    if (isOther)
        secondClick.Forget();
    // The popups opened must reach the menu of the new current item. If its parent already holds
    // the open one, the deeper popup stays.
    if (isOther && current.parent && !current.parent->Holds(*last))
        last = current.parent;
    open = last->GetClassRef();
    picture.LayOut(painter, *last, GetClientRect(window).right);
    // The scroll ranges must fit the new layout before ScrollTo sets a position, because Windows
    // limits positions to the range.
    FitScrollBars();
    if (isOther)
        ScrollTo(current);
    InvalidateRect(window);
}

void BarMenuView::Open(ControlObject const& menu)
{
    open = menu.GetClassRef();
    // With the current item noted as already shown, Refresh sees no change and neither replaces
    // the popup set here nor scrolls.
    shown = Current();
    RefreshLater(Stale::items);
    // Done at once, since GoTo asks for places in the new layout straight afterwards.
    RefreshNow();
}

// Scrolling

void BarMenuView::FitScrollBars()
{
    Rect const client = GetClientRect(window);
    Size const size = picture.GetSize();
    Point const before = Scrolled();
    // The last position Windows allows is max - page + 1. A picture 300 wide in a window of 200
    // gives max 299 and page 200, so scrolling ends at 100, with the right edge just in sight.
    SetScrollInfo(window, SB_HORZ,
        { .max = std::max(size.width - 1, 0), .page = client.Width(), .position = before.x });
    SetScrollInfo(window, SB_VERT,
        { .max = std::max(size.height - 1, 0), .page = client.Height(), .position = before.y });
}

void BarMenuView::Scroll(int bar, int code)
{
    Point const before = Scrolled();
    SetScrollPos(
        window, bar, ScrolledPosition(GetScrollInfo(window, bar), code, GetSystemMetrics(SM_CYMENU)));
    if (Window const edit = LabelField()) { // stays on its item
        // The field moves against the scrolling: at y 40, when the position goes from 0 to 19, it
        // lands at 40 + 0 - 19 = 21.
        Point const place = ScreenToClient(window, GetWindowRect(edit).TopLeft()) + before - Scrolled();
        SetWindowPos(edit, {}, place.x, place.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    InvalidateRect(window);
}

void BarMenuView::ScrollTo(ControlObject const& item)
{
    auto const place = picture.PlaceOf(item);
    if (!place)
        return;
    Rect const client = GetClientRect(window);
    auto const scroll = [&](int bar, int begin, int end, int room) {
        int const position = GetScrollPos(window, bar);
        // Scrolls no further than needed. With room for 200 at position 0, an item from 180 to 260
        // gives max(0, 60) = 60; one that begins at 30 while the position is 50 gives 30; one in
        // full sight leaves the position alone.
        SetScrollPos(window, bar, begin < position ? begin : std::max(position, end - room));
    };
    scroll(SB_HORZ, place->left, place->right, client.right);
    scroll(SB_VERT, place->top, place->bottom, client.bottom);
}

// Mouse

void BarMenuView::Press(Point at)
{
    // Focus and current item are noted first, since the lines below change both, and Release
    // decides by how they were before the press.
    press = { true, GetFocus() != window, at, CurrentMenuItem(painter) };
    SetFocus(window); // what is typed anywhere is taken over
    SetCapture(window);
    auto* const item = ItemAt(at);
    // Selected at the press already, so that a drag takes this item along. An item of an existing
    // selection is left alone, so that several can be dragged together.
    if (item && !painter.selectionList.Contains(*item) && !IsDown(VK_SHIFT) && !IsDown(VK_CONTROL))
        SelectMenuItem(painter, *item, Pick::only);
}

void BarMenuView::Pull(Point at)
{
    constexpr int reach = 6;
    // A move of up to 6 pixels either way still counts as a click; the seventh starts the drag.
    if (!press.isDown || (std::abs(at.x - press.at.x) <= reach && std::abs(at.y - press.at.y) <= reach))
        return;
    ReleaseCapture();
    if (ItemAt(press.at))
        DragSelection();
}

void BarMenuView::Release(Point at)
{
    // No press is open after a drag or a double click, so their release does nothing.
    if (!press.isDown)
        return;
    ReleaseCapture(); // which ends the press
    auto* const item = ItemAt(at);
    if (!item)
        return;
    bool const isPlain = !IsDown(VK_SHIFT) && !IsDown(VK_CONTROL);
    MenuViewBase::Press(*item);
    bool const wasCurrent = item == press.current;
    // A click on the current item closes its popup, and so does one with Shift or Control on an
    // item that is open. A newly chosen item opens its popup, or stays in its own menu if it has
    // no children. Only a plain click on an item that was current while the view had the keyboard
    // starts the wait for retyping.
    if (picture.IsOpen(*item) && (wasCurrent || !isPlain))
        Open(*item->parent);
    else if (!wasCurrent || (isPlain && press.tookFocus))
        Open(item->GetChildren().empty() ? *item->parent : *item);
    else if (isPlain)
        secondClick.Wait(window);
}

// Keyboard

namespace {

ControlObject* FirstIn(ControlObject const& menu)
{
    return menu.GetChildren().empty() ? nullptr : menu.GetChildren().front().get();
}
ControlObject* LastIn(ControlObject const& menu)
{
    return menu.GetChildren().empty() ? nullptr : menu.GetChildren().back().get();
}
ControlObject* Beside(ControlObject const& item, int step) // round the ends
{
    // An item alone in its menu comes out as its own neighbour.
    auto* const next = step > 0 ? item.GetNext() : PreviousMenuItem(item);
    return next ? next : step > 0 ? FirstIn(*item.parent) : LastIn(*item.parent);
}

}

void BarMenuView::ShowMenuOfCurrent()
{
    auto* const item = painter.selectionList.IsEmpty() ? nullptr : CurrentMenuItem(painter);
    auto const place = item ? picture.PlaceOf(*item) : std::nullopt;
    Point const below = place ? Point { place->left, place->bottom } - Scrolled() : Point();
    ShowContextMenu(item, ClientToScreen(window, below));
}

void BarMenuView::GoTo(int key)
{
    // The codes of the four arrow keys are consecutive, from Left through Up and Right to Down.
    if (key < VK_LEFT || key > VK_DOWN)
        return;
    auto& current = *CurrentMenuItem(painter);
    bool const isBack = key == VK_LEFT || key == VK_UP, isAcross = key == VK_LEFT || key == VK_RIGHT;
    int const step = isBack ? -1 : 1;
    auto const firstOrItself
        = [](ControlObject& item) { return item.GetChildren().empty() ? &item : FirstIn(item); };
    ControlObject* next = nullptr;
    ControlObject const* opened = nullptr;
    if (current.IsMainObject())
        next = FirstIn(current);
    else if (current.parent->IsMainObject()) {
        // Left and Right go round the ends of the bar. If the current popup is open, the
        // neighbour's opens in its place, except when going round the end.
        next = isAcross ? Beside(current, step) : isBack ? LastIn(*current.parent) : FirstIn(current);
        bool const isRoundTheEnd = isBack ? !PreviousMenuItem(current) : !current.GetNext();
        if (isAcross && picture.IsOpen(current) && !isRoundTheEnd)
            opened = next;
    } else if (key == VK_RIGHT && !current.GetChildren().empty())
        next = FirstIn(current);
    else if (bool const isFirstLevel = current.parent->parent->IsMainObject(); isFirstLevel)
        next = isAcross ? firstOrItself(*Beside(*current.parent, step))
            : isBack    ? PreviousMenuItem(current)
                        : current.GetNext();
    else
        next = key == VK_LEFT ? current.parent : key == VK_RIGHT ? nullptr : Beside(current, step);
    // Up from the first and Down from the last item of such a popup both lead back to its bar
    // item.
    if (!next && !isAcross && !current.IsMainObject() && !current.parent->IsMainObject())
        next = current.parent;
    if (!next)
        return;
    SelectMenuItem(painter, *next, Pick::only);
    Open(opened ? *opened : *next->parent);
    ScrollTo(*next);
}

// Texts

void BarMenuView::EditText(MenuItemObject& item)
{
    constexpr int emptyWidth = 30, longest = 80;
    Activate();
    // The item may have changed or lie in a closed popup, so the picture is laid out anew before
    // its place is read.
    RefreshLater(Stale::items);
    RefreshNow();
    auto const place = picture.PlaceOf(item);
    if (!place)
        return;
    // Scrolling comes before the place is turned into client coordinates, which depend on the
    // scroll position.
    ScrollTo(item);
    auto const label = item.GetLabel();
    Rect const room = place->Offset(Point {} - Scrolled());
    int const width = room.Width() + (label.empty() ? emptyWidth : 0);
    // A field that would pass the right edge is moved left at full width: in a window of 200, a
    // field of 50 at 180 gets right = 200 and begins at 150.
    int const right = std::min(room.left + width, GetClientRect(window).right);
    EditField const edit(CreateWindowEx(0, "Edit", label, WS_CHILD | WS_VISIBLE | WS_BORDER | ES_AUTOHSCROLL,
        right - width, room.top, width, room.Height(), window));
    if (!edit)
        return;
    edited = item.GetClassRef();
    SetFont(edit, GetStockFont(DEFAULT_GUI_FONT));
    edit.LimitText(longest);
    edit.SelectAll();
    SetFocus(edit);
    // Hooked last, so the messages of the setup above do not reach ItemField.
    field.SubclassWindowObject(edit);
    advice.Tell(LoadString(TextId::LabelEditHint));
}

void BarMenuView::EndField(End end)
{
    // Emptied first, so a further call that arrives while the field is being removed returns at
    // once.
    auto const item = std::exchange(edited, {});
    if (!item)
        return;
    Window const edit = field.BoundWindow();
    auto const text = GetWindowText(edit);
    // Unhooked before the focus moves, or the WM_KILLFOCUS this causes would report a second end.
    field.UnsubclassWindowObject();
    // If the keyboard has already gone elsewhere, it stays there.
    if (GetFocus() == edit)
        SetFocus(window);
    DestroyWindow(edit);
    TakeText(item, text, end);
}

// Dragging

// The half of an item that comes first stands for the place before it, its end for the beginning of its own
// menu.
MenuViewBase::DropPlace BarMenuView::FindDropPlace(Point screen) const
{
    Point const at = ScreenToClient(window, screen) + Scrolled();
    auto* const item = picture.ItemAt(at);
    if (!item)
        return {};
    Rect const place = *picture.PlaceOf(*item);
    // For a bar item 100 wide, x from 0 to 49 means before, 50 to 79 behind and from 80 on into.
    // In a popup the height decides between before and behind, but the last fifth of the width
    // still means into.
    bool const isFirstHalf = item->parent->IsMainObject() ? at.x < place.Centre().x : at.y < place.Centre().y;
    return { item,
        at.x >= place.right - place.Width() / 5 ? DropPlace::into
            : isFirstHalf                       ? DropPlace::before
                                                : DropPlace::behind };
}

void BarMenuView::ShowDropMark(DropPlace place)
{
    // Redraws only when the mark changes, as this may be called at each move of the mouse.
    if (mark.item != place.item || mark.side != place.side)
        InvalidateRect(window);
    mark = place;
}

}

Ref<View> CreateBarMenuView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    // Without a PainterRecord there is no menu to show, and the result is null.
    return services.GetService<PainterRecord>() ? MakeView<BarMenuView>(services, frame, parent) : nullptr;
}
