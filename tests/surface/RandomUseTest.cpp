/*
 * Does sixty random things to the surface and checks after each that the screen shows what a full
 * repaint would show. Then the whole history is undone and redone twice, and the values of all
 * objects are compared with those at the beginning and the end. Every choice is drawn from one
 * generator that is seeded with the test parameter, so the order of the draws is part of a run: a
 * draw that is added or moved changes all that follow it for the same seed.
 */
#include "SurfaceBench.h"
#include "painted/ObjectPlaces.h"
#include "painted/SelectionChange.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "surface/NonVisualObjects.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/arranging/PlaceObjects.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/arranging/TabOrderMode.h"
#include "surface/clipboard/ClipStore.h"
#include "surface/clipboard/CopyControls.h"
#include "surface/clipboard/DuplicateControls.h"
#include "surface/clipboard/PasteControls.h"
#include "tests/Seeds.h"

#include <random>

namespace {

// Whatever somebody does on the surface: undo leads back to the beginning, and redo to the end.
class RandomUse
    : public testing::TestWithParam<unsigned>
    , protected SurfaceBench {
protected:
    RandomUse()
    {
        // A user object class that holds both a button and a line, so that placed user objects
        // bring children with them.
        Write("u_a.sru",
            "global type u_a from userobject\ninteger Width = 400\ninteger Height = 200\nend type\n"
            "type cb_in from commandbutton within u_a\ninteger X = 20\ninteger Width = 200\n"
            "integer Height = 80\nend type\n"
            "type ln_in from line within u_a\ninteger EndX = 390\ninteger EndY = 190\nend type\n");
        painter.tool.userObjectClass = "u_a";
        ClipStore::Release(); // it has what another runtime knew
    }

    // Gives 0 to count - 1, so count has to be at least 1. Pick(2) serves as the toss of a coin.
    int Pick(int count) { return std::uniform_int_distribution(0, count - 1)(random); }
    // From -10 to 409 across and -10 to 309 down, so some points miss the window of 400 by 300.
    // Braces are evaluated from left to right, which fixes that x is drawn before y.
    Point AnyPoint() { return { Pick(420) - 10, Pick(320) - 10 }; }
    TypeCode AnyKind()
    {
        constexpr TypeCode kinds[] = { SystemType::CommandButton, SystemType::CheckBox,
            SystemType::SingleLineEdit, SystemType::StaticText, SystemType::Line, SystemType::Oval,
            SystemType::Rectangle, SystemType::GroupBox, SystemType::RadioButton, SystemType::DropDownListBox,
            SystemType::UserObject, SystemType::Tab };
        return kinds[Pick(std::size(kinds))];
    }

    // Pushes the first selected object to the left or upper edge, where sizing has to respect the
    // border, and then drags it at one of nine points. Lines and tab pages are left out.
    void SizeAtTheEdge(Point to)
    {
        auto* const object = painter.selectionList.First();
        if (!object || IsLine(*object) || object->IsTabPage())
            return;
        object->SetPropertyLong(Pick(2) ? Property::X : Property::Y, 0);
        // Read only after the property has been set, since the handles go with the object.
        Rect const place = PlaceOnSurface(painter, *object).place;
        // 0, 1 and 2 mean the near side, the middle and the far side: with a width of 75 they give
        // 0, 37 and 74. The middle in both directions is no edge, so there the object is taken at
        // its centre.
        int const across = Pick(3), down = Pick(3);
        bench.Drag(
            At(place.left + across * (place.Width() - 1) / 2, place.top + down * (place.Height() - 1) / 2),
            At(to.x, to.y));
    }

    void ChangeNonVisualObjects()
    {
        auto const& objects = painter.nonVisualObjects;
        // With an empty list there is nothing to choose from, so an object is added; otherwise
        // that happens half of the time.
        if (objects.empty() || Pick(2))
            return AddNonVisualObject(painter,
                systemClass(Pick(2) ? TypeCode { SystemType::DataStore } : TypeCode { SystemType::Timing }));
        {
            // The block ends this change before the selection is read below.
            SelectionChange selection(painter);
            for (auto const& object : objects)
                if (Pick(2))
                    selection.Add(*object);
        }
        auto const& selected = painter.selectionList.NonVisual();
        if (selected.empty())
            return;
        if (Pick(2))
            return Pick(2) ? DeleteControls(painter, selected) : DuplicateNonVisualObjects(painter);
        selected.front()->SetPropertyText(Property::DataObject, std::to_string(Pick(100)));
    }
    // Blocks() goes through the control list only, so the objects outside it are compared by this
    // text, with the one property that the random steps set.
    std::string NonVisualObjects() const
    {
        std::string all;
        for (auto const& object : painter.nonVisualObjects)
            all += object->GetName() + ' ' + object->GetPropertyText(Property::DataObject) + '\n';
        return all;
    }

    void DoSomething()
    {
        Point const at = AnyPoint(), to = AnyPoint();
        unsigned const keys = Pick(4) ? Bench::none : Bench::control;
        // Kept in a member so that a failing check can name the kind of step. Numbers that share a
        // branch make it likelier; 16 is what reaches the default.
        what = Pick(17);
        switch (what) {
        case 0:
        case 1:
            return Place(AnyKind(), at);
        case 2:
            return bench.Click(At(at.x, at.y), keys);
        case 3:
        case 4:
            return bench.Drag(At(at.x, at.y), At(to.x, to.y), keys);
        case 5:
            return DeleteControls(painter, { painter.selectionList.begin(), painter.selectionList.end() });
        case 6:
            // Each time the selection could double, so a larger one is left alone to keep the
            // surface from filling up.
            if (painter.selectionList.Count() < 4)
                DuplicateSelection(painter);
            return;
        case 7:
            return MoveSelectionTo(painter, Pick(2) ? Layer::front : Layer::back);
        case 8:
            // The mode is switched on and off within one step, so the other steps do not run into
            // it.
            ToggleTabOrderMode(painter, *painter.mainObject);
            bench.Click(At(at.x, at.y));
            bench.Type(std::to_string(Pick(50)));
            return ToggleTabOrderMode(painter, *painter.mainObject);
        case 9:
            // With something selected the copy has to succeed; with nothing selected it is not
            // tried.
            EXPECT_TRUE(painter.selectionList.IsEmpty() || CopySelection(painter));
            return;
        case 10:
            if (CanPasteControls(painter))
                PasteControls(painter, Pick(2) ? std::optional(At(at.x, at.y)) : std::nullopt);
            return;
        case 11:
            if (auto* const object = painter.selectionList.First();
                object && !IsLine(*object) && !object->IsTabPage())
                object->SetPropertyLong(Property::Width, Pick(400));
            return;
        case 12:
            if (auto* const object = painter.selectionList.First(); object && TakesPages(*object))
                InsertTabPage(painter, *object);
            return;
        case 13:
            if (auto* const object = painter.selectionList.First(); object && TakesPages(*object)) {
                std::vector<std::string> names;
                for (auto const& page : object->GetChildren())
                    names.insert(names.begin() + Pick(2) * static_cast<int>(names.size()), page->GetName());
                painter.OrderPages(*object, names);
            }
            return;
        case 14:
        case 15:
            return ChangeNonVisualObjects();
        default:
            return SizeAtTheEdge(to);
        }
    }

    // All values of all objects, in the order of the list.
    std::vector<AttributeBlock> Blocks() const
    {
        std::vector<AttributeBlock> blocks;
        for (auto const& object : painter.controlList)
            blocks.push_back(object.GetAttributes());
        return blocks;
    }

    // Which page is in front, what is selected and how far the surface is scrolled is no change.
    void ShowFirstPages()
    {
        Select("");
        for (auto& object : painter.controlList)
            if (object.GetTypeCode() == SystemType::Tab && !object.GetChildren().empty())
                object.ShowPage(*object.GetChildren().front());
        for (unsigned const message : { WM_HSCROLL, WM_VSCROLL })
            SendMessage(view->GetViewWindow(), message, SB_THUMBPOSITION);
        bench.Run();
    }

    // The same seed gives the same steps again, which makes a failure repeatable.
    std::mt19937 random { GetParam() };
    int what = 0;
};

}

