/*
 * Checks that an object keeps what its text adds to an ancestor while the ancestor lacks the
 * matching parts, and has it in place again when they return. A table entry gives the text of the
 * heir x_h; Try damages the ancestor x_a with WithChanged, saves the heir, mends x_a and compares
 * the heir's lines with the earlier ones. The rounds pass their state on through the files of the
 * library, so the order of writing, opening and saving matters. The later tests take single cases,
 * such as clashing names, undo and scripts whose object is gone.
 */
#include "controls/ControlRenameUnit.h"
#include "painters/PaintedKinds.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/Orphans.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "script/ScriptView.h"
#include "script/texts/ScriptKinds.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/menus/PaintedMenuItems.h"
#include "symbols/ScriptChanges.h"
#include "tests/painters/ObjectInPainter.h"

#include <regex>
#include <set>
#include <sstream>

namespace {

using Action = PainterOpenRequest::Action;

// Tab, page and button lie in each other, so the loss of tab_a also takes page_a and cb_in.
// WithChanged reads a type line word by word and relies on the order name, from, ancestor, within,
// container.
constexpr char window[] = R"(global type x_a from window
event ue_a ( long row )
end type
type cb_a from commandbutton within x_a
event ue_b ( )
end type
type tab_a from tab within x_a
boolean Enabled = false
end type
type page_a from userobject within tab_a
end type
type cb_in from commandbutton within page_a
end type
type ds_a from datastore within x_a descriptor "kv_nvo" = "true" 
end type
)";

constexpr char menu[] = R"(global type x_a from menu
end type
type m_file from menu within x_a
end type
type m_open from menu within m_file
end type
type m_recent from menu within m_open
end type
)";

// What an heir has, and the parts of the ancestor that it needs.
struct Possession {
    // The names in parts are divided by blanks and damaged one at a time. While one is damaged,
    // name must be shown or told of; text follows the heir's first two lines.
    char const *parts, *name, *text;
};

// The parts need not name the thing itself: cb_own in page_a is unknown to the ancestor, yet it
// has to wait when tab_a or page_a is damaged. In these texts x_a must stand for nothing but the
// ancestor, since the second run puts x_b in its place.
constexpr Possession inWindows[] = {
    { "cb_a", "cb_a", R"(type cb_a from x_a`cb_a within x_h
integer X = 40
string Text = "Go"
end type
)" },
    { "cb_a", "clicked", R"(type cb_a from x_a`cb_a within x_h
end type
event cb_a::clicked;call super::clicked;Beep(1)
end event
)" },
    { "ue_b", "ue_b", R"(type cb_a from x_a`cb_a within x_h
end type
event cb_a::ue_b ( );Beep(1)
end event
)" },
    { "ue_a", "ue_a", R"(event ue_a (long row);Beep(1)
end event
)" },
    { "tab_a", "tab_a", R"(type tab_a from x_a`tab_a within x_h
integer TabOrder = 70
end type
)" },
    { "tab_a page_a", "cb_in", R"(type tab_a from x_a`tab_a within x_h
end type
type page_a from x_a`page_a within tab_a
end type
type cb_in from x_a`cb_in within page_a
boolean Enabled = false
end type
)" },
    { "tab_a page_a", "cb_own", R"(type tab_a from x_a`tab_a within x_h
end type
type page_a from x_a`page_a within tab_a
string Text = "Page"
end type
type cb_own from commandbutton within page_a
integer X = 50
end type
event cb_own::clicked;Beep(1)
end event
)" },
    { "tab_a", "page_own", R"(type tab_a from x_a`tab_a within x_h
boolean Enabled = true
end type
type page_own from userobject within tab_a
end type
type cb_own from commandbutton within page_own
end type
)" },
    { "ds_a", "ds_a", R"(type ds_a from x_a`ds_a within x_h
string DataObject = "d_x"
end type
event ds_a::constructor;Beep(1)
end event
)" },
};

