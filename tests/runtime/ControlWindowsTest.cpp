#include "platform/runtime/PropertyWords.h"
#include "platform/windows/Metrics.h"
#include "tests/runtime/ControlSurface.h"
#include "tests/runtime/TestLibrary.h"

#include <fstream>
#include <ranges>
#include <sstream>

namespace {

AttributeBlock DefaultBlock(TypeCode type)
{
    static Runtime runtime;
    return vmFillAttributes(runtime, vmCreateDefaultInstance(runtime, systemClass(type)));
}

// A window with a control of every class, in which no property has its default value.
class EveryControl {
public:
    EveryControl()
    {
        std::ostringstream file;
        file << std::ifstream(SOURCE_FOLDER "/tests/runtime/w_every.srw").rdbuf();
        library.Write("w_every.srw", file.str());
        window = Fill("w_every");
    }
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

std::vector<Change> ChangesOf(AttributeBlock const& block)
{
    std::vector<Change> changes;
    for (auto const* row : PropertiesOf(block.typeCode))
        if (row && row->IsSaved())
            changes.push_back({ FindPropertyWord(row->name), vmGetValue(*block.classInfo, row->field) });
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
    constexpr Case cases[] = {
        { SystemType::CommandButton, child, 0, Border::none, true },
        { SystemType::CheckBox, child | BS_AUTOCHECKBOX, 0, Border::lowered, true },
        { SystemType::StaticText, child | BS_OWNERDRAW, 0, Border::none, true },
        { SystemType::StaticHyperlink, child | BS_OWNERDRAW, 0, Border::none, true },
        { SystemType::SingleLineEdit, child | ES_AUTOHSCROLL, WS_EX_CLIENTEDGE, Border::lowered, true },
        { SystemType::RichTextEdit, child | ES_MULTILINE | WS_VSCROLL, WS_EX_CLIENTEDGE, Border::lowered,
            true },
        { SystemType::ListBox, child | BS_OWNERDRAW, WS_EX_CLIENTEDGE, Border::lowered, true },
        { SystemType::UserObject, child | BS_OWNERDRAW, 0, Border::none, true },
        { SystemType::Line, WS_VISIBLE, 0, Border::none, false },
        { SystemType::RoundRectangle, WS_VISIBLE, 0, Border::none, false },
        { SystemType::Window, WS_CLIPSIBLINGS | WS_CLIPCHILDREN | WS_VISIBLE | WS_OVERLAPPEDWINDOW, 0,
            Border::resize, false },
    };
    std::vector<AttributeBlock> blocks;
    for (auto const& each : cases)
        blocks.push_back(DefaultBlock(each.type));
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
    EXPECT_EQ(every.window.children.size(), 38u);
    auto blocks = every.window.children;
    blocks.push_back(every.window);
    for (auto const& filled : blocks) {
        auto const changes = ChangesOf(filled);
        auto forwards = DefaultBlock(filled.typeCode), backwards = forwards;
        for (auto const& change : changes)
            ApplyProperty(forwards, change.word, change.value);
        for (auto const& change : std::views::reverse(changes))
            ApplyProperty(backwards, change.word, change.value);
        for (auto* block : { &forwards, &backwards }) {
            EXPECT_NE(*block, filled) << "the name differs";
            block->name = filled.name;
            block->children = filled.children;
            EXPECT_EQ(*block, filled) << filled.name;
        }
    }
}
