/*
 * Checks the completion in the script editor: asked for with Control and Space, opened by itself
 * after a pause, used with the mouse, and as a list of names to paste. The tests type into a
 * button's script and compare the whole text that results, so a sign too many counts as much as a
 * wrong choice. Time passes only through the bench, which is how a test stands just before or
 * after the delay. Settings that are written directly take effect once the view has read them
 * again.
 */
#include "options/PainterOptions.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/Source.h"
#include "platform/system/Settings.h"
#include "script/completion/PasteLists.h"
#include "tests/SheetPages.h"
#include "tests/script/ScriptBench.h"

namespace {

class CompleterTest : public ScriptBench {
protected:
    CompleterTest()
    {
        Open(button);
        bench.Run();
    }
    // Each call begins with an empty script, so calls in one test do not build on each other. Of
    // the keys only Space is sent with Control, which asks for the list; the rest go in plain.
    std::string TextAfter(std::string_view typed, std::initializer_list<int> keys)
    {
        Text().SetText("");
        bench.Type(typed);
        for (int const key : keys)
            bench.Key(key, key == VK_SPACE ? Bench::control : Bench::none);
        return Text().GetText();
    }
    std::string Selected()
    {
        auto const [from, to] = Text().GetSelection();
        return Text().GetText().substr(from, to - from);
    }

    // Members are initialized before the constructor's body, so both buttons are there when the
    // script is opened. That is why "cb_" fits two names, cb_1 and cb_2, and a list comes instead
    // of a single proposal.
    ControlObject& second = Place(SystemType::CommandButton, { 100, 200 });
};

TEST_F(CompleterTest, TakesOneOfTheListAndLeavesTheRestAlone)
{
    EXPECT_EQ(TextAfter("cb_", { VK_SPACE, VK_DOWN, VK_RETURN }), "cb_2");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "cb_") << "one step";
    EXPECT_EQ(TextAfter("cb_", { VK_SPACE, '2', VK_TAB }), "cb_2") << "typing leads to the one that fits";
    EXPECT_EQ(TextAfter("cb_", { VK_SPACE, VK_DOWN, VK_ESCAPE }), "cb_");
    // Three steps back empty the word and the fourth finds nothing to delete. The list has to be
    // closed by then, or Enter would take a choice instead of beginning a new line.
    EXPECT_EQ(TextAfter("cb_", { VK_SPACE, VK_BACK, VK_BACK, VK_BACK, VK_BACK, VK_RETURN }), "\r\n");
    EXPECT_EQ(TextAfter("cb_1.event cl", { VK_SPACE }), "cb_1.event clicked( )");
}

// The only one that fits is there at once: letters replace it, all else takes it.
TEST_F(CompleterTest, ProposesTheOnlyOne)
{
    EXPECT_EQ(TextAfter("messageb", { VK_SPACE }), "messagebox(/*string title*/, /*string text*/)");
    bench.Type("l");
    EXPECT_EQ(Text().GetText(), "messagebl");
    TextAfter("messageb", { VK_SPACE, VK_TAB });
    // The place of the first argument is selected after Tab, so that whatever is typed next takes
    // its place.
    EXPECT_EQ(Selected(), "/*string title*/");
    // The declaration makes ll_total the only name that fits "ll_t". The blank that begins " = 1"
    // takes the proposal and is still written itself, hence "ll_total = 1" and not "ll_total= 1".
    TextAfter("long ll_total\r", {});
    bench.Type("ll_t");
    bench.Key(VK_SPACE, Bench::control);
    bench.Type(" = 1");
    EXPECT_EQ(Text().GetText(), "long ll_total\r\nll_total = 1");
}

// Whoever types a call to its end writes what the completion has put there already.
TEST_F(CompleterTest, SignsOfACompletedCallAreThereOnce)
{
    // Signs within a string or an inner call are written as typed, while those of the outer call
    // step over the ones that are there. In the third case the outer comma comes without a blank,
    // and the blank of the completion stays. Places that get no argument vanish at the closing
    // bracket: one for "(\"a\")", both for "()".
    std::pair<char const*, char const*> const cases[] = {
        { "(\"a (\", \"b\")", "messagebox(\"a (\", \"b\")" },
        { "\t\"a, \", \"b\") = 1", "messagebox(\"a, \", \"b\") = 1" },
        { "(f(1, 2),g(3))", "messagebox(f(1, 2), g(3))" },
        { "(\"a\")", "messagebox(\"a\")" },
        { "()", "messagebox()" },
    };
    for (auto const& [keys, text] : cases) {
        TextAfter("messageb", { VK_SPACE });
        bench.Type(keys);
        EXPECT_EQ(Text().GetText(), text);
    }
    TextAfter("cb_1.event cl", { VK_SPACE });
    bench.Type("()");
    EXPECT_EQ(Text().GetText(), "cb_1.event clicked( )");
}

