#include "views/TreeMenuView.h"

#include "KVUDO90.h"
#include "controls/MenuItemObject.h"
#include "painted/Captions.h"
#include "painted/PainterRecord.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/NamedPictures.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/TreeView.h"
#include "resources/TextIds.h"
#include "surface/menus/PaintedMenuItems.h"
#include "views/MenuViewBase.h"

#include <unordered_set>

namespace {

// Both views of a menu take turns in serving its commands, so they register under one code.
constexpr ViewKind kindOfView { .code = ViewCode::menuBar };

// The field of a label. Tab there goes on to another item.
class LabelKeys final : public WindowObjectBase {
public:
    bool isTabPressed = false;
    std::function<void()> onTyped;

private:
    LRESULT WindowProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        if (message != WM_KEYDOWN || wParam != VK_TAB) {
            auto const answer = WindowObjectBase::WindowProc(message, wParam, lParam);
            if (message == WM_CHAR)
                onTyped();
            return answer;
        }
        isTabPressed = true;
        SendMessage(GetParent(window), TVM_ENDEDITLABELNOW);
        return 0;
    }
};

// Of the menu, and of the items' tool bar buttons.
class ItemPictures {
public:
    explicit ItemPictures(Runtime& classes)
        : runtime(classes)
    {
    }
    ~ItemPictures() { DeleteObject(list); }
    ItemPictures(ItemPictures const&) = delete;
    ItemPictures& operator=(ItemPictures const&) = delete;

    int NumberOf(ControlObject const& item)
    {
        if (item.IsMainObject())
            return ofMenu;
        auto const& name = item.GetAttributes().As<MenuItemExtension>().toolbarPicture;
        auto const [number, isNew] = numbers.try_emplace(name, noImage);
        if (auto const picture = isNew ? vmFindPicture(runtime, name) : nullptr)
            number->second = AddImage(list, [picture] { return picture->Pixels(); });
        return number->second;
    }

    ImageList const list = CreateImageList({ 16, 16 });

private:
    int const ofMenu = AddImage(list, GetPackedPicture(RowOf(EntryKind::menu).picture));
    Runtime& runtime;
    std::unordered_map<std::string, int> numbers;
};

using ClassNumber = std::uint16_t;

class TreeMenuView final : public MenuViewBase {
public:
    TreeMenuView(ServiceRegistry& services, ViewFrame& pane)
        : MenuViewBase(services, pane, kindOfView)
    {
        keys.onTyped = [this] { OnTyped(); };
    }
    std::string GetViewCode() const override { return ViewCode::menuTree; }

private:
    void OnCreate() override;
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    LRESULT OnTreeNotify(NotifyHeader const&, LPARAM);
    LRESULT OnClick(TreeViewNotify const&);
    void OnExpanded(TreeViewNotify const&);
    bool OnKey(int);

    void EditText(MenuItemObject&) override;
    void EndEditing() override { SendMessage(tree, TVM_ENDEDITLABELNOW); }
    Window LabelField() const override { return Window(SendMessage(tree, TVM_GETEDITCONTROL)); }
    LRESULT BeginLabelEdit(TreeViewLabel const&);
    void EndLabelEdit(TreeViewLabel const&);

    DropPlace FindDropPlace(Point screen) const override;
    void ShowDropMark(DropPlace) override;

    void Refresh(Stale) override;
    void ShowItems(ControlObject&);
    TreeItem Insert(ControlObject&, TreeItem parent, TreeItem after);
    void Remove(TreeItem);
    void ShowItem(ControlObject const&, TreeItem);
    void ShowSelection();

    ControlObject* ObjectOf(std::uintptr_t data) const;
    ClassRef RefOf(std::uintptr_t data) const { return { painter.entry, static_cast<ClassNumber>(data) }; }
    TreeItem NodeOf(ClassRef ref) const
    {
        auto const found = nodes.find(ref.cls);
        return found == nodes.end() ? TreeItem {} : found->second;
    }

