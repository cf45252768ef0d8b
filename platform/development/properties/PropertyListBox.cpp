/*
 * Keeps the current place of the list and moves it by keys, focus and news from the table. That
 * news mostly just sets isRearranged and isFieldStale; Lines() later brings the layout, the line
 * index and the field up to date, so code that needs current lines goes through it. The place is
 * held by names, and its index is found again after a rearrangement. Steps end in GoTo, which
 * takes over typed text before it opens the field elsewhere. A wish for the focus and a refused
 * text come back as posted messages.
 */
#include "platform/development/properties/PropertyListBox.h"

#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"

#include <algorithm>
#include <utility>

// Posted, since the focus may just be on its way elsewhere, and the object, too
constexpr unsigned focusMessage = WM_USER, mendMessage = WM_USER + 1;

bool PropertyListBox::Create(Ref<void> const& view, Window parent)
{
    // The cell is created only after the window of the list has been.
    return CreateHeld(view, "kvpropertylist", WS_VISIBLE | WS_VSCROLL, parent) && currentCell.Create(view);
}

LRESULT PropertyListBox::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT:
        Paint();
        return 0;
    case WM_ERASEBKGND:
        // Tells Windows that the background is dealt with, so that it is not erased before the
        // painting, which would flicker.
        return 1;
    case focusMessage:
        // A text to be mended goes before the wish for the focus. It is posted once more, so that
        // messages already waiting come first.
        if (toMend) { // its object is selected again meanwhile
            PostMessage(window, mendMessage);
        } else if (auto const entry = focusWanted.lock()) {
            GoTo({ .group = entry->group, .entry = entry->name });
            SetFocus(window);
        }
        return 0;
    case mendMessage:
        BringToMend();
        return 0;
    default:
        return HeldWindow::OnMessage(message, wParam, lParam);
    }
}

void PropertyListBox::OnResized()
{
    Arrange();
    if (currentCell.HasKeyboard())
        ScrollIntoView();
    InvalidateRect(window);
}

void PropertyListBox::OnFocusChanged(bool gained, Window other)
{
    if (!gained)
        return currentCell.Leave(other);
    // The focus may come back from the list's own field; then the owner is not told again.
    bool const wasHere = IsChild(window, other);
    if (!wasHere || current >= 0) // else what is typed on was meant for an entry that these objects lack
        TakeFocus();
    if (!wasHere)
        owner.OnListFocus(true);
}

void PropertyListBox::OnMouseLost()
{
    pulled = Pulled::nothing;
    InvalidateRect(window);
}

void PropertyListBox::OnScrollBar(int, int code)
{
    // Called for its effect: the scrolling has to work on the lines as they are now.
    Lines();
    if (scrolling.OnScroll(code, LineLayout::height))
        OnScrolled();
}

bool PropertyListBox::OnMouseWheel(int lines)
{
    ScrollTo(layout.scrolled - lines * LineLayout::height);
    return true;
}

bool PropertyListBox::OnCursor()
{
    bool const isOnDivider = IsOnDivider(ScreenToClient(window, GetCursorPos()));
    if (isOnDivider)
        SetCursor(LoadCursor(IDC_SIZEWE));
    return isOnDivider;
}

void PropertyListBox::OnEntryChanged(ListedEntry& entry, EntryChange change)
{
    // A new value only makes the field stale, while new choices or a change of grey need it opened
    // again. Other entries are just redrawn.
    if (edited.entry.get() == &entry)
        (change == EntryChange::value ? isFieldStale : isRearranged) = true;
    auto const& lines = table.Lines();
    auto const found = std::ranges::find(lines, &entry, &Line::entry);
    if (found == lines.end())
        return;
    Rect const line = layout.Line(static_cast<int>(found - lines.begin()));
    InvalidateRect(window, &line);
}

void PropertyListBox::OnRearranged()
{
    isRearranged = isFieldStale = true;
    InvalidateRect(window);
}

// A control is deselected when a switch has hidden it, and undo may select another one. The next key or click
// was meant for the former.
void PropertyListBox::OnOtherObjects()
{
    // Without the keyboard the place stays, and its names can find the like entry of the new
    // objects.
    if (!currentCell.HasKeyboard())
        return;
    place = {};
    OnRearranged();
}

void PropertyListBox::OnFocusAsked(ListedEntry& entry)
{
    // Set at once, not when the message arrives: Enter takes a wish made while the owner handles a
    // value as a refusal. It is weak because the entry may be gone by then.
    focusWanted = entry.weak_from_this();
    PostMessage(window, focusMessage);
}

void PropertyListBox::OnKeyboardLeft()
{
    edited = {};
    owner.OnListFocus(false);
    InvalidateRect(window);
}

Window PropertyListBox::FocusedEdit() const
{
    // Both handles could be null, so a missing field has to be ruled out before they are compared.
    Window const edit = field.GetEdit();
    return edit && GetFocus() == edit ? edit : Window {};
}

