/*
 * Checks what copying, cutting, pasting and duplicating do to controls, their names, scripts,
 * positions and tab order. Each test writes library entries as source text, opens them in
 * painters, and then selects controls and presses keys as a user would. Controls turns the result
 * into one line of text, so a single comparison covers names, stacking, positions, nesting and
 * selection. The clipboard is shared by the painters of a test and outlives the entries shown in
 * them. An expected message box must be given its answer before the key that raises it.
 */
#include "painted/PaintedKind.h"
#include "painted/SelectionChange.h"
#include "painters/PaintedKinds.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/source/ScriptParts.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/ContextMenu.h"
#include "surface/adding/AddControl.h"
#include "surface/clipboard/ClipStore.h"
#include "surface/clipboard/PasteControls.h"
#include "surface/opening/PaintedObject.h"
#include "symbols/ScriptDefinition.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"
#include "tests/runtime/TestLibrary.h"

#include <sstream>

namespace {

// Positions in the source are four times those that Controls prints: p_logo at 600,80 appears as
// 150,20. The line runs from its lower right end to its upper left one and is listed by its
// beginning, 400,900, so as 100,225.
constexpr auto order = R"(global type w_order from window
integer width = 1600
integer height = 1200
end type
type cb_ok from commandbutton within w_order
event ue_check(long al_row)
event ue_stop(long al_row)
integer x = 80
integer y = 80
integer width = 400
integer height = 100
string text = "OK"
end type
event cb_ok::clicked;Close(parent)
end event
event ue_check;Beep(al_row)
end event
event ue_stop;if al_row = 0 then return
end event
type p_logo from picture within w_order
integer x = 600
integer y = 80
integer width = 400
integer height = 400
end type
type u_1 from u_button within w_order
integer x = 80
integer y = 240
integer width = 400
integer height = 100
end type
type gb_all from groupbox within w_order
integer x = 40
integer y = 20
integer width = 1000
integer height = 600
end type
type ln_1 from line within w_order
integer beginx = 400
integer beginy = 900
integer endx = 80
integer endy = 700
end type
)";

// Three levels: a tab control in the window, a page in it and two buttons on the page. Positions
// count from the container, so cb_ok at 40,60 is listed as 10,15 wherever the tab control stands.
constexpr auto pages = R"(global type w_pages from window
integer width = 1600
integer height = 1200
end type
type tab_1 from tab within w_pages
integer x = 80
integer y = 80
integer width = 800
integer height = 600
end type
type tabpage_1 from userobject within tab_1
end type
type cb_ok from commandbutton within tabpage_1
integer x = 40
integer y = 60
integer width = 400
integer height = 100
end type
type cb_no from commandbutton within tabpage_1
integer x = 160
integer y = 200
integer width = 400
integer height = 100
end type
)";

class CopyPaste : public testing::Test {
protected:
    // A frame with one entry open in it. Its end sends no WM_CLOSE, so a test that needs the
    // window gone has to send that itself.
    struct Painter {
        Painter(CopyPaste& test, std::string const& entry, PaintedKind const& kind = windowKind)
            : frame(std::make_shared<TestPainter>(test.bench.environment, kind))
        {
            PainterFrameBase::Open(frame);
            EXPECT_TRUE(
                KVWS_CreatePaintSurface(frame->record, { .entry = entry, .library = test.library.path }));
            test.bench.Run();
        }
        PainterRecord* operator->() const { return &frame->record; }
        PainterRecord& operator*() const { return frame->record; }

        Ref<TestPainter> const frame;
    };

    CopyPaste()
    {
        bench.runtime.libraryList = { library.path };
        // Sets the text in the ancestor and not in w_order, so a copy of u_1 shows Press only if
        // it still descends from u_button.
        library.Write(
            "u_button.sru", "global type u_button from commandbutton\nstring text = \"Press\"\nend type\n");
        library.Write("w_order.srw", order);
        library.Write("w_pages.srw", pages);
        library.Write("w_empty.srw",
            "global type w_empty from window\ninteger width = 1600\ninteger height = 1200\nend type\n");
    }

