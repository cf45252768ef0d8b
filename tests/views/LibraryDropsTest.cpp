/*
 * Drags objects from the list of libraries into the painter and checks what becomes of them. Those
 * with a face turn into controls on the surface, those without one into entries of
 * nonVisualObjects, wherever in the painter they are dropped. The control list has one entry
 * before anything is dropped, so the counts start from 1.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Input.h"
#include "tests/painters/PaintedWindow.h"
#include "tests/system/ShownLibraries.h"

namespace {

class LibraryDropsTest : public PaintedWindow {
protected:
    LibraryDropsTest()
    {
        // The ancestor decides what a drop becomes: this one is visual, the next is not. The
        // content of the third is no real source, as the drops need just its name.
        library.Write("u_address.sru", "global type u_address from userobject\nend type\n");
        library.Write("n_rules.sru", "global type n_rules from nonvisualobject\nend type\n");
        library.Write("gs_orders.srd", "text");
        // The files have to exist before the list is restored. The double-clicks below then open
        // the two kinds, so that Drag finds the rows of their objects.
        bench.mainWindow.RestoreLibraries();
        bench.Run();
        for (char const* const kind : { "User Objects", "Gridsheets" })
            bench.DoubleClick(libraries.At(kind));
    }

    void Drag(char const* object, Point surface, unsigned keys = Bench::none)
    {
        bench.Drag(libraries.At(object), OnScreen(surface), keys);
    }
    void DragToNonVisualList(char const* object)
    {
        bench.Choose(CommandId::ShowNonVisualList);
        // The command leaves the focus in the list it shows, which is how the target is found.
        bench.Drag(libraries.At(object), GetWindowRect(GetFocus()).Centre());
    }

    ShownLibraries const libraries {};
};

TEST_F(LibraryDropsTest, BecomeControlsWhereTheyAreDropped)
{
    auto& undo = *record.services.GetService<UndoManager>();
    Drag("u_address", { 40, 48 });
    auto* const address = record.selectionList.First();
    ASSERT_TRUE(address);
    // The control gets a class of its own, so the name of the dropped object is found on the
    // ancestor.
    EXPECT_EQ(vmGetClassName(bench.runtime, vmGetAncestorClass(bench.runtime, address->GetClassRef())),
        "u_address");
    EXPECT_EQ((Point { address->GetAttributes().x, address->GetAttributes().y }), (Point { 40, 48 }));

    Drag("gs_orders", { 80, 96 }, Bench::shift); // which keeps only a tool that was chosen
    auto* const orders = record.selectionList.First();
    ASSERT_TRUE(orders && orders != address);
    EXPECT_EQ(orders->GetPropertyText(Property::DataObject), "gs_orders");
    EXPECT_FALSE(record.tool.IsArmed());
    // Each drop is one step for Undo, so two steps remove both controls.
    undo.Undo();
    undo.Undo();
    EXPECT_EQ(std::ranges::distance(record.controlList), 1);

    Rect const surface = GetClientRect(record.surfaceWindow);
    // Eight pixels to the right of the client area, where nothing may be created.
    Drag("u_address", { surface.right + 8, 48 });
    EXPECT_EQ(std::ranges::distance(record.controlList), 1) << "beside the window";
}

TEST_F(LibraryDropsTest, BecomeObjectsWithoutAFace)
{
    Drag("n_rules", { 40, 48 });
    DragToNonVisualList("n_rules");
    DragToNonVisualList("gs_orders");
    ASSERT_EQ(record.nonVisualObjects.size(), 3u);
    EXPECT_EQ(record.nonVisualObjects[2]->GetPropertyText(Property::DataObject), "gs_orders");
    EXPECT_EQ(std::ranges::distance(record.controlList), 1);
    // Two drops on the list and one on the surface filled the same collection, and each takes one
    // step back.
    for (int steps = 0; steps < 3; ++steps)
        painter->undo.Undo();
    EXPECT_TRUE(record.nonVisualObjects.empty());

    // The drop itself creates nothing. The object waits until the next click on the surface, which
    // places it there.
    DragToNonVisualList("u_address"); // which has a face
    EXPECT_EQ(std::ranges::distance(record.controlList), 1);
    bench.Click(OnScreen({ 40, 48 }));
    ASSERT_EQ(std::ranges::distance(record.controlList), 2);
    EXPECT_EQ(record.selectionList.First()->GetAttributes().x, 40);
}

// Else the next key would act on another painter's object.
TEST_F(LibraryDropsTest, BringThePainterForward)
{
    // A second painter opens in front of the first. Tiling keeps the first one's surface in reach
    // of the mouse.
    bench.mainWindow.Open({ "", library.path, PainterOpenRequest::create, {}, ObjectKind::Window });
    bench.Run();
    bench.Choose(CommandId::WindowTileDown);
    // Without this the test would prove nothing, as the first painter has to be behind when the
    // drop happens.
    ASSERT_NE(bench.mainWindow.GetPainterInFront()->GetPainterWindow(), record.painterWindow);
    Drag("u_address", { 40, 48 });
    EXPECT_EQ(std::ranges::distance(record.controlList), 2);
    // The key goes to the painter in front. The count falls back to 1 only if that is the painter
    // that took the drop.
    bench.Key(VK_DELETE);
    EXPECT_EQ(std::ranges::distance(record.controlList), 1);
}

}
