/*
 * Drives the property list as a user would, with keys typed into its entries, and compares the
 * entries with the properties of the controls behind them. The fixture plays the painter's part:
 * Show announces the controls through the hub, the request to fill the list comes back to
 * OnNotify, and an edited entry arrives in OnEntryChanged, which passes it to the control. Changes
 * also go the other way, from control to list, and undo has to bring both back. Show must come
 * before Value or Enter, since list is set only when the list is filled.
 */
#include "platform/development/NotificationHub.h"
#include "platform/development/PropertyList.h"
#include "platform/development/PropertyViews.h"
#include "platform/graph/GraphTypes.h"
#include "platform/runtime/controls/GraphRecord.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "tests/controls/TestPainter.h"
#include "tests/development/TestFrame.h"

namespace {

// A painter whose property list shows its objects.
class PropertyEntries
    : public testing::Test
    , NotificationReceiver
    , PropertySink {
protected:
    explicit PropertyEntries(std::string_view ancestor = {})
        : painter(ancestor)
    {
        // The view is given only the registry, so the hub has to be in it before the view is made.
        // The fixture is advised first as well and misses no request to fill the list.
        painter.registry.RegisterService<NotificationHub>(hub);
        hub->Advise(*this);
        view = devCreatePLView(painter.registry, frame, painter.surfaceWindow);
        MoveWindow(view->GetViewWindow(), 0, 0, 320, 240);
    }
    // The window goes while its view still exists, then the view, and last the advice, so the hub
    // does not keep a receiver that is gone.
    ~PropertyEntries() override
    {
        DestroyWindow(view->GetViewWindow());
        view.reset();
        hub->Unadvise(*this);
    }

    void Show(std::vector<VisualControl*> controls)
    {
        // Stored before the notice goes out, because OnNotify reads shown while it answers.
        shown = std::move(controls);
        std::vector<Ref<ITypeSymbol>> objects;
        for (auto const* const control : shown)
            objects.push_back(control->GetSymbol().shared_from_this());
        hub->Notify(NotifyCode::ShowPropertiesOf, &objects);
        painter.bench.Run();
    }
    // The entry has to be in the list; a name that is not shown has no entry to ask.
    std::string Value(std::string_view entry) const { return list->FindEntry(entry)->GetValue(); }
    // Selects and deletes the old text before typing, so an empty text clears the entry. The
    // return key at the end hands the value over.
    void Enter(std::string_view entry, std::string_view text)
    {
        list->FindEntry(entry)->Focus();
        painter.bench.Run();
        painter.bench.Key('A', Bench::control);
        painter.bench.Key(VK_DELETE);
        painter.bench.Type(text);
        painter.bench.Key(VK_RETURN);
    }

    TestPainter painter;
    PropertyList* list = nullptr;

private:
    Answer OnNotify(NotifyCode code, Notice notice) override
    {
        if (code != NotifyCode::FillProperties)
            return Answer::none;
        auto& request = notice.As<PropertiesRequest>();
        list = request.list;
        request.sink = self;
        // A control shown alone offers more than one among others: Name and Accelerator are
        // missing when two are shown.
        for (auto* const control : shown)
            control->GetProperties(
                *list, shown.size() == 1 ? ControlObject::Shown::alone : ControlObject::Shown::withOthers);
        return Answer::handled;
    }
    // The first control is enough even when several are shown: OfSeveralControlsHaveNoName expects
    // one entry to change both.
    void OnEntryChanged(PropertyEntry& entry) override { shown[0]->SetProperty(entry); }
    void OnEntryButton(PropertyEntry&) override { }

    // The deleter does nothing because googletest owns the fixture. The request wants a shared
    // reference, and an ordinary one would delete the fixture a second time.
    Ref<PropertySink> const self { static_cast<PropertySink*>(this), [](PropertySink*) {} };
    Ref<NotificationHub> const hub = std::make_shared<NotificationHub>();
    TestFrame frame;
    Ref<View> view;
    std::vector<VisualControl*> shown;
};

// Starts from an ancestor window with a button at X = 40, for the entries of a control that is
// inherited.
class InheritedEntries : public PropertyEntries {
protected:
    InheritedEntries()
        : PropertyEntries(R"(forward
global type w_base from window
end type
type cb_ok from commandbutton within w_base
end type
end forward
global type w_base from window
cb_ok cb_ok
end type
global w_base w_base
on w_base.create
this.cb_ok=create cb_ok
this.Control[]={this.cb_ok}
end on
type cb_ok from commandbutton within w_base
integer X = 40
end type
)")
    {
    }
};

}

