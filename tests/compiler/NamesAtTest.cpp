/*
 * Checks which names cmpNamesAt offers at a caret inside a script, and what it tells about them.
 * The fixture writes a small library with an application that declares the global sqlca, a
 * function, a class, and a window w_a derived from w_base. At() puts a line of script into an
 * event of w_a, or of another class passed to it, and returns the names for that place. The tests
 * then look up single names in the result or read it in its order.
 */
#include "platform/compiler/NamesAt.h"

#include "platform/CodePage.h"
#include "tests/runtime/TestLibrary.h"

#include <algorithm>

namespace {

class NamesAt : public testing::Test {
protected:
    NamesAt()
    {
        library.Write("app.sra",
            "forward\nglobal type app from application\nend type\n"
            "global transaction sqlca\nend forward\n"
            "global type app from application\nend type\n");
        library.Write("f_add.srf",
            "global type f_add from function_object\nend type\n"
            "global function long f_add (long al_one)\nreturn al_one\nend function\n");
        library.Write("n_car.sru",
            "global type n_car from nonvisualobject\nend type\n"
            "type variables\nn_car inv_next\nprivate long il_secret\nlong __hidden\nend variables\n"
            "public function n_car of_next (long al_by);return inv_next\nend function\n");
        // Private members stand beside public ones, so a test on the derived w_a can tell an
        // inherited name from one it may not see: il_base and Stop are expected there, il_private
        // and Hidden are not. The comment and blank line between the prototypes must not hide
        // Stop, which follows them.
        library.Write("w_base.srw",
            "global type w_base from window\nend type\n"
            "type variables\nlong il_base\nprivate long il_private\nend variables\n"
            "type prototypes\nfunction long GetTick (long al_a) library \"clock\"; // or\n\n"
            "private subroutine Hidden () library \"clock\"\nsubroutine Stop () library \"clock\"\nend "
            "prototypes\n"
            "public function boolean of_base ();return true\nend function\n");
        library.Write("w_a.srw",
            "global type w_a from w_base\nend type\n"
            "type variables\nn_car inv_car\nn_car inv_cars[]\nprivate string is_own\nend variables\n"
            "shared variables\nlong sl_count\nend variables\n"
            "event ue_go ( string as_where );\nend event\n"
            "type cb_1 from commandbutton within w_a\nend type\n");
        application = library.Find("app", "app");
        window = library.Find("w_a", "w_a");
    }

    // The line follows the event heading directly, so as_where is in scope as an argument. The bar
    // is found in the whole text and then taken out, which leaves caret as the offset where it
    // stood. A line without a bar would make find return npos and erase throw.
    std::vector<KnownName> At(std::string_view line, ClassRef object = {}) // "|" is the caret
    {
        auto text
            = TestLibrary::Stored("event ue_go ( string as_where );" + std::string(line) + "\nend event\n");
        auto const caret = text.find('|');
        text.erase(caret, 1);
        Compiler compiler(*library.runtime, &application);
        return cmpNamesAt(compiler, object ? object : window, text, caret);
    }

    TestLibrary library;
    ClassRef application, window;
};

struct Case {
    std::string_view line;
    // Words separated by single blanks; an empty string checks nothing on that side.
    std::string_view offered, notOffered; // some names
};

}

