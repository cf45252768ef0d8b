/*
 * Writes a menu and a window to a library as source text, then checks that values assigned in
 * their create scripts arrive as property values. Each check takes the same path: library.Find
 * gives the class, a default instance is made from it, and a field of that instance is read by its
 * number.
 */
#include "platform/catalogue/Catalogue.h"
#include "tests/runtime/TestLibrary.h"

// Menus keep their properties in the create event, graphs the values of their axes and texts.
TEST(CreateEvent, HoldsValuesOfMenusAndGraphs)
{
    TestLibrary library;
    library.Write("m_a.srm", R"(forward
global type m_a from menu
end type
type m_file from menu within m_a
end type
type m_open from menu within m_file
end type
type m_file from menu within m_a
m_open m_open
end type
end forward
global type m_a from menu
m_file m_file
m_help m_help
end type
global m_a m_a
on m_a.create
m_a=this
call super::create
this.m_file=create m_file
this.m_help=create m_help
this.Item[UpperBound(this.Item)+1]=this.m_help
this.Item[UpperBound(this.Item)+1]=this.m_file
end on
type m_file from menu within m_a
m_open m_open
end type
on m_file.create;call super::create; this.Text = "&File"; this.ToolbarItemOrder = 3
end on
type m_open from menucascade within m_file
end type
type m_help from menu within m_a
end type
)");
    library.Write("w_a.srw", R"(global type w_a from window
end type
on w_a.create
if this.MenuName = "m_gone" then this.MenuID = create m_gone
this.title=create title
this.Control[]={this.gr_1}
end on
type title from statictext within w_a
end type
type gr_1 from graph within w_a
integer Spacing = 50
end type
on gr_1.create
TitleDispAttr = create grDispAttr
Series = create grAxis
Series.DispAttr = create grDispAttr
TitleDispAttr.TextSize=-20
Series.Label="it~"s"
Series.DispAttr.Underline=true
Series.MinValDateTime=DateTime(1999-12-31,23:59:58.000001)
end on
)");
    constexpr int textField = 4, itemField = 9;
    auto& runtime = *library.runtime;
    // The scripts create m_file first, but the list follows the order of the Item assignments.
    EXPECT_EQ(library.Objects(library.Find("m_a", "m_a"), itemField), "m_help m_file ");
    auto const file = vmCreateDefaultInstance(runtime, library.Find("m_a", "m_file"));
    EXPECT_EQ(vmGetValue(*file, textField).Text(), "&File");
    // No create script puts m_open into Item; its declaration within m_file is enough.
    EXPECT_EQ(vmGetArrayField(*file, itemField).size(), 1u);

    // Control[] names gr_1 alone, so title, which is only created, comes after it.
    EXPECT_EQ(library.Objects(library.Find("w_a", "w_a"), 22), "gr_1 title ");
    auto const graph = vmCreateDefaultInstance(runtime, library.Find("w_a", "gr_1"));
    auto const value = [&](std::string_view name) {
        return vmGetValue(*graph, FindProperty(SystemType::Graph, name)->field);
    };
    // Spacing, TextSize, Label, Underline and MinValDateTime make five; the three create lines add
    // nothing.
    EXPECT_EQ(vmGetChangedFields(*graph).size(), 5u);
    EXPECT_EQ(value("Series.Label").Text(), "it\"s");
    EXPECT_EQ(value("Series.MinValDateTime"),
        Value(DateTime { CalendarDate { 1999, 12, 31 }, TimeOfDay { 23, 59, 58, 1 } }));
    // The script spells it Underline, so case must not matter on the way to the field.
    EXPECT_EQ(value("Series.DispAttr.UnderLine").Integer(), 1);
    EXPECT_EQ(value("TitleDispAttr.TextSize").Integer(), -20);
}
