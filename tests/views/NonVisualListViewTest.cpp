/*
 * Works the list of non-visual objects of a window as a user would, with commands, keys and
 * clicks, and compares the rows, the selection and the saved source afterwards. The fixture writes
 * w_a to the library and opens it before each test, so a test that rewrites or saves the file
 * calls Open again to see what is read back. In the strings from Rows a star follows a selected
 * row. Rename and ShownName work on the first selected object, so one has to be selected before
 * they are called.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "tests/views/ListedObjects.h"

namespace {

class NonVisualListTest : public ListedObjects {
protected:
    NonVisualListTest()
    {
        library.Write("w_a.srw", "global type w_a from window\nend type\n");
        Open();
    }
    void Open()
    {
        EXPECT_TRUE(KVWS_CreatePaintSurface(record, { .entry = "w_a" }));
        ShowList(CommandId::ShowNonVisualList);
    }

    // In the property list.
    void Rename(std::string_view newName)
    {
        // The old name is read before the property list comes up, because it is how the name field
        // is recognised below.
        auto const name = ShownName();
        SendMessage(record.painterWindow, WM_COMMAND, CommandId::ShowProperties);
        // Tabs on until the focused field holds the old name. The limit of 100 keeps a field that
        // does not turn up from looping forever.
        for (int tries = 0; GetWindowText(GetFocus()) != name && tries < 100; ++tries)
            bench.Key(VK_TAB);
        bench.Key('A', Bench::control);
        bench.Type(newName);
        bench.Key(VK_RETURN);
        bench.Choose(CommandId::ShowNonVisualList);
    }
    // front() needs at least one selected non-visual object.
    std::string ShownName() const { return record.selectionList.NonVisual().front()->GetName(); }

    std::string Save()
    {
        bench.Key('S', Bench::control);
        EXPECT_FALSE(record.HasUnsaved());
        return library.Read("w_a.srw");
    }
};

TEST_F(NonVisualListTest, ObjectsComeAndGoWithUndo)
{
    auto const before = Save();
    bench.Choose(CommandId::ToolDataStore);
    bench.Choose(CommandId::NewTransaction);
    EXPECT_EQ(Rows(), "datastore_1 transaction_1* ");
    Rename("sqlother");
    // The answer is set up before the rename that brings up the message.
    bench.AnswerMessage(TextId::DuplicateName, IDOK);
    EXPECT_EQ(Rows(), "datastore_1 sqlother* ");
    // Differs from datastore_1 only in case and is still refused as a duplicate, so the old name
    // sqlother stays.
    Rename("DataStore_1");
    EXPECT_EQ(Rows(), "datastore_1 sqlother* ");

    ClickRow(0);
    // Marks the original, so that the saved text can show that the duplicate took over its
    // properties too.
    record.selectionList.NonVisual().front()->SetPropertyText(Property::DataObject, "d_orders");
    bench.Choose(CommandId::EditDuplicate);
    EXPECT_EQ(Rows(), "datastore_1 sqlother datastore_2* ");
    // Control adds sqlother to the selected datastore_2, so one Delete removes both and one undo
    // must bring both back.
    ClickRow(1, Bench::control);
    bench.Key(VK_DELETE);
    EXPECT_EQ(Rows(), "datastore_1 ");
    auto const one = Save();
    EXPECT_NE(one.find("type datastore_1 from datastore within w_a"), std::string::npos);
    EXPECT_EQ(one.find("deleted"), std::string::npos);

    ClickRow(0); // what comes back is selected alone
    bench.Choose(CommandId::EditUndo);
    EXPECT_EQ(Rows(), "datastore_1 sqlother* datastore_2* ");
    auto const three = Save();
    // The search for the property starts at the type of datastore_2, or the same line in
    // datastore_1 would satisfy it. If the type is missing, the inner find gives npos, the outer
    // one then finds nothing either, and the check fails.
    EXPECT_NE(three.find("string DataObject = \"d_orders\"", three.find("type datastore_2 from datastore")),
        std::string::npos);
    // Reading the file back leaves the objects but no selection, hence no stars.
    Open();
    EXPECT_EQ(Rows(), "datastore_1 sqlother datastore_2 ");
    bench.Choose(CommandId::ToolDataStore);
    bench.Choose(CommandId::EditUndo);
    // An object that was added and undone leaves no trace in the source.
    EXPECT_EQ(Save(), three);

    ClickRow(1);
    bench.Key(VK_DOWN);
    EXPECT_EQ(ShownName(), "datastore_2");
    // 200 pixels below the last row there is only empty list, and a click there clears the
    // selection but keeps the rows.
    bench.Click(PlaceOfRow(2) + Point { 0, 200 });
    EXPECT_TRUE(record.selectionList.NonVisual().empty());
    EXPECT_EQ(Rows(), "datastore_1 sqlother datastore_2 ");
}

TEST_F(NonVisualListTest, TakesClassesOfTheDeveloper)
{
    library.Write("n_work.sru", "global type n_work from nonvisualobject\nend type\n");
    library.Write("n_auto.sru", "global type n_auto from nonvisualobject autoinstantiate\nend type\n");
    library.Write("u_face.sru", "global type u_face from userobject\nend type\n");
    auto const add
        = [&](char const* name) { record.TellViews(NotifyCode::CreateNonVisual, std::string(name)); };
    add("n_work");
    // The object is numbered after the system class, not after n_work; only the saved type line
    // names n_work.
    EXPECT_EQ(Rows(), "nonvisualobject_1* ");
    // Each class is refused for its own reason. The last two names are taken already, w_a by the
    // window itself and nonvisualobject_1 by the object just added.
    struct {
        char const* name;
        TextId reason;
    } const refused[] = {
        { "n_auto", TextId::NoAutoInstantiatedObjects },
        { "u_face", TextId::OnlyNonVisualObjects },
        { "w_a", TextId::UserObjectNameInUse },
        { "nonvisualobject_1", TextId::UserObjectNameInUse },
    };
    for (auto const& each : refused) {
        bench.AnswerMessage(each.reason, IDOK);
        add(each.name);
        EXPECT_EQ(Rows(), "nonvisualobject_1* ") << each.name;
    }
    auto const text = Save();
    EXPECT_NE(text.find("type nonvisualobject_1 from n_work within w_a"), std::string::npos);
}

// Without its class the object stays as it is written.
TEST_F(NonVisualListTest, KeepsWhatCannotBeShown)
{
    // No n_gone is written to the library, so this type has no ancestor to load.
    constexpr char lacking[] = "type n_1 from n_gone within w_a descriptor \"kv_nvo\" = \"true\" \n"
                               "string Name = \"x\"\nend type\n";
    library.Write("w_a.srw",
        std::string(
            "forward\nglobal type w_a from window\nend type\ntype n_1 from n_gone within w_a\nend type\n"
            "end forward\nglobal type w_a from window\nn_1 n_1\nend type\nglobal w_a w_a\n"
            "on w_a.create\nthis.n_1=create n_1\nend on\non w_a.destroy\ndestroy(this.n_1)\nend on\n")
            + lacking);
    Open();
    // With another title the source has to be written anew, so the parts below are found in fresh
    // text and not in the file put there above.
    record.mainObject->SetPropertyText(Property::Title, "Changed");
    auto const text = Save();
    for (std::string const part : { "this.n_1=create n_1\n", "destroy(this.n_1)\n", lacking })
        EXPECT_NE(text.find(library.Stored(part)), std::string::npos) << part << text;
}

}
