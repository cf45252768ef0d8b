/*
 * Works at random on structures for 60 rounds: in the grid, in their list, by saving and through
 * the history. Most kinds of round only make changes and check nothing themselves. The last kind
 * goes back up to 19 steps, notes the state before each undo, and then expects the redos to pass
 * through the same states in reverse. It often stops before the end of the history, so that later
 * rounds change things from the middle. With nothing left to undo, the state has to be empty.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ViewCodes.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/MessageLoop.h"
#include "tests/Seeds.h"
#include "tests/script/StructureBench.h"

#include <random>

namespace {

class RandomStructures
    : public StructureBench
    , public testing::WithParamInterface<unsigned> { };

// Types, drags, pastes and deletes rows, many of them wrong, in several structures, and copies, pastes and
// deletes these in their list. All of it can be undone and redone, from any point to the first one.
TEST_P(RandomStructures, AnyUseCanBeUndone)
{
    std::mt19937 random(GetParam());
    auto const pick = [&](auto const& choices) { return choices[random() % std::size(choices)]; };
    static constexpr char const *names[] = { "a", "b", "c", "s_1", "s_2", "x[2]", "y[", "cb_1" },
                                *structures[] = { "s_1", "s_2", "s_3" },
                                *types[] = { "string", "long", "int", "s_1", "s_2", "strng", "decimal{2}" };
    // A mistake in the shown structure adds the shown text to the stored one, so that wrong input
    // is compared as well.
    auto const state = [&] {
        auto const& shown = *Writer().Shown();
        return Stored() + (shown.mistake ? " | " + Shown() : "");
    };
    // Rows count from 1. The grid needs at least one row, as the remainder is taken by their
    // number.
    auto const anyRow
        = [&] { return static_cast<int>(random() % static_cast<unsigned>(gsRowCount(Grid()))) + 1; };
    auto const type = [&](int column, char const* text) {
        int const row = anyRow();
        SetFocus(Grid());
        gsSetCurrentCell(Grid(), { row, column });
        Type(std::string(text) + "{return}");
    };
    // The list is the first child of the view's window. When it is empty nothing gets selected,
    // but the command is given all the same.
    auto const inList = [&](int command) {
        auto& panes = *painter->services.GetService<LayoutManager>();
        ListView const list(GetWindow(panes.ShowView(ViewCode::structureList)->GetViewWindow(), GW_CHILD));
        SetFocus(list);
        bench.Run();
        if (auto const count = static_cast<unsigned>(list.Count()))
            list.SetState(static_cast<int>(random() % count), LVIS_SELECTED, LVIS_SELECTED);
        Choose(command);
    };
    auto const choose = [&](std::initializer_list<int> commands) {
        Writer();
        SetFocus(Grid());
        // Each row is selected or deselected by the toss of a coin, so the command can meet no
        // row, some or all of them.
        for (int row = 1; row <= gsRowCount(Grid()); ++row)
            gsSelectRow(Grid(), row, random() % 2);
        Choose(std::data(commands)[random() % commands.size()]);
    };

    // No is clicked whatever was asked. The result tells whether it was the question about
    // replacing a structure.
    bench.answerOthers = [&](ModalWait const& question) { // a save asks again about a name in use
        bench.Click(GetDlgItem(question.window, IDNO));
        return question.id == static_cast<int>(TextId::ReplaceStructure);
    };
    // The history has to begin where there are no structures, because the check below expects an
    // empty state when all is undone.
    painter->undo.Clear();
    for (int i = 0; i < 60; ++i) {
        SCOPED_TRACE(i);
        switch (random() % 12) {
        case 0:
            Begin();
            // A name is typed only while the shown text is the bare ":". In any other state the
            // round ends here.
            if (auto const* const name = pick(structures); Shown() == ":") {
                // The answer must be ready before the name is typed, since typing a name in use
                // brings up the question. It is given only for such a name.
                if (Find(name))
                    bench.AnswerMessage(TextId::ReplaceStructure, random() % 2 ? IDYES : IDNO);
                Type(name + std::string("{return}"));
            }
            break;
        case 1:
            if (auto const* const name = pick(structures); Find(name))
                OpenStructure(name);
            break;
        case 2:
        case 3:
            type(1, pick(types));
            break;
        case 4:
        case 5:
        case 6:
            type(2, pick(names));
            break;
        case 7:
            choose({ CommandId::EditCopy, CommandId::EditCut, CommandId::EditDelete, CommandId::InsertRow });
            break;
        case 8:
            choose({ CommandId::EditPaste, CommandId::DeleteRow });
            // The second mark can be one row further than the last, so rows are also dragged to
            // the end.
            bench.Drag(MarkOf(anyRow()), MarkOf(anyRow() + static_cast<int>(random() % 2)));
            break;
        case 9:
            inList(std::array { CommandId::EditCopy, CommandId::EditCut, CommandId::EditPaste,
                CommandId::ScriptDelete, CommandId::OpenSelected }[random() % 5]);
            break;
        case 10:
            button.SetPropertyLong(Property::X, i + 10);
            // The save has to succeed exactly when the shown structure has no mistake.
            EXPECT_EQ(
                KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview), !Writer().Shown()->mistake);
            break;
        default:
            std::vector<std::string> later;
            for (auto steps = random() % 20; steps > 0 && painter->undo.CanUndo(); --steps) {
                painter->hub.Notify(NotifyCode::BeforeUndo); // what is in the grid
                // Noted before the undo, so the last element is what the first redo must bring
                // back. Going from C over B to A notes C, B; the redos then meet B and C.
                later.push_back(state());
                Choose(CommandId::EditUndo);
            }
            EXPECT_TRUE(painter->undo.CanUndo() || state().empty());
            // Each pass has a chance of one in thirty to stop early, which leaves steps to redo
            // for the next round.
            for (; !later.empty() && random() % 30; later.pop_back()) {
                ASSERT_TRUE(painter->undo.CanRedo());
                Choose(CommandId::EditRedo);
                ASSERT_EQ(state(), later.back());
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomStructures, testing::ValuesIn(Seeds({ 7 })));

}
