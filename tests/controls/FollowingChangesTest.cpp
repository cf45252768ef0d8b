/*
 * Sets a property of a placed control and looks at what else changes with it: the size, style
 * bits, the pictures of items, visibility or the order of windows. The tests place controls
 * through TestPainter, change them with SetPropertyText or SetPropertyLong, and then read the
 * attribute block or the window itself. Undo and Redo of the painter show which changes belong
 * together: one call has to take back a setting along with what followed from it.
 */
#include "tests/controls/TestPainter.h"

// Some properties set others, and some do more than change the look of their control. All of it is one step.
class FollowingChanges : public testing::Test {
protected:
    TestPainter painter;
};

TEST_F(FollowingChanges, ALongerTextWidensItsControl)
{
    auto& button = painter.Place(SystemType::CommandButton);
    // The copy matters: a reference into the control could follow the later changes, and the
    // comparisons would then prove nothing.
    auto const before = button.GetAttributes();
    button.SetPropertyText(Property::Text, "A text that is too long for a new button");
    auto const after = button.GetAttributes();
    EXPECT_GT(after.width, before.width);
    // The width comes from the widest line, not from the whole text: a short line in front of the
    // same long one leaves the control as wide as it was.
    button.SetPropertyText(Property::Text, "Short\r\nA text that is too long for a new button");
    EXPECT_EQ(button.GetAttributes().width, after.width) << "each line for itself";

    // Two texts were set, so there are two steps: the first undo returns to the single line, the
    // second takes back text and width together.
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(button.GetAttributes(), after);
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(button.GetAttributes(), before);
    ASSERT_TRUE(painter.Undo().Redo());
    EXPECT_EQ(button.GetAttributes(), after);
}

// Nothing of the text is cut off: in a wider control it has no more ink.
TEST_F(FollowingChanges, AControlHasRoomRoundItsText)
{
    for (auto const kind : { SystemType::CommandButton, SystemType::CheckBox, SystemType::RadioButton,
             SystemType::GroupBox, SystemType::SingleLineEdit, SystemType::StaticText }) {
        auto& control = painter.Place(kind);
        control.SetPropertyText(Property::Text, "MMMM to the very end of it MMMM");
        // Counts dark pixels in a band that begins 3 pixels below the top and ends 20 below the
        // top or 3 above the bottom, whichever comes first. In a control 18 pixels high these are
        // rows 3 to 14. The outer rows are left out because a dark horizontal edge would grow with
        // the control and change the count although the text had not changed.
        auto const ink = [&] {
            painter.bench.Run();
            Rect const place = GetWindowRect(control.GetAttributes().window);
            int count = 0;
            for (int y = place.top + 3; y < std::min(place.top + 20, place.bottom - 3); ++y)
                for (int x = place.left; x < place.right; ++x)
                    count += GetRValue(painter.bench.Pixel({ x, y })) < 100;
            return count;
        };
        int const fitted = ink();
        // At 4 units to a pixel the control grows by 25 pixels. Letters cut off at the fitted
        // width would add ink now.
        control.SetPropertyLong(Property::Width, control.GetPropertyLong(Property::Width) + 100);
        EXPECT_EQ(ink(), fitted) << SystemTypeName(kind);
        control.DestroyControlWindow();
    }
    // The entry of many lines is the exception: it wraps its text, so a long text must leave its
    // width alone.
    auto& entry = painter.Place(SystemType::MultiLineEdit);
    auto const before = entry.GetAttributes().width;
    entry.SetPropertyText(Property::Text, "A text of many words, which the entry breaks into lines");
    EXPECT_EQ(entry.GetAttributes().width, before);
}

TEST_F(FollowingChanges, OnlyThinLinesAreBroken)
{
    for (auto const kind : { SystemType::Line, SystemType::RoundRectangle }) {
        auto& shape = painter.Place(kind);
        auto const thickness = [&] { return shape.GetAttributes().As<ShapeExtension>().thickness; };
        // 40 units make a thickness of 10. Style 0 keeps it, style 1 brings it down to 1, and
        // undoing the style has to bring back the 10 as well.
        shape.SetPropertyLong(Property::LineThickness, 40);
        shape.SetPropertyLong(Property::LineStyle, 0);
        EXPECT_EQ(thickness(), 10);
        shape.SetPropertyLong(Property::LineStyle, 1);
        EXPECT_EQ(thickness(), 1);
        ASSERT_TRUE(painter.Undo().Undo());
        EXPECT_EQ(thickness(), 10);
    }
}