TEST_F(NamesAt, KnowsWhatCanStandAtThePlace)
{
    constexpr std::string_view plain
        = "as_where il_base is_own cb_1 title sl_count sqlca of_base ue_go f_add MessageBox";
    constexpr std::string_view car = "inv_next of_next";
    // Where a new name is being typed, the plain names must stay away: "long |" gets none of them,
    // but "ls_b = as|" is a value again and does. Before a dot the type of the whole expression
    // counts: inv_cars[...] leads past its brackets to n_car and of_next(1) to its return type,
    // while of_next without a call gives no members. After super the search starts at w_base, so
    // inv_car of w_a is not expected.
    constexpr Case cases[] = {
        { "|", plain, "il_private __hidden ll_a" },
        { "long ll_a\nll_|", "ll_a as_where", "" },
        { "// long ll_a\nif is|", plain, "ll_a" },
        { "return |", plain, "" },
        { "Beep(|", plain, "" },
        { "long |", "", plain },
        { "string ls_|", "", plain },
        { "string ls_a, ls_b|", "", plain },
        { "string ls_a = as_where, ls_b = as|", plain, "" },
        { "// |", "", plain },
        { "/* x */ |", plain, "" },
        { "/* |", "", plain },
        { "is_own = \"|", "", plain },
        { "long ll_a = 1.|", "", plain },
        { "nobody.|", "", plain },
        { "this.|", "il_base cb_1 title of_base", "as_where sqlca il_private" },
        { "inv_car.|", car, "il_secret __hidden il_base" },
        { "inv_car.in|", car, "" },
        { "x = inv_cars[1 + UpperBound(a, 2)].|", car, "" },
        { "inv_car.of_next(1).inv_next.of_next (2) .|", car, "" },
        { "inv_car.of_next.|", "", car },
        { "n_car lnv_a; lnv_a.|", car, "" },
        { "cb_1.|", "text clicked width", "title" },
        { "w_a.|", "il_base title", "" },
        { "sqlca.|", "constructor", "title" },
        { "super.|", "il_base of_base GetTick Stop", "inv_car Hidden" },
        { ").|", "", plain },
        { "].).|", "", plain },
    };
    auto const each = [](std::string_view words, auto const& act) {
        while (!words.empty()) {
            // For "ll_a as_where" end is 4 and five characters are removed. At the last word find
            // gives npos, and both uses of min keep the cut inside the text.
            auto const end = std::min(words.find(' '), words.size());
            act(words.substr(0, end));
            words.remove_prefix(std::min(end + 1, words.size()));
        }
    };
    for (auto const& [line, offered, notOffered] : cases) {
        auto const names = At(line);
        auto const isThere = [&](std::string_view word) {
            return std::ranges::any_of(names, [&](auto const& name) { return SameName(name.name, word); });
        };
        each(offered, [&](auto word) { EXPECT_TRUE(isThere(word)) << line << ": " << word; });
        each(notOffered, [&](auto word) { EXPECT_FALSE(isThere(word)) << line << ": " << word; });
    }
}

TEST_F(NamesAt, TellsKindTypeAndArguments)
{
    auto const names = At("|", library.Find("w_a", "cb_1"));
    // A name that is not there gives an empty KnownName, so the comparison fails in the test
    // instead of reading past the end.
    auto const find = [&](std::string_view name) {
        auto const found
            = std::ranges::find_if(names, [&](auto const& each) { return SameName(each.name, name); });
        return found == names.end() ? KnownName() : *found;
    };
    EXPECT_EQ(find("sqlca").kind, NameKind::global);
    EXPECT_EQ(find("inv_car").type, "n_car") << "of the window round the button";
    EXPECT_EQ(find("f_add").type, "long");
    ASSERT_EQ(find("f_add").arguments.size(), 1U);
    EXPECT_EQ(find("f_add").arguments[0].name, "al_one");
    EXPECT_EQ(find("text").kind, NameKind::field);
    EXPECT_TRUE(find("GetTick").isExternal);
    EXPECT_EQ(find("GetTick").type, "long");
}

TEST_F(NamesAt, HasAFunctionOnceFromTheFirstLibraryThatHasIt)
{
    auto const later = (library.folder / "later.kvl").string();
    ASSERT_TRUE(vmCreateLibrary(later));
    for (std::string const name : { "f_add", "f_more" }) {
        auto const text = "global type " + name + " from function_object\nend type\nglobal function string "
            + name + " (string as_text)\nreturn as_text\nend function\n";
        ASSERT_TRUE(vmLibWriteEntry(
            *vmOpenLibrary(later, LibraryAccess::Write), name + ".srf", TestLibrary::Stored(text)));
    }
    // The new library goes behind the one that already has f_add, so its string version must lose
    // to the long one, while f_more is found there alone.
    library.runtime->libraryList.push_back(later);
    std::string found;
    for (auto const& name : At("|"))
        if (name.name.starts_with("f_"))
            found += name.type + ' ' + name.name + ' ' + name.arguments.at(0).name + ", ";
    // The text also fixes the order of the result: f_add of the first library comes before f_more.
    EXPECT_EQ(found, "long f_add al_one, string f_more as_text, ");
}
