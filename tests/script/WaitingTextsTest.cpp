/*
 * Follows texts that are typed but not stored, since a name is missing, the script does not
 * compile or there are only blank lines. Such a text has to be there again when its place is shown
 * or its steps are undone, and it may stop a save only while its object exists. The tests type
 * into a pane, leave it by a save, another script or closing, and then look at the pane, the
 * library or the runtime. The last ones do the same with variables, which another painter or a
 * second pane may show as well.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/Source.h"
#include "surface/saving/Saving.h"
#include "tests/script/ScriptBench.h"

namespace {

// What was typed and is in no class is still there, wherever the developer goes.
class WaitingTextsTest : public ScriptBench {
protected:
    bool Save() { return SaveObject(record, { "w_a", library.path, "" }); }
    void DeleteButton()
    {
        ShowLayout();
        bench.Click(OnScreen({ 110, 110 }));
        bench.Key(VK_DELETE);
    }
    LayoutManager& Panes() { return *painter->services.GetService<LayoutManager>(); }
    Editor& Show(ScriptPlace const& place, std::string_view code = "WSS")
    {
        // Casting to a reference throws std::bad_cast if the code belongs to another kind of view,
        // so a wrong code ends the test here.
        auto& view = dynamic_cast<ScriptView&>(*Panes().ShowView(code));
        EXPECT_TRUE(view.Script().ShowScript(place));
        return view.GetEditor();
    }
};

TEST_F(WaitingTextsTest, AnEventWithoutANameGoesOnWithItsObject)
{
    Open(button);
    Choose(CommandId::NewEvent);
    Type("long{tab}{tab}string");
    SetFocus(Text().GetWindow());
    bench.Type("return 1");
    // Undo and redo must find the text of the event although it has no name yet.
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "");
    Choose(CommandId::EditRedo);
    EXPECT_EQ(Text().GetText(), "return 1");
    Choose(CommandId::FocusPrototype);
    // The name comes last. The save then writes the event with the type and the text that were
    // entered before it.
    Type("{tab}ue_go{return}");
    EXPECT_TRUE(Save());
    EXPECT_NE(library.Read("w_a.srw").find("event type long ue_go"), std::string::npos);
    EXPECT_NE(library.Read("w_a.srw").find("return 1"), std::string::npos);
}

TEST_F(WaitingTextsTest, AnEventWithoutNameAndTextIsLeft)
{
    Open(button);
    Choose(CommandId::NewEvent);
    SetFocus(Text().GetWindow());
    bench.Type("a");
    // Takes the only letter back. With neither name nor text there is nothing to keep, and the
    // next script opens without a question.
    bench.Key(VK_BACK);
    Open(button, "getfocus");
    EXPECT_EQ(View().GetTitle().substr(0, 17), "Script - getfocus");
}

// Its arguments are typed, and would go without a word.
TEST_F(WaitingTextsTest, AFunctionThatLacksItsNameIsAskedAbout)
{
    Open(button);
    Choose(CommandId::NewFunction);
    Type("{tab}long{tab}{tab}{tab}long{tab}al_a");
    // Tries two ways of leaving, a save and another script. Each asks, and No keeps the unfinished
    // function, so it can still get its name below.
    for (std::function<void()> const& leave :
        { std::function<void()>([&] { EXPECT_FALSE(Save()); }), { [&] { Open(button, "getfocus"); } } }) {
        bench.AnswerMessage(TextId::DiscardIncompleteScript, IDNO);
        leave();
    }
    Choose(CommandId::FocusPrototype);
    Type("{tab}{tab}of_a{return}");
    EXPECT_TRUE(Save());
    EXPECT_NE(library.Read("w_a.srw").find("function long of_a (long al_a)"), std::string::npos);
}

TEST_F(WaitingTextsTest, WhatIsGivenUpWithItsPaneCanBeUndone)
{
    Open(button);
    bench.Type("a = 1");
    Open(button, "getfocus");
    // A remark without an end does not compile, so this text waits in the pane while "a = 1" is
    // already finished.
    bench.Type("/* b");
    bench.AnswerMessage(TextId::DiscardScript, IDYES);
    View().CloseView();
    bench.Run();
    EXPECT_FALSE(Panes().FindView("WSS"));
    // Opens the pane again with the text that was given up. The second undo takes back its typing,
    // and the third goes on to the other script and takes back "a = 1", as the title shows.
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "/* b");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "");
    EXPECT_EQ(View().GetTitle().substr(0, 16), "Script - clicked");
}

// An unfinished script outlives its pane, and no save forgets it.
TEST_F(WaitingTextsTest, ASaveFindsTheTextOfAnObjectThatIsBack)
{
    Open(button);
    bench.Type("/* b");
    DeleteButton();
    View().CloseView();
    bench.Run();
    EXPECT_TRUE(Save());
    Choose(CommandId::EditUndo);
    EXPECT_FALSE(Save());
    ASSERT_TRUE(Panes().FindView("WSS"));
    EXPECT_EQ(Text().GetText(), "/* b");
    bench.Key(VK_END);
    bench.Type("*/");
    EXPECT_TRUE(Save());
}

