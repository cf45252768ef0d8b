#pragma once

#include "platform/gridsheet/Grid.h"
#include "symbols/StructureDefinition.h"

// The variables of a structure as rows of a grid, and among them the entry row: an empty one in which the
// next variable is typed.
class StructureGrid {
public:
    explicit StructureGrid(Window parent);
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
    void OnRowChanged();
    void OnRowsMoved();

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

private:
    enum Column { typeColumn = 1, nameColumn, markColumn }; // as the description names them

    void Describe();
    StructureVariable ReadRow(int row) const;
    std::string TypeAbove(int row) const; // which a new variable gets, too
    std::size_t PlaceOf(int row) const; // among the variables
    void Fill(std::vector<StructureVariable> const&, std::size_t entryPlace);

    Window const grid;
    int entryRow = 0;
    int width = 0;
    std::vector<std::string> types;
    bool areTypesNew = false;
};
