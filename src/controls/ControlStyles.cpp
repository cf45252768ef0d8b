/*
 * Translates between the properties of a control and the style that the style bar shows. StyleOf
 * reads a control into a ControlStyle, in which a part that the kind lacks stays empty;
 * RememberStyle takes such a style into the defaults, and the ApplyDefault functions and
 * KVWS_ObjectInitFonts put the defaults on a control. The setters write through the properties of
 * the object, so changes take the usual way through its symbol. Kinds name the same thing
 * differently, and the helpers at the top find the property, colour group and borders for a kind.
 */
#include "controls/ControlStyles.h"

#include "KVUDO90.h"
#include "controls/ControlObject.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/drawing/TextLine.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/values/Units.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>
#include <utility>

namespace {

// One bit for each border, at the place of its number in the enumeration. Set({ box, lowered })
// has two bits on, and Accepts tests one of them with a set of a single border. The numbers must
// stay below the width of an unsigned.
constexpr unsigned Set(std::initializer_list<Border> borders)
{
    unsigned bits = 0;
    for (auto const border : borders)
        bits |= 1U << static_cast<unsigned>(border);
    return bits;
}
using enum Border;
constexpr unsigned plainBorders = Set({ none, shadowBox, box, lowered, raised });
constexpr unsigned allBorders = plainBorders | Set({ resize, underline });

// Which borders a kind can have, and what a new control takes when the style bar shows another one.
struct BorderRow {
    TypeCode kind;
    unsigned borders;
    std::optional<BorderGroup> group = {}; // none: new controls keep the border of their class
    // Taken when the border chosen for the group is not among those of the kind.
    Border otherwise = none;
};
// A kind that is not listed has no border to choose: StyleOf leaves its border empty and SetBorder
// refuses. A new kind with borders needs a row here.
constexpr BorderRow borderRows[] = {
    { SystemType::UserObject, plainBorders },
    { SystemType::Picture, plainBorders, BorderGroup::labels },
    { SystemType::PictureHyperlink, plainBorders, BorderGroup::labels },
    { SystemType::StaticText, plainBorders, BorderGroup::labels },
    { SystemType::StaticHyperlink, plainBorders, BorderGroup::labels },
    { SystemType::Graph, plainBorders },
    { SystemType::ListBox, plainBorders },
    { SystemType::PictureListBox, plainBorders },
    { SystemType::ListView, plainBorders },
    { SystemType::MultiLineEdit, plainBorders },
    { SystemType::OleControl, plainBorders },
    { SystemType::OleCustomControl, plainBorders },
    { SystemType::SingleLineEdit, plainBorders },
    { SystemType::TreeView, plainBorders },
    { SystemType::EditMask, plainBorders },
    { SystemType::Gridsheet, plainBorders | Set({ resize }), BorderGroup::entries, lowered },
    { SystemType::RichTextEdit, plainBorders | Set({ resize }), BorderGroup::entries, lowered },
    { SystemType::Window, Set({ none, box, resize }), BorderGroup::windows },
    { SystemType::DropDownListBox, Set({ shadowBox, box, lowered, raised }), BorderGroup::entries, lowered },
    { SystemType::DropDownPictureListBox, Set({ shadowBox, box, lowered, raised }), BorderGroup::entries,
        lowered },
    { SystemType::GroupBox, Set({ box, lowered, raised }) },
    { SystemType::CheckBox, Set({ lowered, raised }), BorderGroup::entries },
    { SystemType::RadioButton, Set({ lowered, raised }), BorderGroup::entries },
    { SystemType::GridsheetText, allBorders },
    { SystemType::GridsheetColumn, allBorders },
    { SystemType::GridsheetCompute, allBorders },
    { SystemType::GridsheetPicture, allBorders },
};

BorderRow const* FindBorders(TypeCode kind)
{
    auto const* const row = std::ranges::find(borderRows, kind, &BorderRow::kind);
    return row == std::end(borderRows) ? nullptr : row;
}

bool Accepts(BorderRow const& row, Border border) { return row.borders & Set({ border }); }

// Whatever is not named here and is no drawn shape counts as an entry field, including kinds that
// are added later.
ColourGroup GroupOf(TypeCode kind)
{
    switch (kind) {
    case SystemType::CheckBox:
    case SystemType::RadioButton:
    case SystemType::StaticText:
    case SystemType::GroupBox:
    case SystemType::PictureButton:
        return ColourGroup::labels;
    case SystemType::StaticHyperlink:
        return ColourGroup::links;
    case SystemType::Tab:
        return ColourGroup::tabs;
    case SystemType::Window:
    case SystemType::UserObject:
        return ColourGroup::windows;
    default:
        return DescendsFrom(kind, SystemType::DrawnShape) ? ColourGroup::shapes : ColourGroup::entries;
    }
}

// The first of them that the kind has.
PropertyWord PropertyOf(TypeCode kind, std::initializer_list<PropertyWord> words)
{
    auto const* const found
        = std::ranges::find_if(words, [&](auto word) { return FindProperty(kind, word); });
    return found == words.end() ? noProperty : *found;
}

// The member pointer says which half of the pair is meant. A kind gets the first property in the
// list that it has, so the order is the preference; noProperty means that it has none of them.
PropertyWord ColourProperty(TypeCode kind, Colour ColourPair::*part)
{
    return part == &ColourPair::back
        ? PropertyOf(kind, { Property::BackColor, Property::FillColor, Property::Init_BackColor })
        : PropertyOf(kind, { Property::TextColor, Property::LineColor });
}

PropertyWord AlignmentProperty(TypeCode kind)
{
    return PropertyOf(kind, { Property::Alignment, Property::HTextAlign, Property::LeftText });
}

// Heights of fonts are negative points here, while the metrics come in pixels, hence the
// conversion and the sign.
LogFont SystemFont()
{
    auto const letters = GetTextMetrics(GetStockFont(SYSTEM_FONT));
    return { .height = -vmPixelsToPoints(letters.height), .face = LoadString(TextId::SystemFont) };
}

// The system font has no face of its own: objects that have it look like it on every machine.
bool IsSystemFont(LogFont const& font)
{
    // Heights are compared in pixels, so a point size matches when it comes out at the pixel
    // height of the system font. A bold, italic or underlined variant does not count, since the
    // short form written by SetFont could not express it.
    return SameName(font.face, LoadString(TextId::SystemFont)) && font.weight < 600 && !font.italic
        && !font.underline
        && vmPointsToPixels(-font.height) == GetTextMetrics(GetStockFont(SYSTEM_FONT)).height;
}

}

