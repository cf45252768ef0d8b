#include "platform/CodePage.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/ListViewControl.h"
#include "platform/windows/controls/RowParts.h"

#include <algorithm>
#include <utility>

LRESULT ListViewControl::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_DESTROY)
        Clear();
    return HandleItems(message, wParam, lParam);
}

LRESULT ListViewControl::Tell(int code, int index, Point at) const
{
    ListViewNotify note { .item = index, .at = at };
    if (IsItem(index)) {
        note.data = At(index).data;
        note.newState = note.oldState = StateAt(index);
    }
    return Notify(code, note);
}

// --- Items

LRESULT ListViewControl::HandleItems(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LVM_GETITEMCOUNT:
        return Count();
    case LVM_INSERTITEM:
        return Insert(*RecordAt<ListViewItem const>(lParam));
    case LVM_DELETEITEM:
        return Remove(index);
    case LVM_DELETEALLITEMS:
        Clear();
        Arrange();
        Redraw();
        return 1;
    case LVM_GETITEM: {
        auto& item = *RecordAt<ListViewItem>(lParam);
        if (!IsItem(item.item))
            return 0;
        Describe(item);
        return 1;
    }
    case LVM_SETITEM:
    case LVM_SETITEMTEXT: {
        auto const& item = *RecordAt<ListViewItem const>(lParam);
        if (!IsItem(item.item) || item.column < 0 || (item.column > 0 && item.column >= header.Count()))
            return 0;
        Change(item, message == LVM_SETITEMTEXT ? unsigned { LVIF_TEXT } : item.mask);
        return 1;
    }
    case LVM_FINDITEM:
        return Find(index, *RecordAt<ListViewFind const>(lParam));
    case LVM_SORTITEMS:
        Sort(reinterpret_cast<ListViewCompare>(lParam), static_cast<LPARAM>(wParam));
        return 1;
    case LVM_SETIMAGELIST:
        return SetImages(wParam, ImageList(lParam));
    default:
        return HandleStates(message, wParam, lParam);
    }
}

int ListViewControl::Insert(ListViewItem const& given)
{
    int place = std::clamp(given.item, 0, Count());
    if (HasStyle(LVS_SORTASCENDING | LVS_SORTDESCENDING))
        place = SortedPlace(given.text);
    auto item = std::make_unique<Item>();
    item->text = given.text;
    item->image = given.image;
    item->data = given.data;
    item->state = given.state & ~(LVIS_FOCUSED | LVIS_SELECTED);
    if (HasExtended(LVS_EX_CHECKBOXES) && StateOf(item->state) == 0)
        item->state |= INDEXTOSTATEIMAGEMASK(1);
    items.insert(items.begin() + place, std::move(item));
    selection.OnInserted(place);
    for (int* const kept : { &hot, &edited })
        *kept += *kept >= place;
    Layout().NoteLabel(given.text);
    Arrange();
    Redraw();
    if (unsigned const state = given.state & (LVIS_FOCUSED | LVIS_SELECTED))
        SetState(place, state, state);
    return place;
}

int ListViewControl::SortedPlace(std::string_view text) const
{
    bool const ascending = HasStyle(LVS_SORTASCENDING);
    auto const place = std::upper_bound(
        items.begin(), items.end(), text, [ascending](std::string_view added, auto const& item) {
            int const order = CompareTexts(added, item->text);
            return ascending ? order < 0 : order > 0;
        });
    return static_cast<int>(place - items.begin());
}

bool ListViewControl::Remove(int index)
{
    if (!IsItem(index))
        return false;
    if (edited == index)
        editor.Drop();
    Tell(LVN_DELETEITEM, index);
    if (!IsItem(index)) // the parent has emptied the list
        return true;
    placedByHand -= At(index).place.has_value();
    items.erase(items.begin() + index);
    selection.OnRemoved(index);
    for (int* const kept : { &hot, &edited })
        *kept = *kept == index ? -1 : *kept - (*kept > index);
    Arrange();
    Redraw();
    return true;
}

void ListViewControl::Clear()
{
    editor.Drop();
    while (!items.empty()) {
        auto const* const last = items.back().get();
        Tell(LVN_DELETEITEM, Count() - 1);
        if (!items.empty() && items.back().get() == last)
            items.pop_back();
    }
    selection.Clear();
    hot = edited = -1;
    placedByHand = 0;
    Layout().Forget();
}

void ListViewControl::Describe(ListViewItem& wanted) const
{
    auto const& item = At(wanted.item);
    wanted.text = wanted.column < 0 ? std::string_view() : item.TextOf(wanted.column);
    wanted.image = item.image;
    wanted.data = item.data;
    wanted.state = StateAt(wanted.item);
}

