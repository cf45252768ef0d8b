/*
 * Drives the property list with keys, mouse and notices, and checks the values, undo steps and
 * screen that result. A typical test makes a painter, calls Show to choose the objects and GoTo to
 * put the keyboard on an entry, and then works through the bench. That order matters, as GoTo
 * looks in the list that was filled for Show. Text typed without {return} or {tab} is still being
 * edited and not yet a value. The tests on AddedEntries give the list entries of their own, whose
 * changes go to a Sink.
 */
#include "platform/development/CommandIds.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/windows/Input.h"
#include "tests/SourceFolder.h"
#include "tests/development/PropertyListBench.h"

#include <fstream>

// Types the keys of each case into one property. What stood there before must come back by undo,
// and so one painter can serve all cases.
TEST(PropertyList, EditsAreStepsInTheVariableOfTheObject)
{
    struct Case {
        char const *object, *property, *keys, *before, *after;
        int steps = 1; // one for each cell of a grid
    };
    // Where before and after are the same, the text was refused or given up. A colour may be typed
    // as red, green, blue: 1, 2, 3 gives 1 + 2 * 256 + 3 * 65536 = 197121, and 256 is too much. In
    // DisplayData a tab parts the two cells and a slash the rows, so a slash within a cell is
    // doubled: 1/2 becomes 1//2. A second cell that is passed over gets the text of the first, as
    // with Yes.
    Case const cases[] = {
        { "st_1", "Text", "New{return}", "Name", "New" },
        { "st_1", "Text", "New{tab}", "Name", "New" },
        { "st_1", "Text", "New{escape}{return}", "Name", "Name" },
        { "st_1", "Text", "a{control return}b{return}", "Name", "a\r\nb" },
        { "st_1", "Width", "0400{return}", "200", "400" },
        { "st_1", "Width", "40000{return}", "200", "200" },
        { "st_1", "Width", "{back}{return}", "200", "200" },
        { "st_1", "Width", "-5{return}", "200", "200" },
        { "st_1", "Visible", " ", "true", "false" },
        { "st_1", "Alignment", "c{return}", "Right!", "Center!" },
        { "st_1", "Alignment", "c{escape}{return}", "Right!", "Right!" },
        { "st_1", "Alignment", "{f4}{up}{up}{return}", "Right!", "Left!" },
        { "st_1", "Alignment", "{f4}{up}{up}{escape}", "Right!", "Right!" },
        { "st_1", "TextColor", "1, 2, 3{return}", "33554432", "197121" },
        { "st_1", "TextColor", "button face{return}", "33554432", "67108864" },
        { "st_1", "TextColor", "1, 2, 256{return}", "33554432", "33554432" },
        { "st_1", "TextColor", "99999999999{return}", "33554432", "33554432" },
        { "st_1", "TextColor", "4294967295{return}", "33554432", "4294967295" },
        { "st_1", "TextSize", "{f4}{down}{return}", "-8", "-9" },
        { "st_1", "TextSize", "13{return}", "-8", "-13" },
        { "st_1", "Weight", " ", "400", "700" },
        { "lb_1", "Item", "{down}white{return}black{return}", R"({"red","green","blue"})",
            R"({"white","black","blue"})", 2 },
        { "lb_1", "Item", "{down}{control delete}", R"({"red","green","blue"})", R"({"green","blue"})" },
        { "lb_1", "Item", "{down}{alt down}", R"({"red","green","blue"})", R"({"green","red","blue"})" },
        { "lb_1", "TabStop", "{down}12{return}24{return}x{return}", "{}", "{12,24}", 2 },
        { "lb_1", "TabStop", "{down}12{return}-8{escape}24{return}", "{}", "{12,24}", 2 },
        { "em_1", "DisplayData", "{down}Yes{tab}1/2{return}No{tab}0{return}", "", "Yes\t1//2/No\t0", 4 },
        { "em_1", "DisplayData", "{down}Yes{return}No{tab}{delete}{return}", "", "Yes\tYes/No\t", 3 },
    };
    PropertyListBench painter;
    for (auto const& c : cases) {
        auto const what = std::string(c.property) + ": " + c.keys;
        painter.Show({ c.object });
        painter.GoTo(c.property);
        painter.bench.Work(c.keys);
        EXPECT_EQ(painter.Value(c.object, c.property), c.after) << what;
        // Both are plain pointers, so one is made a string_view; else addresses would be compared
        // and not texts.
        EXPECT_EQ(painter.Undo().CanUndo(), std::string_view(c.before) != c.after) << what;
        // A refused case runs this once as well, which changes nothing when no step was recorded.
        for (int i = 0; i < c.steps; ++i)
            painter.Undo().Undo();
        EXPECT_EQ(painter.Value(c.object, c.property), c.before) << what;
        EXPECT_FALSE(painter.Undo().CanUndo()) << what;
        // Drops the steps that could be redone, so that the next case begins with an empty
        // history.
        painter.Undo().Clear();
    }
}