TEST_F(PropertyEntries, RenameTheControl)
{
    auto& control = painter.Place(SystemType::ListBox);
    Show({ &control });
    EXPECT_EQ(Value("Name"), "c_1");

    Enter("Name", "lb_fruit");
    EXPECT_EQ(control.GetName(), "lb_fruit");
    EXPECT_EQ(vmGetClassName(*painter.runtime, control.GetClassRef()), "lb_fruit");

    // Makes the painter refuse this name. The control keeps its old one, while the text stays in
    // the field with the focus.
    painter.refusedName = "2 much";
    Enter("Name", "2 much");
    EXPECT_EQ(Value("Name"), "lb_fruit");
    EXPECT_EQ(GetWindowText(GetFocus()), "2 much") << "it can be mended";
    Enter("Name", "LB_Fruit");
    EXPECT_EQ(Value("Name"), "lb_fruit") << "another case is the same name";

    // A single undo leads back to c_1 and leaves nothing to undo, so neither the refused name nor
    // the one in another case has made a step.
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(Value("Name"), "c_1");
    EXPECT_EQ(painter.SavedBlock(control.GetClassRef()), control.GetAttributes());
    EXPECT_FALSE(painter.Undo().CanUndo());
}

TEST_F(InheritedEntries, NameTheAncestorAndStay)
{
    auto& control = painter.Open(vmFindObject(*painter.runtime, painter.entry, "cb_ok"));
    EXPECT_TRUE(control.IsInherited());
    Show({ &control });
    EXPECT_EQ(Value("Name"), "w_base::cb_ok");
    // The name of an inherited control cannot be changed here, but its other properties can: X
    // goes from the ancestor's 40 to 80 units, which is 20 pixels.
    Enter("Name", "cb_mine");
    EXPECT_EQ(control.GetName(), "cb_ok");
    Enter("X", "80");
    EXPECT_EQ(control.GetAttributes().x, 20);
}

TEST_F(PropertyEntries, ShowTheAcceleratorAsACharacter)
{
    auto& control = painter.Place(SystemType::SingleLineEdit);
    Show({ &control });
    EXPECT_EQ(Value("Accelerator"), "");
    // A character above 127 shows whether the code is kept unsigned: 0xE4 is 228, but read as a
    // signed char it would be -28.
    Enter("Accelerator", "\xE4");
    EXPECT_EQ(control.GetPropertyLong(Property::Accelerator), 0xE4);
    control.SetPropertyLong(Property::Accelerator, 'q');
    EXPECT_EQ(Value("Accelerator"), "q");
    Enter("Accelerator", "");
    EXPECT_EQ(control.GetPropertyLong(Property::Accelerator), 0);
}

TEST_F(PropertyEntries, OfAnEditMaskFollowItsData)
{
    auto& control = painter.Place(SystemType::EditMask);
    Show({ &control });
    // Two entries share one property, MinMax, whose text joins them with a tilde.
    Enter("Min", "1");
    Enter("Max", "10");
    EXPECT_EQ(control.GetPropertyText(Property::MinMax), "1~10");
    // A text without a tilde sets only the lower end, so Max still shows 10.
    control.SetPropertyText(Property::MinMax, "5");
    EXPECT_EQ(Value("Min") + " " + Value("Max"), "5 10");

    // IsChoice tells whether the value of the entry is among those its list offers. The same mask
    // is offered for the first data type and not for DateMask!, since the choices follow
    // MaskDataType.
    auto const isOffered = [&](std::string_view mask) {
        control.SetPropertyText(Property::Mask, mask);
        return list->FindEntry("Mask")->IsChoice();
    };
    EXPECT_TRUE(isOffered("###-##-####"));
    control.SetPropertyText(Property::MaskDataType, "DateMask!");
    EXPECT_FALSE(isOffered("###-##-####"));
    EXPECT_TRUE(isOffered("dd/mm/yyyy"));

    control.SetPropertyText(Property::MaskDataType, "NumericMask!");
    control.SetPropertyText(Property::MinMax, "5~10");
    // The answer has to be ready before the return key in Enter brings up the message.
    painter.bench.AnswerMessage(TextId::EntryInvalid, IDOK);
    Enter("Max", "1,000"); // the range would end at 1
    EXPECT_EQ(control.GetPropertyText(Property::MinMax), "5~10");
    Enter("Max", "1000");
    EXPECT_EQ(control.GetPropertyText(Property::MinMax), "5~1000");
}

