/*
 * Times controls that hold many rows, and row sets that are read from a database and stored back.
 * FilledRows creates one of four kinds of control, chosen by the first benchmark argument, and
 * fills it with as many rows as the second says. People creates a temporary database with persons
 * and bills, from which the later benchmarks retrieve their rows. Setup stays outside the timed
 * loops, and so does clearing a filled control.
 */
#include "platform/database/RowStoring.h"
#include "platform/drawing/Drawing.h"
#include "platform/windows/Controls.h"
#include "platform/windows/desktop/Bench.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>
#include <string>

namespace {

// A window class with rows, and how it gets one.
struct RowsClass {
    std::string_view name;
    Style style;
    void (*add)(Window, std::string const& text, int picture);
};

// The first benchmark argument is an index into this table: 0 for the list box, 1 for the report
// list, 2 for the icon list and 3 for the tree. A new row needs its index added to the ArgsProduct
// lists below.
constexpr RowsClass classes[] = {
    { "ListBox", WS_VSCROLL,
        [](Window list, std::string const& text, int) { SendMessage(list, LB_ADDSTRING, 0, text.c_str()); } },
    { "KVListView32_90", LVS_REPORT,
        [](Window list, std::string const& text, int picture) {
            // The index lies far beyond the number of rows used here, so each item goes to the
            // end.
            ListViewItem const item { .item = 1 << 30, .text = text, .image = picture };
            SendMessage(list, LVM_INSERTITEM, 0, &item);
        } },
    { "KVListView32_90", LVS_ICON,
        [](Window list, std::string const& text, int picture) {
            ListViewItem const item { .item = 1 << 30, .text = text, .image = picture };
            SendMessage(list, LVM_INSERTITEM, 0, &item);
        } },
    { "KVTreeView32_90", TVS_HASLINES | TVS_HASBUTTONS | TVS_LINESATROOT,
        [](Window tree, std::string const& text, int picture) {
            TreeViewInsert const insert { .item = { .text = text, .image = picture } };
            SendMessage(tree, TVM_INSERTITEM, 0, &insert);
        } },
};

class FilledRows {
public:
    explicit FilledRows(benchmark::State const& state)
        : rows(classes[state.range(0)])
        , count(state.range(1))
    {
        // Ten pictures in shades of red, from 0 to 180 in steps of 20; row i takes picture i % 10,
        // so row 23 has picture 3.
        for (int i = 0; i < 10; ++i)
            AddImage(images, PixelBuffer({ 16, 16 }, RGB(i * 20, 0, 0)));
    }
    ~FilledRows() { DeleteObject(images); }

    void Fill()
    {
        // A new control is created each time, so Clear has to come between two calls of Fill, or
        // the earlier window is no longer reachable through list.
        list = CreateWindowEx(0, rows.name, {}, WS_POPUP | WS_VISIBLE | rows.style, 0, 0, 400, 600, {});
        bool const isTree = rows.name == "KVTreeView32_90";
        // The tree has a message of its own for its pictures. Tree and icon list take them as list
        // 0, the report list as the small ones.
        SendMessage(list, isTree ? unsigned { TVM_SETIMAGELIST } : LVM_SETIMAGELIST,
            isTree || rows.style == LVS_ICON ? 0 : LVSIL_SMALL, images);
        // The report list shows its rows only under a column, so one is inserted before the rows.
        ListViewColumn const column { .width = 300 };
        SendMessage(list, LVM_INSERTCOLUMN, 0, &column);
        for (int i = 0; i < count; ++i)
            rows.add(list, "Entry number " + std::to_string(i), i % 10);
        // Inserting alone is not the end of the work; the bench runs so that drawing counts, too.
        bench.Run();
    }
    void Clear()
    {
        DestroyWindow(list);
        bench.Run();
    }

