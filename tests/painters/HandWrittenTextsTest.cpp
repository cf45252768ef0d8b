/*
 * Checks that saving an object changes only those lines of a hand-written text that a change in
 * the painter is about. The constants hold texts with comments, mixed case and odd spacing. Try
 * opens one of them, saves it untouched, makes a change, saves, undoes all and saves again, and
 * Compare turns each result into a list of removed and added lines. The later tests, which do
 * without Try, look at missing classes, at saving under another name and at hand-written
 * statements that would hide a change.
 */
#include "controls/ControlRenameUnit.h"
#include "painters/PaintedKinds.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/UndoManager.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/opening/PaintedObject.h"
#include "symbols/ScriptChanges.h"
#include "symbols/StructureChanges.h"
#include "tests/painters/ObjectInPainter.h"

#include <sstream>

namespace {

using Lines = std::vector<std::string>;

// Each line is cut at its first '\r', so texts that differ in their line ends alone compare as
// equal. A line feed at the very end adds no empty line.
Lines LinesOf(std::string const& text)
{
    Lines lines;
    std::istringstream stream(text);
    for (std::string line; std::getline(stream, line);)
        lines.push_back(line.substr(0, line.find('\r')));
    return lines;
}

// "-" and "+" before the lines that only one of the texts has.
std::string Compare(std::string const& before, std::string const& after)
{
    // common[i][j] is the number of lines that a from i on and b from j on can share in the same
    // order. The extra row and column stay 0 and stand for a text that is used up, so the table is
    // filled from the end.
    auto const a = LinesOf(before), b = LinesOf(after);
    std::vector<std::vector<std::size_t>> common(a.size() + 1, std::vector<std::size_t>(b.size() + 1));
    for (auto i = a.size(); i-- > 0;)
        for (auto j = b.size(); j-- > 0;)
            common[i][j]
                = a[i] == b[j] ? common[i + 1][j + 1] + 1 : std::max(common[i + 1][j], common[i][j + 1]);
    std::string changes;
    // Equal lines are passed over. Otherwise the side is dropped that leaves more in common, and
    // on a tie the old line goes first: "X=40" against "X=44" gives "-X=40" and then "+X=44". The
    // test for the end of b comes before j + 1 is used as an index.
    for (std::size_t i = 0, j = 0; i < a.size() || j < b.size();)
        if (i < a.size() && j < b.size() && a[i] == b[j])
            ++i, ++j;
        else if (j == b.size() || (i < a.size() && common[i + 1][j] >= common[i][j + 1]))
            changes += '-' + a[i++] + '\n';
        else
            changes += '+' + b[j++] + '\n';
    return changes;
}

// Nearly everything here is written as a painter would not write it: keywords in mixed case, a
// title given twice, comments at the ends of lines, and statements of its own in the create and
// destroy events. The expected changes quote these lines exactly, so another blank here needs the
// same blank there.
constexpr auto window = R"(// Orders, by Ann
Forward
Global Type w_a From Window
End Type
  type cb_ok from commandbutton within w_a // leaves the window
  end type
type sle_1 from singlelineedit within w_a
end type
end forward

type str_town from structure within w_a // and not the whole address
	string name // in full
end type

global type w_a from window
	integer width=1200 // wide enough
	string Title = "Orders"
	string Title = 'Orders'   // the last one counts
cb_ok cb_ok
sle_1   sle_1 // the number
end type

/* the one that is open */
Global w_a w_a

type variables // of this window
long il_row = 1
end variables

on w_a.Create
	// first of all
	int li_count
	this.sle_1=create sle_1   // the field
	this.cb_ok=create cb_ok
	this.Control[1]=this.cb_ok
	this.Control[2]=this.sle_1
	li_count = 2 // own
end on
on w_a.destroy
destroy(this.cb_ok)
destroy(this.sle_1)
Beep(1)
end on

public function integer of_sum (integer ai_a, /* first */ integer ai_b); // adds
return ai_a + ai_b
end function // of_sum

// when it opens
Event Open;Beep(2)
end event // open
type cb_ok from commandbutton within w_a
int X=40 // at the left
string text = "&OK"
end type

// leaves it
event clicked;Close(parent)
end event
type sle_1 from singlelineedit within w_a
end type
)";

