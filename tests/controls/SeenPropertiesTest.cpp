/*
 * Checks that setting one property changes the pixels on the bench's screen at once, and that one
 * undo brings the former pixels back. A table gives the type of the control, the settings made
 * beforehand, and the property and value under test. One TestPainter serves the whole table: it
 * places a control, the settings are applied by name, and the screen is taken before the change,
 * after it and after the undo. The bench has to run before each look at the screen, so that
 * pending painting is done.
 */
#include "tests/controls/TestPainter.h"

namespace {

// A property that changes what the control looks like, and others that are set beforehand.
struct Seen {
    // Settings in before are words of the form name=value, parted by blanks, so their values can
    // hold no blank. The value under test is passed on whole, which lets it contain a line break.
    TypeCode kind;
    std::string_view before, property, value;
};

constexpr std::string_view report
    = R"(View=Report! Item={"Red","Blue"} ItemPictureIndex={1,2} SmallPictureName={"Save!","Copy!"})";
// No View is set here, so the cases that expect other large pictures to be seen rely on the view
// that a new list has.
constexpr std::string_view icons
    = R"(Item={"Red","Blue"} ItemPictureIndex={1,2} LargePictureName={"Save!","Copy!"})";
constexpr std::string_view pictured = R"(PictureName={"Save!","Copy!"} StatePictureName={"Undo!"})";

// A row proves something only if its value looks different from what the control shows after the
// settings beforehand. Lists of pictures are therefore tried both growing and shrinking, and
// numbers also at odd values such as 0, 30000 and -5.
constexpr Seen cases[] = {
    { SystemType::ListView, icons, "View", "SmallIcons!" },
    { SystemType::ListView, icons, "View", "Report!" },
    { SystemType::ListView, icons, "Item", R"({"Red"})" },
    { SystemType::ListView, icons, "ItemPictureIndex", "{2}" },
    { SystemType::ListView, icons, "LargePictureName", R"({"Undo!"})" },
    { SystemType::ListView, icons, "LargePictureWidth", "16" },
    { SystemType::ListView, icons, "LargePictureHeight", "0" },
    { SystemType::ListView, report, "View", "PlainList!" },
    { SystemType::ListView, report, "ShowHeader", "false" },
    { SystemType::ListView, report, "Gridlines", "true" },
    { SystemType::ListView, report, "Checkboxes", "true" },
    { SystemType::ListView, report, "SortType", "Ascending!" },
    { SystemType::ListView, report, "SmallPictureName", "{}" },
    { SystemType::ListView, report, "SmallPictureHeight", "30000" },
    { SystemType::ListView, report, "BackColor", "255" },
    { SystemType::ListView, "Item={\"Red\"} TwoClickActivate=true", "UnderlineCold", "true" },
    { SystemType::TreeView, {}, "HasLines", "false" },
    { SystemType::TreeView, {}, "HasButtons", "false" },
    { SystemType::TreeView, {}, "LinesAtRoot", "false" },
    { SystemType::TreeView, {}, "Indent", "200" },
    { SystemType::TreeView, {}, "TextColor", "255" },
    { SystemType::TreeView, {}, "PictureName", R"({"Save!"})" },
    { SystemType::TreeView, pictured, "PictureName", R"({"Save!"})" },
    { SystemType::TreeView, "PictureName={\"Save!\"}", "PictureName", R"({"Save!","Copy!"})" },
    { SystemType::TreeView, pictured, "PictureHeight", "48" },
    { SystemType::TreeView, pictured, "StatePictureName", "{}" },
    { SystemType::HTrackBar, {}, "Position", "50" },
    { SystemType::HTrackBar, {}, "Slider", "false" },
    { SystemType::HTrackBar, {}, "SliderSize", "10" },
    { SystemType::HTrackBar, {}, "TickMarks", "AboveOrLeft!" },
    { SystemType::VTrackBar, {}, "TickMarks", "BothSides!" },
    { SystemType::VTrackBar, {}, "TickMarks", "NoTickMarks!" },
    { SystemType::VTrackBar, {}, "TickFrequency", "0" },
    { SystemType::VTrackBar, "Position=40", "MaxPosition", "50" },
    { SystemType::HProgressBar, {}, "Position", "0" },
    { SystemType::HProgressBar, {}, "SmoothScroll", "true" },
    { SystemType::VProgressBar, {}, "MinPosition", "40" },
    { SystemType::VProgressBar, {}, "MaxPosition", "-5" },
    { SystemType::StaticText, "Text=Name", "Enabled", "false" },
    { SystemType::StaticHyperlink, "Text=Name", "Enabled", "false" },
    { SystemType::CommandButton, "Text=ab", "Text", "a\r\nb" },
    { SystemType::CheckBox, "Text=ab", "Text", "a\r\nb" },
    { SystemType::RadioButton, "Text=ab", "Text", "a\r\nb" },
    { SystemType::Graph, "Values.AutoScale=false Values.MaximumValue=100", "Values.MajorDivisions", "4" },
    { SystemType::DropDownListBox, {}, "Border", "false" },
    { SystemType::DropDownListBox, {}, "BorderStyle", "Box!" },
    { SystemType::DropDownListBox, {}, "BorderStyle", "ShadowBox!" },
    { SystemType::DropDownPictureListBox, {}, "BorderStyle", "Raised!" },
    { SystemType::Gridsheet, "TitleBar=true ControlMenu=true", "MaxBox", "true" },
    { SystemType::Gridsheet, "TitleBar=true ControlMenu=true", "MinBox", "true" },
};

// The name must belong to a variable of the control, dotted names like Values.AutoScale included.
// The value is given as text, whatever type the property has.
void Set(ControlObject& control, std::string_view name, std::string_view value)
{
    control.GetSymbol().FindVariable(name)->SetValueText(value);
}

}

TEST(SeenProperties, ChangeThePictureAtOnceAndUndoChangesItBack)
{
    TestPainter painter;
    for (auto const& [kind, before, property, value] : cases) {
        SCOPED_TRACE(
            std::string(SystemTypeName(kind)) + "." + std::string(property) + " = " + std::string(value));
        auto& control = painter.Place(kind);
        std::istringstream words { std::string(before) };
        // Splits at blanks, then at the first equals sign: Item={"Red"} TwoClickActivate=true sets
        // Item to {"Red"} and then TwoClickActivate to true. With nothing beforehand the loop does
        // not run.
        for (std::string word; words >> word;)
            if (auto const equals = word.find('='); equals != word.npos)
                Set(control, word.substr(0, equals), word.substr(equals + 1));
        control.SetPropertyLong(Property::Width, 1000);
        // Forgets the steps of the preparation, so that the undo below can succeed only if the
        // tested change itself was recorded.
        painter.Undo().Clear();
        painter.bench.Run();
        auto const former = painter.bench.Screen();
        Set(control, property, value);
        painter.bench.Run();
        EXPECT_FALSE(painter.bench.Screen() == former);
        EXPECT_TRUE(painter.Undo().Undo());
        painter.bench.Run();
        EXPECT_TRUE(painter.bench.Screen() == former);
        // The painter keeps the control object, and the next one is placed at the same point. A
        // window left here would still stand on the surface.
        control.DestroyControlWindow();
    }
}
