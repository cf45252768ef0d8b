#include <algorithm>
#include <cstring>
#include <memory>
#include <string>
#include <vector>

#include "platform/windows/CodePage.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/ScrollBars.h"
#include "platform/windows/controls/TabbedText.h"

namespace {

constexpr unsigned typingPause = 1000; // after it, letters begin a new search
constexpr unsigned scrollPause = 50;
constexpr std::uintptr_t scrollTimer = 1;
constexpr int textIndent = 2;

// A list to choose from. A combo box drops one down too.
class ListBox final : public Control {
public:
    ListBox(Window, CreateStruct const&);

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void FontChanged() override;
    // A list in front of all others has an owner at most, and tells whoever made it.
    Window Listener() const override { return HasStyle(WS_POPUP) ? maker : GetParent(window); }

private:
    struct Item {
        std::string text;
        std::uintptr_t data = 0;
        int height = 0;
        bool selected = false;
    };

    bool IsOwnerDrawn() const { return HasStyle(LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE); }
    bool HasStrings() const { return !IsOwnerDrawn() || HasStyle(LBS_HASSTRINGS); }
    bool IsMultiple() const { return HasStyle(LBS_MULTIPLESEL | LBS_EXTENDEDSEL); }
    int Count() const { return static_cast<int>(items.size()); }
    bool IsItem(std::intptr_t index) const { return index >= 0 && index < Count(); }
    Item& At(std::intptr_t index) { return *items[static_cast<std::size_t>(index)]; }
    Item const& At(std::intptr_t index) const { return *items[static_cast<std::size_t>(index)]; }

    // Entries
    LRESULT HandleEntries(unsigned message, WPARAM, LPARAM);
    static constexpr int sorted = -2; // a place that the order decides
    LRESULT Insert(int place, LPARAM textOrData);
    int SortedPlace(Item const&) const;
    int Compare(Item const&, Item const&) const;
    LRESULT Remove(int index);
    void Clear();
    void TellRemoved(int index);
    int MeasuredHeight(int index, std::uintptr_t data) const;
    enum class Match { prefix, whole };
    int Find(int after, LPARAM textOrData, Match) const;

    // Selection
    LRESULT HandleSelection(unsigned message, WPARAM, LPARAM);
    LRESULT HandleSeveral(unsigned message, WPARAM, LPARAM);
    void SelectRange(int first, int last, bool selected);
    std::vector<int> Selected() const;
    void Choose(int item); // as the only one
    void MoveFocusTo(int item);
    void Notify(int code) const;

    // Keys and mouse
    void OnKey(int key);
    void OnChar(char);
    void GoTo(int item); // by key
    void ExtendTo(int item); // selects all from the anchor to it
    void Press(Point, unsigned keys);
    void Pull(Point);
    enum class Chosen { yes, no };
    void Release(Chosen);

    // Place on the screen
    LRESULT HandleLayout(unsigned message, WPARAM, LPARAM);
    int HeightOf(int item) const { return At(item).height > 0 ? At(item).height : itemHeight; }
    int ItemAt(Point) const; // the nearest one that is seen; -1 in an empty list
    Rect RectOf(int item) const;
    void ScrollTo(int item); // as the first one that is seen
    void ScrollIntoView(int item);
    int VisibleFrom(int item) const; // how many whole ones follow
    int LastTop() const;
    void Arrange();
    void FitHeight();
    void OnScroll(bool vertical, int code);
    void ScrollSideways(int x);
    void PaintItem(DeviceContext&, int item, Rect) const;

