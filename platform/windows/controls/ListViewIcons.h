#pragma once

#include "platform/windows/controls/ListViewLayout.h"

// Cells one after the other: large pictures over their labels, small ones before them, or these in columns.
class ListViewIcons final : public ListViewLayout {
public:
    using ListViewLayout::ListViewLayout;

    void Measure() override;
    void NoteLabel(std::string_view) override;
    void Forget() override { widest = 0; }
    Parts PartsOf(int index) const override;
    Point Origin() const override;
    ImageList Images() const override { return screen.images[AreLarge() ? LVSIL_NORMAL : LVSIL_SMALL]; }
    bool Reveal(int index) const override;
    Size ScrollStep() const override;
    int FirstShown() const override
    {
        return AreInColumns() ? screen.horizontal.Position() * flow.perLine : 0;
    }
    std::optional<int> TargetOf(int key, int from) const override;
    unsigned LabelFormat() const override;

private:
    bool AreLarge() const { return (StyleOf(screen.window) & LVS_TYPEMASK) == LVS_ICON; }
    bool AreInColumns() const { return (StyleOf(screen.window) & LVS_TYPEMASK) == LVS_LIST; }
    Size LargeCell() const;
    Parts PartsOfLarge(Item const&, Rect cell) const;
    Size FlowInto(Size room) override;
    void FitBars(Size taken, Size room) override;

    int widest = 0; // label, beside a small picture
};
