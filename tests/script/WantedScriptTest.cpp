/*
 * Stores an object with a button, gives it two overloads of a function and some shared variables,
 * and asks its painter by window messages to show scripts that are named by pairs of key and
 * value. DescribeObject fills the request, the names in it are replaced, and ActivateObject hands
 * it back. The title, the caret line and the message tell what was found. The cases share one
 * view, so a request that fails must leave there what the case before it had opened.
 */
#include "platform/runtime/Source.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "surface/saving/Saving.h"
#include "tests/script/ScriptBench.h"

// A search, the compiler or the last session names a script; the painter that holds the object shows it.
TEST_F(ScriptBench, ANamedScriptIsShown)
{
    ASSERT_TRUE(SaveObject(record, { "w_a", library.path }));
    auto const object = record.mainObject->GetClassRef();
    auto& runtime = bench.runtime;
    // The order counts: a bare name, or a signature that fits neither overload such as of_go(byte
    // b), is expected to show the first one, with the long.
    for (auto const* const arguments : { "long a", "string a" })
        ASSERT_NE(vmSetFunction(runtime, object, noScript,
                      std::string("public function integer of_go (").append(arguments)
                          + ");integer i\r\ni = 1\r\nreturn i\r\nend function\r\n"),
            noScript);
    vmSetVariablesText(
        runtime, object, VariableScope::shared, "shared variables\r\nlong a\r\nend variables\r\n");
    struct Case {
        std::map<std::string, std::string> names;
        std::string title; // of the view, or else a message
        std::size_t line = 0;
        TextId message {};
    };
    Case const cases[] = {
        { { { "function", "of_go (string a) returns integer" }, { "line", "3" } },
            "Script - of_go (string a) returns integer", 2 },
        { { { "function", "OF_GO" } }, "Script - of_go (long a) returns integer" },
        { { { "functionproto", "of_go(byte b) returns (none)" }, { "line", "2" } },
            "Script - of_go (long a) returns integer", 1 },
        { { { "event", "getfocus" }, { "control", "cb_1" }, { "line", "9" } },
            "Script - getfocus for cb_1 returns long" },
        { { { "view", "Shared Variables" } }, "Declare Shared Variables" },
        { { { "line", "2" } }, "Declare Shared Variables" },
        { { { "function", "of_stop" } }, "Declare Shared Variables", 0, TextId::FunctionNotFound },
        { { { "event", "halt" } }, "Declare Shared Variables", 0, TextId::EventNotFound },
        { { { "event", "open" }, { "control", "cb_2" } }, "Declare Shared Variables", 0,
            TextId::ControlNotFound },
        { { { "structure", "cb_1" } }, "Declare Shared Variables", 0, TextId::NotAStructure },
    };
    Open(button);
    for (auto const& each : cases) {
        PainterOpenRequest request;
        SendMessage(record.painterWindow, PainterMessage::DescribeObject, {}, &request);
        request.attached = each.names;
        // The answer has to be ready beforehand, because SendMessage returns only when the painter
        // has dealt with the request.
        if (each.message != TextId {})
            bench.AnswerMessage(each.message, IDOK);
        SendMessage(record.painterWindow, PainterMessage::ActivateObject, {}, &request);
        EXPECT_EQ(View().GetTitle(), each.title);
        EXPECT_EQ(Text().GetCaretLine().line, each.line) << each.title;
    }

    auto const halt
        = vmSetFunction(runtime, object, noScript, "public subroutine of_halt ();halt\r\nend subroutine\r\n");
    ASSERT_TRUE(View().Open({ object, halt, CodeKind::function }));
    PainterOpenRequest told;
    SendMessage(record.painterWindow, PainterMessage::DescribeObject, {}, &told);
    EXPECT_EQ(told.attached["function"], "of_halt ( ) returns (none)");
}