constexpr Possession inMenus[] = {
    { "m_file m_open", "m_open", R"(type m_file from x_a`m_file within x_h
end type
type m_open from x_a`m_open within m_file
end type
on m_open.create
call super::create
this.Text = "Other"
end on
)" },
    { "m_file m_open m_recent", "m_recent", R"(type m_file from x_a`m_file within x_h
end type
type m_open from x_a`m_open within m_file
end type
type m_recent from x_a`m_recent within m_open
end type
event m_recent::clicked;Beep(1)
end event
)" },
    { "m_file m_open", "m_own", R"(type m_file from x_a`m_file within x_h
end type
type m_open from x_a`m_open within m_file
end type
type m_own from menu within m_open
end type
on m_own.create
this.Text = "Own"
end on
event m_own::clicked;Beep(1)
end event
)" },
};

enum Change { renamed, deleted, ofAnotherType };

// The text of an ancestor in which a part, with what lies in it, is no longer what it was.
std::string WithChanged(std::string const& text, std::string const& part, Change change)
{
    // References change along with the declaration: for tab_a, the line of page_a then ends in
    // "within tab_a_x". The name goes into the pattern as it is, so it must hold no regex signs.
    if (change == renamed)
        return std::regex_replace(text, std::regex("\\b" + part + "\\b"), part + "_x");
    std::istringstream lines(text);
    std::string result;
    // Starts with the part and grows by what lies in it, so one pass is enough as long as
    // containers come before their contents. With m_file deleted, m_open is lost through m_file
    // and m_recent through m_open. Contents are dropped for ofAnotherType too: page_a as a listbox
    // has no cb_in.
    std::set<std::string> lost { part };
    bool isLeftOut = false;
    // The flag is cleared after the loop body, so the "end type" of a dropped block is dropped
    // with it.
    for (std::string line; std::getline(lines, line); isLeftOut = isLeftOut && line != "end type") {
        std::istringstream words(line);
        std::string kind, name, from, ancestor, within, container;
        words >> kind >> name >> from >> ancestor >> within >> container;
        if (change == ofAnotherType && kind == "type" && name == part)
            line.replace(line.find(ancestor), ancestor.size(), "listbox");
        else if (kind == "type" && (name == part || lost.contains(container)))
            isLeftOut = lost.insert(name).second || name == part;
        // An event has no type to change, so ofAnotherType drops its line just as deleted does.
        if (!isLeftOut && !(kind == "event" && name == part))
            result += line + "\n";
    }
    return result;
}

// Sorting makes the order of the lines irrelevant in a comparison, while a line that is missing or
// written twice still shows.
std::vector<std::string> SortedLines(std::string const& text)
{
    std::istringstream lines(text);
    std::vector<std::string> sorted;
    for (std::string line; std::getline(lines, line);)
        sorted.push_back(line);
    std::ranges::sort(sorted);
    return sorted;
}

// The member kind is null until TryAll sets it, and FileOf, OpenHeir, SavedLines, Add and Delete
// read it. Tests that do not go through TryAll must name their files and call the painter
// functions directly.
class HeirsTest : public ObjectInPainter {
protected:
    HeirsTest()
    {
        // Return takes the default button of a message box. For other waits no key is pressed and
        // the result is false.
        bench.answerOthers = [this](ModalWait const& wait) {
            bool const isMessage = wait.kind == ModalWait::Kind::messageBox;
            bench.Pass(1000); // it is read
            if (isMessage)
                bench.Key(VK_RETURN);
            return isMessage;
        };
    }

    std::string FileOf(std::string const& name) const { return name + std::string(kind->Entry().extension); }

    PainterRecord& OpenHeir() { return Open(Action::edit, "x_h", *kind); }
    // Closing makes the next OpenHeir start from the file, not from memory. The call does this
    // inside an EXPECT_EQ too, so it must not be repeated there.
    std::vector<std::string> SavedLines()
    {
        EXPECT_TRUE(Save("x_h"));
        Close();
        return SortedLines(library.Read(FileOf("x_h")));
    }
    void Add(PainterRecord& record, std::string const& name)
    {
        bool const isMenu = kind->type == SystemType::Menu;
        AddControl(record,
            { .ancestor = systemClass(isMenu ? SystemType::Menu : SystemType::CommandButton),
                .container = *record.mainObject,
                .name = name });
    }
    void Delete(PainterRecord& record, std::string_view name)
    {
        if (kind->type == SystemType::Menu)
            DeleteMenuItems(record, { &Find(name) });
        else
            DeleteControls(record, { &Find(name) });
    }

    // Either it can be seen, or the opening names it.
    bool IsShownOrTold(std::string_view name)
    {
        auto const& record = painter->record;
        bool const isShown = record.controlList.Find(vmFindObject(bench.runtime, record.entry, name));
        bool const isTold = std::ranges::any_of(bench.shown, [&](auto const& message) {
            return (message.textId == TextId::WaitsForAncestor || message.textId == TextId::KeepForAncestor)
                && message.text.find(name) != std::string::npos;
        });
        // One of the two, not both: an object that is shown and also reported as waiting fails the
        // test.
        return isShown != isTold;
    }

    // Each round opens the file that the round before has saved, so a loss in one would show in
    // later ones too. The heir is also saved in the damaged state, which means that its file alone
    // has to carry what waits.
    void Try(std::string const& ancestor, Possession const& possession, bool isDirect)
    {
        library.Write(FileOf("x_a"), ancestor);
        library.Write(FileOf("x_b"), "global type x_b from x_a\nend type\n");
        auto const heir = std::string("global type x_h from x_a\nend type\n") + possession.text;
        // In the indirect run both the first line and the references to inherited parts name x_b,
        // so the damage reaches the heir through an ancestor that is itself unchanged.
        library.Write(FileOf("x_h"), isDirect ? heir : std::regex_replace(heir, std::regex("x_a"), "x_b"));
        Add(OpenHeir(), "x_new"); // from now on it is written as the painters write
        SavedLines();
        Delete(OpenHeir(), "x_new");
        auto const whole = SavedLines();
        std::istringstream parts(possession.parts);
        for (std::string part; parts >> part;)
            for (auto const change : { renamed, deleted, ofAnotherType }) {
                if (change == ofAnotherType && kind->type == SystemType::Menu) // all items are of one
                    continue;
                SCOPED_TRACE(part + " changes in way " + std::to_string(change));
                // Messages come up at the opening, and those of an earlier round must not count as
                // told.
                bench.shown.clear();
                library.Write(FileOf("x_a"), WithChanged(ancestor, part, change));
                Add(OpenHeir(), "x_new");
                EXPECT_TRUE(IsShownOrTold(possession.name));
                auto const without = SavedLines();
                library.Write(FileOf("x_a"), ancestor);
                // The control x_new was added under the damaged ancestor and goes under the mended
                // one, so both saves follow an edit, and whole must come out without a trace of
                // it.
                Delete(OpenHeir(), "x_new");
                EXPECT_EQ(SavedLines(), whole) << testing::PrintToString(without);
            }
    }

    void TryAll(PaintedKind const& painted, std::string const& ancestor, std::span<Possession const> all)
    {
        kind = &painted;
        for (auto const& possession : all)
            for (bool const isDirect : { true, false }) {
                SCOPED_TRACE(std::string(isDirect ? "" : "two levels below: ") + possession.text);
                Try(ancestor, possession, isDirect);
            }
    }

private:
    PaintedKind const* kind = nullptr;
};

TEST_F(HeirsTest, HaveAllAgainWhenTheWindowAboveHas) { TryAll(windowKind, window, inWindows); }

TEST_F(HeirsTest, HaveAllAgainWhenTheMenuAboveHas) { TryAll(menuKind, menu, inMenus); }

// What lies in a container tells its name, and there the own object comes first.
TEST_F(HeirsTest, AreNotSavedWhileANameLeadsElsewhere)
{
    library.Write("x_a.srw", window);
    library.Write(
        "x_h.srw", "global type x_h from x_a\nend type\ntype tab_a from statictext within x_h\nend type\n");
    bench.AnswerMessage(TextId::ResetDuplicateNames, IDNO);
    auto& record = Open(Action::edit, "x_h");
    auto const save = [&] { return KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::good); };
    EXPECT_TRUE(save());
    // Reached through its page, because the name tab_a fits two objects. The text of a new page
    // would say "within tab_a", which then leads to the statictext, so the save has to fail.
    auto& tab = *Find("page_a").parent;
    InsertTabPage(record, tab);
    EXPECT_FALSE(save());
    EXPECT_EQ(bench.shown.back().textId, TextId::DuplicateName);
    ASSERT_EQ(record.selectionList.First(), &Find("tab_a"));
    EXPECT_TRUE(RenameAsStep(Find("tab_a"), "st_a"));
    EXPECT_TRUE(save());
}

TEST_F(HeirsTest, FollowAnObjectThatWasSavedOverTheirAncestor)
{
    library.Write("x_a.srw", window);
    library.Write("x_h.srw", "global type x_h from x_a\nend type\n");
    // Loading x_h first makes the runtime know it with the ancestor as it was. The opening below
    // must then take the new x_a instead of the one already loaded.
    EXPECT_TRUE(vmLoadClass(bench.runtime, library.path, "x_h", SystemType::Window))
        << "as any question does";
    auto& record = Open(Action::create);
    AddControl(record, { systemClass(SystemType::CommandButton), *record.mainObject, {}, "cb_new" });
    ASSERT_TRUE(Save("x_a"));
    std::string names;
    for (auto const& control : Open(Action::edit, "x_h").mainObject->GetChildren())
        names += control->GetName() + ' ';
    EXPECT_EQ(names, "cb_new ");
}

// While the ancestor lacks a tab and an event, what the heir has for them can be taken away and brought back.
TEST_F(HeirsTest, CanUndoWhatTheyDoToOrphans)
{
    library.Write("x_a.srw", "global type x_a from window\nend type\n");
    library.Write("x_h.srw", R"(global type x_h from x_a
end type
event ue_a (long row);Beep(1)
end event
type tab_a from x_a`tab_a within x_h
end type
type page_own from userobject within tab_a
end type
type cb_own from commandbutton within page_own
end type
event cb_own::clicked;Beep(2)
end event
)");
    auto& record = Open(Action::edit, "x_h");
    // Saves without closing, unlike SavedLines, because the undo steps belong to the open painter.
    auto const lines = [&] {
        EXPECT_TRUE(Save("x_h"));
        return SortedLines(library.Read("x_h.srw"));
    };
    auto const before = lines();
    auto& services = painter->services;
    auto const event = FindEvent(bench.runtime, record.mainObject->GetClassRef(), "ue_a");
    EXPECT_TRUE(DeleteScript(services, record.mainObject->GetClassRef(), event));
    DeleteControls(record, { &Find("page_own") });
    auto const without = lines();
    // Both texts with a Beep are gone, the second because cb_own lies in the deleted page_own.
    EXPECT_EQ(std::ranges::count_if(
                  without, [](auto const& line) { return line.find("Beep") != std::string::npos; }),
        0);
    EXPECT_TRUE(painter->undo.Undo());
    EXPECT_TRUE(painter->undo.Undo());
    EXPECT_EQ(lines(), before);
}