// Places

std::vector<EntryTable::Line> const& PropertyListBox::Lines()
{
    // The flag falls before the work, since CellOfPlace below comes back here and would otherwise
    // never end.
    if (std::exchange(isRearranged, false)) {
        int const before = std::exchange(current, FindPlace());
        bool const showsFromTop
            = layout.scrolled == 0 && (current + 1) * LineLayout::height <= GetClientRect(window).Height();
        int const scrolled = layout.scrolled;
        Arrange();
        // If the current line moves from 5 to 8, the list scrolls three lines further. A list at
        // its top whose current line fits in the window stays there.
        if (before >= 0 && current >= 0 && !showsFromTop) // it stays where it is on the screen
            ScrollTo(scrolled + (current - before) * LineLayout::height);
        if (!field.IsChanged() || edited != CellOfPlace()) // else somebody is typing
            ReopenField();
    }
    return table.Lines();
}

EntryTable::Line const* PropertyListBox::CurrentLine()
{
    auto const& lines = Lines();
    // Points into the table's own lines, so it must not be kept across anything that rearranges
    // them.
    return current < 0 ? nullptr : &lines[static_cast<std::size_t>(current)];
}

EntryCell PropertyListBox::CellOfPlace()
{
    auto const* const line = CurrentLine();
    if (!line || !line->entry)
        return {};
    // The cell shares ownership, so the entry outlives its removal from the table while the cell
    // is in use.
    return { .entry = line->entry->shared_from_this(), .row = line->row, .column = place.column };
}

Ref<ListedEntry> PropertyListBox::Current() { return CellOfPlace().entry; }

PropertyListBox::Cell PropertyListBox::CellOf(Line const& line, int column)
{
    return { .group = std::string(line.group),
        .entry = line.entry ? line.entry->name : std::string(),
        .row = line.row,
        .column = std::clamp(column, 0, line.Columns() - 1) };
}

int PropertyListBox::Find(Cell const& wanted)
{
    auto const& lines = table.Lines();
    auto const found = std::ranges::find_if(lines, [&](Line const& line) {
        // A heading has no entry and is matched by an empty name, so the group has to tell
        // headings apart.
        return line.row == wanted.row && SameName(line.entry ? line.entry->name : "", wanted.entry)
            && SameName(line.group, wanted.group);
    });
    return found == lines.end() ? -1 : static_cast<int>(found - lines.begin());
}

int PropertyListBox::FindPlace()
{
    int found = Find(place);
    if (found >= 0 || place.row < 0)
        return found;
    Cell last = place;
    last.row = -1;
    auto const& lines = table.Lines();
    // If row 3 is gone and rows 0 to 2 remain, this starts below the line of the entry itself,
    // walks to row 2 and stops at the next line without a row. When the entry is not listed, Find
    // gives -1, the loop starts at 0 and does not run.
    for (int line = Find(last) + 1; line > 0 && line < static_cast<int>(lines.size()); ++line) {
        if (lines[static_cast<std::size_t>(line)].row < 0)
            break;
        place.row = lines[static_cast<std::size_t>(line)].row;
        found = line;
    }
    return found;
}

void PropertyListBox::GoTo(Cell const& wanted)
{
    // Must come first, while the field still belongs to the old cell. The answer is not asked for:
    // a text refused here is given up, as ShowField starts afresh.
    Apply();
    place = wanted;
    current = Find(place);
    ScrollIntoView();
    ShowField();
    InvalidateRect(window);
    owner.OnCurrentChanged();
}

// Keys have a line to begin with: the first value in sight.
void PropertyListBox::TakeFocus()
{
    auto const& lines = Lines();
    int const inSight = (layout.scrolled + LineLayout::height - 1) / LineLayout::height;
    int const first = current < 0 ? NextStop(inSight, 1, Stop::cell) : -1;
    if (first >= 0)
        return GoTo(CellOf(lines[static_cast<std::size_t>(first)]));
    ShowField();
    InvalidateRect(window); // the line that has the keyboard is marked
}

// The next line to stop at, beginning with `from`; -1 when there is none.
int PropertyListBox::NextStop(int from, int direction, Stop stop)
{
    auto const& lines = Lines();
    for (int next = from; next >= 0 && next < static_cast<int>(lines.size()); next += direction) {
        auto const* const entry = lines[static_cast<std::size_t>(next)].entry;
        // Dividers are passed over by both kinds of stop, and headings by Tab alone.
        if (entry ? !entry->isDivider : stop == Stop::line)
            return next;
    }
    return -1;
}