// The texts of the items are set in create events and not among the properties. One of them is put
// together from two strings.
constexpr auto menu = R"(forward
global type m_a from menu
end type
type m_file from menu within m_a
end type
type m_open from menu within m_file
end type
end forward
global type m_a from menu
m_file m_file // the only one
end type
global m_a m_a
On m_a.Create
m_a=this
call super::create
this.m_file=create m_file
this.Item[UpperBound(this.Item)+1]=this.m_file
End On
On m_a.Destroy
destroy(this.m_file)
End On
type m_file from menu within m_a
m_open m_open
end type
on m_file.Create
CALL super::create
this.text="&File" + " now"   // as it is called
this.m_open=create m_open
this.item[1]=this.m_open
Beep(1)
end on
on m_file.destroy
call super::destroy
destroy(this.m_open)
end on
type m_open from menu within m_file
end type
on m_open.create
call super::create
this.text="&Open..."
this.microhelp = 'Opens'  // below
end on
on m_open.destroy
call super::destroy
end on
// opens
event clicked;Open(w_a) // the only one
end event
)";

// Three levels, a tab, a page and a button, each made by the create event of the one around it.
// The contents of page and tab also stand in the forward part, so a deleted button has to vanish
// from there too.
constexpr auto userObject = R"(forward
global type u_a from userobject
end type
type tab_1 from tab within u_a
end type
type page_1 from userobject within tab_1
end type
type cb_1 from commandbutton within page_1
end type
type page_1 from userobject within tab_1
cb_1 cb_1
end type
type tab_1 from tab within u_a
page_1 page_1
end type
end forward
global type u_a from userobject
integer Width = 900
tab_1 tab_1
end type
global u_a u_a
on u_a.create
this.tab_1=create tab_1
this.Control[]={this.tab_1}
end on
on u_a.destroy
destroy(this.tab_1)
end on
type tab_1 from tab within u_a
integer Width = 800 // wide
page_1 page_1
end type
on tab_1.create
this.page_1=create page_1
this.Control[]={this.page_1}
end on
on tab_1.destroy
destroy(this.page_1)
end on
type page_1 from userobject within tab_1
string Text = "First"
cb_1 cb_1
end type

// what lies on the page
on page_1.create
this.cb_1=create cb_1 // the button
this.Control[]={this.cb_1}
end on
on page_1.destroy
destroy(this.cb_1)
end on
type cb_1 from commandbutton within page_1
end type
)";

// A single column in a single band, with comments beside the SELECT and beside the place of the
// column.
constexpr auto gridsheet = R"(forward
global type d_a from gridsheetobject
end type
type detail from gridsheetband within d_a
end type
type code from gridsheetcolumn within detail
end type
type detail from gridsheetband within d_a
code code
end type
end forward
global type d_a from gridsheetobject
string Select = "SELECT code FROM country" // all of them
detail detail
end type
global d_a d_a
on d_a.create
this.detail=create detail
this.Control[]={this.detail}
end on
on d_a.destroy
destroy(this.detail)
end on
type detail from gridsheetband within d_a
integer height=80
code code
end type
on detail.create
this.code=create code
this.Control[]={this.code}
end on
on detail.destroy
destroy(this.code)
end on
type code from gridsheetcolumn within detail
integer x=8 // at the left
integer Width = 200
end type
)";

class HandWrittenTexts : public ObjectInPainter {
protected:
    struct Change {
        char const* what;
        // Runs after the object has been opened for this change, so it must look up its controls
        // itself and not keep them from an earlier round.
        std::function<void()> make;
        // The expected result of Compare, in the order of the file.
        std::string changes;
    };

