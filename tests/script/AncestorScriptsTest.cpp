/*
 * Drives the script editor on a window whose ancestors have scripts of their own. The fixture
 * builds and saves w_top, w_middle and w_child, opens the last in the painter and shows its open
 * event. The tests then type, choose menu commands and compile, and compare the editor's text with
 * the source kept by the runtime. The two can differ: a leading call to the ancestor is shown as
 * the state of a menu item and not as text. Until a script is compiled or the object saved, a
 * change lives in the editor alone.
 */
#include "surface/opening/PaintedObject.h"
#include "surface/saving/Saving.h"
#include "tests/script/ScriptBench.h"

namespace {

// The painted window is the grandchild of one that has the event; the one between them has none.
class AncestorScriptsTest : public ScriptBench {
protected:
    AncestorScriptsTest()
    {
        auto const top = Derive("w_top", vmFindSystemClass(bench.runtime, "window"));
        // The id is taken from w_top and used for w_child as well, since an event keeps its id in
        // its descendants.
        open = FindEvent(top, "open");
        vmSetScriptSource(bench.runtime, top, open, "event open;Beep(1)\r\nend event\r\n");
        auto const middle = Derive("w_middle", top), child = Derive("w_child", middle);
        // The painter opens w_child by its entry in the library, so the whole line of ancestors is
        // saved first.
        for (auto const object : { top, middle, child })
            EXPECT_TRUE(vmSaveObject(bench.runtime, object.entry, {}, {}));
        EXPECT_TRUE(OpenPaintedObject(record, { .entry = "w_child", .library = library.path }));
        ShowOpen();
    }

    ClassRef Derive(std::string_view name, ClassRef ancestor)
    {
        auto const entry = vmCreateClassEntry(bench.runtime, library.path, name, SystemType::Window);
        return vmCreateDerivedClass(bench.runtime, entry, name, ancestor);
    }
    ScriptId FindEvent(ClassRef object, std::string_view name)
    {
        for (auto const& each : vmGetEventList(bench.runtime, object))
            if (each.name == name)
                return each.id;
        return noScript;
    }
    void ShowOpen() { EXPECT_TRUE(View().Script().ShowScript({ record.mainObject->GetClassRef(), open })); }