// Colours and alignment are read from the variables, font and border from the attribute block.
// What the kind lacks stays empty, which is different from a value of 0.
ControlStyle StyleOf(ControlObject const& object)
{
    auto const kind = object.GetTypeCode();
    auto const& block = object.GetAttributes();
    auto const colour = [&](Colour ColourPair::*part) {
        auto const property = ColourProperty(kind, part);
        return property == noProperty ? std::nullopt
                                      : std::optional(static_cast<Colour>(object.GetPropertyLong(property)));
    };
    ControlStyle style { .back = colour(&ColourPair::back), .text = colour(&ColourPair::text) };
    // Height -1 without a face is how SetFont stores the system font. It is turned back into a
    // real name and size here, so that the style bar has something to show.
    if (FindProperty(kind, Property::FaceName))
        style.font = block.font.height == -1 && block.font.face.empty() ? SystemFont() : block.font;
    if (FindBorders(kind))
        style.border = block.borderStyle;
    if (auto const property = AlignmentProperty(kind); property != noProperty) {
        int const value = object.GetPropertyLong(property);
        // LeftText is a yes or no and not a number of the enumeration: 1 reads as left and 0 as
        // right.
        style.alignment = property != Property::LeftText ? static_cast<Alignment>(value)
            : value                                      ? Alignment::left
                                                         : Alignment::right;
    }
    if (FindProperty(kind, Property::AutoHeight))
        style.autoHeight = object.GetPropertyLong(Property::AutoHeight);
    return style;
}

