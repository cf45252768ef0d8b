/*
 * Checks how a painter comes by its object, either through KVWS_Create with a request or the open
 * dialog, or through OpenPaintedObject in a painter that already runs. The fixture writes a small
 * family of windows into a library; the tests open from it and look at captions, controls, claims
 * and the stored source. A message box opens inside the call that causes it, so its answer has to
 * be planned on the bench before that call. Traces() sums up what is open and declared, and the
 * tests compare it before and after to see that nothing was left over.
 */
#include "platform/PlannedFailure.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/PainterClaims.h"
#include "platform/runtime/Scripts.h"
#include "platform/system/LastObject.h"
#include "platform/system/ShellResources.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/values/Formats.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "script/ScriptView.h"
#include "surface/NonVisualObjects.h"
#include "surface/adding/AddControl.h"
#include "surface/opening/PaintedObject.h"
#include "surface/saving/Saving.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"
#include "tests/runtime/TestLibrary.h"

#include <sstream>

namespace {

using Action = PainterOpenRequest::Action;

// w_child inherits from w_base, and a user object lies on w_holder.
class OpeningTest : public testing::Test {
protected:
    OpeningTest()
    {
        bench.runtime.libraryList = { library.path };
        // ds_1 is not visual: it turns up in nonVisualObjects and not in controlList, so the
        // controls of w_base are cb_ok and the window itself.
        library.Write("w_base.srw", R"(global type w_base from window
integer width = 1000
integer height = 1000
string title = "Base"
end type
type cb_ok from commandbutton within w_base
end type
type ds_1 from datastore within w_base descriptor "kv_nvo" = "true" 
end type
)");
        library.Write("w_child.srw", R"(global type w_child from w_base
end type
type st_name from statictext within w_child
end type
)");
        library.Write("u_address.sru", "global type u_address from userobject\nend type\n");
        library.Write("w_holder.srw", R"(global type w_holder from window
end type
type u_1 from u_address within w_holder
end type
)");
        // No test writes w_gone, so w_broken is listed in the library but cannot be loaded.
        library.Write("w_broken.srw", "global type w_broken from w_gone\nend type\n");
    }

    PainterOpenRequest Request(int action, std::string entry = {}) const
    {
        return { .entry = std::move(entry), .library = library.path, .action = action };
    }
    Window Create(PainterOpenRequest const& request)
    {
        // The messages are run before the frame is looked at, because a painter that gets no
        // object may have a frame at first and close it later. The result is then an empty Window,
        // which counts as false.
        Window const frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
        bench.Run();
        return IsWindow(frame) ? frame : Window();
    }
    Window Front() { return Window(SendMessage(bench.environment.mdiClient, WM_MDIGETACTIVE)); }
    // All that an opening could leave behind.
    std::string Traces()
    {
        // With nothing open the result is "Ready; 0 open; w_base w_broken w_child w_holder ". The
        // status line is part of it, so a text that an opening leaves there is noticed as well.
        std::ostringstream traces;
        traces << bench.mainWindow.GetStatusLine().GetText() << "; " << vmCountOpenObjects(bench.runtime)
               << " open; ";
        for (auto const& name : vmListLibraryEntries(bench.runtime, SystemType::Window, library.path))
            traces << name << ' ';
        return traces.str();
    }

