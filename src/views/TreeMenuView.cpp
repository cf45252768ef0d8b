/*
 * Shows the menu of a painter as a tree and keeps the tree in step with the menu's objects. A node
 * carries the class number of its object as data, and the nodes map leads back from that number to
 * the node. Clicks, keys, drags and label edits arrive as WM_NOTIFY and go on to the selection or
 * the base class, while Refresh brings changes of the objects into the tree. It compares nodes
 * with objects, replaces only what differs and then marks the selection. While it runs, isShowing
 * keeps the tree's own notifications from changing the selection.
 */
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
    // Cleared when an edit begins and read when it ends.
    bool isTabPressed = false;
    std::function<void()> onTyped;

private:
    LRESULT WindowProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        if (message != WM_KEYDOWN || wParam != VK_TAB) {
            // The field takes the character first, so that onTyped finds it in the text.
            auto const answer = WindowObjectBase::WindowProc(message, wParam, lParam);
            if (message == WM_CHAR)
                onTyped();
            return answer;
        }
        // The flag is set before the editing ends, because that leads to EndLabelEdit, which reads
        // it. The field itself never sees the Tab.
        isTabPressed = true;
        TreeView(GetParent(window)).EndEditing();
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
    // The list belongs to this object alone. A copy would delete it a second time, so copying is
    // ruled out.
    ~ItemPictures() { DeleteObject(list); }
    ItemPictures(ItemPictures const&) = delete;
    ItemPictures& operator=(ItemPictures const&) = delete;

    int NumberOf(ControlObject const& item)
    {
        if (item.IsMainObject())
            return ofMenu;
        auto const& name = item.GetAttributes().As<MenuItemExtension>().toolbarPicture;
        // Each name is looked up once. It is entered with noImage first, and a picture that is
        // found replaces that number; a name without a picture keeps it and is not looked up
        // again.
        auto const [number, isNew] = numbers.try_emplace(name, noImage);
        if (auto const picture = isNew ? vmFindPicture(runtime, name) : nullptr)
            number->second = AddImage(list, [picture] { return picture->Pixels(); });
        return number->second;
    }

    // Has to stand before ofMenu: members are initialized in the order of their declaration, and
    // ofMenu already adds a picture to the list.
    ImageList const list = CreateImageList({ 16, 16 });

private:
    int const ofMenu = AddImage(list, GetPackedPicture(RowOf(EntryKind::menu).picture));
    Runtime& runtime;
    std::unordered_map<std::string, int> numbers;
};

using ClassNumber = std::uint16_t;

// Supplies what the base class needs from a tree: editing a label, finding and marking a drop
// place, and refreshing.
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
    void EndEditing() override { tree.EndEditing(); }
    Window LabelField() const override { return tree.LabelField(); }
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
    // The entry is that of the painter for all items, so the number of the class is enough as a
    // node's data.
    ClassRef RefOf(std::uintptr_t data) const { return { painter.entry, static_cast<ClassNumber>(data) }; }
    // Gives an empty TreeItem for an object that has no node.
    TreeItem NodeOf(ClassRef ref) const
    {
        auto const found = nodes.find(ref.cls);
        return found == nodes.end() ? TreeItem {} : found->second;
    }

    TreeView tree;
    LabelKeys keys;
    ItemPictures pictures { painter.environment.runtime };
    // An item is known by the number of its class, which it keeps when the menu is saved under another name.
    std::unordered_map<ClassNumber, TreeItem> nodes;
    std::unordered_set<ClassNumber> open; // a node that is made again is open again
    // Holds references and not pointers, so one whose object has gone merely finds no node.
    std::vector<ClassRef> marked; // as selected
    // Changes with Ctrl+Shift+8 only, not when single nodes are opened or closed by hand.
    bool isAllOpen = false; // by its key
    bool isShowing = false; // what the tree tells meanwhile is no choice of the developer
};

// "Open  [Ctrl+O]"
std::string LabelOf(PainterRecord const& painter, ControlObject const& object)
{
    // The menu itself, and whatever is no menu item, goes by the title of the painter.
    auto const* const item = dynamic_cast<MenuItemObject const*>(&object);
    if (object.IsMainObject() || !item)
        return GetTitle(painter);
    auto const shortcut = item->GetShortcutText();
    return shortcut.empty() ? item->GetLabel() : item->GetLabel() + "  [" + shortcut + "]";
}

void TreeMenuView::OnCreate()
{
    MenuViewBase::OnCreate();
    // Made without a size, which comes with WM_SIZE. TVS_EDITLABELS allows the editing of labels,
    // and TVS_SHOWSELALWAYS keeps the selection visible while the focus is elsewhere.
    tree = TreeView(CreateWindowEx(0, treeViewClass, "",
        WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | TVS_HASBUTTONS | TVS_HASLINES
            | TVS_LINESATROOT | TVS_EDITLABELS | TVS_SHOWSELALWAYS,
        0, 0, 0, 0, window));
    tree.SetPictures(pictures.list);
    RefreshLater(Stale::items);
}

