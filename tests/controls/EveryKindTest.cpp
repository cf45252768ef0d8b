/*
 * Runs one test for each control kind and checks that the attributes in memory, the saved block
 * and the picture on the screen stay the same thing. It sets each saved property to several
 * values, then undoes and redoes them, and calls ExpectThatAllAgree() after each change and after
 * each full undo or redo. That method compares the attributes with the saved block, then builds
 * the window anew and compares the screen before and after.
 */
#include "tests/controls/TestPainter.h"

#include <numeric>

namespace {

constexpr TypeCode kinds[] = { SystemType::CommandButton, SystemType::CheckBox, SystemType::RadioButton,
    SystemType::GroupBox, SystemType::MultiLineEdit, SystemType::ListBox, SystemType::DropDownListBox,
    SystemType::EditMask, SystemType::HScrollBar, SystemType::VScrollBar, SystemType::SingleLineEdit,
    SystemType::RichTextEdit, SystemType::StaticText, SystemType::StaticHyperlink, SystemType::Line,
    SystemType::Oval, SystemType::Rectangle, SystemType::RoundRectangle, SystemType::ListView,
    SystemType::TreeView, SystemType::HTrackBar, SystemType::VTrackBar, SystemType::HProgressBar,
    SystemType::VProgressBar, SystemType::UserObject, SystemType::Tab };

std::string EveryByte()
{
    std::string text(256, '\0');
    // Counts from 0 through all 256 byte values, so the text begins with a null byte and also
    // holds control characters and bytes above 127.
    std::iota(text.begin(), text.end(), '\0');
    return text;
}

std::vector<std::string> ValuesToTry(PropertyRow const& property)
{
    // Lists come before the switch, because a list has the type of its elements and would
    // otherwise get single values.
    if (property.isList && property.type == SimpleType::String)
        return { R"({"Plums","Apples with a long name","plums"})", "{}", R"({""})" };
    if (property.isList)
        return { "{8,40}", "{16}", "{}" };
    switch (property.type) {
    case SimpleType::Boolean:
        return { "false", "true" };
    case SimpleType::String:
        // Joined twice, the bytes make 512 characters, more than a one-byte length could count.
        return { "", "A longer text, with \"quotes\"\r\nand two lines", EveryByte() + EveryByte() };
    case SimpleType::Integer:
    case SimpleType::Long:
        // The last value does not fit into 16 bits, and the one before it is negative.
        return { "0", "48", "-12", "16711680" };
    default:
        std::vector<std::string> words;
        for (auto const& word : EnumeratedWords(property.type))
            words.emplace_back(word.word);
        return words;
    }
}

class EveryKind : public testing::TestWithParam<TypeCode> {
protected:
    EveryKind()
        : control(painter.Place(GetParam()))
    {
    }

    void ExpectThatAllAgree(std::string const& step)
    {
        SCOPED_TRACE(step);
        EXPECT_EQ(control.GetAttributes(), painter.SavedBlock(control.GetClassRef()));
        auto const shown = painter.bench.Screen();
        bool const hasWindow { control.GetAttributes().window };
        control.DestroyControlWindow();
        // A kind that had no window before must not get one now, and one that had it must get it
        // back.
        EXPECT_EQ(control.CreateControlWindow(painter.surfaceWindow), hasWindow);
        InvalidateRect(painter.surfaceWindow);
        // A plain truth check, so that a failure does not print two whole screens.
        EXPECT_TRUE(shown == painter.bench.Screen());
    }

    // Must stay above control, which is bound to an object placed in this painter while the
    // fixture is constructed.
    TestPainter painter;
    VisualControl& control;
};

}

// Variable, block and window are one, whoever changes what.
TEST_P(EveryKind, AgreesWithWhatIsSavedAfterEveryChange)
{
    auto& undo = painter.Undo();
    auto const undoAll = [&] {
        while (undo.CanUndo())
            ASSERT_TRUE(undo.Undo());
    };
    ExpectThatAllAgree("placed");
    for (auto const& variable : control.GetSymbol().EnumProperties()) {
        auto const& property = *FindProperty(control.GetTypeCode(), variable->GetName());
        // After a first failure the remaining properties are skipped, as their results would build
        // on a state that is already wrong.
        if (!property.IsSaved() || HasFailure())
            continue;
        auto const before = control.GetAttributes();
        for (auto const& value : ValuesToTry(property)) {
            variable->SetValueText(value);
            ExpectThatAllAgree(variable->GetName() + " = " + value.substr(0, 20));
        }
        undoAll();
        EXPECT_EQ(control.GetAttributes(), before);
        ExpectThatAllAgree(variable->GetName() + " undone");
        while (undo.CanRedo())
            ASSERT_TRUE(undo.Redo());
        ExpectThatAllAgree(variable->GetName() + " redone");
        // For a Boolean the redo ends at "true", the last value tried.
        if (property.type != SimpleType::Boolean) // borders and the like stay on, for their styles to be seen
            undoAll();
        // Makes the kept values the new starting point, so undoAll for the next property cannot
        // take them back.
        undo.Clear();
    }
}

// The type name becomes part of the test name, so it has to be unique among the kinds and made of
// letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(Controls, EveryKind, testing::ValuesIn(kinds),
    [](auto const& kind) { return std::string(SystemTypeName(kind.param)); });