TEST_F(PropertyEntries, OfSeveralControlsHaveNoName)
{
    auto &one = painter.Place(SystemType::SingleLineEdit), &other = painter.Place(SystemType::SingleLineEdit);
    Show({ &one, &other });
    EXPECT_EQ(list->FindEntry("Name"), nullptr);
    EXPECT_EQ(list->FindEntry("Accelerator"), nullptr);
    // 240 units are 60 pixels, so the two widths add up to 120. Both changes are one step: a
    // single undo gives back the 75 pixels and empties the history.
    Enter("Width", "240");
    EXPECT_EQ(one.GetAttributes().width + other.GetAttributes().width, 120);
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(one.GetAttributes().width, 75);
    EXPECT_FALSE(painter.Undo().CanUndo());
}

TEST_F(PropertyEntries, ItemsStandBesideTheirPictures)
{
    auto& control = painter.Place(SystemType::ListView);
    // One number for two items: Red gets picture 2 and Blue has none, which the rows show as 0.
    control.SetPropertyText(Property::ItemPictureIndex, "{2}");
    control.SetPropertyText(Property::Item, R"({"Red","Blue"})");
    Show({ &control });
    auto const entry = list->FindEntry("Items");
    using Rows = PropertyEntry::Rows;
    EXPECT_EQ(entry->GetRows(), (Rows { { "Red", "2" }, { "Blue", "0" } })) << "a missing picture is none";

    entry->Focus();
    painter.bench.Run();
    painter.bench.Key(VK_DOWN);
    painter.bench.Key('A', Bench::control);
    // Quotes, bars and tildes could be taken for part of the notation in the property's text, so
    // they have to come through it whole. What is typed as ~t comes back as a tab, while ~~ stays
    // as it is.
    painter.bench.Type("a \"b\" | ~~ ~t c");
    // Four steps, from the text in the first row: its picture, the second text, the second picture
    // and then the text of the empty row. Green is given no number and gets picture 1.
    for (int cell = 0; cell < 4; ++cell) // to the text of the new row
        painter.bench.Key(VK_TAB);
    painter.bench.Type("Green");
    painter.bench.Key(VK_RETURN);
    Rows const edited { { "a \"b\" | ~~ \t c", "2" }, { "Blue", "0" }, { "Green", "1" } };
    EXPECT_EQ(entry->GetRows(), edited);
    EXPECT_EQ(ListView(control.GetAttributes().window).TextOf(0), edited[0][0]);
    EXPECT_EQ(control.GetAttributes(), painter.SavedBlock(control.GetClassRef()));

    // The new row goes first, its text and number together. The second undo takes back the changed
    // text of the first row.
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(entry->GetRows().size(), 2u) << "items and pictures are one step";
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(entry->GetRows(), (Rows { { "Red", "2" }, { "Blue", "0" } }));
}

TEST_F(PropertyEntries, AnItemWithoutANumberHasTheFirstPicture)
{
    auto& control = painter.Place(SystemType::ListView);
    control.SetPropertyText(Property::ItemPictureIndex, "{3}");
    control.SetPropertyText(Property::Item, R"({"Red"})");
    Show({ &control });
    auto const entry = list->FindEntry("Items");
    entry->Focus();
    painter.bench.Run();
    painter.bench.Key(VK_DOWN);
    painter.bench.Key(VK_TAB);
    painter.bench.Key('A', Bench::control);
    // Empties the number that was 3. An emptied cell becomes 1, unlike a number missing from the
    // property, which shows as 0.
    painter.bench.Key(VK_DELETE);
    painter.bench.Key(VK_RETURN);
    EXPECT_EQ(entry->GetRows(), (PropertyEntry::Rows { { "Red", "1" } }));
}

