#pragma once

#include "platform/drawing/ImageList.h"
#include "platform/windows/ListView.h"
#include "platform/windows/controls/CellFlow.h"
#include "platform/windows/controls/ColumnHeader.h"
#include "platform/windows/controls/Scrolling.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// What a list view shows.
struct ListViewContent {
    struct Item {
        std::string text;
        std::vector<std::string> others; // of the further columns
        int image = noImage;
        std::uintptr_t data = 0;
        unsigned state = 0;
        std::optional<Point> place; // where it was put by hand

        std::string_view TextOf(int column) const;
    };

    std::vector<std::unique_ptr<Item>> items; // cheap to move aside for another
    int placedByHand = 0; // items
    ColumnHeader header;
    Style extended = 0; // LVS_EX_…

    int ItemCount() const { return static_cast<int>(items.size()); }
    Item& At(int index) { return *items[static_cast<std::size_t>(index)]; }
    Item const& At(int index) const { return *items[static_cast<std::size_t>(index)]; }
    bool HasExtended(Style bits) const { return (extended & bits) != 0; }
};

// Where it shows them.
struct ListViewScreen {
    Window const window;
    Font const& font;
    ImageList const (&images)[3]; // by LVSIL_…
    Scrolling &vertical, &horizontal;
};

// How the items lie in a list view, and what is drawn besides them: rows with columns, or cells that flow.
class ListViewLayout {
public:
    using Item = ListViewContent::Item;
    struct Parts { // of an item, in the client area
        Rect bounds, state, image, label;
    };

    ListViewLayout(ListViewContent const& shown, ListViewScreen const& place)
        : content(shown)
        , screen(place)
    {
    }
    virtual ~ListViewLayout() = default;

    virtual void Measure() = 0; // after font, pictures or style have changed
    virtual void NoteLabel(std::string_view) { } // one has come, or has changed
    virtual void Forget() { } // there are no items any more
    void Arrange();

    virtual Parts PartsOf(int index) const = 0;
    CellFlow::Range Touched(Rect client) const; // items; others may lie between them
    virtual Rect CellOf(int index, int /*column*/) const { return PartsOf(index).label; } // with its text
    virtual Point Origin() const = 0; // of the first cell, in the client area
    virtual int HeaderHeight() const { return 0; }
    virtual ImageList Images() const { return screen.images[LVSIL_SMALL]; }
    int PicturesWidth() const; // before a label

    virtual bool Reveal(int index) const = 0; // whether it had to scroll
    virtual Size ScrollStep() const = 0; // of an arrow
    virtual int FirstShown() const = 0;
    int CountPerPage() const;
    virtual std::optional<int> TargetOf(int key, int from) const = 0; // where an arrow key or the like leads

    virtual unsigned LabelFormat() const { return DT_SINGLELINE | DT_VCENTER; }
    virtual void PaintGround(DeviceContext&) const { }
    virtual void PaintMore(DeviceContext&, Item const&, Rect /*bounds*/) const { }
    virtual void PaintHeader(DeviceContext&) const { }

protected:
    static constexpr int rowMargin = 2, pictureGap = 2;

    virtual Size FlowInto(Size room) = 0; // tells how much the cells take
    virtual void FitBars(Size taken, Size room) = 0;

    bool HasStyle(Style bits) const { return (StyleOf(screen.window) & bits) != 0; }
    Size StateSize() const;
    Size RowCell(int widestLabel) const;
    Parts PartsInRow(Item const&, Rect bounds, int left, int right) const; // where the label has room

    ListViewContent const& content;
    ListViewScreen const screen;
    CellFlow flow;
};