    // With several painters open the keys must reach the right one, so its frame is made the
    // active MDI child and its surface gets the focus before any key is sent.
    void Activate(Painter const& painter)
    {
        SendMessage(bench.environment.mdiClient, WM_MDIACTIVATE, painter->frameWindow);
        SetFocus(painter->surfaceWindow);
        bench.Run();
    }
    // Each character is pressed together with Ctrl, one after the other: ACV selects all, copies
    // and pastes. X cuts, T duplicates, Z undoes and Y does it again.
    void Press(Painter const& painter, std::string_view keys)
    {
        Activate(painter);
        for (char const key : keys)
            bench.Key(key, Bench::control);
    }

    ControlObject& Object(Painter const& painter, std::string_view name)
    {
        // The result of Find is used without a check, so the name must exist in the entry that is
        // open. The reference must not be used after the control has been removed.
        return *painter->controlList.Find(vmFindObject(bench.runtime, painter->entry, name));
    }
    // Replaces the selection by the names, which are separated by blanks. An empty text selects
    // nothing.
    void Select(Painter const& painter, std::string const& names)
    {
        SelectionChange change(*painter);
        change.Clear();
        std::istringstream words(names);
        for (std::string name; words >> name;)
            change.Add(Object(painter, name));
    }

    // What an object holds, in stacking order; an asterisk marks what is selected.
    static std::string Controls(Painter const& painter, ControlObject const& container)
    {
        std::string text;
        for (auto const& control : container.GetChildren()) {
            auto const& block = control->GetAttributes();
            text += control->GetName() + (painter->selectionList.Contains(*control) ? "* " : " ")
                + std::to_string(block.x) + ',' + std::to_string(block.y) + "; ";
            // Children follow their container in braces, as in tabpage_1 2,23; { cb_ok 10,15;
            // cb_no 40,50; } and a container without children gets no braces.
            if (!control->GetChildren().empty())
                text += "{ " + Controls(painter, *control) + "} ";
        }
        return text;
    }
    static std::string Controls(Painter const& painter) { return Controls(painter, *painter->mainObject); }

    // Members are destroyed in reverse order, so the library outlasts the bench that works with
    // it.
    TestLibrary library;
    PainterBench bench;
};

TEST_F(CopyPaste, AnotherPainterGetsTheWholeArrangement)
{
    Painter const from(*this, "w_order"), to(*this, "w_empty");
    Press(from, "AC");
    Press(to, "V");
    // Names, stacking and positions are those of w_order, since nothing in the empty window is in
    // the way, and the copies are selected.
    auto const pasted = "cb_ok* 20,20; p_logo* 150,20; u_1* 20,60; gb_all* 10,5; ln_1* 100,225; ";
    EXPECT_EQ(Controls(to), pasted);
    EXPECT_EQ(Object(to, "cb_ok").GetPropertyText(Property::Text), "OK");
    EXPECT_EQ(Object(to, "u_1").GetPropertyText(Property::Text), "Press");
    EXPECT_TRUE(Object(to, "u_1").HasUserAncestor());

    // One undo takes back the whole paste and not just its last control; doing it again also
    // brings back the selection.
    Press(to, "Z");
    EXPECT_EQ(Controls(to), "");
    Press(to, "Y");
    EXPECT_EQ(Controls(to), pasted);
}

