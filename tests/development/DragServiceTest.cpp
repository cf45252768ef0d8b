/*
 * Plays drags on a bench and compares what the drop targets were told with a string of letters.
 * Two targets share one log: "e" stands for entering, the target's own letter for each question
 * about the effect, "l" for leaving, and "drop" or "copy" for the end. The fixture lays two
 * windows side by side, the right one with a child that has no target of its own.
 */
#include "platform/development/DragService.h"

#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/desktop/Bench.h"

#include <gtest/gtest.h>

namespace {

// Writes down what it is told, and accepts menu items.
struct Target final : DropTarget {
    explicit Target(std::string& sharedLog, char letter)
        : log(sharedLog)
        , name(letter)
    {
    }
    // Entering also asks for the effect, so it logs two letters, "ea" for target a.
    DropEffect DragEnter(Drag const& drag) override { return log += 'e', DragOver(drag); }
    DropEffect DragOver(Drag const& drag) override
    {
        log += name;
        // The kind of item decides, not its value: the null menu items of these tests are
        // accepted.
        if (!std::holds_alternative<MenuItemObject*>(drag.item))
            return DropNone;
        return drag.keys & MK_CONTROL ? DropCopy : DropMove;
    }
    void DragLeave() override { log += 'l'; }
    void Drop(Drag const& drag) override
    {
        log += drag.keys & MK_CONTROL ? "copy" : "drop";
        point = drag.screen;
        // The mouse must have been let go before a target acts on the drop.
        EXPECT_EQ(GetCapture(), Window {});
    }

    std::string& log;
    char name;
    Point point;
};

class DragServiceTest : public testing::Test {
protected:
    Window MakeWindow(Rect place, Window parent)
    {
        // Without SS_NOTIFY a static control lets the mouse through, and hit tests would miss it.
        return CreateWindowEx(0, "Static", {}, WS_CHILD | WS_VISIBLE | SS_NOTIFY, place.left, place.top,
            place.Width(), place.Height(), parent);
    }

    Bench bench;
    Window const top = CreateWindowEx(0, "Static", {}, WS_POPUP | WS_VISIBLE, 0, 0, 400, 200, {});
    Window const left = MakeWindow({ 0, 0, 200, 200 }, top), right = MakeWindow({ 200, 0, 400, 200 }, top);
    Window const inner = MakeWindow({ 50, 50, 100, 100 }, right);
    std::string log;
    Target a { log, 'a' }, b { log, 'b' };
    // Declared last, so it is destroyed before the targets it was given.
    DragService drags;
};

TEST_F(DragServiceTest, TargetsFollowTheMouse)
{
    drags.RegisterDropTarget(left, a);
    drags.RegisterDropTarget(right, b);
    // "eaalebbbdrop" reads: start over a (ea), move within it (a), cross over to b (leb), two more
    // questions (bb), drop. The point (260, 60) lies in the inner child, which spans 250 to 300,
    // so b has to be found through the parent.
    struct {
        char const* what;
        DragItem item;
        std::vector<Point> path;
        unsigned keys;
        char const* log;
    } const cases[] = {
        { "dropped", static_cast<MenuItemObject*>(nullptr), { { 20, 10 }, { 300, 70 } }, 0, "eaalebbbdrop" },
        { "with Control", static_cast<MenuItemObject*>(nullptr), { { 260, 60 } }, Bench::control,
            "ealebbbcopy" },
        { "not wanted", ScriptLocation {}, { { 260, 60 } }, 0, "ealebbbl" },
        { "outside", static_cast<MenuItemObject*>(nullptr), { { 600, 300 } }, 0, "eal" },
    };
    for (auto const& c : cases) {
        log.clear();
        bench.Press({ 10, 10 }, c.keys);
        drags.StartDrag(c.item, DropMove);
        for (Point const at : c.path)
            bench.Move(at);
        bench.Release(c.path.back());
        EXPECT_EQ(log, c.log) << c.what;
    }
    // Left by the case with Control, as the two after it do not drop. These are screen
    // coordinates; within the right window it would be (60, 60).
    EXPECT_EQ(b.point, (Point { 260, 60 }));
}

TEST_F(DragServiceTest, EndsEarly)
{
    drags.RegisterDropTarget(left, a);
    drags.StartDrag({}, DropCopy); // no button is down
    EXPECT_EQ(log, "");

    bench.Press({ 10, 10 });
    drags.StartDrag(static_cast<MenuItemObject*>(nullptr), DropCopy);
    bench.Key(VK_ESCAPE);
    bench.Release({ 10, 10 });
    EXPECT_EQ(log, "eal");

    log.clear();
    bench.Press({ 10, 10 });
    drags.StartDrag(static_cast<MenuItemObject*>(nullptr), DropCopy);
    // A target revoked in the middle of a drag hears nothing more, not even that it was left.
    drags.RevokeDropTarget(left);
    bench.Release({ 10, 10 });
    EXPECT_EQ(log, "ea");

    log.clear();
    drags.RegisterDropTarget(right, b);
    bench.Press({ 210, 10 });
    drags.StartDrag(static_cast<MenuItemObject*>(nullptr), DropCopy);
    // Here the target is still registered when its window goes, so it does get its "l".
    DestroyWindow(right);
    EXPECT_EQ(log, "ebl");
}
}
