/*
 * Checks that the list of structures agrees with what the object holds through cut, paste,
 * duplicate, undo and a change to another object. Listed() reads the names from the list control
 * and Stored() the sources in the runtime. Listed() also moves the focus to the list, so a command
 * chosen after it goes to the list and not to the structure pane.
 */
#include "platform/development/ViewCodes.h"
#include "platform/runtime/Source.h"
#include "platform/runtime/Structures.h"
#include "surface/opening/PaintedObject.h"
#include "surface/saving/Saving.h"
#include "tests/script/StructureBench.h"

namespace {

class StructureListTest : public StructureBench {
protected:
    ListView List() const
    {
        return ListView(GetWindow(
            painter->services.GetService<LayoutManager>()->ShowView(ViewCode::structureList)->GetViewWindow(),
            GW_CHILD));
    }
    // The names in the list, which is the active view from now on.
    std::string Listed()
    {
        SetFocus(GetParent(List())); // as a click on its tab does
        bench.Run();
        std::string names;
        for (int row = 0; row < List().Count(); ++row)
            names += List().TextOf(row) + " ";
        return names;
    }
};

TEST_F(StructureListTest, AgreesWithTheObjectAtEachStep)
{
    Type("s_b{return}{tab}b{return}");
    Begin();
    Type("s_a{return}{tab}a{return}");
    // The list goes by name, not by the order of creation: s_a is begun second and comes first.
    // Stored() has another order, as the undo below puts s_a behind s_b.
    EXPECT_EQ(Listed(), "s_a s_b ");
    List().SetState(0, LVIS_SELECTED, LVIS_SELECTED);
    Choose(CommandId::EditCut);
    EXPECT_EQ(Listed(), "s_b ");
    EXPECT_EQ(Stored(), "s_b: string b");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Listed(), "s_a s_b ");
    EXPECT_EQ(Stored(), "s_b: string b; s_a: string a");
    Choose(CommandId::EditPaste);
    EXPECT_EQ(Listed(), "s_a s_b ") << "the name is in use";

    // Saved under a name because the end of the test opens w_first again, to see that the paste
    // and the duplicate made in the new object have not touched it.
    ASSERT_TRUE(SaveObject(record, { "w_first", library.path, "" }));
    ASSERT_TRUE(
        OpenPaintedObject(record, PainterOpenRequest { {}, library.path, PainterOpenRequest::create }));
    bench.Run();
    EXPECT_EQ(Listed(), "");
    // What was cut in w_first must outlast the change of object, since this paste takes s_a from
    // there.
    Choose(CommandId::EditPaste);
    EXPECT_EQ(Listed(), "s_a ");
    EXPECT_EQ(Stored(), "s_a: string a");
    List().SetState(0, LVIS_SELECTED, LVIS_SELECTED);
    Choose(CommandId::EditDuplicate);
    EXPECT_EQ(Stored(), "s_a: string a") << "the new one has no name yet";
    Type("s_b{return}");
    EXPECT_EQ(Stored(), "s_a: string a; s_b: string a");
    // Naming the copy is what stored it, so one undo is enough to take s_b out of the object
    // again.
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Stored(), "s_a: string a");

    ASSERT_TRUE(OpenPaintedObject(record, PainterOpenRequest { "w_first", library.path }));
    bench.Run();
    EXPECT_EQ(Listed(), "s_a s_b ");
    EXPECT_EQ(Stored(), "s_b: string b; s_a: string a");
}

// Its pane is opened for it, and has the keyboard before it knows which one it will show.
TEST_F(StructureListTest, WhatFollowsIsTypedIntoTheOpenedRows)
{
    Type("s_a{return}{tab}a{return}");
    ClosePane();
    ASSERT_EQ(Listed(), "s_a ");
    List().SetState(0, LVIS_SELECTED, LVIS_SELECTED);
    Choose(CommandId::OpenSelected);
    // No click or cell is chosen before this: b must land in the name cell of the row after a,
    // which has the type string already.
    Type("b{return}");
    EXPECT_EQ(Stored(), "s_a: string a, string b");
    ClosePane();
    Choose(CommandId::EditUndo);
    // The undo took b back although the pane was closed, and c has to become the second variable
    // in its place.
    Type("c{return}");
    EXPECT_EQ(Stored(), "s_a: string a, string c");
}

TEST_F(StructureListTest, RemarksGoAlong)
{
    constexpr char text[] = "type s_a from structure\r\n\tstring\t\ta // why\r\nend type\r\n";
    // Stored through the runtime and not typed, so the list has to find a structure that the pane
    // has not made.
    ASSERT_TRUE(vmSetStructure(bench.runtime, record.entry, {}, text));
    EXPECT_EQ(Listed(), "s_a ");
    List().SetState(0, LVIS_SELECTED, LVIS_SELECTED);
    Choose(CommandId::EditCut);
    Choose(CommandId::EditPaste);
    // Compares the source itself, since Describe gives only types and names and would not show
    // that the remark was lost.
    EXPECT_EQ(vmGetObjectSource(bench.runtime, Find("s_a")), text);
}

}
