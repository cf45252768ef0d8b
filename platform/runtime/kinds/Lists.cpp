#include "platform/runtime/AttributeStores.h"
#include "platform/windows/Painting.h"

#include <algorithm>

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

constexpr AttributeRow dropDownListRows[] = {
    { Property::HScrollBar, StoreFlag<StyleBits { WS_HSCROLL }> },
    { Property::VScrollBar, StoreFlag<StyleBits { WS_VSCROLL }> },
    { Property::AutoHScroll, StoreFlag<StyleBits { CBS_AUTOHSCROLL }> },
    { Property::Sorted, StoreFlag<StyleBits { CBS_SORT }> },
    { Property::AllowEdit, Store<&ListExtension::allowEdit> },
    { Property::ShowList, Store<&ListExtension::showList> },
    { Property::RightToLeft, StoreFlag<rightToLeftList> },
    { Property::Limit, Store<&ListExtension::limit>, WindowNeed::content },
    { Property::Item, Store<&ListExtension::items>, WindowNeed::content },
};

void SettleDropDownList(AttributeBlock& block)
{
    auto& list = block.As<ListExtension>();
    list.dropsDown = !list.showList;
    Style const kind = list.showList ? CBS_SIMPLE : list.allowEdit ? CBS_DROPDOWN : CBS_DROPDOWNLIST;
    SetBits(block, { CBS_DROPDOWNLIST }, { kind });
}

void Refill(AttributeBlock const& block, unsigned clear, unsigned add)
{
    SendMessage(block.window, clear);
    for (auto const& item : block.As<ListExtension>().items)
        SendMessage(block.window, add, 0, item.c_str());
}

void TellListBox(AttributeBlock const& block)
{
    auto const& stops = block.As<ListExtension>().tabStops;
    SendMessage(block.window, LB_SETTABSTOPS, stops.size(), stops.data());
    Refill(block, LB_RESETCONTENT, LB_ADDSTRING);
}

void TellDropDownList(AttributeBlock const& block)
{
    SendMessage(block.window, CB_LIMITTEXT, block.As<ListExtension>().limit);
    Refill(block, CB_RESETCONTENT, CB_ADDSTRING);
    SetWindowText(block.window, block.text); // it went with the items
}

// It can be scrolled sideways as far as its widest entry reaches.
void FitExtent(AttributeBlock const& block)
{
    WindowContext context(block.window);
    SelectObject(context, ControlFont(block.font));
    int widest = 0;
    for (auto const& item : block.As<ListExtension>().items) {
        Rect needed;
        DrawText(context, item, needed, DT_CALCRECT | DT_EXPANDTABS | DT_NOPREFIX);
        widest = std::max(widest, needed.Width());
    }
    SendMessage(block.window, LB_SETHORIZONTALEXTENT, widest);
}

constexpr KindRow rows[] = {
    { SystemType::ListBox,
        { .windowClass = "ListBox",
            .style = childStyle | LBS_NOTIFY | LBS_USETABSTOPS | LBS_NOINTEGRALHEIGHT,
            .frame = Frame::byBorder,
            .rows = listBoxRows,
            .makeExtension = Make<ListExtension>,
            .newStyles = WindowNeed::newWindow,
            .tellWindow = TellListBox,
            .startWindow = FitExtent } },
    { SystemType::DropDownListBox,
        { .windowClass = "ComboBox",
            .style = childStyle | CBS_NOINTEGRALHEIGHT,
            .frame = Frame::byBorder,
            .rows = dropDownListRows,
            .makeExtension = Make<ListExtension>,
            .settleStyles = SettleDropDownList,
            .newStyles = WindowNeed::newWindow,
            .tellWindow = TellDropDownList } },
};
KindTable const table(rows);

}