LRESULT TreeMenuView::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        // An empty area leaves the tree at the size it had.
        if (Rect const area = GetClientRect(window); !area.IsEmpty())
            MoveWindow(tree, 0, 0, area.Width(), area.Height());
        return 0;
    case WM_SETFOCUS:
        // The tree answers with NM_SETFOCUS, which activates the view.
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
        // A value other than 0 keeps the tree from opening or closing the node as well.
        return 1;
    case NM_RCLICK: {
        auto const& note = *RecordAt<TreeViewNotify>(lParam);
        // The object is null for a click beside the items.
        ShowContextMenu(ObjectOf(note.data), ClientToScreen(tree, note.at));
        return 0;
    }
    case TVN_SELCHANGED:
        // ShowSelection also changes the tree's selected item. Without the test of isShowing, that
        // would reduce a selection of several items to one.
        if (auto* const object = ObjectOf(RecordAt<TreeViewNotify>(lParam)->data); object && !isShowing)
            SelectMenuItem(painter, *object, Pick::only);
        return 0;
    case TVN_BEGINDRAG:
        if (auto* const object = ObjectOf(RecordAt<TreeViewNotify>(lParam)->data)) {
            // Dragging a selected item takes the whole selection along; any other item becomes the
            // only selected one first.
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
        // For a key that was taken, the result keeps the tree from searching for an item with that
        // letter.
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
    // A plain click is left to the tree, which reports it with TVN_SELCHANGED. With several items
    // selected that is not enough: a click on the item that the tree already has as its own would
    // report no change, and the others would stay selected.
    bool const isChoice = IsDown(VK_SHIFT) || IsDown(VK_CONTROL) || painter.selectionList.Count() > 1;
    if (isChoice)
        Press(*object);
    return isChoice;
}

void TreeMenuView::OnExpanded(TreeViewNotify const& note)
{
    // Insert reads this set to open a node that it makes again.
    if (note.action == TVE_EXPAND)
        open.insert(RefOf(note.data).cls);
    else
        open.erase(RefOf(note.data).cls);
}

bool TreeMenuView::OnKey(int key)
{
    if (key != '8' || !IsDown(VK_CONTROL) || !IsDown(VK_SHIFT))
        return TakeKey(key);
    auto const menu = NodeOf(painter.mainObject->GetClassRef());
    // The exchange gives the old value: the first press finds false and opens everything, the
    // second finds true and closes the menu.
    if (std::exchange(isAllOpen, !isAllOpen))
        tree.Collapse(menu);
    else
        tree.ExpandAll(menu);
    return true;
}

// Labels

void TreeMenuView::EditText(MenuItemObject& item)
{
    Activate();
    // An item that has just been added may get its node only now, and NodeOf would find none
    // without it.
    RefreshNow();
    tree.EditLabel(NodeOf(item.GetClassRef()));
}

LRESULT TreeMenuView::BeginLabelEdit(TreeViewLabel const& label)
{
    // The cast of a null pointer is null again, so one test covers both a missing object and one
    // that is no menu item. The answer 1 refuses the edit.
    auto const* const item = dynamic_cast<MenuItemObject*>(ObjectOf(tree.Get(label.item).data));
    if (!item || item->IsMainObject())
        return 1;
    Window const field = tree.LabelField();
    // The tree has put its own text into the field, such as "Open  [Ctrl+O]"; only "Open" is to be
    // edited.
    SetWindowText(field, item->GetLabel()); // without the shortcut
    keys.isTabPressed = false;
    // The tree makes a new field for each edit, so this is done each time.
    keys.SubclassWindowObject(field);
    advice.Tell(LoadString(TextId::LabelEditHint));
    return 0;
}

void TreeMenuView::EndLabelEdit(TreeViewLabel const& label)
{
    // A label without text means that the edit was cancelled, and this is tested before the Tab
    // key.
    TakeText(RefOf(tree.Get(label.item).data), std::string(label.text.value_or("")),
        !label.text             ? End::giveUp
            : keys.isTabPressed ? End::goOn
                                : End::keep);
}

// Dragging

// The upper half of an item stands for the place before it, the lower half for the one behind it, and what
// lies beside its text for the beginning of its own menu.
MenuViewBase::DropPlace TreeMenuView::FindDropPlace(Point screen) const
{
    auto const hit = tree.HitTest(ScreenToClient(tree, screen));
    if (!hit.item)
        return {};
    auto* const object = ObjectOf(tree.Get(hit.item).data);
    // The menu itself has no place before or behind it, so it is tested before the halves. For a
    // text from 20 to 36 the centre is 28: a pointer at 27 means before, one at 28 means behind.
    return { object,
        !object || object->IsMainObject() || hit.flags == TVHT_ONITEMRIGHT ? DropPlace::into
            : hit.at.y < tree.TextRect(hit.item).Centre().y                ? DropPlace::before
                                                                           : DropPlace::behind };
}

void TreeMenuView::ShowDropMark(DropPlace place)
{
    // Indexed by the side, so the order has to be that of before, behind and into in DropPlace.
    constexpr TreeMark marks[] = { TIM_BEFORE, TIM_AFTER, TIM_ON };
    tree.SetInsertMark(marks[place.side], place.item ? NodeOf(place.item->GetClassRef()) : TreeItem {});
}

