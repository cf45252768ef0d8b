/*
 * Places objects on a surface, runs the commands that align, space or resize a selection, and
 * compares the places as text with those from before. The object selected first is the model for
 * the others, and for spacing the first two set the gap. Each case is undone, so the next starts
 * from the same places. Further tests select everything at once, where the positions decide the
 * order, and make changes that leave an object where it was.
 */
#include "surface/arranging/AlignSelection.h"

#include "SurfaceBench.h"
#include "platform/development/CommandIds.h"
#include "surface/arranging/PlaceObjects.h"
#include "surface/arranging/StackingOrder.h"

class AlignSelectionTest
    : public testing::Test
    , protected SurfaceBench {
protected:
    // The objects that are no longer where they were.
    std::string Changes(std::string const& before)
    {
        // Objects() puts a "*" behind the name of a selected object, so with a selection left the
        // entries would differ from those in before even if nothing had moved.
        Select("");
        std::istringstream places(Objects());
        std::string changes;
        // An entry is read without its semicolon, such as "cb_2 150,130 20x30". After the last one
        // std::ws uses up the blanks, and the next getline fails and ends the loop.
        for (std::string place; std::getline(places >> std::ws, place, ';');)
            if (before.find(place + ';') == std::string::npos)
                changes += place + "; ";
        return changes;
    }
};

TEST_F(AlignSelectionTest, FollowsTheFirstOne)
{
    struct Placed {
        TypeCode type;
        Rect place; // of a line: its ends
    };
    constexpr Placed placed[] = {
        { SystemType::CommandButton, { 100, 100, 140, 120 } }, // cb_1
        { SystemType::CommandButton, { 150, 130, 170, 160 } }, // cb_2
        { SystemType::Rectangle, { 10, 200, 21, 211 } }, // r_1
        { SystemType::Line, { 90, 20, 60, 40 } }, // ln_1, from right to left
        { SystemType::CommandButton, { 5, 0, 305, 10 } }, // cb_3
        { SystemType::CommandButton, { 130, 0, 160, 10 } }, // cb_4
    };
    for (auto const& [type, place] : placed) {
        Place(type, place.TopLeft());
        bool const isLine = type == SystemType::Line;
        // The object just placed is the selected one. It gets its size through properties, which
        // count four units to a pixel.
        auto& object = *painter.selectionList.First();
        object.SetPropertyLong(
            isLine ? Property::EndX : Property::Width, 4 * (isLine ? place.right : place.Width()));
        object.SetPropertyLong(
            isLine ? Property::EndY : Property::Height, 4 * (isLine ? place.bottom : place.Height()));
    }
    // Forgets the placing, so that CanUndo tells below whether the command itself did something.
    Undo().Clear();
    Select("");
    auto const before = Objects();

    // Spacing example: cb_1 ends at 140 and cb_2 begins at 150, a gap of 10. So r_1 goes to 170 +
    // 10 = 180, and ln_1, behind its end at 191, has its left end at 201. If the first two
    // overlap, the gap is negative: cb_4 begins 10 before cb_1 ends, so r_1 goes to 160 - 10 =
    // 150.
    struct {
        char const* selected;
        int command;
        // For a line the second pair is its end, not a size. AlignLeft moves the left end of ln_1
        // from 60 to 100 and its begin along from 90 to 130, which reads "130,20 100x40".
        char const* moved; // those that are elsewhere afterwards
    } const cases[] = {
        { "cb_1 cb_2 r_1 ln_1", CommandId::AlignLeft,
            "cb_2 100,130 20x30; r_1 100,200 11x11; ln_1 130,20 100x40; " },
        { "cb_1 cb_2 r_1 ln_1", CommandId::AlignCenterHorizontal,
            "cb_2 150,95 20x30; r_1 10,105 11x11; ln_1 90,100 60x120; " },
        { "cb_1 cb_2 r_1 ln_1", CommandId::AlignRight,
            "cb_2 120,130 20x30; r_1 129,200 11x11; ln_1 140,20 110x40; " },
        { "cb_1 cb_2 r_1 ln_1", CommandId::AlignTop,
            "cb_2 150,100 20x30; r_1 10,100 11x11; ln_1 90,100 60x120; " },
        { "cb_1 cb_2 r_1 ln_1", CommandId::AlignCenterVertical,
            "cb_2 110,130 20x30; r_1 115,200 11x11; ln_1 135,20 105x40; " },
        { "cb_1 cb_2 r_1 ln_1", CommandId::AlignBottom,
            "cb_2 150,90 20x30; r_1 10,109 11x11; ln_1 90,100 60x120; " },
        { "ln_1 cb_1", CommandId::AlignRight, "cb_1 50,100 40x20; " },
        { "cb_1 cb_3", CommandId::AlignRight, "cb_3 0,0 300x10; " }, // not beyond the edge of the window
        { "cb_1 cb_2 r_1 ln_1", CommandId::SpaceHorizontal, "r_1 180,200 11x11; ln_1 231,20 201x40; " },
        { "cb_1 cb_4 r_1", CommandId::SpaceHorizontal, "r_1 150,200 11x11; " }, // they overlap alike
        { "cb_2 cb_1 r_1 ln_1", CommandId::SpaceHorizontal,
            "r_1 79,200 11x11; ln_1 69,20 39x40; " }, // to the left
        { "cb_1 cb_2 r_1 ln_1", CommandId::SpaceVertical, "r_1 10,170 11x11; ln_1 90,191 60x211; " },
        { "cb_2 cb_1 r_1", CommandId::SpaceVertical, "r_1 10,79 11x11; " }, // upwards
        { "cb_1 cb_2 r_1 ln_1", CommandId::SameWidth,
            "cb_2 150,130 40x30; r_1 10,200 40x11; ln_1 90,20 50x40; " },
        { "cb_1 cb_2 r_1 ln_1", CommandId::SameHeight, "cb_2 150,130 20x20; r_1 10,200 11x20; " },
        { "ln_1 cb_1", CommandId::SameSize, "cb_1 100,100 30x20; " },
        { "cb_1 r_1", CommandId::SameSize, "r_1 10,200 40x20; " }, { "cb_1", CommandId::AlignLeft, "" },
        { "", CommandId::SameSize, "" }, { "cb_1 cb_2", CommandId::BringToFront, "" }, // another command
    };
    for (auto const& c : cases) {
        SCOPED_TRACE(std::string(c.selected) + " " + std::to_string(c.command));
        Select(c.selected);
        AlignSelection(painter, c.command);
        EXPECT_EQ(Changes(before), c.moved);
        // A command that moves nothing must leave no undo step behind.
        EXPECT_EQ(Undo().CanUndo(), *c.moved != 0);
        Undo().Undo();
        Select("");
        EXPECT_EQ(Objects(), before);
        Undo().Clear();
    }
}