// Only its text has declared it.
TEST_F(HeirsTest, AnEventThatWaitsGoesWithItsText)
{
    library.Write("x_a.srw", "global type x_a from window\nend type\n");
    library.Write("x_h.srw",
        "global type x_h from x_a\nend type\nevent ue_a (long row);Beep(1)\nend event\n"
        "event ue_b (long row);Beep(2)\nend event\n");
    Open(Action::edit, "x_h");
    auto& panes = *painter->services.GetService<LayoutManager>();
    auto& script = dynamic_cast<ScriptView&>(*panes.ShowView(ViewCode::script));
    ASSERT_EQ(script.GetEditor().GetText(), "Beep(1)");
    script.GetEditor().ChangeTo("");
    EXPECT_TRUE(Save("x_h"));
    EXPECT_EQ(script.GetEditor().GetText(), "Beep(2)");
    // The change and its saving took ue_a away, and no step remains to bring it back. The delete
    // command below differs: its step can be undone even after a save.
    EXPECT_FALSE(painter->undo.Undo());
    EXPECT_TRUE(Save("x_h"));

    SendMessage(painter->record.painterWindow, WM_COMMAND, CommandId::ScriptDelete);
    EXPECT_TRUE(Save("x_h"));
    EXPECT_EQ(library.Read("x_h.srw").find("ue_"), std::string::npos);
    EXPECT_TRUE(painter->undo.Undo());
    EXPECT_TRUE(Save("x_h"));
    EXPECT_NE(library.Read("x_h.srw").find("ue_b"), std::string::npos);
}

