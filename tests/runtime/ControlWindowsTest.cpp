/*
 * Checks how attribute blocks become control windows: the styles they start with, the effect of
 * changed properties and the pixels that result. Blocks come from DefaultBlock or, with unusual
 * values, from the window source that EveryControl loads. ApplyProperty changes a block and
 * returns what its window needs; where a window is already shown, the test passes that need to
 * vmUpdateControlWindow. ControlSurface provides the parent window and the painting.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/windows/Metrics.h"
#include "tests/SourceFolder.h"
#include "tests/runtime/ControlSurface.h"
#include "tests/runtime/TestLibrary.h"

#include <fstream>
#include <ranges>
#include <sstream>

namespace {

AttributeBlock DefaultBlock(TypeCode type)
{
    // One runtime serves all calls and lasts until the program ends, so it outlives the blocks
    // made from it.
    static Runtime runtime;
    return vmFillAttributes(runtime, vmCreateDefaultInstance(runtime, systemClass(type)));
}

// A window with a control of every class, in which no property has its default value.
class EveryControl {
public:
    EveryControl()
    {
        std::ostringstream file;
        // Copies the whole source text, which is then written into the test's own library.
        file << std::ifstream(sourceFolder + "/tests/runtime/w_every.srw").rdbuf();
        library.Write("w_every.srw", file.str());
        window = Fill("w_every");
    }
    // Takes the name of the window itself or of a control in it.
    AttributeBlock Fill(std::string_view name)
    {
        auto const ref = library.Find("w_every", name);
        return vmFillAttributes(*library.runtime, vmCreateDefaultInstance(*library.runtime, ref));
    }

    TestLibrary library;
    AttributeBlock window;
};

struct Change {
    PropertyWord word = noProperty;
    Value value;
};

// Lists the saved properties with the values stored in the class, not those in the filled block.
// Replaying them on a default block therefore tests ApplyProperty against vmFillAttributes.
std::vector<Change> ChangesOf(AttributeBlock const& block)
{
    std::vector<Change> changes;
    for (auto const* row : PropertiesOf(block.typeCode))
        if (row && row->IsSaved())
            changes.push_back({ row->word, vmGetValue(*block.classInfo, row->field) });
    return changes;
}

}

TEST(ControlWindows, NewControlsHaveTheStylesOfTheirClass)
{
    struct Case {
        TypeCode type;
        Style style, exStyle;
        Border border;
        bool hasWindow;
    };
    constexpr Style child = WS_CHILD | WS_CLIPSIBLINGS | WS_VISIBLE;
    // The last three have no control window: the two shapes are drawn by the surface, and a Window
    // block does not become a control. Their styles are compared all the same.
    constexpr Case cases[] = {
        { SystemType::CommandButton, child, 0, Border::none, true },
        { SystemType::CheckBox, child | BS_AUTOCHECKBOX, 0, Border::lowered, true },
        { SystemType::StaticText, child | BS_OWNERDRAW, 0, Border::none, true },
        { SystemType::StaticHyperlink, child | BS_OWNERDRAW, 0, Border::none, true },
        { SystemType::Picture, child | BS_OWNERDRAW, WS_EX_TRANSPARENT, Border::none, true },
        { SystemType::PictureButton, child | BS_BITMAP | BS_MULTILINE | BS_CENTER | BS_BOTTOM, 0,
            Border::none, true },
        { SystemType::SingleLineEdit, child | ES_AUTOHSCROLL, WS_EX_CLIENTEDGE, Border::lowered, true },
        { SystemType::RichTextEdit, child | ES_MULTILINE | WS_VSCROLL, WS_EX_CLIENTEDGE, Border::lowered,
            true },
        { SystemType::ListBox, child | LBS_NOTIFY | LBS_USETABSTOPS | LBS_NOINTEGRALHEIGHT | WS_VSCROLL,
            WS_EX_CLIENTEDGE, Border::lowered, true },
        { SystemType::UserObject, child | WS_CLIPCHILDREN, WS_EX_CONTROLPARENT, Border::none, true },
        { SystemType::Line, WS_VISIBLE, 0, Border::none, false },
        { SystemType::RoundRectangle, WS_VISIBLE, 0, Border::none, false },
        { SystemType::Window, WS_CLIPSIBLINGS | WS_CLIPCHILDREN | WS_VISIBLE | WS_OVERLAPPEDWINDOW, 0,
            Border::resize, false },
    };
    std::vector<AttributeBlock> blocks;
    for (auto const& each : cases)
        blocks.push_back(DefaultBlock(each.type));
    // The styles are compared after the windows have been created, so a change made to the block
    // on the way would be noticed as well.
    ControlSurface const surface(std::move(blocks));
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        auto const& block = surface.blocks[i];
        SCOPED_TRACE(SystemTypeName(cases[i].type));
        EXPECT_EQ(block.style, cases[i].style);
        EXPECT_EQ(block.exStyle, cases[i].exStyle);
        EXPECT_EQ(block.borderStyle, cases[i].border);
        EXPECT_EQ(surface.hasWindow[i], cases[i].hasWindow);
        EXPECT_EQ(IsWindow(block.window), cases[i].hasWindow);
    }
}

// What is saved and what is shown come from one row each, in whatever order properties change.
TEST(ControlWindows, ChangedBlocksEqualFilledOnes)
{
    EveryControl every;
    // Guards the test's reach: with fewer controls in the source, the loops below would still
    // pass.
    EXPECT_EQ(every.window.children.size(), 38u);
    auto blocks = every.window.children;
    // The window's own block is checked like its controls.
    blocks.push_back(every.window);
    for (auto const& filled : blocks) {
        auto const changes = ChangesOf(filled);
        // Both start from the defaults and get the same changes in opposite order. Properties that
        // work together, such as a border and its style, must end alike whichever comes first.
        auto forwards = DefaultBlock(filled.typeCode), backwards = forwards;
        for (auto const& change : changes)
            ApplyProperty(forwards, change.word, change.value);
        for (auto const& change : std::views::reverse(changes))
            ApplyProperty(backwards, change.word, change.value);
        for (auto* block : { &forwards, &backwards }) {
            // Shows that the comparison does notice a difference. Name and children are not among
            // the applied properties, so they are copied before the blocks must be equal.
            EXPECT_NE(*block, filled) << "the name differs";
            block->name = filled.name;
            block->children = filled.children;
            EXPECT_EQ(*block, filled) << filled.name;
        }
    }
}

// Whatever is stored: texts that are no names of fonts, sizes below 0, numbers without a meaning.
TEST(ControlWindows, ControlsWithOddValuesAreDrawn)
{
    // Nothing is compared at the end; the test is that creating, resizing and painting these
    // controls comes through.
    EveryControl every;
    auto blocks = every.window.children;
    for (int place = 0; auto& block : blocks) {
        // The source gives no property its default value, so its controls are hidden until this is
        // set.
        EXPECT_TRUE(ApplyProperty(block, Property::Visible, std::int64_t { true }));
        // Seven controls stand in a row, 140 apart, and rows are 120 apart: place 8 gives x = 10 +
        // 1 * 140 = 150 and y = 10 + 1 * 120 = 130. The place is counted up in the second
        // statement, after both have used it.
        block.x = 10 + place % 7 * 140;
        block.y = 10 + place++ / 7 * 120;
    }
    ControlSurface surface(std::move(blocks));
    // Very large, negative, empty and tiny sizes come first. The last, 110, fits the spacing
    // above, so the controls are also drawn side by side without covering each other.
    for (int const size : { 8191, -8192, 0, 1, 110 }) {
        for (auto& block : surface.blocks) {
            block.width = block.height = size;
            vmUpdateControlWindow(block, WindowNeed::place);
        }
        // Shapes have no window of their own, so the surface must be painted again to show their
        // new size.
        InvalidateRect(surface.window);
        surface.Run();
    }
}

TEST(ControlWindows, AChangeTellsWhatTheWindowNeeds)
{
    struct Case {
        TypeCode type;
        Property::Word word;
        Value value;
        // Empty where ApplyProperty does not accept the property for this type, such as a text for
        // an oval.
        std::optional<WindowNeed> need;
    };
    std::int64_t const yes = 1, red = 255;
    // The order matters, as neighbouring cases of one type share a block. The second red changes
    // nothing because the first has set it. A border style alone needs nothing while there is no
    // border, but switching the border on then needs new styles.
    Case const cases[] = {
        { SystemType::SingleLineEdit, Property::Limit, std::int64_t { 12 }, WindowNeed::content },
        { SystemType::SingleLineEdit, Property::Password, yes, WindowNeed::newWindow },
        { SystemType::SingleLineEdit, Property::TextColor, red, WindowNeed::repaint },
        { SystemType::SingleLineEdit, Property::TextColor, red, WindowNeed::nothing }, // it is red already
        { SystemType::StaticText, Property::BorderStyle, std::int64_t { 5 }, WindowNeed::nothing },
        { SystemType::StaticText, Property::Border, yes, WindowNeed::styles }, // now the style is seen
        { SystemType::ListView, Property::LayoutRTL, yes, std::nullopt },
        { SystemType::Oval, Property::LineColor, red, WindowNeed::repaint },
        { SystemType::Oval, Property::Text, "x", std::nullopt },
    };
    AttributeBlock block;
    for (auto const& [type, word, value, need] : cases) {
        // A new block is made when the type changes; otherwise the earlier changes stay.
        if (block.typeCode != type)
            block = DefaultBlock(type);
        EXPECT_EQ(ApplyProperty(block, word, value), need) << PropertyName(word);
    }
}

TEST(ControlWindows, CheckedWinsOverTheThirdState)
{
    ControlSurface surface({ DefaultBlock(SystemType::CheckBox) });
    auto& box = surface.blocks[0];
    // Applies one property, passes the need on to the window and returns the state that the real
    // check box then has.
    auto const stateAfter = [&](PropertyWord word, std::int64_t value) {
        vmUpdateControlWindow(box, ApplyProperty(box, word, value).value());
        return SendMessage(box.window, BM_GETCHECK);
    };
    EXPECT_EQ(stateAfter(Property::ThirdState, true), BST_INDETERMINATE);
    EXPECT_EQ(stateAfter(Property::Checked, true), BST_CHECKED);
    // The third state was kept while the box was checked and shows again once the check is gone.
    EXPECT_EQ(stateAfter(Property::Checked, false), BST_INDETERMINATE);
}

TEST(ControlWindows, SeeThroughLabelsShowTheShapesBelow)
{
    auto shape = DefaultBlock(SystemType::Rectangle), label = DefaultBlock(SystemType::StaticText);
    shape.x = shape.y = 10;
    shape.width = shape.height = label.width = label.height = 100;
    ApplyProperty(shape, Property::FillColor, std::int64_t { 0xFF0000 });
    ControlSurface surface({ shape, label });
    // Lies within the rectangle and the label, so the pixel tells which of the two is seen.
    Point const both { 50, 50 };
    // With its default background the label covers the shape.
    EXPECT_EQ(surface.Pixel(both), GetSysColor(COLOR_BTNFACE));

    auto& shown = surface.blocks[1];
    // Goes from transparent to a solid colour and back, so the last step also shows that nothing
    // of the solid background stays behind.
    for (auto const& [colour, seen] : { std::pair<Colour, Colour> { TransparentColour, 0xFF0000 },
             { 0x00FF00, 0x00FF00 }, { TransparentColour, 0xFF0000 } }) {
        vmUpdateControlWindow(
            shown, ApplyProperty(shown, Property::BackColor, std::int64_t { colour }).value());
        surface.Run();
        EXPECT_EQ(surface.Pixel(both), seen);
    }
}

TEST(ControlWindows, FormattedTextBeginsBelowItsBars)
{
    auto text = DefaultBlock(SystemType::RichTextEdit);
    text.width = text.height = 200;
    // The bars are part of how the window is created, so each of these changes asks for a new one.
    // Here they are set before the surface creates it.
    for (auto const bar : { Property::Init_ToolBar, Property::Init_RulerBar, Property::Init_TabBar })
        EXPECT_EQ(ApplyProperty(text, bar, std::int64_t { true }), WindowNeed::newWindow);
    ControlSurface surface({ text });
    Window const window = surface.blocks[0].window;
    int bars = 0, bottom = 0;
    // Finds the lowest edge of the bars in the window's own coordinates, the same in which the
    // position of the first character is given below.
    for (Window bar = GetWindow(window, GW_CHILD); bar; bar = GetWindow(bar, GW_HWNDNEXT), ++bars)
        bottom = std::max(bottom, MapWindowPoints({}, window, GetWindowRect(bar)).bottom);
    EXPECT_EQ(bars, 3);
    EXPECT_GE(PointOf(SendMessage(window, EM_POSFROMCHAR)).y, bottom);
}

TEST(ControlWindows, OnlyABoxHasTheBorderColour)
{
    auto text = DefaultBlock(SystemType::StaticText);
    text.width = text.height = 50;
    ApplyProperty(text, Property::Border, std::int64_t { true });
    ApplyProperty(text, Property::BorderColor, std::int64_t { 0x0000FF });
    for (auto const border :
        { Border::none, Border::shadowBox, Border::box, Border::lowered, Border::raised }) {
        ApplyProperty(text, Property::BorderStyle, static_cast<std::int64_t>(border));
        // A new surface for each border, since it works on its own copy of the block.
        ControlSurface surface({ text });
        vmDrawBorder(surface.blocks[0]);
        // Compares two truth values, so it checks both directions: the corner has the colour with
        // a box and must not have it with another border.
        EXPECT_EQ(surface.Pixel({ 0, 0 }) == 0x0000FF, border == Border::box) << static_cast<int>(border);
    }
}
