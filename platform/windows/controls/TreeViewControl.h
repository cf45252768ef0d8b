/*
 * Declares the control that shows a tree of items as scrolling rows and handles its messages,
 * input and painting. The nodes belong to one `TreeNodes` member, while selection, drop target,
 * pressed and edited item are kept as handles beside it. Code that needs a place on the screen
 * goes through `Rows`, which first brings the row list and the scroll bars up to date.
 */
#pragma once

#include "platform/windows/controls/ItemWindow.h"
#include "platform/windows/controls/TreeNodes.h"

// Items below items, each in a row of its own.
class TreeViewControl final : public ItemWindow {
public:
    explicit TreeViewControl(Window owner, CreateStruct const& = {})
        : ItemWindow(owner)
    {
    }

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void FontChanged() override;
    std::string CutTextAt(Point) override;

private:
    void TellFocus(int code) override { Tell(code, nullptr); }
    // The next call of `Rows` then fits the scroll bars again.
    void BarsTaken() override { nodes.Rearrange(); }
    LRESULT Tell(int code, TreeNode const*, Point = {}) const;

    // Items
    LRESULT HandleItems(unsigned message, WPARAM, LPARAM);
    TreeItem Insert(TreeViewInsert const&);
    bool Remove(TreeItem);
    void Clear(TreeNode&); // all below it
    void TellRemoved(TreeNode const&);
    void Describe(TreeNode const&, TreeViewItem&) const;
    void Change(TreeNode&, TreeViewItem const&, unsigned mask);
    void OnRearranged();

    // Selecting, opening and closing
    LRESULT HandleStates(unsigned message, WPARAM, LPARAM);
    TreeNode* Related(int relation, TreeItem);
    bool Select(TreeNode*);
    void Mark(TreeItem& marked, TreeItem now) const;
    void Turn(TreeNode&); // its check box
    // False if it is refused or changes nothing. The node may have been deleted when this returns.
    bool Open(TreeNode&, bool open); // asks and tells the parent
    void OpenAll(TreeItem);
    void OpenParents(TreeNode const&);

    // Label editing
    void EditCurrent() override { EditLabel(nodes.Find(selected)); }
    Window EditLabel(TreeNode*);
    void OnLabelTyped(std::optional<std::string> const&) override;

    // Mouse and keys
    void Press(Point, unsigned keys, bool isRight) override;
    void OnMouseMove(Point) override;
    void Release(Point) override;
    void OnDoubleClick(Point, unsigned keys) override;
    void OnMouseLost() override;
    void OnKeyDown(int key) override;
    int CurrentRow() override;
    int FindRow(int after, std::string_view typed, Match) override;
    void GoTo(int row) override;

    // Place on the screen
    LRESULT HandlePlaces(unsigned message, WPARAM, LPARAM);
    struct Parts { // of an item, in the client area
        Rect row, button, state, image, label;
    };
    // Counted from the scrolled position, so rows above the first one shown have negative tops.
    Parts PartsOf(TreeNode const&, int row);
    // The vector is refilled in place after a change, so do not hold on to it across a
    // notification.
    std::vector<TreeNode*> const& Rows(); // with scroll bars that fit them
    TreeNode* NodeAt(int row);
    int RowOf(TreeNode const&);
    TreeViewHit Hit(Point);
    void Arrange() override;
    // Stores the measured width in the node, though the method is const.
    int TextWidth(TreeNode&) const;
    int Indent() const { return indent; }
    void Reveal(TreeNode&);
    void OnScrollBar(int bar, int code) override;
    bool OnMouseWheel(int lines) override;

    void PaintItem(DeviceContext&, TreeNode const&, Parts const&) const;
    void PaintLines(DeviceContext&, TreeNode const&, Parts const&) const;
    void PaintMark(DeviceContext&);

    TreeNodes nodes;
    // Handles, not pointers: when an item is removed, its handle simply finds nothing.
    TreeItem selected, dropTarget, pressed, edited;
    TreeItem markedFor; // where something that is dragged will go
    // `TIM_ON` colours the item itself; the other places draw a line at its edge.
    int markPlace = TIM_ON;

    static constexpr int usualIndent = 19;
    // Heights are divided by `rowHeight`, so it must stay above zero.
    int indent = usualIndent, rowHeight = 16;
};
