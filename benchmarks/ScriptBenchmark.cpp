/*
 * Times the script editor with short and long texts: typing, moving the caret, opening a text and
 * going to its end. Script puts an editor into a plain window of its own, while UndoLetter uses
 * the editor inside a whole painter. Keys go through the bench, which also runs after a text is
 * set so that drawing is part of the time.
 */
#include "benchmarks/WindowLibrary.h"
#include "painted/PainterRecord.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/drawing/Drawing.h"
#include "platform/editor/Editor.h"
#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"
#include "script/ScriptView.h"
#include "tests/painters/PainterBench.h"

#include <benchmark/benchmark.h>

namespace {

std::string ScriptOf(std::int64_t lines)
{
    std::string text;
    // Each line ends with its number in a remark, so no two lines are the same.
    for (std::int64_t line = 0; line < lines; ++line)
        text += "if li_count = 1 then of_show(\"text\") // " + std::to_string(line) + "\r\n";
    return text;
}

// An editor in its window, and a script.
class Script {
public:
    explicit Script(std::string script)
        : text(std::move(script))
    {
        editor.SetEditorRect({ 0, 0, 800, 600 });
        // Typed keys go to the window with the focus, so the editor needs it before the first one.
        SetFocus(editor.GetWindow());
        Open();
    }
    ~Script()
    {
        // The window goes first, because a class cannot be unregistered while a window of it
        // exists.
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
    // The order of these members matters: the class must be registered before the parent is
    // created, and the parent must exist before the editor. The text comes last, which is early
    // enough for the constructor's body to open it.
    bool const isRegistered = RegisterClass({ .name = "Parent", .procedure = DefWindowProc });
    Window const parent = CreateWindowEx(0, "Parent", {}, WS_POPUP | WS_VISIBLE, 0, 0, 800, 600, {});
    Editor& editor = *scrCreateEditor(parent);
    std::string const text;
};

// A key press in a long script, until it is drawn.
void TypeInScript(benchmark::State& state)
{
    Script script(ScriptOf(state.range()));
    for ([[maybe_unused]] auto _ : state)
        script.bench.Type("a");
}

void MoveCaret(benchmark::State& state)
{
    Script script(ScriptOf(state.range()));
    script.bench.Key(VK_DOWN);
    // Up and down alternate, so the caret stays within the same two lines however many iterations
    // run.
    for (int key = VK_UP; [[maybe_unused]] auto _ : state) {
        script.bench.Key(key);
        key = key == VK_UP ? VK_DOWN : VK_UP;
    }
}

// In a painter, whose lists follow.
void UndoLetter(benchmark::State& state)
{
    WindowLibrary const library(1);
    PainterBench bench;
    bench.runtime.libraryList = { library.path };
    PainterOpenRequest const request { .entry = "w_main", .library = library.path };
    Window const frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
    bench.Run();
    // The record is kept as the value of the painter's window, which is the first child of the
    // frame.
    auto& painter
        = *static_cast<PainterRecord*>(sysGetWindowValue(bench.environment, GetWindow(frame, GW_CHILD)));
    KVWS_ScriptInvoke(painter, *painter.mainObject);
    bench.Run();
    auto* const view = painter.services.GetService<LayoutManager>()->ShowView(ViewCode::script);
    // The cast to a reference throws if the view is of another type, so the benchmark cannot go on
    // with a wrong one.
    dynamic_cast<ScriptView&>(*view).GetEditor().ChangeTo(ScriptOf(state.range()));
    for ([[maybe_unused]] auto _ : state) {
        // Only undoing is timed. The letter is typed anew in each round, so there is always one to
        // take back and the script keeps its length.
        state.PauseTiming();
        bench.Type("a");
        state.ResumeTiming();
        bench.Key('Z', Bench::control);
    }
    SendMessage(frame, WM_CLOSE, true);
}

void OpenScript(benchmark::State& state)
{
    Script script(ScriptOf(state.range()));
    for ([[maybe_unused]] auto _ : state)
        script.Open();
}

// Each line goes on in the next one, so that the colours of the last depend on all of them.
void GoToEndOfLongText(benchmark::State& state)
{
    // The ampersand at the end of each line continues the statement on the next, so the whole text
    // is a single statement.
    std::string text = "ls_text = \"\" &\r\n";
    for (std::int64_t line = 0; line < state.range(); ++line)
        text += "+ \"some words\" &\r\n";
    Script script(text);
    for ([[maybe_unused]] auto _ : state) {
        // The text is set again in each round, so going to the end starts from a newly opened
        // text.
        script.Open();
        script.bench.Key(VK_END, Bench::control);
    }
}

}

BENCHMARK(TypeInScript)->Arg(100)->Arg(100000)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenScript)->Arg(1000)->Arg(64'000)->Unit(benchmark::kMillisecond);
BENCHMARK(GoToEndOfLongText)->Arg(1000)->Arg(64'000)->Unit(benchmark::kMillisecond);
BENCHMARK(MoveCaret)->Arg(1000)->Unit(benchmark::kMicrosecond);
BENCHMARK(UndoLetter)->Arg(5000)->Unit(benchmark::kMillisecond);
