#include "platform/drawing/ImageList.h"
#include "platform/runtime/controls/AttributeStores.h"
#include "platform/windows/OwnStyles.h"
#include "platform/windows/Painting.h"

#include <algorithm>

namespace {

constexpr StyleBits rightToLeftList { 0, WS_EX_RIGHT | WS_EX_RTLREADING | WS_EX_LEFTSCROLLBAR };

template<auto member>
constexpr auto StorePictures = StoreIn<&ListExtension::pictures, member>;

// Both tables serve kinds with and without pictures.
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
    { Property::ItemPictureIndex, Store<&ListExtension::itemPictures>, WindowNeed::content },
    { Property::PictureName, StorePictures<&PictureNames::names>, WindowNeed::content },
    { Property::PictureWidth, StorePictures<&PictureNames::width>, WindowNeed::content },
    { Property::PictureHeight, StorePictures<&PictureNames::height>, WindowNeed::content },
    { Property::PictureMaskColor, StorePictures<&PictureNames::maskColor>, WindowNeed::content },
};

constexpr AttributeRow dropDownListRows[] = {
    { Property::HScrollBar, StoreFlag<StyleBits { WS_HSCROLL }> },
    { Property::VScrollBar, StoreFlag<StyleBits { WS_VSCROLL }> },
    { Property::AutoHScroll, StoreFlag<StyleBits { CBS_AUTOHSCROLL }, StyleBits { CBS_FIXEDTEXT }> },
    { Property::Sorted, StoreFlag<StyleBits { CBS_SORT }> },
    { Property::AllowEdit, Store<&ListExtension::allowEdit> },
    { Property::ShowList, Store<&ListExtension::showList> },
    { Property::RightToLeft, StoreFlag<rightToLeftList> },
    { Property::Limit, Store<&ListExtension::limit>, WindowNeed::content },
    { Property::Item, Store<&ListExtension::items>, WindowNeed::content },
    { Property::ItemPictureIndex, Store<&ListExtension::itemPictures>, WindowNeed::content },
    { Property::PictureName, StorePictures<&PictureNames::names>, WindowNeed::content },
    { Property::PictureWidth, StorePictures<&PictureNames::width>, WindowNeed::content },
    { Property::PictureHeight, StorePictures<&PictureNames::height>, WindowNeed::content },
    { Property::PictureMaskColor, StorePictures<&PictureNames::maskColor>, WindowNeed::content },
};

void SettleListBox(AttributeBlock& block) { block.As<ListExtension>().pictures.Find(block.runtime); }

void SettleDropDownList(AttributeBlock& block)
{
    auto& list = block.As<ListExtension>();
    list.pictures.Find(block.runtime);
    list.dropsDown = !list.showList;
    Style const kind = list.showList ? CBS_SIMPLE : list.allowEdit ? CBS_DROPDOWN : CBS_DROPDOWNLIST;
    SetBits(block, { CBS_DROPDOWNLIST }, { kind });
}

template<class Box>
void Refill(Box box, ListExtension const& list)
{
    box.Clear();
    box.SetPictures(list.pictures.Images());
    for (std::size_t i = 0; i < list.items.size(); ++i) {
        int const row = box.Add(list.items[i]);
        if (i < list.itemPictures.size())
            box.SetPicture(row, list.itemPictures[i] - 1);
    }
}

void TellListBox(AttributeBlock const& block)
{
    auto const& list = block.As<ListExtension>();
    ListBox const box(block.window);
    box.SetTabStops(list.tabStops);
    Refill(box, list);
}

void TellDropDownList(AttributeBlock const& block)
{
    auto const& list = block.As<ListExtension>();
    ComboBox const box(block.window);
    box.LimitText(list.limit);
    Refill(box, list);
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
    int const pictures = GetImageSize(block.As<ListExtension>().pictures.Images()).width;
    ListBox(block.window).SetExtent(widest + pictures);
}

constexpr ControlKind listBox { .windowClass = "ListBox",
    .style = childStyle | LBS_NOTIFY | LBS_USETABSTOPS | LBS_NOINTEGRALHEIGHT,
    .frame = Frame::byBorder,
    .rows = listBoxRows,
    .makeExtension = Make<ListExtension>,
    .settleStyles = SettleListBox,
    .newStyles = WindowNeed::newWindow,
    .tellWindow = TellListBox,
    .startWindow = FitExtent };

constexpr ControlKind dropDownList { .windowClass = "ComboBox",
    .style = childStyle | CBS_NOINTEGRALHEIGHT | CBS_OWNBORDER,
    .frame = Frame::byBorder,
    .rows = dropDownListRows,
    .makeExtension = Make<ListExtension>,
    .settleStyles = SettleDropDownList,
    .newStyles = WindowNeed::newWindow,
    .tellWindow = TellDropDownList };

constexpr KindRow rows[] = {
    { SystemType::ListBox, listBox },
    { SystemType::PictureListBox, listBox },
    { SystemType::DropDownListBox, dropDownList },
    { SystemType::DropDownPictureListBox, dropDownList },
};
KindTable const table(rows);

}