    // Every change starts from a freshly written file and does not see the ones before it. A
    // failed ASSERT ends this function alone; the test that called it goes on with its next line.
    void Try(PaintedKind const& kind, std::string const& name, std::string_view text,
        std::vector<Change> const& changes)
    {
        auto const file = name + std::string(kind.Entry().extension);
        for (auto const& change : changes) {
            SCOPED_TRACE(name + ": " + change.what);
            library.Write(file, text);
            // Read back from the library, so that later saves are measured against what it really
            // holds.
            auto const stored = library.Read(file);
            Open(PainterOpenRequest::edit, name, kind);
            ASSERT_TRUE(Save(name));
            EXPECT_EQ(Compare(stored, library.Read(file)), "") << "without a change";
            change.make();
            ASSERT_TRUE(Save(name));
            EXPECT_EQ(Compare(stored, library.Read(file)), change.changes);
            while (painter->undo.CanUndo())
                ASSERT_TRUE(painter->undo.Undo());
            ASSERT_TRUE(Save(name));
            EXPECT_EQ(Compare(stored, library.Read(file)), "") << "after Undo";
            // Compare overlooks line ends, so this last check asks for the same text to the byte.
            EXPECT_EQ(library.Read(file), stored);
        }
    }

    // Asked for anew at each use, because every round of Try opens the object again.
    ClassRef MainClass() const { return painter->record.PaintedClass(); }
    void Set(std::string_view object, PropertyWord property, std::string const& value)
    {
        Find(object).SetPropertyText(property, value);
    }
};

// A value stays in the line where it stood, with its spelling and its comment. Of the two titles
// the first line goes and the last one takes the new text. A value that had no line gets a new one
// in the painter's own style. A new name is put in wherever the old one stood, and the numbered
// entries of Control become one list, as they also do when a control is deleted. A script that is
// removed takes the comment above it and the empty line before that along.
TEST_F(HandWrittenTexts, AWindowChangesWhereItWasChanged)
{
    Try(windowKind, "w_a", window,
        {
            { "its title", [&] { Set("w_a", Property::Title, "All orders"); },
                "-\tstring Title = \"Orders\"\n-\tstring Title = 'Orders'   // the last one counts\n"
                "+\tstring Title = \"All orders\"   // the last one counts\n" },
            { "a place", [&] { Set("cb_ok", Property::X, "44"); },
                "-int X=40 // at the left\n+int X=44 // at the left\n" },
            { "a value it had by default", [&] { Set("sle_1", Property::X, "77"); }, "+integer X = 77\n" },
            { "a name", [&] { ASSERT_TRUE(RenameAsStep(Find("sle_1"), "sle_no")); },
                "-type sle_1 from singlelineedit within w_a\n+type sle_no from singlelineedit within w_a\n"
                "-sle_1   sle_1 // the number\n+sle_no   sle_no // the number\n"
                "-\tthis.sle_1=create sle_1   // the field\n+\tthis.sle_no=create sle_no   // the field\n"
                "-\tthis.Control[1]=this.cb_ok\n-\tthis.Control[2]=this.sle_1\n"
                "+\tthis.Control[]={this.cb_ok,&\n+this.sle_no}\n"
                "-destroy(this.sle_1)\n+destroy(this.sle_no)\n"
                "-type sle_1 from singlelineedit within w_a\n+type sle_no from singlelineedit within w_a\n" },
            { "a control less", [&] { DeleteControls(painter->record, { &Find("sle_1") }); },
                "-type sle_1 from singlelineedit within w_a\n-end type\n-sle_1   sle_1 // the number\n"
                "-\tthis.sle_1=create sle_1   // the field\n"
                "-\tthis.Control[1]=this.cb_ok\n-\tthis.Control[2]=this.sle_1\n+\tthis.Control[]={this.cb_ok}"
                "\n"
                "-destroy(this.sle_1)\n-type sle_1 from singlelineedit within w_a\n-end type\n" },
            { "an argument more",
                [&] {
                    // of_sum is the only function the text declares. Its own id is passed on with
                    // the longer prototype, so the declaration is changed in place and both of its
                    // comments survive.
                    auto const id = vmGetFunctionTable(bench.runtime, MainClass()).front();
                    auto prototype = vmGetScriptPrototype(bench.runtime, MainClass(), id);
                    prototype.arguments.push_back({ .name = "ai_c", .type = "integer" });
                    ASSERT_NE(
                        DeclareScript(painter->services, MainClass(), id, ScriptForm::function, prototype),
                        noScript);
                },
                "-public function integer of_sum (integer ai_a, /* first */ integer ai_b); // adds\n"
                "+public function integer of_sum (integer ai_a, /* first */ integer ai_b, integer ai_c); // "
                "adds\n" },
            { "a variable of its structure more",
                [&] {
                    auto const structure = FindStructure(
                        painter->services, vmFindObject(bench.runtime, painter->record.entry, "str_town"));
                    // The definition is edited as a whole and handed back. The one new row is
                    // written after the others, and the comments on the type and on name stay.
                    auto rows = structure->Definition();
                    rows.variables.push_back({ "long", "zip" });
                    ASSERT_FALSE(TypeStructure(painter->services, structure, rows)->mistake);
                },
                "+\tlong\t\tzip\n" },
            { "a script less", [&] { ASSERT_TRUE(SetEventText(painter->services, MainClass(), "open", {})); },
                "-\n-// when it opens\n-Event Open;Beep(2)\n-end event // open\n" },
        });
}

