/*
 * Checks that a double click on a tab selects the label under its first press, even though
 * selecting it moves another row of labels under the mouse.
 */
#include "platform/windows/TabControl.h"

#include "tests/windows/ControlBench.h"

#include <gtest/gtest.h>

TEST(TabControl, ADoubleClickChoosesOneLabelWhereRowsChangePlaces)
{
    ControlBench bench;
    TabView const tabs(bench.Make(tabClass, 0, { 0, 0, 200, 200 }));
    std::vector<TabLabel> labels;
    for (auto const* const text : { "General", "Colours", "Prefixes", "Messages", "Names", "Tools" })
        labels.push_back({ .page = bench.Make("Static", 0, { 0, 0, 10, 10 }), .text = text });
    tabs.SetLook(TabLook::Multiline);
    tabs.SetLabels(labels);
    tabs.Select(0);
    bench.Run();
    Point const above { 20, 8 };
    int const label = tabs.LabelAt(above);
    // The point must hit a label other than the selected first one, or no rows would change places
    // and the test would prove nothing.
    ASSERT_GT(label, 0);
    bench.DoubleClick(ClientToScreen(tabs, above));
    EXPECT_EQ(tabs.Selected(), label);
    EXPECT_NE(tabs.LabelAt(above), label);
}