    Window const maker;
    bool const isPart; // of a combo box, which has the focus
    std::vector<std::unique_ptr<Item>> items; // cheap to move aside for another
    TabbedText ruler;
    std::vector<int> tabStops;
    int top = 0;
    int focus = -1; // the selected one of a simple list, else the one with the dotted frame
    int anchor = -1;
    int itemHeight = 0;
    int extent = 0, scrolled = 0; // pixels across
    bool const wantsVerticalBar, wantsHorizontalBar; // when there is something to scroll
    std::string typed; // for finding by the first letters
    unsigned typedAt = 0;
    bool isPressed = false;
    bool togglesItem = false; // the press did, and pulling does no more
};

ListBox::ListBox(Window owner, CreateStruct const& create)
    : Control(owner)
    , maker(create.createParams ? *static_cast<Window const*>(create.createParams) : create.parent)
    , isPart(create.createParams != nullptr)
    , wantsVerticalBar((create.style & WS_VSCROLL) != 0)
    , wantsHorizontalBar((create.style & WS_HSCROLL) != 0)
{
}

LRESULT ListBox::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        FontChanged();
        return 0;
    case WM_DESTROY:
        Clear();
        break;
    case WM_SIZE:
        FitHeight();
        Arrange();
        Redraw();
        return 0;
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        if (IsMultiple() && focus < 0 && !items.empty())
            focus = 0; // where the keys begin
        Redraw();
        Notify(message == WM_SETFOCUS ? LBN_SETFOCUS : LBN_KILLFOCUS);
        return 0;
    case WM_KEYDOWN:
        OnKey(static_cast<int>(wParam));
        return 0;
    case WM_CHAR:
        OnChar(static_cast<char>(wParam));
        return 0;
    case WM_LBUTTONDOWN:
        Press(PointOf(lParam), static_cast<unsigned>(wParam));
        return 0;
    case WM_LBUTTONDBLCLK:
        Press(PointOf(lParam), static_cast<unsigned>(wParam));
        Release(Chosen::no);
        Notify(LBN_DBLCLK);
        return 0;
    case WM_MOUSEMOVE:
        if (isPressed)
            Pull(PointOf(lParam));
        return 0;
    case WM_TIMER:
        if (isPressed)
            Pull(ScreenToClient(window, GetCursorPos()));
        return 0;
    case WM_LBUTTONUP:
        if (isPressed)
            Release(Chosen::yes);
        return 0;
    case WM_CAPTURECHANGED:
        Release(Chosen::no);
        return 0;
    case WM_VSCROLL:
    case WM_HSCROLL:
        OnScroll(message == WM_VSCROLL, LOWORD(wParam));
        return 0;
    case WM_MOUSEWHEEL:
        ScrollTo(top - WheelLines(wParam));
        return 0;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    }
    return HandleEntries(message, wParam, lParam);
}

// --- Entries

LRESULT ListBox::HandleEntries(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LB_ADDSTRING:
        return Insert(HasStyle(LBS_SORT) ? sorted : Count(), lParam);
    case LB_INSERTSTRING:
        return index == -1 ? Insert(Count(), lParam) : index <= Count() ? Insert(index, lParam) : LB_ERR;
    case LB_DELETESTRING:
        return IsItem(index) ? Remove(index) : LB_ERR;
    case LB_RESETCONTENT:
        Clear();
        Arrange();
        Redraw();
        return LB_OKAY;
    case LB_GETCOUNT:
        return Count();
    case LB_GETTEXTLEN:
        if (!IsItem(index))
            return LB_ERR;
        return static_cast<LRESULT>(HasStrings() ? At(index).text.size() : sizeof(std::uintptr_t));
    case LB_GETTEXT:
        if (!IsItem(index))
            return LB_ERR;
        if (HasStrings())
            return CopyText(At(index).text, At(index).text.size() + 1, lParam);
        std::memcpy(RecordAt<void>(lParam), &At(index).data, sizeof(std::uintptr_t));
        return sizeof(std::uintptr_t);
    case LB_GETITEMDATA:
        return IsItem(index) ? static_cast<LRESULT>(At(index).data) : LB_ERR;
    case LB_SETITEMDATA:
        if (!IsItem(index))
            return LB_ERR;
        At(index).data = static_cast<std::uintptr_t>(lParam);
        Redraw();
        return LB_OKAY;
    case LB_FINDSTRING:
        return Find(index, lParam, Match::prefix);
    case LB_FINDSTRINGEXACT:
        return Find(index, lParam, Match::whole);
    default:
        return HandleSelection(message, wParam, lParam);
    }
}