// The list must follow an undo while the keyboard is in it, and stay usable for what is typed
// next.
TEST(PropertyList, UndoBringsBackWhatWasThereLast)
{
    PropertyListBench painter;
    painter.Show({ "lb_1" });
    painter.GoTo("Item");
    painter.bench.Work("{down}white{return}{control delete}");
    EXPECT_EQ(painter.Value("lb_1", "Item"), R"({"white","blue"})");
    painter.Undo().Undo();
    EXPECT_EQ(painter.Value("lb_1", "Item"), R"({"white","green","blue"})");
    painter.bench.Work("{down}{down}blakc{return}");
    painter.Undo().Undo();
    // Lets the list take in the undo before more is typed; black must then become the fourth value
    // and not replace one of the three.
    painter.bench.Run();
    painter.bench.Work("black{return}");
    EXPECT_EQ(painter.Value("lb_1", "Item"), R"({"white","green","blue","black"})") << "typed on in the list";
    painter.Show({ "st_1" });
    painter.GoTo("Text");
    painter.bench.Work("Customer{return}x{return}");
    painter.Undo().Undo();
    EXPECT_EQ(painter.Value("st_1", "Text"), "Customer");
}

// Else nobody would read the reason.
TEST(PropertyList, ARefusedValueHoldsTheKeyboardOnce)
{
    PropertyListBench painter;
    // The focus is looked up at each click, since it may have moved. The point lies 5 pixels
    // inside the field, shifted by whole rows: 1 is the row below, -1 the one above.
    auto const click = [&](int lines) {
        auto const field = GetWindowRect(GetFocus());
        painter.bench.Click({ field.left + 5, field.top + 5 + lines * field.Height() });
    };
    std::pair<char const*, std::function<void()>> const ways[] = {
        { "Tab", [&] { painter.bench.Key(VK_TAB); } },
        { "Down", [&] { painter.bench.Key(VK_DOWN); } },
        { "a click below", [&] { click(1); } },
        { "a click above", [&] { click(-1); } },
    };
    for (auto const& [name, goOn] : ways) {
        painter.Show({ "st_1" });
        painter.GoTo("Width");
        painter.bench.Work("5oo");
        // The first attempt to leave has 5oo refused, and the keyboard stays with the wrong text.
        // The second gives the text up and goes on, with the value untouched.
        goOn();
        EXPECT_EQ(GetWindowText(GetFocus()), "5oo") << name << ": it can be mended";
        goOn();
        EXPECT_NE(GetWindowText(GetFocus()), "5oo") << name;
        EXPECT_EQ(painter.Value("st_1", "Width"), "200");
    }
}

// Looks for the colour of the reason, RGB(160, 0, 0), in the lowest 50 pixel rows of the view. One
// such pixel is enough; to say no, the whole strip has to be read.
bool ShowsReason(PropertyListBench& painter)
{
    painter.bench.Run();
    Rect const view = GetWindowRect(painter.view->GetViewWindow());
    for (int y = view.bottom - 50; y < view.bottom; ++y)
        for (int x = view.left; x < view.right; ++x)
            if (painter.bench.Pixel({ x, y }) == RGB(160, 0, 0))
                return true;
    return false;
}

// Four ways to end a refusal: giving up, a second {return} on the same text, a good value, and one
// from the choices. Each turn begins with a new refusal.
TEST(PropertyList, TheReasonOfARefusalGoesWithWhatWasRefused)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    painter.GoTo("TextSize");
    for (auto const* const keys : { "{escape}", "{return}", "9{return}", "{f4}{down}{return}" }) {
        painter.bench.Work("abc{return}");
        EXPECT_TRUE(ShowsReason(painter)) << keys;
        painter.bench.Work(keys);
        EXPECT_FALSE(ShowsReason(painter)) << keys;
    }
}

// The click that leaves the list selects something else, and its properties are shown at once.
TEST(PropertyList, TheReasonOfARefusalOutlivesTheClickThatLeavesTheList)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    painter.GoTo("Width");
    painter.bench.Work("5oo");
    EXPECT_FALSE(ShowsReason(painter));
    SetFocus(painter.bench.parent);
    painter.Show({ "ln_1" }); // which has no width
    EXPECT_TRUE(ShowsReason(painter));
    // The reason lasts through one change of objects, the one that came with the click; the next
    // takes it away.
    painter.Show({ "cb_ok" });
    EXPECT_FALSE(ShowsReason(painter));
}