// The one that is drawn last may lie between the others.
TEST_F(AlignSelectionTest, WhatIsSelectedAtOnceIsSpacedAsItLies)
{
    for (int const y : { 10, 80, 150, 40 })
        Place(SystemType::CommandButton, { 50, y });
    for (bool const isAll : { false, true }) {
        Select("");
        // The frame reaches across only to 60, while the buttons span 50 to 125: to be touched is
        // enough to be selected.
        isAll ? SelectAll(painter) : bench.Drag(At(30, 5), At(60, 160));
        AlignSelection(painter, CommandId::SpaceVertical);
        // From top to bottom they lie as cb_1, cb_4, cb_2, cb_3. The first ends at 10 + 23 = 33
        // and the second begins at 40, a gap of 7, so the others go to 70 and 100.
        EXPECT_EQ(Objects(), "cb_4* 50,40 75x23; cb_3* 50,100 75x23; cb_2* 50,70 75x23; cb_1* 50,10 75x23; ");
        Undo().Undo();
    }
}

TEST_F(AlignSelectionTest, WhatStaysWhereItIsNeedsNoSaving)
{
    Place(SystemType::CommandButton, { 100, 100 });
    Place(SystemType::CommandButton, { 200, 100 });
    Select("cb_1");
    // cb_1 was placed first and is at the back already, and the second change puts it at the very
    // place it has.
    for (auto const& change :
        std::initializer_list<std::function<void()>> { [&] { MoveSelectionTo(painter, Layer::back); },
            [&] { PlaceObjects(painter, { PlaceOnSurface(painter, Object("cb_1")) }, Placing::move); } }) {
        painter.SetModified(false);
        change();
        EXPECT_FALSE(painter.HasUnsaved());
    }
}
