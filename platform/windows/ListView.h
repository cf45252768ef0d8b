#pragma once

#include "platform/drawing/ImageList.h"
#include "platform/windows/KnownWindow.h"

#include <optional>
#include <string>
#include <string_view>

// Rows with columns, or labels with pictures side by side. "SysListView32" is the same.
constexpr char listViewClass[] = "KVListView32_90";
enum : Style {
    LVS_ICON = 0x0000,
    LVS_REPORT = 0x0001,
    LVS_SMALLICON = 0x0002,
    LVS_LIST = 0x0003,
    LVS_TYPEMASK = 0x0003,
    LVS_SINGLESEL = 0x0004,
    LVS_SHOWSELALWAYS = 0x0008,
    LVS_SORTASCENDING = 0x0010,
    LVS_SORTDESCENDING = 0x0020,
    LVS_NOLABELWRAP = 0x0080,
    LVS_AUTOARRANGE = 0x0100,
    LVS_EDITLABELS = 0x0200,
    LVS_NOSCROLL = 0x2000,
    LVS_NOCOLUMNHEADER = 0x4000,
    LVS_NOSORTHEADER = 0x8000, // its cells are no buttons
};
enum : Style { // LVM_SETEXTENDEDLISTVIEWSTYLE
    LVS_EX_GRIDLINES = 0x0001,
    LVS_EX_CHECKBOXES = 0x0004,
    LVS_EX_TRACKSELECT = 0x0008,
    LVS_EX_HEADERDRAGDROP = 0x0010,
    LVS_EX_FULLROWSELECT = 0x0020,
    LVS_EX_ONECLICKACTIVATE = 0x0040,
    LVS_EX_TWOCLICKACTIVATE = 0x0080,
    LVS_EX_UNDERLINEHOT = 0x0800,
    LVS_EX_UNDERLINECOLD = 0x1000,
};
enum : unsigned {
    LVM_SETIMAGELIST = 0x1003, // LVSIL_…, ImageList; gives the former one
    LVM_GETITEMCOUNT = 0x1004,
    LVM_GETITEM = 0x1005, // ListViewItem: `item` and `column` tell which; the rest is filled in
    LVM_SETITEM = 0x1006, // ListViewItem: what `mask` names
    LVM_INSERTITEM = 0x1007, // ListViewItem, all of it; beyond the end: as the last. Gives its place, or -1
    LVM_DELETEITEM = 0x1008,
    LVM_DELETEALLITEMS = 0x1009,
    LVM_GETNEXTITEM = 0x100C, // behind which one (-1: from the first), LVNI_…
    LVM_FINDITEM = 0x100D, // behind which one, ListViewFind
    LVM_GETITEMRECT = 0x100E, // Rect, whose `left` is a LVIR_…
    LVM_SETITEMPOSITION = 0x100F, // the left top corner, in a view with pictures
    LVM_ENSUREVISIBLE = 0x1013,
    LVM_EDITLABEL = 0x1017, // gives the field
    LVM_INSERTCOLUMN = 0x101B, // ListViewColumn
    LVM_DELETECOLUMN = 0x101C,
    LVM_GETCOLUMNWIDTH = 0x101D,
    LVM_SETCOLUMNWIDTH = 0x101E, // pixels, or LVSCW_…
    LVM_GETTOPINDEX = 0x1027,
    LVM_SETITEMSTATE = 0x102B, // ListViewItem: `state` as far as `stateMask` goes; -1: of all
    LVM_GETITEMSTATE = 0x102C,
    LVM_SETITEMTEXT = 0x102E, // ListViewItem: column and text
    LVM_SORTITEMS = 0x1030, // what the comparison gets beside two items' data, ListViewCompare
    LVM_SETEXTENDEDLISTVIEWSTYLE = 0x1036, // which bits (0: all), LVS_EX_…
};
enum { LVSIL_NORMAL = 0, LVSIL_SMALL = 1, LVSIL_STATE = 2 };
enum { LVSCW_AUTOSIZE = -1, LVSCW_AUTOSIZE_USEHEADER = -2 };
enum { LVIR_BOUNDS = 0, LVIR_ICON = 1, LVIR_LABEL = 2 };
enum : unsigned { LVNI_ALL = 0, LVNI_FOCUSED = 1, LVNI_SELECTED = 2 };
enum : unsigned { LVIF_TEXT = 0x01, LVIF_IMAGE = 0x02, LVIF_PARAM = 0x04, LVIF_STATE = 0x08 };
enum : unsigned {
    LVIS_FOCUSED = 0x0001,
    LVIS_SELECTED = 0x0002,
    LVIS_DROPHILITED = 0x0008,
    LVIS_STATEIMAGEMASK = 0xF000, // the picture before it, counted from 1. Check boxes: 1 empty, 2 checked
};

struct ListViewItem {
    unsigned mask = 0; // for LVM_SETITEM
    int item = 0, column = 0;
    std::string_view text; // what LVM_GETITEM gives is good until something changes
    int image = noImage;
    std::uintptr_t data = 0;
    unsigned state = 0, stateMask = 0;
};

