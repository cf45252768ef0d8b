#include "platform/compiler/Compiler.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// An application with a global variable, and a window with three instance variables and a button.
class ScriptCheck : public testing::Test {
protected:
    ScriptCheck()
    {
        library.Write("app.sra",
            "forward\nglobal type app from application\nend type\n"
            "global transaction sqlca\nend forward\n"
            "global type app from application\nend type\n");
        library.Write("w_a.srw",
            "global type w_a from window\nend type\n"
            "type variables\nlong a, b\nstring s\nend variables\n"
            "type cb_1 from commandbutton within w_a\nend type\n");
        application = library.Find("app", "app");
        window = library.Find("w_a", "w_a");
    }

    // The line, the kind unless it is an error, and the text of each message.
    std::string Judge(std::string_view text)
    {
        Compiler compiler(*library.runtime, &application);
        bool const isRight = cmpCompileScript(compiler, window, TestLibrary::Stored(text));
        cmpEndCompile(compiler);
        std::string result;
        bool hasError = false;
        for (auto const& message : compiler.Messages()) {
            constexpr char const* kinds[] = { "", "warning, ", "database, ", "information, ", "obsolete, " };
            result += (result.empty() ? "" : "\n") + std::to_string(message.line) + ": "
                + kinds[static_cast<int>(message.kind)] + message.text;
            hasError |= message.kind == MessageKind::error;
        }
        EXPECT_EQ(isRight, !hasError) << text;
        return result;
    }
    std::string JudgeBody(std::string_view body)
    {
        return Judge("event clicked;" + std::string(body) + "\nend event\n");
    }

    TestLibrary library;
    ClassRef application, window;
};

struct Case {
    std::string_view text, messages;
};

}

TEST_F(ScriptCheck, JudgesBodies)
{
    constexpr Case cases[] = {
        { "", "" },
        { "if a = 1 then // one\n/* nothing */\nelse\nClose(parent)\nend if", "" },
        { "if a = 1 then Beep(1) elseif a = 2 then Beep(2) else Beep(3)", "" },
        { "if a = 1 then\nfor b = 1 to 3\nBeep(1)\nend if", "2: Nothing ends the \"for\" that begins here." },
        { "Beep(1)\nend if", "2: Nothing begins what \"end if\" ends." },
        { "/* x /* y */\nend event\n*/ Beep(1)", "" },
        { "Beep(1)\n/* x /* y */ Beep(2)", "2: A comment begins here and never ends." },
        { "s = \"abc\nBeep(1)", "1: A text begins here and does not end in its line." },
        { "s = 'He said ~'no~', ~~ and \"yes\"'", "" },
        { "s = \"a\" + & // first\n\"b\"; a = 1", "" },
        { "a = 1 &", "1: Nothing follows \"&\"." },
        { "cb_1.Select(1)\nole_1.Object.Next = 5", "2: warning, ole_1 is not declared." },
        { "again: a = a + 1\nif a < 5 then goto again", "2: obsolete, \"goto\" is obsolete." },
        { "a = b-1\na = b- 1\na = b -1\na = 10-b", "" },
        { "do while a < 3\na++\nloop\ndo\na = a - 1\nloop until a = 0", "" },
        { "choose case a\ncase 1, 3 to 5\nBeep(1)\ncase else\nend choose", "" },
        { "try\nof_x()\ncatch (exception e)\nfinally\nBeep(1)\nend try", "" },
        { "long try = 1, update\nupdate = try", "" },
        { "select name into :s\nfrom t where id = :a;\nif a = 1 then rollback;", "" },
        { "delete from t where x = 1\nBeep(1)", "1: The SQL statement that begins here has no \";\"." },
        { "strng t\ntottal = 1", "1: strng is not defined.\n2: warning, tottal is not declared." },
        { "if /*condition*/ then\n/*action*/\nend if", "1: Here stands no condition." },
        { "Beep(1)\nend event\nBeep(2)", "2: \"end event\" can only be the last line." },
    };
    for (auto const& [body, messages] : cases)
        EXPECT_EQ(JudgeBody(body), messages) << body;
}

TEST_F(ScriptCheck, JudgesWholeTexts)
{
    constexpr Case cases[] = {
        { "type variables\nprivate:\ndecimal {2} id_a = 1.5, id_b[]\ndecimal {19} id_c\nend variables",
            "3: Decimal positions must be between 0 and 18." },
        { "global subroutine f_x (ref long al_a, ...) throws exception;\nend function", "" },
    };
    for (auto const& [text, messages] : cases)
        EXPECT_EQ(Judge(text), messages) << text;
}
