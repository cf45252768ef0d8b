#include <algorithm>
#include <cstring>
#include <memory>
#include <string>
#include <vector>

#include "platform/CodePage.h"
#include "platform/drawing/ImageList.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/RowSelection.h"
#include "platform/windows/controls/Scrolling.h"
#include "platform/windows/controls/TabbedText.h"
#include "platform/windows/controls/TypedSearch.h"

namespace {

constexpr unsigned scrollPause = 50;
constexpr std::uintptr_t scrollTimer = 1;
constexpr int textIndent = 2, imageGap = 4;

// A list to choose from. A combo box drops one down too.
class ListBox final
    : public Control
    , private RowSelection::Rows {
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
        int image = noImage;
        bool selected = false;
    };

    bool IsOwnerDrawn() const { return HasStyle(LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE); }
    bool HasStrings() const { return !IsOwnerDrawn() || HasStyle(LBS_HASSTRINGS); }
    bool IsMultiple() const { return HasStyle(LBS_MULTIPLESEL | LBS_EXTENDEDSEL); }
    int Count() const override { return static_cast<int>(items.size()); }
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
    int FindText(int after, std::string_view, Match) const;
    template<class Matches>
    int FindItem(int after, Matches) const;

    // Selection
    LRESULT HandleSelection(unsigned message, WPARAM, LPARAM);
    LRESULT HandleSeveral(unsigned message, WPARAM, LPARAM);
    RowSelection::Kind SelectionKind() const override;
    bool IsSelected(int row) const override { return At(row).selected; }
    void SetSelected(int row, bool selected) override { At(row).selected = selected && !HasStyle(LBS_NOSEL); }
    void GiveFocus(int row) override;
    void SelectRange(int first, int last, bool selected);
    std::vector<int> Selected() const;
    void Notify(int code) const;

    // Keys and mouse
    void OnKey(int key);
    void OnChar(char);
    void GoTo(int item); // by key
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
    int Top() const { return vertical.Position(); }
    int VisibleFrom(int item) const; // how many whole ones follow
    int LastTop() const;
    void Arrange();
    void FitHeight();
    void OnScroll(unsigned message, int code);
    void ScrollSideways(int x);
    void PaintItem(DeviceContext&, int item, Rect) const;

    Window const maker;
    bool const isPart; // of a combo box, which has the focus
    std::vector<std::unique_ptr<Item>> items; // cheap to move aside for another
    TabbedText ruler;
    std::vector<int> tabStops;
    RowSelection selection { *this };
    TypedSearch search;
    ImageList images;
    int itemHeight = 0;
    int extent = 0; // pixels across
    Scrolling vertical, horizontal; // items and pixels
    bool isPressed = false;
};

Scrolling::Bar BarOf(Style style, Style wanted)
{
    return !(style & wanted)          ? Scrolling::Bar::never
        : style & LBS_DISABLENOSCROLL ? Scrolling::Bar::always
                                      : Scrolling::Bar::whenNeeded;
}

ListBox::ListBox(Window owner, CreateStruct const& create)
    : Control(owner)
    , maker(create.createParams ? *static_cast<Window const*>(create.createParams) : create.parent)
    , isPart(create.createParams != nullptr)
    , vertical(window, SB_VERT, BarOf(create.style, WS_VSCROLL))
    , horizontal(window, SB_HORZ, BarOf(create.style, WS_HSCROLL))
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
        if (IsMultiple() && selection.Focus() < 0 && !items.empty())
            selection.SetFocus(0); // where the keys begin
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
        OnScroll(message, LOWORD(wParam));
        return 0;
    case WM_MOUSEWHEEL:
        ScrollTo(Top() - WheelLines(wParam));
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
    case LB_GETITEMIMAGE:
        return IsItem(index) ? At(index).image : LB_ERR;
    case LB_SETITEMIMAGE:
        if (!IsItem(index))
            return LB_ERR;
        At(index).image = static_cast<int>(lParam);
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
    selection.OnInserted(place);
    Arrange();
    if (place <= Top() + VisibleFrom(Top()))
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
    selection.OnRemoved(index);
    Arrange();
    Redraw();
    return Count();
}