// Takes pictures by name and through the dialog. The file lies beside the library, and the full
// path typed in the dialog must come out as plain logo.png.
TEST(PropertyList, PicturesComeFromTheStockOrFromFiles)
{
    PropertyListBench painter;
    auto const file = std::filesystem::path(painter.library.path).replace_filename("logo.png").string();
    ASSERT_TRUE(PixelBuffer({ 8, 8 }).SavePng(file));
    struct {
        char const *object, *keys;
        std::string after;
    } const cases[] = {
        { "p_1", "{f4}", "logo.png" },
        { "p_1", "Undo!{return}", "Undo!" },
        { "plb_1", "{down}{f4}", R"({"logo.png","Copy!"})" },
        { "plb_1", "{down}{down}{down}Save!{return}", R"({"Cut!","Copy!","Save!"})" },
    };
    for (auto const& c : cases) {
        if (std::string_view(c.keys).ends_with("{f4}"))
            painter.bench.AnswerDialog(openFileDialog, [&](Window) { painter.bench.Type(file + "\n"); });
        // Undoing each case keeps this the same: plb_1 has two pictures every time, so three times
        // {down} reaches the blank row where Save! becomes the third.
        auto const before = painter.Value(c.object, "PictureName");
        painter.Show({ c.object });
        painter.GoTo("PictureName");
        painter.bench.Work(c.keys);
        EXPECT_EQ(painter.Value(c.object, "PictureName"), c.after);
        ASSERT_TRUE(painter.Undo().Undo());
        EXPECT_EQ(painter.Value(c.object, "PictureName"), before);
    }
}

// Walks through the entries of each class with the tab key. Leaving a field takes its text over,
// so a value that is shown in one form and read back in another would turn up here as an undo
// step.
TEST(PropertyList, LookingAtEveryPropertyOfEveryClassChangesNothing)
{
    PropertyListBench painter;
    std::stringstream file;
    file << std::ifstream(sourceFolder + "/tests/runtime/w_every.srw").rdbuf();
    painter.library.Write("w_every.srw", file.str());
    painter.main = painter.library.Find("w_every", "w_every");
    for (auto const& [name, ref] :
        vmListClassesOfKind(*painter.library.runtime, painter.main.entry, SystemType::BaseObject)) {
        painter.Show({ name });
        auto const entries = painter.list->Entries();
        if (entries.empty())
            continue;
        painter.GoTo(entries.front()->Name());
        for (std::size_t i = 0; i < entries.size(); ++i)
            painter.bench.Work("{tab}");
        EXPECT_FALSE(painter.Undo().CanUndo()) << name;
    }
}

// Properties that one of the objects lacks must be left out, as Alignment is. A field shows the
// value they agree on, 40 for X, and stays blank where they differ, as with Width at 300 and 200.
TEST(PropertyList, SeveralObjectsShowWhatTheyHaveInCommon)
{
    PropertyListBench painter;
    painter.Show({ "cb_ok", "st_1" });
    EXPECT_EQ(painter.frame.title, "Properties - 2 objects");
    EXPECT_EQ(painter.list->FindEntry("Alignment"), nullptr);
    auto const typed = [&](std::string_view entry) {
        painter.GoTo(entry);
        return GetWindowText(GetFocus());
    };
    EXPECT_EQ(typed("X"), "40");
    EXPECT_EQ(typed("Width"), "");
    painter.bench.Work("{return}{tab}");
    EXPECT_FALSE(painter.Undo().CanUndo()) << "a blank left as it was";

    painter.GoTo("Width");
    painter.bench.Work("500{return}");
    // The texts are joined, not added: 500500 means 500 in both objects. One undo must bring back
    // 300 and 200 together.
    EXPECT_EQ(painter.Value("cb_ok", "Width") + painter.Value("st_1", "Width"), "500500");
    painter.Undo().Undo();
    EXPECT_EQ(painter.Value("cb_ok", "Width") + painter.Value("st_1", "Width"), "300200");
    EXPECT_FALSE(painter.Undo().CanUndo());

    // The texts differ, so the field is blank at first. {delete} or {back} in the untouched blank
    // empties both texts, while a typed x that is taken back leaves them alone. That case records
    // no step, and its Undo finds nothing to do.
    for (auto const& [keys, after] : { std::pair("{delete}{tab}", "+"), { "{back}{tab}", "+" },
             { "x{back}{back}{tab}", "OK+Name" }, { "x{return}", "x+x" } }) {
        painter.GoTo("Text");
        painter.bench.Work(keys);
        EXPECT_EQ(painter.Value("cb_ok", "Text") + "+" + painter.Value("st_1", "Text"), after) << keys;
        painter.Undo().Undo();
        EXPECT_EQ(painter.Value("cb_ok", "Text") + "+" + painter.Value("st_1", "Text"), "OK+Name");
    }
}

