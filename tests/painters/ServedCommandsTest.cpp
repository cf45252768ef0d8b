/*
 * Opens one painter after another, collects the command ids from its menu, tool bars and
 * accelerator keys, and sends those that are not greyed as WM_COMMAND. A listener at the painter's
 * notification hub hears of a command that got past the views, which counts as a failure unless it
 * is a tool or the made-up id. Windows that ask something meanwhile are answered with Escape by
 * the bench's callback. The set of tried ids outlives the painters, so a command is sent just
 * once, in the first painter that has it enabled.
 */
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painters/PaintedKinds.h"
#include "platform/development/CommandIds.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/system/frame/ToolChoices.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/Resources.h"
#include "platform/windows/menus/MenuEntries.h"
#include "surface/adding/CreateCommands.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

#include <set>

namespace {

// Hears of commands that no view has taken.
class Leftover final : public NotificationReceiver {
public:
    Answer OnNotify(NotifyCode code, Notice notice) override
    {
        if (code == NotifyCode::RunCommand)
            command = notice.As<Command>().id;
        return Answer::none;
    }
    // Stays 0 when a view took the command, so 0 must not be an id under test.
    int command = 0;
};

// Goes down into submenus and keeps just the ids of their entries; the set drops an id that occurs
// twice.
void Collect(Menu menu, std::set<int>& commands)
{
    for (auto const& item : ItemsOf(menu))
        if (item.popup)
            Collect(item.popup, commands);
        else if (!item.IsSeparator())
            commands.insert(item.id);
}

// An empty entry asks for a new object, a name for an existing one in the imported library.
struct Case {
    int painter;
    char const* entry;
    PaintedKind const& kind;
};

}

// What a menu, a key or a tool bar offers does something, or is off. Escape leads out of whatever it asks.
TEST(ServedCommands, NobodyChoosesInVain)
{
    auto const fail = std::exchange(Bench::onFailure, [](auto const&) {}); // menus are closed unread
    Case const cases[] = { { PainterKind::Window, "w_order", windowKind },
        { PainterKind::Menu, "m_main", menuKind }, { PainterKind::UserObject, "u_address", userObjectKind },
        { PainterKind::Gridsheet, "d_customers", gridsheetKind }, { PainterKind::Form, "", formKind },
        { PainterKind::Function, "", functionKind }, { PainterKind::Structure, "", structureKind } };
    // The counter-proof: this id must reach the listener. Without it the test would also pass if
    // the hub told nobody anything.
    constexpr int unknown = 39999;
    // The main window changes fonts, saves all, and has a list of painters.
    std::set<int> tried { CommandId::Gap, CommandId::StyleText, CommandId::StyleFont,
        CommandId::StyleFontSize, CommandId::StyleBold, CommandId::StyleItalic, CommandId::StyleUnderline,
        CommandId::StyleBoldAlternate, CommandId::StyleItalicAlternate, CommandId::StyleUnderlineAlternate,
        CommandId::FileSaveAll };
    auto const isOfMainWindow = [](int command) {
        return command >= SC_SIZE
            || (command >= CommandId::WindowOfPainter && command < CommandId::WindowOfPainter + 10);
    };
    for (auto const& [number, entry, kind] : cases) {
        TestLibrary library;
        PainterBench bench;
        ASSERT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
        bench.runtime.libraryList = { library.path };
        Window asking;
        int presses = 0;
        // Counts how often the same window waits in a row. The first wait gives 1 and an Escape;
        // if that window waits again, the count is 2 and the test fails; at 3 the callback returns
        // false. Another window starts again at 1.
        bench.answerOthers = [&](ModalWait const& wait) {
            if (wait.kind == ModalWait::Kind::menu)
                return false;
            presses = std::exchange(asking, wait.window) == wait.window ? presses + 1 : 1;
            EXPECT_EQ(presses, 1) << GetWindowText(wait.window) << ": " << wait.text;
            bench.Pass(1000); // a message is not answered by keys that were meant for another place
            bench.Key(VK_ESCAPE);
            return presses < 3;
        };
        PainterOpenRequest request { .entry = entry, .library = library.path };
        request.action = *entry ? PainterOpenRequest::edit : PainterOpenRequest::create;
        Window frame, painter;
        // Makes a new frame only if the last command closed the old one, and looks up the painter
        // afresh, since its handle may have changed.
        auto const open = [&] {
            if (!IsWindow(frame))
                frame = KVWS_Create(0, number, 0, &request, bench.environment);
            bench.Run();
            painter = IsWindow(frame) ? GetWindow(frame, GW_CHILD) : Window {};
            return static_cast<bool>(painter);
        };
        Collect(GetMenu(bench.environment.mainWindow), tried); // the main window's own
        if (!open())
            continue; // a form needs a database
        std::set<int> commands;
        Collect(sysGetFrameMenu(bench.environment, painter), commands);
        for (auto const& bar : { kind.bars.tools, kind.bars.scripts, kind.bars.layout, kind.bars.style })
            commands.insert(bar.begin(), bar.end());
        if (auto const* const keys = FindAccelerators(kind.frame.accelerators))
            for (auto const& key : keys->keys)
                commands.insert(key.command);
        commands.insert(unknown);
        for (int const command : commands) {
            if (tried.contains(command) || DropsDown(command) || isOfMainWindow(command))
                continue;
            ASSERT_TRUE(open()) << command;
            auto* const record = static_cast<PainterRecord*>(sysGetWindowValue(bench.environment, painter));
            ASSERT_TRUE(record);
            Menu const menu = sysGetFrameMenu(bench.environment, painter);
            // Gives the painter the chance to grey its entries for its present state before they
            // are read.
            SendMessage(painter, WM_INITMENUPOPUP, menu);
            // An id that is in no menu has no state and counts as enabled, so keys, tools and the
            // made-up id are sent too. A greyed one is not marked as tried and gets another chance
            // in a later painter.
            if (GetMenuState(menu, command, MF_BYCOMMAND).value_or(0) & (MF_GRAYED | MF_DISABLED))
                continue;
            tried.insert(command); // and need not be in the painters that follow
            Leftover leftover;
            auto* const hub = record->services.GetService<NotificationHub>();
            hub->Advise(leftover);
            SendMessage(painter, WM_COMMAND, command);
            bench.Run();
            if (IsWindow(painter)) // else it has gone, too
                hub->Unadvise(leftover);
            // A modal window disables its owner, so a main window still disabled means that
            // something has not ended properly.
            EXPECT_TRUE(IsWindowEnabled(bench.environment.mainWindow)) << command;
            bool const isTool = command == CreateTool::none || FindCreateCommand(command);
            // For 39999 both sides are true. For a command that a view took, both are false. A
            // tool may get through, hence the exception.
            EXPECT_EQ(leftover.command && !isTool, command == unknown)
                << "command " << command << " of " << number;
        }
    }
    Bench::onFailure = fail;
}
