/*
 * Compares the text in the editor with the source that the runtime stores for it. The stored
 * source has a first and a last line around the body, and the editor shows the body alone. Most
 * tests set or type a script, open another one so that the first is stored, and then read it back.
 * Others follow a script while its event is renamed or deleted, and check titles and the names of
 * new objects.
 */
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "script/texts/ScriptTitles.h"
#include "symbols/ScriptChanges.h"
#include "symbols/ScriptDefinition.h"
#include "tests/script/ScriptBench.h"

namespace {

using ScriptSourceTest = ScriptBench;

TEST_F(ScriptSourceTest, UserEventsCarryTheirDeclaration)
{
    auto const id = vmCreateEvent(bench.runtime, button.GetClassRef(),
        { .name = "ue_go", .returnType = "long", .arguments = { { .name = "al_row", .type = "long" } } });
    ASSERT_NE(id, noScript);
    Open(button, "ue_go");
    // An empty range at the start replaces nothing, so the text is inserted.
    Text().Replace({}, "return al_row");
    Open(button, "clicked");
    EXPECT_EQ(Stored(button, "ue_go"), "event type long ue_go(long al_row);return al_row\r\nend event\r\n");
    Open(button, "ue_go");
    EXPECT_EQ(Text().GetText(), "return al_row");
}

// The editor shows what lies between them.
TEST_F(ScriptSourceTest, TheFirstAndTheLastLineStay)
{
    auto const clicked = FindEvent(bench.runtime, button.GetClassRef(), "clicked");
    std::pair<std::string, std::string> const frames[]
        = { { "Event /* by mouse */ Clicked;", "\r\nEnd Event // clicked\r\n" },
              { "on clicked;", "\r\nend on\r\n" } };
    for (auto const& [first, last] : frames) {
        vmSetScriptSource(bench.runtime, button.GetClassRef(), clicked, first + "Beep(1)" + last);
        // The empty body comes between two others: it stores nothing at all, and yet the next body
        // must get the same first and last line again.
        for (std::string const body : { "Beep(2)", "", "Beep(3)" }) {
            Open(button, "clicked");
            Text().Replace({ 0, Text().GetText().size() }, body);
            Open(button, "getfocus");
            EXPECT_EQ(Stored(button, "clicked"), body.empty() ? "" : first + body + last);
        }
    }
}

// What is typed stays with its event, whatever becomes of the event.
TEST_F(ScriptSourceTest, TheOpenScriptFollowsItsDeclaration)
{
    auto const object = button.GetClassRef();
    // With noScript it declares a new event; with the id of an event it changes that one. The id
    // it returns is the one to use from then on.
    auto const declare = [&](ScriptId former, std::string_view name) {
        return DeclareScript(
            painter->services, object, former, ScriptForm::event, { .name = std::string(name) });
    };
    auto const first = declare(noScript, "ue_first");
    Open(button, "ue_first");
    // This is no right script, so it has to follow the event without having been stored.
    bench.Type("if then");
    auto const second = declare(first, "ue_second");
    EXPECT_EQ(View().GetTitle(), "Script - ue_second for cb_1 returns (None)");
    EXPECT_EQ(Text().GetText(), "if then");
    ASSERT_TRUE(DeleteScript(painter->services, object, second));
    EXPECT_EQ(View().GetTitle(), "Script - clicked for cb_1 returns long");
    // Three undos take back the deletion, the new name and the typing, in this order.
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "if then");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(View().GetTitle(), "Script - ue_first for cb_1 returns (None)");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "");
}

TEST_F(ScriptSourceTest, OnlyTheOwnAncestorsCallIsNoPartOfTheBody)
{
    auto const parent = record.mainObject->GetClassRef();
    auto const entry = vmCreateClassEntry(bench.runtime, library.path, "w_child", SystemType::Window);
    auto const child = vmCreateDerivedClass(bench.runtime, entry, "w_child", parent);
    ASSERT_TRUE(child);
    // The title must name the child, though the event comes from its parent. "Script - open for "
    // has 18 characters, so the class name is expected at position 18.
    EXPECT_EQ(
        GetScriptTitle(bench.runtime, { child, vmGetScriptIds(bench.runtime, child)[2] }).find("w_child"),
        std::string("Script - open for ").size());

    auto const open = [&](std::string_view stored) {
        ScriptId id = noScript;
        for (auto const& each : vmGetEventList(bench.runtime, child))
            if (each.name == "open")
                id = each.id;
        // Another script is opened before the source is set, so the editor has to read the new
        // source when it shows this one.
        Open(button);
        vmSetScriptSource(bench.runtime, child, id, stored);
        View().Script().ShowScript({ child, id });
        auto const text = Text().GetText();
        // The added space is a change, so leaving the script writes it back. The stored result
        // then shows what became of the hidden part.
        Text().Replace({ text.size(), text.size() }, " ");
        Open(button);
        return std::pair(text, vmGetScriptText(bench.runtime, child, id).value_or(""));
    };
    using Result = std::pair<std::string, std::string>;
    // The call of the same event in super is hidden from the editor and kept in the source. A call
    // to another class is shown as body, and where there was no call none is added.
    EXPECT_EQ(open("event open;call super::open;Beep(1)\r\nend event\r\n"),
        Result("Beep(1)", "event open;call super::open;Beep(1) \r\nend event\r\n"));
    EXPECT_EQ(
        open("event open;call w_other::open;Beep(1)\r\nend event\r\n").first, "call w_other::open;Beep(1)");
    EXPECT_EQ(open("event open;Beep(2)\r\nend event\r\n"),
        Result("Beep(2)", "event open;Beep(2) \r\nend event\r\n"));
}

TEST_F(ScriptSourceTest, NamesOfNewObjectsAreNotShown)
{
    struct Case {
        std::string_view name;
        bool isDefault;
    };
    // For a window, a default name is "w" with nothing but digits behind it: "w1x" goes on with a
    // letter, "w" has no digit, and "u1" begins with another letter.
    constexpr Case cases[] = { { "w12", true }, { "w1x", false }, { "w", false }, { "u1", false } };
    for (auto const& each : cases)
        EXPECT_EQ(
            IsDefaultObjectName(bench.runtime, record.mainObject->GetClassRef(), each.name), each.isDefault)
            << each.name;
}

}