bool AcceptsBorder(TypeCode kind, Border border)
{
    auto const* const row = FindBorders(kind);
    return row && Accepts(*row, border);
}

// False when the kind cannot have this border, and then no property has been touched.
bool SetBorder(ControlObject& object, Border border)
{
    if (!AcceptsBorder(object.GetTypeCode(), border))
        return false;
    auto const* const own = FindProperty(object.GetTypeCode(), Property::Border);
    // The type of the property decides, not the kind: where Border is an enumeration it takes the
    // number itself. Elsewhere it is a yes or no, and the border is spread over up to three
    // properties.
    if (own && own->type == EnumeratedType::GridsheetBorder) {
        object.SetPropertyLong(Property::Border, static_cast<int>(border));
        return true;
    }
    // Lowered gives BorderStyle lowered, Border 1 and Resizable 0. Resize has no style of its own
    // and gives box, 1 and 1; none gives box, 0 and 0. Each property is written every time, so
    // nothing of the former border remains.
    bool const hasStyle = border == shadowBox || border == lowered || border == raised;
    // A window accepts none, box and resize, which Border and Resizable can tell apart without a
    // style.
    if (object.GetTypeCode() != SystemType::Window)
        object.SetPropertyLong(Property::BorderStyle, static_cast<int>(hasStyle ? border : box));
    object.SetPropertyLong(Property::Border, border != none);
    object.SetPropertyLong(Property::Resizable, border == resize);
    return true;
}

void ApplyDefaultBorder(StyleDefaults const& defaults, ControlObject& object)
{
    auto const* const row = FindBorders(object.GetTypeCode());
    if (!row || !row->group)
        return;
    auto const chosen = defaults.BorderOf(*row->group);
    // A drop-down list cannot do without a border, so if none is chosen for entries it becomes
    // lowered. For a check box the row falls back on none, which it does not accept either:
    // SetBorder then refuses and the border of the class stays.
    SetBorder(object, Accepts(*row, chosen) ? chosen : row->otherwise);
}

// Whether links are underlined is a default of its own, so a link takes that in place of the
// underline of the common font. RememberStyle keeps the two apart in the same way.
void KVWS_ObjectInitFonts(StyleDefaults const& defaults, ControlObject& object)
{
    LogFont font = defaults.font;
    if (object.GetTypeCode() == SystemType::StaticHyperlink)
        font.underline = defaults.underlinedLinks;
    SetFont(object, font);
}

void SetFont(ControlObject& object, LogFont font)
{
    // The mark that StyleOf looks for. Replacing the whole font also resets the character set,
    // pitch and family, so none of the machine's own values get stored.
    if (IsSystemFont(font))
        font = { .height = -1, .weight = 0 };
    object.SetPropertyLong(Property::TextSize, font.height);
    object.SetPropertyLong(Property::Weight, font.weight);
    object.SetPropertyLong(Property::FontCharSet, font.charSet);
    // One byte holds both: the pitch in the low two bits and the family in the high four. 0x22 is
    // stored as pitch 2 and family 2.
    object.SetPropertyLong(Property::FontPitch, font.pitchAndFamily & 3);
    object.SetPropertyLong(Property::FontFamily, font.pitchAndFamily >> 4);
    object.SetPropertyText(Property::FaceName, font.face);
    object.SetPropertyLong(Property::Italic, font.italic);
    object.SetPropertyLong(Property::UnderLine, font.underline);
}

void SetColour(ControlObject& object, Colour ColourPair::*part, Colour colour)
{
    object.SetPropertyLong(ColourProperty(object.GetTypeCode(), part), static_cast<int>(colour));
}

bool SetAlignment(ControlObject& object, Alignment alignment)
{
    auto const property = AlignmentProperty(object.GetTypeCode());
    if (property == noProperty)
        return false;
    // LeftText knows two sides, so an alignment other than right is stored as 1 and StyleOf reads
    // it back as left.
    object.SetPropertyLong(property,
        property == Property::LeftText ? alignment != Alignment::right : static_cast<int>(alignment));
    return true;
}