    // Declared before the bench, so it is made first and destroyed last. The constructor needs
    // both, since it enters the path of this library in the runtime of the bench.
    TestLibrary library;
    PainterBench bench;
};

// Every name is followed by a blank, so a search for "cb_1 " does not hit cb_10. The list also
// holds the painted object itself: w_child gives "cb_ok st_name w_child ".
std::string Controls(PainterRecord const& painter)
{
    std::string names;
    for (auto const& control : painter.controlList)
        names += control.GetName() + ' ';
    return names;
}

TEST_F(OpeningTest, StartsInTheFileMenu)
{
    // The name is filled in for Cancel too, so the button alone decides. The button is captured by
    // value because the inner function runs only when the dialog opens, after this one has
    // returned.
    auto const answer = [&](int button) {
        bench.AnswerDialog(LibraryDialog::open, [button](Window dialog) {
            SetDlgItemText(dialog, LibraryDialog::name, "w_base");
            SendMessage(dialog, WM_COMMAND, button);
        });
    };
    answer(IDCANCEL);
    KVWS_Create(0, PainterKind::Window, 0, nullptr, bench.environment);
    bench.Run();
    EXPECT_FALSE(Front()) << "a painter without an object closes";

    answer(IDOK);
    bench.Choose(CommandId::ShellOpen);
    EXPECT_EQ(GetWindowText(Front()), "w_base (" + library.path + ") - Window");
    // Placing a button is a change not yet saved, which the caption shows by the star after the
    // name.
    bench.Choose(CommandId::ToolCommandButton);
    bench.Click({ 100, 200 });
    bench.Choose(CommandId::ShowProperties);
    EXPECT_EQ(GetWindowText(Front()), "w_base * (" + library.path + ") - Window");
}

TEST_F(OpeningTest, KnowsWhatIsAsked)
{
    // w_base can be opened, so it is the action alone that makes the painter refuse.
    constexpr int unknown = 3;
    EXPECT_FALSE(Create(Request(unknown, "w_base")));
    EXPECT_FALSE(Front());
}

TEST_F(OpeningTest, GivesAPainterItsObject)
{
    struct {
        PainterOpenRequest request;
        std::string caption;
        char const* controls;
    } const cases[] = {
        { Request(Action::edit, "w_child"), "w_child (" + library.path + ") inherited from w_base - Window",
            "cb_ok st_name w_child " },
        { Request(Action::create), "(Untitled) - Window", "" },
        { Request(Action::inherit, "w_base"), "(Untitled) * inherited from w_base - Window", "cb_ok " },
        { Request(Action::edit, "w_base"), "w_base (" + library.path + ") - Window", "cb_ok w_base " },
        { Request(Action::edit, "w_base"), "w_base (" + library.path + ") - Window",
            "cb_ok w_base " }, // as it is stored
    };
    auto painter = std::make_shared<TestPainter>(bench.environment);
    Window const frame = PainterFrameBase::Open(painter);
    auto& record = painter->record;
    // One painter takes all the cases in turn, so each opening must also give up the object before
    // it. That is why the count stays at "1 open" throughout.
    for (auto const& c : cases) {
        ASSERT_TRUE(OpenPaintedObject(record, c.request)) << c.caption;
        bench.Run();
        EXPECT_EQ(GetWindowText(frame), c.caption);
        // Only the start is compared, because the object's own name comes after its controls and
        // the table does not know the name of an untitled one. For a new window the expected text
        // is empty, so this line checks nothing there.
        EXPECT_TRUE(Controls(record).starts_with(c.controls)) << Controls(record);
        EXPECT_TRUE(IsWindow(record.surfaceWindow));
        // While it is open, an untitled window is listed among the entries of the library under
        // its internal name, here ahead of w_base.
        EXPECT_EQ(Traces(),
            "Ready; 1 open; " + (record.isUntitled ? record.mainObject->GetName() + " " : "")
                + "w_base w_broken w_child w_holder ");

        // This leaves every object changed. The last two cases both open w_base, and the caption
        // without a star shows that the second opening dropped the button added after the first.
        auto* const added
            = AddControl(record, { systemClass(SystemType::CommandButton), *record.mainObject });
        ASSERT_TRUE(added);
        // The undo steps have to work on the object just opened, not on the one before it. After
        // Undo and Redo the button must be back under the name cb_1.
        painter->undo.Undo();
        painter->undo.Redo();
        EXPECT_NE(Controls(record).find("cb_1 "), std::string::npos) << Controls(record);
    }
    SendMessage(frame, WM_CLOSE, true);
    bench.Run();
    // The frame is gone, but this pointer still keeps the painter and its record alive. It has to
    // be given up before the count can be expected to be 0; the reference named record is not
    // valid after that.
    painter.reset();
    EXPECT_EQ(Traces(), "Ready; 0 open; w_base w_broken w_child w_holder ");
}

TEST_F(OpeningTest, FindsNonVisualObjects)
{
    auto const painter = std::make_shared<TestPainter>(bench.environment);
    PainterFrameBase::Open(painter);
    auto& record = painter->record;
    // ds_1 is declared in w_base, so it is inherited in w_child and w_base's own in the second
    // turn. The size of 1 in both turns shows that the list is filled anew and not added to.
    for (bool const isInherited : { true, false }) {
        auto const request = Request(Action::edit, isInherited ? "w_child" : "w_base");
        ASSERT_TRUE(OpenPaintedObject(record, request));
        ASSERT_EQ(record.nonVisualObjects.size(), 1U);
        EXPECT_EQ(record.nonVisualObjects[0]->GetName(), "ds_1");
        EXPECT_EQ(record.nonVisualObjects[0]->IsInherited(), isInherited);
    }
    // The loop ended with w_base, so that is the container here.
    auto const container = record.mainObject->GetClassRef();
    auto const created
        = CreateNonVisualInstance(record, "tr_1", systemClass(SystemType::Transaction), container);
    ASSERT_TRUE(created);
    EXPECT_EQ(created->GetTypeCode(), SystemType::Transaction);
    // No class at all, a class that is visual, and the window itself cannot become a non-visual
    // object.
    for (auto const impossible : { ClassRef(), systemClass(SystemType::CommandButton), container })
        EXPECT_FALSE(CreateNonVisualInstance(record, "x_1", impossible, container));
    // The name decides, not the type: ds_1 is a datastore, and a transaction of that name is
    // refused too.
    EXPECT_FALSE(CreateNonVisualInstance(record, "ds_1", systemClass(SystemType::Transaction), container))
        << "a name in use";
}

TEST_F(OpeningTest, RefusesWhatIsOpenElsewhere)
{
    // For each case somebody else holds one object while another is asked for. Editing is refused
    // by any claim on the same object and by an edit claim on an ancestor, a descendant or a user
    // object on the window; mere use of an ancestor does no harm. Inheriting is refused if the
    // future ancestor, or a user object on it, is being edited, but not because one of its
    // descendants is.
    struct {
        int action;
        char const *wanted, *held;
        Claim claim;
        std::optional<TextId> text; // none: it opens
    } const cases[] = {
        { Action::edit, "w_base", "w_base", Claim::edit, TextId::WindowIsOpen },
        { Action::edit, "w_base", "w_base", Claim::use, TextId::WindowIsOpen },
        { Action::edit, "w_base", "w_child", Claim::edit, TextId::WindowIsOpen },
        { Action::edit, "w_child", "w_base", Claim::edit, TextId::WindowIsOpen },
        { Action::edit, "w_child", "w_base", Claim::use, {} },
        { Action::edit, "w_holder", "u_address", Claim::edit, TextId::UserObjectOnItIsOpen },
        { Action::edit, "w_holder", "u_address", Claim::use, {} },
        { Action::edit, "w_missing", "w_base", Claim::use, openFailureText },
        { Action::edit, "w_broken", "w_base", Claim::use, openFailureText },
        { Action::inherit, "w_base", "w_base", Claim::edit, TextId::InheritFailed },
        { Action::inherit, "w_base", "w_child", Claim::edit, {} },
        { Action::inherit, "w_holder", "u_address", Claim::edit, TextId::InheritFailed },
        { Action::inherit, "w_missing", "w_base", Claim::use, TextId::InheritFailed },
    };
    for (auto const& c : cases) {
        // Made anew in each turn, so that no claim reaches the next case. Otherwise the edit claim
        // on w_base in the tenth case would forbid the eleventh, which inherits from w_base and
        // must open.
        ClaimHolder other(bench.runtime);
        auto const held = vmLoadClass(bench.runtime, {}, c.held, SystemType::BaseObject);
        ASSERT_TRUE(vmLockObject(bench.runtime, other, held, c.claim));
        // Taken after the other claim is made, so what the held object adds to the count is in
        // both strings.
        auto const before = Traces();
        if (c.text)
            bench.AnswerMessage(*c.text, IDOK);
        Window const frame = Create(Request(c.action, c.wanted));
        EXPECT_EQ(!frame, c.text.has_value()) << c.wanted << " while " << c.held;
        if (frame)
            SendMessage(frame, WM_CLOSE, true);
        bench.Run();
        EXPECT_EQ(Traces(), before) << c.wanted << " while " << c.held;
    }
    // Here w_base itself was held, so the message ends without naming another object.
    EXPECT_EQ(bench.shown.front().text,
        "Window w_base, or one of its ancestors or descendants, is already open in another Window Painter "
        "and "
        "cannot be modified.");
    auto const endsWith = [&](std::size_t message, std::string_view name) {
        return bench.shown[message].text.ends_with(
            "cannot be modified.\n\n" + std::string(name) + " is open there.");
    };
    // Cases that open show no message, so the numbers in shown fall behind those of the table. The
    // first four cases are messages 0 to 3, the fifth opens, and the sixth, with u_address, is
    // message 4.
    EXPECT_TRUE(endsWith(2, "w_child")) << bench.shown[2].text;
    EXPECT_TRUE(endsWith(3, "w_base")) << bench.shown[3].text;
    EXPECT_TRUE(bench.shown[4].text.ends_with("u_address is open there.")) << bench.shown[4].text;
    EXPECT_TRUE(bench.shown.back().text.ends_with("\n\nw_missing: There is no such object."))
        << bench.shown.back().text;
    EXPECT_EQ(Create(Request(Action::inherit, "u_address")), Window()) << "of another kind: without a word";

    auto const expectOpen = [&](std::string_view name) {
        bench.AnswerMessage(TextId::WindowIsOpen, IDOK);
        EXPECT_FALSE(Create(Request(Action::edit, "w_base")));
        EXPECT_TRUE(endsWith(bench.shown.size() - 1, name)) << bench.shown.back().text;
    };
    // The claim on w1 ends with the block below. Only then can the last check meet the untitled
    // descendant as the one that is in the way.
    library.Write("w1.srw", "global type w1 from w_base\nend type\n");
    {
        ClaimHolder other(bench.runtime);
        auto const named = vmLoadClass(bench.runtime, {}, "w1", SystemType::Window);
        ASSERT_TRUE(vmLockObject(bench.runtime, other, named, Claim::edit));
        expectOpen("w1");
    }
    // This painter stays open. Its window has an internal name, but the message must call it
    // "(Untitled)" as the caption does.
    std::ignore = Create(Request(Action::inherit, "w_base"));
    expectOpen("(Untitled)");
}

// The table above has u_address claimed first and w_holder opened second; this is the other
// direction. An open w_holder keeps others from editing u_address until its painter has closed.
TEST_F(OpeningTest, HoldsTheUserObjectsOfItsControls)
{
    ClaimHolder other(bench.runtime);
    auto const userObject = vmLoadClass(bench.runtime, {}, "u_address", SystemType::UserObject);
    Window const frame = Create(Request(Action::edit, "w_holder"));
    EXPECT_FALSE(vmLockObject(bench.runtime, other, userObject, Claim::edit));
    SendMessage(frame, WM_CLOSE, true);
    bench.Run();
    EXPECT_TRUE(vmLockObject(bench.runtime, other, userObject, Claim::edit));
}

// An ancestor has changed since its descendant was saved.
TEST_F(OpeningTest, TellsWhichNamesNoLongerFit)
{
    // w_late declares a cb_ok of its own, although w_base has one by now, and derives cb_gone from
    // a control that w_base does not have. The first leads to the question about duplicate names,
    // the second to the note about removed references.
    library.Write("w_late.srw", R"(global type w_late from w_base
end type
type cb_ok from commandbutton within w_late
end type
type cb_gone from w_base`cb_gone within w_late
end type
)");
    auto const painter = std::make_shared<TestPainter>(bench.environment);
    PainterFrameBase::Open(painter);
    bench.AnswerMessage(TextId::ResetDuplicateNames, IDYES);
    bench.AnswerMessage(TextId::ReferencesRemoved, IDOK);
    ASSERT_TRUE(OpenPaintedObject(painter->record, Request(Action::edit, "w_late")));
    bench.Run();
    EXPECT_EQ(bench.shown.size(), 2U);
    // The renamed control is the one selected, so that the developer sees which it was. It is
    // w_late's own cb_ok, now called cb_1, and the new name counts as an unsaved change.
    ASSERT_EQ(painter->record.selectionList.Count(), 1U);
    EXPECT_FALSE(painter->record.selectionList.First()->IsInherited());
    EXPECT_EQ(painter->record.selectionList.First()->GetName(), "cb_1");
    EXPECT_TRUE(painter->record.HasUnsaved());
}

// The scripts of a control that the ancestor has lost stay until somebody deletes them.
TEST_F(OpeningTest, KeepsTheScriptsOfLostControls)
{
    library.Write("w_late.srw", R"(global type w_late from w_base
end type
type cb_gone from w_base`cb_gone within w_late
end type
event cb_gone::clicked;Beep(1)
end event
)");
    auto const painter = std::make_shared<TestPainter>(bench.environment);
    auto& record = painter->record;
    PainterFrameBase::Open(painter);
    // Each use reads w_late from the library again, so what the previous save wrote decides which
    // message comes.
    auto const open = [&](TextId told) {
        bench.AnswerMessage(told, IDOK);
        EXPECT_TRUE(OpenPaintedObject(record, Request(Action::edit, "w_late")));
        bench.Run();
    };
    open(TextId::WaitsForAncestor);
    EXPECT_NE(bench.shown.back().text.find("cb_gone: clicked"), std::string::npos);
    ASSERT_TRUE(SaveObject(record, { "w_late", library.path, "" }));
    EXPECT_NE(library.Read("w_late.srw").find("clicked;Beep(1)"), std::string::npos);

    open(TextId::WaitsForAncestor);
    // The lost control can still be found by name in the opened object, which is how its script
    // gets into the script view.
    auto const lost = vmFindObject(bench.runtime, record.entry, "cb_gone");
    auto& view = dynamic_cast<ScriptView&>(*painter->services.GetService<LayoutManager>()->ShowView("WSS"));
    ASSERT_TRUE(view.Script().ShowScript({ lost, vmGetOwnScripts(bench.runtime, lost).front() }));
    EXPECT_EQ(view.GetEditor().GetText(), "Beep(1)");
    view.DeleteShown();
    ASSERT_TRUE(SaveObject(record, { "w_late", library.path, "" }));
    EXPECT_EQ(library.Read("w_late.srw").find("Beep(1)"), std::string::npos);
    // With its script deleted, cb_gone has nothing left that is worth keeping. The next opening
    // therefore reports it as removed and no longer as waiting.
    open(TextId::ReferencesRemoved);
}

TEST_F(OpeningTest, AsksWhatBecomesOfOtherChangesToLostControls)
{
    // cb_gone carries no change and goes without being mentioned. cb_moved has an X of its own,
    // which would be lost, so the question names it alone.
    auto const text = R"(global type w_late from w_base
end type
type cb_gone from w_base`cb_gone within w_late
end type
type cb_moved from w_base`cb_moved within w_late
integer X = 44
end type
)";
    for (int const answer : { IDYES, IDNO }) {
        // Written again for each answer, because the save at the end of a turn has replaced it.
        library.Write("w_late.srw", text);
        auto const painter = std::make_shared<TestPainter>(bench.environment);
        PainterFrameBase::Open(painter);
        bench.AnswerMessage(TextId::KeepForAncestor, answer);
        EXPECT_TRUE(OpenPaintedObject(painter->record, Request(Action::edit, "w_late")));
        EXPECT_TRUE(bench.shown.back().text.find("cb_moved") != std::string::npos
            && bench.shown.back().text.find("cb_gone") == std::string::npos);
        // Yes leaves the object as it is stored. No takes cb_moved out, and that is a change which
        // still has to be saved.
        EXPECT_EQ(painter->record.HasUnsaved(), answer == IDNO);
        ASSERT_TRUE(SaveObject(painter->record, { "w_late", library.path, "" }));
        auto const saved = library.Read("w_late.srw");
        EXPECT_EQ(saved.find("cb_gone"), std::string::npos);
        EXPECT_EQ(saved.find("cb_moved") != std::string::npos, answer == IDYES);
        SendMessage(painter->record.frameWindow, WM_CLOSE, true);
        bench.Run();
    }
}

