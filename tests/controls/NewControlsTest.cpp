/*
 * Places new controls and checks what they take from the painter's defaults, which stand for the
 * style bar. Values turns the changed values of a new control into one line of text, and tables
 * hold the expected line for each kind, first with the usual defaults and then with chosen ones.
 * The other tests look at the attribute block for the font and ask SetBorder which borders a kind
 * accepts.
 */
#include "controls/ControlStyles.h"
#include "tests/controls/TestPainter.h"

namespace {

class NewControls : public testing::Test {
protected:
    // What would be saved of a new control, as name=value.
    std::string Values(TypeCode kind)
    {
        std::string text;
        // The order is that of GetChangedValues and each pair ends with a blank, so the expected
        // texts must keep both.
        for (auto const& [property, value] : painter.Place(kind, {}).GetSymbol().GetChangedValues())
            text.append(property->name).append("=").append(value).append(" ");
        return text;
    }

    TestPainter painter;
};

}

TEST_F(NewControls, TakeWhatTheStyleBarShows)
{
    // What equals the values of the class is not written.
    constexpr std::pair<TypeCode, std::string_view> usual[] = {
        { SystemType::CommandButton, "Width=300 Height=92 Text=none " },
        { SystemType::CheckBox, "Width=300 Height=64 Text=none " },
        { SystemType::RadioButton, "Width=300 Height=64 Text=none " },
        { SystemType::GroupBox, "Width=360 Height=324 Text=none " },
        { SystemType::SingleLineEdit, "Width=300 Height=92 Text=none " },
        { SystemType::MultiLineEdit, "Width=360 Height=324 Text=none " },
        { SystemType::RichTextEdit, "Width=360 Height=432 " },
        { SystemType::ListBox, "Width=360 Height=324 " },
        { SystemType::StaticText, "Width=300 Height=52 Text=none " },
        { SystemType::StaticHyperlink, "Width=300 Height=52 Text=none " },
        { SystemType::Line, "EndX=144 EndY=144 " },
        { SystemType::Oval, "Width=144 Height=144 " },
        { SystemType::Rectangle, "Width=144 Height=144 " },
        { SystemType::RoundRectangle, "Width=144 Height=144 CornerHeight=32 CornerWidth=28 " },
        { SystemType::EditMask, "Width=300 Height=92 Text=none " },
        { SystemType::HScrollBar, "Width=256 Height=64 " },
        { SystemType::VScrollBar, "Width=64 Height=256 " },
        { SystemType::DropDownListBox, "Width=360 Height=324 " },
        { SystemType::ListView, "Width=360 Height=324 " },
        { SystemType::Gridsheet, "Width=600 Height=400 Title=none " },
        { SystemType::TreeView, "Width=360 Height=324 " },
        { SystemType::HTrackBar, "Width=512 Height=128 " },
        { SystemType::VTrackBar, "Width=128 Height=512 " },
        { SystemType::HProgressBar, "Width=512 Height=64 " },
        { SystemType::VProgressBar, "Width=64 Height=512 " },
    };
    for (auto const& [kind, values] : usual)
        EXPECT_EQ(Values(kind), values) << SystemTypeName(kind);

    // The same painter goes on with other defaults, which reach only the controls placed from here
    // on.
    painter.defaults.font.weight = 700;
    painter.defaults.underlinedLinks = false;
    // One default ends up in different properties: the static texts write Alignment=Right!, check
    // boxes and radio buttons write LeftText=true.
    painter.defaults.alignment = Alignment::right;
    // Of the kinds in the table below, only RichTextEdit writes a border of these three, as Box!.
    painter.defaults.borders = { Border::box, Border::resize, Border::none };
    // In each pair the first colour is the ground and the second the text or line: the oval gets
    // FillColor=1 and LineColor=2, an entry BackColor=5 and TextColor=6. Six different numbers
    // make a mixed-up group or order visible. The hyperlink takes the ground of the labels but not
    // their text colour.
    painter.defaults.SetColours(ColourGroup::shapes, { 1, 2 });
    painter.defaults.SetColours(ColourGroup::labels, { 3, 4 });
    painter.defaults.SetColours(ColourGroup::entries, { 5, 6 });
    constexpr std::pair<TypeCode, std::string_view> chosen[] = {
        { SystemType::CheckBox,
            "Width=300 Height=64 Weight=700 TextColor=4 BackColor=3 Text=none LeftText=true " },
        { SystemType::RadioButton,
            "Width=300 Height=64 Weight=700 TextColor=4 BackColor=3 Text=none LeftText=true " },
        { SystemType::GroupBox, "Width=360 Height=324 Weight=700 TextColor=4 BackColor=3 Text=none " },
        { SystemType::SingleLineEdit, "Width=300 Height=92 Weight=700 TextColor=6 BackColor=5 Text=none " },
        { SystemType::ListBox, "Width=360 Height=324 Weight=700 TextColor=6 BackColor=5 " },
        { SystemType::RichTextEdit, "Width=360 Height=432 Init_BackColor=5 BorderStyle=Box! " },
        { SystemType::StaticText,
            "Width=300 Height=52 Weight=700 TextColor=4 BackColor=3 Text=none Alignment=Right! " },
        { SystemType::StaticHyperlink,
            "Width=300 Height=52 Weight=700 UnderLine=false BackColor=3 Text=none Alignment=Right! " },
        { SystemType::Tab, "Width=1008 Height=864 Weight=700 " },
        { SystemType::Line, "LineColor=2 EndX=144 EndY=144 " },
        { SystemType::Oval, "LineColor=2 FillColor=1 Width=144 Height=144 " },
    };
    for (auto const& [kind, values] : chosen)
        EXPECT_EQ(Values(kind), values) << SystemTypeName(kind);
}