TEST_F(CopyPaste, ScriptsGoAlong)
{
    Painter const from(*this, "w_order"), to(*this, "w_empty");
    Select(from, "cb_ok");
    Press(from, "C");
    // The first paste finds the name cb_ok free, the second finds it taken and makes cb_1.
    Press(to, "VV");
    // Joins the scripts of a control with a mark on the events that it declares itself. Only the
    // bodies are taken, so that controls with different names can be compared.
    auto const texts = [&](Painter const& painter, std::string_view name) {
        auto const ref = Object(painter, name).GetClassRef();
        std::string all;
        for (auto const& event : vmGetEventList(bench.runtime, ref))
            if (auto const text = vmGetScriptText(bench.runtime, ref, event.id))
                all += event.name + (event.declaredBy == ref ? " (own): " : ": ")
                    + std::string(SplitScript(*text).body) + '\n';
        return all;
    };
    // Two empty texts would be equal as well, so the original is first shown to have its script.
    EXPECT_NE(texts(from, "cb_ok").find("Beep(al_row)"), std::string::npos);
    EXPECT_EQ(texts(to, "cb_ok"), texts(from, "cb_ok"));
    EXPECT_EQ(texts(to, "cb_1"), texts(from, "cb_ok"));

    // Saved and opened again, so the scripts are now read from what was written into the library
    // and not from the pasted objects.
    bench.Choose(CommandId::FileSave);
    ASSERT_TRUE(KVWS_CreatePaintSurface(*to, { .entry = "w_empty", .library = library.path }));
    EXPECT_EQ(texts(to, "cb_1"), texts(from, "cb_ok"));
    EXPECT_EQ(
        vmGetDeclaredEvents(bench.runtime, Object(to, "cb_1").GetClassRef()).front().arguments.size(), 1u);
}

// Nothing is above the copy of an inherited control: what its script extends stands in it.
TEST_F(CopyPaste, InheritedScriptsBecomeOne)
{
    // The three scripts of cb_ok extend the ancestor in different ways: clicked calls a plain
    // script, ue_check calls nothing and ue_stop calls a script that may return early.
    library.Write("w_child.srw", R"(global type w_child from w_order
end type
type cb_ok from w_order`cb_ok within w_child
end type
event cb_ok::clicked;call super::clicked;Beep(2)
end event
event cb_ok::ue_check;Beep(3)
end event
event cb_ok::ue_stop;call super::ue_stop;Beep(6)
end event
type u_1 from w_order`u_1 within w_child
end type
event u_1::clicked;call super::clicked;Beep(4)
end event
)");
    // Replaces the button of the fixture before the painter loads it, so that u_1 inherits a
    // script from its own class, too.
    library.Write("u_button.sru",
        "global type u_button from commandbutton\nend type\n"
        "event clicked;Beep(5)\nend event\n");
    Painter const child(*this, "w_child");
    auto const pastedScript = [&](std::string_view event) {
        // Relies on the paste leaving the copy as the only selected control.
        auto const ref = child->selectionList.First()->GetClassRef();
        return vmGetScriptText(bench.runtime, ref, FindEvent(bench.runtime, ref, event)).value_or("");
    };
    Select(child, "cb_ok");
    Press(child, "CV");
    // The call of super gives way to the body of the ancestor's script, here Close(parent),
    // followed by the rest.
    EXPECT_EQ(pastedScript("clicked"), "event clicked;Close(parent)\r\nBeep(2)\r\nend event\r\n");
    // Without a call of super the ancestor's Beep(al_row) did not run for the original, so it is
    // left out here as well. The arguments have to be declared, as no ancestor does it any more.
    EXPECT_EQ(pastedScript("ue_check"), "event ue_check(long al_row);Beep(3)\r\nend event\r\n");
    // The ancestor's script holds a return, which would skip Beep(6) too if it were put in place.
    // So it becomes an event of its own, which is called with the same argument and whose return
    // ends only itself.
    EXPECT_EQ(pastedScript("ue_stop"),
        "event ue_stop(long al_row);event ue_extended_ue_stop(al_row)\r\nBeep(6)\r\nend event\r\n");
    EXPECT_EQ(pastedScript("ue_extended_ue_stop"),
        "event ue_extended_ue_stop(long al_row);if al_row = 0 then return\r\nend event\r\n");
    Select(child, "u_1");
    Press(child, "CV");
    // The copy still descends from u_button, so the call of super has something to call and stays.
    // Its name is cb_2, because u_1 and cb_1 are taken.
    EXPECT_EQ(pastedScript("clicked"), "event cb_2::clicked;call super::clicked;Beep(4)\r\nend event\r\n");
}

