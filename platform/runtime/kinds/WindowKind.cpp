/*
 * Describes the top window kind: rows turn some properties straight into style bits and keep the
 * others in the WindowExtension. SettleWindow then works out the styles that depend on several
 * stored values at once, such as type, title bar and border, so it has to run after the rows have
 * stored them.
 */
#include "platform/runtime/controls/AttributeStores.h"

namespace {

// In StyleBits the first number holds ordinary styles and the second extended ones, hence the
// leading 0 before each WS_EX value.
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

void SettleWindow(AttributeBlock& block)
{
    auto const& window = block.As<WindowExtension>();
    // The place in this list is the number of the window type: 1 gives WS_CHILD, 2 and 3 give
    // WS_POPUP. Type 0 and a number past the end, such as 7, add no bit.
    constexpr Style byType[] = { 0, WS_CHILD, WS_POPUP, WS_POPUP };
    auto const type = static_cast<std::size_t>(window.windowType);
    block.chosenBorder = Border::box;
    // Old bits are cleared first, so settling again after a change leaves nothing behind.
    // WS_CAPTION contains WS_BORDER, so this clears the border too, and the border has to be added
    // again below. For the same reason a window with a title bar gets WS_BORDER even when
    // hasBorder is false.
    block.style &= ~(WS_CHILD | WS_POPUP | WS_CAPTION | WS_THICKFRAME);
    block.style |= type < std::size(byType) ? byType[type] : Style { 0 };
    block.style |= window.titleBar ? WS_CAPTION : Style { 0 };
    block.style |= block.hasBorder ? WS_BORDER : Style { 0 };
    block.style |= block.resizable ? WS_THICKFRAME : Style { 0 };
}

constexpr KindRow rows[] = {
    { SystemType::Window,
        { .style = WS_CLIPSIBLINGS | WS_CLIPCHILDREN,
            .rows = windowRows,
            .makeExtension = Make<WindowExtension>,
            .settleStyles = SettleWindow } },
};
KindTable const table(rows);

}
