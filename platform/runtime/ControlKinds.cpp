/*
 * Turns property values into fields and window style bits of an AttributeBlock, driven by tables.
 * A row joins a property to the function that stores its value, which reports whether the block
 * changed, and to what the window needs after that. A ControlKind holds the rows of a control type
 * with its window class, base style and hooks. KindOf builds a KnownKind at the first request for
 * a type and keeps it; the constructor picks a row for each property and sends the default values
 * through the same store functions. Some style bits depend on several values, so SettleStyles has
 * to run after storing.
 */
#include "platform/runtime/ControlKinds.h"

#include "platform/runtime/PropertyWords.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/runtime/Units.h"
#include "platform/runtime/Value.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Controls.h"
#include "platform/windows/DeviceContext.h"

#include <algorithm>
#include <map>

namespace {

// The ways in which a value is stored. Each is made for one place in the block.

template<class Owner, class Type>
Owner OwnerOf(Type Owner::*);

// Finds the object that a member pointer belongs to: the block, its font or its extension. OwnerOf
// has no body and serves only to name the class within decltype. For an extension, the block must
// hold one of just that type, so such a row may be listed only for kinds whose makeExtension makes
// it. The owner is the class that declares the member: a member inherited from a base would give
// the base.
template<auto member>
auto& PlaceIn(AttributeBlock& block)
{
    using Owner = decltype(OwnerOf(member));
    if constexpr (std::is_same_v<Owner, AttributeBlock>)
        return block.*member;
    else if constexpr (std::is_same_v<Owner, LogFont>)
        return block.font.*member;
    else
        return block.As<Owner>().*member;
}

// The result tells whether anything changed, so that setting the same value again need not cost
// any work on the window. Both arguments must have the same type, hence the casts in the callers.
template<class Type>
bool Assign(Type& place, Type value)
{
    if (place == value)
        return false;
    place = std::move(value);
    return true;
}

// The type of the member decides how the value is read. Numbers and enumerations are cast without
// a check of their range, so whoever uses such a field as an index must check it, as SettleWindow
// does.
template<auto member>
bool Store(AttributeBlock& block, Value const& value)
{
    auto& place = PlaceIn<member>(block);
    using Type = std::remove_reference_t<decltype(place)>;
    if constexpr (std::is_same_v<Type, std::string>)
        return Assign(place, value.Text());
    else if constexpr (std::is_same_v<Type, bool>)
        return Assign(place, value.Integer() != 0);
    else
        return Assign(place, static_cast<Type>(value.Integer()));
}

// The block holds pixels, the property units. The code names the direction, since widths and
// heights are converted separately.
template<auto member, UnitCode code>
bool StorePixels(AttributeBlock& block, Value const& value)
{
    return Assign(PlaceIn<member>(block), vmConvertUnits(static_cast<int>(value.Integer()), code));
}

// Used as a template argument by StoreFlag, so it has to stay a plain type with public members
// that can be built at compile time.
struct StyleBits {
    Style style = 0, exStyle = 0;
};

bool SetBits(AttributeBlock& block, StyleBits cleared, StyleBits set)
{
    // Clearing comes before setting, so a bit that is in both ends up set.
    bool const changed = Assign(block.style, (block.style & ~cleared.style) | set.style);
    // Assign stands to the left of the `||` on purpose: the other way round, a change of style
    // would skip the assignment of exStyle.
    return Assign(block.exStyle, (block.exStyle & ~cleared.exStyle) | set.exStyle) || changed;
}

// For properties that are style bits and have no field of their own. The second pattern serves
// properties that work the other way round: Enabled has WS_DISABLED there, so false sets the bit
// and true clears it.
template<StyleBits whenTrue, StyleBits whenFalse = StyleBits {}>
bool StoreFlag(AttributeBlock& block, Value const& value)
{
    // Both patterns are cleared whichever is set, so nothing of the former value remains.
    constexpr StyleBits both { whenTrue.style | whenFalse.style, whenTrue.exStyle | whenFalse.exStyle };
    return SetBits(block, both, value.Integer() ? whenTrue : whenFalse);
}

// One pattern of bits for each number from 0 on; a number beyond them has none.
template<Style... patterns>
bool StoreNumber(AttributeBlock& block, Value const& value)
{
    constexpr Style byNumber[] { patterns... };
    // As an unsigned number a negative value becomes very large, so one comparison catches both
    // ends of the range.
    auto const number = static_cast<std::uint64_t>(value.Integer());
    // All patterns together are cleared, then one is set. For TextCase, 2 removes ES_UPPERCASE and
    // sets ES_LOWERCASE, while 5 lies beyond the three patterns and leaves neither.
    return SetBits(
        block, { (patterns | ...) }, { number < std::size(byNumber) ? byNumber[number] : Style { 0 } });
}

// Above 0 are units, as old objects have them.
bool StoreTextSize(AttributeBlock& block, Value const& value)
{
    // The factor 72 / 96 turns pixels into points at 96 pixels to the inch.
    constexpr int pointsPerInch = 72, pixelsPerInch = 96;
    int const height = static_cast<int>(value.Integer());
    int const pixels = vmConvertUnits(std::max(height, 0), UnitCode::UnitsToPixelsDown);
    // The stored height is never above 0. Units that come to 16 pixels give 16 * 72 / 96 = 12 and
    // are stored as -12. Very small ones give at least 1, so -1, because 0 would no longer be a
    // size. Values of 0 or below are stored as they come.
    return Assign(
        block.font.height, height > 0 ? -std::max(MulDiv(pixels, pointsPerInch, pixelsPerInch), 1) : height);
}

bool StoreFaceName(AttributeBlock& block, Value const& value)
{
    // Windows keeps a face name in 32 characters including the closing null. A longer name is cut,
    // not refused.
    constexpr std::size_t longestName = 31;
    return Assign(block.font.face, std::string(CutAtCharacter(value.Text(), longestName)));
}

bool StorePitch(AttributeBlock& block, Value const& value)
{
    auto& both = block.font.pitchAndFamily;
    // Pitch and family share one number, as in the Windows LOGFONT. Only the three lowest bits are
    // replaced: 0x22 with pitch 1 becomes 0x21.
    return Assign(both, (both & 0xF8) | static_cast<int>(value.Integer() & 0x07));
}

bool StoreFamily(AttributeBlock& block, Value const& value)
{
    auto& both = block.font.pitchAndFamily;
    // The family goes into the upper four bits and the pitch stays: 0x12 with family 2 becomes
    // 0x22. Bit 3 belongs to neither mask and is cleared. StorePitch and StoreFamily can therefore
    // run in either order.
    return Assign(both, static_cast<int>(value.Integer() & 0x0F) << 4 | (both & 0x07));
}

bool StoreBorder(AttributeBlock& block, Value const& value)
{
    auto const number = value.Integer();
    // Border::raised marks the end of the accepted range; a border added after it would be stored
    // as none until this limit moves. Only the choice is kept here. Whether it shows is settled in
    // SettleStyles, together with hasBorder and resizable.
    bool const isKnown = number >= 0 && number <= static_cast<int>(Border::raised);
    return Assign(block.chosenBorder, isKnown ? static_cast<Border>(number) : Border::none);
}

constexpr auto across = UnitCode::UnitsToPixelsAcross, down = UnitCode::UnitsToPixelsDown;
using Block = AttributeBlock;

// The fallback for each kind, searched when the kind's own rows lack the property. These rows may
// touch only the block and its font, because kinds without an extension use them too. Text and
// Title share one field. The three border properties store no style bits, since the result depends
// on all of them.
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

// For the kinds made from the "Button" window class, which includes static text. BS_RIGHT has this
// meaning for buttons only, so edits and windows have their own pattern.
constexpr StyleBits rightToLeftButton { BS_RIGHT, WS_EX_RTLREADING };

// Properties that own their bits write them directly. TitleBar and WindowType only fill fields,
// because their bits overlap with other settings and are worked out in SettleWindow. PaletteWindow
// switches three bits as one.
constexpr AttributeRow windowRows[] = {
    { Property::ControlMenu, StoreFlag<StyleBits { WS_SYSMENU }> },
    { Property::MinBox, StoreFlag<StyleBits { WS_MINIMIZEBOX }> },
    { Property::MaxBox, StoreFlag<StyleBits { WS_MAXIMIZEBOX }> },
    { Property::HScrollBar, StoreFlag<StyleBits { WS_HSCROLL }> },
    { Property::VScrollBar, StoreFlag<StyleBits { WS_VSCROLL }> },
    { Property::RightToLeft, StoreFlag<StyleBits { 0, WS_EX_RIGHT }> },
    { Property::ClientEdge, StoreFlag<StyleBits { 0, WS_EX_CLIENTEDGE }> },
    { Property::PaletteWindow,
        StoreFlag<StyleBits { 0, WS_EX_TOPMOST | WS_EX_TOOLWINDOW | WS_EX_WINDOWEDGE }> },
    { Property::ContextHelp, StoreFlag<StyleBits { 0, WS_EX_CONTEXTHELP }> },
    { Property::TitleBar, Store<&WindowExtension::titleBar> },
    { Property::Center, Store<&WindowExtension::center> },
    { Property::MenuName, Store<&WindowExtension::menuName> },
    { Property::WindowType, Store<&WindowExtension::windowType> },
    { Property::WindowState, Store<&WindowExtension::windowState> },
    { Property::UnitsPerLine, Store<&WindowExtension::unitsPerLine> },
    { Property::LinesPerPage, Store<&WindowExtension::linesPerPage> },
    { Property::UnitsPerColumn, Store<&WindowExtension::unitsPerColumn> },
    { Property::ColumnsPerPage, Store<&WindowExtension::columnsPerPage> },
    { Property::ToolbarVisible, Store<&WindowExtension::toolbarVisible> },
    { Property::ToolbarAlignment, Store<&WindowExtension::toolbarAlignment> },
    { Property::ToolbarX, Store<&WindowExtension::toolbarX> },
    { Property::ToolbarY, Store<&WindowExtension::toolbarY> },
    { Property::ToolbarWidth, Store<&WindowExtension::toolbarWidth> },
    { Property::ToolbarHeight, Store<&WindowExtension::toolbarHeight> },
};

// Default is no bit of its own: SettleCommandButton turns it into the button type.
constexpr AttributeRow commandButtonRows[] = {
    { Property::Cancel, Store<&ButtonExtension::isCancel> },
    { Property::Default, Store<&ButtonExtension::isDefault> },
};

// Checked and ThirdState reach the window by message, through TellCheckBox. Automatic and
// ThreeState together choose the button type in SettleCheckBox.
constexpr AttributeRow checkBoxRows[] = {
    { Property::Checked, Store<&CheckBoxExtension::checked>, WindowNeed::content },
    { Property::ThirdState, Store<&CheckBoxExtension::thirdState>, WindowNeed::content },
    { Property::Automatic, Store<&CheckBoxExtension::automatic> },
    { Property::ThreeState, Store<&CheckBoxExtension::threeState> },
    { Property::LeftText, StoreFlag<StyleBits { BS_LEFTTEXT }> },
    { Property::RightToLeft, StoreFlag<rightToLeftButton> },
};

// Serves StaticHyperlink as well, hence the URL. A row for a property that a type does not have
// does no harm, as KnownKind starts from the properties of the type.
constexpr AttributeRow staticTextRows[] = {
    { Property::Alignment, Store<&StaticTextExtension::alignment>, WindowNeed::repaint },
    { Property::FillPattern, Store<&StaticTextExtension::fillPattern>, WindowNeed::repaint },
    { Property::BorderColor, Store<&StaticTextExtension::borderColor>, WindowNeed::styles },
    { Property::FocusRectangle, Store<&StaticTextExtension::focusRectangle>, WindowNeed::repaint },
    { Property::disabledlook, Store<&StaticTextExtension::disabledLook>, WindowNeed::repaint },
    { Property::URL, Store<&StaticTextExtension::url> },
    { Property::RightToLeft, StoreFlag<rightToLeftButton> },
};

// HideSelection is the reverse of its style: ES_NOHIDESEL is set when the value is false.
constexpr AttributeRow singleLineEditRows[] = {
    { Property::AutoHScroll, StoreFlag<StyleBits { ES_AUTOHSCROLL }> },
    { Property::Password, StoreFlag<StyleBits { ES_PASSWORD }> },
    { Property::TextCase, StoreNumber<0, ES_UPPERCASE, ES_LOWERCASE> },
    { Property::HideSelection, StoreFlag<StyleBits {}, StyleBits { ES_NOHIDESEL }> },
    { Property::RightToLeft, StoreFlag<StyleBits { 0, WS_EX_RIGHT | WS_EX_RTLREADING }> },
    { Property::Limit, Store<&SingleLineEditExtension::limit>, WindowNeed::content },
    { Property::DisplayOnly, Store<&SingleLineEditExtension::displayOnly> },
};

using RichText = RichTextEditExtension;
// The scroll bars are style bits and the back colour goes into the block's shared field. The other
// rows fill the extension and ask for a new window.
constexpr AttributeRow richTextEditRows[] = {
    { Property::Init_HScrollBar, StoreFlag<StyleBits { WS_HSCROLL }> },
    { Property::Init_VScrollBar, StoreFlag<StyleBits { WS_VSCROLL }> },
    { Property::Init_BackColor, Store<&Block::backColor>, WindowNeed::repaint },
    { Property::Init_DocumentName, Store<&RichText::documentName>, WindowNeed::newWindow },
    { Property::Init_InputFieldBackColor, Store<&RichText::inputFieldBackColor>, WindowNeed::newWindow },
    { Property::Init_Modified, Store<&RichText::modified>, WindowNeed::newWindow },
    { Property::Init_DisplayOnly, Store<&RichText::displayOnly>, WindowNeed::newWindow },
    { Property::Init_PicturesAsFrame, Store<&RichText::picturesAsFrame>, WindowNeed::newWindow },
    { Property::Init_ReturnsVisible, Store<&RichText::returnsVisible>, WindowNeed::newWindow },
    { Property::Init_SpacesVisible, Store<&RichText::spacesVisible>, WindowNeed::newWindow },
    { Property::Init_TabsVisible, Store<&RichText::tabsVisible>, WindowNeed::newWindow },
    { Property::Init_InputFieldsVisible, Store<&RichText::inputFieldsVisible>, WindowNeed::newWindow },
    { Property::Init_InputFieldNamesVisible, Store<&RichText::inputFieldNamesVisible>,
        WindowNeed::newWindow },
    { Property::Init_RulerBar, Store<&RichText::rulerBar>, WindowNeed::newWindow },
    { Property::Init_TabBar, Store<&RichText::tabBar>, WindowNeed::newWindow },
    { Property::Init_ToolBar, Store<&RichText::toolBar>, WindowNeed::newWindow },
    { Property::Init_HeaderFooter, Store<&RichText::headerFooter>, WindowNeed::newWindow },
    { Property::Init_PopMenu, Store<&RichText::popMenu>, WindowNeed::newWindow },
    { Property::Init_UndoDepth, Store<&RichText::undoDepth>, WindowNeed::newWindow },
    { Property::Init_LeftMargin, Store<&RichText::leftMargin>, WindowNeed::newWindow },
    { Property::Init_TopMargin, Store<&RichText::topMargin>, WindowNeed::newWindow },
    { Property::Init_RightMargin, Store<&RichText::rightMargin>, WindowNeed::newWindow },
    { Property::Init_BottomMargin, Store<&RichText::bottomMargin>, WindowNeed::newWindow },
};

// The end points share the fields of position and size: EndX goes into width and EndY into height.
// No difference is taken, so for a shape with these properties the two hold the end itself, not an
// extent.
constexpr AttributeRow shapeRows[] = {
    { Property::LineThickness, StorePixels<&ShapeExtension::thickness, down>, WindowNeed::repaint },
    { Property::LineStyle, Store<&ShapeExtension::lineStyle>, WindowNeed::repaint },
    { Property::LineColor, Store<&ShapeExtension::lineColor>, WindowNeed::repaint },
    { Property::FillColor, Store<&ShapeExtension::fillColor>, WindowNeed::repaint },
    { Property::FillPattern, Store<&ShapeExtension::fillPattern>, WindowNeed::repaint },
    { Property::CornerHeight, StorePixels<&ShapeExtension::cornerHeight, down>, WindowNeed::repaint },
    { Property::CornerWidth, StorePixels<&ShapeExtension::cornerWidth, across>, WindowNeed::repaint },
    { Property::BeginX, StorePixels<&Block::x, across>, WindowNeed::place },
    { Property::BeginY, StorePixels<&Block::y, down>, WindowNeed::place },
    { Property::EndX, StorePixels<&Block::width, across>, WindowNeed::place },
    { Property::EndY, StorePixels<&Block::height, down>, WindowNeed::place },
};

// One signature for all extensions, so that a ControlKind can hold any of them as a plain function
// pointer.
template<class Extension>
ControlExtension Make()
{
    return Extension {};
}

// Works out afresh the window bits that depend on several fields. It can run any number of times
// with the same result, because it first clears what it may set.
void SettleWindow(AttributeBlock& block)
{
    auto const& window = block.As<WindowExtension>();
    // Indexed by windowType; 0 is an overlapped window, which has no bit.
    constexpr Style byType[] = { 0, WS_CHILD, WS_POPUP, WS_POPUP };
    auto const type = static_cast<std::size_t>(window.windowType);
    // Set whatever BorderStyle was stored. SettleStyles reads it after this hook has run.
    block.chosenBorder = Border::box;
    // WS_CAPTION contains WS_BORDER, so that one is cleared here as well and can be set again
    // below from hasBorder.
    block.style &= ~(WS_CHILD | WS_POPUP | WS_CAPTION | WS_THICKFRAME);
    // A type beyond the table counts as overlapped. Type 1 with a border and neither title bar nor
    // resizing ends up with WS_CHILD and WS_BORDER out of this group.
    block.style |= type < std::size(byType) ? byType[type] : Style { 0 };
    block.style |= window.titleBar ? WS_CAPTION : Style { 0 };
    block.style |= block.hasBorder ? WS_BORDER : Style { 0 };
    block.style |= block.resizable ? WS_THICKFRAME : Style { 0 };
}

void SetButtonType(AttributeBlock& block, Style type)
{
    // The button type is a number in the lowest four bits and not a set of flags, so the old one
    // must go first: BS_CHECKBOX (2) combined with BS_3STATE (5) would give 7, a group box. Bits
    // above the mask, such as BS_LEFTTEXT, stay.
    block.style = (block.style & ~Style { BS_TYPEMASK }) | type;
}

void SettleCommandButton(AttributeBlock& block)
{
    SetButtonType(block, block.As<ButtonExtension>().isDefault ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON);
}

void SettleCheckBox(AttributeBlock& block)
{
    auto const& box = block.As<CheckBoxExtension>();
    // With the automatic types Windows changes the mark itself at a click; with the others that is
    // left to the program.
    SetButtonType(block,
        box.threeState ? (box.automatic ? BS_AUTO3STATE : BS_3STATE)
                       : (box.automatic ? BS_AUTOCHECKBOX : BS_CHECKBOX));
}

void TellCheckBox(AttributeBlock const& block)
{
    auto const& box = block.As<CheckBoxExtension>();
    // The mark is not part of the window style, so it has to be sent to a window that exists
    // already. Checked wins when ThirdState is set as well.
    SendMessage(block.window, BM_SETCHECK,
        box.checked          ? BST_CHECKED
            : box.thirdState ? BST_INDETERMINATE
                             : BST_UNCHECKED);
}

void TellSingleLineEdit(AttributeBlock const& block)
{
    // The limit is not a style either. To an edit control a limit of 0 means its greatest length,
    // not that nothing may be typed.
    SendMessage(block.window, EM_LIMITTEXT, block.As<SingleLineEditExtension>().limit);
}

constexpr Style child = WS_CHILD | WS_CLIPSIBLINGS;
// An owner-drawn button: Windows leaves the painting to the program. The object is shared by two
// types in the table below.
constexpr ControlKind staticText { "Button", child | BS_OWNERDRAW, Frame::byBorder, staticTextRows,
    Make<StaticTextExtension> };
// Without a window class, so SettleStyles leaves its WS_EX_TRANSPARENT bit alone, and as its frame
// is not set to byBorder here, a border is not meant to add bits.
constexpr ControlKind shape { .rows = shapeRows, .makeExtension = Make<ShapeExtension> };
constexpr ControlKind withoutFace {};
constexpr ControlKind box { "Button", child | BS_OWNERDRAW, Frame::byBorder }; // shows the control's name

// Types that are not listed get a stand-by kind from FindKind. Most entries are filled by
// position, so a field put into the middle of ControlKind would shift the values after it.
constexpr std::pair<TypeCode, ControlKind> kinds[] = {
    { SystemType::Window,
        { .style = WS_CLIPSIBLINGS | WS_CLIPCHILDREN,
            .rows = windowRows,
            .makeExtension = Make<WindowExtension>,
            .settleStyles = SettleWindow } },
    { SystemType::CommandButton,
        { "Button", child, Frame::none, commandButtonRows, Make<ButtonExtension>, SettleCommandButton } },
    { SystemType::CheckBox,
        { "Button", child, Frame::none, checkBoxRows, Make<CheckBoxExtension>, SettleCheckBox,
            WindowNeed::styles, TellCheckBox } },
    { SystemType::StaticText, staticText },
    { SystemType::StaticHyperlink, staticText },
    { SystemType::SingleLineEdit,
        { "Edit", child, Frame::byBorder, singleLineEditRows, Make<SingleLineEditExtension>, nullptr,
            WindowNeed::newWindow, TellSingleLineEdit } },
    { SystemType::RichTextEdit,
        { "Edit", child | ES_MULTILINE, Frame::byBorder, richTextEditRows, Make<RichTextEditExtension>,
            nullptr, WindowNeed::newWindow } },
    { SystemType::Line, shape },
    { SystemType::Oval, shape },
    { SystemType::Rectangle, shape },
    { SystemType::RoundRectangle, shape },
};

ControlKind const& FindKind(TypeCode type)
{
    auto const* const found = std::ranges::find(kinds, type, &std::pair<TypeCode, ControlKind>::first);
    if (found != std::end(kinds))
        return found->second;
    // A visual control without an entry of its own still gets a window, the owner-drawn box.
    // Anything else gets a kind with neither window class nor rows.
    return DescendsFrom(type, SystemType::VisualControl) ? box : withoutFace;
}

// Null when no row fits. The word noProperty is in none of the tables, so it gives null as well.
AttributeRow const* FindRow(std::span<AttributeRow const> rows, PropertyWord word)
{
    auto const found = std::ranges::find(rows, word, &AttributeRow::property);
    return found == rows.end() ? nullptr : &*found;
}

}