TEST_F(CopyPaste, ACutControlComesBackUnderItsName)
{
    Painter const painter(*this, "w_order");
    auto const before = Controls(painter);
    Select(painter, "cb_ok ln_1");
    Press(painter, "X");
    // The cut frees both names, which is why the next paste can use them again and the one after
    // it cannot.
    EXPECT_EQ(Controls(painter), "p_logo 150,20; u_1 20,60; gb_all 10,5; ");
    Press(painter, "V");
    EXPECT_EQ(Controls(painter), "cb_ok* 20,20; p_logo 150,20; u_1 20,60; gb_all 10,5; ln_1* 100,225; ");
    Press(painter, "V");
    EXPECT_EQ(Controls(painter),
        "cb_1* 20,20; cb_ok 20,20; p_logo 150,20; u_1 20,60; gb_all 10,5; ln_1 100,225; ln_2* 100,225; ");
    // Three steps back for two pastes and the cut.
    Press(painter, "ZZZ");
    // The text in before was taken with nothing selected, and an asterisk would make it differ.
    Select(painter, "");
    EXPECT_EQ(Controls(painter), before);
}

// By their texts, which copies keep. The fields stand in two columns, one read after the other.
TEST_F(CopyPaste, CopiesAreVisitedInTheOrderOfTheirOriginals)
{
    std::string text
        = "global type w_fields from window\ninteger width = 1600\ninteger height = 1200\nend type\n";
    // Field a has x 20, y 20 and tab order 10; e, with i = 4, has x 620, y 220 and tab order 50.
    // So the tab order goes down the left column first.
    for (int i = 0; i < 6; ++i)
        text += "type sle_" + std::string(1, char('a' + i))
            + " from singlelineedit within w_fields\ninteger x = " + std::to_string(i / 3 * 600 + 20)
            + "\ninteger y = " + std::to_string(i % 3 * 200 + 20) + "\nstring text = \"" + char('a' + i)
            + "\"\ninteger taborder = " + std::to_string(i * 10 + 10) + "\nend type\n";
    library.Write("w_fields.srw", text);
    // Copies follow the last of their originals and share the gap up to the next number evenly.
    // For b and c the gap from 30 to 40 gives steps of 10 / 3 = 3, so 33 and 36. Duplicating b
    // again and again halves what is left, 25, 27, 28, 29, and the fifth copy finds no room, so
    // all eleven fields are numbered anew in tens. Fields that were cut get their old numbers
    // back.
    struct {
        char const *selected, *keys, *visited, *numbers;
    } const cases[] = {
        { "sle_a sle_b sle_c sle_d sle_e sle_f", "XV", "abcdef", "10 20 30 40 50 60 " },
        { "sle_b sle_e", "XV", "abcdef", "10 20 30 40 50 60 " },
        { "sle_b sle_c", "CV", "abcbcdef", "10 20 30 33 36 40 50 60 " },
        { "sle_a sle_b sle_c", "T", "abcabcdef", "10 20 30 32 34 36 40 50 60 " },
        { "sle_b", "TT", "abbbcdef", "10 20 25 27 30 40 50 60 " },
        { "sle_b", "TTTTT", "abbbbbbcdef", "10 20 30 40 50 60 70 80 90 100 110 " }, // no number was left
    };
    for (auto const& [selected, keys, expected, numbers] : cases) {
        Painter const painter(*this, "w_fields");
        Select(painter, selected);
        Press(painter, keys);
        std::vector<ControlObject const*> visited;
        for (auto const& field : painter->mainObject->GetChildren())
            visited.push_back(field.get());
        // Equal numbers would keep their stacking order here and might hide a clash, which is why
        // the numbers are compared as well.
        std::ranges::stable_sort(
            visited, {}, [](auto const* field) { return field->GetAttributes().tabOrder; });
        std::string found, given;
        for (auto const* const field : visited) {
            found += field->GetPropertyText(Property::Text);
            given += std::to_string(field->GetAttributes().tabOrder) + ' ';
        }
        EXPECT_EQ(found, expected) << selected << " " << keys;
        EXPECT_EQ(given, numbers) << selected << " " << keys;
        // The answer comes first, because SendMessage returns only after the question has been
        // dealt with. Nothing is saved, so the next case starts from the same source.
        bench.AnswerMessage(TextId::SaveChanges, IDNO);
        SendMessage(painter->frameWindow, WM_CLOSE);
    }
}