TEST_F(CompleterTest, OpensByItselfWhenWanted)
{
    // What to do in the dialog is given before the command that opens it, because the command does
    // not return until the sheet is closed.
    bench.AnswerDialog(PropertySheetDialog::dialog, [&](Window sheet) {
        Window const page = TurnTo(sheet, "RevoRarade");
        EXPECT_EQ(GetDlgItemInt(page, 51595), 1000);
        bench.Click(GetDlgItem(page, 7546));
        // 2000 is out of range: OK brings a message and leaves the sheet open, so 300 can be
        // entered on the same page and OK pressed again.
        SetDlgItemInt(page, 51595, 2000);
        bench.AnswerMessage(TextId::RevoRaradeDelayRange, IDOK);
        bench.Click(GetDlgItem(sheet, IDOK));
        SetDlgItemInt(page, 51595, 300);
        bench.Click(GetDlgItem(sheet, IDOK));
    });
    Choose(CommandId::Options);
    EXPECT_EQ(sysGetSettingInt(bench.environment, "Window", "RevoRarade", 0), 1887 | 0x8400);

    Open(button);
    Text().SetText("");
    bench.Type("cb_");
    EXPECT_FALSE(View().Completion().IsOpen());
    // 400 is past the delay of 300 that was entered in the dialog, but short of the 1000 it had
    // before. The list opens only if the new value is in use.
    bench.Advance(400);
    EXPECT_TRUE(View().Completion().IsOpen());
    bench.Type("x");
    EXPECT_FALSE(View().Completion().IsOpen()) << "nothing fits any more";

    // Whoever types on gets what was typed.
    struct Case {
        char const *typed, *goesOn, *result;
    };
    // A list that nobody has asked for must not change what Enter does: after "cb_1." it just ends
    // the line, although there are names to offer. Tab has no such use, so it takes the first
    // choice and "x = cb_" becomes "x = cb_1".
    constexpr Case cases[] = {
        { "Beep(1)", "\r", "Beep(1)\r\n" },
        { "x = cb_1", "\r", "x = cb_1\r\n" },
        { "cb_1.", "\r", "cb_1.\r\n" },
        { "x = cb_", "\t", "x = cb_1" },
        { "cb_1.text = 5", "\r", "cb_1.text = 5\r\n" },
        { "halt close", "\r", "halt close\r\n" },
        { "post event close()", "\r", "post event close()\r\n" },
    };
    for (auto const& [typed, goesOn, result] : cases) {
        Text().SetText("");
        bench.Type(typed);
        bench.Advance(400);
        bench.Type(goesOn);
        EXPECT_EQ(Text().GetText(), result);
    }
    Text().SetText("");
    bench.Type("cb_1.");
    bench.Advance(400);
    bench.Key(VK_DOWN);
    bench.Key(VK_RETURN);
    EXPECT_GT(Text().GetText().size(), 5u) << "it was stepped to";
    Choose(CommandId::GoToSharedVariables);
    bench.Type("b");
    bench.Advance(400);
    EXPECT_FALSE(View().Completion().IsOpen()) << "a declaration takes new names";
}

TEST_F(CompleterTest, AStatementIsTypedInSeveralWords)
{
    sysSetSetting(bench.environment, "kv", "StatementTemplates", "1");
    // The setting was written past the options dialog, so the view that is open already has to be
    // told to read it.
    View().Completion().ReadSettings();
    // Both words typed are replaced. If only "cas" were, the text would begin with "choose choose
    // case".
    EXPECT_TRUE(TextAfter("choose cas", { VK_SPACE, VK_RETURN }).starts_with("choose case /*"));
}

// Enter ends the line after a word like "else", whatever the list offers.
TEST_F(CompleterTest, TabTakesAStatementThatOpenedByItself)
{
    sysSetSetting(bench.environment, "kv", "StatementTemplates", "1");
    sysSetSetting(bench.environment, "kv", "AutoPopup", "1");
    View().Completion().ReadSettings();
    struct Case {
        char const *word, *key, *result;
    };
    constexpr Case cases[]
        = { { "if", "\r", "if\r\n" }, { "if", "\t", "if /*" }, { "try", "\r", "try\r\n" } };
    for (auto const& [word, key, result] : cases) {
        Text().SetText("");
        bench.Type(word);
        // 1100 lies just past 1000, the delay that holds while none has been chosen.
        bench.Advance(1100);
        bench.Type(key);
        EXPECT_TRUE(Text().GetText().starts_with(result)) << Text().GetText();
    }
}

TEST_F(CompleterTest, TheMouseChooses)
{
    TextAfter("cb_", { VK_SPACE });
    auto const place = Text().GetCaretRect(0);
    // The list hangs below the line, so this point falls into its second row, which is cb_2.
    Point const secondRow { place.left + 30, place.bottom + 20 };
    bench.Click(secondRow);
    EXPECT_TRUE(View().Completion().IsOpen());
    // A single click only marks a row. The focus has to stay in the editor, where the next keys
    // are expected.
    EXPECT_EQ(GetFocus(), Text().GetWindow());
    bench.DoubleClick(secondRow);
    bench.Run();
    EXPECT_EQ(Text().GetText(), "cb_2");
}

TEST_F(CompleterTest, PastesNamesOfOneKind)
{
    struct Case {
        int command;
        char const* pasted;
    };
    constexpr Case cases[]
        = { { CommandId::PasteObject, "cb_1" }, { CommandId::PasteBuiltInFunction, "Beep ()" },
              { CommandId::PasteGlobal, "" }, { CommandId::PasteExternalFunction, "GetTick ()" } };
    vmSetPrototypesText(bench.runtime, record.mainObject->GetClassRef(),
        "type prototypes\r\nfunction long GetTick () library \"clock\"\r\nend prototypes\r\n");
    for (auto const& [command, pasted] : cases) {
        Text().SetText("");
        Choose(command);
        // No global variables are declared, so that command opens no list. An Enter would then go
        // into the script as a line break, and the text would not be empty as expected.
        if (View().Completion().IsOpen())
            bench.Key(VK_RETURN);
        EXPECT_EQ(Text().GetText(), pasted);
    }
    record.mainObject->SetPropertyText(Property::WindowType, "mdiframe!");
    auto const& shown = View().Script().Shown();
    EXPECT_EQ(ListNamesToPaste(bench.environment, shown, CommandId::PasteObject).size(), 2u)
        << "the buttons, and not the client area";
}

}
