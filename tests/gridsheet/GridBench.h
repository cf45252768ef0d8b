/*
 * Sets up a small grid with a header and a detail band for tests that work it by mouse and keys.
 * The description is nested by hand: texts, columns and a line go into bands, the bands into the
 * gridsheet, and gsDescribeRows hands it to the window before the first row is inserted. The
 * constructor then adds a row of type "string" for each name. At gives the point to click for a
 * cell, while Names and Selected put the state of the rows into short strings to compare.
 */
#pragma once

#include "platform/catalogue/PropertyWords.h"
#include "platform/gridsheet/Grid.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "tests/windows/ControlBench.h"

// A grid of variables: a marker that selects a row, a type to choose, and a name to type.
class GridBench : public ControlBench {
public:
    // These follow the order of the columns in the detail band, not their places: the marker is
    // third there but lies at the left edge.
    static constexpr int typeColumn = 1, nameColumn = 2, markColumn = 3;
    static constexpr int rowHeight = 18;

    explicit GridBench(std::vector<std::string> const& names = {})
        : grid(Make(gridClass, WS_VSCROLL | WS_HSCROLL, { 20, 20, 320, 20 + 6 * rowHeight }))
    {
        gsDescribeRows(grid, Description());
        for (auto const& name : names) {
            gsInsertRow(grid);
            gsSetItemText(grid, gsRowCount(grid), typeColumn, "string");
            gsSetItemText(grid, gsRowCount(grid), nameColumn, name);
        }
        Run();
    }

    std::string Names() const
    {
        // A null name shows as "-", and an empty one leaves two spaces side by side, as in "first
        // c".
        std::string names;
        for (int row = 1; row <= gsRowCount(grid); ++row)
            names += (row > 1 ? " " : "") + gsGetItemText(grid, row, nameColumn).value_or("-");
        return names;
    }
    std::string Selected() const
    {
        // Row numbers are joined without a separator, so rows 1 and 3 give "13". That is clear
        // only below row 10.
        std::string rows;
        for (int row = gsNextSelectedRow(grid); row; row = gsNextSelectedRow(grid, row))
            rows += std::to_string(row);
        return rows;
    }
    Point At(int row, int column) const // on the screen, while nothing is scrolled
    {
        // Columns count from 1, so the first entry is a filler. The type covers x 17 to 117, the
        // name 118 to 268 and the marker 0 to 16. The header is as high as a row, so row 1 has its
        // middle at 18 + 9 = 27.
        constexpr int middles[] = { 0, 60, 180, 8 };
        return ClientToScreen(grid, { middles[column], row * rowHeight + rowHeight / 2 });
    }

    Window grid;

private:
    static AttributeBlock Text(std::string const& text, int x, int width)
    {
        AttributeBlock block = KindOf(SystemType::GridsheetText).defaults;
        block.text = text;
        block.x = x, block.y = 2, block.width = width, block.height = rowHeight - 2;
        return block;
    }
    static AttributeBlock Column(std::string const& name, int x, int width, int tabOrder)
    {
        AttributeBlock block = KindOf(SystemType::GridsheetColumn).defaults;
        block.x = x, block.width = width, block.height = rowHeight - 1;
        block.tabOrder = tabOrder;
        block.As<GridsheetFieldExtension>().column = name;
        return block;
    }
    static AttributeBlock Band(std::string const& name, std::vector<AttributeBlock> objects)
    {
        AttributeBlock band = KindOf(SystemType::GridsheetBand).defaults;
        band.name = name;
        band.height = rowHeight;
        band.children = std::move(objects);
        return band;
    }
    static AttributeBlock Description()
    {
        AttributeBlock gridsheet = KindOf(SystemType::GridsheetObject).defaults;
        gridsheet.As<GridsheetExtension>() = { .rowMarker = "mark", .returnColumn = "name" };
        auto type = Column("type", 17, 100, 1);
        type.As<GridsheetFieldExtension>().editStyle = EditStyle::dropDownList;
        type.As<GridsheetFieldExtension>().codes = { { "long", "long" }, { "string", "string" } };
        type.As<GridsheetFieldExtension>().control[Property::AllowEdit] = std::int64_t { 1 };
        auto name = Column("name", 118, 150, 2);
        name.As<GridsheetFieldExtension>().control[Property::Limit] = std::int64_t { 40 };
        auto line = KindOf(SystemType::Line).defaults;
        // This is just below the columns, which are 17 high and so leave the last pixel of the row
        // to the line.
        line.y = line.height = rowHeight - 1;
        line.width = 268;
        gridsheet.children = { Band("header", { Text("Type", 17, 100), Text("Name", 118, 150), line }),
            Band("detail", { type, name, Column("mark", 0, 16, 0), line }) };
        return gridsheet;
    }
};
