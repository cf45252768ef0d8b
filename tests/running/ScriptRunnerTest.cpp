/*
 * Runs short event scripts through ScriptRunner and compares one string that holds both what the
 * scripts noted and what the runner refused. The fixture writes a window class and an heir into a
 * test library; Run stores a script in the heir's button, builds a new instance with an object
 * "log" and triggers the event. The script's calls to log.Note append to a string shared by the
 * whole test program, which Run clears before the trigger. Messages are appended after the event
 * has ended, so notes come first in the expected texts.
 */
#include "platform/running/ScriptRunner.h"

#include "platform/gridsheet/FieldContent.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/values/Formats.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// What the scripts noted down, in order.
std::string notes;

Value Note(ScriptCall const& call)
{
    // A blank follows each argument, the last one too, which is why the expected texts end in a
    // blank.
    for (auto const& argument : call.arguments)
        notes += PlainText(argument.value) + " ";
    // The fixed result lets a script use the call as a value: uf_add(20, log.Note(1)) notes 1,
    // then adds 20 + 7 and notes 27.
    return std::int64_t { 7 };
}
constexpr ScriptFunction functions[] = { { "Note", ScriptFunction::anyNumber, Note } };
// Note belongs to the Timing kind, so the object "log" has to be a block of that kind.
constexpr KindRow rows[] = { { SystemType::Timing, { .functions = functions } } };
KindTable const table(rows);

// A button in a window with functions, and an object "log" that takes notes.
class ScriptRunnerTest : public testing::Test {
protected:
    ScriptRunnerTest()
    {
        // Each function serves a case below. uf_which has three overloads to choose from, uf_next
        // takes a ref and uf_loop holds a loop, which the preview refuses, and uf_self, uf_twice
        // and uf_double must be stopped while they run. The clicked script of cb_1 is what "call
        // super::clicked" reaches from the heir.
        library.Write("w_first.srw", R"(global type w_first from window
end type
public subroutine uf_add (long a, long b);log.Note(a + b)
end subroutine
public subroutine uf_next (ref long a);a = a + 1
end subroutine
public subroutine uf_which (string a);log.Note("text")
end subroutine
public subroutine uf_which (long a);log.Note(a)
end subroutine
public subroutine uf_which (double a);log.Note("double")
end subroutine
public subroutine uf_self ();uf_self()
end subroutine
public subroutine uf_twice (long a);if a > 0 then
uf_twice(a - 1)
uf_twice(a - 1)
end if
end subroutine
public subroutine uf_double (string s, long a);if a > 0 then uf_double(s + s, a - 1)
end subroutine
public subroutine uf_loop ();log.Note(1)
do while true
loop
end subroutine
type cb_1 from commandbutton within w_first
end type
event clicked;log.Note("first")
end event
type gs_1 from gridsheet within w_first
end type
)");
        library.Write("w_heir.srw",
            "global type w_heir from w_first\nend type\ntype cb_1 from w_first`cb_1 within w_heir\nend "
            "type\n");
    }

    // What was noted, and what was refused.
    std::string Run(std::string_view script)
    {
        // The script goes to the heir's button, so that the script in w_first stays in place as
        // its ancestor.
        auto const button = library.Find("w_heir", "cb_1");
        auto const events = vmGetEventList(*library.runtime, button);
        // The id is taken from the entry found here, so the button's event list has to contain
        // "clicked".
        auto const clicked = std::ranges::find(events, "clicked", &EventEntry::name);
        vmSetScriptSource(*library.runtime, button, clicked->id, TestLibrary::Stored(script));
        auto const window = library.Find("w_heir", "w_heir");
        // The instance is made after the script is stored and anew for each run, so no run starts
        // with the variables or properties of the one before.
        auto block = vmFillAttributes(*library.runtime, vmCreateDefaultInstance(*library.runtime, window));
        // Appended at the end, because the trigger below takes the first child to be the button.
        block.children.push_back(KindOf(SystemType::Timing).defaults);
        block.children.back().name = "log";
        ScriptRunner runner(*library.runtime, block, nullptr);
        notes.clear();
        runner.Trigger(block.children.front(), "clicked");
        for (auto const& message : runner.Messages())
            notes += message.script + " " + std::to_string(message.line) + ": " + message.text + " ";
        return notes;
    }

    TestLibrary library;
};

std::string Calls(std::string_view place, std::string_view function)
{
    return FormatText("%s: This script calls %s, which the preview does not run. ", place, function);
}

// The place is the script's name and a line, such as "clicked 3".
std::string Unknown(std::string_view place, std::string_view word)
{
    return FormatText("%s: The preview does not run this script: it knows no \"%s\". ", place, word);
}

}