LRESULT ListBox::Insert(int place, LPARAM textOrData)
{
    Item item;
    if (HasStrings())
        item.text = TextAt(textOrData);
    else
        item.data = static_cast<std::uintptr_t>(textOrData);
    if (place == sorted)
        place = SortedPlace(item);
    if (HasStyle(LBS_OWNERDRAWVARIABLE))
        item.height = MeasuredHeight(place, item.data);
    items.insert(items.begin() + place, std::make_unique<Item>(std::move(item)));
    for (int* const kept : { &focus, &anchor })
        if (*kept >= place)
            ++*kept;
    Arrange();
    if (place <= top + VisibleFrom(top))
        Redraw();
    return place;
}

int ListBox::SortedPlace(Item const& added) const
{
    auto const place = std::upper_bound(items.begin(), items.end(), added,
        [this](Item const& a, auto const& b) { return Compare(a, *b) < 0; });
    return static_cast<int>(place - items.begin());
}

int ListBox::Compare(Item const& a, Item const& b) const
{
    if (HasStrings())
        return compareNames(a.text, b.text);
    int const id = GetDlgCtrlID(window);
    CompareItemStruct both { .controlType = ODT_LISTBOX,
        .controlId = id,
        .window = window,
        .itemData1 = a.data,
        .itemData2 = b.data };
    return static_cast<int>(SendMessage(Listener(), WM_COMPAREITEM, id, &both));
}

LRESULT ListBox::Remove(int index)
{
    TellRemoved(index);
    items.erase(items.begin() + index);
    for (int* const kept : { &focus, &anchor })
        if (*kept == index)
            *kept = -1;
        else if (*kept > index)
            --*kept;
    Arrange();
    Redraw();
    return Count();
}

void ListBox::Clear()
{
    for (int index = Count() - 1; index >= 0; --index)
        TellRemoved(index);
    items.clear();
    focus = anchor = -1;
    top = 0;
}

void ListBox::TellRemoved(int index)
{
    if (!IsOwnerDrawn() && At(index).data == 0)
        return;
    int const id = GetDlgCtrlID(window);
    DeleteItemStruct item { .controlType = ODT_LISTBOX,
        .controlId = id,
        .itemId = index,
        .window = window,
        .itemData = At(index).data };
    SendMessage(Listener(), WM_DELETEITEM, id, &item);
}

int ListBox::MeasuredHeight(int index, std::uintptr_t data) const
{
    int const id = GetDlgCtrlID(window);
    MeasureItemStruct item { .controlType = ODT_LISTBOX,
        .controlId = id,
        .itemId = index,
        .itemWidth = GetClientRect(window).Width(),
        .itemHeight = GetTextMetrics(font).height,
        .itemData = data };
    SendMessage(Listener(), WM_MEASUREITEM, id, &item);
    return std::max(item.itemHeight, 1);
}

// Begins behind `after` and goes on at the top.
int ListBox::Find(int after, LPARAM textOrData, Match match) const
{
    auto const matches = [&](Item const& item) {
        if (!HasStrings())
            return item.data == static_cast<std::uintptr_t>(textOrData);
        auto const wanted = TextAt(textOrData);
        return match == Match::whole ? sameName(item.text, wanted)
                                     : sameName(CutAtCharacter(item.text, wanted.size()), wanted);
    };
    int const begin = IsItem(after) ? after + 1 : 0;
    for (int step = 0; step < Count(); ++step)
        if (int const index = (begin + step) % Count(); matches(At(index)))
            return index;
    return LB_ERR;
}

// --- Selection