void PropertyListBox::StepCell(int direction)
{
    if (!Apply()) // the reason stands below the list while this line is the current one
        return;
    auto const* const line = CurrentLine();
    int const column = place.column + direction;
    if (line && column >= 0 && column < line->Columns())
        return GoTo(CellOf(*line, column));
    auto const& lines = Lines();
    // With no current line, a step forward starts at 0. A step back starts at -2, finds nothing
    // and goes on from the last line.
    int next = NextStop(current + direction, direction, Stop::cell);
    if (next < 0) // round the end
        next = NextStop(direction > 0 ? 0 : static_cast<int>(lines.size()) - 1, direction, Stop::cell);
    if (next < 0)
        return;
    auto const& target = lines[static_cast<std::size_t>(next)];
    // Going back enters a line at its last column, so that Tab and Shift+Tab pass the same cells.
    GoTo(CellOf(target, direction > 0 ? 0 : target.Columns() - 1));
}

void PropertyListBox::StepLines(int by)
{
    if (!Apply())
        return;
    auto const& lines = Lines();
    if (lines.empty())
        return;
    int const direction = by < 0 ? -1 : 1;
    int const wanted = std::clamp(current + by, 0, static_cast<int>(lines.size()) - 1);
    // When nothing is left to stop at in that direction, the nearest stop on the way back is
    // taken, which may be the current line; then nothing moves.
    int next = NextStop(wanted, direction, Stop::line);
    if (next < 0)
        next = NextStop(wanted, -direction, Stop::line);
    if (next >= 0 && next != current)
        GoTo(CellOf(lines[static_cast<std::size_t>(next)], place.column));
}

// Keys

bool PropertyListBox::OnKey(int key)
{
    bool const shift = IsDown(VK_SHIFT), control = IsDown(VK_CONTROL), alt = IsDown(VK_MENU);
    int const direction = key == VK_UP || key == VK_PRIOR || key == VK_LEFT || key == VK_HOME ? -1 : 1;
    // One line less than fits, so that a line of the former page stays in sight.
    int const page = GetClientRect(window).Height() / LineLayout::height - 1;
    // Read before ReleaseCapture, which leads to OnMouseLost and clears it. Escape during a pull
    // thus ends only the pull and keeps what is typed.
    bool const isPulling = pulled != Pulled::nothing;
    currentCell.BeginAnew();
    if (!IsModifier(key)) {
        if (isPulling) // the current cell, which the mouse has pressed, may become another one
            ReleaseCapture();
        ScrollIntoView(); // what it changes has to be seen
    }
    switch (key) {
    case VK_TAB:
        if (!control && !alt)
            StepCell(shift ? -1 : 1);
        return !control && !alt;
    case VK_RETURN:
        OnReturn(control);
        return true;
    case VK_ESCAPE:
        if (!isPulling)
            GiveUp();
        return true;
    case VK_UP:
    case VK_DOWN:
        if (alt && place.row >= 0)
            MoveRow(place.row + direction);
        else if (alt && key == VK_DOWN && HasMenu())
            PressButton(); // as a drop-down list opens
        else if (alt || field.MovesInText(direction))
            return false;
        else
            StepLines(direction);
        return true;
    case VK_PRIOR:
    case VK_NEXT:
        StepLines(direction * page);
        return true;
    case VK_DELETE:
        // False from EmptyAll lets the key delete in the text as usual.
        if (!control || place.row < 0)
            return EmptyAll();
        RemoveRow();
        return true;
    case VK_BACK:
        return EmptyAll();
    case VK_F4:
        // Alt+F4 is left alone, as it closes the window.
        return !alt && PressButton();
    }
    // The keys below move or edit within the text while there is a field.
    if (field.IsOpen())
        return false;
    switch (key) {
    case VK_HOME:
    case VK_END:
        // A step as long as the whole list, which StepLines cuts to its first or last line.
        StepLines(direction * static_cast<int>(Lines().size()));
        return true;
    case VK_LEFT:
    case VK_RIGHT:
        if (auto const* const line = CurrentLine(); line && line->CanFold())
            table.Fold(Line(*line), key == VK_LEFT);
        return true;
    case VK_SPACE:
        // At most one of these two does something for a plain switch or a plain button, as each
        // checks the editor itself.
        TurnSwitch();
        PressButton();
        return true;
    }
    return false;
}

void PropertyListBox::OnReturn(bool control)
{
    auto const* const line = CurrentLine();
    if (!line)
        return;
    if (field.IsOpen() && control)
        return field.InsertLine();
    if (line->CanFold())
        return table.Fold(Line(*line), !table.IsFolded(*line));
    if (!field.IsOpen()) {
        PressButton();
        return;
    }
    bool const isTaken = Apply();
    if (isTaken)
        owner.OnCurrentChanged();
    if (place.row < 0) {
        currentCell.Finish();
    } else if (isTaken) { // items are typed one after the other
        // Set before the step, because StepLines carries the column over to the next line.
        place.column = 0;
        StepLines(1);
    }
}
