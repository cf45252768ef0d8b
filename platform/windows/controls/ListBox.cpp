#include "platform/CodePage.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/ListBoxControl.h"

#include <algorithm>
#include <cstring>

static Scrolling::Bar BarOf(Style style, Style wanted)
{
    return !(style & wanted)          ? Scrolling::Bar::never
        : style & LBS_DISABLENOSCROLL ? Scrolling::Bar::always
                                      : Scrolling::Bar::whenNeeded;
}

ListBoxControl::ListBoxControl(Window owner, CreateStruct const& create)
    : RowWindow(owner, BarOf(create.style, WS_VSCROLL), BarOf(create.style, WS_HSCROLL))
    , maker(create.createParams ? *static_cast<Window const*>(create.createParams) : create.parent)
    , isPart(create.createParams != nullptr)
{
}

LRESULT ListBoxControl::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_DESTROY)
        Clear();
    return HandleEntries(message, wParam, lParam);
}

void ListBoxControl::OnFocusChanged(bool gained, Window)
{
    if (IsMultiple() && selection.Focus() < 0 && !items.empty())
        selection.SetFocus(0); // where the keys begin
    Redraw();
    Notify(gained ? LBN_SETFOCUS : LBN_KILLFOCUS);
}

// --- Entries

LRESULT ListBoxControl::HandleEntries(unsigned message, WPARAM wParam, LPARAM lParam)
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

LRESULT ListBoxControl::Insert(int place, LPARAM textOrData)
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

int ListBoxControl::SortedPlace(Item const& added) const
{
    auto const place = std::upper_bound(items.begin(), items.end(), added,
        [this](Item const& a, auto const& b) { return Compare(a, *b) < 0; });
    return static_cast<int>(place - items.begin());
}

int ListBoxControl::Compare(Item const& a, Item const& b) const
{
    if (HasStrings())
        return CompareTexts(a.text, b.text);
    int const id = GetDlgCtrlID(window);
    CompareItemStruct both { .controlType = ODT_LISTBOX,
        .controlId = id,
        .window = window,
        .itemData1 = a.data,
        .itemData2 = b.data };
    return static_cast<int>(SendMessage(Listener(), WM_COMPAREITEM, id, &both));
}

LRESULT ListBoxControl::Remove(int index)
{
    TellRemoved(index);
    items.erase(items.begin() + index);
    selection.OnRemoved(index);
    Arrange();
    Redraw();
    return Count();
}

void ListBoxControl::Clear()
{
    for (int index = Count() - 1; index >= 0; --index)
        TellRemoved(index);
    items.clear();
    selection.Clear();
    ScrollTo(0);
}

void ListBoxControl::TellRemoved(int index)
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

int ListBoxControl::MeasuredHeight(int index, std::uintptr_t data) const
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
int ListBoxControl::FindItem(int after, Matches matches) const
{
    int const begin = IsItem(after) ? after + 1 : 0;
    for (int step = 0; step < Count(); ++step)
        if (int const index = (begin + step) % Count(); matches(At(index)))
            return index;
    return LB_ERR;
}

int ListBoxControl::FindText(int after, std::string_view wanted, Match match) const
{
    return FindItem(after, [&](Item const& item) {
        return match == Match::whole ? SameName(item.text, wanted)
                                     : SameText(CutAtCharacter(item.text, wanted.size()), wanted);
    });
}

int ListBoxControl::Find(int after, LPARAM textOrData, Match match) const
{
    if (HasStrings())
        return FindText(after, TextAt(textOrData), match);
    return FindItem(after,
        [textOrData](Item const& item) { return item.data == static_cast<std::uintptr_t>(textOrData); });
}

// --- Selection

LRESULT ListBoxControl::HandleSelection(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LB_GETCURSEL:
        return selection.Focus();
    case LB_SETCURSEL:
        if (IsMultiple() || !(index == -1 || IsItem(index)))
            return LB_ERR;
        selection.Choose(index);
        return index;
    case LB_GETSEL:
        return IsItem(index) ? At(index).selected : LB_ERR;
    case LB_SETSEL:
    case LB_SELITEMRANGE:
    case LB_GETSELCOUNT:
    case LB_GETSELITEMS:
        return IsMultiple() ? HandleSeveral(message, wParam, lParam) : LB_ERR;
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
LRESULT ListBoxControl::HandleSeveral(unsigned message, WPARAM wParam, LPARAM lParam)
{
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

void ListBoxControl::SelectRange(int first, int last, bool selected)
{
    selection.Select(first, last, selected);
    Redraw();
}

std::vector<int> ListBoxControl::Selected() const
{
    std::vector<int> selected;
    for (int index = 0; index < Count(); ++index)
        if (At(index).selected)
            selected.push_back(index);
    return selected;
}

RowSelection::Kind ListBoxControl::SelectionKind() const
{
    return HasStyle(LBS_EXTENDEDSEL) ? RowSelection::Kind::extended
        : HasStyle(LBS_MULTIPLESEL)  ? RowSelection::Kind::toggled
                                     : RowSelection::Kind::one;
}

void ListBoxControl::GiveFocus(int row)
{
    selection.SetFocus(row);
    if (IsItem(row))
        ScrollIntoView(row);
    Redraw();
}

void ListBoxControl::ScrollIntoView(int item)
{
    int first = item; // the highest one from which on the item is seen whole
    int room = GetClientRect(window).Height() - HeightOf(item);
    while (first > 0 && (room -= HeightOf(first - 1)) >= 0)
        --first;
    ScrollTo(std::clamp(Top(), first, item));
}

void ListBoxControl::Notify(int code) const
{
    if (HasStyle(LBS_NOTIFY))
        NotifyParent(code);
}

static ControlClass const listBoxClass { "ListBox", Control::Procedure<ListBoxControl>, CS_DBLCLKS,
    IDC_ARROW };
static ControlClass const droppedListClass { "ComboLBox", Control::Procedure<ListBoxControl>, CS_DBLCLKS,
    IDC_ARROW };

std::string ListBox::TextOf(int index) const { return TextOfEntry(*this, index, LB_GETTEXTLEN, LB_GETTEXT); }