    Bench bench;
    Window list;

private:
    RowsClass const& rows;
    std::int64_t const count;
    ImageList const images = CreateImageList({ 16, 16 });
};

void FillRows(benchmark::State& state)
{
    FilledRows filled(state);
    for (auto _ : state) {
        filled.Fill();
        // Destroying the rows takes time as well, and would otherwise count as filling.
        state.PauseTiming();
        filled.Clear();
        state.ResumeTiming();
    }
}

void ScrollRows(benchmark::State& state)
{
    FilledRows filled(state);
    filled.Fill();
    // The sum of both codes less the present one gives the other, so the list goes down one line,
    // then up one, and never wanders off. The exchange sends the old code and keeps the new one
    // for the next round.
    for (int code = SB_LINEDOWN; auto _ : state) {
        SendMessage(filled.list, WM_VSCROLL, std::exchange(code, SB_LINEDOWN + SB_LINEUP - code));
        filled.bench.Run();
    }
}

// Tables in a database of their own.
class People {
public:
    explicit People(std::int64_t count)
    {
        // The recursive part counts from 1 to the given number, so 3 gives the ids 1, 2 and 3.
        // Each person gets one of a hundred cities and one bill with the price 5. The index on the
        // bills serves the totals, which look up bills by person.
        auto const sql = "CREATE TABLE person (id INTEGER PRIMARY KEY, name TEXT, city TEXT);"
                         "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < "
            + std::to_string(count)
            + ") INSERT INTO person SELECT i, 'Name ' || i, 'City ' || (i % 100) FROM n;"
              "CREATE TABLE bill (id INTEGER PRIMARY KEY, person INTEGER REFERENCES person, price);"
              "INSERT INTO bill SELECT id, id, 5 FROM person; CREATE INDEX bills ON bill(person)";
        // Both steps write to the same reason, so the exception carries the message of whichever
        // failed.
        if (Connection::Create(file, sql, reason))
            connection = Connection::Open(file, reason);
        if (!connection)
            throw std::runtime_error(reason);
    }
    ~People() { std::filesystem::remove(file); }

    // The default request reads the whole table of persons. Callers check for null, and a failure
    // leaves its message in reason.
    std::unique_ptr<RowSet> Retrieve(
        RowRequest request = { .select = "SELECT id, name, city FROM person", .updateTable = "person" })
    {
        return RowSet::Retrieve(*connection, std::move(request), reason);
    }

private:
    std::string const file
        = std::filesystem::temp_directory_path() / ("korvane-benchmark-" + std::to_string(getpid()) + ".db");
    std::string reason;
    Ref<Connection> connection;
};

void RetrieveRows(benchmark::State& state)
{
    People people(state.range(0));
    // The row set is dropped at once, so freeing the rows is part of the time.
    for (auto _ : state)
        if (!people.Retrieve())
            state.SkipWithError("no rows");
}

void StoreOneRow(benchmark::State& state)
{
    People people(state.range(0));
    auto const rows = people.Retrieve();
    RowSet* const changed[] = { rows.get() };
    for (int number = 0; auto _ : state) {
        // Rows and columns count from one, so this is the name of the first person. A new text
        // each time leaves something to store in each round.
        rows->Set(1, 2, std::to_string(++number));
        if (auto const failure = StoreRows(changed))
            state.SkipWithError(failure->reason.c_str());
    }
}

void StoreBesideTotals(benchmark::State& state)
{
    People people(state.range(0));
    // Both totals are computed from the bills and are not columns of the person table, so a stored
    // bill can make them out of date.
    auto const owners
        = people.Retrieve({ .select = "SELECT id, (SELECT count(*) FROM bill WHERE person = p.id) AS bills,"
                                      " (SELECT sum(price) FROM bill WHERE person = p.id) AS total "
                                      "FROM person p",
            .updateTable = "person" });
    // These bills belong to the first row of the owners: the master's id is matched with the
    // person of the bill.
    auto const bills = people.Retrieve({ .select = "SELECT id, person, price FROM bill",
        .master = MasterRow { owners.get(), 1, { { "id", "person" } } },
        .updateTable = "bill" });
    // Master and detail are stored in one call, although only the bills are changed here.
    RowSet* const changed[] = { owners.get(), bills.get() };
    for (std::int64_t price = 5; auto _ : state) {
        // Column 3 is the price, which goes to 6, 7 and so on, so it differs from the stored one
        // each time.
        bills->Set(1, 3, ++price);
        if (auto const failure = StoreRows(changed))
            state.SkipWithError(failure->reason.c_str());
    }
}

BENCHMARK(FillRows)->ArgsProduct({ { 0, 1, 2, 3 }, { 10000 } })->Unit(benchmark::kMillisecond);
BENCHMARK(ScrollRows)->ArgsProduct({ { 0, 1, 2, 3 }, { 100000 } })->Unit(benchmark::kMillisecond);
BENCHMARK(RetrieveRows)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);
BENCHMARK(StoreOneRow)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);
BENCHMARK(StoreBesideTotals)->Arg(10000)->Unit(benchmark::kMillisecond);

}
