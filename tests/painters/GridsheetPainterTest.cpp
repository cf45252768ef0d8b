#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/windows/Input.h"
#include "surface/gridsheets/BandPlaces.h"
#include "tests/painters/PaintedGridsheet.h"

namespace {

using GridsheetPainterTest = PaintedGridsheet;

TEST_F(GridsheetPainterTest, DrawsInBandsAsOnAWindow)
{
    Open("d_customer");
    record.grid.on = false;
    auto const source = library.Read("d_customer.srd");
    auto const place = [&](std::string_view name) { return PlaceOf(*Find(name)); };
    Rect const city = place("city"), country = place("country");

    bench.Click(CentreOf("city"));
    ASSERT_EQ(record.selectionList.First(), Find("city"));
    bench.Drag(CentreOf("city"), CentreOf("city") + Point { 30, 12 });
    EXPECT_EQ(place("city"), city.Offset({ 30, 12 }));
    Point const corner
        = OnScreen(Point { place("city").right, place("city").bottom } + OriginOf(record, *Find("detail")));
    bench.Drag(corner, corner + Point { 20, 10 });
    EXPECT_EQ(place("city").GetSize(), (Size { city.Width() + 20, city.Height() + 10 }));
    bench.Click(CentreOf("country"), Bench::control);
    EXPECT_EQ(record.selectionList.Count(), 2);
    bench.Key(VK_LEFT);
    EXPECT_EQ(place("country"), country.Offset({ -1, 0 }));

    // A bar gives its band another height, and what lies below follows.
    Point const first = OriginOf(record, *Find("detail"));
    Point const bar = OnScreen(BarOfBand(*Find("header")).TopLeft() + Point { 40, 5 });
    bench.Drag(bar, bar + Point { 0, 25 });
    EXPECT_EQ(OriginOf(record, *Find("detail")), (first + Point { 0, 25 }));
    bench.Click(OnScreen({ 200, 40 }));
    EXPECT_TRUE(record.selectionList.IsEmpty()) << "bands mean the Gridsheet";

    // A frame round fields selects them in whatever band they lie.
    bench.Drag(OnScreen({ 2, 2 }), OnScreen({ 395, 120 }));
    EXPECT_TRUE(record.selectionList.Contains(*Find("c_place")));
    EXPECT_TRUE(record.selectionList.Contains(*Find("name")));
    bench.Choose(CommandId::EditDelete);
    EXPECT_FALSE(Find("name"));

    while (painter->undo.CanUndo())
        ASSERT_TRUE(painter->undo.Undo());
    bench.Run();
    EXPECT_EQ(SavedAs("d_customer"), source);
}

}