// What was lost with its container waits, too. What the developer has put into one stays in sight.
TEST_F(OpeningTest, KeepsWhatLiesInLostContainers)
{
    // Neither tab_1 nor page_1 exists in w_base, so whatever takes the place of %s has lost its
    // containers.
    constexpr auto lost = R"(global type w_late from w_base
end type
type tab_1 from w_base`tab_1 within w_late
end type
type page_1 from w_base`page_1 within tab_1
end type
type %s within page_1
end type
)";
    struct {
        char const *type, *script;
    } const cases[] = {
        { "cb_in from w_base`cb_in", "event cb_in::clicked;Beep(1)\nend event\n" },
        { "cb_in from commandbutton", "event cb_in::clicked;Beep(1)\nend event\n" },
        { "cb_in from commandbutton", "" },
    };
    for (auto const& c : cases) {
        // A backquote in the type means that the control comes from the ancestor; without one, the
        // developer has put it there.
        bool const isOwn = std::string_view(c.type).find('`') == std::string::npos;
        library.Write("w_late.srw", FormatText(lost, c.type) + c.script);
        auto const painter = std::make_shared<TestPainter>(bench.environment);
        auto& record = painter->record;
        PainterFrameBase::Open(painter);
        // Looks up cb_in by name on each call, because every opening replaces the objects and a
        // pointer kept from before would be stale.
        auto const isSeen
            = [&] { return record.controlList.Find(vmFindObject(bench.runtime, record.entry, "cb_in")); };
        // From the second time on, the painter reads what it saved itself. The kept declaration
        // must survive that again and again, not just once.
        for (int time = 0; time < 3; ++time) {
            if (!isOwn)
                bench.AnswerMessage(TextId::WaitsForAncestor, IDOK);
            ASSERT_TRUE(OpenPaintedObject(record, Request(Action::edit, "w_late")));
            bench.Run();
            EXPECT_EQ(isSeen() != nullptr, isOwn);
            EXPECT_TRUE(isOwn || bench.shown.back().text.find("cb_in") != std::string::npos);
            ASSERT_TRUE(SaveObject(record, { "w_late", library.path, "" }));
            auto const saved = library.Read("w_late.srw");
            EXPECT_NE(saved.find(c.type), std::string::npos) << saved;
            EXPECT_EQ(saved.find("Beep(1)") != std::string::npos, *c.script != 0) << saved;
        }
        // Now the ancestor has its containers back. It gets cb_in only if the descendant inherits
        // it; otherwise it gets st_1, so that no second cb_in causes a question about duplicate
        // names. Nothing is lost any more, and no answer is planned for this opening.
        auto const base = library.Read("w_base.srw");
        library.Write("w_base.srw",
            base + "type tab_1 from tab within w_base\nend type\ntype page_1 from userobject within tab_1\n"
                + "end type\ntype " + (isOwn ? "st_1" : "cb_in")
                + " from commandbutton within page_1\nend type\n");
        ASSERT_TRUE(OpenPaintedObject(record, Request(Action::edit, "w_late")));
        EXPECT_TRUE(isSeen());
        EXPECT_EQ(vmClassHasScripts(bench.runtime, vmFindObject(bench.runtime, record.entry, "cb_in")),
            *c.script != 0);
        // The next case needs a w_base without tab_1 again, or nothing in it would be lost.
        library.Write("w_base.srw", base);
        SendMessage(record.frameWindow, WM_CLOSE, true);
        bench.Run();
    }
}

