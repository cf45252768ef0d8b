/*
 * Compiles small scripts and compares the messages of the compiler, with their lines and kinds, to
 * the expected text. Judge() takes a whole script or declaration block; JudgeBody() wraps a body
 * into a clicked event and passes it on. Both work on the fixture's window, which a test may
 * replace by another class. Further tests feed very large or broken texts, check the windows of
 * the sample folder, and collect local declarations without a library.
 */
#include "platform/compiler/Compiler.h"
#include "platform/compiler/Statements.h"
#include "tests/SourceFolder.h"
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
        // The names are chosen for the cases below: a, b and s are variables that bodies use
        // without declaring them, and cb_1 is a part of the window. s_a holds an s_b, which is
        // declared after it, so k.inner.y needs a type that stands further down in the source.
        library.Write("w_a.srw",
            "global type w_a from window\nend type\n"
            "type variables\nlong a, b\nstring s\nend variables\n"
            "type cb_1 from commandbutton within w_a\nend type\n"
            "type s_a from structure\nlong x\ns_b inner\nend type\n"
            "type s_b from structure\nlong y\nend type\n");
        application = library.Find("app", "app");
        window = library.Find("w_a", "w_a");
    }

    // The line, the kind unless it is an error, and the text of each message.
    std::string Judge(std::string_view text)
    {
        // A fresh Compiler for each text keeps messages of one case out of the next; the library
        // and its runtime stay shared within a test.
        Compiler compiler(*library.runtime, &application);
        bool const isRight = cmpCompileScript(compiler, window, TestLibrary::Stored(text));
        // The compile is ended before the messages are read, so they have to outlive this call.
        cmpEndCompile(compiler);
        std::string result;
        bool hasError = false;
        for (auto const& message : compiler.Messages()) {
            // Indexed by the number of the message kind, so the order here must follow that of
            // MessageKind, and a further kind would need an entry too. An error has the empty
            // prefix.
            constexpr char const* kinds[] = { "", "warning, ", "database, ", "information, ", "obsolete, " };
            result += (result.empty() ? "" : "\n") + std::to_string(message.line) + ": "
                + kinds[static_cast<int>(message.kind)] + message.text;
            hasError |= message.kind == MessageKind::error;
        }
        // The return value and the messages must agree: true goes with warnings, database,
        // information and obsolete messages, false with at least one error.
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

// Expected messages are joined by line breaks in the order the compiler gives them; an empty text
// means that it has nothing to say.
struct Case {
    std::string_view text, messages;
};

}

