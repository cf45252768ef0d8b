#include "platform/gridsheet/Grid.h"
#include "platform/runtime/Source.h"
#include "symbols/StructureChangeUnit.h"
#include "tests/script/ScriptBench.h"

#include <cstdlib>

namespace {

// A window whose structures are typed.
class StructurePane : public ScriptBench {
protected:
    StructurePane()
    {
        Choose(CommandId::StructureNew);
        painter->undo.Clear();
    }

    ::View& Pane() { return *painter->services.GetService<LayoutManager>()->ShowView("WSX"); }
    Window Grid()
    {
        Window const view = Pane().GetViewWindow();
        for (Window child = GetWindow(view, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT))
            if (sameName(GetClassName(child), "kvgs90"))
                return child;
        return {};
    }
    std::string Text(std::string_view name)
    {
        auto const ref = vmFindObject(bench.runtime, record.entry, name);
        return ref ? vmGetObjectSource(bench.runtime, ref) : "";
    }
    void Look(char const* name)
    {
        if (auto const* const folder = std::getenv("PICTURES"))
            bench.SavePng(std::string(folder) + "/" + name + ".png");
    }
};

}

TEST_F(StructurePane, IsTypedByKeysAlone)
{
    bench.Type("s_address");
    Look("1");
    bench.Key(VK_TAB);
    Look("2");
    bench.Key(VK_TAB);
    bench.Type("street");
    Look("3");
    bench.Key(VK_RETURN);
    bench.Type("town");
    bench.Key(VK_TAB);
    bench.Type("long");
    bench.Key(VK_TAB);
    bench.Type("zip");
    bench.Key(VK_RETURN);
    bench.Run();
    Look("4");
    EXPECT_EQ(Text("s_address"),
        "type s_address from structure\r\n\tstring\t\tstreet\r\n\tstring\t\ttown\r\n\tlong\t\tzip\r\nend "
        "type\r\n");
}
