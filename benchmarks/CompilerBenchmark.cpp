/*
 * Measures the compiler on one script of growing length and on a window whose controls share a
 * script of fixed length. Both benchmarks load w_main from a generated library, build their
 * scripts around the same body and keep one Compiler for all rounds. Each round ends with
 * cmpEndCompile, so that the next starts from a finished compile. Messages are looked at after the
 * timed loop, where an error in the script turns the result into a failure.
 */
#include "benchmarks/WindowLibrary.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/compiler/Compiler.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"

#include <benchmark/benchmark.h>

namespace {

// The declarations must stay above the first "//", because CompileScript cuts the text there. The
// script also names cb_1, so the window needs a control of that name.
constexpr std::string_view body = "long ll_row, ll_count\r\n"
                                  "string ls_text\r\n"
                                  "\r\n"
                                  "// Adds up what is chosen\r\n"
                                  "ll_count = UpperBound(parent.Control[])\r\n"
                                  "for ll_row = 1 to ll_count\r\n"
                                  "\tif parent.Control[ll_row].Visible and ll_row > 3 then\r\n"
                                  "\t\tls_text = ls_text + \", \" + this.ClassName(ll_row, true)\r\n"
                                  "\telseif ll_row = 1 then\r\n"
                                  "\t\tls_text = Text + cb_1.Text\r\n"
                                  "\telse\r\n"
                                  "\t\tcontinue\r\n"
                                  "\tend if\r\n"
                                  "next\r\n"
                                  "choose case ls_text\r\n"
                                  "\tcase \"\", \"none\"\r\n"
                                  "\t\tMessageBox(Title, \"Nothing is chosen.\")\r\n"
                                  "\tcase else\r\n"
                                  "\t\tcb_1.Text = Trim(ls_text)\r\n"
                                  "end choose\r\n";

ClassRef LoadMain(Runtime& runtime) { return vmLoadEntryClass(runtime, {}, "w_main", SystemType::Window); }

void Report(benchmark::State& state, Compiler const& compiler)
{
    // The first message is enough to show that the numbers are worthless, since a script with
    // errors may not run through the whole compiler.
    if (!compiler.Messages().empty())
        state.SkipWithError(compiler.Messages().front().text.c_str());
}

void CompileScript(benchmark::State& state)
{
    WindowLibrary library(10);
    auto const main = LoadMain(library.runtime);
    auto const button = vmFindObject(library.runtime, main.entry, "cb_1");
    std::string script = "event clicked;";
    // The first copy is whole and later ones start at the "//", so the variables are declared
    // once. With an argument of 1000 the script has one set of declarations and 1000 times the
    // statements.
    for (std::int64_t count = 0; count < state.range(); ++count)
        script += count == 0 ? body : body.substr(body.find("//"));
    script += "end event\r\n";
    Compiler compiler(library.runtime, &main);
    for (auto _ : state) {
        benchmark::DoNotOptimize(cmpCompileScript(compiler, button, script));
        cmpEndCompile(compiler);
    }
    Report(state, compiler);
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * script.size()));
}

// A window of that many controls, half of which have a script.
void CheckScripts(benchmark::State& state)
{
    WindowLibrary library(state.range());
    auto const main = LoadMain(library.runtime);
    auto const script = "event clicked;" + std::string(body) + "end event\r\n";
    for (std::int64_t number = 0; number < state.range(); ++number) {
        auto const control = vmFindObject(library.runtime, main.entry, "cb_" + std::to_string(number));
        auto const clicked = vmGetEventList(library.runtime, control).at(4).id;
        // Odd numbers get the script and even ones an empty source: with 1000 controls, cb_1 to
        // cb_999 in steps of two make 500 scripts.
        vmSetScriptSource(library.runtime, control, clicked, number % 2 ? script : std::string());
    }
    Compiler compiler(library.runtime, &main);
    for (auto _ : state) {
        cmpCheckScripts(compiler, main.entry);
        cmpEndCompile(compiler);
    }
    Report(state, compiler);
}

}

BENCHMARK(CompileScript)->Arg(1)->Arg(1000)->Unit(benchmark::kMillisecond);
BENCHMARK(CheckScripts)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);
