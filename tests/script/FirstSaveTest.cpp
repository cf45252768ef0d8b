/*
 * Checks that work done before the first save can still be undone, redone and completed after it,
 * although the object has another entry by then. One test undoes and redoes functions and an event
 * across the save; the other deletes a control with an unfinished script, saves, and brings it
 * back.
 */
#include "platform/development/LineMarks.h"
#include "surface/saving/Saving.h"
#include "tests/script/ScriptBench.h"

namespace {

// The first save takes the object to another entry. Scripts, breakpoints and steps of undo go with it.
class FirstSaveTest : public ScriptBench {
protected:
    // Asked for at each use, because a reference kept from before the save could still name the
    // former entry.
    ClassRef Main() const { return record.mainObject->GetClassRef(); }
    // A failed ASSERT returns from this method only; the test that called it goes on.
    void Save(std::string const& name) { ASSERT_TRUE(SaveObject(record, { name, library.path, "" })); }
    void Declare(int command, std::string_view fields)
    {
        Choose(command);
        Type(fields);
    }
    // Joins the scripts of all functions in the order of the table. One whose script cannot be
    // read leaves a "-", so it is not mistaken for one that is gone.
    std::string Functions()
    {
        std::string texts;
        for (auto const id : vmGetFunctionTable(bench.runtime, Main()))
            texts += vmGetScriptText(bench.runtime, Main(), id).value_or("-");
        return texts;
    }
    void UndoAll()
    {
        while (painter->undo.CanUndo())
            Choose(CommandId::EditUndo);
    }
    void RedoAll()
    {
        while (painter->undo.CanRedo())
            Choose(CommandId::EditRedo);
    }
};

TEST_F(FirstSaveTest, FunctionsAndEventsAreUndoneAndRedone)
{
    // Without the steps of the setup, UndoAll() ends where this test began.
    painter->undo.Clear();
    Declare(CommandId::NewFunction, "{tab}long{tab}of_first{tab}{tab}long{tab}al_a{return}");
    Text().Replace({}, "return al_a");
    Declare(CommandId::NewFunction, "{tab}long{tab}of_second{return}");
    Text().Replace({}, "return 2");
    Declare(CommandId::NewEvent, "long{tab}ue_go{return}");
    Text().Replace({}, "return 3");
    View().Script().breakpoints.Toggle();
    Save("w_first");
    EXPECT_EQ(View().Script().breakpoints.AtCaret(), true);
    auto const functions = Functions(), event = Stored(*record.mainObject, "ue_go");
    EXPECT_NE(event.find("return 3"), std::string::npos);

    // The event goes in two steps, first its text and then its declaration. The two undos after
    // that do the same to of_second and leave of_first with its text.
    Choose(CommandId::EditUndo);
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Stored(*record.mainObject, "ue_go"), "no event");
    EXPECT_EQ(Functions(), functions);
    Choose(CommandId::EditUndo);
    Choose(CommandId::EditUndo);
    EXPECT_NE(Functions().find("return al_a"), std::string::npos);
    EXPECT_EQ(Functions().find("of_second"), std::string::npos);
    UndoAll();
    EXPECT_EQ(Functions(), "");
    RedoAll();
    // The texts to compare with were read after a save, so the object is saved once more before
    // they are read again.
    Save("w_first");
    EXPECT_EQ(Functions(), functions);
    EXPECT_EQ(Stored(*record.mainObject, "ue_go"), event);
}

TEST_F(FirstSaveTest, ADeletedControlComesBackWithItsScripts)
{
    Open(button, "clicked");
    bench.Type("Beep(1)");
    Open(button, "getfocus");
    // A comment without an end cannot be stored. The save succeeds while the button is deleted,
    // and is refused again when undo has brought the button back with this text.
    bench.Type("/* not yet right");
    ShowLayout();
    bench.Click(OnScreen({ 110, 110 }));
    bench.Key(VK_DELETE);
    Save("w_first");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "/* not yet right");
    EXPECT_FALSE(SaveObject(record, { "w_first", library.path, "" }));
    bench.Key(VK_END, Bench::control);
    bench.Type("*/");
    Save("w_first");
    EXPECT_NE(library.Read("w_first.srw").find("not yet right*/"), std::string::npos);
    EXPECT_NE(library.Read("w_first.srw").find("Beep(1)"), std::string::npos);
}

}