TEST_F(PropertyEntries, OfAGraphShowOneAxisAndOneText)
{
    auto& graph = painter.Place(SystemType::Graph);
    Show({ &graph });
    // SetNumber changes only the entry, so the lambda passes it on to the graph as the sink would.
    auto const choose = [&](std::string_view entry, int value) {
        list->FindEntry(entry)->SetNumber(value);
        graph.SetProperty(*list->FindEntry(entry));
    };
    // Reads by the full name, because an entry such as Label stands for Category.Label or
    // Values.Label, depending on the axis chosen.
    auto const text
        = [&](std::string_view property) { return graph.GetPropertyText(FindPropertyWord(property)); };

    Enter("Label", "Quarter");
    EXPECT_EQ(text("Category.Label"), "Quarter");
    choose("Axis", 2);
    EXPECT_EQ(Value("Label"), "");
    Enter("MajorDivisions", "5");
    EXPECT_EQ(text("Values.MajorDivisions"), "5");
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(Value("MajorDivisions"), "0");
    // Choosing an axis is no step of its own: the second undo reaches back to the label of the
    // category axis while the list stays with the values.
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(text("Category.Label"), "");
    EXPECT_EQ(Value("Label"), "") << "the list still shows the other axis";
    ASSERT_TRUE(painter.Undo().Redo());
    EXPECT_EQ(text("Category.Label"), "Quarter");

    EXPECT_TRUE(list->FindEntry("Axis")->IsChoice());
    // Whether axis 0 is offered depends on the type of the graph; Col3DGraph! below has it.
    choose("Axis", 0);
    EXPECT_FALSE(list->FindEntry("Axis")->IsChoice());
    graph.SetPropertyText(Property::GraphType, "Col3DGraph!");
    choose("Axis", 0);
    EXPECT_TRUE(list->FindEntry("Axis")->IsChoice());

    // Turning AutoSize off must not change what is seen, so the size that was worked out is
    // written into TextSize. Undo then has to restore both, the flag to true and the stored size
    // to -11.
    int const seen = std::stoi(Value("TextSize"));
    list->FindEntry("AutoSize")->SetBoolean(false);
    graph.SetProperty(*list->FindEntry("AutoSize"));
    EXPECT_EQ(text("TitleDispAttr.AutoSize"), "false");
    EXPECT_EQ(std::stoi(Value("TextSize")), seen);
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(text("TitleDispAttr.AutoSize") + text("TitleDispAttr.TextSize"), "true-11") << "one step";

    // The block is compared as a whole, so the test sees that each font attribute reaches it and
    // that undo leaves no trace there.
    auto const record = graph.GetAttributes().As<GraphRecord>();
    for (auto const& [attribute, value] : { std::pair("FontCharSet", "Ansi!"),
             std::pair("FontPitch", "Fixed!"), std::pair("FontFamily", "Modern!") }) {
        graph.SetPropertyText(FindPropertyWord("TitleDispAttr." + std::string(attribute)), value);
        EXPECT_NE(graph.GetAttributes().As<GraphRecord>(), record) << attribute;
        ASSERT_TRUE(painter.Undo().Undo());
        EXPECT_EQ(graph.GetAttributes().As<GraphRecord>(), record) << attribute;
    }

    // AutoSize is on again after the undo, so the text has to grow when both sides of the graph
    // are doubled.
    graph.SetPropertyLong(Property::Height, 2 * graph.GetPropertyLong(Property::Height));
    graph.SetPropertyLong(Property::Width, 2 * graph.GetPropertyLong(Property::Width));
    EXPECT_GT(std::stoi(Value("TextSize")), seen) << "it follows the graph";
    int const width = graph.GetPropertyLong(Property::Width);
    graph.SetPropertyText(Property::Title, "Turnover of all branches in thousands, by quarters and regions");
    EXPECT_GT(graph.GetPropertyLong(Property::Width), width) << "as wide as its title";
}

TEST_F(PropertyEntries, OfAGraphFollowItsType)
{
    struct Case {
        char const* type;
        int axis;
        bool isOffered;
        int data; // of the axis that is shown then
    };
    constexpr Case cases[] = { { "ColGraph!", 0, false, adtText }, { "ColGraph!", 2, true, adtDouble },
        { "Col3DGraph!", 0, true, adtText }, { "ScatterGraph!", 1, true, adtDouble },
        { "ScatterGraph!", 0, false, adtDouble }, { "ColGraph!", 1, true, adtText } };
    auto& graph = painter.Place(SystemType::Graph);
    Show({ &graph });
    // The rows run on the same graph, so each starts from the type and axis of the one before. The
    // last returns from ScatterGraph! to ColGraph!, where axis 1 has to go back from numbers to
    // text.
    for (auto const& [type, axis, isOffered, data] : cases) {
        graph.SetPropertyText(Property::GraphType, type);
        auto const choice = list->FindEntry("Axis");
        choice->SetNumber(axis);
        EXPECT_EQ(choice->IsChoice(), isOffered) << type;
        // An axis that is not offered is replaced by axis 1, and data then belongs to that one:
        // ColGraph! with 0 ends at axis 1 with adtText, ScatterGraph! with 0 at axis 1 with
        // adtDouble.
        choice->SetNumber(isOffered ? axis : 1);
        graph.SetProperty(*choice);
        EXPECT_EQ(list->FindEntry("DataType")->GetNumber(), data) << type << axis;
        EXPECT_TRUE(list->FindEntry("DataType")->IsChoice()) << type << axis;
    }
}