TEST_F(HandWrittenTexts, OtherKindsDoSoToo)
{
    // The text comes from a create event, so it is replaced in that statement and no property line
    // is added.
    Try(menuKind, "m_a", menu,
        { { "a text", [&] { Set("m_open", Property::Text, "&Look..."); },
            "-this.text=\"&Open...\"\n+this.text=\"&Look...\"\n" } });
    // Without its button the page has nothing to create or destroy. Both events go, with the
    // comment above the first, and the declarations in the forward part go as well.
    Try(userObjectKind, "u_a", userObject,
        { { "its width", [&] { Set("u_a", Property::Width, "950"); },
              "-integer Width = 900\n+integer Width = 950\n" },
            { "a page without its button", [&] { DeleteControls(painter->record, { &Find("cb_1") }); },
                "-type cb_1 from commandbutton within page_1\n-end type\n-cb_1 cb_1\n-cb_1 cb_1\n-\n-// what "
                "lies on the page\n-on page_1.create\n"
                "-this.cb_1=create cb_1 // the button\n-this.Control[]={this.cb_1}\n-end on\n"
                "-on page_1.destroy\n-destroy(this.cb_1)\n-end on\n"
                "-type cb_1 from commandbutton within page_1\n-end type\n" } });
    Try(gridsheetKind, "d_a", gridsheet,
        { { "a place", [&] { Set("code", Property::X, "16"); },
            "-integer x=8 // at the left\n+integer x=16 // at the left\n" } });
    Try(structureKind, "s_a",
        "global type s_a from structure\n\tdec{4} price // each\n\tlong  number\n\tstring name[10] /* all "
        "*/\nend type\n",
        { { "a row",
            [&] {
                auto const structure = FindStructure(painter->services, MainClass());
                auto rows = structure->Definition();
                // Row 1 is number, after price at 0. The two blanks before its name stay as they
                // were.
                rows.variables[1].type = "integer";
                ASSERT_FALSE(TypeStructure(painter->services, structure, rows)->mistake);
            },
            "-\tlong  number\n+\tinteger  number\n" } });
    Try(functionKind, "f_a",
        "global type f_a from function_object\nend type\n// the sum\n"
        "Global Function long f_a (long al_a); // adds\nreturn al_a + 1\nend function // f_a\n",
        { { "an argument",
            [&] {
                auto const id = vmGetFunctionTable(bench.runtime, MainClass()).front();
                auto prototype = vmGetScriptPrototype(bench.runtime, MainClass(), id);
                // Only the declaration follows the new name: the body goes on saying al_a, as the
                // expected change shows.
                prototype.arguments.front().name = "al_b";
                ASSERT_NE(DeclareScript(painter->services, MainClass(), id, ScriptForm::function, prototype),
                    noScript);
            },
            "-Global Function long f_a (long al_a); // adds\n+Global Function long f_a (long al_b); // "
            "adds\n" } });
}