// A value changed past the list shows in the field, but text being typed stays until {escape}
// gives it up. Then the newest value appears, 48 and not the earlier 44.
TEST(PropertyList, FollowsChangesFromElsewhereButNotOverTyping)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    painter.GoTo("X");
    Window const field = GetFocus();
    auto const drag = [&](char const* x) {
        painter.Symbol("st_1")->FindVariable("X")->SetValueText(x);
        painter.bench.Run();
        return GetWindowText(field);
    };
    EXPECT_EQ(drag("44"), "44");
    painter.bench.Type("7");
    EXPECT_EQ(drag("48"), "7");
    painter.bench.Work("{escape}");
    EXPECT_EQ(GetWindowText(field), "48");
    EXPECT_EQ(GetFocus(), field) << "nothing was made anew";
}

namespace {

// A painter that has entries of its own, and writes down what it hears of them.
struct Sink : PropertySink {
    // The report is written down before changed is called, since that may alter or remove the
    // entry.
    void OnEntryChanged(PropertyEntry& entry) override
    {
        heard += entry.Name() + "=" + entry.GetValue() + ";";
        if (changed)
            changed(entry);
    }
    void OnEntryButton(PropertyEntry& entry) override
    {
        heard += entry.Name() + "!;";
        if (pressed)
            pressed(entry);
    }
    std::string heard;
    std::function<void(PropertyEntry&)> changed, pressed;
};

// Gives the list an entry of the test's choosing besides the properties of the object. fill runs
// at each request for properties, so the entry comes back when other objects are shown.
class AddedEntries : public testing::Test {
protected:
    AddedEntries()
    {
        painter.fill = [this](PropertiesRequest& request) {
            request.sink = sink;
            for (auto const& [name, descriptor, value] : entries)
                if (auto const entry = request.list->AddEntry(name, descriptor))
                    entry->SetValue(value);
        };
    }
    void Show(std::string_view name, std::string_view descriptor, std::string_view value = {})
    {
        entries = { { name, descriptor, value } };
        painter.Show({ "cb_ok" });
        painter.GoTo(name);
        sink->heard.clear();
    }
    Ref<PropertyEntry> Entry(std::string_view name) const { return painter.list->FindEntry(name); }

    // Holds views only, and they are read again at later requests, so the texts must live as long
    // as the fixture uses them. Literals do.
    struct Added {
        std::string_view name, descriptor, value;
    };
    std::vector<Added> entries;
    std::shared_ptr<Sink> sink = std::make_shared<Sink>();
    // Comes last so that it is destroyed first: its fill needs entries and sink for as long as the
    // view may ask.
    PropertyListBench painter;
};

}

// A report comes when a value is taken over that differs from the old one. Items and Values belong
// together by position: s finds Series, the third item, and gives 0, the third value. An exact
// match goes before a longer one, so edit means Edit and not Edit mask. A grid reports its whole
// value after each cell, hence three reports for a|b, 2 and c.
TEST_F(AddedEntries, ReportWhatTheDeveloperDoes)
{
    struct Case {
        char const *descriptor, *value, *keys, *heard;
    };
    Case const cases[] = {
        { "Style=EditText\tMax=3", "cb", "abcd{return}", "e=abc;" },
        { "Style=EditText", "cb", "cb{return}{tab}", "" },
        { "Max=1\tLower=true", "", "K{return}", "e=k;" },
        { "Style=Number\tExtra=Min=1\tMax=5", "2", "6{return}0{return}5{return}", "e=5;" },
        { "Style=Boolean\ttrue=yes\tfalse=no", "no", " ", "e=yes;" },
        { "Style=SingleChoice\tItems=Category|Value|Series\tValues=1|2|0", "1", "s{return}", "e=0;" },
        { "Style=SingleChoice\tItems=Edit|Radio|Edit mask", "Radio", "edit{return}", "e=Edit;" },
        { "Style=SingleChoice\tItems=Menu|MenuCascade", "Menu", "{f4}{down}{return}", "e=MenuCascade;" },
        { "Style=Enum\tSystemType=LineStyle", "0", "{f4}{down}{return}", "e=1;" },
        { "Style=Color", "0", "white{return}", "e=16777215;" },
        { "Style=Font\tFontProperty=TextSize", "8", "12{return}", "e=12;" },
        { "Style=Font\tFontProperty=Weight", "700", " ", "e=400;" },
        { "Style=Command", "", " ", "e!;" },
        { "Style=StaticText", "x", "y{return}", "" },
        { "Style=Grid\tHeaders=Text|Picture Index\tStyles=EditText|Number", "",
            "{down}a|b{tab}2{return}c{return}", R"(e={"a|b",""};e={"a|b","2"};e={"a|b","2","c",""};)" },
    };
    for (auto const& c : cases) {
        Show("e", c.descriptor, c.value);
        painter.bench.Work(c.keys);
        EXPECT_EQ(sink->heard, c.heard) << c.descriptor;
    }
}

