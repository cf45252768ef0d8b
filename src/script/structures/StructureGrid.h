#pragma once

#include "platform/gridsheet/Grid.h"
#include "symbols/StructureDefinition.h"

// The variables of a structure as rows of a grid, and among them the entry row: an empty one in which the
// next variable is typed.
class StructureGrid {
public:
    using TypeCheck = std::function<bool(std::string_view)>;
    StructureGrid(Window parent, TypeCheck); // which tells whether there is such a type
    explicit operator bool() const { return static_cast<bool>(grid); }
    Window GetWindow() const { return grid; }

    void Arrange(Rect);
    void OfferTypes(std::vector<std::string>); // from the next Fill on

    void Fill(std::vector<StructureVariable> const&);
    std::vector<StructureVariable> Read(); // completes what the cells say

    void GoToVariable(std::size_t place, bool toType = false);
    void GoToEntryRow() { gsSetCurrentCell(grid, { entryRow, nameColumn }); }
    void GoToFirstCell() { gsSetCurrentCell(grid, { 1, typeColumn }); }

    // When the grid tells so
    void OnClicked(); // selected rows and selected text would be taken for each other
    void OnTyped();
    bool TakeBackType(); // of the entry row, where it was typed last
    void OnStored(); // what was typed, or rows in another order
    void OnCellChanged();
    void OnRowChanged();

    bool HasSelectedRows() const { return gsNextSelectedRow(grid) != 0; }
    void Leave() // the selection
    {
        gsSelectRow(grid, 0, false);
        GoToEntryRow();
    }
    void SelectCurrentRow(); // unless it is the entry row
    std::vector<StructureVariable> ReadSelected() const;
    void DeleteSelected();
    void Insert(std::vector<StructureVariable> const&); // before the current row
    void MoveEntryRow(); // before the first selected row, or the current one
    void MoveEntryRow(std::size_t place, std::string_view type = {}); // before that variable
    std::size_t EntryPlace() const { return PlaceOf(entryRow); }

private:
    enum Column { typeColumn = 1, nameColumn, markColumn }; // as the description names them

    void Describe();
    StructureVariable ReadRow(int row) const;
    std::string TypeAbove(int row) const; // a right one, which a new variable gets, too
    void TakeNameAsType(int row);
    void ReturnToName();
    std::size_t PlaceOf(int row) const; // among the variables
    void Fill(std::vector<StructureVariable> const&, std::size_t entryPlace);

    Window const grid;
    TypeCheck const isType;
    int entryRow = 0;
    bool hasPassedType = false; // of the entry row
    bool isBegunByName = false; // the row above it, whose name is not stored yet
    bool lacksName = false; // that row; its type was typed in the field of the name
    int width = 0;
    std::vector<std::string> types;
    bool areTypesNew = false;
};
