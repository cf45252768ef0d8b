/*
 * Makes random changes to a menu and checks that its different forms stay alike. After each step
 * the labels in the tree are compared with those of the objects, and after each tenth the menu is
 * saved and the compiled class compared too. At the end the history is run back and forth, and the
 * saved text is opened and saved again. The seed fixes the whole course, so a failure can be
 * repeated from the seed and step it prints.
 */
#include "painted/SelectionChange.h"
#include "platform/windows/TreeView.h"
#include "tests/painters/PaintedMenu.h"

#include <random>

namespace {

class RandomMenus : public PaintedMenu {
protected:
    // As the classes have it that were compiled last.
    std::string Compiled()
    {
        // The class changes with a save, so this can be compared with Items() right after one and
        // not in between.
        return ItemsOf(*vmCreateDefaultInstance(*runtime, painter->record.mainObject->GetClassRef()));
    }
    // Writes the notation of ItemsIn, such as "m_file(m_open m_exit) m_help", with class names
    // read from the Item arrays of the instance. An item without children gets no parentheses.
    std::string ItemsOf(Instance const& menu)
    {
        std::string text;
        for (auto const& item :
            vmGetArrayField(menu, FindProperty(SystemType::Menu, Property::Item)->field)) {
            auto const inner = ItemsOf(*item);
            text += (text.empty() ? "" : " ") + vmGetClassName(*runtime, vmGetInstanceClass(*item))
                + (inner.empty() ? "" : "(" + inner + ")");
        }
        return text;
    }

    // The labels that the tree shows, and those that it should show.
    std::string Shown(TreeItem parent) const
    {
        std::string text;
        // Each label is followed by parentheses, even empty ones, as in "File(Open()Exit())".
        // Labels does the same, so equal strings mean equal nesting.
        for (auto item = tree.FirstBelow(parent); item; item = tree.Next(item))
            text += tree.TextOf(item) + "(" + Shown(item) + ")";
        return text;
    }
    static std::string Labels(ControlObject const& menu)
    {
        std::string text;
        for (auto const& item : menu.GetChildren())
            text += dynamic_cast<MenuItemObject const&>(*item).GetLabel() + "(" + Labels(*item) + ")";
        return text;
    }

    // Selects one or two objects and makes one change to them or to the menu. The numbers are
    // drawn in a fixed order, so another draw put in between changes all that follows for a seed.
    void Change(std::mt19937& random)
    {
        auto& record = painter->record;
        // The count must not be 0, as it is the divisor.
        auto const pick = [&](std::size_t count) { return random() % count; };
        std::vector<ControlObject*> all;
        for (auto& object : record.controlList)
            all.push_back(&object);
        auto& object = *all[pick(all.size())];
        // Null for the menu itself, and the cases that need an item then do nothing.
        auto* const item = object.IsMainObject() ? nullptr : dynamic_cast<MenuItemObject*>(&object);
        SelectMenuItem(record, object, Pick::only);
        if (pick(3) == 0 && object.GetNext())
            SelectMenuItem(record, *object.GetNext(), Pick::range);
        // A copy, since moving the items may change the selection while they are gone through.
        std::vector<ControlObject*> const selected(record.selectionList.begin(), record.selectionList.end());
        auto& target = *all[pick(all.size())];
        // Names the first child of the target in about half of the cases where it has children,
        // and otherwise none.
        MenuPlace const place { target,
            pick(2) || target.GetChildren().empty() ? nullptr : target.GetChildren().front().get() };
        constexpr int commands[] = { CommandId::MenuItemInsert, CommandId::MenuItemInsertSub,
            CommandId::MenuItemInsertAtEnd, CommandId::MenuItemContinue, CommandId::EditDelete,
            CommandId::EditCut, CommandId::EditCopy, CommandId::EditPaste, CommandId::EditDuplicate,
            CommandId::EditUndo, CommandId::EditUndo, CommandId::EditRedo };
        // Four of the six values change the objects directly; 4 and 5 run a command, where Undo
        // has two of the twelve entries.
        switch (pick(6)) {
        case 0:
            if (CanDropMenuItems(selected, place, false))
                MoveMenuItems(record, selected, place);
            break;
        case 1:
            if (item)
                item->SetPropertyLong(Property::ShiftToRight, pick(2));
            break;
        case 2:
            if (item)
                item->SetLabel("Item " + std::to_string(++labels));
            break;
        case 3:
            if (item)
                item->SetItemType(pick(2) ? SystemType::Menu : SystemType::MenuCascade);
            break;
        default:
            Run(commands[pick(std::size(commands))]);
        }
        if (pick(2))
            bench.Run();
    }

    // Set again for each seed, because Open brings another painter with another tree.
    TreeView tree;
    int labels = 0;
};

// Whatever is done, list, views, saved text and the way back agree.
TEST_F(RandomMenus, StayWhole)
{
    for (unsigned seed = 1; seed < 4; ++seed) {
        std::mt19937 random(seed);
        // Seed 2 inherits from m_base, which seed 1 saves at its end, so the seeds must run in
        // this order.
        bool const isDescendant = seed % 2 == 0;
        auto& record = isDescendant ? Open(Action::inherit, "m_base") : Open(Action::create);
        tree = TreeView(FindWindowOfClass(record.painterWindow, treeViewClass));
        for (int step = 0; step < 120; ++step) {
            Change(random);
            bench.Run();
            // The first item of the tree is the menu itself; both strings begin with the items
            // below it.
            auto const root = tree.FirstBelow(TVI_ROOT);
            ASSERT_EQ(Shown(root), Labels(*record.mainObject)) << seed << " " << step;
            // Steps 0, 10 and so on up to 110 go on to save, which makes twelve saves for a seed.
            if (step % 10)
                continue;
            ASSERT_TRUE(Save("m_a")) << seed << " " << step;
            ASSERT_EQ(Compiled(), Items()) << seed << " " << step;
        }
        // The random steps may have ended in the middle of the history, so it is run to its newest
        // state before that is noted.
        while (painter->undo.CanRedo())
            Run(CommandId::EditRedo);
        auto const last = Items();
        while (painter->undo.CanUndo())
            Run(CommandId::EditUndo);
        while (painter->undo.CanRedo())
            Run(CommandId::EditRedo);
        EXPECT_EQ(Items(), last) << seed;
        if (seed == 1) {
            ASSERT_TRUE(Save("m_base")); // for the descendants
        }
        EXPECT_TRUE(Save("m_a"));
        // Opening and saving without a change must give the same text again.
        auto const text = library.Read("m_a.srm");
        Open(Action::edit, "m_a");
        EXPECT_EQ(Items(), last) << seed;
        EXPECT_TRUE(Save("m_a"));
        EXPECT_EQ(library.Read("m_a.srm"), text) << seed;
    }
}

}
