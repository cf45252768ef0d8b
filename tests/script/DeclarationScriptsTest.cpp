/*
 * Checks that declarations typed in a script view are stored in the class they belong to: instance
 * and shared variables and local externals in the window, global ones in the application. A text
 * is stored when its view turns to another script or when the object is saved, and it gets its
 * header and end line only then. One that is wrong is not stored and stays in the editor.
 * Functions take the same way, including those that override an ancestor's. Two views are open
 * throughout, and a text that is open in one of them is not opened in the other.
 */
#include "painted/PaintedKind.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/Source.h"
#include "surface/saving/Saving.h"
#include "tests/script/ScriptBench.h"

namespace {

class DeclarationScriptsTest : public ScriptBench {
protected:
    DeclarationScriptsTest()
    {
        auto const entry = vmCreateClassEntry(bench.runtime, library.path, "app", SystemType::Application);
        auto const application = vmCreateDerivedClass(
            bench.runtime, entry, "app", vmFindSystemClass(bench.runtime, "application"));
        // Only an EXPECT can stand in a constructor, as the ASSERT macros return a value-like
        // statement that it does not allow; a failure is noted and the test goes on.
        EXPECT_TRUE(vmSaveObject(bench.runtime, entry, {}, {}));
        bench.environment.applicationObject = application;
        Open(button);
    }
    ClassRef Main() const { return record.mainObject->GetClassRef(); }

    // A command leads to the second view if that one has the text open, so the active view is
    // asked for its editor. Always taking the first would give the editor of some other text.
    Editor& GoTo(int command)
    {
        Choose(command);
        return (second.GetViewState().active ? second : View()).GetEditor();
    }

    // Begins with the instance variables.
    ScriptView& second = dynamic_cast<ScriptView&>(
        *painter->services.GetService<LayoutManager>()->ShowView(ViewCode::declarations));
};

TEST_F(DeclarationScriptsTest, EachIsWrittenWhereItBelongs)
{
    auto& runtime = bench.runtime;
    auto const application = bench.environment.applicationObject;
    struct Case {
        int command;
        std::string text;
        // Reads the text anew at each call, since one case is checked after it was written, after
        // its class was dropped and after it was emptied.
        std::function<std::string()> stored;
        // A line break is put before the end line even if the text has one at its end, so "long
        // il_a // end\r\n" is followed by an empty line. This gives back exactly what was typed
        // when the wrapping is taken off.
        std::string wrapped;
    };
    Case const cases[] = {
        { CommandId::GoToInstanceVariables, "long il_a // end\r\n",
            [&] { return vmGetVariablesText(runtime, Main(), VariableScope::instance); },
            "type variables\r\nlong il_a // end\r\n\r\nend variables\r\n" },
        { CommandId::GoToSharedVariables, "long sl_a",
            [&] { return vmGetVariablesText(runtime, Main(), VariableScope::shared); },
            "shared variables\r\nlong sl_a\r\nend variables\r\n" },
        { CommandId::GoToGlobalVariables, "long gl_a",
            [&] { return vmGetVariablesText(runtime, application, VariableScope::global); },
            "global variables\r\nlong gl_a\r\nend variables\r\n" },
        { CommandId::GoToLocalExternals, "subroutine a () library \"a\"",
            [&] { return vmGetPrototypesText(runtime, Main()); },
            "type prototypes\r\nsubroutine a () library \"a\"\r\nend prototypes\r\n" },
        { CommandId::GoToGlobalExternals, "subroutine b () library \"b\"",
            [&] { return vmGetPrototypesText(runtime, application); },
            "type prototypes\r\nsubroutine b () library \"b\"\r\nend prototypes\r\n" },
    };
    // All five are written before the first is read. Each has thus been left for another one, and
    // a text that was stored in the wrong place would turn up there.
    for (auto const& each : cases) {
        auto& text = GoTo(each.command);
        EXPECT_EQ(text.GetText(), "") << each.text;
        text.Replace({}, each.text);
    }
    for (auto const& each : cases) {
        EXPECT_EQ(GoTo(each.command).GetText(), each.text);
        EXPECT_EQ(each.stored(), each.wrapped);
    }
    // Those of the application are there for other programs, too.
    vmDropEntryClass(runtime, application.entry);
    EXPECT_EQ(cases[2].stored(), cases[2].wrapped);

    for (auto const& each : cases) {
        auto& text = GoTo(each.command);
        // An emptied text has to go altogether: what is stored is "" and not a header with an end
        // line below it. Opening the button's script is what leaves the text and so stores it.
        text.Replace({ 0, text.GetText().size() }, "");
        Open(button);
        EXPECT_EQ(each.stored(), "");
    }
}

TEST_F(DeclarationScriptsTest, GlobalOnesChangeNoOtherObject)
{
    // The mark is cleared first, so that an earlier change cannot be taken for the effect of a
    // declaration. Global variables change the application and leave the window as it was, whereas
    // shared ones are the window's own.
    record.SetModified(false);
    GoTo(CommandId::GoToGlobalVariables).Replace({}, "long gl_a");
    Open(button);
    EXPECT_FALSE(record.HasUnsaved());
    GoTo(CommandId::GoToSharedVariables).Replace({}, "long sl_a");
    EXPECT_TRUE(record.HasUnsaved());
}

// The current one has others.
TEST_F(DeclarationScriptsTest, AnApplicationHasItsOwnGlobalOnes)
{
    // The current application remains "app". The text has to go by the class that is shown, so it
    // must turn up in "other" and not in the current one.
    auto const entry = vmCreateClassEntry(bench.runtime, library.path, "other", SystemType::Application);
    auto const other = vmCreateDerivedClass(
        bench.runtime, entry, "other", vmFindSystemClass(bench.runtime, "application"));
    ASSERT_TRUE(View().Script().ShowScript({ other, noScript, CodeKind::globalVariables }));
    Text().Replace({}, "long gl_a");
    Open(button);
    EXPECT_NE(vmGetVariablesText(bench.runtime, other, VariableScope::global), "");
    EXPECT_EQ(
        vmGetVariablesText(bench.runtime, bench.environment.applicationObject, VariableScope::global), "");
    // An application has no externals of its own kind beside the global ones, so a request for
    // local ones leads to those.
    EXPECT_EQ(PlaceOf(bench.runtime, other, CodeKind::localExternals).kind, CodeKind::globalExternals);
}

// They are stored by a save of whatever object they are written beside.
TEST_F(DeclarationScriptsTest, ASaveStoresGlobalOnes)
{
    ASSERT_TRUE(SaveObject(record, { "w_a", library.path }));
    GoTo(CommandId::GoToGlobalVariables);
    bench.Type("long gl_a");
    Choose(CommandId::FileSave);
    // No other script was opened since the typing, so it was the save of the window that stored
    // this text in the application.
    EXPECT_EQ(vmGetVariablesText(bench.runtime, bench.environment.applicationObject, VariableScope::global),
        "global variables\r\nlong gl_a\r\nend variables\r\n");
    Choose(CommandId::GoToInstanceVariables);
    Choose(CommandId::NewFunction);
    EXPECT_TRUE(View().Desk().prototype->HasFocus());
}

TEST_F(DeclarationScriptsTest, AMistakeInGlobalOnesCountsOnce)
{
    GoTo(CommandId::GoToGlobalVariables);
    bench.Type("return 1");
    // Every one of these saves finds the same mistake. Its message has to replace that of the save
    // before, or the third would leave a count of 3.
    for (int time = 0; time < 3; ++time)
        Choose(CommandId::FileSave);
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetPanes().front().text, "1 error");
}

