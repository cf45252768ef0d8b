#include "platform/runtime/PainterClaims.h"
#include "platform/system/Application.h"
#include "platform/system/LibraryList.h"
#include "platform/windows/Input.h"
#include "tests/Seeds.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

#include <random>

namespace {

void OpenPainter(Environment& environment, PainterOpenRequest const& request)
{
    constexpr std::pair<int, int> kinds[] = { { ObjectKind::Application, PainterKind::Application },
        { ObjectKind::Window, PainterKind::Window }, { ObjectKind::Menu, PainterKind::Menu },
        { ObjectKind::UserObject, PainterKind::UserObject },
        { ObjectKind::Gridsheet, PainterKind::Gridsheet } };
    for (auto const& [object, painter] : kinds)
        if (object == request.objectKind)
            KVWS_Create(0, painter, 0, &request, environment);
}

// All painters at once, in the hands of somebody who knows nothing of them. What is asked is closed unread.
class RandomSession : public testing::TestWithParam<unsigned> {
protected:
    RandomSession()
    {
        EXPECT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
        AddLibrary(bench.environment, library.path);
        EXPECT_TRUE(
            devMakeApplicationCurrent(bench.environment, MakeApplication(library.path), library.path));
        bench.mainWindow.openPainter
            = [this](PainterOpenRequest const& request) { OpenPainter(bench.environment, request); };
        bench.mainWindow.print = [](auto const&, auto const&) {};
        bench.mainWindow.printDirectory = [](auto const&) {};
        bench.mainWindow.RestoreLibraries();
        bench.Run();
    }
    ~RandomSession() override { Bench::onFailure = fail; }

    int Pick(int count) { return std::uniform_int_distribution(0, count - 1)(random); }
    Point InTree() { return { 10 + Pick(150), 80 + Pick(300) }; }
    Point Anywhere() { return { Pick(1024), 70 + Pick(690) }; }

    void AnyKey()
    {
        constexpr int keys[]
            = { VK_DELETE, VK_RETURN, VK_ESCAPE, VK_DOWN, VK_UP, VK_RIGHT, VK_LEFT, VK_TAB, VK_F6, VK_BACK };
        constexpr std::string_view commands = "ACKLSVXYZ12345";
        if (Pick(2))
            bench.Key(keys[Pick(std::size(keys))], Pick(3) ? Bench::none : Bench::shift);
        else
            bench.Key(
                commands[static_cast<std::size_t>(Pick(static_cast<int>(commands.size())))], Bench::control);
    }
    void Step()
    {
        switch (Pick(8)) {
        case 0:
        case 1:
            return bench.DoubleClick(InTree());
        case 2:
            return bench.Drag(InTree(), Anywhere());
        case 3:
            bench.AnswerMenu(Pick(16));
            return bench.RightClick(InTree());
        case 4:
            return bench.Type("a=1\n");
        case 5:
            return bench.Click(Anywhere());
        default:
            return AnyKey();
        }
    }

    TestLibrary library;
    PainterBench bench;

private:
    std::function<void(std::string const&)> const fail
        = std::exchange(Bench::onFailure, [](std::string const&) {});
    std::mt19937 random { GetParam() };
};

TEST_P(RandomSession, LeavesNothingOpenAndEverythingReadable)
{
    auto const entries = vmLibEnumEntries(*vmOpenLibrary(library.path, LibraryAccess::Read), ".*");
    for (int step = 0; step < 150; ++step)
        Step();
    for (auto const& painter : MainWindow::Painters(bench.mainWindow.GetPainters()))
        SendMessage(painter->GetHandle(), WM_CLOSE, true);
    bench.Run();
    EXPECT_EQ(vmCountOpenObjects(bench.runtime), 0);
    library.Restart();
    for (auto const& entry : entries)
        if (entry.ends_with(".srw") || entry.ends_with(".sru") || entry.ends_with(".srm")
            || entry.ends_with(".sra"))
            library.Load(WithoutExtension(entry), SystemType::BaseObject);
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomSession, testing::ValuesIn(Seeds({ 1, 4 })));

}