// w_broken fails because of its ancestor, and w_child must then still be there, with the same
// controls, the same count of open objects and the same picture on the screen.
TEST_F(OpeningTest, KeepsTheFormerObjectWhenThereIsNoNext)
{
    auto const painter = std::make_shared<TestPainter>(bench.environment);
    PainterFrameBase::Open(painter);
    ASSERT_TRUE(OpenPaintedObject(painter->record, Request(Action::edit, "w_child")));
    bench.Run();
    auto const before = Traces();
    auto const screen = bench.Screen();
    bench.AnswerMessage(openFailureText, IDOK);
    EXPECT_FALSE(OpenPaintedObject(painter->record, Request(Action::edit, "w_broken")));
    bench.Run();
    EXPECT_EQ(Controls(painter->record), "cb_ok st_name w_child ");
    EXPECT_EQ(Traces(), before);
    EXPECT_EQ(bench.Screen(), screen);
}

TEST_F(OpeningTest, StaysTheEditorWhenItCannotInheritFromItsOwnObject)
{
    // The handler is static and so shared with other tests. It is empty while calls fail on
    // purpose and is put back after the loop.
    auto const fail = std::exchange(Bench::onFailure, {});
    ClaimHolder const other(bench.runtime);
    // Each turn lets a later call fail. When a turn ends without the failure having happened,
    // there are no more calls to try, and the loop is over.
    for (int call = 1;; ++call) {
        auto const painter = std::make_shared<TestPainter>(bench.environment);
        Window const frame = PainterFrameBase::Open(painter);
        auto& record = painter->record;
        ASSERT_TRUE(OpenPaintedObject(record, Request(Action::edit, "w_child")));
        // Made only after w_child is open, so the calls are counted from the attempt to inherit
        // onwards.
        PlannedFailure const failure(call);
        std::ignore = OpenPaintedObject(record, Request(Action::inherit, "w_child"));
        // Inheriting is refused while somebody edits the ancestor, and here that is the painter
        // itself. However the attempt ends, a painter that still has an object must hold the edit
        // claim on it. The question is put for another holder, to whom the painter's claim counts
        // as foreign.
        EXPECT_TRUE(!record.mainObject || vmIsOpen(bench.runtime, other, record.entry, Claim::edit)) << call;
        SendMessage(frame, WM_CLOSE, true);
        bench.Run();
        if (!failure.HasHappened())
            break;
    }
    Bench::onFailure = fail;
}

