/*
 * Finds the GridWindow behind a window and passes each call on to it; without one, callers get an
 * empty result, a refusal or no effect. Changes and questions about the description go first to a
 * painter that shows a Gridsheet in the window, and only else to the window's own model.
 * gsShowRows builds on gsRetrieve and then enters the first row, while gsLeave puts several grids
 * in order before they are closed together.
 */
#include "platform/gridsheet/Grid.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/gridsheet/GridWindow.h"
#include "platform/source/GridsheetTexts.h"

#include <algorithm>

// Of the Gridsheet that a painter shows in the window; null when it shows none.
static Ref<GridsheetAccess> PaintedIn(Window window)
{
    Ref<GridsheetAccess> painted;
    // The answer is written through the pointer while the message is handled, so it has to be
    // sent, not posted. A window that ignores it leaves the reference null.
    SendMessage(window, GridMessage::AskPainted, 0, &painted);
    return painted;
}

std::optional<std::string> gsModify(Window window, std::string_view text)
{
    if (auto const painted = PaintedIn(window))
        return ModifyGridsheet(*painted, text);
    auto* const grid = GridWindow::Of(window);
    if (!grid)
        return "This is no Gridsheet.";
    // The text is applied to this local model first; after a refusal Show is not called, and the
    // window stays as it was.
    auto model = grid->Model();
    auto refusal = ModifyGridsheet(model, text);
    if (!refusal)
        grid->Show(model);
    return refusal;
}

std::string gsDescribe(Window window, std::string_view text)
{
    if (auto const painted = PaintedIn(window))
        return DescribeGridsheet(*painted, text);
    auto const* const grid = GridWindow::Of(window);
    return grid ? DescribeGridsheet(grid->Model(), text) : "?";
}

void gsShowSamples(Window window, int count)
{
    if (auto* const grid = GridWindow::Of(window))
        grid->ShowSamples(count);
}

void gsDescribeRows(Window window, AttributeBlock gridsheet)
{
    if (auto* const grid = GridWindow::Of(window))
        grid->Describe(std::move(gridsheet));
}

Cell gsGetCurrentCell(Window window)
{
    auto const* const grid = GridWindow::Of(window);
    return grid ? grid->Current() : Cell {};
}

void gsSetCurrentCell(Window window, Cell cell)
{
    if (auto* const grid = GridWindow::Of(window))
        grid->SetCurrent(cell);
}

std::optional<std::string> gsGetItemText(Window window, int row, int column)
{
    auto const* const grid = GridWindow::Of(window);
    auto const value = grid ? grid->GetRows().Get(row, column) : Value();
    // A missing value gives no text at all, an empty one an empty string; PlainText alone would
    // make them the same.
    return value.IsMissing() ? std::nullopt : std::optional(PlainText(value));
}

void gsSetItemText(Window window, int row, int column, std::string_view text)
{
    if (auto* const grid = GridWindow::Of(window))
        grid->SetValue(row, column, std::string(text));
}

void gsGoOn(Window window)
{
    if (auto* const grid = GridWindow::Of(window))
        grid->GoOn();
    else
        SetFocus(window);
}

void gsGoBack(Window window)
{
    if (auto const* const grid = GridWindow::Of(window))
        grid->GoBack();
}

Window gsGetEdit(Window window)
{
    auto const* const grid = GridWindow::Of(window);
    return grid ? grid->GetEdit() : Window {};
}

bool gsCanChange(Window window)
{
    auto const* const grid = GridWindow::Of(window);
    return grid && grid->CanChange();
}

bool gsRetrieve(Window window, Connection& connection, std::span<Value const> arguments,
    std::span<Condition const> conditions)
{
    auto* const grid = GridWindow::Of(window);
    return grid && grid->Retrieve(connection, arguments, conditions);
}

bool gsUpdate(Window window)
{
    auto* const grid = GridWindow::Of(window);
    return grid && grid->Update();
}

std::optional<Value> gsGetItem(Window window, int row, std::string_view column)
{
    auto const* const grid = GridWindow::Of(window);
    // No Gridsheet and an unknown name both give 0, and the check below ends there before grid is
    // used. With 3 rows, row 4 gives none.
    int const number = grid ? grid->GetRows().ColumnOf(column) : 0;
    if (number == 0 || row < 1 || row > grid->GetRows().Count())
        return {};
    return grid->GetRows().Get(row, number);
}

void gsShowRows(Window window, Connection* connection)
{
    auto* const grid = GridWindow::Of(window);
    auto const select = grid ? grid->Model().Get({}, Property::Select).Text() : std::string();
    if (select.empty()) // it has no object yet, or scripts fill it
        return;
    std::string reason;
    // Without a connection nothing is selected and the reason stays empty; the chain below then
    // reaches ShowFailure before it could use the connection.
    auto const selected = connection ? vmSelectedColumns(*connection, select, reason) : std::nullopt;
    // Nobody gives values here, so a SELECT with arguments is not run.
    if (selected && !selected->arguments.empty())
        grid->ShowNotice("Its SELECT asks for arguments: " + selected->arguments.front());
    else if (!selected || !gsRetrieve(window, *connection))
        grid->ShowFailure(connection, selected ? connection->Failure() : reason);
    else if (gsRowCount(window) > 0)
        grid->EnterRow(1);
}

void gsJoin(Window master, Window detail, ColumnPairs const& pairs)
{
    auto *const first = GridWindow::Of(master), *const second = GridWindow::Of(detail);
    auto const linked = second ? second->GetBands().Gridsheet().linkColumns : std::vector<std::string>();
    // Names have to agree in number and order: pairs that lead to a, b fit the link columns a, b,
    // but not b, a.
    if (first && std::ranges::equal(linked, pairs, {}, {}, &ColumnPair::to))
        first->Join(*second, pairs);
}

bool gsIsConnected(Window window)
{
    auto const* const grid = GridWindow::Of(window);
    return grid && grid->IsConnected();
}

std::vector<std::string> gsFindFaults(Window window)
{
    auto const* const grid = GridWindow::Of(window);
    if (!grid)
        return {};
    std::vector<std::string> columns;
    for (auto const& column : grid->GetRows().Columns())
        columns.push_back(column.name);
    return grid->GetBands().Faults(columns);
}

// Those that others follow come before them, and masters ask for their details.
bool gsLeave(std::vector<Window> const& windows)
{
    std::vector<GridWindow*> grids;
    for (Window const each : windows)
        if (auto* const grid = GridWindow::Of(each); grid && !grid->Master())
            grids.push_back(grid);
    // If A leads B and B leads C, they have 2, 1 and 0 followers and are stored in that order.
    // Grids that lead each other have equal counts and keep the order given.
    std::ranges::stable_sort(grids, std::greater(), [](auto* grid) { return grid->Followers().size(); });
    return GridWindow::Close(grids);
}

bool gsIsChanged(Window window)
{
    auto* const grid = GridWindow::Of(window);
    return grid && grid->IsChanged();
}
