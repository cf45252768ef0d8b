/*
 * Checks the colouring of script text by comparing an instance that has followed a long run of
 * random edits with a new one that reads the same text. Both must agree after every edit, so no
 * list of expected colours is needed. The remaining tests use small fixed texts to pin down when
 * an exception word counts as a word and how brackets are paired.
 */
#include "platform/editor/ScriptColours.h"

#include <gtest/gtest.h>

#include <random>

namespace {

using Parts = std::vector<std::pair<std::size_t, Colour>>;

Parts ColoursOf(ScriptColours& colours, std::size_t line)
{
    Parts parts;
    for (auto const& part : colours.Of(line, {}))
        parts.emplace_back(part.end, part.colour);
    return parts;
}

// After any change the colours are those of the same text, read anew.
TEST(ScriptColours, FollowEveryChange)
{
    // The fixed seed repeats the same edits on each run, so the step number printed on failure is
    // enough to find the case again.
    std::mt19937 random(3);
    auto const pick = [&](std::size_t count) { return random() % count; };
    static constexpr char const* pieces[]
        = { "/*", "*/", "\"", "&\r\n", "\r\n", "\r\n\r\n", "// ", "if a then", "'&\r\n", "" };
    TextLines lines(TextLines::Kind::severalLines);
    ScriptColours colours(lines);
    for (int i = 0; i < 4000; ++i) {
        auto from = pick(lines.Text().size() + 1), to = pick(lines.Text().size() + 1);
        from = lines.Border(std::min(from, to));
        to = lines.Border(std::min(std::max(from, to), from + pick(12)));
        std::string_view const by = pieces[pick(std::size(pieces))];
        // Has to be read before Replace, because Follow needs the line count from before the edit
        // together with line numbers from after it.
        auto const formerCount = lines.Count();
        lines.Replace(from, to, by);
        colours.Follow(lines.LineOf(from), lines.LineOf(from + by.size()), formerCount);

        ScriptColours fresh(lines);
        auto const line = pick(lines.Count());
        ASSERT_EQ(ColoursOf(colours, line), ColoursOf(fresh, line)) << i;
    }
}

TEST(ScriptColours, TheWordsOfExceptionsMayBeNames)
{
    TextLines lines(TextLines::Kind::severalLines);
    for (auto const& [line, isWord] :
        { std::pair("\tcatch", true), { "end try", true }, { "if a then throw", true }, { "long try", false },
            { "a = catch", false }, { "a.throw", false } }) {
        lines.SetText(line);
        ScriptColours colours(lines);
        auto const parts = colours.Of(0, {});
        // The word in question is the last one of each text, and its colour is in the part before
        // the final one.
        EXPECT_EQ(parts[parts.size() - 2].colour == TextColours().words, isWord) << line;
    }
}

TEST(ScriptColours, BracketsFindTheirPartners)
{
    TextLines lines(TextLines::Kind::severalLines);
    // The bracket at 9 is inside the string, so the one at 1 pairs with 11. The one at 14 has
    // nothing left to pair with.
    lines.SetText("f(a[1], \")\")\r\n)");
    ScriptColours colours(lines);
    EXPECT_EQ(colours.FindPartner(1, 0, 2), 11u);
    EXPECT_EQ(colours.FindPartner(11, 0, 2), 1u);
    EXPECT_EQ(colours.FindPartner(3, 0, 2), 5u);
    EXPECT_EQ(colours.FindPartner(14, 0, 2), std::nullopt);
}

}
