/*
 * Checks which names an object on the surface may take, and what happens when the class entry can
 * hold no more nested classes. Controls are placed through the bench, other objects are put into
 * the painter's list directly, and then names are verified or the selection is duplicated.
 * Messages get their answers before the call that shows them.
 */
#include "SurfaceBench.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/NonVisualObjects.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/clipboard/DuplicateControls.h"

namespace {

class ObjectNames
    : public testing::Test
    , protected SurfaceBench { };

}

// Everything that the entry declares has a name of its own, not only the controls.
TEST_F(ObjectNames, AreFreeAmongAllObjects)
{
    Place(SystemType::CommandButton, { 20, 20 });
    Place(SystemType::CommandButton, { 20, 60 });
    Write("n_work.sru", "global type n_work from nonvisualobject\nend type\n");
    auto const work = vmLoadEntryClass(*runtime, {}, "n_work", SystemType::UserObject);
    for (auto const& [name, type] :
        { std::pair("ds_rows", systemClass(SystemType::DataStore)), std::pair("work_1", work) })
        painter.nonVisualObjects.push_back(
            CreateNonVisualInstance(painter, name, type, painter.mainObject->GetClassRef()));
    painter.mainObject->SetPropertyText(Property::MenuName, "m_main");
    auto& button = Object("cb_1");
    // The refused names stand for another control, a nonvisual object in other letter case, the
    // window itself, its menu, the class of work_1 and a name with a space.
    for (auto const& [name, fault] :
        { std::pair("cb_2", TextId::DuplicateName), { "DS_Rows", TextId::DuplicateName },
            { "w_a", TextId::DuplicateName }, { "m_main", TextId::DuplicateName },
            { "n_work", TextId::InvalidName }, { "a b", TextId::InvalidName } }) {
        bench.AnswerMessage(fault, IDOK);
        EXPECT_FALSE(painter.VerifyObjectName(button, name)) << name;
    }
    // A free name passes, and so does the button's own name in other letter case: an object is no
    // duplicate of itself.
    for (auto const* const name : { "cb_3", "CB_1" })
        EXPECT_TRUE(painter.VerifyObjectName(button, name)) << name;
}

TEST_F(ObjectNames, WhenThereIsNoRoomOneMessageSaysSo)
{
    // Four lines, at y 20, 40, 60 and 80, so that duplicating them could fail four times.
    for (int y = 20; y < 100; y += 20)
        Place(SystemType::Line, { 20, y });
    SelectAll(painter);
    // Fills the entry with nested classes until creation returns an empty reference.
    int count = 0;
    while (vmCreateNestedClass(*runtime, painter.entry, "c_" + std::to_string(++count),
        systemClass(SystemType::Line), painter.mainObject->GetClassRef())) { }
    bench.AnswerMessage(TextId::ObjectIsFull, IDOK);
    DuplicateSelection(painter);
    // One message for the whole selection, not one for each line.
    EXPECT_EQ(bench.shown.size(), 1u);

    DeleteControls(painter, { &Object("ln_1") }); // and the number that Undo keeps for it goes to the next
    Place(SystemType::CommandButton, { 20, 120 });
    EXPECT_EQ(bench.shown.size(), 1u);
    EXPECT_EQ(Object("cb_1").GetTypeCode(), SystemType::CommandButton);
}