TEST_F(DeclarationScriptsTest, AWrongOneStaysOpen)
{
    Choose(CommandId::GoToSharedVariables);
    // "strng" is no type, so the command that follows cannot leave this text: the editor keeps it
    // and nothing is stored. Once the typing is undone, the same command gets through.
    bench.Type("strng ss_a");
    Choose(CommandId::GoToLocalExternals);
    EXPECT_EQ(Text().GetText(), "strng ss_a");
    EXPECT_EQ(vmGetVariablesText(bench.runtime, Main(), VariableScope::shared), "");
    Choose(CommandId::EditUndo);
    Choose(CommandId::GoToLocalExternals);
    EXPECT_EQ(View().GetTitle(), "Declare Local External Functions");
}

TEST_F(DeclarationScriptsTest, FunctionsAreWritten)
{
    Open(button);
    auto const title = View().GetTitle();
    Choose(CommandId::GoToFunction);
    EXPECT_EQ(View().GetTitle(), title) << "there is none yet";
    // Given noScript, the call makes a new function and returns its id, by which the script is
    // read and overridden below.
    auto const id = vmSetFunction(bench.runtime, Main(), noScript,
        "public function integer of_sum (integer a);return a\r\nend function\r\n");
    ASSERT_NE(id, noScript);
    Choose(CommandId::GoToFunction);
    bench.Key(VK_RETURN); // the only one in the list
    EXPECT_EQ(View().GetTitle(), "Script - of_sum (integer a) returns integer");
    EXPECT_EQ(Text().GetText(), "return a");
    // The editor shows only what stands between the header and the end line. Its text "return a"
    // is 8 long, so { 8, 8 } is its end and the result is "return a + 1".
    Text().Replace({ 8, 8 }, " + 1");
    Open(button);
    EXPECT_EQ(vmGetScriptText(bench.runtime, Main(), id),
        "public function integer of_sum (integer a);return a + 1\r\nend function\r\n");

    // One that an ancestor has is overridden by whatever stands in it.
    auto const entry = vmCreateClassEntry(bench.runtime, library.path, "w_child", SystemType::Window);
    // The child is derived from the window, so the id of the window's function is valid for it,
    // too. A script of its own exists there only once something has been written.
    auto const child = vmCreateDerivedClass(bench.runtime, entry, "w_child", Main());
    auto const open = [&] { return View().Script().ShowScript({ child, id, CodeKind::function }); };
    ASSERT_TRUE(open());
    bench.Type("return 0");
    Open(button);
    EXPECT_TRUE(vmScriptExists(bench.runtime, child, id));
    ASSERT_TRUE(open());
    // These 8 characters are the whole of "return 0". Without them the child's script is removed,
    // and the function of the ancestor counts again.
    Text().Replace({ 0, 8 }, "");
    Open(button);
    EXPECT_FALSE(vmScriptExists(bench.runtime, child, id));
}

// One view shows all texts, the other one declarations. A text is open in one of them.
TEST_F(DeclarationScriptsTest, TwoViewsShareThem)
{
    SetFocus(second.GetEditor().GetWindow());
    bench.Type("long a");
    // The second view leaves the instance variables here, which stores "long a". The first view
    // can therefore show that text further down.
    ASSERT_TRUE(second.Script().ShowScript({ Main(), noScript, CodeKind::sharedVariables }));
    View();
    Choose(CommandId::GoToSharedVariables);
    EXPECT_TRUE(second.GetViewState().active);
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), "Script already opened in another script view.");

    Open(button);
    Choose(CommandId::DeclareInstanceVariables);
    EXPECT_EQ(Text().GetText(), "long a");
    // The text was typed in the other view, yet the undo works in this one: the steps belong to
    // the painter and not to a view.
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "");
    EXPECT_EQ(View().GetTitle(), "Declare Instance Variables");
}

}
