/*
 * Places the same user object class twice and checks that both placed objects share the nested
 * class st_street. The Tab key walks over what can be selected, and then the placed objects are
 * deleted one after the other while the nested class has to survive.
 */
#include "SurfaceBench.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"

// What lies in a placed user object belongs to the class of that, and to all who use it.
TEST(PlacedUserObject, IsOneWithWhatItsClassHolds)
{
    // The using declaration makes both names public, so that the test body can reach them through
    // scene.
    struct : SurfaceBench {
        using SurfaceBench::Find, SurfaceBench::Write;
    } scene;
    scene.Write("u_address.sru",
        "global type u_address from userobject\nend type\n"
        "type st_street from statictext within u_address\nend type\n");
    auto const address = scene.Find("u_address", "u_address"), street = scene.Find("u_address", "st_street");
    auto& painter = scene.painter;
    auto const place = [&](int x) {
        return AddControl(
            painter, { .ancestor = address, .container = *painter.mainObject, .place = Point { x, 20 } });
    };
    auto* const first = place(20);
    auto* const second = place(200);
    ASSERT_EQ(first->GetChildren().size(), 1u);
    // Hidden, so the walk below has to pass it by.
    first->SetPropertyLong(Property::Visible, false);
    scene.Place(SystemType::CommandButton, { 20, 100 });
    scene.Select("");
    auto const walk = [&](unsigned keys) { // all that can be seen and selected, then nothing, and round again
        std::string selected;
        for (int i = 0; i < 4; ++i) {
            scene.bench.Key(VK_TAB, keys);
            auto const* const object = painter.selectionList.First();
            selected += object ? object->GetName() + ' ' : "- ";
        }
        return selected;
    };
    // The walk starts with nothing selected and ends on cb_1; the one with Shift goes on from
    // there, so it meets the empty place first.
    EXPECT_EQ(walk(Bench::none), "cb_1 " + second->GetName() + " - cb_1 ");
    EXPECT_EQ(walk(Bench::shift), "- " + second->GetName() + " cb_1 - ");
    for (auto* const placed : { first, second }) {
        EXPECT_TRUE(painter.IsClassInUse(street));
        DeleteControls(painter, { placed });
        // Without its undo record the deleted object cannot come back, so in the second round only
        // the other one can keep street in use.
        scene.Undo().Clear();
    }
    EXPECT_EQ(scene.Find("u_address", "st_street"), street);
    EXPECT_EQ(place(20)->GetChildren().size(), 1u);
}