// Comments go with what they are about, also in lists, in the forward part and in lines with several
// statements.
TEST_F(HandWrittenTexts, CommentsStayBesideTheirObjects)
{
    // Here the comments stand in harder places: between the entries of a list that runs over
    // several lines, before an entry, and beside lines that hold two or three statements. The
    // class of a is missing, which must not disturb the rest.
    constexpr auto text = R"(forward
global type w_a from window
end type
type a from u_missing within w_a
end type
type b from listbox within w_a // first to be named
end type
type tab_1 from tab within w_a
end type
type p_1 from userobject within tab_1
end type
type p_2 from userobject within tab_1
end type
type tab_1 from tab within w_a
p_1 p_1 // one
p_2 p_2 // two
end type
end forward
global type w_a from window
string Title = "Towns" // in the caption
a a
b b
tab_1 tab_1
end type
global w_a w_a
on w_a.create
this.a=create a; this.b=create b
this.tab_1=create tab_1
this.Control[]={this.a,& // missing
this.b,& // the choices
/* pages */ this.tab_1} // all of them
end on
on w_a.destroy
destroy(this.a); destroy(this.b); destroy(this.tab_1)
end on
type a from u_missing within w_a
end type
type b from listbox within w_a
boolean Visible = false // only for managers
string Item[] = {"Bern",& // the capital
"Genf", "Basel"}
end type
type tab_1 from tab within w_a
p_1 p_1
p_2 p_2
end type
on tab_1.create
this.p_1=create p_1
this.p_2=create p_2
this.Control[]={this.p_1,&
this.p_2}
end on
on tab_1.destroy
destroy(this.p_1)
destroy(this.p_2)
end on
type p_1 from userobject within tab_1
end type
type p_2 from userobject within tab_1
end type
)";
    // When Visible is true again its line is not needed, but the comment is kept by itself. In the
    // list of items "Bern" moves from first to last and takes "the capital" with it; the closing
    // brace then needs a line of its own, as it would be part of the comment otherwise. Bringing b
    // to the front moves it behind tab_1 in every place where order counts, so its statements are
    // taken out of the lines they shared, and "pages" stays with tab_1.
    Try(windowKind, "w_a", text,
        {
            { "shown", [&] { Set("b", Property::Visible, "true"); },
                "-boolean Visible = false // only for managers\n+ // only for managers\n" },
            { "items", [&] { Set("b", Property::Item, R"({"Genf","Chur","Bern"})"); },
                "-string Item[] = {\"Bern\",& // the capital\n-\"Genf\", \"Basel\"}\n"
                "+string Item[] = {\"Genf\", \"Chur\",\"Bern\"& // the capital\n+}\n" },
            { "a name", [&] { ASSERT_TRUE(RenameAsStep(Find("b"), "title")); },
                "-type b from listbox within w_a // first to be named\n"
                "+type title from listbox within w_a // first to be named\n"
                "-b b\n+title title\n"
                "-this.a=create a; this.b=create b\n+this.a=create a; this.title=create title\n"
                "-this.b,& // the choices\n+this.title,& // the choices\n"
                "-destroy(this.a); destroy(this.b); destroy(this.tab_1)\n"
                "+destroy(this.a); destroy(this.title); destroy(this.tab_1)\n"
                "-type b from listbox within w_a\n+type title from listbox within w_a\n" },
            { "a page less", [&] { DeleteControls(painter->record, { &Find("p_1") }); },
                "-type p_1 from userobject within tab_1\n-end type\n-p_1 p_1 // one\n-p_1 p_1\n"
                "-this.p_1=create p_1\n-this.Control[]={this.p_1,&\n-this.p_2}\n+this.Control[]={this.p_2}\n"
                "-destroy(this.p_1)\n-type p_1 from userobject within tab_1\n-end type\n" },
            { "order", [&] { MoveTo(painter->record, { &Find("b") }, Layer::front); },
                "-type b from listbox within w_a // first to be named\n-end type\n"
                "+type b from listbox within w_a // first to be named\n+end type\n-b b\n+b b\n"
                "-this.a=create a; this.b=create b\n-this.tab_1=create tab_1\n"
                "+this.a=create a;this.tab_1=create tab_1\n+ this.b=create b\n"
                "-this.b,& // the choices\n-/* pages */ this.tab_1} // all of them\n"
                "+/* pages */ this.tab_1,&\n+this.b& // the choices\n+} // all of them\n"
                "-destroy(this.a); destroy(this.b); destroy(this.tab_1)\n"
                "+destroy(this.a); destroy(this.tab_1)\n+ destroy(this.b);\n+boolean BringToTop = true\n" },
        });
}

