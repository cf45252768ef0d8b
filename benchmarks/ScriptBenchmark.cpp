#include "platform/drawing/Drawing.h"
#include "platform/editor/Editor.h"
#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

#include <benchmark/benchmark.h>

// A key press in a long script, until it is drawn.
static void TypeInScript(benchmark::State& state)
{
    Bench bench;
    RegisterClass({ .name = "Parent", .procedure = DefWindowProc });
    Window const parent = CreateWindowEx(0, "Parent", {}, WS_POPUP | WS_VISIBLE, 0, 0, 800, 600, {});
    auto& editor = *scrCreateEditor(parent);
    editor.SetEditorRect({ 0, 0, 800, 600 });
    SetFocus(editor.GetWindow());
    std::string text;
    for (std::int64_t line = 0; line < state.range(0); ++line)
        text += "if li_count = 1 then of_show(\"text\") // " + std::to_string(line) + "\r\n";
    editor.SetText(text);
    bench.Run();
    for (auto _ : state)
        bench.Type("a");
    DestroyWindow(parent);
    UnregisterClass("Parent");
}
BENCHMARK(TypeInScript)->Arg(100)->Arg(100000)->Unit(benchmark::kMillisecond);