LRESULT ListBox::HandleSelection(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LB_GETCURSEL:
        return focus;
    case LB_SETCURSEL:
        if (IsMultiple() || !(index == -1 || IsItem(index)))
            return LB_ERR;
        Choose(index);
        return index;
    case LB_SELECTSTRING: {
        int const found = Find(index, lParam, Match::prefix);
        if (found != LB_ERR)
            Choose(found);
        return found;
    }
    case LB_GETSEL:
        return IsItem(index) ? At(index).selected : LB_ERR;
    case LB_SETSEL:
    case LB_SELITEMRANGE:
    case LB_SELITEMRANGEEX:
    case LB_GETSELCOUNT:
    case LB_GETSELITEMS:
        return IsMultiple() ? HandleSeveral(message, wParam, lParam) : LB_ERR;
    case LB_GETANCHORINDEX:
        return anchor;
    case LB_SETANCHORINDEX:
        anchor = index;
        return LB_OKAY;
    case LB_GETCARETINDEX:
        return focus;
    case LB_SETCARETINDEX:
        if (!IsItem(index))
            return LB_ERR;
        if (IsMultiple())
            MoveFocusTo(index);
        else
            ScrollIntoView(index);
        return LB_OKAY;
    default:
        return HandleLayout(message, wParam, lParam);
    }
}

// For lists in which several entries can be selected.
LRESULT ListBox::HandleSeveral(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LB_SETSEL:
        if (lParam == -1) {
            SelectRange(0, Count() - 1, wParam != 0);
            return LB_OKAY;
        }
        if (!IsItem(lParam))
            return LB_ERR;
        focus = anchor = static_cast<int>(lParam);
        SelectRange(focus, focus, wParam != 0);
        return LB_OKAY;
    case LB_SELITEMRANGE:
        SelectRange(LOWORD(lParam), HIWORD(lParam), wParam != 0);
        return LB_OKAY;
    case LB_SELITEMRANGEEX:
        SelectRange(index, static_cast<int>(lParam), index <= lParam);
        return LB_OKAY;
    case LB_GETSELCOUNT:
        return static_cast<LRESULT>(Selected().size());
    default: { // LB_GETSELITEMS
        auto const selected = Selected();
        auto const count = std::min(selected.size(), static_cast<std::size_t>(wParam));
        std::copy_n(selected.begin(), count, RecordAt<int>(lParam));
        return static_cast<LRESULT>(count);
    }
    }
}

void ListBox::SelectRange(int first, int last, bool selected)
{
    if (first > last)
        std::swap(first, last);
    for (int index = std::max(first, 0); index <= std::min(last, Count() - 1); ++index)
        At(index).selected = selected;
    Redraw();
}

std::vector<int> ListBox::Selected() const
{
    std::vector<int> selected;
    for (int index = 0; index < Count(); ++index)
        if (At(index).selected)
            selected.push_back(index);
    return selected;
}

void ListBox::Choose(int item)
{
    if (IsMultiple())
        SelectRange(0, Count() - 1, false);
    else if (IsItem(focus))
        At(focus).selected = false;
    anchor = item;
    if (IsItem(item)) {
        At(item).selected = !HasStyle(LBS_NOSEL);
        MoveFocusTo(item);
    } else {
        focus = -1;
        Redraw();
    }
}

void ListBox::MoveFocusTo(int item)
{
    focus = item;
    ScrollIntoView(item);
    Redraw();
}

void ListBox::ScrollIntoView(int item)
{
    int first = item; // the highest one from which on the item is seen whole
    int room = GetClientRect(window).Height() - HeightOf(item);
    while (first > 0 && (room -= HeightOf(first - 1)) >= 0)
        --first;
    ScrollTo(std::clamp(top, first, item));
}

void ListBox::Notify(int code) const
{
    if (HasStyle(LBS_NOTIFY))
        NotifyParent(code);
}

// --- Keys and mouse