TEST_F(NewControls, WithTheSystemFontNameNoFace)
{
    // In the plain system font the control holds height -1 and no face, whatever the -10 here
    // says. One attribute more, such as italic below, and the face is written by name.
    painter.defaults.font = { .height = -10, .charSet = 1, .face = "system" };
    auto const& font = painter.Place(SystemType::CommandButton).GetAttributes().font;
    EXPECT_EQ(font.height, -1);
    EXPECT_EQ(font.face, "");
    painter.defaults.font.italic = true;
    EXPECT_EQ(painter.Place(SystemType::CommandButton).GetAttributes().font.face, "system");
}

TEST_F(NewControls, HaveOnlyBordersOfTheirKind)
{
    using enum Border;
    struct Case {
        TypeCode kind;
        std::vector<Border> accepted;
    };
    // A kind with an empty list refuses every border, even none. Only RichTextEdit takes resize,
    // and no kind here takes underline.
    Case const cases[] = {
        { SystemType::CommandButton, {} },
        { SystemType::CheckBox, { lowered, raised } },
        { SystemType::GroupBox, { box, lowered, raised } },
        { SystemType::DropDownListBox, { shadowBox, box, lowered, raised } },
        { SystemType::StaticText, { none, shadowBox, box, lowered, raised } },
        { SystemType::RichTextEdit, { none, shadowBox, box, resize, lowered, raised } },
        { SystemType::Oval, {} },
    };
    for (auto const& [kind, accepted] : cases) {
        auto& control = painter.Place(kind);
        for (auto const border : { none, shadowBox, box, resize, underline, lowered, raised }) {
            SCOPED_TRACE(std::string(SystemTypeName(kind)) + " " + std::to_string(static_cast<int>(border)));
            bool const fits = std::ranges::find(accepted, border) != accepted.end();
            // SetBorder reports by its result whether the kind has such a border. The attribute is
            // compared only where it does, since a refused border need not match the one the
            // control has.
            EXPECT_EQ(SetBorder(control, border), fits);
            EXPECT_TRUE(!fits || control.GetAttributes().borderStyle == border);
        }
    }
}