void ListViewControl::Change(ListViewItem const& given, unsigned mask)
{
    auto& item = At(given.item);
    if (mask & LVIF_TEXT) {
        auto const column = static_cast<std::size_t>(given.column);
        if (column > item.others.size())
            item.others.resize(column);
        (column == 0 ? item.text : item.others[column - 1]) = given.text;
        if (column == 0)
            Layout().NoteLabel(given.text);
    }
    if (mask & LVIF_IMAGE)
        item.image = given.image;
    if (mask & LVIF_PARAM)
        item.data = given.data;
    Redraw();
    if (mask & LVIF_STATE)
        SetState(given.item, given.state, given.stateMask);
}

// Begins behind `after` and goes on at the top.
int ListViewControl::Find(int after, ListViewFind const& wanted) const
{
    auto const matches = [&wanted](Item const& item) {
        if (!wanted.text)
            return item.data == wanted.data;
        return wanted.partial ? SameText(CutAtCharacter(item.text, wanted.text->size()), *wanted.text)
                              : SameName(item.text, *wanted.text);
    };
    int const begin = IsItem(after) ? after + 1 : 0;
    for (int step = 0; step < Count(); ++step)
        if (int const index = (begin + step) % Count(); matches(At(index)))
            return index;
    return -1;
}

void ListViewControl::Sort(ListViewCompare compare, LPARAM parameter)
{
    editor.End(true);
    auto const itemAt = [this](int index) { return IsItem(index) ? &At(index) : nullptr; };
    Item const* const focused = itemAt(selection.Focus());
    Item const* const anchor = itemAt(selection.Anchor());
    std::ranges::stable_sort(items, [compare, parameter](auto const& a, auto const& b) {
        return compare(a->data, b->data, parameter) < 0;
    });
    for (int index = 0; index < Count(); ++index) {
        if (&At(index) == focused)
            selection.SetFocus(index);
        if (&At(index) == anchor)
            selection.SetAnchor(index);
    }
    Redraw();
}

// --- States

LRESULT ListViewControl::HandleStates(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const index = static_cast<std::int32_t>(wParam);
    switch (message) {
    case LVM_SETITEMSTATE: {
        auto const& item = *RecordAt<ListViewItem const>(lParam);
        for (int each = index == -1 ? 0 : index; each < (index == -1 ? Count() : index + 1); ++each)
            SetState(each, item.state, item.stateMask);
        return 1;
    }
    case LVM_GETITEMSTATE:
        return IsItem(index) ? static_cast<LRESULT>(StateAt(index) & static_cast<unsigned>(lParam)) : 0;
    case LVM_GETNEXTITEM:
        return Next(index, static_cast<unsigned>(lParam));
    case LVM_SETEXTENDEDLISTVIEWSTYLE: {
        auto const mask = wParam ? static_cast<Style>(wParam) : ~Style {};
        auto const before = extended;
        extended = (extended & ~mask) | (static_cast<Style>(lParam) & mask);
        if ((before ^ extended) & LVS_EX_CHECKBOXES)
            for (auto const& item : items)
                item->state = (item->state & ~LVIS_STATEIMAGEMASK)
                    | INDEXTOSTATEIMAGEMASK(HasExtended(LVS_EX_CHECKBOXES) ? 1 : 0);
        if (before != extended)
            FontChanged();
        return before;
    }
    default:
        return HandleColumns(message, wParam, lParam);
    }
}

unsigned ListViewControl::StateAt(int index) const
{
    return At(index).state | (index == selection.Focus() ? unsigned { LVIS_FOCUSED } : 0);
}

void ListViewControl::SetState(int index, unsigned state, unsigned mask)
{
    if (!IsItem(index))
        return;
    unsigned const before = StateAt(index), after = (before & ~mask) | (state & mask);
    if (before == after)
        return;
    ListViewNotify note { .item = index, .newState = after, .oldState = before, .data = At(index).data };
    if (Notify(LVN_ITEMCHANGING, note) != 0)
        return;
    secondClick.Forget();
    unsigned const gained = after & ~before;
    if (gained & LVIS_SELECTED && HasStyle(LVS_SINGLESEL))
        selection.Select(0, Count() - 1, false);
    if (gained & LVIS_FOCUSED)
        SetState(selection.Focus(), 0, LVIS_FOCUSED);
    if (!IsItem(index)) // the parent has taken it away
        return;
    if ((before ^ after) & LVIS_FOCUSED)
        selection.SetFocus(after & LVIS_FOCUSED ? index : -1);
    At(index).state = after & ~LVIS_FOCUSED;
    RedrawItem(index);
    Notify(LVN_ITEMCHANGED, note);
}

