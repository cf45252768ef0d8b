/*
 * Works a small grid of variables with clicks, drags and keys, and checks its rows, selection and
 * notifications. Each test makes its own GridBench, so order and selection start afresh. Typed
 * text stays in the field until the cell is left or gsAcceptText is called, and a drag that begins
 * on a marker moves rows when the button is released.
 */
#include "platform/windows/Input.h"
#include "tests/gridsheet/GridBench.h"

#include <gtest/gtest.h>

namespace {

TEST(Grid, AClickAtTheEdgeOfACellMeansItsColumn)
{
    GridBench bench({ "one", "two" });
    bench.Click(bench.At(1, GridBench::typeColumn));
    // Row 2 covers y 36 to 53 and At gives 45, so 8 more is the last pixel of the row, where the
    // line is drawn.
    bench.Click(bench.At(2, GridBench::nameColumn) + Point { 0, GridBench::rowHeight / 2 - 1 });
    bench.Work("new{tab}");
    EXPECT_EQ(bench.Names(), "one new");
}

TEST(Grid, IsTypedInFromCellToCell)
{
    GridBench bench({ "a", "", "c" });
    bench.Click(bench.At(1, GridBench::nameColumn));
    EXPECT_EQ(gsGetCurrentCell(bench.grid), (Cell { 1, GridBench::nameColumn }));
    // Drops the codes of the setup and the click, so that the list below begins with the first
    // letter.
    bench.TakeCodes();
    bench.Work("first{tab}long{return}");
    EXPECT_EQ(bench.Names(), "first  c");
    EXPECT_EQ(gsGetItemText(bench.grid, 2, GridBench::typeColumn), "long");
    EXPECT_EQ(gsGetCurrentCell(bench.grid), (Cell { 2, GridBench::nameColumn }));
    // One Typed comes for each letter of "first". The value is told before the move to the next
    // row.
    std::vector<int> const expected { GridNotify::TypingBegins, GridNotify::Typed, GridNotify::Typed,
        GridNotify::Typed, GridNotify::Typed, GridNotify::Typed, GridNotify::ContentsChanged,
        GridNotify::CellChanged, GridNotify::RowChanged };
    auto codes = bench.TakeCodes();
    // Later codes are cut off. If there were too few, resize would fill up with zeros and the
    // comparison would fail.
    codes.resize(expected.size());
    EXPECT_EQ(codes, expected);

    bench.Work("second{escape}{up}{down}{down}third");
    EXPECT_EQ(bench.Names(), "first  c") << "nothing is taken over while it is typed";
    gsAcceptText(bench.grid);
    EXPECT_EQ(bench.Names(), "first  third");
}

TEST(Grid, SelectsAndDragsRowsByTheirMarker)
{
    GridBench bench({ "a", "b", "c", "d" });
    auto const mark = [&](int row) { return bench.At(row, GridBench::markColumn); };
    bench.Click(mark(3));
    bench.Click(mark(1), Bench::control);
    EXPECT_EQ(bench.Selected(), "13");
    bench.Drag(mark(3), mark(2));
    EXPECT_EQ(bench.Names(), "a b c d") << "dropped among the selected rows";
    // The border between rows 1 and 2. The pull crosses it but is three pixels long, too short for
    // a drag.
    int const edge = (mark(1).y + mark(2).y) / 2;
    bench.Drag({ mark(1).x, edge + 1 }, { mark(1).x, edge - 2 });
    EXPECT_EQ(bench.Names(), "a b c d") << "a click with an unsteady hand";
    bench.Click(mark(1));
    bench.Click(mark(3), Bench::control);
    // Below the last row means the end. Both selected rows go there and keep their order, so they
    // are rows 3 and 4 afterwards.
    bench.Drag(mark(1), mark(5));
    EXPECT_EQ(bench.Names(), "b d a c");
    EXPECT_EQ(bench.Selected(), "34");
    bench.Press(mark(2));
    bench.Move(mark(5));
    bench.Key(VK_ESCAPE);
    bench.Release(mark(5));
    EXPECT_EQ(bench.Names(), "b d a c");
    bench.Click(mark(2));
    EXPECT_EQ(bench.Selected(), "2");
    bench.Click(bench.At(2, GridBench::nameColumn));
    bench.Work("{alt up}");
    EXPECT_EQ(bench.Names(), "d b a c");
    EXPECT_EQ(gsGetCurrentCell(bench.grid).row, 1);
    // In the type column the same key opens the list instead of moving the row.
    bench.Work("{shift tab}{alt down}{up}{return}");
    EXPECT_EQ(bench.Names(), "d b a c") << "the list of types opens";
    EXPECT_EQ(gsGetItemText(bench.grid, 1, GridBench::typeColumn), "long");
}

TEST(Grid, KeepsWhatIsTypedWhileRowsAreDragged)
{
    GridBench bench({ "a", "b", "c" });
    auto const mark = [&](int row) { return bench.At(row, GridBench::markColumn); };
    bench.Click(bench.At(1, GridBench::nameColumn));
    bench.Press(mark(1));
    bench.Move(mark(3));
    // The row in which somebody types is the one that moves. Its field has to go along with the
    // half typed text, so that "fir" and "st" become one name.
    bench.Work("fir");
    bench.Release(mark(3));
    bench.Work("st{tab}");
    EXPECT_EQ(bench.Names(), "b first c");
}

TEST(Grid, MovesNothingWhenRowsGoWhileOthersAreDragged)
{
    GridBench bench({ "a", "b", "c", "d" });
    bench.Press(bench.At(3, GridBench::markColumn));
    bench.Move(bench.At(5, GridBench::markColumn));
    // The dragged row is now row 2, so the number kept from the press would mean "d".
    gsDeleteRow(bench.grid, 2);
    InputMouseButton(MouseButton::left, false); // where it was
    bench.Run();
    EXPECT_EQ(bench.Names(), "a c d");
}

}