TEST_F(AddedEntries, ARefusedNameStaysToBeMended)
{
    // The painter refuses by putting the old value back and asking for the focus. The refused text
    // must stay in the field all the same, so that it can be mended; {escape} then shows cb_ok.
    sink->changed = [](PropertyEntry& entry) {
        if (entry.GetValue() == "taken") {
            entry.SetValue("cb_ok");
            entry.Focus();
        }
    };
    Show("Name", "Group=General\tOrder=1\tStyle=EditText\tLabel=Name\tMax=40", "cb_ok");
    painter.bench.Work("taken{tab}");
    EXPECT_EQ(GetWindowText(GetFocus()), "taken");
    painter.bench.Work("{escape}");
    EXPECT_EQ(GetWindowText(GetFocus()), "cb_ok");
    painter.bench.Work("taken{tab}{end}2{return}");
    EXPECT_EQ(sink->heard, "Name=taken;Name=taken;Name=taken2;");
}

TEST_F(AddedEntries, ComeAndGoWhileOneOfThemReports)
{
    // Removes the entry whose report is still running, adds another and disables a third. The list
    // has to survive this and go on afterwards.
    sink->changed = [&](PropertyEntry& entry) {
        painter.list->RemoveEntry(entry);
        painter.list->AddEntry("f", "Style=EditText");
        Entry("Text")->Enable(false);
    };
    Show("e", "Style=EditText");
    auto const kept = Entry("e");
    painter.bench.Work("x{return}");
    EXPECT_EQ(Entry("e"), nullptr);
    EXPECT_EQ(kept->GetValue(), "x");
    painter.GoTo("Text");
    painter.bench.Work("y{return}");
    EXPECT_EQ(painter.Value("cb_ok", "Text"), "OK") << "can only be read";

    painter.GoTo("f");
    // Here the whole list is filled anew during the report. fill adds e again, which is why GoTo
    // finds it below.
    sink->changed = [&](PropertyEntry&) { painter.Show({ "st_1" }); };
    painter.bench.Work("z{return}");
    sink.reset();
    painter.GoTo("e");
    painter.bench.Work("nobody is told{return}");
}

TEST_F(AddedEntries, ChoicesAreTypedOnWhileOthersComeAndGo)
{
    sink->changed = [&](PropertyEntry& entry) { Entry("Text")->Show(entry.GetValue() != "Radio"); };
    Show("e", "Style=SingleChoice\tItems=Edit|DropDown|Radio", "Edit");
    painter.bench.Work("rad{return}");
    EXPECT_EQ(sink->heard, "e=Radio;");
    painter.GoTo("TextSize");
    Entry("Text")->Show(true);
    painter.bench.Key(VK_F4); // before the list is drawn again
}

