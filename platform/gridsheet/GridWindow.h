#pragma once

#include "platform/gridsheet/ColumnEditor.h"
#include "platform/gridsheet/Grid.h"
#include "platform/gridsheet/GridRows.h"
#include "platform/windows/controls/CellField.h"
#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/RowSelection.h"
#include "platform/windows/controls/Scrolling.h"

#include <set>

// The window behind Grid.h. Values are drawn; only the current cell has a field.
class GridWindow final
    : public Control
    , private RowSelection::Rows
    , private CellField::Listener {
public:
    GridWindow(Window owner, CreateStruct const&);

    static GridWindow* Of(Window); // null when it is no grid

    void Describe(AttributeBlock);
    GridRows const& GetRows() const { return *rows; }
    void SetText(int row, int column, std::string_view);
    Cell Current() const { return current; }
    void SetCurrent(Cell);
    Window GetEdit() const { return field.GetEdit(); }

private:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    LRESULT HandleRows(unsigned message, WPARAM, LPARAM);
    void Notify(int code) const { NotifyParent(code); }

    // Rows
    int Count() const override { return rows->Count(); }
    void InsertRow(int before);
    void DeleteRow(int row);
    void RowsChanged();

    // Selected rows; RowSelection counts from 0
    RowSelection::Kind SelectionKind() const override { return RowSelection::Kind::extended; }
    bool IsSelected(int index) const override { return selected.contains(index + 1); }
    void SetSelected(int index, bool) override;
    void GiveFocus(int row) override { selection.SetFocus(row); }
    int NextSelected(int after) const;
    void ShiftSelected(int from, int by);

    // The current cell
    AttributeBlock const* ColumnBlock(int column) const; // null: it is not shown
    bool CanType(int column) const;
    std::vector<int> TypedColumns() const; // in their tab order
    bool HasFocus() const;
    void ShowField();
    void RefreshField();
    void CloseField();
    bool Apply(); // takes over what has been typed
    void OnFieldUsed() override;
    void OnFieldChosen() override { Apply(); }
    void OnFieldLeft() override;

    // Keys
    bool OnFieldKey(int key) override { return OnKey(key); }
    bool OnKey(int key);
    void StepCell(int direction);
    void StepRows(int by);
    void OnReturn();
    void MoveRowBy(int by);

    // Mouse
    void Press(Point, unsigned keys);
    void PressMarker(int row, unsigned keys);
    void Pull(Point);
    void Release(bool drops);
    void MoveRows(std::vector<int> const&, int before);
    int RowAt(int y) const; // 0 in the header; one more than there are below the last
    int ColumnAt(int x, int row) const;

    // Place on the screen
    AttributeBlock const* Band(std::string_view name) const;
    int HeightOf(std::string_view band) const;
    int Width() const;
    Rect RowPlace(int row) const;
    Rect CellPlace(Cell) const;
    void Arrange();
    void Settle(); // brings bars and field in line with changed rows
    void ScrollIntoView(int row);
    void Scrolled();
    void Paint(DeviceContext&) override;
    std::string TextOf(int row, AttributeBlock const& field) const;

    AttributeBlock gridsheet;
    std::unique_ptr<GridRows> rows = std::make_unique<TextRows>(std::vector<std::string>());
    std::vector<std::pair<AttributeBlock const*, ColumnEditor>> columns; // those that bands show
    std::set<int> selected;
    RowSelection selection { *this };

    CellField field { *this };
    Cell current, edited; // the latter has the field
    std::string typed; // that the parent knows of
    bool isSettingField = false;

    Scrolling vertical, horizontal; // rows and pixels
    bool isStale = false;
    enum class Pulled : std::uint8_t { nothing, pressed, rows } pulled = Pulled::nothing;
    int pressedRow = 0, dropRow = 0;
};