    ScriptId open = noScript;
};

TEST_F(AncestorScriptsTest, TheyAreReadAndLeftAgain)
{
    Text().Replace({}, "Beep(2)");
    // w_middle has no text for the event and is passed over; the next script upwards is that of
    // w_top.
    Choose(CommandId::GoToAncestorScript);
    EXPECT_EQ(Text().GetText(), "Beep(1)");
    EXPECT_TRUE(View().GetTitle().ends_with("(Ancestor Script - Read Only)"));
    // Neither typing nor the completion behind "Beep" may change a text that is only shown for
    // reading.
    bench.Type("x");
    Text().SetSelection({ 4, 4 });
    bench.Key(VK_SPACE, Bench::control);
    Choose(CommandId::GoToAncestorScript); // there is none above
    EXPECT_EQ(Text().GetText(), "Beep(1)");
    Choose(CommandId::GoToDescendantScript);
    // The text was never compiled, so the way up and down again has to preserve it in the editor.
    EXPECT_EQ(Text().GetText(), "Beep(2)");

    Choose(CommandId::GoToAncestorScript);
    Choose(CommandId::EditUndo); // leads back to the text that it changes
    EXPECT_EQ(Text().GetText(), "");
}

TEST_F(AncestorScriptsTest, TheyRunFirstWhereTheScriptExtendsThem)
{
    // Compiling comes first because it carries the editor's text and the state of the menu item
    // into the runtime.
    auto const stored = [&] {
        Choose(CommandId::ScriptCompile);
        return vmGetScriptText(bench.runtime, record.mainObject->GetClassRef(), open).value_or("");
    };
    Text().Replace({}, "Beep(2)");
    // A new script below one of an ancestor extends it by default; the call is added though nobody
    // typed it.
    EXPECT_EQ(stored(), "event open;call super::open;Beep(2)\r\nend event\r\n");
    Choose(CommandId::ExtendAncestor);
    EXPECT_EQ(stored(), "event open;Beep(2)\r\nend event\r\n");
    // Switching the menu item is a step of its own for undo, even though the visible text did not
    // change.
    Choose(CommandId::EditUndo);
    EXPECT_EQ(stored(), "event open;call super::open;Beep(2)\r\nend event\r\n");
    ASSERT_TRUE(SaveObject(record, { "w_child", library.path, {} }));
    Choose(CommandId::ExtendAncestor);
    // The switch before this was not compiled. Revert has to bring back the saved state of the
    // menu item along with the text.
    Choose(CommandId::ScriptRevert);
    EXPECT_EQ(stored(), "event open;call super::open;Beep(2)\r\nend event\r\n");
}

// As when the list of events pastes one. The editor shows the same text for both.
TEST_F(AncestorScriptsTest, ACallThatWasTakenAwayElsewhereStaysAway)
{
    auto const main = record.mainObject->GetClassRef();
    Text().Replace({}, "Beep(2)");
    Choose(CommandId::ScriptCompile);
    // Goes past the editor. Since the visible text remains "Beep(2)", only reading the source anew
    // can tell that the call has gone.
    vmSetScriptSource(bench.runtime, main, open, "event open;Beep(2)\r\nend event\r\n");
    ShowOpen();
    Text().Replace({}, "Beep(3);");
    Choose(CommandId::ScriptCompile);
    EXPECT_EQ(vmGetScriptText(bench.runtime, main, open), "event open;Beep(3);Beep(2)\r\nend event\r\n");
}

// Without a text of its own the window leaves the work to the ancestor's, and only as long.
TEST_F(AncestorScriptsTest, AnEmptiedScriptComesBackWithoutTheCall)
{
    auto const isExtended = [&] {
        Choose(CommandId::ScriptCompile);
        // An absent script counts as extended: with no text in w_child the ancestor's runs anyway.
        return vmGetScriptText(bench.runtime, record.mainObject->GetClassRef(), open)
                   .value_or("call")
                   .find("call")
            != std::string::npos;
    };
    Text().Replace({}, "Beep(2)");
    Choose(CommandId::ExtendAncestor);
    EXPECT_FALSE(isExtended());
    SetFocus(Text().GetWindow());
    // "Beep(2)" has seven characters, so this empties the script and makes the menu item change by
    // itself.
    Text().Replace({ 0, 7 }, "");
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(),
        "The menu item 'Extend Ancestor Script' has become checked from unchecked");
    EXPECT_TRUE(isExtended());
    Choose(CommandId::EditUndo);
    // Undo must restore the choice that belonged to the text, not only the text; redo empties it
    // and sets the item again.
    EXPECT_FALSE(isExtended());
    Choose(CommandId::EditRedo);
    EXPECT_TRUE(isExtended());
}

TEST_F(AncestorScriptsTest, ACommentBeforeTheCallStays)
{
    auto const main = record.mainObject->GetClassRef();
    vmSetScriptSource(
        bench.runtime, main, open, "event open;/* x */ call super::open;Beep(2)\r\nend event\r\n");
    ShowOpen();
    // The call is not the first thing in the script, so it is shown as plain text. Hiding it would
    // lose the comment or move it.
    EXPECT_EQ(Text().GetText(), "/* x */ call super::open;Beep(2)");
}

