/*
 * Checks how a painter treats controls and pages that come from an ancestor beside those added in
 * the descendant: which lies on top, what can be deleted or copied, how tab numbers are shared out
 * and where new pages go. Source text goes into the library first, because a surface is opened by
 * the entry's name there. The tests then act through keys, clicks or direct calls, and read the
 * result from the record and from the real windows. Some use the heir of w_base that the fixture
 * opens; the others open an object of their own in a second painter and work on that painter's
 * record. New names are numbered in the order of placing, so cb_1 and cb_2 in an expected string
 * tell which control came first.
 */
#include "painted/SelectionChange.h"
#include "painters/PaintedKinds.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/arranging/TabOrderMode.h"
#include "tests/painters/PaintedWindow.h"

namespace {

// Starts each test with an unsaved heir of w_base, whose one inherited button covers much of the
// window, so that a control placed near the corner overlaps it.
class InheritedControls : public PaintedWindow {
protected:
    InheritedControls()
    {
        library.Write("w_base.srw", R"(global type w_base from window
integer width = 2000
integer height = 1200
end type
type cb_base from commandbutton within w_base
integer x = 80
integer y = 80
integer width = 1200
integer height = 800
string text = "Base"
end type
event clicked;Beep(1)
end event
)");
        // EXPECT and not ASSERT, because the ASSERT macros of GoogleTest return from the function
        // and cannot be used in a constructor.
        EXPECT_TRUE(KVWS_CreatePaintSurface(
            record, { .entry = "w_base", .library = library.path, .action = PainterOpenRequest::inherit }));
        bench.Run();
    }

    // Shares the environment of the first painter but has no surface yet. A test that needs it
    // calls PainterFrameBase::Open and then creates the surface on second->record.
    Ref<TestPainter> const second = std::make_shared<TestPainter>(bench.environment);

    // The window that is seen there, and what a click there selects, are of the same control.
    std::string Uppermost(Point at)
    {
        // Pending work is done first, so that the windows have their final order. The window is
        // looked up before the click, and so is the one the click meets. The point has to lie on a
        // control, as the click must leave something selected.
        bench.Run();
        Window const seen = WindowFromPoint(OnScreen(at));
        bench.Click(OnScreen(at));
        auto const& hit = *record.selectionList.First();
        // On a mismatch the result is a text that equals no control name, so the caller's
        // comparison fails and its message names the control that was hit.
        return hit.GetAttributes().window == seen ? hit.GetName() : "another window than " + hit.GetName();
    }
};

TEST_F(InheritedControls, NewControlsLieOverInheritedOnes)
{
    Place(SystemType::CommandButton, { 60, 60 });
    EXPECT_EQ(Uppermost({ 70, 70 }), "cb_1");
    bench.Key('C', Bench::control);
    bench.Key('V', Bench::control);
    // The copy covers the same point as its original, so the later of two new controls is the
    // upper one. The next point lies beside both and still reaches the inherited button.
    EXPECT_EQ(Uppermost({ 70, 70 }), "cb_2");
    EXPECT_EQ(Uppermost({ 200, 150 }), "cb_base");
}

TEST_F(InheritedControls, WindowsFollowBringToTop)
{
    auto& button = Place(SystemType::CommandButton, { 60, 60 });
    // Sends the new button behind the inherited one. Undo has to restore the order of the windows
    // as well as the property, since Uppermost compares both with what a click selects.
    button.SetPropertyLong(Property::BringToTop, false);
    EXPECT_EQ(Uppermost({ 70, 70 }), "cb_base");
    painter->undo.Undo();
    EXPECT_EQ(Uppermost({ 70, 70 }), "cb_1");
}

// Cut and Delete take what can go; a copy has all that the ancestor gave the control.
TEST_F(InheritedControls, StayAndCanBeCopied)
{
    for (bool const isAlone : { true, false }) {
        // Empties the status line, so that the message of the first round cannot satisfy the check
        // in the second.
        sysShowMessage(bench.environment, {});
        if (!isAlone)
            Place(SystemType::CommandButton, { 60, 60 });
        SelectAll(record);
        bench.Key(VK_DELETE);
        // The count is the same in both rounds: alone, the inherited button stays and nothing
        // goes; with a placed button beside it, that one is deleted although the selection also
        // holds one that cannot go.
        EXPECT_EQ(std::ranges::distance(record.controlList), 2);
        EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(),
            "This item is inherited and cannot be deleted or moved");
    }

