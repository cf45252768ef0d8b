#include "platform/drawing/Drawing.h"
#include "platform/editor/Editor.h"
#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

#include <benchmark/benchmark.h>

namespace {

// An editor in its window, and a script of so many lines.
class Script {
public:
    explicit Script(std::int64_t lines)
    {
        editor.SetEditorRect({ 0, 0, 800, 600 });
        SetFocus(editor.GetWindow());
        for (std::int64_t line = 0; line < lines; ++line)
            text += "if li_count = 1 then of_show(\"text\") // " + std::to_string(line) + "\r\n";
        Open();
    }
    ~Script()
    {
        DestroyWindow(parent);
        UnregisterClass("Parent");
    }

    void Open()
    {
        editor.SetText(text);
        bench.Run();
    }

    Bench bench;

private:
    bool const isRegistered = RegisterClass({ .name = "Parent", .procedure = DefWindowProc });
    Window const parent = CreateWindowEx(0, "Parent", {}, WS_POPUP | WS_VISIBLE, 0, 0, 800, 600, {});
    Editor& editor = *scrCreateEditor(parent);
    std::string text;
};

// A key press in a long script, until it is drawn.
void TypeInScript(benchmark::State& state)
{
    Script script(state.range());
    for ([[maybe_unused]] auto _ : state)
        script.bench.Type("a");
}

void OpenScript(benchmark::State& state)
{
    Script script(state.range());
    for ([[maybe_unused]] auto _ : state)
        script.Open();
}

}

BENCHMARK(TypeInScript)->Arg(100)->Arg(100000)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenScript)->Arg(1000)->Arg(64'000)->Unit(benchmark::kMillisecond);
