#pragma once

#include "platform/drawing/ImageList.h"
#include "platform/windows/KnownWindow.h"

#include <optional>
#include <string>
#include <string_view>

// Items below items, which open and close.
constexpr char treeViewClass[] = "KVTreeView32_90";
using TreeItem = Handle<struct TreeItemTag>;

enum : Style {
    TVS_HASBUTTONS = 0x0001,
    TVS_HASLINES = 0x0002,
    TVS_LINESATROOT = 0x0004,
    TVS_EDITLABELS = 0x0008,
    TVS_DISABLEDRAGDROP = 0x0010,
    TVS_SHOWSELALWAYS = 0x0020,
    TVS_CHECKBOXES = 0x0100,
    TVS_FULLROWSELECT = 0x1000,
};
enum : unsigned {
    TVM_INSERTITEM = 0x1100, // TreeViewInsert; gives the TreeItem, or 0
    TVM_DELETEITEM = 0x1101, // TreeItem with all below it; TVI_ROOT: all
    TVM_EXPAND = 0x1102, // TVE_…, TreeItem
    TVM_GETITEMRECT = 0x1104, // 1: of its text only; TreeItemPlace. 0 when it lies in a closed one
    TVM_GETCOUNT = 0x1105,
    TVM_SETINDENT = 0x1107, // 0: the usual one
    TVM_SETIMAGELIST = 0x1109, // TVSIL_…, ImageList; gives the former one
    TVM_GETNEXTITEM = 0x110A, // TVGN_…, TreeItem
    TVM_SELECTITEM = 0x110B, // TVGN_CARET, TVGN_DROPHILITE or TVGN_FIRSTVISIBLE, TreeItem
    TVM_GETITEM = 0x110C, // TreeViewItem: `item` tells which; the rest is filled in
    TVM_SETITEM = 0x110D, // TreeViewItem: what `mask` names
    TVM_EDITLABEL = 0x110E, // TreeItem; gives the field
    TVM_GETEDITCONTROL = 0x110F,
    TVM_HITTEST = 0x1111, // TreeViewHit; gives the TreeItem
    TVM_SORTCHILDREN = 0x1113, // 1: with all below them; TreeItem
    TVM_ENSUREVISIBLE = 0x1114, // opens what it lies in
    TVM_SORTCHILDRENCB = 0x1115, // TreeViewSort
    TVM_ENDEDITLABELNOW = 0x1116, // 1: gives the text up
    TVM_SETINSERTMARK = 0x111A, // TIM_…, TreeItem; none takes the mark away
};
inline constexpr TreeItem TVI_ROOT { -0x10000 }, TVI_FIRST { -0xFFFF }, TVI_LAST { -0xFFFE },
    TVI_SORT { -0xFFFD };
enum { TVE_COLLAPSE = 1, TVE_EXPAND = 2, TVE_TOGGLE = 3, TVE_EXPANDALL = 4 }; // the last with all below it
enum { TVSIL_NORMAL = 0, TVSIL_STATE = 2 };
enum {
    TVGN_ROOT = 0,
    TVGN_NEXT = 1,
    TVGN_PREVIOUS = 2,
    TVGN_PARENT = 3,
    TVGN_CHILD = 4,
    TVGN_FIRSTVISIBLE = 5,
    TVGN_NEXTVISIBLE = 6,
    TVGN_PREVIOUSVISIBLE = 7,
    TVGN_DROPHILITE = 8,
    TVGN_CARET = 9, // the selected one
};
enum TreeMark { TIM_BEFORE = 0, TIM_AFTER = 1, TIM_ON = 2 }; // where something that is dragged will go
enum : unsigned {
    TVIF_TEXT = 0x01,
    TVIF_IMAGE = 0x02,
    TVIF_PARAM = 0x04,
    TVIF_STATE = 0x08,
    TVIF_SELECTEDIMAGE = 0x20,
    TVIF_CHILDREN = 0x40
};
enum : unsigned {
    TVIS_SELECTED = 0x0002, // shown as selected; several may be
    TVIS_DROPHILITED = 0x0008,
    TVIS_EXPANDED = 0x0020,
    TVIS_EXPANDEDONCE = 0x0040,
    TVIS_STATEIMAGEMASK = 0xF000, // as LVIS_STATEIMAGEMASK
};

struct TreeViewItem {
    unsigned mask = 0; // for TVM_SETITEM
    TreeItem item;
    std::string_view text; // what TVM_GETITEM gives is good until something changes
    int image = noImage;
    std::optional<int> selectedImage; // none: `image`
    std::uintptr_t data = 0;
    unsigned state = 0, stateMask = 0;
    bool hasChildren = false; // though there are none yet: they are made at TVN_ITEMEXPANDING
};
struct TreeViewInsert {
    TreeItem parent = TVI_ROOT; // none is the root, too
    TreeItem after = TVI_LAST; // a sibling, TVI_FIRST, TVI_LAST or TVI_SORT
    TreeViewItem item;
};

struct TreeItemPlace {
    TreeItem item;
    Rect rect;
};

enum : unsigned {
    TVHT_NOWHERE = 0x0001,
    TVHT_ONITEMICON = 0x0002,
    TVHT_ONITEMLABEL = 0x0004,
    TVHT_ONITEMINDENT = 0x0008,
    TVHT_ONITEMBUTTON = 0x0010,
    TVHT_ONITEMRIGHT = 0x0020,
    TVHT_ONITEMSTATEICON = 0x0040,
    TVHT_ONITEM = 0x0046,
};
struct TreeViewHit {
    Point at;
    unsigned flags = TVHT_NOWHERE;
    TreeItem item;
};