void ListBox::OnKey(int key)
{
    if (HasStyle(LBS_WANTKEYBOARDINPUT)) {
        auto const answer = SendMessage(Listener(), WM_VKEYTOITEM, MAKELONG(key, focus), window);
        if (IsItem(answer))
            GoTo(static_cast<int>(answer));
        if (answer != -1)
            return;
    }
    int const page = std::max(VisibleFrom(top) - 1, 1);
    int const character = GetTextMetrics(font).averageWidth;
    switch (key) {
    case VK_UP:
        return GoTo(focus - 1);
    case VK_DOWN:
        return GoTo(focus + 1);
    case VK_PRIOR:
        return GoTo(focus - page);
    case VK_NEXT:
        return GoTo(focus + page);
    case VK_HOME:
        return GoTo(0);
    case VK_END:
        return GoTo(Count() - 1);
    case VK_LEFT:
        return extent > 0 ? ScrollSideways(scrolled - character) : GoTo(focus - 1);
    case VK_RIGHT:
        return extent > 0 ? ScrollSideways(scrolled + character) : GoTo(focus + 1);
    case VK_SPACE:
        if (!IsMultiple() || !IsItem(focus))
            return;
        SelectRange(focus, focus, HasStyle(LBS_EXTENDEDSEL) || !At(focus).selected);
        Notify(LBN_SELCHANGE);
    }
}

void ListBox::OnChar(char character)
{
    auto const byte = static_cast<unsigned char>(character);
    if (byte < ' ' || (byte == ' ' && (typed.empty() || IsMultiple())))
        return;
    auto const now = GetTickCount();
    if (now - typedAt > typingPause)
        typed.clear();
    typedAt = now;
    typed += character;
    int found
        = Find(typed.size() > 1 ? focus - 1 : focus, reinterpret_cast<LPARAM>(typed.c_str()), Match::prefix);
    if (found == LB_ERR) { // the same letter again and again goes from one to the next
        typed = character;
        found = Find(focus, reinterpret_cast<LPARAM>(typed.c_str()), Match::prefix);
    }
    if (found != LB_ERR)
        GoTo(found);
}

void ListBox::GoTo(int item)
{
    if (items.empty())
        return;
    item = std::clamp(item, 0, Count() - 1);
    if (item == focus && At(item).selected)
        return;
    if (HasStyle(LBS_MULTIPLESEL) && !HasStyle(LBS_EXTENDEDSEL))
        return MoveFocusTo(item);
    if (HasStyle(LBS_EXTENDEDSEL) && IsDown(VK_SHIFT))
        ExtendTo(item);
    else
        Choose(item);
    Notify(LBN_SELCHANGE);
}

void ListBox::ExtendTo(int item)
{
    int const from = IsItem(anchor) ? anchor : item;
    SelectRange(0, Count() - 1, false);
    SelectRange(from, item, true);
    anchor = from;
    MoveFocusTo(item);
}

void ListBox::Press(Point at, unsigned keys)
{
    if (!isPart)
        SetFocus(window);
    int const item = ItemAt(at);
    if (!IsItem(item) || at.y >= RectOf(item).bottom)
        return;
    SetCapture(window);
    SetTimer(window, scrollTimer, scrollPause);
    isPressed = true;
    bool const extended = HasStyle(LBS_EXTENDEDSEL);
    togglesItem = IsMultiple() && (!extended || (keys & MK_CONTROL));
    if (togglesItem) {
        anchor = item;
        SelectRange(item, item, !At(item).selected);
        MoveFocusTo(item);
    } else if (extended && (keys & MK_SHIFT)) {
        ExtendTo(item);
    } else {
        Choose(item);
    }
}

void ListBox::Pull(Point at)
{
    int const item = at.y < 0                  ? std::max(top - 1, 0)
        : at.y >= GetClientRect(window).bottom ? std::min(top + VisibleFrom(top), Count() - 1)
                                               : ItemAt(at);
    if (togglesItem || item == focus || !IsItem(item))
        return;
    if (HasStyle(LBS_EXTENDEDSEL))
        ExtendTo(item);
    else
        Choose(item);
}

