/*
 * Times two uses of a library with many windows: choosing one of them in the open dialog and
 * printing all of them from the menu of the tree. Both benchmarks write a temporary library before
 * the timed loop and make it the whole library list of the bench. The answer to a dialog or menu
 * is given to the bench first, and then comes the call or click that brings it up. Each benchmark
 * compares the outcome with what was written and reports an error if they differ.
 */
#include "platform/libraries/Libraries.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/system/libraries/LibraryTree.h"
#include "platform/values/Formats.h"
#include "platform/windows/Input.h"
#include "tests/painters/PainterBench.h"
#include "tests/system/ShownLibraries.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

namespace {

// A library with this many windows, which goes with it.
class ManyWindows {
public:
    explicit ManyWindows(std::int64_t count)
    {
        // A file of this name can be left from an earlier process that had the same id.
        std::filesystem::remove(path);
        isWritten = vmCreateLibrary(path);
        auto const library = vmOpenLibrary(path, LibraryAccess::Write);
        // One transaction spans all entries, so there is a single commit for the whole loop.
        LibraryTransaction transaction(*library);
        for (std::int64_t number = 0; number < count; ++number)
            isWritten &= vmLibWriteEntry(
                *library, FormatText("w_%05d.srw", number), std::string(2000, ' '), "One of many");
        isWritten &= transaction.Commit();
    }
    ~ManyWindows() { std::filesystem::remove(path); }

    std::string const path
        = std::filesystem::temp_directory_path() / ("benchmark-" + std::to_string(getpid()) + ".kvl");
    // Turns true only if the library was created, each entry written and the transaction
    // committed; one failure keeps it false through the &= steps.
    bool isWritten = false;
};

// Opens the dialog, finds the last object by typing and chooses it.
void ChooseObject(benchmark::State& state)
{
    ManyWindows const windows(state.range(0));
    PainterBench bench;
    bench.runtime.libraryList = { windows.path };
    // With 100 windows this is "w_00099", without the ".srw" of the stored name, because the
    // request names the entry without it.
    std::string const last = FormatText("w_%05d", state.range(0) - 1);
    for ([[maybe_unused]] auto _ : state) {
        bench.AnswerDialog(LibraryDialog::open, [&](Window) {
            bench.Type(last);
            bench.Key(VK_RETURN);
        });
        auto const request = libSelectObjectDialog(bench.environment, EntryKind::window, {});
        if (!windows.isWritten || !request || request->entry != last)
            state.SkipWithError("the object was not found");
    }
}
BENCHMARK(ChooseObject)->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond);

// Up to the report itself.
void PrintAllOfTree(benchmark::State& state)
{
    ManyWindows const windows(state.range(0));
    PainterBench bench;
    bench.runtime.libraryList = { windows.path };
    std::size_t printed = 0;
    // Counting takes the place of printing, so the time ends where the report would begin.
    bench.mainWindow.print = [&](auto const&, auto const& entries) { printed += entries.size(); };
    bench.mainWindow.RestoreLibraries();
    bench.Run();
    Point const heading = ShownLibraries().At("Windows");
    for ([[maybe_unused]] auto _ : state) {
        bench.AnswerMenu(LibraryMenu::printAll);
        bench.RightClick(heading);
    }
    // The counter runs on over all iterations: 100 windows and 7 iterations must give 700.
    if (printed != static_cast<std::size_t>(state.range(0) * state.iterations()))
        state.SkipWithError("not all were printed");
}
BENCHMARK(PrintAllOfTree)->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond);

}
