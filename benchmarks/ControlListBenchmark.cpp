/*
 * Times a round of selecting, deleting and undoing on a surface with 10,000 buttons. Messages run
 * after each of the three steps, so the time includes the work they leave behind. The undo brings
 * the controls back, which gives the next round the same number to select.
 */
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"

#include <benchmark/benchmark.h>

namespace {

// Selects everything, deletes it and takes that back, with or without the list of controls in sight.
void SelectAndDelete(benchmark::State& state)
{
    PainterBench bench;
    auto const painter = std::make_shared<TestPainter>(bench.environment);
    PainterFrameBase::Open(painter);
    auto& record = painter->record;
    std::ignore = KVWS_CreatePaintSurface(record, { .action = PainterOpenRequest::create });
    {
        // The block ends the life of this object before the list is opened and the messages run.
        NewControls controls(record);
        // A hundred buttons make a row: number 250 lands at x 6000, y 60.
        for (int i = 0; i < 10'000; ++i)
            controls.Add({ systemClass(SystemType::CommandButton), *record.mainObject,
                Point { i % 100 * 120, i / 100 * 30 } });
    }
    if (state.range(0))
        bench.Choose(CommandId::ShowControlList);
    bench.Run();
    for ([[maybe_unused]] auto _ : state) {
        SelectAll(record);
        bench.Run();
        DeleteControls(record, { record.selectionList.begin(), record.selectionList.end() });
        bench.Run();
        painter->undo.Undo();
        bench.Run();
    }
    SendMessage(record.frameWindow, WM_CLOSE, true);
    bench.Run();
}

}

BENCHMARK(SelectAndDelete)->Arg(false)->Arg(true)->Unit(benchmark::kMillisecond);
