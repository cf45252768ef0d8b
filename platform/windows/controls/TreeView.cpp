/*
 * Answers the tree messages by passing each one from the item handler to the state handler and on
 * to the one for places, until one knows it. Items are changed through the node store, which is
 * marked as rearranged so that rows and scroll bars are worked out later, when they are next
 * needed. Most changes of selection, opening and labels ask the parent window first and tell it
 * afterwards. The parent may delete items while it answers, so code that goes on after a
 * notification keeps handles and looks the nodes up again.
 */
#include "platform/CodePage.h"
#include "platform/windows/controls/ControlClasses.h"
#include "platform/windows/controls/RowParts.h"
#include "platform/windows/controls/TreeViewControl.h"

#include <algorithm>
#include <utility>

LRESULT TreeViewControl::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // The items go while the window can still notify its parent, so each gets its
    // `TVN_DELETEITEM`. The message then takes the usual way.
    if (message == WM_DESTROY)
        Clear(nodes.Root());
    return HandleItems(message, wParam, lParam);
}

LRESULT TreeViewControl::Tell(int code, TreeNode const* node, Point at) const
{
    TreeViewNotify note { .at = at };
    if (node) {
        note.item = node->handle;
        note.data = node->data;
    }
    return Notify(code, note);
}

// --- Items

LRESULT TreeViewControl::HandleItems(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case TVM_INSERTITEM:
        return static_cast<LRESULT>(Insert(*RecordAt<TreeViewInsert const>(lParam)).value);
    case TVM_DELETEITEM:
        return Remove(TreeItem(lParam));
    case TVM_GETCOUNT:
        return nodes.Count();
    case TVM_GETITEM: {
        auto& wanted = *RecordAt<TreeViewItem>(lParam);
        auto const* const node = nodes.Find(wanted.item);
        if (node)
            Describe(*node, wanted);
        return node != nullptr;
    }
    case TVM_SETITEM: {
        auto const& given = *RecordAt<TreeViewItem const>(lParam);
        auto* const node = nodes.Find(given.item);
        if (node)
            Change(*node, given, given.mask);
        return node != nullptr;
    }
    case TVM_SORTCHILDREN:
    case TVM_SORTCHILDRENCB: {
        // The two messages use `lParam` differently: as a pointer to a record with the comparison,
        // or as the handle of the parent item itself.
        auto const* const sort
            = message == TVM_SORTCHILDRENCB ? RecordAt<TreeViewSort const>(lParam) : nullptr;
        auto* const parent = nodes.FindParent(sort ? sort->parent : TreeItem(lParam));
        if (!parent)
            return 0;
        if (sort)
            nodes.Sort(*parent, [sort](TreeNode const& a, TreeNode const& b) {
                return sort->compare(a.data, b.data, sort->parameter) < 0;
            });
        else
            nodes.Sort(*parent,
                [](TreeNode const& a, TreeNode const& b) { return CompareTexts(a.text, b.text) < 0; });
        Redraw();
        return 1;
    }
    case TVM_SETIMAGELIST:
        return SetImages(wParam, ImageList(lParam));
    default:
        return HandleStates(message, wParam, lParam);
    }
}

TreeItem TreeViewControl::Insert(TreeViewInsert const& given)
{
    // No parent or `TVI_ROOT` means the top level. A handle that is not found gives a null item,
    // and nothing is added.
    auto* const parent = nodes.FindParent(given.parent);
    if (!parent)
        return {};
    auto node = std::make_unique<TreeNode>();
    node->text = given.item.text;
    node->image = given.item.image;
    node->selectedImage = given.item.selectedImage;
    node->data = given.item.data;
    node->state = given.item.state;
    node->hasChildren = given.item.hasChildren;
    // State image 0 means none, so an item that comes without one gets image 1 to have a box at
    // all.
    if (HasStyle(TVS_CHECKBOXES) && StateOf(node->state) == 0)
        node->state |= INDEXTOSTATEIMAGEMASK(1);
    auto const& added = nodes.Add(*parent, given.after, std::move(node));
    OnRearranged();
    return added.handle;
}