TEST_F(PropertyEntries, OfAGraphRefuseABadRange)
{
    auto& graph = painter.Place(SystemType::Graph);
    Show({ &graph });
    list->FindEntry("Axis")->SetNumber(2);
    graph.SetProperty(*list->FindEntry("Axis"));
    Enter("RoundTo", "2.5");
    EXPECT_EQ(graph.GetPropertyText(FindPropertyWord("Values.RoundTo")), "2.5");
    ASSERT_TRUE(painter.Undo().Undo());
    // Without AutoScale the range needs numbers, and it starts with the ones just drawn, 0 to 60.
    // One undo has to put the stored maximum back to 0.
    list->FindEntry("AutoScale")->SetBoolean(false);
    graph.SetProperty(*list->FindEntry("AutoScale"));
    EXPECT_EQ(Value("MinimumValue") + " to " + Value("MaximumValue"), "0 to 60") << "as it was drawn";
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(graph.GetPropertyText(FindPropertyWord("Values.MaximumValue")), "0") << "one step";
    graph.SetPropertyText(FindPropertyWord("Values.AutoScale"), "false");
    graph.SetPropertyText(FindPropertyWord("Values.MaximumValue"), "10");
    // The maximum is 10, so 12 is refused with a message and the entry returns to 0. The 4 entered
    // later is below 10 and is taken.
    painter.bench.AnswerMessage(TextId::GraphMinimumInvalid, IDOK);
    Enter("MinimumValue", "12");
    EXPECT_EQ(painter.bench.shown.back().text,
        "Entry '12' not valid!\n\nMinimum Value must be a valid value less than Maximum Value.");
    EXPECT_EQ(Value("MinimumValue"), "0");
    Show({ &painter.Place(SystemType::CommandButton) });
    Show({ &graph });
    EXPECT_EQ(list->FindEntry("Axis")->GetNumber(), 2) << "the surface selects it again";
    Enter("MinimumValue", "4");
    EXPECT_EQ(graph.GetPropertyText(FindPropertyWord("Values.MinimumValue")), "4");
    // An empty entry is stored as 0. 1e400 is larger than a double can hold, so it is refused and
    // the 0 stays.
    auto const storesNumbers = [&](std::string const& entry, TextId refusal) { // both are saved as numbers
        auto const property = FindPropertyWord("Values." + entry);
        Enter(entry, "");
        EXPECT_EQ(graph.GetPropertyText(property), "0") << entry;
        painter.bench.AnswerMessage(refusal, IDOK);
        Enter(entry, "1e400");
        EXPECT_EQ(graph.GetPropertyText(property), "0") << entry;
    };
    storesNumbers("MinimumValue", TextId::GraphMinimumInvalid);
    graph.SetPropertyText(FindPropertyWord("Values.AutoScale"), "true");
    storesNumbers("RoundTo", TextId::EntryInvalid);
    Enter("MajorDivisions", "-5");
    EXPECT_EQ(graph.GetPropertyText(FindPropertyWord("Values.MajorDivisions")), "0");

    graph.SetPropertyText(FindPropertyWord("Values.AutoScale"), "false");
    // The maximum is entered before the minimum, because a minimum is taken only if it is less
    // than the maximum.
    for (auto const& [type, from, to] : { std::tuple { "adtDate!", "2026-02-01", "2026-12-31" },
             std::tuple { "adtTime!", "08:00:00", "18:30:00" } }) {
        graph.SetPropertyText(FindPropertyWord("Values.DataType"), type);
        Enter("MaximumValue", to);
        Enter("MinimumValue", from);
        EXPECT_EQ(Value("MinimumValue") + " to " + Value("MaximumValue"), std::string(from) + " to " + to);
    }
}