    SelectAll(record);
    bench.Key('C', Bench::control);
    bench.Key('V', Bench::control);
    auto const& copy = *record.selectionList.First();
    EXPECT_FALSE(copy.IsInherited());
    EXPECT_EQ(copy.GetAttributes().text, "Base");
    EXPECT_EQ(copy.GetAttributes().width, record.controlList.begin()->GetAttributes().width);
    // The script is written only in w_base, for cb_base. The copy is no longer inherited, so it
    // must have been given the script along with the attributes.
    EXPECT_TRUE(vmClassHasScripts(bench.runtime, copy.GetClassRef()));
}

// Only what has no number left between its neighbours moves an inherited control.
TEST_F(InheritedControls, KeepTheTabOrderOfTheAncestor)
{
    // The buttons are written in falling tab order, so the order of the children cannot pass for
    // the order of the numbers.
    library.Write("w_steps.srw", R"(global type w_steps from window
end type
type cb_c from commandbutton within w_steps
integer taborder = 21
end type
type cb_b from commandbutton within w_steps
integer taborder = 20
end type
type cb_a from commandbutton within w_steps
integer taborder = 10
end type
)");
    PainterFrameBase::Open(second);
    auto& steps = second->record;
    ASSERT_TRUE(KVWS_CreatePaintSurface(
        steps, { .entry = "w_steps", .library = library.path, .action = PainterOpenRequest::inherit }));
    auto const add = [&] {
        return AddControl(steps, { systemClass(SystemType::CommandButton), *steps.mainObject, Point {} });
    };
    auto* const own = add();
    auto* const other = add();
    // The numbers wished for, and all numbers afterwards. Behind the last one they go on in tens:
    // 21, then 31 and 41. Within a gap they are spread evenly: 11 and 12 both lie between 10 and
    // 20 and become 13 and 16. A wish of 20 counts as behind cb_b, but 20 and 21 leave nothing
    // between them, so cb_1 gets 30 and cb_c moves on to 40. Zero stays zero.
    struct {
        int own, other;
        std::string after;
    } const cases[] = {
        { 30, 40, "cb_c 21; cb_b 20; cb_a 10; cb_1 31; cb_2 41; " },
        { 5, 15, "cb_c 21; cb_b 20; cb_a 10; cb_1 5; cb_2 15; " },
        { 12, 11, "cb_c 21; cb_b 20; cb_a 10; cb_1 16; cb_2 13; " },
        { 20, 0, "cb_c 40; cb_b 20; cb_a 10; cb_1 30; cb_2 0; " },
    };
    // All cases run on the same window and set only the two new buttons again, so the case that
    // moves cb_c has to be the last.
    for (auto const& c : cases) {
        own->SetPropertyLong(Property::TabOrder, c.own);
        other->SetPropertyLong(Property::TabOrder, c.other);
        // The first toggle enters the mode and the second leaves it. The numbers are final on
        // entering, and leaving must not shift them again.
        for (int i = 0; i < 2; ++i) {
            ToggleTabOrderMode(steps, *steps.mainObject);
            std::string numbers;
            for (auto const& control : steps.mainObject->GetChildren())
                numbers
                    += control->GetName() + ' ' + std::to_string(control->GetAttributes().tabOrder) + "; ";
            EXPECT_EQ(numbers, c.after);
        }
    }
}

// However they are drawn, Tab goes through them like through a page, also when no number is left between.
TEST_F(InheritedControls, NewControlsAreVisitedWhereTheyStand)
{
    library.Write("w_close.srw", R"(global type w_close from window
end type
type cb_close from commandbutton within w_close
integer y = 1000
integer taborder = 4
end type
)");
    PainterFrameBase::Open(second);
    auto& heir = second->record;
    ASSERT_TRUE(KVWS_CreatePaintSurface(
        heir, { .entry = "w_close", .library = library.path, .action = PainterOpenRequest::inherit }));
    for (auto const& [y, expected] : std::initializer_list<std::pair<int, char const*>> {
             { 20, "cb_1 cb_close " },
             { 80, "cb_1 cb_2 cb_close " },
             { 40, "cb_1 cb_3 cb_2 cb_close " },
             { 60, "cb_1 cb_3 cb_4 cb_2 cb_close " },
         }) {
        AddControl(heir, { systemClass(SystemType::CommandButton), *heir.mainObject, Point { 20, y } });
        // Sorted by number, the names come out as Tab would visit them. Below 4 there is room for
        // 1, 2 and 3 only, so the fourth new button cannot fit without moving cb_close.
        std::map<int, std::string> visited;
        for (auto const& control : heir.mainObject->GetChildren())
            visited[control->GetAttributes().tabOrder] += control->GetName() + ' ';
        std::string order;
        for (auto const& [number, names] : visited)
            order += names;
        EXPECT_EQ(order, expected);
        // Controls with the same number would share one entry of the map, so equal sizes mean that
        // no number is used twice.
        EXPECT_EQ(visited.size(), heir.mainObject->GetChildren().size());
    }
}

