/*
 * Works a painter's lists of events and functions as a user would, by clicks, keys and commands,
 * and compares the rows as well as the source behind them. The fixture stores w_a and its
 * descendant w_b and opens w_b. Show brings a list forward and returns its window, while Rows and
 * Source turn the state into text, so that it can be compared before and after a step. A list has
 * to be shown again after a command that opens a script in its place.
 */
#include "painted/SelectionChange.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/ClassStore.h"
#include "platform/windows/ListView.h"
#include "resources/MenuIds.h"
#include "tests/painters/PaintedWindow.h"
#include "tests/windows/KeyScript.h"

namespace {

// A painter with a stored window that has an ancestor, and its lists.
class MemberListTest : public PaintedWindow {
protected:
    MemberListTest()
    {
        // The names tell the roles: of_base stands in w_a alone, of_both is overridden in w_b and
        // of_emptied has an empty body there. The private of_hidden must not appear in the list of
        // w_b.
        library.Write("w_a.srw",
            "global type w_a from window\n"
            "event ue_base ( )\n"
            "event ue_both ( )\n"
            "end type\n"
            "event open;Beep(1)\nend event\n"
            "event ue_base;Beep(1)\nend event\n"
            "event ue_both;Beep(1)\nend event\n"
            "private subroutine of_hidden ();Beep(1)\nend subroutine\n"
            "protected function long of_base (long al_a);return 1\nend function\n"
            "public subroutine of_both ();Beep(1)\nend subroutine\n"
            "public subroutine of_emptied ();Beep(1)\nend subroutine\n");
        // Here ue_silent is declared but has no script, whereas ue_go has both. The button cb_1
        // provides a second object whose events can be listed.
        library.Write("w_b.srw",
            "forward\n"
            "global type w_b from w_a\n"
            "end type\n"
            "type cb_1 from commandbutton within w_b\n"
            "end type\n"
            "end forward\n"
            "global type w_b from w_a\n"
            "event ue_silent pbm_custom01\n"
            "event type long ue_go ( long al_a, ref string as_b ) throws e_a\n"
            "cb_1 cb_1\n"
            "end type\n"
            "event ue_both;Beep(2)\nend event\n"
            "event type long ue_go (long al_a, ref string as_b);return al_a\nend event\n"
            "public subroutine of_both ();Beep(2)\nend subroutine\n"
            "public subroutine of_emptied ();\nend subroutine\n"
            "public subroutine of_own ("
                + LongArguments()
                + ");Beep(2)\nend subroutine\n"
                  "type cb_1 from commandbutton within w_b\n"
                  "end type\n");
        EXPECT_TRUE(KVWS_CreatePaintSurface(record, { .entry = "w_b" }));
        bench.Run();
    }

    static std::string LongArguments()
    {
        std::string text = "long al_1";
        // Forty arguments come to 469 characters, far more than a row of the function list shows.
        for (int i = 2; i <= 40; ++i)
            text += ", long al_" + std::to_string(i);
        return text;
    }

    Window Show(char const* code)
    {
        // Pending messages are handled before the list is used. The list is the first child of the
        // view's window, and that child is what the tests send messages to.
        auto* const view = painter->services.GetService<LayoutManager>()->ShowView(code);
        bench.Run();
        return GetWindow(view->GetViewWindow(), GW_CHILD);
    }

