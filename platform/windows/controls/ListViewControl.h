#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "platform/windows/ListView.h"
#include "platform/windows/controls/CellFlow.h"
#include "platform/windows/controls/ColumnHeader.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/LabelEditor.h"
#include "platform/windows/controls/RowPress.h"
#include "platform/windows/controls/RowSelection.h"
#include "platform/windows/controls/Scrolling.h"
#include "platform/windows/controls/TypedSearch.h"

// Items in four views: with columns, with large pictures over their labels, with small ones before them, and
// these one below the other.
class ListViewControl final
    : public Control
    , private RowSelection::Rows
    , private LabelEditor::Owner {
public:
    explicit ListViewControl(Window owner, CreateStruct const& = {})
        : Control(owner)
    {
    }

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void FontChanged() override;

private:
    struct Item {
        std::string text;
        std::vector<std::string> others; // of the further columns
        int image = noImage;
        std::uintptr_t data = 0;
        unsigned state = 0;
        std::optional<Point> place; // where it was put by hand
    };

    Style View() const { return GetStyle() & LVS_TYPEMASK; }
    bool IsReport() const { return View() == LVS_REPORT; }
    bool HasExtended(Style bits) const { return (extended & bits) != 0; }
    int Count() const override { return static_cast<int>(items.size()); }
    bool IsItem(std::intptr_t index) const { return index >= 0 && index < Count(); }
    Item& At(int index) { return *items[static_cast<std::size_t>(index)]; }
    Item const& At(int index) const { return *items[static_cast<std::size_t>(index)]; }
    static std::string_view TextOf(Item const&, int column);

    // Items
    LRESULT HandleItems(unsigned message, WPARAM, LPARAM);
    int Insert(ListViewItem const&);
    int SortedPlace(std::string_view) const;
    bool Remove(int index);
    void Clear();
    void Describe(ListViewItem&) const;
    void Change(ListViewItem const&, unsigned mask);
    int Find(int after, ListViewFind const&) const;
    void Sort(ListViewCompare, LPARAM);

    // States
    LRESULT HandleStates(unsigned message, WPARAM, LPARAM);
    unsigned StateAt(int index) const;
    void SetState(int index, unsigned state, unsigned mask); // asks and tells the parent
    int Next(int after, unsigned wanted) const;
    void Turn(int index); // its check box
    RowSelection::Kind SelectionKind() const override;
    bool IsSelected(int row) const override { return (At(row).state & LVIS_SELECTED) != 0; }
    void SetSelected(int row, bool selected) override;
    void GiveFocus(int row) override;
    LRESULT Tell(int code, int index, Point = {}) const;

    // Mouse and keys
    void Press(unsigned message, Point, unsigned keys);
    void Pull(Point);
    void Release(Point);
    void DoubleClick(Point, unsigned keys);
    void Hover(Point);
    void OnKey(int key);
    void OnChar(char);
    std::optional<int> TargetOf(int key) const;
    void Activate(int index);
    bool SetCursorHere() const;
    void Scroll(unsigned message, WPARAM);

    // Label editing
    Window EditLabel(int index);
    void OnLabelTyped(std::optional<std::string> const&) override;

    // Columns
    LRESULT HandleColumns(unsigned message, WPARAM, LPARAM);
    void SetColumnWidth(int column, int width);

    // Place on the screen
    LRESULT HandlePlaces(unsigned message, WPARAM, LPARAM);
    struct Parts { // of an item, in the client area
        Rect bounds, state, image, label;
    };
    Parts PartsOf(int index) const;
    Parts PartsOfRow(Item const&, Rect cell) const;
    Parts PartsOfIcon(Item const&, Rect cell) const;
    ListViewHit Hit(Point) const;
    ImageList Images() const { return images[View() == LVS_ICON ? LVSIL_NORMAL : LVSIL_SMALL]; }
    int PicturesWidth() const; // before a label
    int HeaderHeight() const;
    Point Origin() const; // of the first cell, in the client area
    void NoteWidth(std::string_view label);
    void Measure(); // the cells
    Size FlowInto(Size room);
    void Arrange();
    void Reveal(int index);
    void RedrawItem(int index) const;
    template<class Visit>
    void EachIn(Rect client, Visit) const; // item by item

    void PaintItem(DeviceContext&, int index) const;
    void PaintColumns(DeviceContext&, Item const&, Rect row) const;
    void PaintGrid(DeviceContext&) const;

    std::vector<std::unique_ptr<Item>> items; // cheap to move aside for another
    ColumnHeader header;
    Style extended = 0; // LVS_EX_…
    ImageList images[3]; // by LVSIL_…

    RowSelection selection { *this };
    TypedSearch search;
    RowPress press;
    int pressed = -1;
    bool choosesOnRelease = false; // the press was on one of several selected items, which may be dragged
    bool editsOnRelease = false; // it was on the label of the one that had the focus
    static constexpr std::uintptr_t editTimer = 1, hoverTimer = 2;
    static constexpr unsigned hoverPause = 400; // after it the mouse selects what it rests on
    int hot = -1; // under the mouse
    LabelEditor editor { *this };
    int edited = -1;

    CellFlow flow;
    Scrolling vertical { window, SB_VERT, Scrolling::Bar::whenNeeded };
    Scrolling horizontal { window, SB_HORZ, Scrolling::Bar::whenNeeded };
    int widest = 0; // label, for views with one column after the other
    int placedByHand = 0; // items
};
