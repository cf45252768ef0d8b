/*
 * Runs a table of property settings against real windows. For each row a control is placed and one
 * variable of its class is set, as text. The row says whether the control has to get a new window
 * for it and which style bits that window must then have. Setting the same value again must leave
 * the window alone and invalidate nothing.
 */
#include "tests/controls/TestPainter.h"

namespace {

// What a row leaves out counts as "in the same window, with no style bits to look for". A style of
// 0 passes the comparisons for any window, so such a row checks the window handle and the second
// setting only.
struct Effect {
    TypeCode kind;
    std::string_view property, value;
    bool newWindow = false;
    Style style = 0, exStyle = 0; // that the window has afterwards, and had not before
};

// Names for the two values of newWindow, so that the rows can be read without looking up the
// field.
constexpr bool isNew = true, isSame = false;

// Whether a window is made again depends on the kind as well as on the property: Alignment keeps
// the window of a StaticText but replaces that of a MultiLineEdit, and Box! replaces the window of
// a ListBox but not that of a ListView. LBS_SORT is an example of a style that a list box takes
// only when it is created. Rows with "there is no border" set a BorderStyle while Border is off,
// so no bit is expected.
constexpr Effect effects[] = {
    { SystemType::CommandButton, "Default", "true", isSame, BS_DEFPUSHBUTTON },
    { SystemType::CommandButton, "Cancel", "true" },
    { SystemType::CommandButton, "Enabled", "false", isSame, WS_DISABLED },
    { SystemType::CommandButton, "Italic", "true", isSame },
    { SystemType::CheckBox, "LeftText", "true", isSame, BS_LEFTTEXT },
    { SystemType::CheckBox, "RightToLeft", "true", isSame, BS_RIGHT, WS_EX_RTLREADING },
    { SystemType::CheckBox, "BackColor", "255", isSame },
    { SystemType::RadioButton, "RightToLeft", "true", isSame, BS_RIGHT, WS_EX_RTLREADING },
    { SystemType::RadioButton, "Checked", "true" },
    { SystemType::GroupBox, "RightToLeft", "true", isSame, BS_RIGHT, WS_EX_RTLREADING },
    { SystemType::GroupBox, "BorderStyle", "Box!", isSame, BS_FLAT },
    { SystemType::GroupBox, "TextColor", "255", isSame },
    { SystemType::Picture, "PictureName", "Save!", isSame },
    { SystemType::Picture, "BorderStyle", "Raised!" }, // there is no border
    { SystemType::Picture, "Border", "true", isSame, WS_BORDER },
    { SystemType::PictureHyperlink, "Enabled", "false", isSame, WS_DISABLED },
    { SystemType::PictureButton, "Default", "true", isSame, BS_DEFPUSHBUTTON },
    { SystemType::PictureButton, "VTextAlign", "TextInMiddle!", isSame, BS_TOP },
    { SystemType::SingleLineEdit, "Password", "true", isNew, ES_PASSWORD },
    { SystemType::SingleLineEdit, "TextCase", "UpperCase!", isNew, ES_UPPERCASE },
    { SystemType::SingleLineEdit, "TextCase", "LowerCase!", isNew, ES_LOWERCASE },
    { SystemType::SingleLineEdit, "RightToLeft", "true", isNew, 0, WS_EX_RIGHT | WS_EX_RTLREADING },
    { SystemType::SingleLineEdit, "BorderStyle", "Box!", isNew, WS_BORDER },
    { SystemType::SingleLineEdit, "Limit", "5" },
    { SystemType::SingleLineEdit, "DisplayOnly", "true" },
    { SystemType::SingleLineEdit, "Enabled", "false", isSame, WS_DISABLED },
    { SystemType::SingleLineEdit, "TextColor", "255" },
    { SystemType::MultiLineEdit, "IgnoreDefaultButton", "true", isNew, ES_WANTRETURN },
    { SystemType::MultiLineEdit, "TabStop", "{16}" },
    { SystemType::ListBox, "Sorted", "true", isNew, LBS_SORT },
    { SystemType::ListBox, "MultiSelect", "true", isNew, LBS_MULTIPLESEL },
    { SystemType::ListBox, "ExtendedSelect", "true", isNew, LBS_EXTENDEDSEL },
    { SystemType::ListBox, "Item", "{\"b\",\"a\"}" },
    { SystemType::ListBox, "TabStop", "{16}" },
    { SystemType::ListBox, "BorderStyle", "Box!", isNew, WS_BORDER },
    { SystemType::PictureListBox, "Sorted", "true", isNew, LBS_SORT },
    { SystemType::PictureListBox, "PictureName", "{\"Save!\"}" },
    { SystemType::PictureListBox, "PictureWidth", "30000" },
    { SystemType::DropDownPictureListBox, "AllowEdit", "true", isNew },
    { SystemType::DropDownPictureListBox, "ItemPictureIndex", "{1}" },
    { SystemType::EditMask, "Spin", "true", isNew, WS_VSCROLL },
    { SystemType::EditMask, "Mask", "##-##" },
    { SystemType::EditMask, "MaskDataType", "DateMask!" },
    { SystemType::DropDownListBox, "AllowEdit", "true", isNew },
    { SystemType::DropDownListBox, "Sorted", "true", isNew, CBS_SORT },
    { SystemType::DropDownListBox, "Limit", "5" },
    { SystemType::RichTextEdit, "Init_HScrollBar", "true", isNew, WS_HSCROLL },
    { SystemType::RichTextEdit, "Init_RulerBar", "true", isNew },
    { SystemType::RichTextEdit, "Init_WordWrap", "true" },
    { SystemType::RichTextEdit, "Init_BackColor", "255", isSame },
    { SystemType::ListView, "View", "Report!", isSame, LVS_REPORT },
    { SystemType::ListView, "ExtendedSelect", "true" },
    { SystemType::ListView, "ShowHeader", "false", isSame, LVS_NOCOLUMNHEADER },
    { SystemType::ListView, "SortType", "Descending!", isSame, LVS_SORTDESCENDING },
    { SystemType::ListView, "Gridlines", "true" },
    { SystemType::ListView, "BorderStyle", "Box!", isSame, WS_BORDER },
    { SystemType::TreeView, "HideSelection", "false", isSame, TVS_SHOWSELALWAYS },
    { SystemType::TreeView, "Indent", "200" },
    { SystemType::HTrackBar, "Slider", "false", isSame, TBS_NOTHUMB },
    { SystemType::VTrackBar, "TickMarks", "BothSides!", isSame, TBS_BOTH },
    { SystemType::HProgressBar, "SmoothScroll", "true", isSame, PBS_SMOOTH },
    { SystemType::VProgressBar, "Position", "20" },
    { SystemType::StaticText, "Border", "true", isSame, WS_BORDER },
    { SystemType::StaticText, "BorderStyle", "Lowered!" }, // there is no border
    { SystemType::StaticText, "Alignment", "Center!", isSame },
    { SystemType::MultiLineEdit, "Alignment", "Center!", isNew, ES_CENTER },
    { SystemType::StaticText, "TextColor", "255", isSame },
    { SystemType::StaticText, "disabledlook", "true" },
    { SystemType::Oval, "LineColor", "255", isSame },
    { SystemType::Oval, "FillPattern", "diamond!" },
    { SystemType::Line, "LineThickness", "40" },
};

}

