/*
 * Compares the stored text of a type with the one generated before and the one generated now, to
 * see which stored lines a merge drops and which it keeps.
 */
#include "platform/source/DeclarationMerge.h"

#include <gtest/gtest.h>

static std::string Type(std::string const& lines)
{
    return "type cb_1 from commandbutton within w_a\n" + lines + "end type\n";
}

// An address in a text is no comment.
TEST(DeclarationMerge, TellsWhatIsLost)
{
    // Tag and Enabled differ from the generated lines only in their blanks, so they are not lost.
    // The comment behind Text and the variable li_own were never generated, and so they are
    // reported.
    std::string const stored
        = Type("string Tag=\"http://a\"\nstring Text=\"b\" // why\ninteger li_own\nboolean Enabled=false\n"),
        before = Type("string Tag = \"http://a\"\nstring Text = \"b\"\nboolean Enabled = false\n"),
        now = Type("string Tag = \"http://a\"\nstring Text = \"c\"\nboolean Enabled = false\n");
    EXPECT_EQ(LostLines({ PieceKind::type, stored, before, now }),
        (std::vector<std::string> { "string Text=\"b\" // why\n", "integer li_own\n" }));
}

TEST(DeclarationMerge, OfLinesThatTellTheSameTheLastOneStays)
{
    auto const tag = [](std::string const& value) { return "string Tag = \"http://" + value + "\"\n"; };
    std::string const stored = Type(tag("a") + tag("b")), before = Type(tag("b")), now = Type(tag("c"));
    EXPECT_EQ(MergeDeclarations({ PieceKind::type, stored, before, now }), now);
}
