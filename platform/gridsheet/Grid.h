#pragma once

#include "platform/database/RowSet.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Windows.h"

// A window with rows, each of them shown by the detail band of a Gridsheet. Rows and columns count from 1,
// columns in the order in which the description names them first; 0 stands for none.
constexpr char gridClass[] = "kvgs90";

enum : Style {
    GS_HSPLITSCROLL = 1, // kept, without effect
    GS_LIVESCROLL = 2, // rows follow the thumb of the scroll bar
};

// A block of the kind gridsheetobject, with its bands and what lies in them. The rows stay when the columns
// do.
void gsDescribeRows(Window, AttributeBlock gridsheet);

void gsShowSamples(Window, int count); // rows that come from nowhere, as real ones may look

// What scripts and hosts say to a Gridsheet. None: all is done; else the reason, and nothing has changed.
std::optional<std::string> gsModify(Window, std::string_view text);
std::string gsDescribe(Window, std::string_view text); // "?": empty, or no such thing

struct Cell {
    int row = 0, column = 0;

    friend bool operator==(Cell, Cell) = default;
};
Cell gsGetCurrentCell(Window);
void gsSetCurrentCell(Window, Cell); // tells the parent once the new cell is current

std::optional<std::string> gsGetItemText(Window, int row, int column); // none: no text
void gsSetItemText(Window, int row, int column, std::string_view);
void gsGoOn(Window); // gives the keyboard back, as if it had never left; to other controls, too
void gsGoBack(Window); // to where somebody was in the text of the current cell, if undo has brought it again
Window gsGetEdit(Window); // where the current cell is typed; none when nobody types
bool gsCanChange(Window); // the value of the current cell, by letters or Del

// Rows of a database: first the arguments of the SELECT, then the values of the link columns. False: the
// connection knows why, and there are no rows.
bool gsRetrieve(Window, Connection&, std::span<Value const> arguments = {}, std::span<Condition const> = {});
// What can be seen without asking for anything: the rows of a SELECT without arguments, else why there are
// none.
void gsShowRows(Window, Connection*);
std::vector<std::string> gsFindFaults(Window); // why fields and drop-down lists are empty: sentences
// Before they go: asks whether to store what was changed in their rows. False: they have to stay.
bool gsLeave(std::vector<Window> const&);
bool gsIsChanged(Window); // or what is being typed there would change it; false also when it is no Gridsheet
constexpr TextId unsavedRows { 236 }, replacedValue { 237 }; // questions, for tests
// From now on the detail has the rows of the master's current one, and what belongs together is asked for and
// stored together. Scripts say when the detail retrieves them. Nothing happens when it has other link
// columns.
void gsJoin(Window master, Window detail, ColumnPairs const&);
bool gsIsConnected(Window); // by a script, which also says when rows are retrieved
// Stores all changes, or none of them; then the developer was told why.
bool gsUpdate(Window);
std::optional<Value> gsGetItem(Window, int row, std::string_view column); // none: no such column or row

namespace GridMessage {
enum : unsigned {
    DeleteRow = 1307, // row
    InsertRow = 1312, // lParam: before this row; 0: at the end
    SelectCurrentRow = 1313,
    RowCount = 1320,
    Reset = 1329, // no rows
    SelectRow = 1333, // row, 1 or 0
    NextSelectedRow = 1334, // after this row
    AcceptText = 1338, // takes over what is being typed
    AskPainted = 1390, // what a painter edits in the window; lParam: Ref<GridsheetAccess>*, filled in
};
}

inline bool gsDeleteRow(Window grid, int row) { return SendMessage(grid, GridMessage::DeleteRow, row) != 0; }
inline bool gsInsertRow(Window grid, int before = 0)
{
    return SendMessage(grid, GridMessage::InsertRow, 0, before) != 0;
}
inline int gsRowCount(Window grid) { return static_cast<int>(SendMessage(grid, GridMessage::RowCount)); }
inline void gsReset(Window grid) { SendMessage(grid, GridMessage::Reset); }
inline void gsSelectRow(Window grid, int row, bool selected = true)
{
    SendMessage(grid, GridMessage::SelectRow, row, selected);
}
inline int gsNextSelectedRow(Window grid, int after = 0)
{
    return static_cast<int>(SendMessage(grid, GridMessage::NextSelectedRow, after));
}
inline bool gsAcceptText(Window grid) { return SendMessage(grid, GridMessage::AcceptText) != 0; }

// The parent gets them as the code of WM_COMMAND.
namespace GridNotify {
enum : int {
    TypingBegins = 256,
    Clicked = 1281,
    CellChanged = 1792, // another one is current
    RowChanged = 2048, // and it lies in another row
    FocusLost = 2309,
    MenuKey = 2314, // as the right button, but the current cell is meant
    RightButton = 2315,
    Typed = 2316, // each change of the text that is being typed
    ContentsChanged = 2357, // a typed text was taken over, or rows were dragged elsewhere
    Refused = 2358, // something, which is told next
};
}
