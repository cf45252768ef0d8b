/*
 * Measures writing and reading one large window source in a library file on disk. Bench holds two
 * texts of the same window and saves one in its constructor, so a read finds an entry from the
 * start. Save and Read open the library anew at each call, which makes the opening part of the
 * time. Measure runs either of them and reports a failure as the library's own message.
 */
#include "platform/libraries/Libraries.h"
#include "platform/values/Formats.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

namespace {
std::string WindowText(int controls, std::string_view caption)
{
    std::string text = "forward\r\nglobal type w_a from window\r\nend type\r\n";
    // Control 4001 gets X 1 and Y 1000, so the numbers vary in length as in a real source.
    for (int i = 1; i <= controls; ++i)
        text += FormatText(
            "type cb_%i from commandbutton within w_a\r\ninteger X = %i\r\ninteger Y = %i\r\n"
            "integer Width = 402\r\ninteger Height = 112\r\nstring Text = \"%s %i\"\r\nend type\r\n",
            i, i % 4000, i / 4, caption, i);
    return text;
}

// A library with one window, in a folder that goes with it.
class Bench {
public:
    explicit Bench(int controls)
        : text(WindowText(controls, "Button"))
        , otherText(WindowText(controls, "Picture"))
    {
        // A file left by an earlier process with the same number would be in the way of the new
        // library.
        std::filesystem::remove(path);
        if (!vmCreateLibrary(path) || !Save())
            throw std::runtime_error(LibraryFailure());
    }
    ~Bench() { std::filesystem::remove(path); }

    bool Save() // each time another text, since SQLite leaves equal pages alone
    {
        // After the swap, text is what is being written, and Read compares against it. Swapping
        // after the write would make that comparison fail.
        std::swap(text, otherText);
        auto const library = vmOpenLibrary(path, LibraryAccess::Write);
        return library && vmLibWriteEntry(*library, "w_a.srw", text);
    }
    bool Read()
    {
        auto const library = vmOpenLibrary(path, LibraryAccess::Read);
        return library && vmLibReadEntry(*library, "w_a.srw") == text;
    }
    std::int64_t Size() const { return static_cast<std::int64_t>(text.size()); }

private:
    // The process number keeps two runs at the same time from sharing a file.
    std::string const path
        = std::filesystem::temp_directory_path() / ("korvane-benchmark-" + std::to_string(getpid()) + ".kvl");
    std::string text, otherText;
};

void Measure(benchmark::State& state, bool (Bench::*work)())
{
    Bench bench(static_cast<int>(state.range(0)));
    for (auto _ : state)
        if (!(bench.*work)())
            state.SkipWithError(LibraryFailure().c_str());
    state.SetBytesProcessed(state.iterations() * bench.Size());
}

void SaveWindow(benchmark::State& state) { Measure(state, &Bench::Save); }
void ReadWindow(benchmark::State& state) { Measure(state, &Bench::Read); }
}

BENCHMARK(SaveWindow)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadWindow)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
