// A painter says of every command whether it can be used, and the tool bars follow.
#include "platform/development/CommandIds.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/windows/desktop/Bench.h"
#include "platform/windows/menus/MenuEntries.h"
#include "tests/StartedPainters.h"

#include <benchmark/benchmark.h>

// Filled once per run by ListCommands and read by Procedure on later messages. The window
// procedure has no argument for it, so the list is static.
static std::vector<int> commands;
static bool isOn = false;

// Walks the menu depth first. An item with a popup adds the popup's commands but not an id of its
// own, and a separator adds nothing. A command that stands in two menus is listed twice.
static void ListCommands(Menu menu)
{
    for (MenuEntry const& item : ItemsOf(menu)) {
        if (item.popup)
            ListCommands(item.popup);
        else if (!item.IsSeparator())
            commands.push_back(item.id);
    }
}

static LRESULT Procedure(Window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITMENUPOPUP) {
        // Turning the state over means that two of these messages in a row ask for opposite
        // states. With a fixed state, later rounds would find nothing to change.
        isOn = !isOn;
        for (int const command : commands)
            EnableMenuItem(Menu(wParam), command, isOn ? MF_ENABLED : MF_GRAYED);
    } else if (message == PainterMessage::GetCommandList && wParam == CommandList::ToolBar)
        *RecordAt<std::vector<int>>(lParam) = { CommandId::FileSave, CommandId::EditCut, CommandId::EditCopy,
            CommandId::EditPaste, CommandId::EditUndo, CommandId::EditRedo, CommandId::ScriptEdit,
            CommandId::ShowProperties, CommandId::TabOrder, CommandId::Preview, CommandId::FileClose };
    return 0;
}

static void RefreshCommandStates(benchmark::State& state)
{
    Bench bench;
    StartedPainters const library;
    Runtime runtime;
    Environment environment { runtime };
    MainWindow const mainWindow(environment);
    Window const painter
        = sysCreatePainterWindow(environment, { .menu = 6198, .shortcutMenu = 7506, .procedure = Procedure });
    // The benchmark library may call this function several times to settle the number of
    // iterations, and the static list would otherwise grow with each call.
    commands.clear();
    ListCommands(sysGetFrameMenu(environment, painter));
    bench.Run();
    for (auto _ : state) {
        sysUpdateCommandStates(environment, painter);
        bench.Run();
    }
    state.counters["commands"] = static_cast<double>(commands.size());
}
BENCHMARK(RefreshCommandStates)->Unit(benchmark::kMicrosecond);