void ListBox::Release(Chosen chosen)
{
    if (!std::exchange(isPressed, false))
        return;
    KillTimer(window, scrollTimer);
    if (GetCapture() == window)
        ReleaseCapture();
    if (chosen == Chosen::yes)
        Notify(LBN_SELCHANGE);
}

// --- Place on the screen

LRESULT ListBox::HandleLayout(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LB_GETTOPINDEX:
        return top;
    case LB_SETTOPINDEX:
        ScrollTo(index);
        return IsItem(index) ? LB_OKAY : LB_ERR;
    case LB_GETITEMRECT:
        if (!IsItem(index))
            return LB_ERR;
        *RecordAt<Rect>(lParam) = RectOf(index);
        return LB_OKAY;
    case LB_ITEMFROMPOINT: {
        auto const at = PointOf(lParam);
        return MAKELONG(ItemAt(at), !GetClientRect(window).Contains(at));
    }
    case LB_GETITEMHEIGHT:
        return HasStyle(LBS_OWNERDRAWVARIABLE) && IsItem(index) ? HeightOf(index) : itemHeight;
    case LB_SETITEMHEIGHT:
        if (HasStyle(LBS_OWNERDRAWVARIABLE) && IsItem(index))
            At(index).height = static_cast<int>(lParam);
        else
            itemHeight = std::max(static_cast<int>(lParam), 1);
        Arrange();
        Redraw();
        return LB_OKAY;
    case LB_SETTABSTOPS: {
        auto const* const stops = RecordAt<int const>(lParam);
        tabStops.assign(stops, stops + (stops ? wParam : 0));
        ruler = TabbedText(font, tabStops);
        Redraw();
        return 1;
    }
    case LB_GETHORIZONTALEXTENT:
        return extent;
    case LB_SETHORIZONTALEXTENT:
        extent = std::max(index, 0);
        Arrange();
        return 0;
    default:
        return Control::Handle(message, wParam, lParam);
    }
}

void ListBox::FontChanged()
{
    ruler = TabbedText(font, tabStops);
    itemHeight = HasStyle(LBS_OWNERDRAWFIXED) ? MeasuredHeight(0, 0) : GetTextMetrics(font).height;
    FitHeight();
    Arrange();
}

int ListBox::ItemAt(Point at) const
{
    int item = top;
    for (int y = 0; item < Count() - 1; ++item) {
        y += HeightOf(item);
        if (at.y < y)
            break;
    }
    return IsItem(item) ? item : -1;
}

Rect ListBox::RectOf(int item) const
{
    int y = 0;
    if (HasStyle(LBS_OWNERDRAWVARIABLE)) {
        for (int above = top; above < item; ++above)
            y += HeightOf(above);
        for (int below = item; below < top; ++below)
            y -= HeightOf(below);
    } else {
        y = (item - top) * itemHeight;
    }
    return { 0, y, GetClientRect(window).right, y + HeightOf(item) };
}

int ListBox::VisibleFrom(int item) const
{
    int const room = GetClientRect(window).Height();
    int visible = 0;
    for (int y = 0; item < Count() && (y += HeightOf(item)) <= room; ++item)
        ++visible;
    return std::max(visible, 1);
}

int ListBox::LastTop() const
{
    int room = GetClientRect(window).Height();
    int item = Count();
    while (item > 0 && (room -= HeightOf(item - 1)) >= 0)
        --item;
    return std::max(std::min(item, Count() - 1), 0);
}

void ListBox::ScrollTo(int item)
{
    int const wanted = std::clamp(item, 0, LastTop());
    if (std::exchange(top, wanted) == wanted)
        return;
    Arrange();
    Redraw();
}

void ListBox::ScrollSideways(int x)
{
    int const wanted = std::clamp(x, 0, std::max(0, extent - GetClientRect(window).Width()));
    if (std::exchange(scrolled, wanted) == wanted)
        return;
    Arrange();
    Redraw();
}

