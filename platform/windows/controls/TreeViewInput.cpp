/*
 * Turns mouse and keys into opening, selecting, check box turning and label editing. A press only
 * marks an item; the selection follows on release, unless a drag or the parent's answer prevents
 * it. Keys go to the parent first, then to the row movement shared by list-like controls, and last
 * to the keys that only a tree has.
 */
#include "platform/CodePage.h"
#include "platform/windows/controls/RowParts.h"
#include "platform/windows/controls/RowSelection.h"
#include "platform/windows/controls/TreeViewControl.h"

#include <algorithm>
#include <utility>

// Mouse

void TreeViewControl::Press(Point at, unsigned, bool isRight)
{
    TakeKeyboard();
    auto const hit = Hit(at);
    auto* const node = nodes.Find(hit.item);
    // The button acts on the press at once and leaves the selection alone; no click or drag
    // begins.
    if (node && !isRight && hit.flags == TVHT_ONITEMBUTTON) {
        Open(*node, !node->IsOpen());
        return;
    }
    if (node && !isRight && hit.flags == TVHT_ONITEMSTATEICON && HasStyle(TVS_CHECKBOXES))
        return Turn(*node);
    press.Begin(window, at, isRight);
    // Until the release, this item is painted as if it were selected. A press beside the items
    // marks none.
    Mark(pressed, hit.flags & TVHT_ONITEM ? hit.item : TreeItem {});
}

void TreeViewControl::OnMouseMove(Point at)
{
    bool const isRight = press.IsRight();
    // Read before `Drag`, so that losing the mouse during that call, which clears `pressed`, does
    // not lose the item.
    auto const dragged = pressed;
    if (HasStyle(TVS_DISABLEDRAGDROP))
        return;
    auto const from = press.Drag(at);
    if (auto const* const node = nodes.Find(dragged); from && node)
        Tell(isRight ? TVN_BEGINRDRAG : TVN_BEGINDRAG, node, *from);
}

// The parent hears of the click first, and of the new selection after it.
void TreeViewControl::Release(Point at)
{
    bool const isRight = press.IsRight();
    auto const item = pressed;
    if (!press.End())
        return;
    // Must be known before `Select` runs, or every click on a label would seem to be one on the
    // selected item.
    bool const wasSelected = item && item == selected;
    // A non-zero answer from the parent stops the click here. A right click is only reported and
    // does not select.
    if (Tell(isRight ? NM_RCLICK : NM_CLICK, nodes.Find(item), at) != 0 || isRight)
        return;
    auto* const node = nodes.Find(item);
    if (!node)
        return;
    ChooseByMouse([&] { Select(node); });
    // The place is tested again because selecting may have scrolled the item from under the mouse.
    if (wasSelected && HasStyle(TVS_EDITLABELS) && Hit(at).flags == TVHT_ONITEMLABEL)
        secondClick.Wait(window);
}

void TreeViewControl::OnMouseLost()
{
    ItemWindow::OnMouseLost();
    Mark(pressed, {});
}

void TreeViewControl::OnDoubleClick(Point at, unsigned)
{
    auto const hit = Hit(at);
    if (hit.flags & TVHT_ONITEMBUTTON) // the first click has opened or closed it
        return;
    auto* const node = nodes.Find(hit.item);
    if (Tell(NM_DBLCLK, node, at) != 0 || !(hit.flags & TVHT_ONITEM))
        return;
    // Looked up again, as the parent may have deleted it on `NM_DBLCLK`.
    if (auto* const still = nodes.Find(hit.item))
        Open(*still, !still->IsOpen());
}

// Keys

void TreeViewControl::OnKeyDown(int key)
{
    KeyNotify note { .key = key };
    if (Notify(TVN_KEYDOWN, note) != 0)
        return;
    auto* const node = nodes.Find(selected);
    // One row less than fits, so a page keeps one row in common: 160 pixels with rows of 16 give
    // 9. In a very low window the `max` below keeps it at 1.
    int const count = static_cast<int>(Rows().size()), page = GetClientRect(window).Height() / rowHeight - 1;
    if (auto const row = RowForKey(key, CurrentRow(), std::max(page, 1), count))
        return GoTo(*row);
    if (!node)
        return;
    switch (key) {
    case VK_LEFT:
    case VK_BACK:
        // Left closes an open item first, and goes to the item above only if there was nothing to
        // close. Backspace goes up at once.
        if (key == VK_LEFT && node->CanOpen() && Open(*node, false))
            return;
        if (node->parent->parent)
            Select(node->parent);
        return;
    case VK_RIGHT:
        // The first press opens the item; when it is open already, the next one goes to its first
        // child.
        if (!Open(*node, true) && !node->children.empty())
            Select(node->children.front().get());
        return;
    case VK_ADD:
    case VK_SUBTRACT:
        Open(*node, key == VK_ADD);
        return;
    case VK_MULTIPLY:
        return OpenAll(selected);
    case VK_SPACE:
        if (HasStyle(TVS_CHECKBOXES))
            Turn(*node);
        return;
    case VK_F2:
        EditLabel(node);
        return;
    case VK_RETURN:
        Tell(NM_RETURN, node);
        return;
    case VK_APPS:
        Reveal(*node);
        // The key has no mouse position, so the click is reported at the label, which `Reveal` has
        // brought into sight.
        Tell(NM_RCLICK, node, BelowText(PartsOf(*node, RowOf(*node)).label));
    }
}

void TreeViewControl::GoTo(int row)
{
    // Rows beyond either end are taken as the first or last one; an empty tree is left alone.
    if (int const count = static_cast<int>(Rows().size()); count > 0)
        Select(NodeAt(std::clamp(row, 0, count - 1)));
}

int TreeViewControl::CurrentRow()
{
    auto const* const node = nodes.Find(selected);
    return node ? RowOf(*node) : -1;
}

int TreeViewControl::FindRow(int after, std::string_view typed, Match match)
{
    auto const& rows = Rows();
    int const count = static_cast<int>(rows.size());
    for (int step = 1; step <= count; ++step) {
        // Goes round once and ends at the starting row: with 5 rows and `after` 3 it tries 4, 0,
        // 1, 2, 3. With nothing selected, -1 starts it at row 0.
        int const row = (after + step) % count;
        std::string_view const text = rows[static_cast<std::size_t>(row)]->text;
        if (SameText(match == Match::whole ? text : CutAtCharacter(text, typed.size()), typed))
            return row;
    }
    return -1;
}
