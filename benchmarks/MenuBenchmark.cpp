/*
 * Times opening a menu in its painter and closing it again, for a small and a large menu. The
 * source of the menu is generated as text and written to a temporary library, which the bench then
 * has as its library list. Each iteration creates the frame, lets the bench work until the views
 * are drawn, closes the frame and lets the bench work again.
 */
#include "platform/libraries/Libraries.h"
#include "tests/painters/PainterBench.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

namespace {

// Drop-down menus of a hundred items each
std::string MenuText(std::int64_t items)
{
    // Three texts grow side by side: the forward declarations, the full types of the items, and
    // the list of drop-down menus, which is needed twice at the end.
    std::string forward = "forward\r\nglobal type m_main from menu\r\nend type\r\n", types, bar;
    // 250 items would give m_p0 and m_p100 with a hundred items each and m_p200 with the last
    // fifty; 10 items give m_p0 alone.
    for (std::int64_t begin = 0; begin < items; begin += 100) {
        auto const popup = "m_p" + std::to_string(begin);
        std::string members;
        forward += "type " + popup + " from menu within m_main\r\nend type\r\n";
        for (std::int64_t number = begin; number < std::min(begin + 100, items); ++number) {
            auto const name = "m_" + std::to_string(number);
            forward += "type " + name + " from menu within " + popup + "\r\nend type\r\n";
            members += name + ' ' + name + "\r\n";
            types += "type " + name + " from menu within " + popup + "\r\nstring Text = \"Item "
                + std::to_string(number) + "\"\r\nend type\r\nevent clicked;Beep(1)\r\nend event\r\n";
        }
        // The drop-down menu is declared a second time, now with its members, since these have
        // been declared in between.
        forward += "type " + popup + " from menu within m_main\r\n" + members + "end type\r\n";
        bar += popup + ' ' + popup + "\r\n";
    }
    return forward + "global type m_main from menu\r\n" + bar + "end type\r\nend forward\r\n"
        + "global type m_main from menu\r\n" + bar + "end type\r\nglobal m_main m_main\r\n" + types;
}

// Painter and both views, until they are drawn; closing counts, too.
void OpenMenu(benchmark::State& state)
{
    auto const path
        = (std::filesystem::temp_directory_path() / ("menus-" + std::to_string(getpid()) + ".kvl")).string();
    std::filesystem::remove(path);
    PainterBench bench;
    if (!vmCreateLibrary(path)
        || !vmLibWriteEntry(
            *vmOpenLibrary(path, LibraryAccess::Write), "m_main.srm", MenuText(state.range())))
        return state.SkipWithError(LibraryFailure().c_str());
    bench.runtime.libraryList = { path };
    PainterOpenRequest const request { .entry = "m_main", .library = path };
    for ([[maybe_unused]] auto _ : state) {
        Window const frame = KVWS_Create(0, PainterKind::Menu, 0, &request, bench.environment);
        bench.Run();
        if (!frame) {
            state.SkipWithError("The menu could not be opened.");
            // Without a frame there is nothing to close, and further iterations would add nothing;
            // the library is still removed below.
            break;
        }
        SendMessage(frame, WM_CLOSE);
        bench.Run();
    }
    std::filesystem::remove(path);
}
BENCHMARK(OpenMenu)->Arg(10)->Arg(2000)->Unit(benchmark::kMillisecond);

}
