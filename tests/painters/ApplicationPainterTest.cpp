#include "platform/development/CommandIds.h"
#include "platform/system/Application.h"
#include "platform/system/LibraryList.h"
#include "resources/TextIds.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// The shell with an application of its own, open in its painter.
class ApplicationPainterTest : public testing::Test {
protected:
    ApplicationPainterTest()
    {
        AddLibrary(bench.environment, library.path);
        name = MakeApplication(library.path);
        EXPECT_TRUE(devMakeApplicationCurrent(bench.environment, name, library.path)) << LibraryFailure();
        EXPECT_TRUE(Open(name));
    }

    Window Open(std::string const& entry)
    {
        PainterOpenRequest const request { entry, library.path };
        Window const frame = KVWS_Create(0, PainterKind::Application, 0, &request, bench.environment);
        bench.Run();
        return frame;
    }

    TestLibrary library;
    PainterBench bench;
    std::string name;
};

TEST_F(ApplicationPainterTest, SavesWhatTheShellHasMade)
{
    auto const made = library.Read("test.sra");
    EXPECT_EQ(bench.title, "test - Korvane - [test - Application]");
    auto* const painter = bench.mainWindow.GetPainterInFront();
    ASSERT_TRUE(painter);
    SendMessage(painter->GetPainterWindow(), WM_COMMAND, CommandId::UserObjectSave);
    EXPECT_EQ(library.Read("test.sra"), made);
}

}