    Window tree;
    LabelKeys keys;
    ItemPictures pictures { painter.environment.runtime };
    // An item is known by the number of its class, which it keeps when the menu is saved under another name.
    std::unordered_map<ClassNumber, TreeItem> nodes;
    std::unordered_set<ClassNumber> open; // a node that is made again is open again
    std::vector<ClassRef> marked; // as selected
    bool isAllOpen = false; // by its key
    bool isShowing = false; // what the tree tells meanwhile is no choice of the developer
};

// "Open  [Ctrl+O]"
std::string LabelOf(PainterRecord const& painter, ControlObject const& object)
{
    auto const* const item = dynamic_cast<MenuItemObject const*>(&object);
    if (object.IsMainObject() || !item)
        return GetTitle(painter);
    auto const shortcut = item->GetShortcutText();
    return shortcut.empty() ? item->GetLabel() : item->GetLabel() + "  [" + shortcut + "]";
}

void TreeMenuView::OnCreate()
{
    MenuViewBase::OnCreate();
    tree = CreateWindowEx(0, treeViewClass, "",
        WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | TVS_HASBUTTONS | TVS_HASLINES
            | TVS_LINESATROOT | TVS_EDITLABELS | TVS_SHOWSELALWAYS,
        0, 0, 0, 0, window);
    SendMessage(tree, TVM_SETIMAGELIST, TVSIL_NORMAL, pictures.list);
    RefreshLater(Stale::items);
}

LRESULT TreeMenuView::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        if (Rect const area = GetClientRect(window); !area.IsEmpty())
            MoveWindow(tree, 0, 0, area.Width(), area.Height());
        return 0;
    case WM_SETFOCUS:
        SetFocus(tree);
        break;
    case WM_NOTIFY:
        if (auto const& header = *RecordAt<NotifyHeader>(lParam); header.from == tree)
            return OnTreeNotify(header, lParam);
        break;
    }
    return MenuViewBase::WindowProc(message, wParam, lParam);
}

LRESULT TreeMenuView::OnTreeNotify(NotifyHeader const& header, LPARAM lParam)
{
    switch (header.code) {
    case NM_SETFOCUS:
        Activate();
        return 0;
    case NM_CLICK:
        return OnClick(*RecordAt<TreeViewNotify>(lParam));
    case NM_DBLCLK:
        if (auto const* const object = ObjectOf(RecordAt<TreeViewNotify>(lParam)->data))
            KVWS_ScriptInvoke(painter, *object);
        return 1;
    case NM_RCLICK:
        ShowContextMenu(ObjectOf(RecordAt<TreeViewNotify>(lParam)->data));
        return 0;
    case TVN_SELCHANGED:
        if (auto* const object = ObjectOf(RecordAt<TreeViewNotify>(lParam)->data); object && !isShowing)
            SelectMenuItem(painter, *object, Pick::only);
        return 0;
    case TVN_BEGINDRAG:
        if (auto* const object = ObjectOf(RecordAt<TreeViewNotify>(lParam)->data)) {
            if (!painter.selectionList.Contains(*object))
                SelectMenuItem(painter, *object, Pick::only);
            DragSelection();
        }
        return 0;
    case TVN_ITEMEXPANDED:
        OnExpanded(*RecordAt<TreeViewNotify>(lParam));
        return 0;
    case TVN_BEGINLABELEDIT:
        return BeginLabelEdit(*RecordAt<TreeViewLabel>(lParam));
    case TVN_ENDLABELEDIT:
        EndLabelEdit(*RecordAt<TreeViewLabel>(lParam));
        return 0; // the new label comes with the property
    case TVN_KEYDOWN:
        return OnKey(RecordAt<KeyNotify>(lParam)->key);
    default:
        return 0;
    }
}

// The tree itself knows one selected item only.
LRESULT TreeMenuView::OnClick(TreeViewNotify const& note)
{
    auto* const object = ObjectOf(note.data);
    if (!object)
        return 0;
    bool const isChoice = IsDown(VK_SHIFT) || IsDown(VK_CONTROL) || painter.selectionList.Count() > 1;
    if (isChoice)
        Press(*object);
    return isChoice;
}