bool TreeViewControl::Remove(TreeItem item)
{
    if (!item || item == TVI_ROOT) {
        Clear(nodes.Root());
        return true;
    }
    auto* node = nodes.Find(item);
    if (!node)
        return false;
    // The selection leaves the subtree before it is removed, so the parent hears of the change
    // while the old item still exists. The next sibling is preferred, then the previous one, then
    // the item above. For a last top-level item that is the hidden root, which becomes no
    // selection.
    if (auto const* const current = nodes.Find(selected); current && current->IsIn(*node)) {
        auto* const next = node->Next() ? node->Next() : node->Previous() ? node->Previous() : node->parent;
        Select(next->parent ? next : nullptr);
    }
    // `Select` notifies the parent, which may have deleted the item itself, so the old pointer
    // cannot be used here.
    if (node = nodes.Find(item); node)
        TellRemoved(*nodes.Remove(*node));
    OnRearranged();
    return true;
}

void TreeViewControl::Clear(TreeNode& parent)
{
    editor.Drop();
    // Dropped without `TVN_SELCHANGING` or `TVN_SELCHANGED`, unlike the removal of a single item.
    if (auto const* const current = nodes.Find(selected); current && current->IsIn(parent))
        selected = {};
    // Taking the last child moves no others. The vector is read anew each time because the parent
    // is notified in between.
    while (!parent.children.empty())
        TellRemoved(*nodes.Remove(*parent.children.back()));
    OnRearranged();
}

// They are out of the tree by then, whatever the parent does when it hears of them.
void TreeViewControl::TellRemoved(TreeNode const& node)
{
    if (node.handle == edited)
        editor.Drop();
    // The children are told of first, so the parent hears of an item after everything below it.
    for (auto const& child : node.children)
        TellRemoved(*child);
    Tell(TVN_DELETEITEM, &node);
}

void TreeViewControl::Describe(TreeNode const& node, TreeViewItem& wanted) const
{
    wanted.text = node.text;
    wanted.image = node.image;
    wanted.selectedImage = node.selectedImage;
    wanted.data = node.data;
    wanted.state = node.state;
    // True as soon as there are children, even if the item was never said to have any.
    wanted.hasChildren = node.CanOpen();
}

void TreeViewControl::Change(TreeNode& node, TreeViewItem const& given, unsigned mask)
{
    if (mask & TVIF_TEXT) {
        node.text = given.text;
        // The width is measured again when it is next needed.
        node.textWidth = -1;
        nodes.Rearrange(); // it may have become wider than all others
    }
    if (mask & TVIF_IMAGE)
        node.image = given.image;
    if (mask & TVIF_SELECTEDIMAGE)
        node.selectedImage = given.selectedImage;
    if (mask & TVIF_PARAM)
        node.data = given.data;
    if (mask & TVIF_CHILDREN)
        node.hasChildren = given.hasChildren;
    if (mask & TVIF_STATE) {
        // True only if the bit differs and the mask covers it. An item opened or closed this way
        // sends no expanding notifications.
        if ((node.state ^ given.state) & given.stateMask & TVIS_EXPANDED)
            nodes.Rearrange();
        // Bits outside the mask stay: state 0x22 with mask 0x20 and a given state of 0 becomes
        // 0x02.
        node.state = (node.state & ~given.stateMask) | (given.state & given.stateMask);
    }
    Redraw();
}

// The rows are put in order when somebody looks at them: many items may come at once.
void TreeViewControl::OnRearranged()
{
    nodes.Rearrange();
    Redraw();
}

// --- Selecting, opening and closing

