#include "views/ObjectCommands.h"
#include "controls/ControlFactory.h"
#include "painters/PaintedKinds.h"
#include "platform/runtime/ControlWindows.h"
#include "surface/CreateCommands.h"
#include "surface/PainterRecord.h"
#include "tests/surface/SurfaceBench.h"

namespace {

constexpr auto ancestor = R"(forward
global type w_base from window
end type
type cb_old from commandbutton within w_base
end type
end forward
global type w_base from window
cb_old cb_old
end type
global w_base w_base
type cb_old from commandbutton within w_base
end type
)";

constexpr auto window = R"(forward
global type w_order from w_base
end type
type cb_ok from commandbutton within w_order
end type
type st_name from statictext within w_order
end type
type gs_rows from gridsheet within w_order
end type
end forward
global type w_order from w_base
cb_ok cb_ok
st_name st_name
gs_rows gs_rows
end type
global w_order w_order
type cb_old from w_base`cb_old within w_order
end type
type cb_ok from commandbutton within w_order
end type
type st_name from statictext within w_order
end type
type gs_rows from gridsheet within w_order
end type
)";

constexpr auto button = R"(forward
global type u_button from commandbutton
end type
end forward
global type u_button from commandbutton
end type
global u_button u_button
)";

class ObjectCommandsTest : public testing::Test {
protected:
    ObjectCommandsTest()
    {
        library.Write("w_base.srw", ancestor);
        library.Write("w_order.srw", window);
        library.Write("u_button.sru", button);
    }

    void Open(std::string_view entry, TypeCode type, std::initializer_list<std::string_view> controls)
    {
        auto const loaded = library.Load(entry, type);
        auto const ref = vmFindObject(*library.runtime, loaded, entry);
        painter.entry = loaded;
        painter.SetMainObject(std::make_unique<ControlObject>(painter, ref,
            vmFillAttributes(*library.runtime, vmCreateDefaultInstance(*library.runtime, ref))));
        for (auto const control : controls)
            painter.controlList.Insert(
                CreateControlObject(painter, vmFindObject(*library.runtime, loaded, control)),
                *painter.mainObject);
    }

    void Select(std::string const& names) { SelectByNames(painter, names); }

    // All that can be done; "tools" stands for the create commands.
    std::string Enabled() const
    {
        CommandStateTable table;
        AddObjectEditStates(painter, table);
        AddObjectMenuStates(painter, table);
        std::string enabled;
        std::ptrdiff_t tools = 0;
        for (auto const [command, state] : table.states) {
            if (!(state & CommandStateTable::Enabled))
                continue;
            if (FindCreateCommand(command))
                ++tools;
            else if (command != CreateTool::none)
                enabled += std::to_string(command) + ' ';
        }
        auto const isForWindows = [](CreateCommand const& command) { return !command.onlyInForms; };
        if (tools == std::ranges::count_if(createCommands, isForWindows))
            return enabled + "tools";
        EXPECT_EQ(tools, 0);
        return enabled;
    }

    TestLibrary library;
    SymbolBench services { *library.runtime };
    PainterRecord painter { services.registry, windowKind };
};

}

TEST_F(ObjectCommandsTest, FollowTheSelection)
{
    EXPECT_EQ(Enabled(), "");
    Open("w_order", SystemType::Window, { "cb_old", "cb_ok", "st_name", "gs_rows" });

    struct {
        char const *selected, *enabled;
    } const cases[] = {
        { "", "1268 tools" },
        { "cb_ok", "1262 1260 1266 40154 40155 40153 40056 1268 1470 1472 tools" },
        { "gs_rows", "1262 1260 1266 40154 40155 40153 1268 1470 1472 tools" },
        { "cb_old", "1262 40154 40056 1268 tools" },
        { "cb_old cb_ok",
            "1262 1260 1266 40154 40155 40153 40056 1268 1470 1472 1774 1776 1778 1780 1782 1784 1790 1792 "
            "1816 tools" },
        { "cb_ok st_name",
            "1262 1260 1266 40154 40155 40153 40056 1268 1470 1472 1774 1776 1778 1780 1782 1784 1790 1792 "
            "1816 tools" },
        { "cb_ok st_name gs_rows",
            "1262 1260 1266 40154 40155 40153 1268 1470 1472 1774 1776 1778 1780 1782 1784 1786 1788 1790 "
            "1792 1816 tools" },
    };
    for (auto const& c : cases) {
        Select(c.selected);
        EXPECT_EQ(Enabled(), c.enabled) << c.selected;
    }
}

TEST_F(ObjectCommandsTest, NothingIsPlacedOnAControl)
{
    Open("u_button", SystemType::UserObject, {});
    EXPECT_EQ(Enabled(), "");
}

TEST_F(ObjectCommandsTest, ActiveLayoutViewTellsTheCurrentObject)
{
    TestFrame frame;
    Bench const desktop;
    NotificationHub hub;
    services.registry.RegisterService<NotificationHub>(hub);
    services.registry.RegisterService<PainterRecord>(painter);
    auto const parent = CreateWindowEx(0, "Static", "", WS_POPUP, 0, 0, 9, 9, {});
    auto const view = CreateWindowLayoutView(services.registry, frame, parent);

    ClassRef told;
    EXPECT_EQ(hub.Notify(NotifyCode::AskObject, &told), Answer::none);
    Open("w_order", SystemType::Window, { "cb_ok", "st_name" });
    for (std::string const name : { "w_order", "cb_ok", "cb_ok st_name" }) {
        Select(name);
        EXPECT_EQ(hub.Notify(NotifyCode::AskObject, &told), Answer::handled);
        EXPECT_EQ(vmGetClassName(*library.runtime, told), name.substr(name.find(' ') + 1));
    }
    DestroyWindow(view->GetViewWindow());
}
