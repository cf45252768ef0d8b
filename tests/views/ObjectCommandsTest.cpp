/*
 * Checks which edit and tool commands are on for a given selection, and which object an active
 * layout view names as the current one. The fixture writes three classes to a test library; Open
 * loads one of them and builds the painter's main object and controls from it, Select picks
 * controls by name, and Enabled reduces the command states to a short list. Open has to come
 * before Select, as the names are looked up among the controls it inserted.
 */
#include "views/ObjectCommands.h"

#include "controls/ControlFactory.h"
#include "painters/PaintedKinds.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "surface/PaintedSurface.h"
#include "surface/adding/CreateCommands.h"
#include "tests/surface/SurfaceBench.h"

namespace {

// Supplies cb_old, which w_order below inherits and does not own.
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

// Has the inherited cb_old and three controls of its own, so that a selection can mix both sorts.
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

// A user object that is itself a button and so has no room for controls.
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
        painter.entry = { *library.runtime, ref };
        // The main object gets the attributes of a default instance of its class, as no window has
        // been opened for it.
        painter.SetMainObject(std::make_unique<ControlObject>(painter, ref,
            vmFillAttributes(*library.runtime, vmCreateDefaultInstance(*library.runtime, ref))));
        // Controls are looked up in the same load as the entry and go into the list in the order
        // given. An empty list leaves the object bare.
        for (auto const control : controls)
            painter.controlList.Insert(
                CreateControlObject(painter, vmFindObject(*library.runtime, loaded, control)),
                *painter.mainObject);
    }

    void Select(std::string const& names) { SelectByNames(painter, names); }

    // All that can be done; the pointer stands for all create commands.
    std::vector<int> Enabled() const
    {
        CommandStateTable table;
        AddObjectEditStates(painter, table);
        AddObjectMenuStates(painter, table);
        std::vector<int> enabled;
        std::ptrdiff_t tools = 0;
        for (auto const [command, state] : table.states) {
            if (!(state & CommandStateTable::Enabled))
                continue;
            // Create commands are only counted here. The pointer, CreateTool::none, is left out of
            // both branches, because it is added after the loop on behalf of them all.
            if (FindCreateCommand(command))
                ++tools;
            else if (command != CreateTool::none)
                enabled.push_back(command);
        }
        // Commands without a type and those meant only for forms do not count for a window.
        auto const isForWindows
            = [](CreateCommand const& command) { return command.type != 0 && !command.onlyInForms; };
        // The tools are on all together or not at all; a count in between fails the test. The
        // pointer goes in last, which is why ToolSelect ends the expected lists.
        if (tools == std::ranges::count_if(createCommands, isForWindows))
            enabled.push_back(CreateTool::none);
        else
            EXPECT_EQ(tools, 0);
        return enabled;
    }

    TestLibrary library;
    // Takes the runtime of the library, and the painter takes the registry of this one, so the
    // three members have to stay in this order.
    SymbolBench services { *library.runtime };
    PaintedSurface painter { services.registry, windowKind };
};

}

TEST_F(ObjectCommandsTest, FollowTheSelection)
{
    using namespace CommandId;
    // Without a main object nothing is on, not even the tools.
    EXPECT_EQ(Enabled(), std::vector<int>());
    Open("w_order", SystemType::Window, { "cb_old", "cb_ok", "st_name", "gs_rows" });

    // An inherited control can be copied and duplicated, but not cut, deleted or moved to front or
    // back. One own control in the selection is enough to turn those on again, as "cb_old cb_ok"
    // shows. A gridsheet is the other way round: it turns duplicating off for the whole selection.
    // Aligning and sizing need two controls, spacing needs three.
    struct {
        char const* selected;
        std::vector<int> enabled;
    } const cases[] = {
        { "", { EditSelectAll, ToolSelect } },
        { "cb_ok",
            { EditCopy, EditCut, EditDelete, TabPageCopy, TabPageCut, TabPageDelete, EditDuplicate,
                EditSelectAll, BringToFront, SendToBack, ToolSelect } },
        { "gs_rows",
            { EditCopy, EditCut, EditDelete, TabPageCopy, TabPageCut, TabPageDelete, EditSelectAll,
                BringToFront, SendToBack, ToolSelect } },
        { "cb_old", { EditCopy, TabPageCopy, EditDuplicate, EditSelectAll, ToolSelect } },
        { "cb_old cb_ok",
            { EditCopy, EditCut, EditDelete, TabPageCopy, TabPageCut, TabPageDelete, EditDuplicate,
                EditSelectAll, BringToFront, SendToBack, AlignLeft, AlignCenterHorizontal, AlignRight,
                AlignTop, AlignCenterVertical, AlignBottom, SameWidth, SameHeight, SameSize, ToolSelect } },
        { "cb_ok st_name",
            { EditCopy, EditCut, EditDelete, TabPageCopy, TabPageCut, TabPageDelete, EditDuplicate,
                EditSelectAll, BringToFront, SendToBack, AlignLeft, AlignCenterHorizontal, AlignRight,
                AlignTop, AlignCenterVertical, AlignBottom, SameWidth, SameHeight, SameSize, ToolSelect } },
        { "cb_ok st_name gs_rows",
            { EditCopy, EditCut, EditDelete, TabPageCopy, TabPageCut, TabPageDelete, EditSelectAll,
                BringToFront, SendToBack, AlignLeft, AlignCenterHorizontal, AlignRight, AlignTop,
                AlignCenterVertical, AlignBottom, SpaceHorizontal, SpaceVertical, SameWidth, SameHeight,
                SameSize, ToolSelect } },
    };
    for (auto const& c : cases) {
        Select(c.selected);
        EXPECT_EQ(Enabled(), c.enabled) << c.selected;
    }
}

TEST_F(ObjectCommandsTest, NothingIsPlacedOnAControl)
{
    Open("u_button", SystemType::UserObject, {});
    // Selecting all is off as well, unlike in a window with nothing selected.
    EXPECT_EQ(Enabled(), std::vector<int>());
}

TEST_F(ObjectCommandsTest, ActiveLayoutViewTellsTheCurrentObject)
{
    TestFrame frame;
    Bench const desktop;
    NotificationHub hub;
    // The view is handed only the registry, a frame and a parent, so hub and painter have to be
    // registered before it is created.
    services.registry.RegisterService<NotificationHub>(hub);
    services.registry.RegisterService<PainterRecord>(painter);
    auto const parent = CreateWindowEx(0, "Static", "", WS_POPUP, 0, 0, 9, 9, {});
    auto const view = CreateWindowLayoutView(services.registry, frame, parent);

    ClassRef told;
    // As long as the painter has no main object, nobody answers the question.
    EXPECT_EQ(hub.Notify(NotifyCode::AskObject, &told), Answer::none);
    Open("w_order", SystemType::Window, { "cb_ok", "st_name" });
    for (std::string const name : { "w_order", "cb_ok", "cb_ok st_name" }) {
        Select(name);
        EXPECT_EQ(hub.Notify(NotifyCode::AskObject, &told), Answer::handled);
        // The last name selected is the current one. For "cb_ok st_name" the blank is at 5 and
        // substr(6) gives st_name; for a single name find gives npos, and adding 1 wraps round to
        // 0, which keeps the whole name.
        EXPECT_EQ(vmGetClassName(*library.runtime, told), name.substr(name.find(' ') + 1));
    }
    DestroyWindow(view->GetViewWindow());
}
