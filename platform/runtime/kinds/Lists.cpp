#include "platform/runtime/AttributeStores.h"

namespace {

constexpr StyleBits rightToLeftList { 0, WS_EX_RIGHT | WS_EX_RTLREADING | WS_EX_LEFTSCROLLBAR };

constexpr AttributeRow listBoxRows[] = {
    { Property::HScrollBar, StoreFlag<StyleBits { WS_HSCROLL }> },
    { Property::VScrollBar, StoreFlag<StyleBits { WS_VSCROLL }> },
    { Property::DisableNoScroll, StoreFlag<StyleBits { LBS_DISABLENOSCROLL }> },
    { Property::Sorted, StoreFlag<StyleBits { LBS_SORT }> },
    { Property::MultiSelect, StoreFlag<StyleBits { LBS_MULTIPLESEL }> },
    { Property::ExtendedSelect, StoreFlag<StyleBits { LBS_EXTENDEDSEL }> },
    { Property::RightToLeft, StoreFlag<rightToLeftList> },
    { Property::TabStop, Store<&ListExtension::tabStops>, WindowNeed::content },
    { Property::Item, Store<&ListExtension::items>, WindowNeed::content },
};

void TellListBox(AttributeBlock const& block)
{
    auto const& list = block.As<ListExtension>();
    SendMessage(block.window, LB_SETTABSTOPS, list.tabStops.size(), list.tabStops.data());
    SendMessage(block.window, LB_RESETCONTENT);
    for (auto const& item : list.items)
        SendMessage(block.window, LB_ADDSTRING, 0, item.c_str());
}

constexpr KindRow rows[] = {
    { SystemType::ListBox,
        { "ListBox", childStyle | LBS_NOTIFY | LBS_USETABSTOPS | LBS_NOINTEGRALHEIGHT, Frame::byBorder,
            listBoxRows, Make<ListExtension>, nullptr, WindowNeed::newWindow, TellListBox } },
};
KindTable const table(rows);

}
