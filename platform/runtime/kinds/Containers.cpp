#include "platform/runtime/controls/AttributeStores.h"
#include "platform/windows/Painting.h"
#include "platform/windows/TabControl.h"

namespace {

// User objects

constexpr AttributeRow userObjectRows[] = {
    { Property::ObjectType, Store<&UserObjectExtension::isExternal>, WindowNeed::repaint },
    { Property::ClassName, Store<&UserObjectExtension::className>, WindowNeed::repaint },
    { Property::LibraryName, Store<&UserObjectExtension::libraryName>, WindowNeed::repaint },
    { Property::Style, Store<&UserObjectExtension::windowStyle>, WindowNeed::repaint },
    { Property::HScrollBar, StoreFlag<StyleBits { WS_HSCROLL }> },
    { Property::VScrollBar, StoreFlag<StyleBits { WS_VSCROLL }> },
    { Property::UnitsPerLine, Store<&UserObjectExtension::unitsPerLine> },
    { Property::LinesPerPage, Store<&UserObjectExtension::linesPerPage> },
    { Property::UnitsPerColumn, Store<&UserObjectExtension::unitsPerColumn> },
    { Property::ColumnsPerPage, Store<&UserObjectExtension::columnsPerPage> },
    { Property::TabTextColor, Store<&UserObjectExtension::tabTextColor> },
    { Property::TabBackColor, Store<&UserObjectExtension::tabBackColor> },
    { Property::PictureName, Store<&UserObjectExtension::pictureName> },
    { Property::PictureMaskColor, Store<&UserObjectExtension::pictureMaskColor> },
    { Property::FlickhintText, Store<&UserObjectExtension::flickhintText> },
};

// Code of other libraries never runs only to show what it would look like.
void DrawPlaceholder(AttributeBlock const& block, DrawItemStruct const& item)
{
    auto const& own = block.As<UserObjectExtension>();
    auto& context = *item.context;
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    FrameRect(context, item.rect, GetSysColorBrush(COLOR_BTNSHADOW));
    Rect text = item.rect.Inflated(-4, -2);
    auto const shown
        = (own.className.empty() ? block.name : own.className) + "\n" + std::to_string(own.windowStyle);
    DrawText(context, shown, text, DT_NOPREFIX);
}

void DrawUserObject(AttributeBlock const& block, DrawItemStruct const& item)
{
    if (block.As<UserObjectExtension>().isExternal)
        return DrawPlaceholder(block, item);
    vmDrawBelowControls(block.children, *item.context);
}

void SettleContainer(AttributeBlock& block) { SetBits(block, {}, { 0, WS_EX_CONTROLPARENT }); }

// Tabs

template<unsigned whenTrue, unsigned whenFalse = 0>
bool StoreLook(AttributeBlock& block, Value const& value)
{
    auto& look = block.As<TabExtension>().look;
    return Assign(look, (look & ~(whenTrue | whenFalse)) | (value.Integer() ? whenTrue : whenFalse));
}

template<unsigned... patterns>
bool StoreLookNumber(AttributeBlock& block, Value const& value)
{
    constexpr unsigned byNumber[] { patterns... };
    auto const number = static_cast<std::uint64_t>(value.Integer());
    auto& look = block.As<TabExtension>().look;
    return Assign(look, (look & ~(patterns | ...)) | (number < std::size(byNumber) ? byNumber[number] : 0U));
}

constexpr auto content = WindowNeed::content;
constexpr AttributeRow tabRows[] = {
    { Property::TabPosition,
        StoreLookNumber<0, TabLook::Bottom, TabLook::Left, TabLook::Right, TabLook::TopBottom,
            TabLook::LeftRight, TabLook::TopBottom | TabLook::Reversed,
            TabLook::LeftRight | TabLook::Reversed>,
        content },
    { Property::Alignment, StoreLookNumber<TabLook::AtLeft, 0, TabLook::AtRight>, content },
    { Property::Multiline, StoreLook<TabLook::Multiline>, content },
    { Property::FixedWidth, StoreLook<TabLook::FixedWidth>, content },
    { Property::RaggedRight, StoreLook<TabLook::RaggedRight>, content },
    { Property::FocusOnButtonDown, StoreLook<TabLook::FocusOnButtonDown>, content },
    { Property::Flickhints, StoreLook<TabLook::Flickhints>, content },
    { Property::ShowText, StoreLook<0, TabLook::NoText>, content },
    { Property::ShowPicture, StoreLook<0, TabLook::NoPicture>, content },
    { Property::BoldSelectedText, StoreLook<TabLook::BoldSelectedText>, content },
    { Property::PerpendicularText, StoreLook<TabLook::PerpendicularText>, content },
    { Property::PictureOnRight, StoreLook<TabLook::PictureOnRight>, content },
    { Property::SelectedTab, Store<&TabExtension::selectedTab> },
    { Property::CreateOnDemand, Store<&TabExtension::createOnDemand> },
};

void TellTab(AttributeBlock const& block) { TabView(block.window).SetLook(block.As<TabExtension>().look); }

constexpr KindRow rows[] = {
    { SystemType::UserObject,
        { .windowClass = "kvudo390",
            .style = childStyle | WS_CLIPCHILDREN,
            .frame = Frame::byBorder,
            .rows = userObjectRows,
            .makeExtension = Make<UserObjectExtension>,
            .settleStyles = SettleContainer,
            .draw = DrawUserObject } },
    { SystemType::Tab,
        { .windowClass = tabClass,
            .style = childStyle | WS_CLIPCHILDREN,
            .rows = tabRows,
            .makeExtension = Make<TabExtension>,
            .settleStyles = SettleContainer,
            .tellWindow = TellTab } },
};
KindTable const table(rows);

}
