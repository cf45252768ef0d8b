/*
 * Tests a tab control on the design surface: which labels it shows, which page is seen, and which
 * page takes a new control. The fixture starts with three pages, the last of them seen, and an
 * empty undo list. Labels turns the state into one line of text, and Label finds the screen point
 * for a click. Turning a page is a matter of the view, which neither changes SelectedTab nor
 * leaves an undo step.
 */
#include "SurfaceBench.h"
#include "painted/ObjectPlaces.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/TabControl.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/arranging/StackingOrder.h"

namespace {

class TabPages
    : public testing::Test
    , protected SurfaceBench {
protected:
    // The tab comes with a page of its own, so two insertions make three.
    TabPages()
    {
        Place(SystemType::Tab, { 20, 20 });
        InsertTabPage(painter, Tab());
        InsertTabPage(painter, Tab());
        Undo().Clear();
        bench.Run();
    }

    ControlObject& Tab() { return Object("tab_1"); }
    TabView TabWindow() { return TabView(Tab().GetAttributes().window); }

    // The pages in the order of their labels; the one that is seen in brackets.
    std::string Labels()
    {
        std::string all;
        for (int i = 0; auto const label = TabWindow().Label(i); ++i)
            for (auto const& page : Tab().GetChildren())
                if (page->GetAttributes().window == label->page)
                    all += (all.empty() ? "" : " ")
                        + (IsOnScreen(painter, *page) ? "[" + page->GetName() + "]" : page->GetName());
        return all;
    }

    // Scans along y 12 for the first pixel that belongs to the label and goes 6 pixels further, to
    // be clear of its edge. The number counts the labels shown, so it shifts when a page is
    // hidden. If none is found, the test is marked as failed but goes on with the point (0, 0).
    Point Label(int number)
    {
        for (Point at { 0, 12 }; at.x < Tab().GetAttributes().width; ++at.x)
            if (TabWindow().LabelAt(at) == number)
                return ClientToScreen(TabWindow(), at + Point { 6, 0 });
        ADD_FAILURE() << "no label " << number;
        return {};
    }
};

TEST_F(TabPages, HaveTheColourOfTheirTabUnlessOneOfTheirOwn)
{
    auto const colours = [&] {
        std::vector<Colour> all;
        for (int i = 0; i < 2; ++i)
            all.push_back(TabWindow().Label(i).value().textColour);
        return all;
    };
    // The page gets its own colour first, so that the later change of the tab has the chance to
    // overwrite it and must not.
    Object("tabpage_2").SetPropertyLong(Property::TabTextColor, 0x00FF00);
    Tab().SetPropertyLong(Property::TextColor, 0x0000FF);
    EXPECT_EQ(colours(), (std::vector<Colour> { 0x0000FF, 0x00FF00 }));
}

TEST_F(TabPages, HaveLabelsThatFollowThem)
{
    EXPECT_EQ(Labels(), "tabpage_1 tabpage_2 [tabpage_3]");
    DeleteControls(painter, { &Object("tabpage_1") });
    EXPECT_EQ(Labels(), "tabpage_2 [tabpage_3]");
    DeleteControls(painter, { &Object("tabpage_3") });
    EXPECT_EQ(Labels(), "[tabpage_2]");
    // Two deletions need two undos. The pages return to their old positions, and the third is seen
    // again although the second was seen in between.
    Undo().Undo();
    Undo().Undo();
    EXPECT_EQ(Labels(), "tabpage_1 tabpage_2 [tabpage_3]"); // that had been selected

    painter.OrderPages(Tab(), { "tabpage_3", "tabpage_1", "tabpage_2" });
    EXPECT_EQ(Labels(), "[tabpage_3] tabpage_1 tabpage_2");
    Undo().Undo();
    EXPECT_EQ(Labels(), "tabpage_1 tabpage_2 [tabpage_3]");
    Undo().Redo();
    EXPECT_EQ(Labels(), "[tabpage_3] tabpage_1 tabpage_2");

    // Deleting the whole tab and undoing it must keep the changed order of the pages, not the one
    // they were made in.
    DeleteControls(painter, { &Tab() });
    Undo().Undo();
    EXPECT_EQ(Labels(), "[tabpage_3] tabpage_1 tabpage_2");
    EXPECT_TRUE(ShowsWhatItWouldPaintAnew());
}

TEST_F(TabPages, AreChosenUnderAClosedDropDownList)
{
    // The list begins 20 pixels above the tab. While it is closed, a click on a label below its
    // field has to reach the tab.
    Place(SystemType::DropDownListBox, { 20, 0 });
    bench.Click(Label(0));
    EXPECT_EQ(Labels(), "[tabpage_1] tabpage_2 tabpage_3");
}

TEST_F(TabPages, AreSeenLikeOtherControls)
{
    auto const show = [&](bool invisibles) {
        painter.showInvisibles = invisibles;
        painter.ApplyShowInvisibles();
        return Labels();
    };
    Object("tabpage_2").SetPropertyLong(Property::Visible, false);
    EXPECT_EQ(Labels(), "tabpage_1 [tabpage_3]");
    Select("tabpage_1");
    EXPECT_EQ(Labels(), "[tabpage_1] tabpage_3");
    EXPECT_EQ(show(true), "[tabpage_1] tabpage_2 tabpage_3");
    // With the invisible shown, index 1 is tabpage_2; before that it was tabpage_3.
    bench.Click(Label(1));
    EXPECT_EQ(Labels(), "tabpage_1 [tabpage_2] tabpage_3");
    // The page that was seen is hidden again, so another has to take its place.
    EXPECT_EQ(show(false), "tabpage_1 [tabpage_3]");
    EXPECT_TRUE(ShowsWhatItWouldPaintAnew());

    Tab().SetPropertyLong(Property::SelectedTab, 3);
    DeleteControls(painter, { &Tab() });
    Undo().Undo();
    EXPECT_EQ(Labels(), "tabpage_1 [tabpage_3]");
    // These two undo SelectedTab and Visible. Selecting, clicking and showing the invisible came
    // between them and must not have added steps, or tabpage_2 would still be hidden.
    Undo().Undo();
    Undo().Undo();
    EXPECT_EQ(Labels(), "tabpage_1 tabpage_2 [tabpage_3]"); // that had been selected
}

TEST_F(TabPages, TurnAtAClickOnALabel)
{
    bench.Click(Label(1));
    EXPECT_EQ(Labels(), "tabpage_1 [tabpage_2] tabpage_3");
    EXPECT_EQ(painter.selectionList.First(), &Tab());
    EXPECT_EQ(Tab().GetPropertyLong(Property::SelectedTab), 1);
    EXPECT_FALSE(Undo().CanUndo());
}

TEST_F(TabPages, ScrollOnAtQuickClicksOnTheArrows)
{
    bench.Click(Label(0));
    // At 100 pixels the three labels no longer fit, which brings up the arrows. The first label is
    // chosen before, so that scrolling starts at 0.
    Tab().SetPropertyLong(Property::Width, 4 * 100);
    bench.Run();
    Point arrow { 100, 12 };
    // Searches leftwards from the right end and stops at 0 if there are no arrows.
    while (arrow.x > 0 && TabWindow().LabelAt(arrow) != tabArrows)
        --arrow.x;
    bench.DoubleClick(ClientToScreen(TabWindow(), arrow));
    // The second half of a double click counts as a click of its own, so the first label in sight
    // moves from 0 to 2.
    EXPECT_EQ(TabWindow().LabelAt({ 6, 12 }), 2);
}

TEST_F(TabPages, TurnToWhatIsSelectedWhenNothingElseOfItIsSeen)
{
    // The third page is seen at this moment and so becomes the parent of the button.
    Place(SystemType::CommandButton, { 60, 80 });
    Select("tabpage_2");
    EXPECT_EQ(Labels(), "tabpage_1 [tabpage_2] tabpage_3");
    // The selection now also holds things that are in sight, so there is no reason to turn the
    // page.
    SelectAll(painter);
    EXPECT_EQ(Labels(), "tabpage_1 [tabpage_2] tabpage_3");
    Select("cb_1");
    EXPECT_EQ(Labels(), "tabpage_1 tabpage_2 [tabpage_3]");
}

TEST_F(TabPages, TakeWhatIsPutOnThem)
{
    bench.Click(Label(1));
    Place(SystemType::CommandButton, { 60, 80 });
    auto& button = Object("cb_1");
    EXPECT_EQ(button.parent, &Object("tabpage_2"));
    Point const origin = OriginOf(painter, *button.parent);
    // The place of a control is relative to its page, so the origin of the page is added to get
    // back to the point on the surface.
    EXPECT_EQ(PlaceOf(button).TopLeft() + origin, (Point { 60, 80 }));
    Place(SystemType::Line, { 60, 120 });
    Object("ln_1").SetPropertyLong(Property::LineColor, RGB(255, 0, 0));
    bench.Run();
    EXPECT_EQ(bench.Pixel(At(60, 120) + Point { 1, 1 }), RGB(255, 0, 0));

    bench.Click(Label(0));
    Place(SystemType::CommandButton, { 60, 80 });
    EXPECT_EQ(Object("cb_2").parent, &Object("tabpage_1"));
    Select("");
    Select("cb_1"); // it comes into sight
    EXPECT_EQ(Labels(), "tabpage_1 [tabpage_2] tabpage_3");
    EXPECT_TRUE(ShowsWhatItWouldPaintAnew());
}

TEST_F(TabPages, TakeWhatIsPutOnTheUppermostTab)
{
    auto& other = *AddControl(painter,
        { .ancestor = systemClass(SystemType::Tab),
            .container = *painter.mainObject,
            .place = Point { 40, 40 } });
    InsertTabPage(painter, other);
    for (auto const layer : { Layer::back, Layer::front }) {
        MoveTo(painter, { &other }, layer);
        bench.Run();
        Place(SystemType::CommandButton, { 100, 100 });
        // The parent of the button is a page, and the parent of that page is the tab. The point
        // (100, 100) lies on both tabs, so the stacking alone decides.
        EXPECT_EQ(painter.selectionList.First()->parent->parent, layer == Layer::front ? &other : &Tab());
    }
}

TEST_F(TabPages, AreAsLargeAsTheirTabHasRoom)
{
    auto const fits = [&] {
        Rect const room = TabWindow().PageRect();
        return std::ranges::all_of(
            Tab().GetChildren(), [&](auto const& page) { return PlaceOf(*page) == room; });
    };
    EXPECT_TRUE(fits());
    Tab().SetPropertyLong(Property::Width, 1200);
    EXPECT_TRUE(fits());
    Undo().Undo();
    EXPECT_TRUE(fits());
    // Goes through eight positions, with labels in one row and in several, since both can change
    // the room left for the pages.
    for (int position = 0; position < 8; ++position)
        for (int const multiline : { false, true }) {
            Tab().SetPropertyLong(Property::Multiline, multiline);
            Tab().SetPropertyLong(Property::TabPosition, position);
            EXPECT_TRUE(fits()) << position;
        }
    while (Undo().CanUndo())
        Undo().Undo();
    EXPECT_TRUE(fits());
}

}
