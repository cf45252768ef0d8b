#include "controls/ControlStyles.h"

#include "KVUDO90.h"
#include "controls/ControlObject.h"
#include "platform/runtime/ControlPainting.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/runtime/Units.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Resources.h"
#include "platform/windows/TextLine.h"

#include <algorithm>
#include <optional>

namespace {

constexpr unsigned Set(std::initializer_list<Border> borders)
{
    unsigned bits = 0;
    for (auto const border : borders)
        bits |= 1U << static_cast<unsigned>(border);
    return bits;
}
using enum Border;
constexpr unsigned plainBorders = Set({ none, shadowBox, box, lowered, raised });

// Which borders a kind can have, and what a new control takes when the style bar shows another one.
struct BorderRow {
    TypeCode kind;
    unsigned borders;
    std::optional<BorderGroup> group = {}; // none: new controls keep the border of their class
    Border otherwise = none;
};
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
};

BorderRow const* FindBorders(TypeCode kind)
{
    auto const* const row = std::ranges::find(borderRows, kind, &BorderRow::kind);
    return row == std::end(borderRows) ? nullptr : row;
}

bool Accepts(BorderRow const& row, Border border) { return row.borders & Set({ border }); }

// Whose colours a new control takes.
struct ColourRow {
    TypeCode kind;
    ColourGroup group;
};
constexpr ColourRow colourRows[] = {
    { SystemType::CheckBox, ColourGroup::labels },
    { SystemType::RadioButton, ColourGroup::labels },
    { SystemType::GroupBox, ColourGroup::labels },
    { SystemType::StaticText, ColourGroup::labels },
    { SystemType::StaticHyperlink, ColourGroup::links },
    { SystemType::SingleLineEdit, ColourGroup::entries },
    { SystemType::MultiLineEdit, ColourGroup::entries },
    { SystemType::EditMask, ColourGroup::entries },
    { SystemType::RichTextEdit, ColourGroup::entries },
    { SystemType::ListBox, ColourGroup::entries },
    { SystemType::DropDownListBox, ColourGroup::entries },
    { SystemType::Line, ColourGroup::shapes },
    { SystemType::Oval, ColourGroup::shapes },
    { SystemType::Rectangle, ColourGroup::shapes },
    { SystemType::RoundRectangle, ColourGroup::shapes },
};

// The system font has no face of its own: objects that have it look like it on every machine.
bool IsSystemFont(LogFont const& font)
{
    return sameName(font.face, LoadString(50264)) && !font.italic && !font.underline
        && vmPointsToPixels(-font.height) == GetTextMetrics(GetStockFont(SYSTEM_FONT)).height;
}

int Pixels(DefaultSize const& size, int unitsPerCharacter, int characterPixels)
{
    switch (size.unit) {
    case SizeUnit::dialogUnit:
        return (characterPixels * size.count + unitsPerCharacter / 2) / unitsPerCharacter;
    case SizeUnit::systemMetric:
        return GetSystemMetrics(size.metric) * size.count / size.divisor;
    default:
        return size.count;
    }
}

// Kinds that lie on the ground of the window like writing on paper.
bool IsLabel(TypeCode kind)
{
    switch (kind) {
    case SystemType::CheckBox:
    case SystemType::RadioButton:
    case SystemType::StaticText:
    case SystemType::StaticHyperlink:
    case SystemType::GroupBox:
    case SystemType::Tab:
        return true;
    default:
        return false;
    }
}

// What of the style bar shows the property; null when nothing does.
bool DirtyStyles::*PartThatShows(TypeCode kind, PropertyWord property)
{
    switch (property) {
    case Property::TextSize:
    case Property::Weight:
    case Property::FontCharSet:
    case Property::FontPitch:
    case Property::FontFamily:
    case Property::FaceName:
    case Property::Italic:
    case Property::UnderLine:
        return &DirtyStyles::font;
    case Property::Border:
    case Property::BorderStyle:
        return &DirtyStyles::border;
    case Property::BackColor:
        return IsLabel(kind) ? &DirtyStyles::colours : &DirtyStyles::font;
    case Property::TextColor:
        return IsLabel(kind) ? &DirtyStyles::colours : nullptr;
    case Property::Init_BackColor:
    case Property::LineColor:
    case Property::FillColor:
        return &DirtyStyles::colours;
    case Property::Alignment:
    case Property::LeftText:
        return &DirtyStyles::alignment;
    case Property::Text:
        return &DirtyStyles::text;
    default:
        return nullptr;
    }
}

}

