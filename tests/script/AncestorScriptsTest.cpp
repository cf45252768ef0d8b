#include "tests/script/ScriptBench.h"

namespace {

// The painted window is the grandchild of one that has the event; the one between them has none.
class AncestorScriptsTest : public ScriptBench {
protected:
    ClassRef Derive(std::string_view name, ClassRef ancestor)
    {
        auto const entry = vmCreateClassEntry(bench.runtime, library.path, name, SystemType::Window);
        return vmCreateDerivedClass(bench.runtime, entry, name, ancestor);
    }
    ScriptId FindEvent(ClassRef object, std::string_view name)
    {
        for (auto const& each : vmGetEventList(bench.runtime, object))
            if (each.name == name)
                return each.id;
        return noScript;
    }

    ClassRef const top = Derive("w_top", vmFindSystemClass(bench.runtime, "window"));
    ClassRef const middle = Derive("w_middle", top);
    ClassRef const child = Derive("w_child", middle);
    ScriptPlace const open { child, FindEvent(child, "open") };
};

TEST_F(AncestorScriptsTest, TheyAreReadAndLeftAgain)
{
    vmSetScriptSource(bench.runtime, top, open.script, "event open;Beep(1)\r\nend event\r\n");
    Open(button);
    View().ShowScript(open);
    bench.Type("Beep(2)");
    Choose(CommandId::GoToAncestorScript);
    EXPECT_EQ(Text().GetText(), "Beep(1)");
    EXPECT_TRUE(View().GetTitle().ends_with("(Ancestor Script - Read Only)"));
    bench.Type("x");
    Choose(CommandId::GoToAncestorScript); // there is none above
    EXPECT_EQ(Text().GetText(), "Beep(1)");
    Choose(CommandId::GoToDescendantScript);
    EXPECT_EQ(Text().GetText(), "Beep(2)");

    Choose(CommandId::GoToAncestorScript);
    Choose(CommandId::EditUndo); // leads back to the text that it changes
    EXPECT_EQ(Text().GetText(), "");
}

TEST_F(AncestorScriptsTest, TheyRunFirstWhereTheScriptExtendsThem)
{
    vmSetScriptSource(bench.runtime, top, open.script, "event open;Beep(1)\r\nend event\r\n");
    Open(button);
    auto const stored = [&] {
        Open(button);
        auto const text = vmGetScriptText(bench.runtime, child, open.script).value_or("");
        View().ShowScript(open);
        return text;
    };
    View().ShowScript(open);
    bench.Type("Beep(2)");
    EXPECT_EQ(stored(), "event open;call super::open;Beep(2)\r\nend event\r\n");
    Choose(CommandId::ExtendAncestor);
    EXPECT_EQ(stored(), "event open;Beep(2)\r\nend event\r\n");
    Choose(CommandId::ExtendAncestor);
    EXPECT_EQ(stored(), "event open;call super::open;Beep(2)\r\nend event\r\n");
}

}