// Its class is missing, and so is the rest of it.
TEST_F(HandWrittenTexts, AControlCanStandInTheForwardPartOnly)
{
    // u_1 is named in the forward part and has no type of its own further down. After the save the
    // runtime must still know which class it was meant to have.
    library.Write("w_a.srw",
        "forward\nglobal type w_a from window\nend type\ntype u_1 from u_missing within w_a\nend type\n"
        "end forward\nglobal type w_a from window\nend type\n");
    Open(PainterOpenRequest::edit, "w_a");
    ASSERT_TRUE(Save("w_a"));
    EXPECT_EQ(vmNameOfMissing(bench.runtime, vmFindObject(bench.runtime, painter->record.entry, "u_1")),
        "u_missing");
}

// Only the name is another one there.
TEST_F(HandWrittenTexts, ACopyKeepsAllButTheName)
{
    library.Write("w_a.srw", window);
    Open(PainterOpenRequest::edit, "w_a");
    ASSERT_TRUE(Save("w_b"));
    auto renamed = library.Read("w_a.srw");
    // The search goes on from the same place after each replacement. It comes to an end because
    // "w_b" does not contain "w_a", and both names have three letters.
    for (auto at = renamed.find("w_a"); at != renamed.npos; at = renamed.find("w_a", at))
        renamed.replace(at, 3, "w_b");
    EXPECT_EQ(Compare(renamed, library.Read("w_b.srw")), "");
}

// The title that the create event gives would hide the new one.
TEST_F(HandWrittenTexts, WhatHidesAChangeIsAskedAbout)
{
    // The create event runs after the properties are set, so a Title among the properties would be
    // overwritten by "Mine" each time the window opens.
    auto const text
        = "forward\nglobal type w_a from window\nend type\nend forward\nglobal type w_a from window\nend "
          "type\n"
          "global w_a w_a\non w_a.create\nthis.Title = \"Mine\" // by hand\nend on\non w_a.destroy\nend on\n";
    library.Write("w_a.srw", text);
    auto const stored = library.Read("w_a.srw");
    Open(PainterOpenRequest::edit, "w_a");
    // As long as the title is not touched, the line does no harm and nothing is asked.
    ASSERT_TRUE(Save("w_a"));
    EXPECT_EQ(library.Read("w_a.srw"), stored);
    Set("w_a", Property::Title, "Yours");
    // Takes care of a question that has no prepared answer. Return presses the default button,
    // which has to be the one that keeps the line.
    bench.answerOthers = [&](ModalWait const&) { // whoever only wants it gone loses nothing
        bench.Pass(1000);
        bench.Key(VK_RETURN);
        return true;
    };
    EXPECT_FALSE(Save("w_a"));
    bench.answerOthers = nullptr;
    // The question shows the very line that would go, with its comment.
    EXPECT_NE(bench.shown.back().text.find("this.Title = \"Mine\" // by hand"), std::string::npos);
    EXPECT_EQ(library.Read("w_a.srw"), stored);
    // With consent the statement goes and the property is written in its stead.
    bench.AnswerMessage(TextId::LinesWillGo, IDYES);
    EXPECT_TRUE(Save("w_a"));
    EXPECT_EQ(Compare(stored, library.Read("w_a.srw")),
        "+string Title = \"Yours\"\n-this.Title = \"Mine\" // by hand\n");
    // No answer is prepared this time: the line is gone, so nothing is left to ask about.
    Set("w_a", Property::Title, "Ours");
    EXPECT_TRUE(Save("w_a"));

    library.Write("w_a.srw", text);
    Open(PainterOpenRequest::edit, "w_a");
    Set("w_a", Property::Title, "Last");
    // At the end of the session the change cannot simply replace the file, since it would cost the
    // hand-written line. The file stays as it was, and the new state is found beside it under a
    // name with "_unsaved".
    bench.EndDesktop();
    EXPECT_EQ(library.Read("w_a.srw"), stored);
    EXPECT_NE(library.Read("w_a_unsaved.srw").find("\"Last\""), std::string::npos);
}

}