void TreeMenuView::OnExpanded(TreeViewNotify const& note)
{
    if (note.action == TVE_EXPAND)
        open.insert(RefOf(note.data).cls);
    else
        open.erase(RefOf(note.data).cls);
}

bool TreeMenuView::OnKey(int key)
{
    if (key != '8' || !IsDown(VK_CONTROL) || !IsDown(VK_SHIFT))
        return TakeKey(key);
    SendMessage(tree, TVM_EXPAND, std::exchange(isAllOpen, !isAllOpen) ? TVE_COLLAPSE : TVE_EXPANDALL,
        NodeOf(painter.mainObject->GetClassRef()));
    return true;
}

// Labels

void TreeMenuView::EditText(MenuItemObject& item)
{
    Activate();
    RefreshNow();
    SendMessage(tree, TVM_EDITLABEL, 0, NodeOf(item.GetClassRef()));
}

LRESULT TreeMenuView::BeginLabelEdit(TreeViewLabel const& label)
{
    TreeViewItem node { .item = label.item };
    SendMessage(tree, TVM_GETITEM, 0, &node);
    auto const* const item = dynamic_cast<MenuItemObject*>(ObjectOf(node.data));
    if (!item || item->IsMainObject())
        return 1;
    Window const field(SendMessage(tree, TVM_GETEDITCONTROL));
    SetWindowText(field, item->GetLabel()); // without the shortcut
    keys.isTabPressed = false;
    keys.SubclassWindowObject(field);
    advice.Tell(LoadString(TextId::LabelEditHint));
    return 0;
}

void TreeMenuView::EndLabelEdit(TreeViewLabel const& label)
{
    TreeViewItem node { .item = label.item };
    SendMessage(tree, TVM_GETITEM, 0, &node);
    TakeText(RefOf(node.data), std::string(label.text.value_or("")),
        !label.text             ? End::giveUp
            : keys.isTabPressed ? End::goOn
                                : End::keep);
}

// Dragging

// The upper half of an item stands for the place before it, the lower half for the one behind it, and what
// lies beside its text for the beginning of its own menu.
MenuViewBase::DropPlace TreeMenuView::FindDropPlace(Point screen) const
{
    TreeViewHit hit { .at = ScreenToClient(tree, screen) };
    SendMessage(tree, TVM_HITTEST, 0, &hit);
    TreeViewItem node { .item = hit.item };
    if (!hit.item || !SendMessage(tree, TVM_GETITEM, 0, &node))
        return {};
    auto* const object = ObjectOf(node.data);
    TreeItemPlace row { .item = hit.item };
    SendMessage(tree, TVM_GETITEMRECT, 1, &row);
    return { object,
        !object || object->IsMainObject() || hit.flags == TVHT_ONITEMRIGHT ? DropPlace::into
            : hit.at.y < row.rect.Centre().y                               ? DropPlace::before
                                                                           : DropPlace::behind };
}

void TreeMenuView::ShowDropMark(DropPlace place)
{
    constexpr int marks[] = { TIM_BEFORE, TIM_AFTER, TIM_ON };
    SendMessage(tree, TVM_SETINSERTMARK, marks[place.side],
        place.item ? NodeOf(place.item->GetClassRef()) : TreeItem {});
}

// Items

ControlObject* TreeMenuView::ObjectOf(std::uintptr_t data) const
{
    return data ? painter.controlList.Find(RefOf(data)) : nullptr;
}

void TreeMenuView::Refresh(Stale stale)
{
    isShowing = true;
    if (stale == Stale::items) {
        auto& menu = *painter.mainObject;
        frame.SetTitle(GetTitle(painter));
        frame.SetShortTitle("Menu Tree");
        SendMessage(tree, WM_SETREDRAW, false);
        if (!NodeOf(menu.GetClassRef())) {
            open.insert(menu.GetClassRef().cls);
            Insert(menu, TVI_ROOT, TVI_LAST);
        } else
            ShowItems(menu);
        SendMessage(tree, WM_SETREDRAW, true);
    }
    ShowSelection();
    isShowing = false;
}

