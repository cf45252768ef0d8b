#pragma once

#include "platform/gridsheet/RowPlaces.h"
#include "platform/windows/controls/CurrentCell.h"

// The current cell of a Gridsheet, what is typed or chosen in it, and why some of it is refused. An open
// field is always its own.
class CellTyping final : private CurrentCell::Owner {
public:
    class Grid {
    public:
        virtual bool OnKey(int key) = 0; // true: the field does not get it
        virtual void OnCell(int notification) = 0; // one of GridNotify

    protected:
        ~Grid() = default;
    };

    CellTyping(Grid& owner, Window const& gridWindow, Bands const& shown,
        std::unique_ptr<RowSource> const& source, RowPlaces const& rowPlaces)
        : grid(owner)
        , window(gridWindow)
        , bands(shown)
        , rows(source)
        , places(rowPlaces)
    {
    }

    CurrentCell& GetCell() { return cell; }
    Cell const& Current() const { return current; }
    void GoTo(Cell to) // what is still typed is dropped
    {
        cell.Close();
        current = to;
    }
    bool Apply(); // takes over what has been typed; false: it stays, and the developer was told why
    bool ApplyUnlessRefused(); // as above, but nobody is told: he need not mend it now
    bool CanChange() const; // the current value
    bool Refuse(std::string why, FieldRange next = {}); // what stands here: false; `next` is selected then
    bool Decline(std::string why); // something else: false, and whoever has the keyboard goes on where he was
    bool OnMessage(unsigned message); // posted ones: the focus may just be on its way elsewhere
    void Move() { cell.Field().Move(places.Of(current)); }
    void OnInserted(int row) { current.row += current.row >= row; }
    void OnRemoved(int row, int count); // before the window shows it
    std::function<void()> Interrupt(); // closes the field until the result is called

    void Empty();
    void PressButton(Point inRow, bool twice); // of a check box or radio buttons
    void StepChoice(int by);
    bool StepButton(int by); // as above; false: no radio buttons stand one below the other here

private:
    static constexpr unsigned tellRefusal = WM_USER + 1, askToReplace = WM_USER + 2;

    BandObject const* CurrentColumn() const { return bands.FindColumn(current.column); }
    CurrentCell::Typing TypeCurrent() override;
    std::string TextToType() override;
    bool TakeOver() override;
    void OnTyping() override;
    bool OnKey(int key) override { return grid.OnKey(key); }
    void OnKeyboardLeft() override { grid.OnCell(GridNotify::FocusLost); }
    void OnClicked() override
    {
        if (!field.IsChanged()) // or he goes on in what he types, which need not be right yet
            grid.OnCell(GridNotify::Clicked);
    }
    bool StaysOpenBehindQuestions() override { return true; }
    void OnCut(int limit) override;
    Rect RoomForCells(Rect) override { return places.Room(); }

    bool Enter(Value const&); // if it may stand there
    bool IsValid(Value const&);
    bool Keep(Value const&); // false: the row would keep another one
    void Choose(int code);
    bool CanReplace() const; // the current value by another one: not what other tables keep, and no pictures
    void TellRefusal();
    void AskToReplace(); // a value that cannot be shown whole

    Grid& grid;
    Window const& window;
    Bands const& bands;
    std::unique_ptr<RowSource> const& rows;
    RowPlaces const& places;
    Cell current;
    CurrentCell cell { *this, window };
    CellField& field { cell.Field() };
    std::string told; // the text that the parent knows of
    std::string refusal; // that the developer has still to be told
    std::optional<FieldRange> selectedNext; // after it; none: it is about nothing that stands here
    bool isAsked = false; // whether what is typed may replace the value; until then it does not
};
