#pragma once

#include "platform/windows/TreeView.h"

#include <algorithm>
#include <memory>
#include <unordered_map>
#include <vector>

struct TreeNode {
    TreeItem handle;
    std::string text;
    int image = noImage;
    std::optional<int> selectedImage;
    std::uintptr_t data = 0;
    unsigned state = 0;
    bool hasChildren = false; // though there may be none yet

    TreeNode* parent = nullptr;
    std::vector<std::unique_ptr<TreeNode>> children;
    int level = -1; // the first ones that are seen have 0
    int textWidth = -1; // not measured

    bool Has(unsigned states) const { return (state & states) != 0; }
    bool IsOpen() const { return Has(TVIS_EXPANDED) || !parent; }
    bool CanOpen() const { return hasChildren || !children.empty(); }
    bool IsIn(TreeNode const& other) const; // or is it
    TreeNode* Next() const;
    TreeNode* Previous() const;

private:
    friend class TreeNodes;
    std::size_t Place() const; // among its siblings
    mutable std::size_t knownPlace = 0;
    std::size_t knownRow = 0; // right when it is found there
};

// The items of a tree, by number and in the rows that are seen.
class TreeNodes {
public:
    TreeNode& Root() { return root; }
    TreeNode const& Root() const { return root; }
    TreeNode* Find(TreeItem) const; // null: it is gone, or the root
    TreeNode* FindParent(TreeItem); // the root, too
    int Count() const { return static_cast<int>(byHandle.size()); }

    TreeNode& Add(TreeNode& parent, TreeItem after, std::unique_ptr<TreeNode>);
    std::unique_ptr<TreeNode> Remove(TreeNode&); // with all below it
    template<class Less>
    void Sort(TreeNode& parent, Less less);

    std::vector<TreeNode*> const& Rows(); // those that are seen
    int RowOf(TreeNode const&); // -1: it lies in a closed one
    void Rearrange() { isRearranged = true; } // something opened or closed
    void ForgetWidths(); // the font has changed
    bool IsRearranged() const { return isRearranged; }

private:
    void Forget(TreeNode const&);

    TreeNode root;
    std::unordered_map<TreeItem, TreeNode*> byHandle;
    std::uintptr_t lastNumber = 0;
    std::vector<TreeNode*> rows;
    bool isRearranged = false;
};

template<class Less>
void TreeNodes::Sort(TreeNode& parent, Less less)
{
    std::ranges::stable_sort(parent.children, [&less](auto const& a, auto const& b) { return less(*a, *b); });
    isRearranged = true;
}