TEST_F(FollowingChanges, AListThatStandsOpenBelongsToAFieldForTyping)
{
    auto& control = painter.Place(SystemType::DropDownListBox);
    // CBS_SIMPLE is 1, CBS_DROPDOWN is 2 and CBS_DROPDOWNLIST is 3, so this mask covers both bits
    // and tells the three kinds apart.
    auto const kind = [&] { return control.GetAttributes().style & CBS_DROPDOWNLIST; };
    EXPECT_EQ(kind(), CBS_DROPDOWNLIST);
    // ShowList cannot stand without AllowEdit, and this is kept from both sides: ShowList on turns
    // AllowEdit on, AllowEdit off turns ShowList off. Turning ShowList off leaves AllowEdit as it
    // is, hence CBS_DROPDOWN at the end.
    control.SetPropertyLong(Property::ShowList, true);
    EXPECT_TRUE(control.GetPropertyLong(Property::AllowEdit));
    EXPECT_EQ(kind(), CBS_SIMPLE);
    control.SetPropertyLong(Property::AllowEdit, false);
    EXPECT_FALSE(control.GetPropertyLong(Property::ShowList));
    EXPECT_EQ(kind(), CBS_DROPDOWNLIST);
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(kind(), CBS_SIMPLE);
    control.SetPropertyLong(Property::ShowList, false);
    EXPECT_EQ(kind(), CBS_DROPDOWN);
}

TEST_F(FollowingChanges, AScrollBarOfAnotherThicknessIsNoStandardOne)
{
    auto& bar = painter.Place(SystemType::HScrollBar);
    int const standard = bar.GetPropertyLong(Property::Height);
    // The length of the bar is free. Only another height clears StdHeight, and setting StdHeight
    // again brings back the height the bar began with.
    bar.SetPropertyLong(Property::Width, 800);
    EXPECT_TRUE(bar.GetPropertyLong(Property::StdHeight));
    bar.SetPropertyLong(Property::Height, 100);
    EXPECT_FALSE(bar.GetPropertyLong(Property::StdHeight));
    bar.SetPropertyLong(Property::StdHeight, true);
    EXPECT_EQ(bar.GetPropertyLong(Property::Height), standard);
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(bar.GetPropertyLong(Property::Height), 100);
    EXPECT_FALSE(bar.GetPropertyLong(Property::StdHeight));
}

TEST_F(FollowingChanges, APictureGivesItsControlItsSize)
{
    // PictureName gets the bare name, so the picture is written beside painter.path, where the
    // control is expected to find it.
    auto const file = std::filesystem::path(painter.path).replace_filename("a.png").string();
    ASSERT_TRUE(PixelBuffer({ 100, 50 }).SavePng(file));
    // The second value is what the control adds to its picture in each direction, in pixels. The
    // button becomes 106 by 56 for a picture of 100 by 50, and its Width is 400 + 4 * 6 = 424
    // units.
    for (auto const& [kind, edges] :
        { std::pair(SystemType::Picture, 0), std::pair(SystemType::PictureButton, 6) }) {
        auto& control = painter.Place(kind);
        auto const placed = control.GetAttributes();
        control.SetPropertyText(Property::PictureName, "a.png");
        auto const shown = control.GetAttributes();
        EXPECT_EQ((Size { shown.width, shown.height }), (Size { 100 + edges, 50 + edges }));
        EXPECT_EQ(control.GetPropertyLong(Property::Width), 400 + 4 * edges);
        EXPECT_TRUE(control.GetPropertyLong(Property::OriginalSize));

        control.SetPropertyLong(Property::Width, 200);
        auto const resized = control.GetAttributes();
        EXPECT_FALSE(control.GetPropertyLong(Property::OriginalSize));
        control.SetPropertyLong(Property::OriginalSize, true);
        EXPECT_EQ(control.GetAttributes(), shown);

        // Three settings go back from the last to the first: OriginalSize gives way to resized,
        // Width to shown and PictureName to placed.
        for (auto const& former : { resized, shown, placed }) {
            ASSERT_TRUE(painter.Undo().Undo());
            EXPECT_EQ(control.GetAttributes(), former);
        }
        ASSERT_TRUE(painter.Undo().Redo());
        EXPECT_EQ(control.GetAttributes(), shown);
    }
}

TEST_F(FollowingChanges, ListEntriesKeepTheirPictures)
{
    struct {
        TypeCode kind;
        // List boxes and combo boxes answer to different messages. With the pair in the table, one
        // loop serves both.
        unsigned find, getImage;
    } const cases[] = {
        { SystemType::PictureListBox, LB_FINDSTRINGEXACT, LB_GETITEMIMAGE },
        { SystemType::DropDownPictureListBox, CB_FINDSTRINGEXACT, CB_GETITEMIMAGE },
    };
    for (auto const& c : cases) {
        auto& control = painter.Place(c.kind);
        control.SetPropertyText(Property::PictureName, R"({"Save!","Cut!"})");
        // Picture numbers count from 1, images from 0: "b" has 2 and gets image 1, "a" has 1 and
        // gets image 0. The 7 lies beyond the two pictures and is still kept, as 6. "none" has no
        // number and gets -1.
        control.SetPropertyText(Property::ItemPictureIndex, "{2,1,7}");
        control.SetPropertyText(Property::Item, R"({"b","a","odd","none"})");
        // Entries are found by their text, so the result does not depend on the places that Sorted
        // gives them. The window is fetched at each call because a setting may have replaced it.
        auto const pictures = [&] {
            std::string found;
            Window const list = control.GetAttributes().window;
            for (char const* const text : { "a", "b", "odd", "none" })
                found += std::to_string(SendMessage(list, c.getImage, SendMessage(list, c.find, -1, text)))
                    + " ";
            return found;
        };
        EXPECT_EQ(pictures(), "0 1 6 -1 ");
        Size const placed { control.GetAttributes().width, control.GetAttributes().height };
        control.SetPropertyLong(Property::TextSize, -12);
        control.SetPropertyLong(Property::Sorted, true);
        EXPECT_EQ(pictures(), "0 1 6 -1 ");
        EXPECT_EQ((Size { control.GetAttributes().width, control.GetAttributes().height }), placed);
        painter.bench.Run();
    }
}