KnownKind::KnownKind(TypeCode code)
    : kind(FindKind(code))
    , type(code)
{
    defaults.typeCode = type;
    defaults.style = kind.style;
    // Must come before the loop, where the store functions of the kind's own rows write into the
    // extension.
    if (kind.makeExtension)
        defaults.extension = kind.makeExtension();
    // Adds one row for each property, null where nothing is stored, so that positions in `rows`
    // stay in step with the property list of the type. The list can have gaps, which count as
    // noProperty.
    for (auto const* property : PropertiesOf(type)) {
        auto const word = property ? FindPropertyWord(property->name) : noProperty;
        auto const* row = FindRow(kind.rows, word);
        // The kind's own row goes before the shared one, so a kind can store a common property in
        // its own way.
        rows.push_back(row ? row : FindRow(sharedRows, word));
        // The Control property holds the children and is no attribute: its field is remembered and
        // no default is stored. For the others a row implies a property, as a gap has found none,
        // so the default can be read without another test.
        if (word == Property::Control)
            childrenField = property->field;
        else if (rows.back())
            rows.back()->store(defaults, DefaultValue(*property));
    }
    // Only now are all defaults in place; settling earlier would use values that a later property
    // still changes.
    SettleStyles(defaults);
}

AttributeRow const* KnownKind::RowOf(PropertyWord word) const
{
    // Goes through the properties of the type, so the result is null for a property that the type
    // lacks, even if the shared rows know it.
    auto const* property = FindProperty(type, word);
    return property ? RowOfField(property->field) : nullptr;
}

