#pragma once

#include "platform/windows/controls/ListViewLayout.h"

// One item below the other, with columns.
class ListViewRows final : public ListViewLayout {
public:
    using ListViewLayout::ListViewLayout;

    void Measure() override { flow.cell = RowCell(0); }
    Parts PartsOf(int index) const override;
    Rect CellOf(int index, int column) const override;
    Point Origin() const override;
    int HeaderHeight() const override;
    bool Reveal(int index) const override { return screen.vertical.Reveal(index, index + 1); }
    Size ScrollStep() const override { return { GetTextMetrics(screen.font).averageWidth, 1 }; }
    int FirstShown() const override { return screen.vertical.Position(); }
    std::optional<int> TargetOf(int key, int from) const override;

    void PaintGround(DeviceContext&) const override;
    void PaintMore(DeviceContext&, Item const&, Rect bounds) const override;
    void PaintHeader(DeviceContext&) const override;

private:
    Size FlowInto(Size room) override;
    void FitBars(Size taken, Size room) override;
    Rect TextPlace(int column, Rect bounds) const; // of a column behind the first one
};
