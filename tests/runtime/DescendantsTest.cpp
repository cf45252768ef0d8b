/*
 * Checks how classes take over values and nested objects from their ancestors, and what happens
 * when an ancestor changes afterwards. The fixture writes a chain of three windows, w_c from w_b
 * from w_a, and each test loads from it, changes w_a in memory or replaces the texts before the
 * first load. Results are read from fresh default instances, or from the lists of orphans and
 * stale references that the runtime keeps for an entry.
 */
#include "platform/catalogue/Catalogue.h"
#include "platform/runtime/Orphans.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// Field numbers count within one system class, which is why 22 is both the control list of a
// window and the text of a button.
constexpr int controlField = 22, pageField = 13, titleField = 10, textField = 22, xField = 4;

// The script creates cb_ok first but lists tab_1 first in Control[], so the two orders can be told
// apart. The & carries the list over to the next line.
constexpr std::string_view first = R"(forward
global type w_a from window
end type
end forward
global type w_a from window descriptor "kv_nvo" = "true" 
string Title = "first"
integer X = 40
end type
global w_a w_a
type variables
integer ii_count = 3
end variables
on w_a.create
this.cb_ok=create cb_ok
this.tab_1=create tab_1
this.Control[]={this.tab_1,&
this.cb_ok}
end on
type cb_ok from commandbutton within w_a
string Text = "OK"
integer X = 10
end type
type tab_1 from tab within w_a
tabpage_1 tabpage_1
end type
on tab_1.create
this.tabpage_1=create tabpage_1
this.Control[]={this.tabpage_1}
end on
type tabpage_1 from userobject within tab_1
string Text = "Page"
end type
)";

// Overrides one value of w_a (ii_count), one of its button (X) and adds an object both to the
// window and to the inherited tab, so each kind of change is there once.
constexpr std::string_view second = R"(global type w_b from w_a
integer ii_count = 7
end type
global w_b w_b
on w_b.create
int iCurrent
call super::create
this.cb_new=create cb_new
iCurrent=UpperBound(this.Control)
this.Control[iCurrent+1]=this.cb_new
end on
type cb_new from commandbutton within w_b
end type
type cb_ok from w_a`cb_ok within w_b
integer X = 20
end type
type tab_1 from w_a`tab_1 within w_b
tabpage_2 tabpage_2
end type
on tab_1.create
this.tabpage_2=create tabpage_2
int iCurrent
call super::create
iCurrent=UpperBound(this.Control)
this.Control[iCurrent+1]=this.tabpage_2
end on
type tabpage_2 from userobject within tab_1
end type
)";

// Changes nothing but the title, so whatever else w_c shows has come through w_b.
constexpr std::string_view third = R"(global type w_c from w_b
string Title = "third"
end type
global w_c w_c
)";

class Descendants : public testing::Test {
protected:
    // Google Test builds a new fixture for each test, so every test starts from these three texts
    // and may overwrite them before it loads anything.
    Descendants()
    {
        library.Write("w_a.srw", first);
        library.Write("w_b.srw", second);
        library.Write("w_c.srw", third);
    }
    // Makes a new instance at each call, so a change to the class or to its ancestors shows in the
    // next reading.
    std::string Text(ClassRef ref, int field)
    {
        return vmGetValue(*vmCreateDefaultInstance(runtime(), ref), field).Text();
    }
    Runtime& runtime() { return *library.runtime; }

    TestLibrary library;
};

}

TEST_F(Descendants, InheritValuesAndObjectsOverThreeObjects)
{
    auto const main = library.Find("w_c", "w_c"), button = library.Find("w_c", "cb_ok");
    EXPECT_EQ(Text(main, titleField), "third");
    EXPECT_EQ(library.Number(main, xField), 40);
    // Two levels meet in this button, which w_c does not mention: the text comes from w_a, the
    // position from w_b, whose 20 hides the 10 of w_a.
    EXPECT_EQ(Text(button, textField), "OK");
    EXPECT_EQ(library.Number(button, xField), 20);
    EXPECT_EQ(library.Objects(main, controlField), "tab_1 cb_ok cb_new ");
    EXPECT_EQ(library.Objects(library.Find("w_c", "tab_1"), pageField), "tabpage_1 tabpage_2 ");
    // The first variable a class declares itself comes right after the system properties, so the
    // number of those properties is the field of ii_count.
    auto const countField = static_cast<int>(PropertiesOf(SystemType::Window).size());
    EXPECT_EQ(library.Number(library.Find("w_a", "w_a"), countField), 3);
    EXPECT_EQ(library.Number(main, countField), 7);
    AttributeSet attributes;
    vmFillClassAttributes(runtime(), main, attributes);
    EXPECT_EQ(attributes.Get("kv_nvo"), "true");

    // Goes from an object of the ancestor to the class that stands for it in the descendant's
    // entry, here from the cb_ok of w_a to that of w_c.
    auto const original = vmCreateDefaultInstance(runtime(), library.Find("w_a", "cb_ok"));
    EXPECT_EQ(vmFindCounterpart(runtime(), button.entry, *original), button);
}