// What lay on a page that the ancestor has lost stays there. Nothing more goes to it: it never runs.
TEST_F(InheritedControls, NewControlsLieBesideALostPage)
{
    library.Write("w_former.srw", "global type w_former from window\ninteger width = 2000\nend type\n");
    // The heir still refers to tab_1 and page_a, which w_former does not have; cb_old is its own
    // control on that page.
    library.Write("w_heir.srw", R"(global type w_heir from w_former
integer height = 1200
end type
type tab_1 from w_former`tab_1 within w_heir
end type
type page_a from w_former`page_a within tab_1
cb_old cb_old
end type
type cb_old from commandbutton within page_a
integer width = 1200
integer height = 600
end type
)");
    PainterFrameBase::Open(second);
    auto& heir = second->record;
    ASSERT_TRUE(KVWS_CreatePaintSurface(heir, { .entry = "w_heir", .library = library.path }));
    bench.Run();
    // Taken before anything is added, while the first control in the list is cb_old and its parent
    // is the lost page.
    auto const& page = *heir.controlList.begin()->parent;
    ASSERT_EQ(page.GetName(), "page_a");
    Point const onPage = ClientToScreen(page.GetAttributes().window, { 40, 20 });
    heir.SetTool(CommandId::ToolCheckBox);
    bench.Click(onPage);
    EXPECT_EQ(heir.selectionList.First()->GetName(), "cbx_1");
    EXPECT_EQ(heir.selectionList.First()->parent, heir.mainObject);
    EXPECT_EQ(WindowFromPoint(onPage + Point { 10, 10 }), heir.selectionList.First()->GetAttributes().window);
    bench.Key('C', Bench::control);
    // With the tab selected, its page would be the natural place for a paste; the copy has to go
    // to the window all the same.
    SelectOnly(heir, *page.parent);
    bench.Key('V', Bench::control);
    EXPECT_EQ(heir.selectionList.First()->GetName(), "cbx_2");
    EXPECT_EQ(heir.selectionList.First()->parent, heir.mainObject);
}

// The text of a descendant tells the order of its own pages only, so the others stay before them.
TEST_F(InheritedControls, NewPagesComeBehindInheritedOnes)
{
    library.Write("u_tab.sru", R"(global type u_tab from tab
end type
type page_a from userobject within u_tab
end type
type page_b from userobject within u_tab
end type
)");
    // The main object is itself the tab here, so the painter must be one for user objects, and the
    // pages are its direct children.
    auto const tabs = std::make_shared<TestPainter>(bench.environment, userObjectKind);
    PainterFrameBase::Open(tabs);
    ASSERT_TRUE(KVWS_CreatePaintSurface(
        tabs->record, { .entry = "u_tab", .library = library.path, .action = PainterOpenRequest::inherit }));
    auto& tab = *tabs->record.mainObject;
    InsertTabPage(tabs->record, tab);
    InsertTabPage(tabs->record, tab);
    // Asks for a mixed order. The inherited pages keep theirs, page_a before page_b, and of the
    // wish only tabpage_2 before tabpage_1 remains, behind them. The status line tells why the
    // rest was not done.
    tabs->record.OrderPages(tab, { "tabpage_2", "page_b", "tabpage_1", "page_a" });
    std::string order;
    for (auto const& page : tab.GetChildren())
        order += page->GetName() + ' ';
    EXPECT_EQ(order, "page_a page_b tabpage_2 tabpage_1 ");
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetMessage(), LoadString(TextId::InheritedStays));
}

}