TEST(PropertyEffects, ReachTheWindowOnce)
{
    // One painter serves the whole table, and each control loses its window at the end of its
    // turn.
    TestPainter painter;
    for (auto const& effect : effects) {
        SCOPED_TRACE(std::string(SystemTypeName(effect.kind)) + "." + std::string(effect.property));
        auto& control = painter.Place(effect.kind);
        auto const variable = control.GetSymbol().FindVariable(effect.property);
        // An assertion that ends the test, because the variable is used through the pointer below.
        ASSERT_NE(variable, nullptr);
        Window const before = control.GetAttributes().window;
        // Asks the control for its window at each call. A handle kept from before would be stale
        // after a change that makes a new window.
        auto const style = [&](int which) {
            return static_cast<Style>(GetWindowLong(control.GetAttributes().window, which));
        };
        // The bits must be missing at first, or finding them afterwards would prove nothing.
        EXPECT_EQ(style(GWL_STYLE) & effect.style, 0u);

        // The value is set in the class and not through the control, so this also checks that a
        // change of the class finds its way to the window.
        variable->SetValueText(effect.value);
        // For Password of a SingleLineEdit the handle has to differ and ES_PASSWORD has to be set.
        // For Default of a CommandButton the handle stays and BS_DEFPUSHBUTTON is added to the old
        // window.
        EXPECT_EQ(control.GetAttributes().window != before, effect.newWindow);
        EXPECT_EQ(style(GWL_STYLE) & effect.style, effect.style);
        EXPECT_EQ(style(GWL_EXSTYLE) & effect.exStyle, effect.exStyle);

        Window const after = control.GetAttributes().window;
        // The first setting may well have invalidated the control, so the count starts again here
        // and covers the repeated setting alone.
        painter.invalidated = 0;
        variable->SetValueText(effect.value);
        EXPECT_EQ(control.GetAttributes().window, after);
        EXPECT_EQ(painter.invalidated, 0);
        control.DestroyControlWindow();
    }
}
