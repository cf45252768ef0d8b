#pragma once

#include "platform/windows/controls/ItemWindow.h"
#include "platform/windows/controls/ListViewIcons.h"
#include "platform/windows/controls/ListViewRows.h"
#include "platform/windows/controls/RowSelection.h"

// Items in four views: with columns, with large pictures over their labels, with small ones before them, and
// these one below the other.
class ListViewControl final
    : public ItemWindow
    , private ListViewContent
    , private RowSelection::Rows {
public:
    explicit ListViewControl(Window owner, CreateStruct const& = {})
        : ItemWindow(owner)
    {
    }

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void FontChanged() override;

private:
    Style View() const { return GetStyle() & LVS_TYPEMASK; }
    bool IsReport() const { return View() == LVS_REPORT; }
    ListViewLayout& Layout() { return IsReport() ? static_cast<ListViewLayout&>(rows) : icons; }
    ListViewLayout const& Layout() const
    {
        return IsReport() ? static_cast<ListViewLayout const&>(rows) : icons;
    }
    int Count() const override { return ItemCount(); }
    bool IsItem(std::intptr_t index) const { return index >= 0 && index < Count(); }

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
    void TellFocus(int code) override { Tell(code, -1); }

    // Mouse and keys
    void Press(Point, unsigned keys, bool isRight) override;
    void OnMouseMove(Point) override;
    void Release(Point) override;
    void OnDoubleClick(Point, unsigned keys) override;
    void OnMouseLost() override;
    void OnMouseLeave() override { Hover({ -1, -1 }); }
    std::string CutTextAt(Point) override;
    void Hover(Point);
    void OnTimer(std::uintptr_t id) override;
    bool OnCursor() override;
    void OnKeyDown(int key) override;
    int CurrentRow() override { return selection.Focus(); }
    int FindRow(int after, std::string_view typed, Match) override;
    void GoTo(int item) override { selection.Step(item, false, false); }
    bool OnMouseWheel(int lines) override;

    // Label editing
    void EditCurrent() override { EditLabel(selection.Focus()); }
    Window EditLabel(int index);
    void OnLabelTyped(std::optional<std::string> const&) override;

    // Columns
    LRESULT HandleColumns(unsigned message, WPARAM, LPARAM);
    void SetColumnWidth(int column, int width);

    // Place on the screen
    LRESULT HandlePlaces(unsigned message, WPARAM, LPARAM);
    ListViewHit Hit(Point) const;
    void Arrange() override { Layout().Arrange(); }
    void BarsTaken() override { Arrange(); }
    Size ScrollStep() const override { return Layout().ScrollStep(); }
    void Reveal(int index);
    void RedrawItem(int index) const;

    void PaintItem(DeviceContext&, int index) const;

    ListViewRows rows { *this, { window, font, images, vertical, horizontal } };
    ListViewIcons icons { *this, { window, font, images, vertical, horizontal } };

    RowSelection selection { *this };
    int pressed = -1;
    bool choosesOnRelease = false; // the press was on one of several selected items, which may be dragged
    bool editsOnRelease = false; // it was on the label of the one that had the focus
    static constexpr std::uintptr_t hoverTimer = 2;
    static constexpr unsigned hoverPause = 400; // after it the mouse selects what it rests on
    int hot = -1; // under the mouse
    int edited = -1;
};