TEST_F(FollowingChanges, ItemsKeepTheirPicturesWhenOthersAreMovedOrTakenOut)
{
    // A number of 0 means no picture. When the first Save! goes, {4,0,1,2,3,7} becomes
    // {3,0,0,1,2,7}: its item is left without a picture, the numbers behind it drop by one, and 7,
    // which points beyond the list, stays. Cut! stands here twice, so a name alone does not tell
    // which of the two is gone.
    constexpr std::string_view all = R"({"Save!","Cut!","Copy!","Cut!"})", indexes = "{4,0,1,2,3,7}";
    struct {
        std::string_view pictures, indexes;
    } const cases[] = {
        { R"({"Cut!","Copy!","Cut!"})", "{3,0,0,1,2,7}" },
        { R"({"Save!","Copy!","Cut!"})", "{3,0,1,0,2,7}" },
        { R"({"Copy!"})", "{0,0,0,0,1,7}" },
        { "{}", "{0,0,0,0,0,7}" },
        { R"({"Cut!","Copy!","Save!","Cut!"})", "{4,0,3,1,2,7}" },
        { R"({"Save!","Undo!","Copy!","Cut!"})", indexes }, // another picture in its place
        { R"({"Save!","Cut!","Copy!","Cut!","Undo!"})", indexes },
    };
    for (auto const kind : { SystemType::PictureListBox, SystemType::DropDownPictureListBox }) {
        auto& control = painter.Place(kind);
        control.SetPropertyText(Property::PictureName, all);
        control.SetPropertyText(Property::ItemPictureIndex, indexes);
        for (auto const& c : cases) {
            control.SetPropertyText(Property::PictureName, c.pictures);
            EXPECT_EQ(control.GetPropertyText(Property::ItemPictureIndex), c.indexes) << c.pictures;
            ASSERT_TRUE(painter.Undo().Undo());
            EXPECT_EQ(control.GetPropertyText(Property::PictureName), all);
            EXPECT_EQ(control.GetPropertyText(Property::ItemPictureIndex), indexes) << c.pictures;
            ASSERT_TRUE(painter.Undo().Redo());
            EXPECT_EQ(control.GetPropertyText(Property::ItemPictureIndex), c.indexes) << c.pictures;
            // Back to the full list, so that each case starts from the same pictures and numbers.
            ASSERT_TRUE(painter.Undo().Undo());
        }
    }
}

TEST_F(FollowingChanges, InvisibleControlsShowOnlyWhereTheyAreWanted)
{
    auto& button = painter.Place(SystemType::CommandButton);
    auto const isShown = [&] { return IsWindowVisible(button.GetAttributes().window); };
    painter.showInvisibles = true;
    button.SetPropertyLong(Property::Visible, false);
    EXPECT_TRUE(isShown());
    painter.showInvisibles = false;
    // Setting the painter's flag does not reach the button by itself; ShowOrHide applies it.
    button.ShowOrHide();
    EXPECT_FALSE(isShown());
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_TRUE(isShown());
}

TEST_F(FollowingChanges, ANewWindowTakesThePlaceOfTheOld)
{
    auto& below = painter.Place(SystemType::SingleLineEdit);
    auto& middle = painter.Place(SystemType::SingleLineEdit);
    auto& top = painter.Place(SystemType::SingleLineEdit);
    top.SetPropertyLong(Property::BringToTop, true);
    top.DestroyControlWindow();
    ASSERT_TRUE(top.CreateControlWindow(painter.surfaceWindow));
    middle.SetPropertyLong(Property::Password, true);
    std::vector<Window> order;
    // Goes from the highest window down. Comparing the whole list also shows that the replaced
    // windows are gone, since one left behind would make it longer than three.
    for (Window next = GetTopWindow(painter.surfaceWindow); next; next = GetWindow(next, GW_HWNDNEXT))
        order.push_back(next);
    EXPECT_EQ(order,
        (std::vector {
            top.GetAttributes().window, below.GetAttributes().window, middle.GetAttributes().window }));
}