// Whichever of them lies on top.
TEST_F(CopyPaste, CopiesAreNamedInTheOrderOfTheirOriginals)
{
    // The fields are written, and so stacked, in this order, while the digits in their names and
    // texts stay together.
    for (std::string const stacked : { "123", "321" }) {
        std::string text
            = "global type w_fields from window\ninteger width = 1600\ninteger height = 1200\nend type\n";
        for (char const number : stacked)
            text += std::string("type sle_") + number
                + " from singlelineedit within w_fields\nstring text = \"" + number + "\"\nend type\n";
        library.Write("w_fields.srw", text);
        for (auto const* const keys : { "ACV", "AT" }) {
            Painter const painter(*this, "w_fields");
            Press(painter, keys);
            std::string found;
            for (auto const& field : painter->mainObject->GetChildren())
                found += field->GetPropertyText(Property::Text) + field->GetName().substr(3) + ' ';
            // Each entry is the text, which tells the original, and the end of the name: 1_4 is
            // the copy of sle_1 and is called sle_4. Copies stand before the originals and keep
            // their stacking, but field 1 gets the lowest new name in both cases.
            EXPECT_EQ(found, stacked == "123" ? "1_4 2_5 3_6 1_1 2_2 3_3 " : "3_6 2_5 1_4 3_3 2_2 1_1 ")
                << keys;
            bench.AnswerMessage(TextId::SaveChanges, IDNO);
            SendMessage(painter->frameWindow, WM_CLOSE);
        }
    }
}

TEST_F(CopyPaste, AnArrangementLandsWithItsCornerAtAPoint)
{
    Painter const painter(*this, "w_order");
    Select(painter, "cb_ok u_1 ln_1");
    Press(painter, "C");
    // The upper left corner of the three controls is 20,20, so everything moves by 140,40: cb_ok
    // goes to 160,60, u_1 from 20,60 to 160,100 and the beginning of the line from 100,225 to
    // 240,265.
    PasteControls(*painter, ClientToScreen(painter->surfaceWindow, { 160, 60 }));
    EXPECT_EQ(Controls(painter),
        "cb_1* 160,60; cb_2* 160,100; cb_ok 20,20; p_logo 150,20; u_1 20,60; gb_all 10,5; ln_1 100,225; "
        "ln_2* 240,265; ");
}

// A window has one button for Return and one for Escape, and Tab knows where to go next.
TEST_F(CopyPaste, CopiesLeaveKeysToTheOthers)
{
    Painter const from(*this, "w_pages"), to(*this, "w_empty");
    // Stands on the window itself while the other two are on a page, so the copied controls come
    // from different containers but arrive in one.
    AddControl(
        *from, { systemClass(SystemType::PictureButton), *from->mainObject, Point { 300, 20 }, "pb_1" });
    int number = 0;
    // Gives cb_no 10, cb_ok 20 and pb_1 10 again. The double 10 does no harm in separate
    // containers, but would be ambiguous among the copies.
    for (auto const* const name : { "cb_no", "cb_ok", "pb_1" })
        Object(from, name).SetPropertyLong(Property::TabOrder, 10 + 10 * (number++ % 2));
    Object(from, "cb_ok").SetPropertyLong(Property::Default, true);
    Object(from, "pb_1").SetPropertyLong(Property::Cancel, true);
    Select(from, "cb_no cb_ok pb_1");
    Press(from, "C");
    Press(to, "VV");
    std::map<int, std::string> visited;
    // Controls with the same tab order would be joined in one entry, so six entries below mean six
    // different numbers.
    for (auto const& control : to->mainObject->GetChildren())
        visited[control->GetAttributes().tabOrder] += control->GetName()
            + (control->GetPropertyLong(Property::Default)       ? " (Return) "
                    : control->GetPropertyLong(Property::Cancel) ? " (Escape) "
                                                                 : " ");
    std::string text;
    for (auto const& [place, name] : visited)
        text += name;
    // The second set comes after the first in the same order, and has neither Return nor Escape,
    // as the first set already has both.
    EXPECT_EQ(text, "pb_1 (Escape) cb_no cb_ok (Return) pb_2 cb_2 cb_1 ");
    EXPECT_EQ(visited.size(), 6U);
}

