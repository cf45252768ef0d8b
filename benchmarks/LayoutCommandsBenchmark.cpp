/*
 * Measures the painter's editing commands on a window full of controls, driven by mouse, keys and
 * command messages. Surface opens w_main from a generated library, and its helpers run the
 * messages after each command. Most benchmarks select everything first and then pair a command
 * with its way back, so the rounds start from equal states. Where preparation would distort a
 * round, the clock is paused.
 */
#include "benchmarks/WindowLibrary.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/system/frame/StyleBar.h"
#include "surface/opening/PaintedObject.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"

#include <benchmark/benchmark.h>

namespace {

// A painter with that many controls on its window, as a person works it: every step counts until all that
// follows from it is on the screen.
class Surface {
public:
    explicit Surface(benchmark::State& state, std::string const& kind = "commandbutton")
        : library(state.range(0), kind)
    {
        // The library has to be in the list before the painter opens w_main from it.
        bench.runtime.libraryList = { library.path };
        PainterFrameBase::Open(painter);
        KVWS_CreatePaintSurface(
            record, { .entry = "w_main", .library = library.path, .action = PainterOpenRequest::edit });
        record.grid.on = false;
        bench.Run();
    }

    // The bench's mouse works in screen coordinates, while the points below are given on the
    // surface.
    Point At(Point surface) const { return ClientToScreen(record.surfaceWindow, surface); }
    void Choose(int command)
    {
        // SendMessage returns when the command is handled. What the command has posted is done in
        // the Run after it.
        SendMessage(record.painterWindow, WM_COMMAND, command);
        bench.Run();
    }