// Some kinds have a text that shows only in certain states, so they are asked for the state: a
// user object as a page of a tab, a drop-down list that allows typing, a column shown as a check
// box. For the rest it is enough that the kind has a Text property.
bool HasEditableText(ControlObject const& object)
{
    switch (object.GetTypeCode()) {
    case SystemType::UserObject:
        return object.IsTabPage();
    case SystemType::DropDownListBox:
    case SystemType::DropDownPictureListBox:
        return object.GetPropertyLong(Property::AllowEdit);
    case SystemType::GridsheetColumn:
        return object.GetPropertyLong(Property::EditStyle) == static_cast<int>(EditStyle::checkBox);
    default:
        return FindProperty(object.GetTypeCode(), Property::Text);
    }
}

void ApplyDefaultValues(StyleDefaults const& defaults, ControlObject& object)
{
    auto const kind = object.GetTypeCode();
    auto const colours = defaults.Colours(GroupOf(kind));
    SetColour(object, &ColourPair::back, colours.back);
    SetColour(object, &ColourPair::text, colours.text);
    if (AlignmentProperty(kind) == Property::LeftText)
        object.SetPropertyLong(Property::LeftText, defaults.alignment == Alignment::right);
    else if (GroupOf(kind) == ColourGroup::labels || GroupOf(kind) == ColourGroup::links)
        SetAlignment(object, defaults.alignment);
    if (kind == SystemType::RoundRectangle) {
        auto const letters = GetTextMetrics(GetStockFont(SYSTEM_FONT));
        // The corners follow the size of the system font. With letters 7 pixels wide and 16 high
        // the corner is 7 * 3 / 2 = 10 by 16 * 5 / 8 = 10 pixels, and is then converted to units.
        // The multiplication comes first because the division drops the remainder.
        object.SetPropertyLong(Property::CornerWidth,
            vmConvertUnits(letters.averageWidth * 3 / 2, UnitCode::PixelsToUnitsAcross));
        object.SetPropertyLong(
            Property::CornerHeight, vmConvertUnits(letters.height * 5 / 8, UnitCode::PixelsToUnitsDown));
    }
    // Drop-down lists keep the text of their class. A Gridsheet has its caption in Title, the
    // others in Text.
    bool const isList = kind == SystemType::DropDownListBox || kind == SystemType::DropDownPictureListBox;
    if (!isList)
        object.SetPropertyText(kind == SystemType::Gridsheet ? Property::Title : Property::Text,
            LoadString(TextId::TextOfNewControl));
}

// Parts that are empty in the style leave their defaults alone, so a control without a text colour
// does not wipe out the one chosen before.
void RememberStyle(StyleDefaults& defaults, TypeCode kind, ControlStyle const& style)
{
    auto const colours = defaults.Colours(GroupOf(kind));
    defaults.SetColours(
        GroupOf(kind), { style.back.value_or(colours.back), style.text.value_or(colours.text) });
    // Kinds without a group do not take their border from the defaults, and so do not change them
    // either.
    if (auto const* const row = FindBorders(kind); row && row->group && style.border)
        defaults.BorderOf(*row->group) = *style.border;
    if (style.alignment && AlignmentProperty(kind) != Property::LeftText)
        defaults.alignment = *style.alignment;
    if (!style.font)
        return;
    bool const isLink = kind == SystemType::StaticHyperlink;
    // Saved before the font is overwritten. If the common font is plain and the style of an
    // underlined link comes in, the copy makes the common font underlined; the exchange then moves
    // that yes to underlinedLinks and puts the saved no back. Face, size and weight of the link do
    // become the common default.
    bool const underline = defaults.font.underline;
    defaults.font = *style.font;
    if (isLink)
        defaults.underlinedLinks = std::exchange(defaults.font.underline, underline);
}