TEST_F(OpeningTest, TheNextStartFindsWhatWasInFront)
{
    EXPECT_FALSE(LastObject(bench.environment));
    Create(Request(Action::edit, "w_base"));
    Create(Request(Action::edit, "w_holder"));
    Create(Request(Action::create, "")); // it cannot be found again
    SendMessage(bench.environment.mainWindow, WM_CLOSE);
    auto const last = LastObject(bench.environment);
    ASSERT_TRUE(last);
    // The untitled window was in front but has no entry to open later, so the one before it is
    // remembered.
    EXPECT_EQ(last->entry, "w_holder");
    EXPECT_EQ(last->objectKind, ObjectKind::Window);
    EXPECT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "w_holder.srw"));
    // Once its entry is deleted, there is still a last object, but its entry is empty.
    EXPECT_EQ(LastObject(bench.environment)->entry, "");
}

TEST_F(OpeningTest, WhatIsAskedAboutAtTheEndIsNotWhatWasInFront)
{
    Create(Request(Action::edit, "w_base"));
    bench.Choose(CommandId::ShowProperties);
    bench.Type("changed");
    Create(Request(Action::edit, "w_holder"));
    // Only w_base has changes, so the question at the end is about a window that was not in front.
    // Asking it must not make w_base the last object.
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    SendMessage(bench.environment.mainWindow, WM_CLOSE);
    EXPECT_EQ(LastObject(bench.environment)->entry, "w_holder");
}

// Whatever fails on the way, nothing stays claimed or declared, and the next try opens.
TEST_F(OpeningTest, LeavesNothingBehindWhenACallFails)
{
    auto const nothing = Traces();
    auto const fail = std::exchange(Bench::onFailure, {}); // what is told is closed unread
    for (int const action : { Action::edit, Action::create, Action::inherit }) {
        for (int call = 1;; ++call) {
            bool isOver = false;
            {
                PlannedFailure const failure(call);
                if (Window const frame = Create(Request(action, "w_child")))
                    SendMessage(frame, WM_CLOSE, true);
                bench.Run();
                isOver = !failure.HasHappened();
            }
            ASSERT_EQ(Traces(), nothing) << action << ' ' << call;
            if (isOver)
                break;
        }
    }
    Bench::onFailure = fail;
    // Closing after a failure must not store an arrangement of the panes as the default either.
    EXPECT_EQ(sysGetSettingString(bench.environment, "Layout\\Default", "Window", ""), "")
        << "nobody has arranged the panes";
}

}
