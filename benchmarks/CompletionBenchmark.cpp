/*
 * Times what follows a typed letter: finding the names that are valid there, choosing the fitting
 * ones and showing them in a list window. The class, the parent window and the compiler are made
 * once, while names, choices and list are made anew in each round. Closing the list is part of the
 * round too.
 */
#include "benchmarks/WindowLibrary.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "platform/windows/Input.h"
#include "platform/windows/desktop/Bench.h"
#include "script/completion/CompletionList.h"
#include "script/texts/StatementFrames.h"

#include <benchmark/benchmark.h>

// From the key to the list, in a window of that many controls and a tenth as many functions; all of them fit.
static void OpenCompletionList(benchmark::State& state)
{
    Bench bench;
    WindowLibrary library(state.range());
    auto const main = vmLoadEntryClass(library.runtime, {}, "w_main", SystemType::Window);
    // An argument of 100 adds c0 to c9. The names start with the letter that the script below has
    // typed.
    for (std::int64_t number = 0; number < state.range() / 10; ++number) {
        auto const function
            = "public function long c" + std::to_string(number) + " (long al_a);return 1\r\nend function\r\n";
        if (vmSetFunction(library.runtime, main, noScript, function) == noScript)
            return state.SkipWithError("A function could not be declared.");
    }
    RegisterClass({ .name = "Parent", .procedure = DefWindowProc });
    Window const parent = CreateWindowEx(0, "Parent", {}, WS_POPUP | WS_VISIBLE, 0, 0, 800, 600, {});
    Compiler compiler(library.runtime);
    std::string const script = "event open;c\r\nend event\r\n";
    CompletionSettings const settings { .partial = 0x35F };
    std::size_t offered = 0;
    for (auto _ : state) {
        // Offset 12 is just behind the typed letter: "event open;" takes 0 to 10 and the c stands
        // at 11.
        auto const names = cmpNamesAt(compiler, main, script, 12);
        auto choices = FindChoices(names, {}, { "c", 0, 1 }, settings, false);
        // The size is read before the choices are moved into the list.
        offered = choices.size();
        CompletionList const list(parent, { 100, 100, 101, 116 }, std::move(choices), [] {});
        bench.Run();
    }
    state.counters["offered"] = static_cast<double>(offered);
    DestroyWindow(parent);
    UnregisterClass("Parent");
}
BENCHMARK(OpenCompletionList)->Arg(100)->Arg(10'000)->Unit(benchmark::kMillisecond);
