#include "platform/system/CommandStates.h"
#include "platform/system/PainterMessages.h"
#include "platform/windows/Dialogs.h"
#include "tests/painters/PainterBench.h"

#include <gtest/gtest.h>

namespace {

class WindowPainterTest : public testing::Test {
protected:
    Window Open()
    {
        Window const frame = KVWS_Create(0, PainterKind::Window, 0, nullptr, bench.environment);
        bench.Run();
        return frame;
    }
    std::string StoredLayout()
    {
        return sysGetSettingString(bench.environment, "Layout\\Default", "Window", "");
    }

    PainterBench bench;
};

TEST_F(WindowPainterTest, OnlyAKnownKindWithALibraryOpens)
{
    PainterOpenRequest const missing { .entry = "w_a", .library = "/nowhere/a.kvl" };
    for (int const kind : { 1016, 1017, 1018, 1020, 1021, 1025, 1026 })
        EXPECT_FALSE(KVWS_Create(0, kind, 0, nullptr, bench.environment)) << kind;
    EXPECT_TRUE(bench.shown.empty());

    bench.AnswerMessage(51570, IDOK);
    EXPECT_FALSE(KVWS_Create(0, PainterKind::Window, 0, &missing, bench.environment));
    ASSERT_EQ(bench.shown.size(), 1u);
    EXPECT_EQ(bench.shown[0].text, "Library /nowhere/a.kvl does not exist.");
    EXPECT_EQ(bench.shown[0].caption, "Library Does Not Exist");
    EXPECT_FALSE(GetWindow(bench.environment.mdiClient, GW_CHILD));
}

TEST_F(WindowPainterTest, TheLayoutIsThereAgainTheNextTime)
{
    Window const first = Open();
    ASSERT_TRUE(first);
    EXPECT_EQ(GetWindowText(first), "(Untitled) - Window");
    SendMessage(first, WM_CLOSE);
    bench.Run();
    EXPECT_FALSE(IsWindow(first));
    EXPECT_NE(StoredLayout(), "");
}

}