    // "picture text" of each row, as far as its first parenthesis
    std::string Rows(Window list)
    {
        bench.Run();
        std::string rows;
        for (int i = 0; i < static_cast<int>(SendMessage(list, LVM_GETITEMCOUNT)); ++i) {
            ListViewItem item { .item = i };
            SendMessage(list, LVM_GETITEM, {}, &item);
            auto const text = std::string(item.text);
            // The number of the picture stands directly before the name, so "2ue_base" is ue_base
            // with picture 2.
            rows += std::to_string(item.image) + text.substr(0, text.find(' ')) + ' ';
        }
        return rows;
    }
    void Select(Window list, std::string_view name)
    {
        // The search starts before the first row and accepts a beginning, because the rows go on
        // with arguments. The name must therefore not be the start of an earlier row.
        ListViewFind const find { .text = name, .partial = true };
        auto const row = static_cast<int>(SendMessage(list, LVM_FINDITEM, -1, &find));
        ASSERT_GE(row, 0) << name;
        // The click below goes to a place on the screen, so the row has to be scrolled into view
        // first.
        SendMessage(list, LVM_ENSUREVISIBLE, row);
        // The message takes the wanted part of the row from the left field and then overwrites the
        // whole rectangle.
        Rect place { .left = LVIR_LABEL };
        SendMessage(list, LVM_GETITEMRECT, row, &place);
        bench.Click(ClientToScreen(list, { place.left + 5, place.Centre().y }));
    }
    // Scripts, and the events that are declared
    std::string Source()
    {
        auto text = bench.runtime.classes().Open(record.entry)->Text();
        // Declarations are added since an event such as ue_silent has no script whose loss would
        // show.
        for (auto const& event : vmGetDeclaredEvents(bench.runtime, record.mainObject->GetClassRef()))
            text += event.name + " " + event.eventId + " ";
        return text;
    }
};

TEST_F(MemberListTest, TellsOwnInheritedAndOverriddenOnesApart)
{
    Window const events = Show(ViewCode::eventList);
    // Picture 0 is a script of the object's own, 1 one that overrides an inherited script, 2 one
    // that is just inherited, and -1 means that there is no script.
    constexpr char const* orders[] = {
        "-1clicked -1close -1closequery 2open -1resize 2ue_base 1ue_both 0ue_go -1ue_silent ",
        "2open 2ue_base 1ue_both 0ue_go -1clicked -1close -1closequery -1resize -1ue_silent ",
        "0ue_go -1ue_silent -1clicked -1close -1closequery 2open -1resize 2ue_base 1ue_both ",
        "0ue_go -1ue_silent 2open 2ue_base 1ue_both -1clicked -1close -1closequery -1resize ",
    };
    // The setting is a sum of two flags: 1 puts events with a script first, 2 puts those first
    // that w_b itself declares. With both, the declared ones form the first group, and each group
    // is then split by scripts.
    for (int flags = 0; flags < 4; ++flags) {
        sysSetSetting(bench.environment, "kv", "SortAlphabeticallyByText", std::to_string(flags));
        // The list sorts itself anew on this notice.
        painter->hub.Notify(NotifyCode::NamesChanged);
        EXPECT_EQ(Rows(events), orders[flags]) << flags;
    }
    // The loop ended with flags 3, so the rows are in the last order above: ue_go, ue_silent,
    // open, ue_base. The exception that ue_go throws is left out of its row.
    EXPECT_EQ(ListView(events).TextOf(0), "ue_go (long al_a, ref string as_b) returns long");
    EXPECT_EQ(ListView(events).TextOf(1), "ue_silent ( ) returns long [pbm_custom01]");
    EXPECT_EQ(ListView(events).TextOf(3), "ue_base ( ) returns (none)");

    Window const functions = Show(ViewCode::functionList);
    // With its empty body, of_emptied counts as inherited and not as overridden.
    EXPECT_EQ(Rows(functions), "1of_both 0of_own 2of_base 2of_emptied ");
    // The long row is cut after 235 characters, and three more mark the cut.
    EXPECT_EQ(ListView(functions).TextOf(1).size(), 235u + 3);
}

// The text is the same again whatever was done, and so is the list.
TEST_F(MemberListTest, WhatIsCutAndPastedComesBackAsItWas)
{
    for (auto const& [code, name] :
        { std::pair(ViewCode::eventList, "ue_go"), std::pair(ViewCode::functionList, "of_own") }) {
        Window const list = Show(code);
        auto const source = Source(), rows = Rows(list);
        Select(list, name);
        bench.Key('X', Bench::control);
        EXPECT_NE(Source(), source);
        EXPECT_EQ(Rows(list).find(name), std::string::npos);
        // Kept as the state to which undoing the later paste has to return.
        auto const without = Source();
        painter->undo.Undo();
        EXPECT_EQ(Source(), source);
        Show(code); // Undo has opened the script
        EXPECT_EQ(Rows(list), rows);
        bench.Key('V', Bench::control); // it is there already
        EXPECT_EQ(Source(), source);

        // Takes the member out once more, so that the paste below has something to restore. The
        // clipboard still holds it from the cut.
        painter->undo.Redo();
        Show(code);
        bench.Key('V', Bench::control);
        EXPECT_EQ(Rows(list), rows);
        // Undo and Redo are now checked around the paste: back to the source without the member,
        // then forward to exactly this text.
        auto const pasted = Source();
        painter->undo.Undo();
        EXPECT_EQ(Source(), without);
        painter->undo.Redo();
        EXPECT_EQ(Source(), pasted);
    }
}

TEST_F(MemberListTest, OnlyWhatTheObjectDeclaresIsDeleted)
{
    Window const events = Show(ViewCode::eventList);
    auto const source = Source();
    // w_b has a script for this event, but w_a declares it, so neither Delete nor a cut may touch
    // the source.
    Select(events, "ue_both");
    bench.Key(VK_DELETE);
    bench.Key('X', Bench::control);
    EXPECT_EQ(Source(), source);

    // This one is declared in w_b itself and can go.
    Select(events, "ue_silent");
    bench.Key(VK_DELETE);
    EXPECT_EQ(Rows(events).find("ue_silent"), std::string::npos);
    EXPECT_EQ(painter->undo.UndoDescription(), "Event Delete");
}

// Events follow the selection, functions do not; Enter opens what is selected.
TEST_F(MemberListTest, FollowsTheObject)
{
    Window const events = Show(ViewCode::eventList), functions = Show(ViewCode::functionList);
    auto const former = Rows(functions);
    // Showing the functions has put them in front, so the events are brought back before the
    // selection changes.
    Show(ViewCode::eventList);
    for (auto& object : record.controlList)
        if (object.GetName() == "cb_1")
            SelectionChange(record).Add(object);
    // A button has this event, but it is not among those listed for the window, so finding it
    // proves that the list has changed over.
    EXPECT_NE(Rows(events).find("getfocus"), std::string::npos);
    Show(ViewCode::functionList);
    EXPECT_EQ(Rows(functions), former);

    Show(ViewCode::eventList);
    Select(events, "clicked");
    bench.Key(VK_RETURN);
    bench.Run();
    // The hub is asked which object the opened script belongs to, and the answer is written into
    // this variable.
    ClassRef object;
    EXPECT_EQ(painter->hub.Notify(NotifyCode::AskObject, &object), Answer::handled);
    EXPECT_EQ(vmGetClassName(bench.runtime, object), "cb_1");
    // The script has taken the place of the list.
    EXPECT_FALSE(IsWindowVisible(events));

    Show(ViewCode::eventList);
    Choose(CommandId::NewEvent);
    // The keys go to the second field, enter the name and confirm.
    Work(bench, "{tab}ue_new{return}");
    // The button is still the object in question, so the new event is declared there and not on
    // the window.
    EXPECT_EQ(vmGetDeclaredEvents(bench.runtime, object).back().name, "ue_new");
    Show(ViewCode::eventList);
    EXPECT_NE(Rows(events).find("ue_new"), std::string::npos);
}

// An event has one text. Pasted over another one it would be lost.
TEST_F(MemberListTest, AnEventIsPastedOnlyWhereItIsEmpty)
{
    Window const events = Show("WSEL");
    Select(events, "ue_both");
    auto const source = Source();
    // The copied event is pasted onto the object it came from, where its script already exists.
    // The paste is refused, and the status line says why.
    bench.Key('C', Bench::control);
    bench.Key('V', Bench::control);
    EXPECT_EQ(Source(), source);
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), "Duplicate event name.");
    // The message must not outlast its occasion: going to another list takes it away.
    SetFocus(Show("WSFL"));
    EXPECT_NE(bench.mainWindow.GetStatusLine().GetText(), "Duplicate event name.");

    auto const cb = std::ranges::find(record.controlList, "cb_1", &ControlObject::GetName);
    // The button lacks ue_both, so pasting the same clipboard content now changes the source.
    SelectOnly(record, *cb); // it does not know the event
    SetFocus(Show("WSEL"));
    bench.Key('V', Bench::control);
    EXPECT_NE(Source(), source);
    // One step takes back the whole paste, whatever it added to the button.
    painter->undo.Undo();
    EXPECT_EQ(Source(), source);
}

}