LRESULT TreeViewControl::HandleStates(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Not every message here has a handle in `lParam`; those that have none do not use the result.
    auto* const node = nodes.Find(TreeItem(lParam));
    switch (message) {
    case TVM_GETNEXTITEM: {
        auto const* const related = Related(static_cast<int>(wParam), TreeItem(lParam));
        return related ? static_cast<LRESULT>(related->handle.value) : 0;
    }
    case TVM_SELECTITEM:
        if (wParam == TVGN_DROPHILITE)
            Mark(dropTarget, TreeItem(lParam));
        else if (wParam == TVGN_CARET)
            return Select(node);
        else if (node && vertical.ScrollTo(RowOf(*node)))
            Redraw();
        return 1;
    case TVM_EXPAND: {
        if (!node)
            return 0;
        int const action = static_cast<int>(wParam);
        // Only `TVE_TOGGLE` looks at the present state. Among the other actions that reach `Open`,
        // `TVE_EXPAND` opens and the rest close.
        if (action == TVE_EXPANDALL)
            OpenAll(node->handle);
        else
            return Open(*node, action == TVE_TOGGLE ? !node->IsOpen() : action == TVE_EXPAND);
        return 1;
    }
    case TVM_ENSUREVISIBLE:
        if (node)
            Reveal(*node);
        return node != nullptr;
    case TVM_EDITLABEL:
        SetFocus(window);
        return static_cast<LRESULT>(EditLabel(node).value);
    case TVM_GETEDITCONTROL:
        return static_cast<LRESULT>(editor.GetEdit().value);
    case TVM_ENDEDITLABELNOW:
        secondClick.Forget();
        editor.End(wParam == 0);
        return 1;
    case TVM_SETINSERTMARK:
        markPlace = static_cast<int>(wParam);
        markedFor = TreeItem(lParam);
        Redraw();
        return 1;
    default:
        return HandlePlaces(message, wParam, lParam);
    }
}

TreeNode* TreeViewControl::Related(int relation, TreeItem item)
{
    auto* const node = nodes.Find(item);
    auto const first = [](TreeNode const* parent) {
        return parent && !parent->children.empty() ? parent->children.front().get() : nullptr;
    };
    switch (relation) {
    case TVGN_ROOT:
        return first(&nodes.Root());
    case TVGN_CHILD:
        return first(nodes.FindParent(item));
    case TVGN_NEXT:
        return node ? node->Next() : nullptr;
    case TVGN_PREVIOUS:
        return node ? node->Previous() : nullptr;
    case TVGN_PARENT:
        // The parent of a top-level item is the hidden root, which is never given out, so the
        // answer is null.
        return node && node->parent->parent ? node->parent : nullptr;
    case TVGN_FIRSTVISIBLE:
        // `Rows` runs before the position is read, since it may fit the scroll bar anew. With no
        // rows, -1 makes `NodeAt` return null.
        return NodeAt(Rows().empty() ? -1 : vertical.Position());
    case TVGN_NEXTVISIBLE:
    case TVGN_PREVIOUSVISIBLE: {
        // An item in a closed one has row -1. Without the test below, its next visible item would
        // be row 0, the first of the tree.
        int const row = node ? RowOf(*node) : -1;
        return row < 0 ? nullptr : NodeAt(relation == TVGN_NEXTVISIBLE ? row + 1 : row - 1);
    }
    case TVGN_DROPHILITE:
        return nodes.Find(dropTarget);
    case TVGN_CARET:
        return nodes.Find(selected);
    default:
        return nullptr;
    }
}

bool TreeViewControl::Select(TreeNode* node)
{
    auto* const before = nodes.Find(selected);
    // Selecting the same item again only brings it into sight and counts as success, without
    // notifications.
    if (node == before) {
        if (node)
            Reveal(*node);
        return true;
    }
    TreeViewNotify note;
    if (node) {
        note.item = node->handle;
        note.data = node->data;
    }
    if (before) {
        note.oldItem = before->handle;
        note.oldData = before->data;
    }
    if (Notify(TVN_SELCHANGING, note) != 0)
        return false;
    // `TVN_SELCHANGING` may have deleted either item, so both are looked up by the handles in the
    // note.
    if (auto* const old = nodes.Find(note.oldItem))
        old->state &= ~TVIS_SELECTED;
    // Cleared first, so that nothing is selected if the new item has gone meanwhile.
    selected = {};
    secondClick.Forget();
    if (auto* const now = nodes.Find(note.item)) {
        selected = now->handle;
        now->state |= TVIS_SELECTED;
        Reveal(*now);
    }
    Redraw();
    Notify(TVN_SELCHANGED, note);
    return true;
}

void TreeViewControl::Mark(TreeItem& marked, TreeItem now) const
{
    // `marked` is one of the control's own handles. A redraw is needed only if it really changes.
    if (std::exchange(marked, now) != now)
        Redraw();
}

void TreeViewControl::Turn(TreeNode& node)
{
    // The old image number must be cleared before the new one goes in: image 2 put over image 1
    // would read as 3.
    node.state = (node.state & ~TVIS_STATEIMAGEMASK) | Turned(node.state);
    Redraw();
}