enum { LVCFMT_LEFT = 0, LVCFMT_RIGHT = 1, LVCFMT_CENTER = 2 };
struct ListViewColumn {
    std::string_view text;
    int width = 50;
    int alignment = LVCFMT_LEFT;
};

struct ListViewFind {
    std::optional<std::string_view> text; // none: by data
    bool partial = false; // the text begins with it
    std::uintptr_t data = 0;
};

enum : unsigned {
    LVHT_NOWHERE = 0x01,
    LVHT_ONITEMICON = 0x02,
    LVHT_ONITEMLABEL = 0x04,
    LVHT_ONITEMSTATEICON = 0x08,
    LVHT_ONITEM = 0x0E
};
struct ListViewHit {
    Point at;
    unsigned flags = LVHT_NOWHERE;
    int item = -1, column = 0;
};

using ListViewCompare = int (*)(std::uintptr_t dataA, std::uintptr_t dataB, LPARAM);

class ListView : public KnownWindow {
public:
    using KnownWindow::KnownWindow;

    void InsertColumn(int place, ListViewColumn const& column) const
    {
        SendMessage(*this, LVM_INSERTCOLUMN, place, &column);
    }
    int ColumnWidth(int column) const // 0: there is none
    {
        return static_cast<int>(SendMessage(*this, LVM_GETCOLUMNWIDTH, column));
    }
    void SetColumnWidth(int column, int width) const
    {
        SendMessage(*this, LVM_SETCOLUMNWIDTH, column, width);
    }

    int Count() const { return static_cast<int>(SendMessage(*this, LVM_GETITEMCOUNT)); }
    void Insert(ListViewItem const& item) const { SendMessage(*this, LVM_INSERTITEM, 0, &item); }
    std::string TextOf(int item, int column = 0) const // empty when there is no such item
    {
        ListViewItem wanted { .item = item, .column = column };
        SendMessage(*this, LVM_GETITEM, 0, &wanted);
        return std::string(wanted.text);
    }
    void SetText(int item, int column, std::string_view text) const
    {
        ListViewItem const changed { .item = item, .column = column, .text = text };
        SendMessage(*this, LVM_SETITEMTEXT, 0, &changed);
    }
    void Delete(int item) const { SendMessage(*this, LVM_DELETEITEM, item); }
    void Clear() const { SendMessage(*this, LVM_DELETEALLITEMS); }

    int NextSelected(int behind = -1) const // -1: no more
    {
        return static_cast<int>(SendMessage(*this, LVM_GETNEXTITEM, behind, LVNI_SELECTED));
    }
    unsigned StateOf(int item, unsigned mask) const
    {
        return static_cast<unsigned>(SendMessage(*this, LVM_GETITEMSTATE, item, mask));
    }
    void SetState(int item, unsigned state, unsigned mask) const
    {
        ListViewItem const changed { .state = state, .stateMask = mask };
        SendMessage(*this, LVM_SETITEMSTATE, item, &changed);
    }

    int TopItem() const { return static_cast<int>(SendMessage(*this, LVM_GETTOPINDEX)); }
    void ScrollInto(int item) const { SendMessage(*this, LVM_ENSUREVISIBLE, item); }
    Rect LabelRect(int item) const
    {
        Rect place { .left = LVIR_LABEL };
        SendMessage(*this, LVM_GETITEMRECT, item, &place);
        return place;
    }

    void SetPictures(ImageList list) const { SendMessage(*this, LVM_SETIMAGELIST, LVSIL_NORMAL, list); }
    void SetSmallPictures(ImageList list) const { SendMessage(*this, LVM_SETIMAGELIST, LVSIL_SMALL, list); }
    void SetStatePictures(ImageList list) const { SendMessage(*this, LVM_SETIMAGELIST, LVSIL_STATE, list); }
    void SetExtendedStyle(Style style) const { SendMessage(*this, LVM_SETEXTENDEDLISTVIEWSTYLE, 0, style); }
};

// WM_NOTIFY
enum {
    LVN_ITEMCHANGING = -100, // before its state changes; 1 forbids it
    LVN_ITEMCHANGED = -101,
    LVN_DELETEITEM = -103, // for every one, before it goes
    LVN_BEGINLABELEDIT = -105, // ListViewLabel; 1 forbids it
    LVN_ENDLABELEDIT = -106, // ListViewLabel; 1 takes the text over
    LVN_COLUMNCLICK = -108,
    LVN_BEGINDRAG = -109,
    LVN_BEGINRDRAG = -111,
    LVN_ITEMACTIVATE = -114,
    LVN_KEYDOWN = -155, // KeyNotify; 1: the list leaves the key alone
};
struct ListViewNotify {
    NotifyHeader header;
    int item = -1, column = 0; // -1: beside all items
    unsigned newState = 0, oldState = 0;
    Point at; // of the mouse, or where the menu key opens a menu
    std::uintptr_t data = 0; // of the item
};
struct ListViewLabel {
    NotifyHeader header;
    int item = -1;
    std::optional<std::string_view> text; // none: it was given up
};
