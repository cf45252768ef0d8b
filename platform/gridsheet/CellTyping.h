#pragma once

#include "platform/gridsheet/RowPlaces.h"
#include "platform/windows/controls/CurrentCell.h"

// What is typed or chosen in the current cell of a Gridsheet, and why some of it is refused.
class CellTyping final : private CurrentCell::Owner {
public:
    class Grid {
    public:
        virtual bool OnKey(int key) = 0; // true: the field does not get it
        virtual void OnCell(int notification, int column) = 0; // one of GridNotify

    protected:
        ~Grid() = default;
    };

    CellTyping(Grid& owner, Window const& gridWindow, Bands const& shown,
        std::unique_ptr<RowSource> const& source, RowPlaces const& rowPlaces, Cell& currentCell)
        : grid(owner)
        , window(gridWindow)
        , bands(shown)
        , rows(source)
        , places(rowPlaces)
        , current(currentCell)
    {
    }

    CurrentCell& GetCell() { return cell; }
    bool Apply(); // takes over what has been typed; false: it stays, and the developer was told why
    void Refuse(std::string why);
    bool OnMessage(unsigned message); // posted ones: the focus may just be on its way elsewhere
    void Move() { cell.Field().Move(places.Of(edited)); }
    void OnInserted(int row) { edited.row += edited.row >= row; }
    void OnRemoved(int row, int count); // before the window shows it
    void SetTold(std::string text) { told = std::move(text); }

    void Empty();
    void PressButton(Point); // of a check box or radio buttons
    void StepChoice(int by);

private:
    static constexpr unsigned tellRefusal = WM_USER + 1, askToReplace = WM_USER + 2;

    BandObject const* CurrentColumn() const { return bands.FindColumn(current.column); }
    CurrentCell::Typing TypeCurrent() override;
    std::string TextToType() override;
    bool TakeOver() override { return refusal.empty() && Apply(); }
    void OnTyping() override;
    bool OnKey(int key) override { return grid.OnKey(key); }
    void OnKeyboardLeft() override { grid.OnCell(GridNotify::FocusLost, edited.column); }
    void OnCut(int limit) override;

    void Enter(Cell, Value const&); // if it may stand there
    bool IsValid(Cell, Value const&);
    bool Keep(Cell, Value const&); // false: the row would keep another one
    void Tell(Cell changed);
    void Choose(int code);
    void TellRefusal();
    void AskToReplace(); // a value that cannot be shown whole

    Grid& grid;
    Window const& window;
    Bands const& bands;
    std::unique_ptr<RowSource> const& rows;
    RowPlaces const& places;
    Cell& current;
    Cell edited; // has the field, if it is open
    CurrentCell cell { *this, window };
    CellField& field { cell.Field() };
    std::string told; // the text that the parent knows of
    std::string refusal; // that the developer has still to be told
};
