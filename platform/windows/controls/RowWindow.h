#pragma once

#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/Scrolling.h"
#include "platform/windows/controls/TypedSearch.h"

// What lists and trees share: rows that scroll, and to which their first letters lead.
class RowWindow : public Control {
protected:
    explicit RowWindow(Window owner, Scrolling::Bar down = Scrolling::Bar::whenNeeded,
        Scrolling::Bar across = Scrolling::Bar::whenNeeded)
        : Control(owner)
        , vertical(window, SB_VERT, down)
        , horizontal(window, SB_HORZ, across)
    {
    }

    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void OnResized() override;
    void OnCharacter(std::string_view) override;
    void OnScrollBar(int bar, int code) override;
    bool OnMouseWheel(int lines) override;

    virtual void Arrange() = 0; // brings the scroll bars in line with the rows
    virtual Size ScrollStep() const { return { GetTextMetrics(font).averageWidth, 1 }; } // of an arrow
    virtual int CurrentRow() = 0; // -1: none
    virtual int FindRow(int after, std::string_view typed, Match) = 0; // round the end; -1: none
    virtual void GoTo(int row) = 0; // by key

    // What is clicked stays under the mouse, also when an edge cuts it off: a second click is meant for it.
    template<class Choose>
    void ChooseByMouse(Choose choose)
    {
        Point const place { horizontal.Position(), vertical.Position() };
        choose();
        bool const hasMoved = vertical.ScrollTo(place.y);
        if (horizontal.ScrollTo(place.x) || hasMoved)
            Redraw();
    }

    Scrolling vertical, horizontal;

private:
    TypedSearch search;
};
