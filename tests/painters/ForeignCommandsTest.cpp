/*
 * Sends painters commands that are not theirs, or are grey, or belong to another view, and looks
 * whether anything happens. The first test collects the commands of five kinds of painter and
 * sends them all, shuffled, to each painter in turn; the other two work on one window and one
 * menu.
 */
#include "painted/PaintedKind.h"
#include "painters/PaintedKinds.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ViewCodes.h"
#include "platform/windows/Input.h"
#include "platform/windows/ListView.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PaintedMenu.h"
#include "tests/painters/PaintedWindow.h"
#include "tests/runtime/TestLibrary.h"

#include <algorithm>
#include <random>

namespace {

struct Case {
    int painter;
    char const* entry; // empty: a new object
};

}

// A host may send any painter the commands of all others: what is off does nothing.
TEST(ForeignCommands, HarmNoPainter)
{
    auto const fail = std::exchange(Bench::onFailure, [](auto const&) {}); // dialogs are closed unread
    std::vector<int> commands { CommandId::ShowMenuBar, CommandId::ShowMenuTree, CommandId::ShowLayout,
        CommandId::ShowScript, CommandId::ShowStructure };
    for (auto const* const kind : { &windowKind, &menuKind, &gridsheetKind, &structureKind, &functionKind })
        commands.insert(commands.end(), kind->bars.all.begin(), kind->bars.all.end());
    // The kinds share commands, and unique drops equal neighbours alone, so the list is sorted
    // first.
    std::ranges::sort(commands);
    commands.erase(std::unique(commands.begin(), commands.end()), commands.end());
    constexpr Case cases[] = { { PainterKind::Window, "w_order" }, { PainterKind::Menu, "m_main" },
        { PainterKind::UserObject, "u_address" }, { PainterKind::Gridsheet, "d_customers" },
        { PainterKind::Function, "" }, { PainterKind::Structure, "" } };
    // A fixed seed gives the same orders in each run of one build, so a failure can be repeated.
    // The list is shuffled on from painter to painter.
    std::mt19937 random { 1 };
    for (auto const& [painter, entry] : cases) {
        TestLibrary library;
        PainterBench bench;
        ASSERT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
        bench.runtime.libraryList = { library.path };
        PainterOpenRequest request { .entry = entry, .library = library.path };
        request.action = *entry ? PainterOpenRequest::edit : PainterOpenRequest::create;
        std::ranges::shuffle(commands, random);
        Window frame;
        for (int const command : commands) {
            if (!IsWindow(frame)) // one of them closes it
                frame = KVWS_Create(0, painter, 0, &request, bench.environment);
            ASSERT_TRUE(frame) << painter;
            // Sent straight to the window inside the frame, so no grey menu item holds a command
            // back.
            SendMessage(GetWindow(frame, GW_CHILD), WM_COMMAND, command);
            bench.Run();
        }
    }
    Bench::onFailure = fail;
}

TEST_F(PaintedWindow, DoesNothingThatIsGrey)
{
    Place(SystemType::CommandButton, { 100, 100 });
    Choose(CommandId::ToolReport);
    EXPECT_FALSE(record.tool.IsArmed());
    Choose(CommandId::TabOrder);
    Choose(CommandId::EditSelectAll);
    Choose(CommandId::EditDelete);
    // Select all and delete are grey while tab numbers are shown. Had they worked, the button
    // would be gone and the count 0.
    EXPECT_EQ(record.mainObject->GetChildren().size(), 1);
}

TEST_F(PaintedMenu, LeavesCommandsToTheViewInFront)
{
    library.Write(
        "m_a.srm", "global type m_a from menu\nevent ue_go ( )\nend type\nevent ue_go;Beep(1)\nend event\n");
    auto const& record = Open(Action::edit, "m_a");
    auto* const events = record.services.GetService<LayoutManager>()->ShowView(ViewCode::eventList);
    bench.Run();
    ListView const list(GetWindow(events->GetViewWindow(), GW_CHILD));
    // The search starts before the first row and gives -1 if there is none, hence the checks
    // against 0.
    auto const rowOf = [&] {
        ListViewFind const find { .text = "ue_go", .partial = true };
        return static_cast<int>(SendMessage(list, LVM_FINDITEM, -1, &find));
    };
    Rect const place = list.LabelRect(rowOf());
    bench.Click(ClientToScreen(list, { place.left + 5, place.Centre().y }));
    bench.Key('X', Bench::control);
    // The event is gone from the list and comes back with Ctrl+V, so both keys went to the list
    // that was clicked.
    EXPECT_LT(rowOf(), 0);
    bench.Key('V', Bench::control);
    EXPECT_GE(rowOf(), 0);
}