TEST_F(WaitingTextsTest, WhatIsGoneForGoodHoldsUpNoSave)
{
    Open(button);
    bench.Type("/* b");
    while (painter->undo.UndoDescription() != "Control Add")
        painter->undo.Undo();
    Text().Replace({}, "/* c");
    Choose(CommandId::EditUndo);
    Choose(CommandId::EditUndo);
    record.mainObject->SetPropertyText(Property::Title, "Next"); // nobody can redo the button
    EXPECT_TRUE(Save());
}

TEST_F(WaitingTextsTest, BlankLinesHoldUpNothingAndCanBeUndone)
{
    Open(button);
    bench.Type("a");
    Text().Replace({ 0, 1 }, "\r\n\r\n");
    Open(button, "getfocus");
    EXPECT_TRUE(Save());
    // Blank lines count as no script in the object, yet the pane shows them again as they were
    // typed.
    EXPECT_EQ(Stored(button, "clicked"), "");
    Open(button, "clicked");
    EXPECT_EQ(Text().GetText(), "\r\n\r\n");
    Open(button, "getfocus");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "a");
}

TEST_F(WaitingTextsTest, RevertGoesBackToTheSave)
{
    Open(button);
    bench.Type("a = 1");
    ASSERT_TRUE(Save());
    // Makes it "a = 12", which differs from the saved text.
    bench.Type("2");
    Choose(CommandId::ScriptRevert);
    EXPECT_EQ(Text().GetText(), "a = 1");
}

// Both painters see the global variables, and neither wipes what the other one has stored.
TEST_F(WaitingTextsTest, TwoPaintersShareTheGlobalVariables)
{
    // The global variables belong to an application object, so one is made and given to the
    // environment. The direct calls to vmSetVariablesText play the other painter.
    auto const entry = vmCreateClassEntry(bench.runtime, library.path, "app", SystemType::Application);
    auto const application
        = vmCreateDerivedClass(bench.runtime, entry, "app", vmFindSystemClass(bench.runtime, "application"));
    ASSERT_TRUE(vmSaveObject(bench.runtime, entry, {}, {}));
    bench.environment.applicationObject = application;
    auto const stored = [&] { return vmGetVariablesText(bench.runtime, application, VariableScope::global); };

    ScriptPlace const globals { record.mainObject->GetClassRef(), noScript, CodeKind::globalVariables };
    auto& text = Show(globals);
    // lng is no type, so this text stays in the pane and the other painter can store gl_b in the
    // meantime.
    text.Replace({}, "lng gl_a");
    vmSetVariablesText(bench.runtime, application, VariableScope::global,
        "global variables\r\nlong gl_b\r\nend variables\r\n");
    text.Replace({ 0, 3 }, "long");
    bench.AnswerMessage(TextId::ScriptReplaced, IDNO);
    // Leaving would store gl_a over gl_b, and the answer is No. So the pane stays, its text is
    // kept, and the runtime still has gl_b.
    EXPECT_FALSE(View().Script().ShowScript({ button.GetClassRef(), noScript }));
    EXPECT_EQ(text.GetText(), "long gl_a");
    EXPECT_NE(stored().find("gl_b"), std::string::npos);
    // Goes back to what the runtime has now, which is gl_b from the other painter and not an
    // earlier text of this pane.
    Choose(CommandId::ScriptRevert);
    EXPECT_EQ(text.GetText(), "long gl_b");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(text.GetText(), "long gl_a");
    EXPECT_TRUE(View().Script().ShowScript({ button.GetClassRef(), noScript })); // it is known by now
    EXPECT_NE(stored().find("gl_a"), std::string::npos);

    // Steps of a text that is another one now are left out, and all others go on.
    vmSetVariablesText(bench.runtime, application, VariableScope::global, "");
    while (painter->undo.CanUndo())
        Choose(CommandId::EditUndo);
    // The undo has gone past the steps it left out, as far as the adding of the button. The
    // globals stay empty, so no old text was written over the last change.
    EXPECT_EQ(record.controlList.Find(button.GetClassRef()), nullptr);
    EXPECT_EQ(stored(), "");
}

TEST_F(WaitingTextsTest, ASecondPaneBeginsWithOtherVariables)
{
    dynamic_cast<ScriptView&>(*Panes().ShowView("WSV")).CloseView();
    // Without a code Show() takes "WSS", so the instance variables stand in the script pane. The
    // "WSV" pane was closed before and opens anew below, where it begins with the shared variables
    // instead of showing the same text twice.
    Show({ record.mainObject->GetClassRef(), noScript, CodeKind::instanceVariables })
        .Replace({}, "long il_a");
    auto& second = dynamic_cast<ScriptView&>(*Panes().ShowView("WSV"));
    EXPECT_EQ(second.GetTitle(), "Declare Shared Variables");
    second.GetEditor().Replace({}, "long sl_a");
    EXPECT_TRUE(Save());
    EXPECT_NE(library.Read("w_a.srw").find("il_a"), std::string::npos);
    EXPECT_NE(library.Read("w_a.srw").find("sl_a"), std::string::npos);
}

}