TEST_F(ScriptCheck, KnowsMenusAndTheirWindows)
{
    library.Write("m_a.srm",
        "global type m_a from menu\nend type\ntype m_file from menu within m_a\nend type\n"
        "type m_open from menu within m_file\nend type\n");
    window = library.Find("m_a", "m_a");
    EXPECT_EQ(JudgeBody("ParentWindow.Title = \"Orders\"\nClose(ParentWindow)\nmenu k\nk = m_a.Item[1]\n"
                        "k.m_new.Enabled = m_a.m_file.m_open.Enabled\nm_a.m_file.m_new.Enabled = true"),
        "6: warning, m_file has no property, variable or part named m_new.");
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

TEST_F(ScriptCheck, AcceptsWhatIsRight)
{
    // These bodies must give no message of any kind, warnings included. Several sit close to a
    // mistake: a variable used above its declaration, a line break or semicolon inside an SQL
    // text, an "&" that continues a string in its middle, and an "else" that belongs to the inner
    // of two one-line ifs. Members of any, olecontrol and visualcontrol variables pass unjudged,
    // since the declared type does not settle what the object has. Unknown functions such as
    // cb_1.of_zz(1) pass as well.
    constexpr std::string_view bodies[] = {
        "if a = 1 then if b = 2 then Beep(1) else Beep(2) else Beep(3)",
        "if a = 1 then return else b = 3",
        "if a = 1 then Beep(1); else Beep(2)",
        "if a = 1 then\nelseif b = 2 then a = 3\nelse a = 4\nend if",
        "if a = 1 then\nelse if b = 2 then\nend if\nend if",
        "a += 1; a -= 1; a-=1; a--; a++; a *= b; a /= 3",
        "a = b-1.5; a = sqlca.m_-.x; a = sqlca.a- 1; a = 1.5e3 + 3e+2 + .5",
        "a[] = {1, 2}; a = UpperBound(a[]); s = {}; a = -b ^ 2; ::a = 1",
        "a = 2002-01-31; s = 12:30:15.250; s = Right!; a = null; a = not (a <> b and b >= 2)",
        "cb_1.event ue_go(1); post f(); this.post event ue_x(); dynamic f(); trigger event clicked()",
        "call super::clicked; call w_a`cb_1::clicked; super::f(); w_a::f(); this.create(1)",
        "w_a w\nw = create w_a; w = create using s; destroy w; destroy(w)",
        "for a = 1 to 10 step 2\ncontinue\nexit\nnext a\ndo until a = 1\nloop while a = 2",
        "choose case s\ncase \"a\" to \"b\", is > \"c\"\nend choose",
        "try\nthrow create exception\ncatch (exception e)\nthrow e\nend try",
        "try\nBeep(1)\ncatch (exception e)\nend try\ntry\nBeep(2)\ncatch (exception e)\nend try",
        "halt close; halt; return a",
        "commit using sqlca;\ncommit\nrollback;\nexecute immediate :s using sqlca;",
        "declare c cursor for select a from t;\nopen c;\nfetch c into :a;\nclose c;",
        "update t set a = 'it''s' where b = \"x;y\" or c = 'two\nlines;';\nOpen(w_a); Close(this)",
        "decimal {2} d = 1.5, e[]; blob{100} l; constant long MAX = 5; long k[MAX], m[-5 to 5, 3]",
        "late = 1\nlong late",
        "open dynamic c using :a;",
        "choose case a\n// none yet\nend choose\nchoose case a\ncase else\nif a = 1 then\nend if\nend choose",
        "a[-1] = 5; cb_1.x = 5; f().x++; string long\nlong = s; for a[1] = 1 to 2\nnext",
        "cb_1.Text = s; this.cb_1.Enabled = true; parent.x = w_a.Title; w_a.cb_1.x = cb_1.width-cb_1.x",
        "s_a k[]\nk[cb_1.x].inner.y = k[1].x - 1; cb_1.f().zz = 1; cb_1.of_zz(1); sqlca.zz = 1",
        "any k\nolecontrol o\nvisualcontrol v\nk.y = 1; o.Object.Next = 5; v.zz = 1",
        "s = \"long &\nmore\" + & /* comment */\n\"end\"",
    };
    for (auto const body : bodies)
        EXPECT_EQ(JudgeBody(body), "") << body;
}

TEST_F(ScriptCheck, TellsEachMistakeOnce)
{
    constexpr Case cases[] = {
        { "if a = 1\nBeep(1)\nend if", "1: \"then\" is missing." },
        { "if a = 1 then\nif b = 1 Beep(1)\nend if", "2: \"then\" is missing." },
        { "if b = = 1 then\nBeep(1)\nend if", "1: \"=\" does not belong here." },
        { "if a = 1 then\nelse\nelse\nend if", "3: \"else\" does not belong here." },
        { "for a = 1 10\nnext", "1: \"to\" is missing." },
        { "case 1", "1: Nothing begins what \"case\" continues." },
        { "f(a\nf(a))", "1: The closing bracket is missing.\n2: \")\" does not belong here." },
        { "a = b +\na = 1 2\nthen",
            "1: Here stands no value.\n2: \"2\" does not belong here.\n"
            "3: \"then\" does not belong here." },
        { "long if", "1: if is a reserved word." },
        { "\xE4 = 1\ns = \x93text\x94",
            "1: warning, \xE4 is not declared.\n2: \"\x93text\x94\" does not belong here." },
        { "f(a, )", "1: warning, An argument is left out here." },
        { "a", "1: warning, This statement has no effect." },
        { "exit", "1: warning, \"exit\" stands in no loop." },
        { "goto x", "1: obsolete, \"goto\" is obsolete.\n1: warning, There is no label x." },
        { "true = 5\nnull = 5\nthis = 5\nf() = 5\nlong = 5\n-a = 5\nRight!++",
            "1: Here stands no variable.\n2: Here stands no variable.\n3: Here stands no variable.\n"
            "4: Here stands no variable.\n5: Here stands no variable.\n6: Here stands no variable.\n"
            "7: Here stands no variable." },
        { "choose case a\nBeep(1)\nif a = 1 then\nend if\ncase 1\ncase else\ncase 2\nBeep(1)\nend choose",
            "2: \"Beep\" does not belong here.\n7: \"case\" does not belong here." },
        { "cb_1.txt = s\ns = cb_1.txt\ns_a k\na = k.inner.x + this.cb_2.x + cb_1.widht-cb_1.y",
            "1: warning, cb_1 has no property, variable or part named txt.\n"
            "4: warning, inner has no property, variable or part named x.\n"
            "4: warning, this has no property, variable or part named cb_2.\n"
            "4: warning, cb_1 has no property, variable or part named widht." },
        { "a = 2002-13-45\na = create w_b",
            "1: warning, 2002-13-45 is no date.\n2: warning, w_b is not defined." },
        { "long k[3 to 1], k", "1: warning, These bounds make no array.\n1: warning, k is declared twice." },
        { "delete from t where x = :zz;", "1: database, zz is not declared." },
        { "long width", "1: information, width also exists outside this script; here the local one counts." },
        { "select a\nend event\nfrom b;", "2: \"end event\" can only be the last line." },
    };
    for (auto const& [body, messages] : cases)
        EXPECT_EQ(JudgeBody(body), messages) << body;
}

TEST_F(ScriptCheck, JudgesWholeTexts)
{
    constexpr Case cases[] = {
        { "type variables\nprivate:\ndecimal {2} id_a = 1.5, id_b[]\ndecimal {19} id_c\nend variables",
            "3: Decimal positions must be between 0 and 18." },
        { "type variables\nlong x long\nlong y, y = z\nend variables",
            "1: \"long\" does not belong here.\n2: warning, y is declared twice.\n2: warning, z is not "
            "declared." },
        { "global subroutine f_x (ref long al_a, ...) throws exception;\nend function", "" },
        { "global subroutine f_x ();Beep(1)\nend function", "2: \"end subroutine\" is missing." },
        { "public function decimal {19} f (blob {100} k);return k\nend function\n",
            "1: Decimal positions must be between 0 and 18." },
        { "public function decimal {2} f (long k, readonly string l[]);return k\nend function\n", "" },
        { "public function strng f (lng k, long k, long if) throws q,corba_x;return k\nend function\n",
            "1: Return type is not defined.\n1: Argument type lng is not defined.\n1: Argument name k is a "
            "duplicate.\n1: Argument name if is a reserved word.\n1: Exception q is not valid." },
        { "public function long if (long width);return 1\nend function\n",
            "1: Function name is a reserved word.\n1: information, Argument name 1 conflicts with an "
            "existing "
            "property in this object.  The argument value will take precedence in this script." },
        { "event w_a::ue_x (long k);call super::ue_x;a = k\nend event", "" },
        { "on w_a.create\nthis.cb_1=create cb_1\nend on\n", "" },
        { "event clicked;if a = 1 then\nend if\n", "3: \"end event\" is missing." },
        { "type prototypes\nfunction long f (long k) library \"x.dll\" alias for \"y\"\nfunction long g ()\n"
          "subroutine h () library \"x\" y\nend prototypes\n",
            "2: \"library\" is missing.\n3: \"y\" does not belong here." },
        { "type prototypes\nfunction long sp_y (long a) rpcfunc alias for \"dbo.y\"\nend prototypes\n", "" },
        { "type s_x from structure\nstring if\nlong A\nlong a\nlong a\ns_x b\nlong s_x\nend type\n",
            "4: Duplicate variable name.\n5: The variable type cannot be that of the structure.\n6: The "
            "variable "
            "name cannot be the same as the structure name." },
        { "rubbish", "1: Here stands no event or function." },
        { "event a:b;\nend event\n", "1: Here stands no name." },
    };
    for (auto const& [text, messages] : cases)
        EXPECT_EQ(Judge(text), messages) << text;
}

// Size and depth must not bring the compiler down. 100,000 nested ifs, loops or brackets would
// exhaust the stack of a parser that calls itself for each level, and the long sum does the same
// for one that walks a deep tree of operators.
TEST_F(ScriptCheck, StandsAnyText)
{
    auto const repeat = [](std::string_view text, int count) {
        std::string result;
        while (count-- > 0)
            result += text;
        return result;
    };
    constexpr int many = 100'000;
    // The fields are std::string because one body contains a null byte. Its literal is given with
    // its length, 7 for the body and 28 for the message, since the text would otherwise stop at
    // that byte.
    struct {
        std::string body, firstMessage;
    } const cases[] = {
        { repeat("if a = 1 then\n", many) + repeat("end if\n", many), "" },
        { repeat("do\n", many) + repeat("end if\n", many), "1: Nothing ends the \"do\" that begins here." },
        { "a = " + repeat("(", many) + "1" + repeat(")", many), "" },
        { "a = " + repeat("f(a[{", many), "1: Here stands no value." },
        { repeat("/*", many), "1: A comment begins here and never ends." },
        { "a = \"" + repeat("x", 1'000'000), "1: A text begins here and does not end in its line." },
        { "a = b" + repeat(" + b", 250'000), "" },
        { repeat("& ", many) + "a", "1: \"&\" does not belong here." },
        { std::string("a = \0 1", 7), std::string("1: \"\0\" does not belong here.", 28) },
        { repeat("long k\n", many), "2: warning, k is declared twice." },
    };
    for (auto const& [body, firstMessage] : cases) {
        auto const messages = JudgeBody(body);
        // Such a text can give a great many messages, so the first one alone is compared; with a
        // single message find gives npos and substr takes it whole. The failure output shows the
        // first 40 characters of the body instead of up to a million.
        EXPECT_EQ(messages.substr(0, messages.find('\n')), firstMessage) << body.substr(0, 40);
    }
}

TEST_F(ScriptCheck, FindsNothingWrongInTheSamples)
{
    auto const samples = library.path + ".samples";
    // Nothing below makes sense without the imported library, so a failed import ends the test
    // here with the reason.
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/samples", samples)) << LibraryFailure();
    // The list is replaced, not extended, so classes are looked up in the samples and not in the
    // small library of the fixture. The application found earlier is still the one given to the
    // compiler.
    library.runtime->libraryList = { samples };
    Compiler compiler(*library.runtime, &application);
    // The pattern picks the window entries. One compiler serves the whole loop, so each window's
    // messages are read and its compile ended before the next is loaded.
    for (auto const& entry : vmLibEnumEntries(*vmOpenLibrary(samples, LibraryAccess::Read), ".srw$")) {
        cmpCheckScripts(compiler, library.Load(WithoutExtension(entry)));
        // A message of any kind is a failure here, even a mere warning or hint.
        for (auto const& message : compiler.Messages())
            ADD_FAILURE() << entry << ", " << message.object << ", " << message.script << ", " << message.line
                          << ": " << message.text;
        cmpEndCompile(compiler);
    }
}

TEST(LocalVariables, AreFoundWithTheirTypes)
{
    // The second field of Case holds the expected declarations here, not messages. Unfinished code
    // must still give what can be read: "long a = ), b" yields a, loses b after the stray bracket,
    // and the next line yields c again. With nested comments only d is left, because "long c"
    // stands in the outer comment and "long e" behind //. An array keeps the name of its element
    // type.
    constexpr Case cases[] = {
        { "integer a, b; string s", "integer a, integer b, string s" },
        { "a = b + c", "" },
        { "decimal {2} d\nlong a[10] = {1, 2}, b", "decimal d, long a, long b" },
        { "/* long a /* long b */ long c */ long d // long e", "long d" },
        { "long a\n/* long b", "long a" },
        { "long a = ), b\nlong c\ns = \"~", "long a, long c" },
        { "if a = 1 then long b\ncb_1.", "long b" },
    };
    for (auto const& [body, expected] : cases) {
        std::string found;
        for (auto const& [type, variable] : CollectDeclarations(body))
            found.append(found.empty() ? "" : ", ").append(type.name).append(" ").append(variable.name);
        EXPECT_EQ(found, expected) << body;
    }
}