TEST_F(Descendants, FollowWhatTheAncestorGainsLosesAndRenames)
{
    auto const main = library.Find("w_c", "w_c"), button = library.Find("w_b", "cb_ok");
    auto const ancestor = library.Load("w_a");
    // A late object of w_a goes behind the other objects of w_a but before cb_new, which belongs
    // to w_b.
    auto const gained
        = vmCreateNestedClass(runtime(), ancestor, "cb_late", systemClass(SystemType::CommandButton));
    ASSERT_TRUE(gained);
    EXPECT_EQ(library.Objects(main, controlField), "tab_1 cb_ok cb_late cb_new ");

    auto const original = library.Find("w_a", "cb_ok");
    ASSERT_TRUE(vmRenameClass(runtime(), original, "cb_yes"));
    EXPECT_EQ(library.Objects(main, controlField), "tab_1 cb_yes cb_late cb_new ");
    // The cb_ok of w_b finds no partner once w_a calls it cb_yes. It is kept as an orphan, and its
    // X = 20 counts again as soon as the old name is back.
    auto const orphans = vmGetOrphans(runtime(), button.entry);
    ASSERT_EQ(orphans.size(), 1u);
    EXPECT_EQ(orphans.front().object, button);
    EXPECT_TRUE(vmGetStaleReferences(runtime(), button.entry).empty());
    ASSERT_TRUE(vmRenameClass(runtime(), original, "cb_ok"));
    EXPECT_TRUE(vmGetOrphans(runtime(), button.entry).empty());
    EXPECT_EQ(library.Number(library.Find("w_c", "cb_ok"), xField), 20);

    vmDeleteClass(runtime(), gained);
    EXPECT_EQ(library.Objects(main, controlField), "tab_1 cb_ok cb_new ");
}

TEST_F(Descendants, KeepAnObjectWhoseNameTheAncestorTakesLater)
{
    auto const entry = library.Load("w_b");
    auto const own = vmFindObject(runtime(), entry, "cb_new");
    ASSERT_TRUE(
        vmCreateNestedClass(runtime(), library.Load("w_a"), "cb_new", systemClass(SystemType::CheckBox)));
    // The name now fits two classes, and the one w_b declares itself must win, or references to it
    // would lead to the new checkbox. The control list still has both.
    EXPECT_EQ(vmFindObject(runtime(), entry, "cb_new"), own);
    EXPECT_EQ(
        library.Objects(vmFindObject(runtime(), entry, "w_b"), controlField), "tab_1 cb_ok cb_new cb_new ");
}

TEST_F(Descendants, LoadWhenACounterpartIsGone)
{
    std::string text(first);
    // Only the declaration is renamed, as "type cb_ok" is 10 characters long and stands in the
    // text once. The create script goes on naming cb_ok.
    text.replace(text.find("type cb_ok"), 10, "type cb_no");
    library.Write("w_a.srw", text);
    std::string heir(second);
    heir.erase(heir.find("integer X = 20\n"), 15); // it says nothing of cb_ok any more
    library.Write("w_b.srw", heir);
    auto const entry = library.Load("w_b");
    EXPECT_EQ(library.Objects(vmFindObject(runtime(), entry, "w_b"), controlField), "tab_1 cb_no cb_new ");
    // What is left of cb_ok in w_b points to a class that w_a no longer has and holds no value of
    // its own. Deleting it empties the list.
    ASSERT_EQ(vmGetStaleReferences(runtime(), entry).size(), 1u);
    vmDeleteClass(runtime(), vmGetStaleReferences(runtime(), entry).front());
    EXPECT_TRUE(vmGetStaleReferences(runtime(), entry).empty());
    EXPECT_TRUE(vmGetStaleReferences(runtime(), {}).empty());
}

TEST_F(Descendants, TellWhereAClassComesFrom)
{
    library.Write("u_x.sru",
        "global type u_x from userobject\nend type\ntype st_1 from statictext within u_x\nend type\n");
    library.Write("w_d.srw",
        "global type w_d from w_a\nend type\ntype u_1 from u_x within w_d\nend type\n"
        "type cbx_1 from checkbox within w_d\nend type\n");
    library.Write("w_e.srw", "global type w_e from w_d\nend type\n");
    struct {
        char const *entry, *name;
        bool inheritedClass, inheritedMember;
        // An empty userAncestor means that no class with an entry of its own is found before the
        // system class. For cb_ok in w_d the way leads over the nested cb_ok of w_a, which does
        // not count, to commandbutton.
        char const *userAncestor, *unnested, *qualified;
    } const cases[] = {
        { "w_a", "w_a", false, false, "", "window", "w_a" },
        { "w_d", "w_d", true, false, "w_a", "w_a", "w_d" },
        { "w_d", "cb_ok", true, true, "", "commandbutton", "w_d`cb_ok" },
        { "w_d", "u_1", true, false, "u_x", "u_x", "w_d`u_1" },
        { "w_e", "u_1", true, true, "u_x", "u_x", "w_e`u_1" },
        { "w_e", "cbx_1", true, true, "", "checkbox", "w_e`cbx_1" },
    };
    for (auto const& c : cases) {
        auto const ref = library.Find(c.entry, c.name);
        EXPECT_EQ(vmIsInheritedClass(runtime(), ref), c.inheritedClass) << c.qualified;
        EXPECT_EQ(vmIsInheritedMember(runtime(), ref), c.inheritedMember) << c.qualified;
        // Where there is no such ancestor the reference is empty, and its class name is expected
        // to be an empty string.
        EXPECT_EQ(vmGetClassName(runtime(), vmUserAncestor(runtime(), ref)), c.userAncestor) << c.qualified;
        EXPECT_EQ(vmGetClassName(runtime(), vmGetUnnestedAncestor(runtime(), ref)), c.unnested)
            << c.qualified;
        EXPECT_EQ(vmGetQualifiedClassName(runtime(), ref), c.qualified);
    }
    // The objects of a placed user object stay classes of its own entry.
    auto const placed = vmCreateDefaultInstance(runtime(), library.Find("w_e", "u_1"));
    // Field 17 is the control list of a user object. Its st_1 keeps the class from u_x, although
    // u_1 was reached through w_e and w_d.
    auto const inside = vmGetArrayField(*placed, 17);
    ASSERT_EQ(inside.size(), 1u);
    EXPECT_EQ(vmGetInstanceClass(*inside.front()), library.Find("u_x", "st_1"));
}
