/*
 * Gives a system type its KnownKind: the description of the kind, a block filled with default
 * properties, and attribute rows indexed by field number. KindTable objects first hand in the
 * tables; KindOf then builds a KnownKind at the first request and keeps it. While building, the
 * rows of the kind are searched before the shared ones, so a kind can replace a shared row. A
 * table handed in later does not change a type already built.
 */
#include "platform/runtime/controls/ControlKinds.h"

#include "platform/CodePage.h"
#include "platform/runtime/controls/AttributeStores.h"

#include <algorithm>
#include <map>

namespace {

// In points below 0. Above 0 are units, as old objects have them.
bool StoreTextSize(AttributeBlock& block, Value const& value)
{
    constexpr int largest = 999;
    int const height = static_cast<int>(value.Integer());
    int const pixels = vmConvertUnits(std::max(height, 0), UnitCode::UnitsToPixelsDown);
    // A height of 0 or less is kept, down to -999: -12 stays -12 and -2000 becomes -999. A height
    // above 0 goes from units to pixels to points and ends between -1 and -999, so a tiny one
    // never turns into 0.
    return Assign(block.font.height,
        height > 0 ? -std::clamp(vmPixelsToPoints(pixels), 1, largest) : std::max(height, -largest));
}

bool StoreFaceName(AttributeBlock& block, Value const& value)
{
    constexpr std::size_t longestName = 31;
    return Assign(block.font.face, std::string(CutAtCharacter(value.Text(), longestName)));
}

bool StorePitch(AttributeBlock& block, Value const& value)
{
    // The low three bits are the pitch and the high four the family. With 0x12 stored, pitch 1
    // gives 0x10 | 1 = 0x11, and the family stays.
    auto& both = block.font.pitchAndFamily;
    return Assign(both, (both & 0xF8) | static_cast<int>(value.Integer() & 0x07));
}

bool StoreFamily(AttributeBlock& block, Value const& value)
{
    auto& both = block.font.pitchAndFamily;
    // Family 3 over 0x12 gives 3 << 4 | 2 = 0x32; the pitch stays.
    return Assign(both, static_cast<int>(value.Integer() & 0x0F) << 4 | (both & 0x07));
}

constexpr AttributeRow sharedRows[] = {
    { Property::Tag, Store<&Block::tag> },
    { Property::Visible, StoreFlag<StyleBits { WS_VISIBLE }> },
    { Property::Enabled, StoreFlag<StyleBits {}, StyleBits { WS_DISABLED }>, WindowNeed::content },
    { Property::X, StorePixels<&Block::x, across>, WindowNeed::place },
    { Property::Y, StorePixels<&Block::y, down>, WindowNeed::place },
    { Property::Width, StorePixels<&Block::width, across>, WindowNeed::place },
    { Property::Height, StorePixels<&Block::height, down>, WindowNeed::place },
    { Property::TabOrder, Store<&Block::tabOrder> },
    { Property::Accelerator, Store<&Block::accelerator> },
    { Property::DragIcon, Store<&Block::dragIconName> },
    { Property::DragAuto, Store<&Block::dragAuto> },
    { Property::BringToTop, Store<&Block::bringToTop> },
    { Property::Pointer, Store<&Block::pointerName> },
    { Property::TextSize, StoreTextSize, WindowNeed::content },
    { Property::Weight, Store<&LogFont::weight>, WindowNeed::content },
    { Property::FontCharSet, Store<&LogFont::charSet>, WindowNeed::content },
    { Property::FontPitch, StorePitch, WindowNeed::content },
    { Property::FontFamily, StoreFamily, WindowNeed::content },
    { Property::FaceName, StoreFaceName, WindowNeed::content },
    { Property::Italic, Store<&LogFont::italic>, WindowNeed::content },
    { Property::UnderLine, Store<&LogFont::underline>, WindowNeed::content },
    { Property::TextColor, Store<&Block::textColor>, WindowNeed::repaint },
    { Property::BackColor, Store<&Block::backColor>, WindowNeed::repaint },
    { Property::Text, Store<&Block::text>, WindowNeed::content },
    { Property::Title, Store<&Block::text>, WindowNeed::content },
    { Property::Border, Store<&Block::hasBorder> },
    { Property::BorderStyle, StoreBorder },
    { Property::Resizable, Store<&Block::resizable> },
};

constexpr ControlKind withoutFace {};
constexpr ControlKind box { "Button", childStyle | BS_OWNERDRAW,
    Frame::byBorder }; // shows the control's name

// Inside a function, because the tables may be initialised before this file.
std::vector<std::span<KindRow const>>& Tables()
{
    static std::vector<std::span<KindRow const>> tables;
    return tables;
}

ControlKind const& FindKind(TypeCode type)
{
    for (auto const table : Tables())
        if (auto const row = std::ranges::find(table, type, &KindRow::type); row != table.end())
            return row->kind;
    return DescendsFrom(type, SystemType::VisualControl) ? box : withoutFace;
}

AttributeRow const* FindRow(std::span<AttributeRow const> rows, PropertyWord word)
{
    auto const found = std::ranges::find(rows, word, &AttributeRow::property);
    return found == rows.end() ? nullptr : &*found;
}

}

// The span does not own its rows, and a KnownKind can keep a reference to a kind in them, so they
// have to live as long as the program.
KindTable::KindTable(std::span<KindRow const> rows) { Tables().push_back(rows); }

KnownKind::KnownKind(TypeCode code)
    : kind(FindKind(code))
    , type(code)
{
    defaults.typeCode = type;
    defaults.style = kind.style;
    if (kind.makeExtension)
        defaults.extension = kind.makeExtension();
    for (auto const* property : PropertiesOf(type)) {
        // A place without a property gets an entry as well, or the later field numbers would be
        // off. No row may be listed under noProperty, because a row found here has its default
        // read from *property.
        auto const word = property ? property->word : noProperty;
        auto const* row = FindRow(kind.rows, word);
        rows.push_back(row ? row : FindRow(sharedRows, word));
        if (property && property->isList && !property->IsSaved())
            childrenField = property->field;
        else if (rows.back())
            rows.back()->store(defaults, DefaultValue(*property));
    }
    SettleStyles(defaults);
}

AttributeRow const* KnownKind::RowOf(PropertyWord word) const
{
    auto const* property = FindProperty(type, word);
    return property ? RowOfField(property->field) : nullptr;
}

void KnownKind::SettleStyles(AttributeBlock& block) const
{
    if (kind.settleStyles)
        kind.settleStyles(block);
    // No border beats resizable, which beats the chosen one: with hasBorder and resizable set and
    // lowered chosen, the result is resize. chosenBorder itself is not touched here, so it returns
    // when resizable is cleared.
    block.borderStyle = !block.hasBorder ? Border::none
        : block.resizable                ? Border::resize
                                         : block.chosenBorder;
    if (kind.frame == Frame::byBorder) {
        block.style = vmBorderStyle(block.style, block.borderStyle);
        block.exStyle = vmBorderExStyle(block.exStyle, block.borderStyle);
    }
    if (!kind.windowClass.empty())
        SetBits(block, { 0, WS_EX_TRANSPARENT }, { 0, ShowsGround(block) ? WS_EX_TRANSPARENT : Style { 0 } });
}

KnownKind const& KindOf(TypeCode type)
{
    // Nodes of a std::map stay where they are, so references given out stay valid while other
    // types are added.
    static std::map<TypeCode, KnownKind> known;
    auto const found = known.find(type);
    return found != known.end() ? found->second : known.emplace(type, type).first->second;
}
