#pragma once

#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/LabelEditor.h"
#include "platform/windows/controls/RowPress.h"
#include "platform/windows/controls/Scrolling.h"
#include "platform/windows/controls/TreeNodes.h"
#include "platform/windows/controls/TypedSearch.h"

// Items below items, each in a row of its own.
class TreeViewControl final
    : public Control
    , private LabelEditor::Owner {
public:
    explicit TreeViewControl(Window owner, CreateStruct const& = {})
        : Control(owner)
    {
    }

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void FontChanged() override;

private:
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
    bool Open(TreeNode&, bool open); // asks and tells the parent
    void OpenAll(TreeItem);
    void OpenParents(TreeNode const&);

    // Label editing
    Window EditLabel(TreeNode*);
    void OnLabelTyped(std::optional<std::string> const&) override;

    // Mouse and keys
    void Press(unsigned message, Point);
    void Pull(Point);
    void Release(Point);
    void DoubleClick(Point);
    void OnKey(int key);
    void OnChar(char);
    void GoTo(int row);

    // Place on the screen
    LRESULT HandlePlaces(unsigned message, WPARAM, LPARAM);
    struct Parts { // of an item, in the client area
        Rect row, button, state, image, label;
    };
    Parts PartsOf(TreeNode const&, int row);
    std::vector<TreeNode*> const& Rows(); // with scroll bars that fit them
    TreeNode* NodeAt(int row);
    int RowOf(TreeNode const&);
    TreeViewHit Hit(Point);
    void Arrange();
    int TextWidth(TreeNode&) const;
    int Indent() const { return indent; }
    void Reveal(TreeNode&);
    void Scroll(unsigned message, WPARAM);

    void PaintItem(DeviceContext&, TreeNode const&, Parts const&) const;
    void PaintLines(DeviceContext&, TreeNode const&, Parts const&) const;
    void PaintMark(DeviceContext&);

    TreeNodes nodes;
    ImageList images[3]; // by TVSIL_…
    TreeItem selected, dropTarget, pressed, edited;
    TreeItem markedFor; // where something that is dragged will go
    int markPlace = TIM_ON;

    TypedSearch search;
    RowPress press;
    LabelEditor editor { *this };
    static constexpr std::uintptr_t editTimer = 1;

    static constexpr int usualIndent = 19;
    int indent = usualIndent, rowHeight = 16;
    int wantedHeight = 0; // by TVM_SETITEMHEIGHT
    Scrolling vertical { window, SB_VERT, Scrolling::Bar::whenNeeded }; // rows
    Scrolling horizontal { window, SB_HORZ, Scrolling::Bar::whenNeeded }; // pixels
};