TEST_F(ScriptRunnerTest, RunsCallsVariablesAndChoices)
{
    struct {
        // Some results by the numbers: long a = 1.7 keeps 1, and b = 1.50 - 0.6 = 0.9 keeps 0, so
        // the notes are 1, 0 and 0.5. A variable declared in a branch that is not taken still
        // exists with 0, hence a + 1 gives 1. A char keeps the first letter of 'xy'. The literal 1
        // fits both long and double, so uf_which(1) is refused, while a variable of type long
        // decides the choice.
        std::string body, noted;
    } const cases[] = {
        { "", "" },
        { "long a = 2, b; b = a + 3 -1 // four\nif b = 4 then log.Note(b)", "4 " },
        { "string s\nif s = '' then\nelseif s <> 'a' then\nlog.Note(1)\nelse\nlog.Note(2)\nend "
          "if\nlog.Note(3)",
            "3 " },
        { "if log.Note(&\n  \"~\"a~\"\", -1 ) <> 7 then log.Note(1) else log.Note('b' + \"c\")",
            "\"a\" -1 bc " },
        { "call super::clicked\nlog.Note(2)", "first 2 " },
        { "uf_add(20, log.Note(1)); parent.uf_add(1, 1)", "1 27 2 " },
        { "if true then\nif false then log.Note(1); else log.Note(2)\nend if", "2 " },
        { "if false then log.Note(1) elseif true then log.Note(2) else log.Note(3)", "2 " },
        { "if false then\nlong a = 5\nend if\nlog.Note(a + 1)", "1 " },
        { "if 0.1 + 0.2 = 0.3 then log.Note(1)", "1 " },
        { "if 1.1 + 2.2 - 3.3 = 0 and_more", Unknown("clicked 1", "and_more") },
        { "long a = 1.7, b; decimal c = 1.50\nb = c- 0.6\nlog.Note(a, -b, c-1)", "1 0 0.5 " },
        { "date d = 2026-12-31\nif d < 2027-01-01 then log.Note(d, 8:30:00)", "2026-12-31 08:30:00 " },
        { "date d = 2026-02-30", Unknown("clicked 1", "2026-02-30") },
        { "char c = 'xy'\nunsignedlong u = 1\nlog.Note(c + 'z', u-3)", "xz -2 " },
        { "long a = 5000000000",
            "clicked 1: This script was stopped: here a value is no long, or too large. " },
        { "double d\nuf_which('a'); uf_which(d); uf_which(1.7 = 1)",
            "clicked 2: uf_which needs 1 argument: string a. " },
        { "long a; double d\nuf_which('a'); uf_which(d); uf_which(a)", "text double 0 " },
        { "uf_which(1)",
            "clicked 1: The preview does not choose between uf_which (long a) and uf_which (double a). " },
        { "log.Note(1)\nlog.Note('a' + 1)",
            "clicked 2: The preview does not run this script: here a text meets a number. " },
        { "if log.Note(1) then",
            "clicked 1: The preview does not run this script: here stands no condition. " },
        { "call super::clicekd", Unknown("clicked 1", "clicekd") },
        { "long a\nuf_next(a)", Unknown("uf_next 1", "ref") + Calls("clicked 2", "uf_next") },
        { "log.Note(1)\n\nfor i = 1 to 3\nnext", Unknown("clicked 3", "for") },
        { "log.Note(1)\nif log.Note(1) = 1 then\ncb_1.text = 'a'\nend if",
            "clicked 3: The preview does not run this script: it neither reads nor sets properties, such as "
            "\"text\". " },
        { "log.Note(1, unknown)", Unknown("clicked 1", "unknown") },
        { "open(w_detail)", Unknown("clicked 1", "open") },
        { "log.Note(1)\nuf_add(1)", "clicked 2: uf_add needs 2 arguments: long a, long b. " },
        { "messagebox('Hello')", "clicked 1: MessageBox needs 2 arguments: string title, string text. " },
        { "messagebox('Hello', true)",
            "clicked 1: MessageBox needs 2 arguments: string title, string text. " },
        { "gs_1.GetItemString(1, 2)",
            "clicked 1: GetItemString needs 2 arguments: long row, string column. " },
        { "uf_self(1)", "clicked 1: uf_self needs no arguments. " },
        { "if true then\nlog.Note(1)",
            "clicked 2: The preview does not run this script: here a line ends too early. " },
    };
    // Both ways to write an event must give the same notes and the same line numbers.
    for (auto const& [body, noted] : cases)
        for (auto const* const frame : { "event clicked;%s\nend event", "on clicked;%s\nend on" })
            EXPECT_EQ(Run(FormatText(frame, body)), noted) << body;
    // The reason inside the called function is reported first, then the call that cannot run
    // because of it. The note at the start of uf_loop is not taken either.
    EXPECT_EQ(
        Run("on clicked;uf_loop()\nend on"), Unknown("uf_loop 2", "do") + Calls("clicked 1", "uf_loop"));
}

TEST_F(ScriptRunnerTest, EndsWhatNeverEnds)
{
    // uf_self nests without end. uf_twice(40) nests just 41 deep but would make 2^41 - 1 calls, so
    // a limit on depth alone would not stop it. The note after the call is missing from the
    // result, because the calling script ends as well.
    for (std::string const name : { "uf_self", "uf_twice" })
        EXPECT_EQ(
            Run(FormatText("on clicked;%s(%s)\nlog.Note(1)\nend on", name, name == "uf_self" ? "" : "40")),
            name + " 1: This script calls itself without end, and was stopped. ");
    // So many open brackets must lead to a message, however deep the expression nests.
    std::string const deep(100000, '(');
    EXPECT_EQ(Run("on clicked;log.Note" + deep + "1\nend on"),
        "clicked 1: The preview does not run this script: here too much lies one within the other. ");
    // The text doubles with each call, so 40 steps would make 2^40 letters out of one, with few
    // calls and little depth. The message names uf_double, where the text grows, and not the
    // caller.
    EXPECT_EQ(Run("on clicked;string s = 'a'\nuf_double(s, 40)\nlog.Note(1)\nend on"),
        "uf_double 1: This script was stopped: its texts are too long. ");
}