int ListViewControl::Next(int after, unsigned wanted) const
{
    for (int index = std::max(after + 1, 0); index < Count(); ++index)
        if ((StateAt(index) & wanted) == wanted)
            return index;
    return -1;
}

void ListViewControl::Turn(int index) { SetState(index, Turned(At(index).state), LVIS_STATEIMAGEMASK); }

RowSelection::Kind ListViewControl::SelectionKind() const
{
    return HasStyle(LVS_SINGLESEL) ? RowSelection::Kind::one : RowSelection::Kind::extended;
}

void ListViewControl::SetSelected(int row, bool selected)
{
    SetState(row, selected ? unsigned { LVIS_SELECTED } : 0, LVIS_SELECTED);
}

void ListViewControl::GiveFocus(int row)
{
    if (IsItem(row)) {
        SetState(row, LVIS_FOCUSED, LVIS_FOCUSED);
        Reveal(row);
    } else {
        SetState(selection.Focus(), 0, LVIS_FOCUSED);
    }
}

// --- Label editing

Window ListViewControl::EditLabel(int index)
{
    if (!IsItem(index) || !HasStyle(LVS_EDITLABELS))
        return {};
    Reveal(index);
    Window const edit = editor.Create(window, font, Layout().PartsOf(index).label, At(index).text);
    edited = index;
    ListViewLabel note { .item = index, .text = At(index).text };
    if (Notify(LVN_BEGINLABELEDIT, note) != 0 || edited != index) {
        editor.Drop();
        return {};
    }
    editor.Show();
    return edit;
}

void ListViewControl::OnLabelTyped(std::optional<std::string> const& text)
{
    int const index = std::exchange(edited, -1);
    if (!IsItem(index))
        return;
    ListViewLabel note { .item = index, .text = text };
    if (Notify(LVN_ENDLABELEDIT, note) != 0 && text && IsItem(index))
        Change({ .item = index, .text = *text }, LVIF_TEXT);
}

// --- Columns

LRESULT ListViewControl::HandleColumns(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const column = static_cast<std::int32_t>(wParam);
    bool const exists = column >= 0 && column < header.Count();
    switch (message) {
    case LVM_INSERTCOLUMN: {
        auto const& given = *RecordAt<ListViewColumn const>(lParam);
        int const place = header.Insert(
            column, { .text = std::string(given.text), .width = given.width, .alignment = given.alignment });
        for (auto const& item : items) // their texts move along
            if (place > 0 && static_cast<std::size_t>(place) <= item->others.size())
                item->others.insert(item->others.begin() + place - 1, std::string());
        FontChanged();
        return place;
    }
    case LVM_DELETECOLUMN:
        if (!exists)
            return 0;
        header.Remove(column);
        for (auto const& item : items)
            if (column > 0 && static_cast<std::size_t>(column) <= item->others.size())
                item->others.erase(item->others.begin() + column - 1);
        FontChanged();
        return 1;
    case LVM_GETCOLUMNWIDTH:
        return exists ? header.At(column).width : 0;
    case LVM_SETCOLUMNWIDTH:
        if (exists)
            SetColumnWidth(column, static_cast<int>(lParam));
        return exists;
    default:
        return HandlePlaces(message, wParam, lParam);
    }
}

void ListViewControl::SetColumnWidth(int column, int width)
{
    constexpr int textMargin = 12;
    if (width == LVSCW_AUTOSIZE || width == LVSCW_AUTOSIZE_USEHEADER) {
        int widestText = 0;
        for (auto const& item : items)
            widestText = std::max(widestText, GetTextExtentPoint(font, item->TextOf(column)).width);
        if (width == LVSCW_AUTOSIZE_USEHEADER || items.empty())
            widestText = std::max(widestText, GetTextExtentPoint(font, header.At(column).text).width);
        width = widestText + textMargin + (column == 0 ? Layout().PicturesWidth() : 0);
    }
    header.At(column).width = std::max(width, 0);
    Arrange();
    Redraw();
}

static ControlClass const listViewControl { listViewClass, Control::Procedure<ListViewControl>, CS_DBLCLKS,
    IDC_ARROW };
static ControlClass const plainListViewControl { "SysListView32", Control::Procedure<ListViewControl>,
    CS_DBLCLKS, IDC_ARROW };
