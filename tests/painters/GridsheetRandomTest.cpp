/*
 * Plays thirty random actions on a new gridsheet for each seed and checks what must hold whatever
 * they were. DoSomething draws an action and its details from one generator, and after each action
 * the screen is compared with a full redraw. Then Blocks, a copy of the attributes of all objects,
 * is compared after undoing, redoing, saving and opening again.
 */
#include "painted/BandPlaces.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Painting.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/clipboard/ClipStore.h"
#include "surface/clipboard/CopyControls.h"
#include "surface/clipboard/DuplicateControls.h"
#include "surface/gridsheets/DataSource.h"
#include "surface/gridsheets/FieldLayout.h"
#include "tests/Seeds.h"
#include "tests/painters/PaintedGridsheet.h"

#include <random>

namespace {

// Whatever somebody does in a Gridsheet: undo leads back to the beginning, redo to the end, and what is saved
// opens again as it was.
class GridsheetRandomTest
    : public PaintedGridsheet
    , public testing::WithParamInterface<unsigned> {
protected:
    // Gives 0 to count - 1, so count must be at least 1. All draws come from the same generator:
    // one more or one less changes everything that follows for a seed.
    int Pick(int count) { return std::uniform_int_distribution(0, count - 1)(random); }
    Point AnyPoint() { return OnScreen({ Pick(500), Pick(420) }); }

    void DoSomething()
    {
        constexpr int tools[] = { CommandId::ToolStaticText, CommandId::ToolComputedField,
            CommandId::ToolPicture, CommandId::ToolLine, CommandId::ToolOval, CommandId::ToolRoundRectangle };
        constexpr PropertyWord numbers[] = { Property::X, Property::Width, Property::Height, Property::Border,
            Property::BackColor, Property::TabOrder };
        auto& selection = record.selectionList;
        // The numbers go from 0 to 10, and 10 falls to default. Clicks and drags have two numbers
        // each and so come twice as often as the others.
        what = Pick(11);
        switch (what) {
        case 0:
            record.SetTool(tools[Pick(std::size(tools))]);
            return bench.Click(AnyPoint());
        case 1:
        case 2:
            // Two clicks of three are plain, the third adds to the selection or takes from it.
            return bench.Click(AnyPoint(), Pick(3) ? Bench::none : Bench::control);
        case 3:
        case 4:
            return bench.Drag(AnyPoint(), AnyPoint());
        case 5: { // a band gets another height
            auto const& bands = record.mainObject->GetChildren();
            Point const bar = BarOfBand(**std::next(bands.begin(), Pick(4))).TopLeft() + Point { 30, 5 };
            // The bar moves by -60 to 59.
            return bench.Drag(OnScreen(bar), OnScreen(bar + Point { 0, Pick(120) - 60 }));
        }
        case 6:
            // The selection is copied first, as deleting changes the list it is read from.
            return DeleteControls(record, { selection.begin(), selection.end() });
        case 7:
            // The limit keeps the sheet from growing without end, since duplicates can be
            // duplicated again.
            if (selection.Count() < 4)
                DuplicateSelection(record);
            return;
        case 8:
            return MoveSelectionTo(record, Pick(2) ? Layer::front : Layer::back);
        case 9:
            if (auto* const first = selection.First())
                first->SetPropertyLong(numbers[Pick(std::size(numbers))], Pick(6) * 70);
            return;
        default:
            ChangeSelect(record, *record.mainObject,
                Pick(2) ? "SELECT name, id, price, made FROM part"
                        : "SELECT id, name, price, made FROM part");
        }
    }

    std::vector<AttributeBlock> Blocks() const
    {
        std::vector<AttributeBlock> blocks;
        // The order of the list is compared too, so a change in stacking does not go unnoticed.
        // The Gridsheet itself comes last.
        for (auto const& object : record.controlList)
            blocks.push_back(object.GetAttributes());
        blocks.back().name.clear(); // that of the Gridsheet comes with the first save
        return blocks;
    }

    std::mt19937 random { GetParam() };
    // The last action, kept for the message when a check fails.
    int what = 0;
};

}

TEST_P(GridsheetRandomTest, IsUndoneRedoneAndSaved)
{
    UseDatabase(
        "CREATE TABLE part (id integer PRIMARY KEY, name varchar(20), price decimal(8, 2), made date);");
    Open({}, PainterOpenRequest::create);
    // Taken before the layout, which is therefore a step to be undone as well.
    auto const beginning = Blocks();
    ASSERT_TRUE(LayOutFields(record, *record.mainObject, "SELECT id, name, price, made FROM part",
        GetParam() % 2 ? FieldLayout::free : FieldLayout::grid));
    record.grid.on = Pick(2);
    for (int i = 0; i < 30; ++i) {
        DoSomething();
        bench.Run();
        auto const shown = bench.Screen();
        // What was painted bit by bit has to look like a surface painted as a whole.
        RedrawWindow(record.surfaceWindow, nullptr, RDW_INVALIDATE | RDW_ERASE);
        bench.Run();
        ASSERT_EQ(bench.Screen(), shown) << "after " << what << " " << i;
    }
    auto const end = Blocks();
    // The second round shows that steps which were redone can be undone once more.
    for (int times = 0; times < 2; ++times) {
        while (painter->undo.CanUndo())
            ASSERT_TRUE(painter->undo.Undo());
        ASSERT_EQ(Blocks(), beginning);
        while (painter->undo.CanRedo())
            ASSERT_TRUE(painter->undo.Redo());
        ASSERT_EQ(Blocks(), end);
    }
    auto const saved = SavedAs("d_random");
    Open("d_random");
    EXPECT_EQ(Blocks(), end);
    EXPECT_EQ(SavedAs("d_random"), saved);
}

// Odd seeds such as 1, 3 and 51009 get the free layout, even ones the grid.
INSTANTIATE_TEST_SUITE_P(Days, GridsheetRandomTest, testing::ValuesIn(Seeds({ 1, 2, 3, 4, 51009 })));
