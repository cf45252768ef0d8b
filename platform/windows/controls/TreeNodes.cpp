/*
 * Keeps the items in child vectors that own them, with a map from handle to node and a flat list
 * of the open rows beside them. Adding and removing change the vectors and the map at once but
 * only set a flag for the list, which is rebuilt when the rows are next asked for. The place and
 * row stored in a node are hints, checked against the vector before use, so a move need not
 * correct them.
 */
#include "platform/windows/controls/TreeNodes.h"

#include "platform/CodePage.h"

#include <algorithm>
#include <utility>

bool TreeNode::IsIn(TreeNode const& other) const
{
    auto const* node = this;
    while (node && node != &other)
        node = node->parent;
    return node != nullptr;
}

std::size_t TreeNode::Place() const
{
    auto const& siblings = parent->children;
    // One wrong hint renumbers all the siblings, so the next calls for them need no search. The
    // size is tested first because removals can leave the hint past the end.
    if (knownPlace >= siblings.size() || siblings[knownPlace].get() != this)
        for (std::size_t place = 0; place < siblings.size(); ++place)
            siblings[place]->knownPlace = place;
    return knownPlace;
}

TreeNode* TreeNode::Next() const
{
    if (!parent || Place() + 1 >= parent->children.size())
        return nullptr;
    return parent->children[Place() + 1].get();
}

TreeNode* TreeNode::Previous() const
{
    return parent && Place() > 0 ? parent->children[Place() - 1].get() : nullptr;
}

TreeNode* TreeNodes::Find(TreeItem item) const
{
    auto const found = byHandle.find(item);
    return found == byHandle.end() ? nullptr : found->second;
}

TreeNode* TreeNodes::FindParent(TreeItem item) { return !item || item == TVI_ROOT ? &root : Find(item); }

TreeNode& TreeNodes::Add(TreeNode& parent, TreeItem after, std::unique_ptr<TreeNode> added)
{
    auto& siblings = parent.children;
    auto place = siblings.end();
    auto const* const previous = Find(after);
    if (after == TVI_FIRST)
        place = siblings.begin();
    else if (after == TVI_SORT)
        place = std::ranges::upper_bound(
            siblings, added->text, [](auto const& a, auto const& b) { return CompareTexts(a, b) < 0; },
            [](auto const& node) -> std::string const& { return node->text; });
    else if (previous && previous->parent == &parent)
        place = siblings.begin() + static_cast<std::ptrdiff_t>(previous->Place()) + 1;
    auto& node = *added;
    // Numbers only count up, so a handle kept after its item has gone finds nothing, not a newer
    // item.
    node.handle = TreeItem(++lastNumber);
    node.parent = &parent;
    node.level = parent.level + 1;
    node.knownPlace = static_cast<std::size_t>(place - siblings.begin());
    siblings.insert(place, std::move(added));
    byHandle.emplace(node.handle, &node);
    isRearranged = true;
    return node;
}

std::unique_ptr<TreeNode> TreeNodes::Remove(TreeNode& node)
{
    // The handles of the whole subtree leave the map here, so `Find` misses them while the caller
    // still holds the nodes.
    Forget(node);
    auto& siblings = node.parent->children;
    auto const place = siblings.begin() + static_cast<std::ptrdiff_t>(node.Place());
    auto removed = std::move(*place);
    siblings.erase(place);
    isRearranged = true;
    return removed;
}

void TreeNodes::Forget(TreeNode const& node)
{
    for (auto const& child : node.children)
        Forget(*child);
    byHandle.erase(node.handle);
}

std::vector<TreeNode*> const& TreeNodes::Rows()
{
    if (!std::exchange(isRearranged, false))
        return rows;
    rows.clear();
    auto const add = [this](auto const& self, TreeNode const& parent) -> void {
        for (auto const& child : parent.children) {
            child->knownRow = rows.size();
            rows.push_back(child.get());
            if (child->IsOpen())
                self(self, *child);
        }
    };
    add(add, root);
    return rows;
}

int TreeNodes::RowOf(TreeNode const& node)
{
    auto const& seen = Rows();
    // With A open above B, then C, the rows are A, B, C. Once A is closed they are A, C; B still
    // says 1, but C is there, so B gives -1.
    bool const isSeen = node.knownRow < seen.size() && seen[node.knownRow] == &node;
    return isSeen ? static_cast<int>(node.knownRow) : -1;
}

void TreeNodes::ForgetWidths()
{
    for (auto const& [handle, node] : byHandle)
        node->textWidth = -1;
    isRearranged = true;
}
