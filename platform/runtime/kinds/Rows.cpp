#include "platform/runtime/controls/AttributeStores.h"
#include "platform/windows/ListView.h"
#include "platform/windows/TreeView.h"

#include <array>

namespace {

using List = ListViewExtension;
using Tree = TreeViewExtension;

template<Style bit>
bool StoreExtended(AttributeBlock& block, Value const& value)
{
    auto& extended = block.As<List>().extendedStyle;
    return Assign(extended, value.Integer() ? extended | bit : extended & ~bit);
}

constexpr AttributeRow listViewRows[] = {
    { Property::View, StoreNumber<LVS_ICON, LVS_REPORT, LVS_SMALLICON, LVS_LIST> },
    { Property::AutoArrange, StoreFlag<StyleBits { LVS_AUTOARRANGE }> },
    { Property::ButtonHeader, StoreFlag<StyleBits {}, StyleBits { LVS_NOSORTHEADER }> },
    { Property::EditLabels, StoreFlag<StyleBits { LVS_EDITLABELS }> },
    { Property::ExtendedSelect, StoreFlag<StyleBits {}, StyleBits { LVS_SINGLESEL }> },
    { Property::ShowHeader, StoreFlag<StyleBits {}, StyleBits { LVS_NOCOLUMNHEADER }> },
    { Property::LabelWrap, StoreFlag<StyleBits {}, StyleBits { LVS_NOLABELWRAP }> },
    { Property::Scrolling, StoreFlag<StyleBits {}, StyleBits { LVS_NOSCROLL }> },
    { Property::HideSelection, StoreFlag<StyleBits {}, StyleBits { LVS_SHOWSELALWAYS }> },
    { Property::SortType, StoreNumber<0, LVS_SORTASCENDING, LVS_SORTDESCENDING> },
    { Property::RightToLeft, StoreFlag<StyleBits { 0, WS_EX_RTLREADING }> },
    { Property::Gridlines, StoreExtended<LVS_EX_GRIDLINES>, WindowNeed::content },
    { Property::Checkboxes, StoreExtended<LVS_EX_CHECKBOXES>, WindowNeed::content },
    { Property::TrackSelect, StoreExtended<LVS_EX_TRACKSELECT>, WindowNeed::content },
    { Property::HeaderDragDrop, StoreExtended<LVS_EX_HEADERDRAGDROP>, WindowNeed::content },
    { Property::FullRowSelect, StoreExtended<LVS_EX_FULLROWSELECT>, WindowNeed::content },
    { Property::OneClickActivate, StoreExtended<LVS_EX_ONECLICKACTIVATE>, WindowNeed::content },
    { Property::TwoClickActivate, StoreExtended<LVS_EX_TWOCLICKACTIVATE>, WindowNeed::content },
    { Property::UnderlineHot, StoreExtended<LVS_EX_UNDERLINEHOT>, WindowNeed::content },
    { Property::UnderlineCold, StoreExtended<LVS_EX_UNDERLINECOLD>, WindowNeed::content },
    { Property::DeleteItems, Store<&List::deleteItems> },
    { Property::FixedLocations, Store<&List::fixedLocations> },
    { Property::Item, Store<&List::items>, WindowNeed::content },
    { Property::ItemPictureIndex, Store<&List::itemPictures>, WindowNeed::content },
    { Property::LargePictureName, StoreIn<&List::large, &PictureNames::names>, WindowNeed::content },
    { Property::LargePictureWidth, StoreIn<&List::large, &PictureNames::width>, WindowNeed::content },
    { Property::LargePictureHeight, StoreIn<&List::large, &PictureNames::height>, WindowNeed::content },
    { Property::LargePictureMaskColor, StoreIn<&List::large, &PictureNames::maskColor>, WindowNeed::content },
    { Property::SmallPictureName, StoreIn<&List::small, &PictureNames::names>, WindowNeed::content },
    { Property::SmallPictureWidth, StoreIn<&List::small, &PictureNames::width>, WindowNeed::content },
    { Property::SmallPictureHeight, StoreIn<&List::small, &PictureNames::height>, WindowNeed::content },
    { Property::SmallPictureMaskColor, StoreIn<&List::small, &PictureNames::maskColor>, WindowNeed::content },
    { Property::StatePictureName, StoreIn<&List::states, &PictureNames::names>, WindowNeed::content },
    { Property::StatePictureWidth, StoreIn<&List::states, &PictureNames::width>, WindowNeed::content },
    { Property::StatePictureHeight, StoreIn<&List::states, &PictureNames::height>, WindowNeed::content },
    { Property::StatePictureMaskColor, StoreIn<&List::states, &PictureNames::maskColor>,
        WindowNeed::content },
};

constexpr AttributeRow treeViewRows[] = {
    { Property::HasButtons, StoreFlag<StyleBits { TVS_HASBUTTONS }> },
    { Property::HasLines, StoreFlag<StyleBits { TVS_HASLINES }> },
    { Property::LinesAtRoot, StoreFlag<StyleBits { TVS_LINESATROOT }> },
    { Property::EditLabels, StoreFlag<StyleBits { TVS_EDITLABELS }> },
    { Property::DisableDragDrop, StoreFlag<StyleBits { TVS_DISABLEDRAGDROP }> },
    { Property::HideSelection, StoreFlag<StyleBits {}, StyleBits { TVS_SHOWSELALWAYS }> },
    { Property::RightToLeft, StoreFlag<StyleBits { 0, WS_EX_RTLREADING }> },
    { Property::Indent, StorePixels<&Tree::indent, across>, WindowNeed::content },
    { Property::DeleteItems, Store<&Tree::deleteItems> },
    { Property::SortType, Store<&Tree::sortType> },
    { Property::PictureName, StoreIn<&Tree::pictures, &PictureNames::names>, WindowNeed::content },
    { Property::PictureWidth, StoreIn<&Tree::pictures, &PictureNames::width>, WindowNeed::content },
    { Property::PictureHeight, StoreIn<&Tree::pictures, &PictureNames::height>, WindowNeed::content },
    { Property::PictureMaskColor, StoreIn<&Tree::pictures, &PictureNames::maskColor>, WindowNeed::content },
    { Property::StatePictureName, StoreIn<&Tree::states, &PictureNames::names>, WindowNeed::content },
    { Property::StatePictureWidth, StoreIn<&Tree::states, &PictureNames::width>, WindowNeed::content },
    { Property::StatePictureHeight, StoreIn<&Tree::states, &PictureNames::height>, WindowNeed::content },
    { Property::StatePictureMaskColor, StoreIn<&Tree::states, &PictureNames::maskColor>,
        WindowNeed::content },
};

void FindListPictures(AttributeBlock& block)
{
    for (auto const set : { &List::large, &List::small, &List::states })
        (block.As<List>().*set).Find(block.runtime);
}

void FindTreePictures(AttributeBlock& block)
{
    for (auto const set : { &Tree::pictures, &Tree::states })
        (block.As<Tree>().*set).Find(block.runtime);
}

// Scripts make the columns of a list view and the rows of a tree view. Until then there are samples.

void TellListView(AttributeBlock const& block)
{
    auto const& list = block.As<List>();
    ListView const view(block.window);
    view.SetExtendedStyle(list.extendedStyle);
    view.SetPictures(list.large.Images());
    view.SetSmallPictures(list.small.Images());
    view.SetStatePictures(list.states.Images());
    bool const needsColumns = (block.style & LVS_TYPEMASK) == LVS_REPORT && view.ColumnWidth(0) == 0;
    for (int column = 0; needsColumns && column < 3; ++column) {
        auto const name = "Column " + std::to_string(column + 1);
        view.InsertColumn(column, { .text = name, .width = 80 });
    }
    view.Clear();
    for (std::size_t i = 0; i < list.items.size(); ++i)
        view.Insert({ .item = static_cast<int>(i),
            .text = list.items[i],
            .image = (i < list.itemPictures.size() ? list.itemPictures[i] : 0) - 1 });
}

void TellTreeView(AttributeBlock const& block)
{
    auto const& tree = block.As<Tree>();
    TreeView const view(block.window);
    view.SetPictures(tree.pictures.Images());
    view.SetStatePictures(tree.states.Images());
    view.SetIndent(tree.indent);
    if (block.isRunning)
        return;
    constexpr std::uintptr_t isSample = 0x5A3D;
    if (TreeItem const first = view.FirstBelow(TVI_ROOT); first && view.Get(first).data != isSample)
        return;
    view.Delete(TVI_ROOT);
    int row = 0;
    auto const add = [&](TreeItem parent, std::string_view text) {
        int const count = std::max(static_cast<int>(tree.pictures.names.size()), 1);
        return view.Insert({ .parent = parent,
            .item = { .text = text,
                .image = row++ % count,
                .data = isSample,
                .state = TVIS_EXPANDED | INDEXTOSTATEIMAGEMASK(1) } });
    };
    auto const top = add({}, "Item 1");
    for (auto const* const name : { "Item 1.1", "Item 1.2" })
        add(top, name);
    add({}, "Item 2");
    view.ScrollTo(top); // now it has the scroll bars that it needs
}

bool DeleteListItems(AttributeBlock const& block, int key)
{
    if (key != VK_DELETE || !block.As<List>().deleteItems)
        return false;
    ListView const view(block.window);
    for (int item = view.NextSelected(); item >= 0; item = view.NextSelected())
        view.Delete(item);
    return true;
}

bool DeleteTreeItem(AttributeBlock const& block, int key)
{
    if (key != VK_DELETE || !block.As<Tree>().deleteItems)
        return false;
    TreeView const view(block.window);
    if (auto const item = view.Selected())
        view.Delete(item);
    return true;
}

constexpr KindRow rows[] = {
    { SystemType::ListView,
        { .windowClass = listViewClass,
            .style = childStyle,
            .frame = Frame::byBorder,
            .rows = listViewRows,
            .makeExtension = Make<List>,
            .settleStyles = FindListPictures,
            .tellWindow = TellListView,
            .onKey = DeleteListItems } },
    { SystemType::TreeView,
        { .windowClass = treeViewClass,
            .style = childStyle,
            .frame = Frame::byBorder,
            .rows = treeViewRows,
            .makeExtension = Make<Tree>,
            .settleStyles = FindTreePictures,
            .tellWindow = TellTreeView,
            .onKey = DeleteTreeItem } },
};
KindTable const table(rows);

}