// Else nobody sees that anything was pasted.
TEST_F(CopyPaste, WhatLayTooFarOutComesIntoSight)
{
    library.Write("w_small.srw",
        "global type w_small from window\ninteger width = 400\ninteger height = 200\nend type\n");
    Painter const from(*this, "w_order"), to(*this, "w_small");
    // The window measures 100 by 50 on the surface. In the first case p_logo at 150,20 and u_1 at
    // 20,60 are both outside, so their common corner 20,20 moves to 0,0. In the second case cb_ok
    // is in sight at 20,20, and nothing moves although u_1 lies below the edge.
    for (auto const& [copied, pasted] : { std::pair("u_1 p_logo", "p_logo* 130,0; u_1* 0,40; "),
             { "cb_ok u_1", "cb_ok* 20,20; u_1* 20,60; " } }) {
        Select(from, copied);
        Press(from, "C");
        Press(to, "V");
        EXPECT_EQ(Controls(to), pasted);
        // Empties the window, so that the next case finds its names free.
        Press(to, "Z");
    }
}

// The menu of the ground takes one control, that of a tab control one page.
TEST_F(CopyPaste, ContextMenusPasteWhatFits)
{
    Painter const painter(*this, "w_pages");
    // Says whether the menu over a control, or over the ground for null, lets one paste. The
    // control is selected first, and the state is read without a check, so each of these menus
    // must have the command.
    auto const offered = [&](ControlObject* pressed) {
        Select(painter, pressed ? pressed->GetName() : "");
        Menu const menu = LoadContextMenu(*painter, pressed);
        bool const isGrey = *GetMenuState(menu, CommandId::EditPasteHere, MF_BYCOMMAND) & MF_GRAYED;
        DestroyMenu(menu);
        return !isGrey;
    };
    // A page fits only into a tab control, and a tab control takes nothing else from this menu.
    struct {
        char const* copied;
        bool onGround, onTab, onPage;
    } const cases[] = {
        { "cb_ok", true, false, true },
        { "cb_ok cb_no", false, false, true },
        { "tabpage_1", false, true, false },
    };
    for (auto const& c : cases) {
        Select(painter, c.copied);
        Press(painter, "C");
        EXPECT_EQ(offered(nullptr), c.onGround) << c.copied;
        EXPECT_EQ(offered(&Object(painter, "tab_1")), c.onTab) << c.copied;
        EXPECT_EQ(offered(&Object(painter, "tabpage_1")), c.onPage) << c.copied;
    }

    Select(painter, "cb_no");
    Press(painter, "C");
    Select(painter, "");
    // The answer must be waiting before the click that opens the menu.
    bench.AnswerMenu(CommandId::EditPasteHere);
    bench.RightClick(ClientToScreen(painter->surfaceWindow, { 300, 200 }));
    EXPECT_EQ(Object(painter, "cb_1").GetAttributes().x, 300);
    // Copied from a page but pasted on the ground, so the new parent is the window.
    EXPECT_EQ(Object(painter, "cb_1").parent, painter->mainObject);
}