using TreeViewCompare = int (*)(std::uintptr_t dataA, std::uintptr_t dataB, LPARAM);
struct TreeViewSort {
    TreeItem parent;
    TreeViewCompare compare = nullptr;
    LPARAM parameter = 0;
};

class TreeView : public KnownWindow {
public:
    using KnownWindow::KnownWindow;

    TreeItem Insert(TreeViewInsert const& row) const
    {
        return TreeItem(SendMessage(*this, TVM_INSERTITEM, 0, &row));
    }
    void Delete(TreeItem item) const { SendMessage(*this, TVM_DELETEITEM, 0, item); }
    TreeViewItem Get(TreeItem item) const // as it begins when there is no such item
    {
        TreeViewItem found { .item = item };
        SendMessage(*this, TVM_GETITEM, 0, &found);
        return found;
    }
    std::string TextOf(TreeItem item) const { return std::string(Get(item).text); }
    void Change(TreeViewItem const& item) const { SendMessage(*this, TVM_SETITEM, 0, &item); }
    void Sort(TreeViewSort const& order) const { SendMessage(*this, TVM_SORTCHILDRENCB, 0, &order); }

    // Nothing when there is none.
    TreeItem FirstBelow(TreeItem parent) const { return Related(TVGN_CHILD, parent); }
    TreeItem Next(TreeItem item) const { return Related(TVGN_NEXT, item); } // with the same parent
    TreeItem NextVisible(TreeItem item) const { return Related(TVGN_NEXTVISIBLE, item); }
    TreeItem Parent(TreeItem item) const { return Related(TVGN_PARENT, item); }
    TreeItem Selected() const { return Related(TVGN_CARET); }

    void Select(TreeItem item) const { SendMessage(*this, TVM_SELECTITEM, TVGN_CARET, item); }
    void ScrollTo(TreeItem top) const { SendMessage(*this, TVM_SELECTITEM, TVGN_FIRSTVISIBLE, top); }
    void Expand(TreeItem item) const { SendMessage(*this, TVM_EXPAND, TVE_EXPAND, item); }
    void ExpandAll(TreeItem item) const { SendMessage(*this, TVM_EXPAND, TVE_EXPANDALL, item); }
    void Collapse(TreeItem item) const { SendMessage(*this, TVM_EXPAND, TVE_COLLAPSE, item); }
    void Toggle(TreeItem item) const { SendMessage(*this, TVM_EXPAND, TVE_TOGGLE, item); }

    TreeViewHit HitTest(Point at) const
    {
        TreeViewHit hit { .at = at };
        SendMessage(*this, TVM_HITTEST, 0, &hit);
        return hit;
    }
    Rect TextRect(TreeItem item) const // empty when it lies in a closed one
    {
        TreeItemPlace place { .item = item };
        SendMessage(*this, TVM_GETITEMRECT, 1, &place);
        return place.rect;
    }
    void SetInsertMark(TreeMark mark, TreeItem item) const
    {
        SendMessage(*this, TVM_SETINSERTMARK, mark, item);
    }

    void EditLabel(TreeItem item) const { SendMessage(*this, TVM_EDITLABEL, 0, item); }
    void EndEditing() const { SendMessage(*this, TVM_ENDEDITLABELNOW); }
    Window LabelField() const { return Window(SendMessage(*this, TVM_GETEDITCONTROL)); }

    void SetPictures(ImageList list) const { SendMessage(*this, TVM_SETIMAGELIST, TVSIL_NORMAL, list); }
    void SetStatePictures(ImageList list) const { SendMessage(*this, TVM_SETIMAGELIST, TVSIL_STATE, list); }
    void SetIndent(int pixels) const { SendMessage(*this, TVM_SETINDENT, pixels); }

private:
    TreeItem Related(int relation, TreeItem item = {}) const
    {
        return TreeItem(SendMessage(*this, TVM_GETNEXTITEM, relation, item));
    }
};

// WM_NOTIFY
enum {
    TVN_SELCHANGING = -401, // 1 forbids it
    TVN_SELCHANGED = -402,
    TVN_ITEMEXPANDING = -405, // `action` is TVE_EXPAND or TVE_COLLAPSE; 1 forbids it
    TVN_ITEMEXPANDED = -406,
    TVN_BEGINDRAG = -407,
    TVN_BEGINRDRAG = -408,
    TVN_DELETEITEM = -409, // for every one
    TVN_BEGINLABELEDIT = -410, // TreeViewLabel; 1 forbids it
    TVN_ENDLABELEDIT = -411, // TreeViewLabel; 1 takes the text over
    TVN_KEYDOWN = -412, // KeyNotify; 1: the tree leaves the key alone
};
struct TreeViewNotify {
    NotifyHeader header;
    int action = 0;
    TreeItem item, oldItem; // for a new selection both
    Point at; // of the mouse, or where the menu key opens a menu
    std::uintptr_t data = 0, oldData = 0; // of the items
};
struct TreeViewLabel {
    NotifyHeader header;
    TreeItem item;
    std::optional<std::string_view> text; // none: it was given up
};