TEST_F(AddedEntries, RowsThatCanOnlyBeOrderedArePulledAnywhere)
{
    Show("order", "Group=Form\tStyle=Grid\tHeaders=Name|Text\tUI=DragOnly\tStyles=StaticText|StaticText",
        R"({"a","1","b","2"})");
    // Lines are 18 high, and row 1 is the third of them: its middle is (1 + 1) * 18 + 9 = 45, that
    // of row 2 is 63.
    auto const row = [&](int number) { // below the group and the headings
        return ClientToScreen(painter.view->GetViewWindow(), { 200, (number + 1) * 18 + 9 });
    };
    painter.bench.Click(row(2));
    // From 55 to 52 the pointer crosses the edge between the rows at 54, but 3 pixels are too few
    // to count as pulling.
    painter.bench.Drag(row(2) - Point { 0, 8 }, row(2) - Point { 0, 11 }); // a click with an unsteady hand
    EXPECT_EQ(Entry("order")->GetValue(), R"({"a","1","b","2"})");
    painter.bench.Drag(row(2), row(1));
    EXPECT_EQ(Entry("order")->GetValue(), R"({"b","2","a","1"})");
    painter.bench.Press(row(2));
    painter.bench.Move(row(1));
    painter.bench.Key(VK_ESCAPE);
    painter.bench.Release(row(1));
    EXPECT_EQ(Entry("order")->GetValue(), R"({"b","2","a","1"})");
    painter.bench.Press(row(2));
    painter.bench.Key(VK_UP); // to a row that nobody has pressed
    painter.bench.Release(row(2));
    EXPECT_EQ(Entry("order")->GetValue(), R"({"b","2","a","1"})");
    painter.bench.Press(row(2));
    painter.Show({ "st_1" }); // as undo may do
    painter.bench.Release(row(1));
}

// The {tab} leads to the second cell of a row in a. Going down from there reaches b, whose rows
// have one cell, and the x must land in it.
TEST_F(AddedEntries, KeysLeadFromARowToOneWithFewerCells)
{
    Show("a", "Style=Grid\tHeaders=Text|Picture Index\tStyles=EditText|Number");
    auto const below = painter.list->AddEntry("b", "Style=Grid\tStyles=EditText");
    painter.bench.Work("{down}{tab}{down}{down}x{return}");
    EXPECT_EQ(below->GetValue(), R"({"x"})");
}

TEST_F(AddedEntries, RowsAreNumberedUnlessTheirOrderSaysItAll)
{
    auto const screenWith = [&](std::string_view descriptor) {
        Show("rows", descriptor, R"({"a","b"})");
        return painter.bench.Screen();
    };
    auto const numbered = screenWith("Style=Grid\tUI=DragOnly");
    EXPECT_NE(screenWith("Style=Grid\tUI=DragOnly\tRowNumbers=False"), numbered);
    // The first picture is taken again to show that the difference came from RowNumbers and not
    // from showing the entry once more.
    EXPECT_EQ(screenWith("Style=Grid\tUI=DragOnly"), numbered);
}

// A button is reported before its menu opens, so pressed can still fill in the choices. The value
// that comes of it is reported as a change after that.
TEST_F(AddedEntries, ButtonsFillInTextAndChoices)
{
    sink->pressed = [](PropertyEntry& entry) { entry.SetValue("a + b"); };
    Show("Expression", "Style=EditDialog", "a");
    painter.bench.Work("{f4}");
    EXPECT_EQ(sink->heard, "Expression!;Expression=a + b;");

    sink->pressed = [](PropertyEntry& entry) {
        entry.ClearChoices();
        entry.AddChoice("Style=EditMenu\tItems=# - Number|None\tValues=#|None");
    };
    Show("Mask", "Style=EditMenu", "ab");
    painter.bench.AnswerMenu(1);
    // The item reads "# - Number", but its value # is what goes in at the cursor, which {end} has
    // put behind ab.
    painter.bench.Work("{end}{f4}{return}");
    EXPECT_EQ(sink->heard, "Mask!;Mask=ab#;");

    sink->pressed = nullptr;
    // With ReplaceSel=False the choice takes the place of the whole text and is reported without a
    // {return}.
    Show("Format", "Style=EditMenu\tItems=[General]\tReplaceSel=False", "ab");
    painter.bench.AnswerMenu(1);
    painter.bench.Work("{end}{f4}");
    EXPECT_EQ(sink->heard, "Format!;Format=[General];");

    Show("MenuName", "Name=true", "m_old");
    Entry("MenuName")->OfferWhenOpened([] { return std::vector<std::string> { "m_main" }; });
    painter.bench.AnswerMenu(1);
    painter.bench.Work("{end}{f4}");
    EXPECT_EQ(sink->heard, "MenuName!;MenuName=m_main;");
}