TEST_F(CopyPaste, TabControlsTakePagesAndPagesTakeControls)
{
    Painter const painter(*this, "w_pages");
    auto const& tab = Object(painter, "tab_1");
    // The selected target decides where the copy goes. With the tab control selected a button
    // lands on its page, and a page becomes a further page. The buttons on that page get new
    // names, as names are unique in the whole window and not just on a page.
    struct {
        char const *copied, *target, *pages;
    } const cases[] = {
        { "cb_no", "tab_1", "tabpage_1 2,23; { cb_1* 40,50; cb_ok 10,15; cb_no 40,50; } " },
        { "cb_ok", "tabpage_1", "tabpage_1 2,23; { cb_1* 10,15; cb_ok 10,15; cb_no 40,50; } " },
        { "tabpage_1", "tab_1",
            "tabpage_1 2,23; { cb_ok 10,15; cb_no 40,50; } tabpage_2* 2,23; { cb_1 10,15; cb_2 40,50; } " },
    };
    for (auto const& c : cases) {
        Select(painter, c.copied);
        Press(painter, "C");
        Select(painter, c.target);
        Press(painter, "V");
        EXPECT_EQ(Controls(painter, tab), c.pages);
        Press(painter, "Z");
    }

    Press(painter, "ACV"); // what the tab control holds is selected, too
    // The page and its buttons come once, inside the copied tab control, and not a second time by
    // themselves.
    ASSERT_EQ(painter->selectionList.Count(), 1u);
    EXPECT_EQ(
        Controls(painter, *painter->selectionList.First()), "tabpage_2 2,23; { cb_1 10,15; cb_2 40,50; } ");
}

TEST_F(CopyPaste, InvisibleControlsAreShownWhenTheyArrive)
{
    Painter const from(*this, "w_order"), to(*this, "w_empty");
    Object(from, "cb_ok").SetPropertyLong(Property::Visible, false);
    Select(from, "cb_ok u_1");
    Press(from, "C");
    // The paste turns on the showing of invisible controls in the receiving painter and tells the
    // user so.
    bench.AnswerMessage(TextId::InvisiblesAreShownNow, IDOK);
    Press(to, "V");
    EXPECT_TRUE(to->showInvisibles);
    EXPECT_TRUE(IsWindowVisible(Object(to, "cb_ok").GetAttributes().window));
}

TEST_F(CopyPaste, AUserObjectIsRefusedWhereItCannotBe)
{
    library.Write("u_inner.sru", "global type u_inner from userobject\nend type\n");
    library.Write("u_outer.sru",
        "global type u_outer from userobject\nend type\ntype u_1 from u_inner within u_outer\nend type\n");
    library.Write("w_holder.srw",
        "global type w_holder from window\nend type\ntype u_1 from u_outer within w_holder\nend type\n");
    Painter const window(*this, "w_holder");
    // Opens another entry in the same painter. What was copied before stays on the clipboard.
    auto const open = [&](char const* entry) {
        return KVWS_CreatePaintSurface(*window, { .entry = entry, .library = library.path });
    };
    Select(window, "u_1");
    Press(window, "C");
    ASSERT_TRUE(open("w_order"));
    Painter const inner(*this, "u_inner", userObjectKind);
    bench.AnswerMessage(TextId::CreateFailed, IDOK); // it would hold itself
    // The copied control is a u_outer, which holds a u_inner, so u_inner would hold a u_outer that
    // holds a u_inner again.
    Press(inner, "V");
    EXPECT_EQ(Controls(inner), "");

    Select(window, "u_1");
    Press(window, "C");
    ASSERT_TRUE(open("w_empty"));
    Painter const button(*this, "u_button", userObjectKind);
    bench.AnswerMessage(TextId::PlacedUserObjectIsOpen, IDOK); // it is edited
    // This u_1 descends from u_button, which is open in the other painter, so here the paste is
    // refused because of the ancestor and not because of the target.
    Press(window, "V");
    EXPECT_EQ(Controls(window), "");
}

// A text names no library, so the copy would be another one as soon as it is opened again.
TEST_F(CopyPaste, AUserObjectIsNotPastedWhereItsNameLeadsElsewhere)
{
    Painter const from(*this, "w_order");
    Press(from, "AC");
    // From here on entries go into a second library. The list that the constructor filled is not
    // changed, so it still names the first one, with the u_button that descends from
    // commandbutton.
    library.path += "2";
    ASSERT_TRUE(vmCreateLibrary(library.path));
    library.Write("u_button.sru", "global type u_button from checkbox\nend type\n");
    library.Write("w_other.srw", "global type w_other from window\nend type\n");
    Painter const to(*this, "w_other");
    bench.AnswerMessage(TextId::PastedIsAnother, IDOK);
    Press(to, "V");
    // Only u_1 stays behind; the other four controls are pasted all the same.
    EXPECT_EQ(to->mainObject->GetChildren().size(), from->mainObject->GetChildren().size() - 1);
}