    // The order of the members counts: the painter is built from the bench's environment, and the
    // record refers into the painter.
    WindowLibrary library;
    PainterBench bench;
    Ref<TestPainter> const painter = std::make_shared<TestPainter>(bench.environment);
    PainterRecord& record = painter->record;
    static constexpr Point button { 40, 10 }, next { 40, 40 };
};

void SelectOne(benchmark::State& state)
{
    Surface surface(state);
    // Odd turns click one point and even turns the other, so the selection changes in each round.
    for (int turn = 0; [[maybe_unused]] auto _ : state)
        surface.bench.Click(surface.At(++turn % 2 ? Surface::button : Surface::next));
}

void PlaceOne(benchmark::State& state)
{
    Surface surface(state);
    for ([[maybe_unused]] auto _ : state) {
        // Set before every click, so that a round does not depend on the tool the last one left.
        // Nothing is taken back here, so the surface gains controls as the rounds go on.
        surface.record.tool.command = CommandId::ToolCommandButton;
        surface.bench.Click(surface.At(Surface::button));
    }
}

void Drag(benchmark::State& state, Surface& surface)
{
    Point const start = surface.At(Surface::button);
    surface.bench.Press(start);
    // The distance from the start runs through 20 to 69: turn 1 gives 21, turn 49 gives 69 and
    // turn 50 gives 20. Two moves in a row therefore never end at the same point.
    for (int turn = 0; [[maybe_unused]] auto _ : state)
        surface.bench.Move(start + Point { 20 + ++turn % 50, 30 });
    surface.bench.Release(start);
}

void DragOne(benchmark::State& state)
{
    Surface surface(state);
    Drag(state, surface);
}

void DragAll(benchmark::State& state)
{
    Surface surface(state);
    // Selected before the button goes down, so the drag starts on a control that belongs to the
    // selection.
    surface.Choose(CommandId::EditSelectAll);
    Drag(state, surface);
}

void SelectAll(benchmark::State& state)
{
    Surface surface(state);
    for ([[maybe_unused]] auto _ : state) {
        surface.Choose(CommandId::EditSelectAll);
        state.PauseTiming();
        // Clearing is not measured, but without it the next round would select what is selected
        // already.
        SelectionChange(surface.record).Clear();
        surface.bench.Run();
        state.ResumeTiming();
    }
}

void MoveAllOf(benchmark::State& state, std::string const& kind)
{
    Surface surface(state, kind);
    surface.Choose(CommandId::EditSelectAll);
    // Right and left in turn keep the controls within one step of where they began.
    for (int turn = 0; [[maybe_unused]] auto _ : state)
        surface.bench.Key(++turn % 2 ? VK_RIGHT : VK_LEFT);
}

void MoveAll(benchmark::State& state) { MoveAllOf(state, "commandbutton"); }
void MoveAllGroupBoxes(benchmark::State& state) { MoveAllOf(state, "groupbox"); }

void UndoMoveOfAll(benchmark::State& state) // and Redo, in turn
{
    Surface surface(state);
    surface.Choose(CommandId::EditSelectAll);
    // One move gives the loop something to undo. Odd turns take it back and even turns repeat it.
    surface.bench.Key(VK_RIGHT);
    for (int turn = 0; [[maybe_unused]] auto _ : state)
        surface.Choose(++turn % 2 ? CommandId::EditUndo : CommandId::EditRedo);
}

// The second command has to bring back the state before the first, or the rounds would pile up
// changes. The time covers both.
void RunOnAll(benchmark::State& state, int command, int back, std::string const& kind = "commandbutton")
{
    Surface surface(state, kind);
    surface.Choose(CommandId::EditSelectAll);
    for ([[maybe_unused]] auto _ : state) {
        surface.Choose(command);
        surface.Choose(back);
    }
}

void ChooseForAll(benchmark::State& state, std::string const& kind, auto notice)
{
    Surface surface(state, kind);
    surface.Choose(CommandId::EditSelectAll);
    for ([[maybe_unused]] auto _ : state) {
        // The notice is a local copy, and its address stays valid because SendMessage does not
        // return before the message is handled.
        SendMessage(surface.record.painterWindow, WM_NOTIFY, notice.header.id, &notice);
        surface.bench.Run();
        surface.Choose(CommandId::EditUndo);
    }
}

void ColourAllAndUndo(benchmark::State& state)
{
    ChooseForAll(
        state, "statictext", StyleColorNotice { { {}, CommandId::StyleBackColor, STYLE_COLOR }, 255 });
}
void ChangeFontOfAllAndUndo(benchmark::State& state)
{
    ChooseForAll(state, "singlelineedit",
        StyleFontNotice { { {}, CommandId::StyleFont, STYLE_FONT }, {}, { .height = -16, .face = "Arial" } });
}
void BorderAllAndUndo(benchmark::State& state)
{
    RunOnAll(state, CommandId::BorderBox, CommandId::EditUndo, "singlelineedit");
}
void AlignAllAndUndo(benchmark::State& state) { RunOnAll(state, CommandId::AlignLeft, CommandId::EditUndo); }

void BringAllToFrontAndUndo(benchmark::State& state)
{
    RunOnAll(state, CommandId::BringToFront, CommandId::EditUndo);
}
void DuplicateAllAndUndo(benchmark::State& state)
{
    RunOnAll(state, CommandId::EditDuplicate, CommandId::EditUndo);
}
void CopyAndPasteAllAndUndo(benchmark::State& state)
{
    Surface surface(state);
    for ([[maybe_unused]] auto _ : state) {
        state.PauseTiming();
        // Selected anew in each round, since pasting and undoing can leave another selection
        // behind. The clock stands still meanwhile.
        surface.Choose(CommandId::EditSelectAll);
        state.ResumeTiming();
        surface.Choose(CommandId::EditCopy);
        surface.Choose(CommandId::EditPaste);
        surface.Choose(CommandId::EditUndo);
    }
}
void PasteOneAndUndo(benchmark::State& state) // behind the first of many that have numbers
{
    Surface surface(state);
    // The first call enters the tab order and the second leaves it, so the paste below meets
    // controls that have numbers.
    surface.Choose(CommandId::TabOrder);
    surface.Choose(CommandId::TabOrder);
    surface.bench.Click(surface.At(Surface::button));
    // Copied once, outside the loop: the clipboard keeps the control, and the rounds measure
    // pasting and undoing alone.
    surface.Choose(CommandId::EditCopy);
    for ([[maybe_unused]] auto _ : state) {
        surface.Choose(CommandId::EditPaste);
        surface.Choose(CommandId::EditUndo);
    }
}
void DuplicateMixed(benchmark::State& state)
{
    RunOnAll(state, CommandId::EditDuplicate, CommandId::EditUndo,
        "commandbutton groupbox statictext singlelineedit");
}
void DeleteAllAndUndo(benchmark::State& state)
{
    RunOnAll(state, CommandId::EditDelete, CommandId::EditUndo);
}
void ShowTabOrderAndLeave(benchmark::State& state)
{
    // The same command leads in and out, so it serves as its own way back.
    RunOnAll(state, CommandId::TabOrder, CommandId::TabOrder);
}

// Registers a function for 1000 and for 10,000 controls, which shows how its time grows with their
// number.
#define FOR_MANY(function) BENCHMARK(function)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond)
FOR_MANY(SelectOne);
FOR_MANY(PlaceOne);
FOR_MANY(DragOne);
FOR_MANY(DragAll);
FOR_MANY(SelectAll);
FOR_MANY(MoveAll);
FOR_MANY(MoveAllGroupBoxes);
FOR_MANY(UndoMoveOfAll);
FOR_MANY(BringAllToFrontAndUndo);
FOR_MANY(DuplicateAllAndUndo);
FOR_MANY(CopyAndPasteAllAndUndo);
FOR_MANY(PasteOneAndUndo);
FOR_MANY(DuplicateMixed);
FOR_MANY(DeleteAllAndUndo);
FOR_MANY(ShowTabOrderAndLeave);
FOR_MANY(AlignAllAndUndo);
FOR_MANY(BorderAllAndUndo);
FOR_MANY(ColourAllAndUndo);
FOR_MANY(ChangeFontOfAllAndUndo);
#undef FOR_MANY

}
