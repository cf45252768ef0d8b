/*
 * Checks how SplitScript cuts a script into header, body and last line, also where one of them is
 * missing.
 */
#include "platform/source/ScriptParts.h"

#include <gtest/gtest.h>

TEST(ScriptParts, BodyBeginsAndEnds)
{
    struct Case {
        char const *text, *header, *body, *lastLine;
    };
    // The line break just before the last line belongs to no part, but further ones stay in the
    // body, as around "a = 1". A header without a semicolon takes its own line break along.
    // Without an end line the rest is body and the last line is empty.
    constexpr Case cases[] = {
        { "event open;Beep(1)\r\nend event\r\n", "event open;", "Beep(1)", "end event\r\n" },
        { "event open;Beep(1)\nend event", "event open;", "Beep(1)", "end event" },
        { "event open;\r\nend event\r\n", "event open;", "", "end event\r\n" },
        { "event open\r\nend event", "event open\r\n", "", "end event" },
        { "event open;\r\n\r\na = 1\r\n\r\nend event // done\r\n\r\n", "event open;", "\r\n\r\na = 1\r\n",
            "end event // done\r\n\r\n" },
        { "event /* ; */ open;x = \"end\"\r\nend event", "event /* ; */ open;", "x = \"end\"", "end event" },
        { "type variables\r\nlong il_a\r\nend variables\r\n", "type variables\r\n", "long il_a",
            "end variables\r\n" },
        { "event open;Beep(1)", "event open;", "Beep(1)", "" },
        { "", "", "", "" },
    };
    for (auto const& each : cases) {
        auto const parts = SplitScript(each.text);
        EXPECT_EQ(parts.header, each.header) << each.text;
        EXPECT_EQ(parts.body, each.body) << each.text;
        EXPECT_EQ(parts.lastLine, each.lastLine) << each.text;
    }
}
