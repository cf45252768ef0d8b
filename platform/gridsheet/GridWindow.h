#pragma once

#include "platform/gridsheet/Bands.h"
#include "platform/gridsheet/CellTyping.h"
#include "platform/gridsheet/Grid.h"
#include "platform/gridsheet/OwnRows.h"
#include "platform/gridsheet/SelectedRows.h"
#include "platform/runtime/gridsheets/GridsheetModel.h"
#include "platform/windows/controls/Control.h"

// The window behind Grid.h. Values are drawn; only the current cell has a field, unless it is a check box or
// a row of radio buttons.
class GridWindow final
    : public Control
    , private CellTyping::Grid {
public:
    GridWindow(Window owner, CreateStruct const&);

    static GridWindow* Of(Window); // null when it is no grid

    void Describe(AttributeBlock gridsheet);
    GridsheetModel Model() const; // of what is shown
    void Show(GridsheetModel const&); // with the rows that are there
    void SetRows(std::unique_ptr<RowSource>);
    void ShowSamples(int count);
    void ShowNotice(std::string text); // in place of rows
    void ShowFailure(Connection const*, std::string reason); // and whose it is; null: there is no database
    RowSource const& GetRows() const { return *rows; }
    RowSet* StoredRows() const { return dynamic_cast<RowSet*>(rows.get()); } // null: from no database
    bool Retrieve(Connection&, std::span<Value const> arguments, std::span<Condition const>);
    bool Update();
    // Scripts connect it before they retrieve. False: there is no database, or what was typed has to stay.
    bool Connect(Connection*);
    bool IsConnected() const { return isConnected; }
    // Asks what shall become of changes that are not stored, once for all of them. False: they stay, and so
    // do the rows. They are stored in this order.
    static bool Leave(std::vector<GridWindow*> const&, unsigned buttons);
    // The same before their windows close. A text that is refused can be dropped with the changes then.
    static bool Close(std::vector<GridWindow*> const&);
    bool LeavesRows(unsigned buttons); // and those that follow
    bool IsChanged(); // or a detail of it is, or a text there that was refused would change it
    // The other one follows: it has the rows that scripts fetch for the current one here. False: that is
    // known.
    bool Lead(GridWindow& follower);
    std::vector<GridWindow*> Followers() const; // and those that follow them
    void Join(GridWindow& detail, ColumnPairs);
    GridWindow* Master() const { return Of(masterWindow); } // null: there is none
    GridWindow* Detail() const { return Of(detailWindow); }
    Bands const& GetBands() const { return bands; }
    Connection* GetConnection() const { return connected.get(); }
    void SetValue(int row, int column, Value const&);

    Cell Current() const { return current; }
    bool SetCurrent(Cell); // false: what is typed is refused, or details have to stay
    // Also when another one has got the number of the current one. Returns the number that the row has now,
    // whether it was entered or not: others may have come or gone before it.
    int EnterRow(int row);
    bool IsCurrentRowMeant(); // false: it was out of sight, and is only shown
    bool IsNew(int row) const { return row == newRow; } // and nobody has entered it yet
    void GoOn() { currentCell.GoOn(); } // with the keyboard, as if it had never left
    void GoBack() const { currentCell.GoBack(); }
    Window GetEdit() const { return field.GetEdit(); }
    bool CanChange() const { return typing.CanChange(); }

private:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void OnResized() override
    {
        isStale = true;
        Settle();
    }
    void OnFocusChanged(bool gained, Window other) override;
    void OnKeyDown(int key) override { OnKey(key); }
    bool OnAltKeyDown(int key) override { return OnKey(key); }
    void OnMouseDown(Point at, unsigned keys) override { Press(at, keys, false); }
    void OnDoubleClick(Point at, unsigned keys) override { Press(at, keys, true); }
    void OnMouseMove(Point at) override { Pull(at); }
    void OnTimer(std::uintptr_t id) override;
    void OnMouseUp(Point) override { Release(true); }
    void OnMouseLost() override { Release(false); }
    void OnRightDown(Point at, unsigned) override { PressRight(at); }
    void OnRightUp(Point) override { Notify(GridNotify::RightButton); }
    void OnScrollBar(int bar, int code) override;
    bool OnMouseWheel(int lines) override;
    LRESULT HandleRows(unsigned message, WPARAM, LPARAM);
    void Notify(int code) const { NotifyParent(code); }

    // Rows
    int Count() const { return rows->Count(); }
    bool IsUnstored() const; // the current row: its table has none like it
    std::vector<GridWindow*> Family(); // this one, and its detail
    std::string LeftOutArgument(Connection&, SelectedColumns const&, std::span<Value const> given) const;
    static bool AskToStore(std::vector<GridWindow*> const&, unsigned buttons);
    std::vector<GridWindow*> WithFollowers();
    bool BelongsElsewhere() const; // its rows do, to another row of its master than the current one
    std::string WhyNoNewRows() const; // empty: there may be some
    bool AreDetailsChanged(); // or rows that follow
    // Whose changed details are in sight; 0: there are none. Another row may be current, to be mended first.
    int RowOfChangedDetails();
    void ClearDetails(); // without a master there are none
    bool LeadsToDetails(int column) const;
    void FollowLinks(); // to other details, once those in sight are stored
    // Before the current row changes or goes; what is not wanted is dropped. Other rows may go with what is
    // stored: `meant` follows its row.
    bool LeavesDetails(int& meant);
    void DropGoneRows();
    bool BeginWithoutRows();
    bool InsertRow(int before); // false: there is nothing to which it could belong
    bool DeleteRow(int row);
    void RowCame(int row);
    void RowWent(int row);
    void Reset();
    void LoadChoices(Connection&); // of drop-down Gridsheets
    void ForgetRows(); // as if none had been asked for: nobody knows how many there are
    void RowsChanged();

    // The current cell
    bool LeavesFor(int& row); // the current one; `row` keeps its number while others go
    void Enter(Cell, bool isOtherRow); // the former one may be left
    bool GoToRefused(Cell);
    void TakeFocus(bool fromOutside);
    void OnCell(int notification) override;

    // Keys
    bool OnKey(int key) override;
    bool StepVertically(int direction); // false: the field gets the key
    void StepCell(int direction);
    void StepRows(int by);
    void OnReturn();
    void MoveRowBy(int by);

    // Mouse
    void Press(Point, unsigned keys, bool twice);
    void PressRight(Point);
    bool GoTo(int row, BandObject const* pressed); // null: no value of it
    int ColumnOf(BandObject const&) const;
    void PressMarker(int row, unsigned keys);
    void Pull(Point);
    void Release(bool drops);
    void MoveRows(std::vector<int> const&, int before);

    // Place on the screen
    void Settle(); // brings bars and field in line with what has changed
    void Scrolled();
    void RowsScrolled(); // by the user
    void ScrollToCurrent();
    static bool IsPressed() { return IsDown(VK_LBUTTON) || IsDown(VK_RBUTTON); }
    void RedrawRow(int row) const;
    void Paint(DeviceContext&) override;
    int PaintRows(DeviceContext&) const; // gives where they end
    void PaintGridlines(DeviceContext&, int bottom) const;

    Bands bands;
    std::optional<GridsheetModel> model; // once a text has changed what the classes say
    std::unique_ptr<RowSource> rows = std::make_unique<OwnRows>(std::vector<std::string>());
    bool isConnected = false;
    Ref<Connection> named, connected; // by a script, and the one with the present file
    Ref<Connection> choicesFrom; // of drop-down Gridsheets
    std::optional<unsigned> choicesVersion; // of its rows when they were read
    Window masterWindow, detailWindow;
    Window leaderWindow; // that this one follows; there may be none
    std::vector<Window> followers;
    ColumnPairs links; // to the master
    bool leadsElsewhere = false; // than to the details in sight
    std::string notice;
    SelectedRows selected { rows };
    std::vector<int*> trackedRows { &newRow }; // numbers of rows, while others come and go

    Scrolling vertical, horizontal; // rows and pixels
    // Where one row fills the window, keys go from field to field, and the one in sight is the current one.
    RowPlaces const places { window, bands, rows, vertical, horizontal, raised };
    int raised = 0; // by how much a row that is higher than the window has moved up

    int newRow = 0;
    CellTyping typing { *this, window, bands, rows, places };
    Cell const& current { typing.Current() };
    CurrentCell& currentCell { typing.GetCell() };
    CellField& field { currentCell.Field() };

    bool const isLive; // the rows follow the thumb
    bool isStale = false;
    enum class Pulled : std::uint8_t { nothing, pressed, rows } pulled = Pulled::nothing;
    Point pressedAt;
    int pressedRow = 0, dropRow = 0;
};
