/*
 * Checks by itself, without an editor or a window, what FindChoices() offers for a line, a caret
 * and some settings. Offered() writes every choice into the line and joins the results with "|",
 * so one string per case tells which choices there are, in what order, and how much of the line
 * each replaces. An empty string means that nothing is offered.
 */
#include "script/completion/CompletionChoices.h"

#include "script/texts/StatementFrames.h"

#include <gtest/gtest.h>

namespace {

constexpr unsigned usualPartial = 1887, usualType = 26567;

// The kinds show in the results: of_calc brings places for its two arguments, of_get just "( )",
// and ue_go the word "event" unless the line has it already.
std::vector<KnownName> const names {
    { "ls_name", NameKind::local, "string" },
    { "is_name", NameKind::instance, "string" },
    { "IS_NAME", NameKind::shared, "long" }, // hidden by the one before
    { "cb_ok", NameKind::field, "cb_ok" },
    { "sqlca", NameKind::global, "transaction" },
    { "of_calc", NameKind::function, "long", {}, { { "ai_a", "integer" }, { "as_b", "string" } } },
    { "of_get", NameKind::function, "long" },
    { "ue_go", NameKind::event },
};

std::string Offered(std::string line, CompletionSettings settings, bool isAsked) // "|" is the caret
{
    // Each line needs its caret sign: without one, find() gives npos and erase() throws.
    auto const column = line.find('|');
    line.erase(column, 1);
    std::vector<StatementFrame> const frames { { "if then",
                                                   "if /*condition*/ then\r\n\t/*action*/\r\nend if\r\n" },
        { "do while", "do while /*condition*/\r\nloop\r\n" }, { "do loop", "do \r\nloop while /*c*/\r\n" } };
    std::string result;
    // Each choice tells how many characters before the caret it replaces. In "x = is|" these are
    // 2, so "x = " is kept and "is_name" follows. What stands behind the caret is left out of the
    // result.
    for (auto const& choice : FindChoices(names, frames, { line, 0, column }, settings, isAsked))
        result += (result.empty() ? "" : "|") + line.substr(0, column - choice.replaced) + choice.text;
    return result;
}

}

// What the line becomes with each of the choices.
TEST(CompletionChoices, FitTheLineAndTheSettings)
{
    CompletionSettings const usual { .partial = usualPartial, .type = usualType };
    CompletionSettings const all { .partial = usualPartial, .type = usualType, .offersStatements = true };
    CompletionSettings const afterPoint { .partial = usualPartial | CompletionSettings::afterPointOnly,
        .type = usualType,
        .offersStatements = true };
    // Functions need the bits that are cleared here: without them both "of" and "uo_1.of_g" get
    // nothing.
    CompletionSettings const noMethods { .partial = usualPartial & ~0x300U, .type = usualType & ~4U };
    struct Case {
        char const* line;
        CompletionSettings const& settings;
        char const* offered;
        bool isAsked = false;
    };
    Case const cases[] = {
        { "x = is|", usual, "x = is_name" },
        { "x = IS_N| + 1", usual, "x = is_name" },
        { "of_calc(is|, ls_name)", usual, "of_calc(is_name" },
        { "of_calc(is_name)|", usual, "" },
        { "x = is|_", usual, "" },
        { "x = is_name|", usual, "" },
        { "x = a-is|", usual, "x = a-is_name" },
        { "of|", usual, "of_calc(/*integer ai_a*/, /*string as_b*/)|of_get( )" },
        { "of|", noMethods, "" },
        { "uo_1.of_g|", usual, "uo_1.of_get( )" },
        { "uo_1.of_g|", noMethods, "" },
        { "of_c| (1, as_b)", usual, "of_calc" },
        { "of_calc|(1, as_b)", usual, "" },
        { "uo_1.ls|", usual, "" },
        { "ue|", usual, "event ue_go( )" },
        { "cb_ok.event u|", usual, "cb_ok.event ue_go( )" },
        { "|", usual, "" },
        { "|", usual,
            "cb_ok|is_name|ls_name|of_calc(/*integer ai_a*/, /*string as_b*/)|of_get( )|event ue_go( )",
            true },
        { "is|", afterPoint, "", true },
        { "uo_1.is|", afterPoint, "uo_1.is_name" },
        { "\ti|", all, "\tif /*condition*/ then\r\n\t\t/*action*/\r\n\tend if\r\n|\tis_name" },
        { "do w|", all, "do while /*condition*/\r\nloop\r\n" },
        { "x = do|", all, "" },
    };
    for (auto const& [line, settings, offered, isAsked] : cases)
        EXPECT_EQ(Offered(line, settings, isAsked), offered) << line;
}