TEST_F(HeirsTest, GetTheirOwnObjectBackBesideAnInheritedOneOfItsName)
{
    library.Write(
        "x_a.srw", "global type x_a from window\nend type\ntype cb_a from listbox within x_a\nend type\n");
    library.Write(
        "x_h.srw", "global type x_h from x_a\nend type\ntype cb_a from commandbutton within x_h\nend type\n");
    auto& record = Open(Action::edit, "x_h");
    ASSERT_TRUE(Save("x_h"));
    auto const before = library.Read("x_h.srw");
    DeleteControls(record, { &Find("cb_a") });
    ASSERT_TRUE(painter->undo.Undo());
    EXPECT_TRUE(Save("x_h"));
    // Compared as it stands, not as sorted lines, so the object must also return to its old place.
    EXPECT_EQ(library.Read("x_h.srw"), before);
}

// Only the text tells how it is declared.
TEST_F(HeirsTest, AScriptThatWaitsKeepsItsFirstLine)
{
    library.Write("x_a.srw", "global type x_a from window\nend type\n");
    library.Write("x_h.srw", R"(global type x_h from x_a
end type
type cb_a from x_a`cb_a within x_h
end type
event cb_a::clicked;Beep(1)
end event
)");
    auto const lost = vmGetOrphans(bench.runtime, Open(Action::edit, "x_h").entry).front();
    // The result joins the first line from the heir's file to the new body, with Beep(2) in place
    // of Beep(1), and ends its lines with CR LF.
    EXPECT_EQ(WrapScript(bench.environment, { lost.object, lost.scripts.front() }, "Beep(2)"),
        "event cb_a::clicked;Beep(2)\r\nend event\r\n");
}

TEST_F(HeirsTest, CanPutSomethingIntoAPageThatTheirTextDoesNotName)
{
    library.Write("x_h.srw",
        "global type x_h from x_a\nend type\ntype cb_own from commandbutton within page_a\nend type\n");
    library.Write("x_a.srw", "global type x_a from window\nend type\n");
    Open(Action::edit, "x_h");
    EXPECT_TRUE(IsShownOrTold("cb_own"));
    // Saved while page_a is missing, so the file must still say where cb_own belongs; otherwise
    // the last check could not find it in that page.
    EXPECT_TRUE(Save("x_h"));
    library.Write("x_a.srw", window);
    Open(Action::edit, "x_h");
    EXPECT_EQ(Find("cb_own").parent, &Find("page_a"));
}

}