TEST_P(RandomUse, IsUndoneAndRedone)
{
    auto const beginning = Blocks();
    painter.grid.on = Pick(2);
    for (int i = 0; i < 60; ++i) {
        DoSomething();
        ASSERT_TRUE(ShowsWhatItWouldPaintAnew()) << "after " << what << " " << i;
    }
    // Has to come before the values and the picture are taken, and again before the last
    // comparison.
    ShowFirstPages();
    auto const end = Blocks();
    auto const nonVisualObjects = NonVisualObjects();
    auto const picture = bench.Screen();
    // The second round works on objects that have already been through undo and redo.
    for (int times = 0; times < 2; ++times) {
        while (Undo().CanUndo())
            ASSERT_TRUE(Undo().Undo());
        ASSERT_EQ(Blocks(), beginning);
        // The run began without any, and Blocks() would not notice one that was left.
        ASSERT_TRUE(painter.nonVisualObjects.empty());
        while (Undo().CanRedo())
            ASSERT_TRUE(Undo().Redo());
        ASSERT_EQ(Blocks(), end);
        ASSERT_EQ(NonVisualObjects(), nonVisualObjects);
    }
    ShowFirstPages();
    EXPECT_EQ(bench.Screen(), picture);
}

// Each seed becomes a test of its own.
INSTANTIATE_TEST_SUITE_P(Days, RandomUse, testing::ValuesIn(Seeds({ 1, 2, 3, 4, 5, 6, 7, 8, 50769, 50933 })));
