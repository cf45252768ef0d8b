/*
 * Checks that IsWholePiece accepts a text only if it is one event that ends once, at its end.
 */
#include "platform/source/SourceSections.h"

#include <gtest/gtest.h>

TEST(SourceSections, KnowWhereAPieceEnds)
{
    struct Case {
        std::string_view text;
        bool isWhole;
    };
    constexpr Case cases[] = {
        { "event open;\r\nend event\r\n", true },
        { "event open;\nend event // done", true },
        { "event open;\n/* a /* b */\nend event\n*/\nend event\n", true },
        { "event open;\ns = \"a /* &\nend event\"\nend event\n", true },
        { "event open;\ns = \"/*\"\nend event\n", true },
        { "event open;\n/* a /* b */\nend event\n", false },
        { "event open;\nend event\nend event\n", false },
        { "event open;\nend event\nevent close;\nend event\n", false },
        { "event open;", false },
        { "function long f ();\nend function\n", false },
        { "", false },
    };
    for (auto const& [text, isWhole] : cases)
        EXPECT_EQ(IsWholePiece(text, PieceKind::event), isWhole) << text;
}
