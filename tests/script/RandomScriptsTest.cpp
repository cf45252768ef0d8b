#include "platform/runtime/PropertyWords.h"
#include "tests/script/ScriptBench.h"

#include <map>
#include <random>

namespace {

using Texts = std::map<std::pair<ControlObject*, std::string>, std::string>;

// Types, deletes, pastes, changes scripts, moves controls, saves, undoes and redoes. Plain strings, changed
// in the same way, tell what every script has to be.
TEST_F(ScriptBench, RandomUseKeepsEveryText)
{
    std::mt19937 random(11);
    auto const pick = [&](std::size_t count) { return random() % count; };
    ControlObject* const objects[] = { &button, record.mainObject };
    static constexpr std::string_view events[] = { "clicked", "getfocus" },
                                      ofWindow[] = { "clicked", "open" };
    static constexpr std::string_view pieces[] = { "a", "b", "c\r\nab", "", "", "bca" };

    Texts texts;
    struct Step {
        Texts texts; // as they are on its other side
        bool isMove = false; // moves of one control are one step
    };
    std::vector<Step> before, after;
    std::pair<ControlObject*, std::string> shown;
    auto const open = [&](ControlObject& object, std::string_view event) {
        Open(object, event);
        shown = { &object, std::string(event) };
    };
    auto const replay = [&](int command, std::vector<Step>& from, std::vector<Step>& to) {
        Choose(command);
        to.push_back(std::move(from.back()));
        from.pop_back();
        std::swap(to.back().texts, texts);
    };
    painter->undo.Clear();
    open(button, "clicked");

    for (int i = 0; i < 250; ++i) {
        switch (pick(9)) {
        case 0: {
            auto const which = pick(2), event = pick(2);
            open(*objects[which], which ? ofWindow[event] : events[event]);
            break;
        }
        case 1:
            button.SetPropertyLong(Property::X, i + 10);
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
            Open(*shown.first, shown.second); // an undo may have gone to another
            auto const size = Text().GetText().size();
            auto const from = pick(size + 1);
            Text().SetSelection({ from, std::min(size, from + pick(4)) });
            auto const [begin, end] = Text().GetSelection();
            auto const piece = pieces[pick(std::size(pieces))];
            Texts next = texts;
            next[shown].replace(begin, end - begin, piece);
            painter->hub.Notify(NotifyCode::EndTyping);
            Text().Replace({ begin, end }, piece);
            if (next[shown] != texts[shown]) {
                before.push_back({ std::exchange(texts, next) });
                after.clear();
            }
        }
        }
    }
    for (auto const& [place, text] : texts) {
        open(*place.first, place.second);
        EXPECT_EQ(Text().GetText(), text) << place.second;
    }
}

}