TEST_F(CopyPaste, WhatACopyLacksMeanwhileIsToldOrMadeUpFor)
{
    // Writes the ancestor anew, with the given declaration or, for an empty text, with none.
    auto const writeButton = [&](std::string const& event) {
        library.Write("u_button.sru", "global type u_button from commandbutton\n" + event + "end type\n");
    };
    writeButton("event ue_press(long al_times)\n");
    library.Write("w_from.srw", R"(global type w_from from window
end type
type u_1 from u_button within w_from
end type
event u_1::ue_press;Beep(al_times)
end event
type cb_1 from commandbutton within w_from
end type
)");
    {
        // The painter is closed before the ancestor is removed, so that no open window still uses
        // the class.
        Painter const from(*this, "w_from");
        Press(from, "AC");
        SendMessage(from->frameWindow, WM_CLOSE);
    }
    // Both the loaded class and the library entry have to go, or the paste could still find the
    // ancestor in memory.
    vmDropEntryClass(bench.runtime, vmLoadClass(bench.runtime, {}, "u_button", SystemType::UserObject));
    EXPECT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "u_button.sru"));
    Painter const to(*this, "w_empty");
    bench.AnswerMessage(TextId::CreateFailed, IDOK);
    Press(to, "V");
    // The failure of one control does not stop the others. The source gives no position, hence
    // 0,0.
    EXPECT_EQ(Controls(to), "cb_1* 0,0; ");
    EXPECT_TRUE(bench.shown.back().text.starts_with("Create of u_button failed."));

    Press(to, "Z");
    writeButton(""); // its event is gone
    // The same clipboard contents are pasted a second time, now that the ancestor exists again but
    // without the event.
    Press(to, "V");
    auto const copy = Object(to, "u_1").GetClassRef();
    // The ancestor no longer declares ue_press, so the arguments now stand in the copy, and the
    // script can go on using al_times.
    EXPECT_EQ(vmGetScriptText(bench.runtime, copy, FindEvent(bench.runtime, copy, "ue_press")),
        "event u_1::ue_press(long al_times);Beep(al_times)\r\nend event\r\n");
}

// The clipboard says whose the controls are. They do not need the painter that they come from.
TEST_F(CopyPaste, WhatWasCopiedHereCanBePasted)
{
    Painter const painter(*this, "w_order");
    auto const canPaste = [&] {
        // The painter brings the states of its commands up to date when a menu is about to open,
        // so this message comes before the state is read.
        SendMessage(painter->painterWindow, WM_INITMENUPOPUP);
        return sysGetButtonState(bench.environment, painter->painterWindow, CommandId::EditPaste)
            != ButtonState::disabled;
    };
    Select(painter, "cb_ok");
    Press(painter, "C");
    EXPECT_TRUE(canPaste());

    OpenClipboard({});
    // Replaces the copied controls by four bytes that no painter here has written. They must count
    // as those of another process, and the paste must leave the window as it is.
    SetClipboardData(controlsClip, std::string(4, '\1'));
    CloseClipboard();
    bench.AnswerMessage(TextId::CopiedInOtherProcess, IDOK);
    auto const before = Controls(painter);
    Press(painter, "V");
    EXPECT_EQ(Controls(painter), before);

    // The refused paste left cb_ok selected, so this cuts it and puts controls of this process on
    // the clipboard again before their painter is closed.
    Press(painter, "X");
    SendMessage(painter->frameWindow, WM_CLOSE, true);
    Painter const other(*this, "w_empty");
    Press(other, "V");
    EXPECT_NE(Controls(other).find("cb_ok"), std::string::npos) << Controls(other);
}

}
