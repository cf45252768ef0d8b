/*
 * Feeds broken and extreme sources to the loader and checks what it says about them. The first
 * test writes each text as w_x, loads it in a new runtime, and compares the reported line and
 * reason, then makes sure that the stored text is unchanged. The others build long chains of
 * objects in one transaction and try the limit on depth from both sides. Failures are read from
 * the runtime after the load that caused them.
 */
#include "tests/runtime/TestLibrary.h"

namespace {

// The line counts from 1. The reason is only a part of the expected message, so its wording may
// grow around it.
struct Case {
    std::string text;
    int line;
    char const* reason;
};

std::string Repeat(std::string_view text, int count)
{
    std::string result;
    while (count-- > 0)
        result += text;
    return result;
}

std::string const head = "global type w_x from window\n";

}

// Whatever a library holds: the object is refused with line and reason, and stays in the library as it is.
TEST(SourceFault, IsToldWithLineAndReason)
{
    Case const cases[] = {
        { "", 1, "own type is missing" },
        { "type a from window within b\nend type\n", 1, "own type is missing" },
        { "rubbish\n", 1, "\"rubbish\" begins no declaration" },
        { head + "end type\ntype a from window", 3, "\"end type\" is missing" },
        { head + "integer X = 1\nevent open;\nend event\n", 1, "\"end type\" is missing" },
        { head + "type variables\ninteger ii\nend variables\ntype a from tab within w_x\nend type\n", 4,
            "\"end type\" is missing" },
        { head + "end type\non w_x.create\nevent open;\nend event\non w_x.destroy\nend on\n", 3,
            "\"end on\" is missing" },
        { head + "end type\ntype variables\ninteger ii\nevent open;\nend event\ntype variables\n"
                + "end variables\n",
            3, "\"end variables\" is missing" },
        { head + "end type\n/* never ends", 3, "begins no declaration" },
        { head + "end type /* never ends\nevent open;\nend event\n", 1, "comment behind this has no end" },
        { head
                + "string Title = \"never ends\n"
                  "end type\n",
            2, "does not end in its line" },
        { head + "integer X = 99999999999\nend type\n", 2, "\"99999999999\" is no integer" },
        { head + "integer X = 1.5\nend type\n", 2, "is no integer" },
        { head + "integer X =\nend type\n", 2, "is no integer" },
        { head + "string X = \"1\"\nend type\n", 2, "X is not of type string" },
        { head + "integer Y = 1\n\ninteger Nothing = 1\nend type\n", 4, "window has no property Nothing" },
        { head + "WindowType WindowType = huge!\nend type\n", 2, "\"huge!\" is no value of WindowType" },
        { "global type w_x from nowhere\nend type\n", 1, "The class nowhere is missing" },
        { head + "end type\ntype a from checkbox within b\nend type\n", 3,
            "a lies within b, which is missing" },
        { head + "end type\ntype a from tab within b\nend type\ntype b from tab within a\nend type\n", 3,
            "a lies within itself" },
        { head + "end type\ntype a from tab within w_x\nend type\ntype A from tab within w_x\nend type\n", 5,
            "A is declared twice" },
        { head + "end type\n" + head + "end type\n", 3, "w_x is declared twice" },
        { "global type w_x from w_x\nend type\n", 1, "w_x is itself built from this object" },
        { "global type w_x from w_loop\nend type\n", 1, "is itself built from this object" },
        { head + "end type\ntype l from listbox within w_x\nstring Item[] = " + Repeat("{", 200'000)
                + "\nend type\n",
            4, "no text in quotes" },
        { head + "end type\n" + Repeat("type t from tab within t\n", 200'000), 3, "\"end type\" is missing" },
    };
    TestLibrary library;
    // Closes the circle for the case in which w_x comes from w_loop: each is then the other's
    // ancestor.
    library.Write("w_loop.srw", "global type w_loop from w_x\nend type\n");
    for (auto const& c : cases) {
        library.Write("w_x.srw", c.text);
        // Every case uses the name w_x, so the classes and the failure of the former case must not
        // be left in the runtime.
        library.Restart();
        // Enough to recognise the case; the longest texts would otherwise fill the output with
        // megabytes.
        auto const what = c.text.substr(0, 200);
        EXPECT_FALSE(vmLoadClass(*library.runtime, {}, "w_x", SystemType::Window)) << what;
        auto const& failure = vmGetSourceFailure(*library.runtime);
        EXPECT_EQ(failure.line, c.line) << what;
        EXPECT_NE(failure.reason.find(c.reason), std::string::npos) << what << "\n" << failure.reason;
        // The file holds CR LF, so the text has to be converted before it is compared.
        EXPECT_EQ(library.Read("w_x.srw"), TestLibrary::Stored(c.text)) << what;
    }
}

// u_0 is plain, and each later one holds an inner object of the one before. u_999 therefore
// contains 999 levels below itself and loads; u_1000 has one more and is refused.
TEST(SourceFault, UserObjectsInEachOtherHaveAnEnd)
{
    TestLibrary library;
    {
        auto const file = vmOpenLibrary(library.path, LibraryAccess::Write);
        // The transaction joins the 1010 writes. It has to be committed before the loads below,
        // which need the whole chain.
        LibraryTransaction all(*file);
        for (int i = 0; i < 1010; ++i) {
            auto const name = "u_" + std::to_string(i);
            library.Write(name + ".sru",
                "global type " + name + " from userobject\nend type\n"
                    + (i == 0 ? ""
                              : "type inner from u_" + std::to_string(i - 1) + " within " + name
                                + "\nend type\n"));
        }
        ASSERT_TRUE(all.Commit());
    }
    EXPECT_TRUE(vmLoadClass(*library.runtime, {}, "u_999", SystemType::UserObject));
    EXPECT_FALSE(vmLoadClass(*library.runtime, {}, "u_1000", SystemType::UserObject));
    auto const& failure = vmGetSourceFailure(*library.runtime);
    EXPECT_EQ(failure.line, 3);
    EXPECT_NE(failure.reason.find("inner is more than 1000 levels deep"), std::string::npos)
        << failure.reason;
}

// Two kinds of depth that are still allowed, tried one after the other: tabs within tabs in one
// window, and windows that descend from each other.
TEST(SourceFault, DeepNestsAndLongLinesOfAncestorsAreRead)
{
    constexpr int depth = 1000;
    TestLibrary library;
    auto text = head + "end type\ntype t0 from tab within w_x\nend type\n";
    // t0 is already there and the loop adds t1 to t989, which makes the 990 tabs counted below.
    for (int level = 1; level < 990; ++level)
        text += "type t" + std::to_string(level) + " from tab within t" + std::to_string(level - 1)
            + "\nend type\n";
    library.Write("w_x.srw", text);
    {
        auto const file = vmOpenLibrary(library.path, LibraryAccess::Write);
        LibraryTransaction all(*file);
        for (int level = 0; level < depth; ++level)
            library.Write("w_" + std::to_string(level) + ".srw",
                "global type w_" + std::to_string(level) + " from "
                    + (level == 0 ? "w_x" : "w_" + std::to_string(level - 1)) + "\nend type\n");
        ASSERT_TRUE(all.Commit());
    }
    auto const entry = library.Load("w_x");
    EXPECT_EQ(vmListClassesOfKind(*library.runtime, entry, SystemType::Tab).size(), 990u);
    // Takes the nest out of the common ancestor, so that the second part measures only the line of
    // descent from w_999 through w_0 to w_x. The Restart makes the runtime read the new text.
    library.Write("w_x.srw", head + "end type\n");
    library.Restart();
    EXPECT_EQ(vmGetSystemType(*library.runtime, library.Find("w_" + std::to_string(depth - 1), "w_999")),
        SystemType::Window);
}
