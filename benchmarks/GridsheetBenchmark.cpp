/*
 * Measures saving a grid object and undoing a width change of all its columns. The Grid
 * constructor makes a database with one table, lays out a grid from a SELECT on it and saves that
 * once, so the benchmarks start from a finished object. Both go through the painter's own record
 * and undo manager, and messages run inside the measured time.
 */
#include "benchmarks/WindowLibrary.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/system/databases/DatabaseFile.h"
#include "surface/gridsheets/FieldLayout.h"
#include "surface/opening/PaintedObject.h"
#include "surface/saving/Saving.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"

#include <benchmark/benchmark.h>

namespace {

// The painter of a grid with that many columns, each of which somebody has looked at.
class Grid {
public:
    explicit Grid(std::int64_t count)
    {
        bench.runtime.libraryList = { library.path };
        std::string table = "CREATE TABLE part (id integer PRIMARY KEY", reason;
        // The id is the first column, so the numbers start at 1: a count of 20 adds c1_ to c19_.
        for (std::int64_t number = 1; number < count; ++number)
            table += ", c" + std::to_string(number) + "_ varchar(20)";
        PainterFrameBase::Open(painter);
        // The order matters, as the layout needs the table and an open object. The first step that
        // fails stops the chain, and the text of a database error goes into the exception.
        if (!MakeDatabase(bench.environment, database, table + ");", reason)
            || !OpenPaintedObject(record, { {}, library.path, PainterOpenRequest::create })
            || !LayOutFields(record, *record.mainObject, "SELECT * FROM part", FieldLayout::grid) || !Save())
            throw std::runtime_error("There is no grid. " + reason);
        for (auto& control : record.controlList)
            if (control.GetTypeCode() == SystemType::GridsheetColumn) {
                // These pointers lead into the record's list of controls and do not own them.
                columns.push_back(&control);
                SelectOnly(record, control);
                bench.Run();
            }
    }
    ~Grid() { std::filesystem::remove(database); }

    bool Save()
    {
        bool const isSaved = SaveObject(record, { "d_parts", library.path, "" });
        bench.Run();
        return isSaved;
    }

    // Members are built in this order: the database path needs the library, the painter needs the
    // bench, and the record refers into the painter.
    WindowLibrary library { 1 };
    std::string const database = library.path + ".db";
    PainterBench bench;
    Ref<TestPainter> const painter = std::make_shared<TestPainter>(bench.environment, gridsheetKind);
    PainterRecord& record = painter->record;
    std::vector<ControlObject*> columns;
};

void SaveGrid(benchmark::State& state)
{
    Grid grid(state.range());
    for (int width = 200; [[maybe_unused]] auto _ : state) {
        // Another width each time, 201 in the first round, so that a save has a change to write.
        grid.columns.front()->SetPropertyLong(Property::Width, ++width);
        if (!grid.Save())
            state.SkipWithError("The grid is not saved.");
    }
}

void UndoWidthOfAll(benchmark::State& state) // and Redo, in turn
{
    Grid grid(state.range());
    {
        // The block closes the group before the loop, so one EditUndo takes back the widths of all
        // columns.
        UndoGroup const step(&grid.painter->undo);
        for (auto* const column : grid.columns)
            column->SetPropertyLong(Property::Width, 200);
    }
    for (int turn = 0; [[maybe_unused]] auto _ : state) {
        SendMessage(
            grid.record.painterWindow, WM_COMMAND, ++turn % 2 ? CommandId::EditUndo : CommandId::EditRedo);
        grid.bench.Run();
    }
}

}

BENCHMARK(SaveGrid)->Arg(20)->Arg(200)->Unit(benchmark::kMillisecond);
BENCHMARK(UndoWidthOfAll)->Arg(20)->Arg(100)->Unit(benchmark::kMillisecond);