bool SetBorder(ControlObject& object, Border border)
{
    auto const* const row = FindBorders(object.GetTypeCode());
    if (!row || !Accepts(*row, border))
        return false;
    bool const hasStyle = border == shadowBox || border == lowered || border == raised;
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
    SetBorder(object, Accepts(*row, chosen) ? chosen : row->otherwise);
}

void KVWS_ObjectInitFonts(StyleDefaults const& defaults, ControlObject& object)
{
    LogFont font = defaults.font;
    if (object.GetTypeCode() == SystemType::StaticHyperlink)
        font.underline = defaults.underlinedLinks;
    if (IsSystemFont(font))
        font = { .height = -1, .weight = 0 };
    object.SetPropertyLong(Property::TextSize, font.height);
    object.SetPropertyLong(Property::Weight, font.weight);
    object.SetPropertyLong(Property::FontCharSet, font.charSet);
    object.SetPropertyLong(Property::FontPitch, font.pitchAndFamily & 3);
    object.SetPropertyLong(Property::FontFamily, font.pitchAndFamily >> 4);
    object.SetPropertyText(Property::FaceName, font.face);
    object.SetPropertyLong(Property::Italic, font.italic);
    object.SetPropertyLong(Property::UnderLine, font.underline);
}

void ApplyDefaultSize(ControlObject& object)
{
    auto const* const kind = FindSystemClass(object.GetTypeCode());
    auto const letters = GetTextMetrics(ControlFont(object.GetAttributes().font));
    int const height = vmConvertUnits(Pixels(kind->height, 8, letters.height), UnitCode::PixelsToUnitsDown);
    int const width
        = vmConvertUnits(Pixels(kind->width, 4, letters.averageWidth + 1), UnitCode::PixelsToUnitsAcross);
    bool const isLine = object.GetTypeCode() == SystemType::Line;
    object.SetPropertyLong(isLine ? Property::EndY : Property::Height, height);
    object.SetPropertyLong(isLine ? Property::EndX : Property::Width, width);
}

void ApplyDefaultValues(StyleDefaults const& defaults, ControlObject& object)
{
    auto const kind = object.GetTypeCode();
    // No kind has all of these.
    if (auto const* const row = std::ranges::find(colourRows, kind, &ColourRow::kind);
        row != std::end(colourRows)) {
        auto const [back, text] = defaults.Colours(row->group);
        for (auto const property : { Property::BackColor, Property::FillColor, Property::Init_BackColor })
            object.SetPropertyLong(property, static_cast<int>(back));
        for (auto const property : { Property::TextColor, Property::LineColor })
            object.SetPropertyLong(property, static_cast<int>(text));
        if (row->group != ColourGroup::entries)
            object.SetPropertyLong(Property::Alignment, static_cast<int>(defaults.alignment));
    }
    object.SetPropertyLong(Property::LeftText, defaults.alignment == Alignment::right);
    if (kind == SystemType::RoundRectangle) {
        auto const letters = GetTextMetrics(GetStockFont(SYSTEM_FONT));
        object.SetPropertyLong(Property::CornerWidth,
            vmConvertUnits(letters.averageWidth * 3 / 2, UnitCode::PixelsToUnitsAcross));
        object.SetPropertyLong(
            Property::CornerHeight, vmConvertUnits(letters.height * 5 / 8, UnitCode::PixelsToUnitsDown));
    }
    bool const isList = kind == SystemType::DropDownListBox || kind == SystemType::DropDownPictureListBox;
    if (!isList)
        object.SetPropertyText(Property::Text, LoadString(50367));
}

void ShowInStyleBar(DirtyStyles& dirty, ControlObject const& object, PropertyWord property)
{
    if (auto const part = PartThatShows(object.GetTypeCode(), property))
        dirty.*part = true;
}

void RememberStyle(StyleDefaults& defaults, ControlObject const& object, PropertyWord property)
{
    if (property == Property::UnderLine) {
        bool const isLink = object.GetTypeCode() == SystemType::StaticHyperlink;
        (isLink ? defaults.underlinedLinks : defaults.font.underline) = object.GetAttributes().font.underline;
    } else if (property == Property::Alignment) {
        int const chosen = object.GetPropertyLong(property);
        if (chosen > 0 || !IsLabel(object.GetTypeCode())) // left is no choice for a label
            defaults.alignment = static_cast<Alignment>(chosen);
    }
}
