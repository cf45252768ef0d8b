/*
 * Opens a window from source text as the main object of a painter, with a property list beside it,
 * and checks what its type and border allow. Changes go through the WindowObject. Their effect is
 * read from its properties, from the entries the list shows in grey and from the class mdi_1 in
 * the library. Open has to run first, because Object and the helpers built on it use the main
 * object it sets.
 */
#include "controls/WindowObject.h"
#include "painted/DesignObjects.h"
#include "painters/PaintedKinds.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/properties/ListedEntry.h"
#include "platform/runtime/Scripts.h"
#include "surface/PaintedSurface.h"
#include "tests/StartedPainters.h"
#include "tests/development/PropertyListPane.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// A window in a painter whose property list shows it.
class PaintedWindow : public testing::Test {
protected:
    // The source must be in the library before Find can give the entry, and the main object must
    // exist before the pane is shown, because fill asks it for the properties. The sink made there
    // holds a reference to that same object.
    void Open(char const* text)
    {
        library.Write("w_a.srw", text);
        painter.entry = { *library.runtime, library.Find("w_a", "w_a") };
        painter.SetMainObject(CreateDesignObject(painter, painter.entry.Object()));
        pane.fill = [this](PropertiesRequest& request) {
            Object().GetProperties(*request.list, ControlObject::Shown::alone);
            request.sink = std::make_shared<Sink>(Object());
        };
        pane.Show({ Object().GetSymbol().shared_from_this() });
    }

    WindowObject& Object() const { return static_cast<WindowObject&>(*painter.mainObject); }

    // Names come in the order of the list, each followed by a blank, and the expected texts depend
    // on both.
    std::string GreyEntries() const
    {
        std::string names;
        for (auto const& entry : pane.list->Entries())
            if (!static_cast<ListedEntry const&>(*entry).IsEnabled())
                names += entry->Name() + ' ';
        return names;
    }
    std::string SwitchedOn() const
    {
        std::string names;
        for (auto const* const name : { "Border", "TitleBar", "ControlMenu", "MinBox", "MaxBox", "Resizable",
                 "ContextHelp", "PaletteWindow", "HScrollBar" })
            if (Object().GetPropertyLong(FindPropertyWord(name)))
                names += std::string(name) + ' ';
        return names;
    }
    // All that the class holds.
    std::string Values() const
    {
        std::string values;
        for (auto const& variable : Object().GetSymbol().EnumProperties())
            values += variable->GetName() + '=' + variable->GetValueText() + '\n';
        // The client area is a class of its own and not a property of the window, so its name is
        // added. Without it a comparison would miss that undo left mdi_1 behind or failed to bring
        // it back.
        return values + (HasMdiClient() ? "mdi_1" : "");
    }
    bool HasMdiClient() const
    {
        return static_cast<bool>(vmFindObject(*library.runtime, painter.entry, "mdi_1"));
    }

    // Hands an edited entry straight to the object, so a change made in the list takes the same
    // way as Object().SetProperty in the tests.
    struct Sink : PropertySink {
        explicit Sink(ControlObject& shown)
            : object(shown)
        {
        }
        void OnEntryChanged(PropertyEntry& entry) override { object.SetProperty(entry); }
        void OnEntryButton(PropertyEntry&) override { }
        ControlObject& object;
    };

    // The order of the members counts: services needs the runtime of library, pane needs services
    // and painter needs its registry. They are destroyed in reverse.
    StartedPainters const started;
    mutable TestLibrary library;
    SymbolBench services { *library.runtime };
    PropertyListPane pane { services };
    PaintedSurface painter { services.registry, windowKind };
};

// Names no window type, but sets a title, a menu, a scroll bar and units, so the types that do not
// allow these have something to take away and undo has something to restore.
constexpr auto plainWindow = R"(global type w_a from window
string title = "Main"
string menuname = "m_main"
boolean hscrollbar = true
integer unitsperline = 5
end type
)";

}