// Brings the scroll bars in line with what there is to see.
void ListBox::Arrange()
{
    int const lastTop = LastTop();
    top = std::clamp(top, 0, lastTop);
    if (wantsVerticalBar) {
        bool const shown = lastTop > 0 || HasStyle(LBS_DISABLENOSCROLL);
        ShowScrollBar(window, SB_VERT, shown);
        if (shown)
            SetScrollInfo(window, SB_VERT,
                { .min = 0, .max = std::max(Count() - 1, 0), .page = Count() - lastTop, .position = top });
    }
    if (wantsHorizontalBar) {
        int const width = GetClientRect(window).Width();
        bool const shown = extent > width || HasStyle(LBS_DISABLENOSCROLL);
        ShowScrollBar(window, SB_HORZ, shown);
        if (shown)
            SetScrollInfo(
                window, SB_HORZ, { .min = 0, .max = extent - 1, .page = width, .position = scrolled });
    }
}

// Unless the style says otherwise, a list shows whole entries only.
void ListBox::FitHeight()
{
    if (HasStyle(LBS_NOINTEGRALHEIGHT | LBS_OWNERDRAWVARIABLE) || itemHeight == 0)
        return;
    int const client = GetClientRect(window).Height(), rest = client % itemHeight;
    if (rest == 0 || client < itemHeight)
        return;
    auto const place = GetWindowRect(window);
    SetWindowPos(
        window, {}, 0, 0, place.Width(), place.Height() - rest, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void ListBox::OnScroll(bool vertical, int code)
{
    auto const info = GetScrollInfo(window, vertical ? SB_VERT : SB_HORZ);
    int const position = ScrolledPosition(info, code, vertical ? 1 : GetTextMetrics(font).averageWidth);
    if (vertical)
        ScrollTo(position);
    else
        ScrollSideways(position);
}

void ListBox::Paint(DeviceContext& context)
{
    auto const area = GetClientRect(window);
    FillRect(context, area, AskForColours(context, WM_CTLCOLORLISTBOX));
    SetBkMode(context, TRANSPARENT);
    SelectObject(context, font);
    for (int item = top, y = 0; item < Count() && y < area.bottom; ++item) {
        Rect const place { 0, y, area.right, y + HeightOf(item) };
        if (IsOwnerDrawn())
            AskParentToPaint(context,
                { .controlType = ODT_LISTBOX,
                    .rect = place.Offset({ -scrolled, 0 }),
                    .selected = At(item).selected,
                    .focused = item == focus && GetFocus() == window,
                    .index = item,
                    .data = At(item).data });
        else
            PaintItem(context, item, place);
        y = place.bottom;
    }
}

void ListBox::PaintItem(DeviceContext& context, int index, Rect place) const
{
    auto const& item = At(index);
    Colour const normal = SetTextColor(context, GetSysColor(COLOR_HIGHLIGHTTEXT));
    if (item.selected)
        FillRect(
            context, place, GetSysColorBrush(IsWindowEnabled(window) ? COLOR_HIGHLIGHT : COLOR_BTNSHADOW));
    else
        SetTextColor(context, IsWindowEnabled(window) ? normal : GetSysColor(COLOR_GRAYTEXT));
    Point const at { place.left + textIndent - scrolled, place.top };
    if (HasStyle(LBS_USETABSTOPS))
        ruler.Draw(context, at, item.text);
    else
        TextOut(context, at, item.text);
    SetTextColor(context, normal);
    if (index == focus && GetFocus() == window)
        DrawFocusRect(context, place);
}

ControlClass const listBoxClass { "ListBox", Control::Procedure<ListBox>, CS_DBLCLKS, IDC_ARROW };
ControlClass const droppedListClass { "ComboLBox", Control::Procedure<ListBox>, CS_DBLCLKS, IDC_ARROW };

}

std::string GetListText(Window listBox, int index)
{
    return TextOfEntry(listBox, index, LB_GETTEXTLEN, LB_GETTEXT);
}
