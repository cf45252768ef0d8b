/*
 * Times opening and saving a window full of user objects that are defined in another library.
 * Libraries writes five library files to a temporary folder, with source text generated by
 * ObjectText and TypeText, and removes the folder at the end. The arguments give the number of
 * user objects on the window and the number of different types among them, so that many uses of
 * one type can be compared with as many types as uses.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/libraries/Libraries.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "surface/opening/PaintedObject.h"
#include "surface/saving/Saving.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>
#include <stdexcept>

namespace {

// The container is the object on which the control lies. Every control has the same place, 40 by
// 40.
std::string TypeText(std::string const& name, std::string const& ancestor, std::string const& container)
{
    return "type " + name + " from " + ancestor + " within " + container
        + "\r\ninteger X = 40\r\ninteger Y = 40\r\nend type\r\n";
}

// Writes an object with one control for each kind, named x_0, x_1 and so on. For two kinds the
// create event makes both and then sets the list "this.Control[]={this.x_0,&" with "this.x_1}" on
// the next line. The list is opened by the first control and closed in any case, so at least one
// kind is needed.
std::string ObjectText(
    std::string const& name, std::string const& ancestor, std::vector<std::string> const& kinds)
{
    std::string create = "on " + name + ".create\r\n", order, types;
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        auto const control = "x_" + std::to_string(i);
        create += "this." + control + "=create " + control + "\r\n";
        order += (i ? ",&\r\nthis." : "this.Control[]={this.") + control;
        types += TypeText(control, kinds[i], name);
    }
    return "global type " + name + " from " + ancestor
        + "\r\ninteger Width = 2000\r\ninteger Height = 2000\r\n" + "end type\r\n" + create + order
        + "}\r\nend on\r\n" + types;
}

// Five libraries. The window "w_main" lies in the first one, and the user objects on it in the last one.
class Libraries {
public:
    // The second number must be at least 1, as it divides, and at most the first, as the kinds are
    // indexed up to it.
    Libraries(std::int64_t userObjects, std::int64_t different)
    {
        std::filesystem::create_directories(folder);
        for (int number = 0; number < 5; ++number) {
            paths.push_back((folder / (std::to_string(number) + ".kvl")).string());
            if (!vmCreateLibrary(paths.back()))
                throw std::runtime_error(LibraryFailure());
        }
        std::vector<std::string> kinds;
        // The types repeat in turn: 200 objects of 1 type are all u_0, while 40 of 40 are u_0 to
        // u_39.
        for (std::int64_t i = 0; i < userObjects; ++i)
            kinds.push_back("u_" + std::to_string(i % different));
        Write(0, "w_main.srw", ObjectText("w_main", "window", kinds));
        // The first kinds are all different, so each type is written once. Each holds ten buttons,
        // so 200 user objects bring 2000 buttons to the window.
        for (std::int64_t i = 0; i < different; ++i)
            Write(4, kinds[static_cast<std::size_t>(i)] + ".sru",
                ObjectText(kinds[static_cast<std::size_t>(i)], "userobject",
                    std::vector<std::string>(10, "commandbutton")));
    }
    ~Libraries() { std::filesystem::remove_all(folder); }

    std::vector<std::string> paths;

private:
    void Write(std::size_t library, std::string const& entry, std::string const& text) const
    {
        if (!vmLibWriteEntry(*vmOpenLibrary(paths[library], LibraryAccess::Write), entry, text))
            throw std::runtime_error(LibraryFailure());
    }

    // The process id keeps runs at the same time out of each other's folder, which the destructor
    // removes with all that is in it.
    std::filesystem::path const folder
        = std::filesystem::temp_directory_path() / ("benchmark-" + std::to_string(getpid()));
};

void OpenWindow(benchmark::State& state)
{
    Libraries const libraries(state.range(0), state.range(1));
    PainterBench bench;
    // All five libraries are listed, since the window is in the first and its user objects are in
    // the last.
    bench.runtime.libraryList = libraries.paths;
    PainterOpenRequest const request { .entry = "w_main", .library = libraries.paths.front() };
    for (auto _ : state) {
        Window const frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
        bench.Run();
        // Closing the window and handling its messages is left out of the time.
        state.PauseTiming();
        SendMessage(frame, WM_CLOSE, true);
        bench.Run();
        state.ResumeTiming();
    }
}

void SaveWindow(benchmark::State& state)
{
    Libraries const libraries(state.range(0), state.range(1));
    PainterBench bench;
    bench.runtime.libraryList = libraries.paths;
    auto const painter = std::make_shared<TestPainter>(bench.environment);
    // Here the frame and the surface are opened in two steps, because saving needs the painter's
    // record.
    PainterFrameBase::Open(painter);
    auto& record = painter->record;
    if (!KVWS_CreatePaintSurface(record, { .entry = "w_main", .library = libraries.paths.front() }))
        throw std::runtime_error("The window does not open.");
    bench.Run();
    for (int change = 0; [[maybe_unused]] auto _ : state) {
        // A new X in each round gives the window a change to save; the user objects themselves
        // stay as they are.
        record.mainObject->SetPropertyLong(Property::X, ++change);
        if (!SaveObject(record, { "w_main", libraries.paths.front(), "" }))
            state.SkipWithError("The window is not saved.");
    }
    SendMessage(record.frameWindow, WM_CLOSE, true);
    bench.Run();
}

}

// How many user objects, and how many different ones.
BENCHMARK(OpenWindow)->Args({ 200, 1 })->Args({ 40, 40 })->Unit(benchmark::kMillisecond);
BENCHMARK(SaveWindow)->Args({ 200, 1 })->Args({ 40, 40 })->Unit(benchmark::kMillisecond);
