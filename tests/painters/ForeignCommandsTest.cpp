#include "painted/PaintedKind.h"
#include "painters/PaintedKinds.h"
#include "platform/development/CommandIds.h"
#include "platform/windows/Input.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PainterBench.h"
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
    std::ranges::sort(commands);
    commands.erase(std::unique(commands.begin(), commands.end()), commands.end());
    constexpr Case cases[] = { { PainterKind::Window, "w_order" }, { PainterKind::Menu, "m_main" },
        { PainterKind::UserObject, "u_address" }, { PainterKind::Gridsheet, "d_customers" },
        { PainterKind::Function, "" }, { PainterKind::Structure, "" } };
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
            SendMessage(GetWindow(frame, GW_CHILD), WM_COMMAND, command);
            bench.Run();
        }
    }
    Bench::onFailure = fail;
}