TEST_F(AncestorScriptsTest, TheFirstLineOfAnInheritedControlsScriptStays)
{
    library.Write("w_base.srw",
        "global type w_base from window\nend type\ntype cb_1 from commandbutton within w_base\nend type\n");
    library.Write("w_heir.srw",
        "global type w_heir from w_base\nend type\ntype cb_1 from w_base`cb_1 within w_heir\nend type\n"
        "event clicked;Beep(1)\nend event\n");
    ASSERT_TRUE(OpenPaintedObject(record, { .entry = "w_heir", .library = library.path }));
    auto& control = *record.controlList.Find(vmFindObject(bench.runtime, record.entry, "cb_1"));
    Open(control, "clicked");
    bench.Type("Beep(2);");
    // No compile was chosen before this: saving itself has to take over what was typed.
    EXPECT_TRUE(SaveObject(record, { "w_heir", library.path, {} }));
    // The old first statement follows the typed one, and no call to the ancestor has been slipped
    // in.
    EXPECT_EQ(Stored(control, "clicked"), "event clicked;Beep(2);Beep(1)\r\nend event\r\n");
}

// Its own text and the inherited one are told apart, though the control has one name.
TEST_F(AncestorScriptsTest, TheListOfLevelsTellsWhereAControlLies)
{
    library.Write("w_base.srw",
        "global type w_base from window\nend type\ntype cb_1 from commandbutton within w_base\nend type\n"
        "event clicked;Beep(1)\nend event\n");
    library.Write("w_heir.srw",
        "global type w_heir from w_base\nend type\ntype cb_1 from w_base`cb_1 within w_heir\nend type\n");
    ASSERT_TRUE(OpenPaintedObject(record, { .entry = "w_heir", .library = library.path }));
    Open(*record.controlList.Find(vmFindObject(bench.runtime, record.entry, "cb_1")), "clicked");
    Choose(CommandId::DropAncestorList);
    // The command opens the list and gives it the focus, which is how the test gets hold of its
    // window.
    Window const levels = GetFocus();
    EXPECT_EQ(ComboBox(levels).TextOf(0), "w_heir::cb_1");
    EXPECT_EQ(ComboBox(levels).TextOf(1), "w_base::cb_1");
}

// An event that the ancestor declares otherwise by now.
TEST_F(AncestorScriptsTest, AnOldDeclarationIsToldAndMended)
{
    auto& runtime = bench.runtime;
    auto& main = *record.mainObject;
    auto const middle = vmGetAncestorClass(runtime, main.GetClassRef());
    auto const event
        = vmCreateEvent(runtime, middle, { .name = "ue_go", .arguments = { { "al_a", "long" } } });
    Open(main, "ue_go");
    bench.Type("Beep(1)");
    ShowLayout();
    auto const declare = [&](Argument const& argument) {
        // The new declaration is made in w_middle, behind the back of w_child, whose script keeps
        // its old header.
        ASSERT_NE(vmSetEventPrototype(runtime, middle, event, { .name = "ue_go", .arguments = { argument } }),
            noScript);
    };
    constexpr std::string_view told
        = "Prototype of event ue_go has been changed in ancestor, you need to save the event here again.";
    declare({ "as_a", "string" });
    // Showing another script in between makes the return to ue_go a fresh opening, which is when
    // the declarations are compared.
    Open(main, "open");
    ShowLayout();
    // Cleared so that the check of HasUnsaved below answers for the compile alone.
    record.SetModified(false);
    Open(main, "ue_go");
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), told);
    Choose(CommandId::ScriptCompile);
    // Compiling writes the header from the ancestor's present declaration, so long al_a has become
    // string as_a while the body stays.
    EXPECT_EQ(ScriptBench::Stored(main, "ue_go"), "event ue_go(string as_a);Beep(1)\r\nend event\r\n");
    EXPECT_TRUE(record.HasUnsaved()) << "the library still has the old one";

    ShowLayout();
    declare({ "ai_a", "integer" });
    // Otherwise the last check could be met by the message still standing from the first change.
    bench.Key(VK_ESCAPE); // the message goes
    painter->hub.Notify(NotifyCode::ActivateView, std::string(ViewCode::script)); // by its tab
    bench.Run();
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), told);
}

}