bool TreeViewControl::Open(TreeNode& given, bool open)
{
    // False means that nothing was opened or closed, which the arrow keys use to decide whether to
    // move instead.
    if (given.IsOpen() == open || (open && !given.CanOpen()))
        return false;
    auto const item = given.handle;
    TreeViewNotify note { .action = open ? TVE_EXPAND : TVE_COLLAPSE, .item = item, .data = given.data };
    if (Notify(TVN_ITEMEXPANDING, note) != 0)
        return false;
    // While it was asked, the parent may have added the children or deleted the item.
    auto* const node = nodes.Find(item);
    if (!node)
        return false;
    // The item was said to have children but has none. Taking that back removes its button, and
    // `CanOpen` then stops further attempts.
    if (open && node->children.empty()) { // nothing came
        node->hasChildren = false;
        Redraw();
        return false;
    }
    // `TVIS_EXPANDEDONCE` stays set when the item is closed again.
    node->state = open ? node->state | TVIS_EXPANDED | TVIS_EXPANDEDONCE : node->state & ~TVIS_EXPANDED;
    OnRearranged();
    auto const* const current = nodes.Find(selected);
    // A selection inside the closed item would have no row, so it moves to the item itself, before
    // the parent hears that the closing is done.
    if (!open && current && current != node && current->IsIn(*node))
        Select(node);
    Notify(TVN_ITEMEXPANDED, note);
    return true;
}

void TreeViewControl::OpenAll(TreeItem item)
{
    if (auto* const node = nodes.Find(item))
        Open(*node, true);
    // Handles are collected before going deeper, because each opening notifies the parent, which
    // may change the children. An item that was open already is still searched for closed ones
    // below it.
    std::vector<TreeItem> children;
    if (auto const* const node = nodes.Find(item))
        for (auto const& child : node->children)
            children.push_back(child->handle);
    for (auto const child : children)
        OpenAll(child);
}

void TreeViewControl::OpenParents(TreeNode const& node)
{
    // Collected from the inside out and opened from the outside in: for an item in B, which is in
    // A, the list is B, A, and A opens first.
    std::vector<TreeItem> parents;
    for (auto const* above = node.parent; above->parent; above = above->parent)
        parents.push_back(above->handle);
    for (auto parent = parents.rbegin(); parent != parents.rend(); ++parent)
        if (auto* const closed = nodes.Find(*parent))
            Open(*closed, true);
}

// --- Label editing

Window TreeViewControl::EditLabel(TreeNode* node)
{
    if (!node || !HasStyle(TVS_EDITLABELS))
        return {};
    auto const item = node->handle;
    Reveal(*node);
    // `Reveal` may open items above and so notify the parent; the item may be gone after it.
    if (node = nodes.Find(item); !node)
        return {};
    Window const edit = editor.Create(window, font, PartsOf(*node, RowOf(*node)).label, node->text);
    edited = item;
    TreeViewLabel note { .item = item, .text = node->text };
    // The edit window exists but is not shown yet, so the parent can reach it with
    // `TVM_GETEDITCONTROL` while it is asked. A non-zero answer, or another edit window in its
    // place by then, ends the attempt.
    if (Notify(TVN_BEGINLABELEDIT, note) != 0 || editor.GetEdit() != edit) {
        editor.Drop();
        edited = {};
        return {};
    }
    editor.Show();
    Redraw();
    return edit;
}

void TreeViewControl::OnLabelTyped(std::optional<std::string> const& text)
{
    // `edited` is emptied before the parent is told, so the item's own text is painted again from
    // here on. Without a text the parent is still told, but the label stays as it was.
    TreeViewLabel note { .item = std::exchange(edited, {}), .text = text };
    bool const accepted = Notify(TVN_ENDLABELEDIT, note) != 0;
    if (auto* const node = nodes.Find(note.item); node && accepted && text)
        Change(*node, { .text = *text }, TVIF_TEXT);
    Redraw();
}

// Windows sends double-click messages only to classes with `CS_DBLCLKS`.
static ControlClass const treeViewControl { treeViewClass, Control::Procedure<TreeViewControl>, CS_DBLCLKS,
    IDC_ARROW };
