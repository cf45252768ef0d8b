/*
 * Plays 250 random operations on the scripts of one painter and keeps a model of plain strings
 * beside them. An edit is made both in the editor and in the model, and two stacks of steps stand
 * for the undo and redo history. Undo and redo swap the texts of a step with the current ones, so
 * that the model goes the same way as the painter. Before each undo or redo the painter must agree
 * with the model on whether there is one, and at the end the texts in the model are compared with
 * what the editor shows. The sequence depends on the seed alone.
 */
#include "painted/PaintedKind.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/Source.h"
#include "tests/Seeds.h"
#include "tests/script/ScriptBench.h"

#include <map>
#include <random>

namespace {

class RandomScripts
    : public ScriptBench
    , public testing::WithParamInterface<unsigned> { };

using Texts = std::map<std::size_t, std::string>; // by the number of the place

// Types, deletes, pastes, changes scripts, moves controls, saves, undoes and redoes. Plain strings, changed
// in the same way, tell what every script has to be.
TEST_P(RandomScripts, KeepEveryText)
{
    std::mt19937 random(GetParam());
    auto const pick = [&](std::size_t count) { return random() % count; };
    auto const main = record.mainObject->GetClassRef();
    // The name has to be among the object's events, because the entry found is used without a
    // check.
    auto const event = [&](ControlObject& object, std::string_view name) {
        auto const events = vmGetEventList(bench.runtime, object.GetClassRef());
        auto const found = std::ranges::find(events, name, &EventEntry::name);
        return ScriptPlace { object.GetClassRef(), found->id };
    };
    auto const function
        = vmSetFunction(bench.runtime, main, noScript, "public subroutine of_go ();\r\nend subroutine\r\n");
    ScriptPlace const places[] = {
        event(button, "clicked"),
        event(button, "getfocus"),
        event(*record.mainObject, "clicked"),
        event(*record.mainObject, "open"),
        { main, function, CodeKind::function },
        { main, noScript, CodeKind::sharedVariables },
        { main, noScript, CodeKind::localExternals },
    };
    // An empty piece deletes the selection. It stands here twice, so two of six draws delete.
    static constexpr std::string_view pieces[] = { "a", "b", "c\r\nab", "", "", "bca" };
    static constexpr std::string_view emptyLines[] = { ";", ";;;", "" }; // right in every declaration

    Texts texts;
    struct Step {
        Texts texts; // as they are on its other side
        bool isMove = false; // moves of one control are one step
    };
    // The last element of each is the next step to undo or to redo.
    std::vector<Step> before, after;
    std::size_t shown = 0;
    auto const open = [&](std::size_t number) {
        auto const& [object, script, kind] = places[number];
        ScriptLocation location {
            .object = object, .script = script, .kind = kind, .viewCode = ViewCode::script
        };
        View().Activate(); // declarations open in the script view that was used last
        painter->hub.Notify(NotifyCode::OpenScript, &location);
        bench.Run();
        shown = number;
    };
    // The step changes stacks and swaps its texts with the current ones. With "a" as the current
    // text and "" in the step, an undo leaves "" as current and the step, now in `after`, holds
    // "a" for the redo.
    auto const replay = [&](int command, std::vector<Step>& from, std::vector<Step>& to) {
        Choose(command);
        to.push_back(std::move(from.back()));
        from.pop_back();
        std::swap(to.back().texts, texts);
    };
    // Placing the button and adding the function came before the model began. Their steps have to
    // go, or CanUndo would be true while `before` is empty.
    painter->undo.Clear();
    open(0);

    for (int i = 0; i < 250; ++i) {
        switch (pick(9)) {
        case 0:
            open(pick(std::size(places)));
            break;
        case 1:
            button.SetPropertyLong(Property::X, i + 10);
            // A move changes no text, so its step keeps the current ones. Directly after another
            // move it joins that step, but it still ends the redo history.
            if (before.empty() || !before.back().isMove)
                before.push_back({ texts, true });
            after.clear();
            break;
        case 2:
            EXPECT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
            break;
        case 3:
        case 4:
            ASSERT_EQ(painter->undo.CanUndo(), !before.empty()) << i;
            if (!before.empty())
                replay(CommandId::EditUndo, before, after);
            break;
        case 5:
            ASSERT_EQ(painter->undo.CanRedo(), !after.empty()) << i;
            if (!after.empty())
                replay(CommandId::EditRedo, after, before);
            break;
        default: {
            open(shown); // an undo may have gone to another
            auto const size = Text().GetText().size();
            // One more than the size, so that the position behind the last character can be drawn
            // too.
            auto const from = pick(size + 1);
            Text().SetSelection({ from, std::min(size, from + pick(4)) });
            // Read back from the editor, so that the model replaces exactly the range that the
            // editor has selected.
            auto const [begin, end] = Text().GetSelection();
            auto const piece = IsDeclaration(places[shown].kind) ? emptyLines[pick(std::size(emptyLines))]
                                                                 : pieces[pick(std::size(pieces))];
            Texts next = texts;
            next[shown].replace(begin, end - begin, piece);
            // The model counts each replacement that changes something as a step of its own, so it
            // must not join typing that went before.
            painter->hub.Notify(NotifyCode::EndTyping);
            Text().Replace({ begin, end }, piece);
            // Replacing "a" by "a", or nothing by nothing, is no step and leaves the redo history
            // as it is.
            if (next[shown] != texts[shown]) {
                before.push_back({ std::exchange(texts, next) });
                after.clear();
            }
        }
        }
    }
    for (auto const& [number, text] : texts) {
        open(number);
        EXPECT_EQ(Text().GetText(), text) << number;
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomScripts, testing::ValuesIn(Seeds({ 11 })));

}