TEST_F(PaintedWindow, HasWhatItsTypeAllows)
{
    Open(plainWindow);
    auto const before = Values();
    // A property can be on and grey at once, which means that the type fixes it: a response window
    // always has its Border, a frame its Border and TitleBar as well. The frames have neither
    // WS_CHILD nor WS_POPUP, hence the style 0.
    struct {
        char const *type, *on, *grey;
        Style style;
        bool hasMdiClient = false;
    } const cases[] = {
        { "child!", "Border HScrollBar ",
            "Title MenuName ControlMenu MinBox MaxBox PaletteWindow ContextHelp MDIClientColor ", WS_CHILD },
        { "popup!", "Border TitleBar ControlMenu MinBox HScrollBar ", "ContextHelp MDIClientColor ",
            WS_POPUP },
        { "response!", "Border TitleBar ControlMenu ",
            "MenuName MinBox MaxBox HScrollBar VScrollBar Resizable Border UnitsPerLine LinesPerPage "
            "UnitsPerColumn ColumnsPerPage PaletteWindow MDIClientColor ",
            WS_POPUP },
        { "mdiframe!", "Border TitleBar ControlMenu MinBox MaxBox Resizable HScrollBar ",
            "TitleBar Border PaletteWindow ContextHelp ", 0, true },
        { "mdiframestatus!", "Border TitleBar ControlMenu MinBox MaxBox Resizable HScrollBar ",
            "TitleBar Border PaletteWindow ContextHelp ", 0, true },
    };
    for (auto const& c : cases) {
        Object().SetPropertyText(Property::WindowType, c.type);
        EXPECT_EQ(SwitchedOn(), c.on) << c.type;
        EXPECT_EQ(GreyEntries(), c.grey) << c.type;
        EXPECT_EQ(Object().GetAttributes().style & (WS_CHILD | WS_POPUP), c.style) << c.type;
        EXPECT_EQ(HasMdiClient(), c.hasMdiClient) << c.type;
        auto const after = Values();

        // Undo, redo and undo again, after which nothing may be left to undo: the type and all it
        // changed are a single step. This also gives the next type the plain window to start from.
        ASSERT_TRUE(services.Undo().Undo());
        EXPECT_EQ(Values(), before) << c.type;
        ASSERT_TRUE(services.Undo().Redo());
        EXPECT_EQ(Values(), after) << c.type;
        ASSERT_TRUE(services.Undo().Undo());
        EXPECT_FALSE(services.Undo().CanUndo());
    }
}

TEST_F(PaintedWindow, LosesItsTitleWithTheBorder)
{
    Open("global type w_a from window\nstring title = \"Main\"\nWindowType windowtype = popup!\nend type\n");
    Object().SetPropertyLong(Property::Border, 0);
    EXPECT_EQ(SwitchedOn(), "");
    EXPECT_EQ(Object().GetPropertyText(Property::Title), "");
    EXPECT_EQ(
        GreyEntries(), "TitleBar Title ControlMenu MinBox MaxBox Resizable ContextHelp MDIClientColor ");
    // The border alone brings nothing back. TitleBar and Resizable can be chosen again, while
    // Title, ControlMenu and the boxes stay grey.
    Object().SetPropertyLong(Property::Border, 1);
    EXPECT_EQ(GreyEntries(), "Title ControlMenu MinBox MaxBox ContextHelp MDIClientColor ");
}

TEST_F(PaintedWindow, AnMdiFrameHasAColourForItsClientArea)
{
    Open(R"(global type w_a from window
WindowType windowtype = mdiframe!
end type
type mdi_1 from mdiclient within w_a
long backcolor = 255
end type
)");
    auto const entry = pane.list->FindEntry("MDIClientColor");
    EXPECT_EQ(entry->GetNumber(), 255);
    // SetNumber changes only the entry; SetProperty then carries the value to the object.
    entry->SetNumber(65280);
    Object().SetProperty(*entry);
    EXPECT_EQ(Object().GetMdiClientColor(), 65280U);
    ASSERT_TRUE(services.Undo().Undo());
    EXPECT_EQ(entry->GetNumber(), 255);
    EXPECT_FALSE(services.Undo().CanUndo());
}

TEST_F(PaintedWindow, AnMdiFrameKeepsTheScriptsOfItsClientArea)
{
    Open(R"(global type w_a from window
WindowType windowtype = mdiframe!
end type
type mdi_1 from mdiclient within w_a
end type
event clicked;Beep(1)
end event
)");
    // Kept from before the change, so that the end can show that undo brings back this very class
    // with its scripts, and not a new one of the same name.
    auto const client = vmFindObject(*library.runtime, painter.entry, "mdi_1");
    Object().SetPropertyText(Property::WindowType, "popup!");
    Object().SetPropertyText(Property::WindowType, "main!");
    EXPECT_FALSE(HasMdiClient());
    while (services.Undo().CanUndo())
        ASSERT_TRUE(services.Undo().Undo());
    EXPECT_EQ(vmFindObject(*library.runtime, painter.entry, "mdi_1"), client);
    EXPECT_TRUE(vmClassHasScripts(*library.runtime, client));
}
