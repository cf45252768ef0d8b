#include "platform/compiler/Compiler.h"

#include <gtest/gtest.h>

namespace {

// What is wrong with the body of an event: the line and its message for each.
std::string Judge(std::string_view body)
{
    Runtime runtime;
    Compiler compiler(runtime);
    bool const isRight
        = cmpCompileScript(compiler, {}, "event clicked;" + std::string(body) + "\r\nend event\r\n");
    cmpEndCompile(compiler);
    std::string result;
    for (auto const& message : compiler.Messages())
        result += (result.empty() ? "" : "\n") + std::to_string(message.line) + ": " + message.text;
    EXPECT_EQ(isRight, result.empty()) << body;
    return result;
}

}

TEST(ScriptCheck, TellsWhatIsWrong)
{
    struct Case {
        std::string_view body, messages;
    };
    constexpr Case cases[] = {
        { "", "" },
        { "/* x /* y */\nend event\n*/ Beep(1)", "" },
        { "Beep(1)\n/* x /* y */ Beep(2)", "2: A comment begins here and never ends." },
        { "s = \"abc\nBeep(1)", "1: A text begins here and does not end in its line." },
        { "s = 'He said ~'no~', ~~ and \"yes\"'", "" },
    };
    for (auto const& [body, messages] : cases)
        EXPECT_EQ(Judge(body), messages) << body;
}