// Items

ControlObject* TreeMenuView::ObjectOf(std::uintptr_t data) const
{
    // The number 0 stands for no item.
    return data ? painter.controlList.Find(RefOf(data)) : nullptr;
}

void TreeMenuView::Refresh(Stale stale)
{
    isShowing = true;
    // Anything else that is stale concerns the selection alone.
    if (stale == Stale::items) {
        auto& menu = *painter.mainObject;
        frame.SetTitle(GetTitle(painter));
        frame.SetShortTitle("Menu Tree");
        SetRedraw(tree, false);
        // The first time there is no node for the menu, and the whole tree is made with its top
        // node open. Later only differences are worked in.
        if (!NodeOf(menu.GetClassRef())) {
            open.insert(menu.GetClassRef().cls);
            Insert(menu, TVI_ROOT, TVI_LAST);
        } else
            ShowItems(menu);
        SetRedraw(tree, true);
    }
    ShowSelection();
    isShowing = false;
}

TreeItem TreeMenuView::Insert(ControlObject& object, TreeItem parent, TreeItem after)
{
    auto const ref = object.GetClassRef();
    auto const label = LabelOf(painter, object);
    TreeItem const node = tree.Insert({ .parent = parent,
        .after = after,
        .item = { .text = label, .image = pictures.NumberOf(object), .data = ref.cls } });
    // If the object still has a node elsewhere, its entry is overwritten here, and the old node
    // waits for its former parent to be compared.
    nodes[ref.cls] = node;
    for (auto const& child : object.GetChildren())
        Insert(*child, node, TVI_LAST);
    // Comes after the children, since a node without any cannot be opened.
    if (open.contains(ref.cls))
        tree.Expand(node);
    return node;
}

void TreeMenuView::Remove(TreeItem node)
{
    // Deleting a node takes those below it along, but their entries in nodes would remain. So they
    // are removed one by one first.
    while (auto const child = tree.FirstBelow(node))
        Remove(child);
    // Insert may have made a new node for the same object already. The entry then belongs to that
    // one and has to stay.
    auto const found = nodes.find(RefOf(tree.Get(node).data).cls);
    if (found != nodes.end() && found->second == node)
        nodes.erase(found);
    tree.Delete(node);
}

void TreeMenuView::ShowItem(ControlObject const& object, TreeItem node)
{
    auto const label = LabelOf(painter, object);
    int const image = pictures.NumberOf(object);
    if (auto const shown = tree.Get(node); shown.text != label || shown.image != image)
        tree.Change({ .mask = TVIF_TEXT | TVIF_IMAGE, .item = node, .text = label, .image = image });
}

// Only what differs is made again.
void TreeMenuView::ShowItems(ControlObject& object)
{
    TreeItem const parent = NodeOf(object.GetClassRef());
    ShowItem(object, parent);
    // shown walks over the nodes that are there, and last is the node behind which the next one
    // belongs.
    TreeItem shown = tree.FirstBelow(parent), last = TVI_FIRST;
    for (auto const& child : object.GetChildren()) {
        TreeItem node = NodeOf(child->GetClassRef());
        // With nodes A, B, C and objects B, C, the node of B is the one after A. Only A is
        // removed, and B and C stay as they are.
        if (node && shown && node != shown && node == tree.Next(shown)) { // what stood here has gone
            Remove(std::exchange(shown, node));
        }
        if (node && node == shown) {
            shown = tree.Next(shown);
            ShowItems(*child);
        } else {
            // The node stands in another place, perhaps under another parent, so it is made again
            // here.
            if (node)
                Remove(node);
            node = Insert(*child, parent, last);
        }
        last = node;
    }
    // What is left has no object here any more. The next node is fetched before the current one is
    // deleted.
    while (shown)
        Remove(std::exchange(shown, tree.Next(shown)));
}

void TreeMenuView::ShowSelection()
{
    // Sets the state directly, because the tree would select one item only. References without a
    // node are passed over.
    auto const mark = [&](ClassRef ref, bool isSelected) {
        TreeViewItem const changed { .mask = TVIF_STATE,
            .item = NodeOf(ref),
            .state = isSelected ? TVIS_SELECTED : 0U,
            .stateMask = TVIS_SELECTED };
        if (changed.item)
            tree.Change(changed);
    };
    for (auto const ref : std::exchange(marked, {}))
        mark(ref, false);
    // Selecting takes the mark from the item that the tree had before, so the marks of the
    // selection are set afterwards.
    tree.Select(NodeOf(CurrentMenuItem(painter)->GetClassRef()));
    for (auto const* const item : painter.selectionList) {
        marked.push_back(item->GetClassRef());
        mark(marked.back(), true);
    }
}

}

// Without a painter among the services there is no menu to show, and the result is null.
Ref<View> CreateTreeMenuView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return services.GetService<PainterRecord>() ? MakeView<TreeMenuView>(services, frame, parent) : nullptr;
}