void KnownKind::SettleStyles(AttributeBlock& block) const
{
    // The hook goes first because it may set chosenBorder, which is read next.
    if (kind.settleStyles)
        kind.settleStyles(block);
    // No border wins over everything, and resizing wins over the chosen style: a raised border on
    // a resizable control becomes Border::resize, and Border::none once hasBorder is false.
    block.borderStyle = !block.hasBorder ? Border::none
        : block.resizable                ? Border::resize
                                         : block.chosenBorder;
    // Only kinds framed by their border turn the result into style bits. For the others
    // borderStyle is just information.
    if (kind.frame == Frame::byBorder) {
        block.style = vmBorderStyle(block.style, block.borderStyle);
        block.exStyle = vmBorderExStyle(block.exStyle, block.borderStyle);
    }
    // The bit is cleared each time and set only while ShowsGround holds, so it goes away when that
    // changes. Kinds without a window class, windows and shapes among them, are passed over.
    if (!kind.windowClass.empty())
        SetBits(block, { 0, WS_EX_TRANSPARENT }, { 0, ShowsGround(block) ? WS_EX_TRANSPARENT : Style { 0 } });
}

KnownKind const& KindOf(TypeCode type)
{
    // A std::map does not move its elements when others are added, so a reference handed out
    // earlier stays good to the end of the program. Since all blocks of a type share one
    // KnownKind, it is given out as const.
    static std::map<TypeCode, KnownKind> known;
    auto const found = known.find(type);
    return found != known.end() ? found->second : known.emplace(type, type).first->second;
}