TreeItem TreeMenuView::Insert(ControlObject& object, TreeItem parent, TreeItem after)
{
    auto const ref = object.GetClassRef();
    auto const label = LabelOf(painter, object);
    TreeViewInsert const insert { .parent = parent,
        .after = after,
        .item = { .text = label, .image = pictures.NumberOf(object), .data = ref.cls } };
    TreeItem const node(SendMessage(tree, TVM_INSERTITEM, 0, &insert));
    nodes[ref.cls] = node;
    for (auto const& child : object.GetChildren())
        Insert(*child, node, TVI_LAST);
    if (open.contains(ref.cls))
        SendMessage(tree, TVM_EXPAND, TVE_EXPAND, node);
    return node;
}

void TreeMenuView::Remove(TreeItem node)
{
    for (TreeItem child; (child = TreeItem(SendMessage(tree, TVM_GETNEXTITEM, TVGN_CHILD, node)));)
        Remove(child);
    TreeViewItem removed { .item = node };
    SendMessage(tree, TVM_GETITEM, 0, &removed);
    if (auto const found = nodes.find(RefOf(removed.data).cls); found != nodes.end() && found->second == node)
        nodes.erase(found);
    SendMessage(tree, TVM_DELETEITEM, 0, node);
}

void TreeMenuView::ShowItem(ControlObject const& object, TreeItem node)
{
    auto const label = LabelOf(painter, object);
    int const image = pictures.NumberOf(object);
    TreeViewItem shown { .item = node };
    SendMessage(tree, TVM_GETITEM, 0, &shown);
    if (shown.text == label && shown.image == image)
        return;
    TreeViewItem const changed {
        .mask = TVIF_TEXT | TVIF_IMAGE, .item = node, .text = label, .image = image
    };
    SendMessage(tree, TVM_SETITEM, 0, &changed);
}

// Only what differs is made again.
void TreeMenuView::ShowItems(ControlObject& object)
{
    auto const next
        = [&](TreeItem node) { return TreeItem(SendMessage(tree, TVM_GETNEXTITEM, TVGN_NEXT, node)); };
    TreeItem const parent = NodeOf(object.GetClassRef());
    ShowItem(object, parent);
    TreeItem shown(SendMessage(tree, TVM_GETNEXTITEM, TVGN_CHILD, parent)), last = TVI_FIRST;
    for (auto const& child : object.GetChildren()) {
        TreeItem node = NodeOf(child->GetClassRef());
        if (node && shown && node != shown && node == next(shown)) { // what stood here has gone
            Remove(std::exchange(shown, node));
        }
        if (node && node == shown) {
            shown = next(shown);
            ShowItems(*child);
        } else {
            if (node)
                Remove(node);
            node = Insert(*child, parent, last);
        }
        last = node;
    }
    while (shown)
        Remove(std::exchange(shown, next(shown)));
}

void TreeMenuView::ShowSelection()
{
    auto const mark = [&](ClassRef ref, bool isSelected) {
        TreeViewItem const changed { .mask = TVIF_STATE,
            .item = NodeOf(ref),
            .state = isSelected ? TVIS_SELECTED : 0U,
            .stateMask = TVIS_SELECTED };
        if (changed.item)
            SendMessage(tree, TVM_SETITEM, 0, &changed);
    };
    for (auto const ref : std::exchange(marked, {}))
        mark(ref, false);
    SendMessage(tree, TVM_SELECTITEM, TVGN_CARET, NodeOf(CurrentMenuItem(painter)->GetClassRef()));
    for (auto const* const item : painter.selectionList) {
        marked.push_back(item->GetClassRef());
        mark(marked.back(), true);
    }
}

}

Ref<View> CreateTreeMenuView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return services.GetService<PainterRecord>() ? MakeView<TreeMenuView>(services, frame, parent) : nullptr;
}
