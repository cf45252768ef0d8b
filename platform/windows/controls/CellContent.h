#pragma once

#include "platform/drawing/Drawing.h"

#include <optional>
#include <string>
#include <vector>

// How the value of a cell is typed or chosen, whoever draws the cell.
class CellContent {
public:
    struct Choice {
        std::string text, value;
    };
    // The control in which the value is typed or chosen, without a frame.
    struct Field {
        char const* className = nullptr; // null: there is none
        Style style = 0;
        int limit = 0; // characters; 0: no limit
        Font font {}; // none: the usual one
    };

    virtual ~CellContent() = default;

    virtual Field GetField() const { return {}; }
    virtual void Prepare(Window /*control*/) const { } // what its styles do not tell

    // The picture in front of the text.
    virtual int PictureWidth() const { return 0; }
    virtual void DrawPicture(DeviceContext&, Rect, std::optional<std::string> const&) const { }
    Rect PictureIn(Rect cell) const
    {
        return { cell.left + 3, cell.top + 2, cell.left + 3 + PictureWidth(), cell.bottom - 2 };
    }
    Rect TextIn(Rect cell) const
    {
        return { cell.left + (PictureWidth() ? PictureWidth() + 4 : 0), cell.top, cell.right, cell.bottom };
    }

    std::vector<Choice> choices;
};