// The commands work on the text in the field and not on the value, so {escape} can give up all
// they did.
TEST(PropertyList, EditCommandsServeTheTextBeingTyped)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    auto const run = [&](int command) {
        painter.Hub().Notify(NotifyCode::RunCommand, Command { .id = command });
        painter.bench.Run();
        return GetWindowText(GetFocus());
    };
    // Lists what is enabled as last told. The map is sorted by command, so the lists expected
    // below have to be in that order as well.
    auto const enabled = [&] {
        std::vector<int> commands;
        for (auto const& [command, state] : painter.states)
            if (state & CommandStateTable::Enabled)
                commands.push_back(command);
        return commands;
    };
    painter.GoTo("Text");
    EXPECT_EQ(enabled(),
        (std::vector<int> {
            CommandId::EditCut, CommandId::EditCopy, CommandId::EditDelete, CommandId::EditSelectAll }));
    EXPECT_EQ(run(CommandId::EditCut), "");
    EXPECT_EQ(enabled(), (std::vector<int> { CommandId::EditPaste })) << "something to paste";
    EXPECT_EQ(run(CommandId::EditPaste), "Name");
    painter.bench.Work("{end}");
    EXPECT_EQ(enabled(), (std::vector<int> { CommandId::EditPaste, CommandId::EditSelectAll }));
    run(CommandId::EditSelectAll);
    run(CommandId::EditCopy);
    EXPECT_EQ(run(CommandId::EditDelete), "");
    painter.bench.Work("{escape}");
    EXPECT_EQ(painter.Value("st_1", "Text"), "Name");

    painter.GoTo("Visible");
    EXPECT_EQ(enabled(), std::vector<int>());
    painter.GoTo("Text");
    SetFocus(painter.bench.parent);
    EXPECT_EQ(enabled(), std::vector<int>());
}

// The window is destroyed by the very change that {return} makes. The value must arrive, and the
// list must get out of its own code unharmed.
TEST(PropertyList, ClosesInTheMiddleOfItsOwnReport)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    struct Closer : IValueListener {
        void OnValueChanged(IVariableSymbol const&) override { DestroyWindow(view); }
        Window view;
    } closer;
    closer.view = painter.view->GetViewWindow();
    painter.Symbol("st_1")->Advise(closer);
    painter.GoTo("X");
    // The pane lets go of the view, so that its hold does not keep the view alive beyond the
    // window. Its destructor then leaves the window alone.
    painter.view.reset();
    painter.bench.Work("7{return}");
    EXPECT_FALSE(IsWindow(closer.view));
    EXPECT_EQ(painter.Value("st_1", "X"), "7");
    painter.Symbol("st_1")->Unadvise(closer);
}

// Each case types its own name without a {return} and then does something that could lose the
// text. Because the names differ, the value before happen is sure to be another one.
TEST(PropertyList, TypingIsTakenOverBeforeItIsTooLate)
{
    PropertyListBench painter;
    std::pair<char const*, std::function<void()>> const cases[] = {
        { "other objects", [&] { painter.Show({ "cb_ok" }); } },
        { "focus elsewhere", [&] { SetFocus(painter.bench.parent); } },
        { "undo", [&] { painter.Hub().Notify(NotifyCode::BeforeUndo); } },
        { "save", [&] { painter.Hub().Notify(NotifyCode::CommitEdits); } },
        { "close", [&] { painter.view->QueryCloseView(); } },
    };
    for (auto const& [what, happen] : cases) {
        painter.Show({ "st_1" });
        painter.GoTo("Text");
        painter.bench.Type(what);
        EXPECT_NE(painter.Value("st_1", "Text"), what);
        happen();
        EXPECT_EQ(painter.Value("st_1", "Text"), what);
    }
    painter.GoTo("Text");
    // BeforeUndo takes "more" over as a step of its own, which the undo then takes back; without
    // that, the undo would hit "kept".
    painter.bench.Work("kept{return}more");
    painter.Hub().Notify(NotifyCode::BeforeUndo);
    painter.Undo().Undo();
    EXPECT_EQ(painter.Value("st_1", "Text"), "kept");
}

// While a wrong text is in the field, undo means that text. BeforeUndo puts 200 back and answers
// refused, so that no recorded step is undone; the next one answers none, and undo can go on as
// usual.
TEST(PropertyList, UndoTakesAWrongValueBackAndNoStepBeforeIt)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    painter.GoTo("Width");
    for (auto const* const keys : { "5oo", "5oo{return}", "{delete}" }) {
        painter.bench.Work(keys);
        EXPECT_EQ(painter.Hub().Notify(NotifyCode::BeforeUndo), Answer::refused) << keys;
        EXPECT_EQ(GetWindowText(GetFocus()), "200") << keys;
        EXPECT_FALSE(ShowsReason(painter)) << keys;
        EXPECT_EQ(painter.Hub().Notify(NotifyCode::BeforeUndo), Answer::none) << keys;
    }
    painter.bench.Work("5oo");
    SetFocus(painter.bench.parent);
    EXPECT_EQ(painter.Hub().Notify(NotifyCode::BeforeUndo), Answer::none) << "it was given up before";
}