void ListBox::Clear()
{
    for (int index = Count() - 1; index >= 0; --index)
        TellRemoved(index);
    items.clear();
    selection.Clear();
    ScrollTo(0);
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
template<class Matches>
int ListBox::FindItem(int after, Matches matches) const
{
    int const begin = IsItem(after) ? after + 1 : 0;
    for (int step = 0; step < Count(); ++step)
        if (int const index = (begin + step) % Count(); matches(At(index)))
            return index;
    return LB_ERR;
}

int ListBox::FindText(int after, std::string_view wanted, Match match) const
{
    return FindItem(after, [&](Item const& item) {
        return match == Match::whole ? sameName(item.text, wanted)
                                     : sameName(CutAtCharacter(item.text, wanted.size()), wanted);
    });
}

int ListBox::Find(int after, LPARAM textOrData, Match match) const
{
    if (HasStrings())
        return FindText(after, TextAt(textOrData), match);
    return FindItem(after,
        [textOrData](Item const& item) { return item.data == static_cast<std::uintptr_t>(textOrData); });
}

// --- Selection

LRESULT ListBox::HandleSelection(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LB_GETCURSEL:
    case LB_GETCARETINDEX:
        return selection.Focus();
    case LB_SETCURSEL:
        if (IsMultiple() || !(index == -1 || IsItem(index)))
            return LB_ERR;
        selection.Choose(index);
        return index;
    case LB_SELECTSTRING: {
        int const found = Find(index, lParam, Match::prefix);
        if (found != LB_ERR)
            selection.Choose(found);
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
        return selection.Anchor();
    case LB_SETANCHORINDEX:
        selection.SetAnchor(index);
        return LB_OKAY;
    case LB_SETCARETINDEX:
        if (!IsItem(index))
            return LB_ERR;
        if (IsMultiple())
            selection.MoveFocusTo(index);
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
        selection.SetFocus(static_cast<int>(lParam));
        selection.SetAnchor(selection.Focus());
        SelectRange(selection.Focus(), selection.Focus(), wParam != 0);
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
    selection.Select(first, last, selected);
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

RowSelection::Kind ListBox::SelectionKind() const
{
    return HasStyle(LBS_EXTENDEDSEL) ? RowSelection::Kind::extended
        : HasStyle(LBS_MULTIPLESEL)  ? RowSelection::Kind::toggled
                                     : RowSelection::Kind::one;
}

void ListBox::GiveFocus(int row)
{
    selection.SetFocus(row);
    if (IsItem(row))
        ScrollIntoView(row);
    Redraw();
}

void ListBox::ScrollIntoView(int item)
{
    int first = item; // the highest one from which on the item is seen whole
    int room = GetClientRect(window).Height() - HeightOf(item);
    while (first > 0 && (room -= HeightOf(first - 1)) >= 0)
        --first;
    ScrollTo(std::clamp(Top(), first, item));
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
        auto const answer = SendMessage(Listener(), WM_VKEYTOITEM, MAKELONG(key, selection.Focus()), window);
        if (IsItem(answer))
            GoTo(static_cast<int>(answer));
        if (answer != -1)
            return;
    }
    int const page = std::max(VisibleFrom(Top()) - 1, 1);
    if (auto const target = RowForKey(key, selection.Focus(), page, Count()))
        return GoTo(*target);
    switch (key) {
    case VK_LEFT:
    case VK_RIGHT: {
        int const direction = key == VK_LEFT ? -1 : 1;
        if (extent == 0)
            return GoTo(selection.Focus() + direction);
        return ScrollSideways(horizontal.Position() + direction * GetTextMetrics(font).averageWidth);
    }
    case VK_SPACE:
        if (selection.TurnFocused(IsDown(VK_CONTROL)))
            Notify(LBN_SELCHANGE);
    }
}

void ListBox::OnChar(char character)
{
    if (character == ' ' && IsMultiple())
        return;
    int const found = search.Type(character, selection.Focus(),
        [this](int after, std::string_view typed) { return FindText(after, typed, Match::prefix); });
    if (found != LB_ERR)
        GoTo(found);
}

void ListBox::GoTo(int item)
{
    if (selection.Step(item, IsDown(VK_SHIFT), IsDown(VK_CONTROL)))
        Notify(LBN_SELCHANGE);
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
    selection.Press(item, (keys & MK_SHIFT) != 0, (keys & MK_CONTROL) != 0);
}

void ListBox::Pull(Point at)
{
    selection.Pull(at.y < 0                        ? std::max(Top() - 1, 0)
            : at.y >= GetClientRect(window).bottom ? std::min(Top() + VisibleFrom(Top()), Count() - 1)
                                                   : ItemAt(at));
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
        return Top();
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
    case LB_SETIMAGELIST:
        if (std::exchange(images, ImageList(lParam)) == images)
            return LB_OKAY;
        FontChanged();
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
    itemHeight = HasStyle(LBS_OWNERDRAWFIXED)
        ? MeasuredHeight(0, 0)
        : std::max(GetTextMetrics(font).height, GetImageSize(images).height);
    FitHeight();
    Arrange();
}

int ListBox::ItemAt(Point at) const
{
    int item = Top();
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
        for (int above = Top(); above < item; ++above)
            y += HeightOf(above);
        for (int below = item; below < Top(); ++below)
            y -= HeightOf(below);
    } else {
        y = (item - Top()) * itemHeight;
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
    if (vertical.ScrollTo(item))
        Redraw();
}

void ListBox::ScrollSideways(int x)
{
    if (horizontal.ScrollTo(x))
        Redraw();
}

void ListBox::Arrange()
{
    vertical.Fit(Count(), Count() - LastTop());
    horizontal.Fit(extent, GetClientRect(window).Width());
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

void ListBox::OnScroll(unsigned message, int code)
{
    if (message == WM_VSCROLL ? vertical.OnScroll(code)
                              : horizontal.OnScroll(code, GetTextMetrics(font).averageWidth))
        Redraw();
}

void ListBox::Paint(DeviceContext& context)
{
    auto const area = GetClientRect(window);
    FillRect(context, area, AskForColours(context, WM_CTLCOLORLISTBOX));
    SetBkMode(context, TRANSPARENT);
    SelectObject(context, font);
    for (int item = Top(), y = 0; item < Count() && y < area.bottom; ++item) {
        Rect const place { 0, y, area.right, y + HeightOf(item) };
        if (IsOwnerDrawn())
            AskParentToPaint(context,
                { .controlType = ODT_LISTBOX,
                    .rect = place.Offset({ -horizontal.Position(), 0 }),
                    .selected = At(item).selected,
                    .focused = item == selection.Focus() && GetFocus() == window,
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
    Point at { place.left + textIndent - horizontal.Position(), place.top };
    if (images) {
        auto const size = GetImageSize(images);
        DrawImage(context, images, item.image, { at.x, at.y + (place.Height() - size.height) / 2 });
        at = at + Point { size.width + imageGap, (place.Height() - GetTextMetrics(font).height) / 2 };
    }
    if (HasStyle(LBS_USETABSTOPS))
        ruler.Draw(context, at, item.text);
    else
        TextOut(context, at, item.text);
    SetTextColor(context, normal);
    if (index == selection.Focus() && GetFocus() == window)
        DrawFocusRect(context, place);
}

ControlClass const listBoxClass { "ListBox", Control::Procedure<ListBox>, CS_DBLCLKS, IDC_ARROW };
ControlClass const droppedListClass { "ComboLBox", Control::Procedure<ListBox>, CS_DBLCLKS, IDC_ARROW };

}

std::string GetListText(Window listBox, int index)
{
    return TextOfEntry(listBox, index, LB_GETTEXTLEN, LB_GETTEXT);
}
