#include "views/WindowLayoutView.h"

#include "KVUDO90.h"
#include "ViewBench.h"
#include "surface/PainterRecord.h"

#include <gtest/gtest.h>

class WindowLayoutViewTest : public testing::Test {
protected:
    static void SetUpTestSuite() { LibraryEntry(PROCESS_ATTACH); }
    static void TearDownTestSuite() { LibraryEntry(PROCESS_DETACH); }

    TestFrame frame;
    ViewBench bench;
};

TEST_F(WindowLayoutViewTest, HoldsThePlaceOfTheSurface)
{
    EXPECT_FALSE(CreateWindowLayoutView(bench.registry, frame, bench.window)); // no object with a layout
    PainterRecord painter(bench.registry, KindCode::window);
    bench.registry.RegisterService<PainterRecord>(painter);
    auto const view = CreateWindowLayoutView(bench.registry, frame, bench.window);
    ASSERT_TRUE(view);
    EXPECT_EQ(frame.title, "Layout");
    EXPECT_TRUE(painter.surfaceContainer);

    MoveWindow(view->GetViewWindow(), 10, 10, 290, 190);
    EXPECT_EQ(bench.desktop.Pixel({ 150, 100 }), GetSysColor(COLOR_BTNFACE));
    // The painter hears of the tool, too, and shows it.
    EXPECT_EQ(bench.hub.Notify(NotifyCode::RunCommand, Command { .id = 1392 }), Answer::none);
    EXPECT_EQ(painter.tool.command, 1392);

    DestroyWindow(view->GetViewWindow());
    EXPECT_FALSE(painter.surfaceContainer);
}