// The second Show hides the box that had the focus. A space typed then must not change Visible of
// cb_ok, which nobody has gone to.
TEST(PropertyList, KeysForAHiddenControlAreNotForTheNextOne)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    painter.GoTo("Visible");
    painter.Show({ "cb_ok" });
    painter.bench.Work(" ");
    EXPECT_EQ(painter.Value("cb_ok", "Visible"), "true");
}

TEST(PropertyList, WhatIsTypedForAnEntryGoesIntoNoOtherOne)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    painter.GoTo("TextColor");
    painter.bench.Work("red{return}");
    painter.Show({ "ln_1" }); // as undo may do
    painter.bench.Run();
    painter.bench.Work("blue{return}");
    EXPECT_EQ(painter.Value("ln_1", "Tag"), "");
}

TEST(PropertyList, MouseFoldsTicksAndPullsTheDivider)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    auto const at = [&](int line, int x) {
        return ClientToScreen(painter.view->GetViewWindow(), { x, line * 18 + 9 });
    };
    painter.bench.Click(at(3, 112)); // the box of "Visible"
    EXPECT_EQ(painter.Value("st_1", "Visible"), "false");
    painter.bench.DoubleClick(at(0, 7));
    EXPECT_EQ(painter.view->GetLayoutString(), "General");
    painter.bench.DoubleClick(at(1, 60));
    EXPECT_EQ(painter.view->GetLayoutString(), "Appearance|General");
    painter.view->SetLayoutString("0");
    painter.bench.Wheel(100);

    // The divider moves by 92, and the box with it, from 112 to about 204. A click at 112 now
    // meets the name, and one at 200 the box.
    painter.bench.Drag(at(3, 103), at(3, 195)); // "Visible" and its box give way
    painter.bench.Click(at(3, 112));
    EXPECT_EQ(painter.Value("st_1", "Visible"), "false");
    painter.bench.Click(at(3, 200));
    EXPECT_EQ(painter.Value("st_1", "Visible"), "true");
    // A double click changes the value once and not twice, on the box as on the name.
    painter.bench.DoubleClick(at(3, 200));
    EXPECT_EQ(painter.Value("st_1", "Visible"), "false");
    painter.bench.DoubleClick(at(3, 60)); // its name
    EXPECT_EQ(painter.Value("st_1", "Visible"), "true");
}

TEST(PropertyList, ADoubleClickRemovesOneRow)
{
    PropertyListBench painter;
    painter.Show({ "lb_1" });
    painter.GoTo("Item");
    painter.bench.Key(VK_DOWN);
    Rect const field = GetWindowRect(GetFocus());
    // The first press removes red, and green moves up under the pointer. The second press of the
    // double click must not remove that too.
    painter.bench.DoubleClick({ field.right + 8, field.Centre().y }); // the "x" behind it
    EXPECT_EQ(painter.Value("lb_1", "Item"), R"({"green","blue"})");
    painter.bench.Press({ field.right + 8, field.Centre().y });
    painter.bench.Press({ field.right + 400, field.Centre().y }); // a release was not heard
    EXPECT_EQ(painter.Value("lb_1", "Item"), R"({"green","blue"})");
}

TEST(PropertyList, KeysBeginWithTheFirstValueInSight)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    // The window passes the focus to its first value, Text, with the content selected: Name is
    // replaced and not added to.
    SetFocus(painter.view->GetViewWindow());
    painter.bench.Work("Name:{return}");
    EXPECT_EQ(painter.Value("st_1", "Text"), "Name:");
}

TEST(PropertyList, AltDownOpensTheChoices)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    painter.GoTo("Alignment");
    painter.bench.Key(VK_DOWN, Bench::alt);
    painter.bench.Key(VK_HOME);
    EXPECT_EQ(painter.Value("st_1", "Alignment"), "Right!"); // until one is chosen
    painter.bench.Key(VK_RETURN);
    EXPECT_EQ(painter.Value("st_1", "Alignment"), "Left!");
    EXPECT_EQ(painter.bench.beeps, 0) << "the menu bar was looked for";
}

TEST(PropertyList, MarksTheLineThatHasTheKeyboard)
{
    PropertyListBench painter;
    painter.Show({ "st_1" });
    painter.GoTo("Visible");
    auto const marked = painter.bench.Screen();
    SetFocus(painter.bench.parent);
    EXPECT_NE(painter.bench.Screen(), marked);
    // The window gives the focus back to the line that had it last, so the screen is the same
    // again.
    SetFocus(painter.view->GetViewWindow());
    EXPECT_EQ(painter.bench.Screen(), marked);
}
