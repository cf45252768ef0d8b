/*
 * Shows the libraries in a tree of three levels: libraries, headings for the kinds of objects, and
 * the objects. Rows carry no data of their own: PathOf and ObjectAt find out what a row stands for
 * from its text and its depth, so labels and group titles must stay unique. Refresh brings the
 * library rows up to date and ListObjects reads the contents of one library, both through
 * ShowRows, which changes only the rows that differ. Opening and printing are handed to the owner
 * through calls. The strip to the right of the tree is a handle for changing the width.
 */
#include "platform/system/LibraryTree.h"

#include <algorithm>
#include <filesystem>
#include <unordered_set>

#include "platform/development/DragService.h"
#include "platform/runtime/Libraries.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/LibraryList.h"
#include "platform/system/PainterWindows.h"
#include "platform/system/ReportSettings.h"
#include "platform/system/Settings.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Menus.h"
#include "platform/windows/PackedPictures.h"
#include "platform/windows/Painting.h"
#include "platform/windows/PictureReader.h"

// The objects of one kind in a library.
struct LibraryGroup {
    char const* title;
    std::string_view extension;
    char const* picture;
    int objectKind = 0; // of the request that opens one; 0: there is no painter for them
    char const* draggedType = nullptr; // null: nothing takes them
};

namespace {

namespace fs = std::filesystem;

constexpr char section[] = "Shell", shownKey[] = "Libraries Shown", widthKey[] = "Libraries Width";
constexpr int edgeWidth = 4, usualWidth = 170, leastWidth = 60;

// A group's index here is also its index in the image list and in the names that ListObjects
// collects, and the headings appear in this order. Titles must differ from each other, since
// headings are matched to groups by title.
constexpr LibraryGroup groups[] = {
    { "Applications", ".sra", "AppIcon!", ObjectKind::Application },
    { "Functions", ".srf", "PasteFunction", ObjectKind::Function },
    { "Gridsheets", ".srd", "Gridsheet", ObjectKind::Gridsheet, "gridsheet" },
    { "Menus", ".srm", "ListBox", ObjectKind::Menu },
    { "Pipelines", ".srp", "Document!" },
    { "Projects", ".srj", "Document!" },
    { "Proxies", ".srx", "Document!" },
    { "Queries", ".srq", "PasteSql" },
    { "Structures", ".srs", "Column", ObjectKind::Structure },
    { "User Objects", ".sru", "UserObject", ObjectKind::UserObject, "user object" },
    { "Windows", ".srw", "PasteWindow", ObjectKind::Window },
};
// The folder is added after the pictures of the groups: with 11 groups they take 0 to 10 and the
// folder is 11. MakePictures has to keep that order.
constexpr int folderPicture = std::size(groups);

ImageList MakePictures()
{
    auto const pictures = CreateImageList({ 16, 16 });
    for (auto const& group : groups)
        AddImage(pictures, ReadPicture(FindPackedPicture(group.picture)));
    AddImage(pictures, ReadPicture(FindPackedPicture("Folder!")));
    return pictures;
}

// What a form draws in lies beside it, under its name with a number.
bool BelongsToForm(std::string_view name) { return name.find('@') != name.npos; }

// The file's name; with its folder when another library has the same one.
std::string LabelOf(std::string const& library, std::vector<std::string> const& libraries)
{
    auto const nameOf
        = [](std::string const& path) { return FromUtf8(fs::path(FindFile(path)).filename().string()); };
    auto const name = nameOf(library);
    // The library itself is among those counted, so a count of 1 means that no other library
    // shares its file name.
    bool const isAlone = std::ranges::count_if(libraries, [&](auto const& each) {
        return sameName(nameOf(each), name);
    }) < 2;
    return isAlone ? name : name + "  (" + FromUtf8(fs::path(FindFile(library)).parent_path().string()) + ")";
}

}

LibraryTree::LibraryTree(Window parent, Environment& shared, Calls answers)
    : ShellWindow({ .className = "KorvaneLibraries", .style = WS_CHILD | WS_CLIPCHILDREN, .parent = parent })
    , environment(shared)
    , calls(std::move(answers))
    , pictures(MakePictures())
    , tree(CreateWindowEx(WS_EX_CLIENTEDGE, "KVTreeView32_90", "",
          WS_CHILD | WS_VISIBLE | WS_TABSTOP | TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT
              | TVS_SHOWSELALWAYS,
          0, 0, 0, 0, window))
    , width(std::max(sysGetSettingInt(shared, section, widthKey, usualWidth), leastWidth))
{
    SendMessage(tree, WM_SETFONT, GetStockFont(DEFAULT_GUI_FONT));
    SendMessage(tree, TVM_SETIMAGELIST, TVSIL_NORMAL, pictures);
}

LibraryTree::~LibraryTree()
{
    // The edge may still be held when the window goes, and the grab refers to this object.
    ReleaseGrab(*this);
    DeleteObject(pictures);
}

// The window must be shown before Refresh is called, because Refresh does nothing while IsShown()
// is false. Rows are thus brought up to date on showing, and hiding costs no reading of libraries.
void LibraryTree::Show(bool isShown)
{
    sysSetSetting(environment, section, shownKey, isShown ? "1" : "0");
    ShowWindow(window, isShown ? SW_SHOWNA : SW_HIDE);
    Refresh();
}

bool LibraryTree::WasShown() const { return sysGetSettingInt(environment, section, shownKey, 1) != 0; }

LRESULT LibraryTree::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        // The tree leaves edgeWidth pixels free at the right. There the mouse meets this window
        // instead of the tree, which is what makes the edge draggable. The limit of 0 keeps a very
        // narrow window from giving a negative width.
        MoveWindow(tree, 0, 0, std::max(GetClientRect(window).Width() - edgeWidth, 0),
            GetClientRect(window).Height());
        return 0;
    case WM_SETFOCUS:
        SetFocus(tree);
        return 0;
    case WM_NOTIFY:
        return OnNotify(*RecordAt<NotifyHeader>(lParam));
    case WM_SETCURSOR:
        if (!IsOnEdge())
            break;
        SetCursor(LoadCursor(IDC_SIZEWE));
        return 1;
    case WM_LBUTTONDOWN:
        if (IsOnEdge()) {
            // Keeps the distance between the pointer and the true width, so the edge doesn't jump
            // when the drag starts. With a width of 170 and a press at 168, grip is 2; moving to
            // 200 then gives 202.
            grip = width - PointOf(lParam).x;
            GrabInput(window, *this);
        }
        return 0;
    }
    return ShellWindow::OnMessage(message, wParam, lParam);
}

LRESULT LibraryTree::OnNotify(NotifyHeader const& header)
{
    // This notification comes with a record of another layout, so it is dealt with before the
    // header is read as a TreeViewNotify.
    if (header.code == TVN_KEYDOWN)
        return reinterpret_cast<KeyNotify const&>(header).key == VK_ESCAPE
            && sysForwardKey(environment, tree, VK_ESCAPE);
    auto const& note = reinterpret_cast<TreeViewNotify const&>(header);
    switch (header.code) {
    case TVN_ITEMEXPANDING:
        // Only rows without a parent are libraries. Their objects are read when they are expanded,
        // not when the tree is filled, so libraries that stay closed need not be opened.
        if (note.action == TVE_EXPAND && !Related(TVGN_PARENT, note.item))
            ListObjects(note.item);
        return 0;
    case NM_RETURN:
        // Open returns true for an object row even if no painter exists for it, so only libraries
        // and headings are toggled.
        if (!Open(note.item))
            SendMessage(tree, TVM_EXPAND, TVE_TOGGLE, note.item);
        return 0;
    case NM_DBLCLK:
        // A result other than 0 keeps the tree from its own handling of the double click; for
        // libraries and headings the result is 0, and they expand or collapse as usual.
        return Open(note.item);
    case NM_RCLICK:
        // A right click doesn't move the selection by itself, so the row is selected first to show
        // what the menu is about.
        SendMessage(tree, TVM_SELECTITEM, TVGN_CARET, note.item);
        ShowMenu(note.item);
        return 0;
    case TVN_BEGINDRAG:
        StartDrag(note.item);
        return 0;
    }
    return 0;
}

// Rows

void LibraryTree::Refresh()
{
    if (!IsShown())
        return;
    auto const& libraries = vmLibraryList(environment);
    std::vector<std::string> labels;
    for (auto const& library : libraries)
        labels.push_back(LabelOf(library, libraries));
    // Has to be found out before ShowRows, which adds the first rows.
    bool const isFirstTime = !Related(TVGN_ROOT);
    // The rows claim to have children before any are known; without that there would be no button
    // to expand them, and their contents would not get read.
    ShowRows(TVI_ROOT, labels, folderPicture, true);
    if (isFirstTime)
        SendMessage(tree, TVM_EXPAND, TVE_EXPAND, Related(TVGN_ROOT));
    else
        for (auto library = Related(TVGN_ROOT); library; library = Related(TVGN_NEXT, library))
            if (Related(TVGN_CHILD, library))
                ListObjects(library);
}

// Sorts the library's entries into the groups by extension, then shows a heading for each group
// that has any, and the names below it. Entries of other extensions and those that belong to a
// form are left out.
void LibraryTree::ListObjects(TreeItem item) const
{
    auto const library = vmOpenLibrary(PathOf(item), LibraryAccess::Read);
    std::vector<std::string> names[std::size(groups)], titles;
    for (auto const& entry : library ? vmLibEnumEntries(*library, ".*") : std::vector<std::string>()) {
        auto const group = std::ranges::find_if(
            groups, [&](LibraryGroup const& each) { return sameName(ExtensionOf(entry), each.extension); });
        if (group != std::end(groups) && !BelongsToForm(entry))
            names[group - groups].emplace_back(WithoutExtension(entry));
    }
    for (auto const& group : groups)
        if (!names[&group - groups].empty())
            titles.emplace_back(group.title);
    // A single row says that the library is empty or why it couldn't be opened. As its text is no
    // group title, it gets no children, and ObjectAt takes it for no object.
    if (titles.empty())
        titles.push_back(library ? "No objects yet" : LibraryFailure());

    // Drawing is off while rows come and go, to avoid flicker; the InvalidateRect at the end makes
    // up for what wasn't drawn.
    SendMessage(tree, WM_SETREDRAW, false);
    ShowRows(item, titles, folderPicture);
    for (auto heading = Related(TVGN_CHILD, item); heading; heading = Related(TVGN_NEXT, heading)) {
        // Headings may be rows kept from an earlier listing, so each is matched to its group by
        // title and not by position.
        auto const* const group
            = std::ranges::find(groups, GetTreeItemText(tree, heading), &LibraryGroup::title);
        if (group != std::end(groups))
            ShowRows(heading, names[group - groups], static_cast<int>(group - groups));
    }
    SendMessage(tree, WM_SETREDRAW, true);
    InvalidateRect(tree);
}

// Rows that stay keep what is open, selected and in sight.
void LibraryTree::ShowRows(
    TreeItem parent, std::vector<std::string> const& texts, int image, bool hasChildren) const
{
    std::unordered_set<std::string_view> const wanted(texts.begin(), texts.end());
    TreeItem last = TVI_FIRST, next = parent == TVI_ROOT ? Related(TVGN_ROOT) : Related(TVGN_CHILD, parent);
    auto const removeUnless = [&](auto const& stays) {
        while (next && !stays(GetTreeItemText(tree, next)))
            SendMessage(tree, TVM_DELETEITEM, 0, std::exchange(next, Related(TVGN_NEXT, next)));
    };
    for (auto const& text : texts) {
        removeUnless([&](std::string const& shown) { return wanted.contains(shown); });
        if (next && GetTreeItemText(tree, next) == text) {
            last = std::exchange(next, Related(TVGN_NEXT, next));
            continue;
        }
        TreeViewInsert const row { parent, last,
            { .text = text, .image = image, .hasChildren = hasChildren } };
        last = TreeItem(SendMessage(tree, TVM_INSERTITEM, 0, &row));
    }
    // Whatever is left after the last wanted text goes.
    removeUnless([](auto const&) { return false; });
}

TreeItem LibraryTree::Related(int relation, TreeItem item) const
{
    return TreeItem(SendMessage(tree, TVM_GETNEXTITEM, relation, item));
}

// Objects

std::string LibraryTree::PathOf(TreeItem library) const
{
    auto const& libraries = vmLibraryList(environment);
    auto const label = GetTreeItemText(tree, library);
    auto const path = std::ranges::find_if(
        libraries, [&](auto const& each) { return LabelOf(each, libraries) == label; });
    return path == libraries.end() ? std::string() : *path;
}

// A row is an object only if it has both a parent and a grandparent; for libraries, headings and a
// null item the result is empty.
std::optional<LibraryTree::Object> LibraryTree::ObjectAt(TreeItem item) const
{
    auto const heading = item ? Related(TVGN_PARENT, item) : TreeItem();
    auto const library = heading ? Related(TVGN_PARENT, heading) : TreeItem();
    if (!library)
        return {};
    // The find needs no check for the end: ListObjects puts rows only below headings that matched
    // a group.
    return Object { *std::ranges::find(groups, GetTreeItemText(tree, heading), &LibraryGroup::title),
        PathOf(library), GetTreeItemText(tree, item) };
}

// Returns whether the row is an object, not whether something was opened: for a group without a
// painter it does nothing and still returns true.
bool LibraryTree::Open(TreeItem item) const
{
    auto const object = ObjectAt(item);
    if (object && object->group.objectKind)
        calls.open({ object->name, object->library, PainterOpenRequest::open, {}, object->group.objectKind });
    return object.has_value();
}

void LibraryTree::StartDrag(TreeItem item) const
{
    auto const object = ObjectAt(item);
    auto* const drags = environment.services.GetService<LibraryDragService>();
    if (drags && object && object->group.draggedType)
        drags->StartDrag(DraggedEntry { "kvl", object->group.draggedType, object->name }, DropCopy);
}

// Context menu

std::vector<std::string> LibraryTree::EntriesBelow(TreeItem heading) const
{
    std::vector<std::string> entries;
    for (auto item = Related(TVGN_CHILD, heading); item; item = Related(TVGN_NEXT, item))
        if (auto const object = ObjectAt(item))
            entries.push_back(object->name + std::string(object->group.extension));
    return entries;
}

Menu LibraryTree::MakeMenu(TreeItem item) const
{
    Menu const menu = CreatePopupMenu(), parts = CreatePopupMenu();
    if (auto const object = ObjectAt(item)) {
        AppendMenu(menu, object->group.objectKind ? MF_STRING : MF_GRAYED, LibraryMenu::open, "&Open");
        AppendMenu(menu, MF_STRING, LibraryMenu::print, "&Print");
    } else if (!EntriesBelow(item).empty())
        AppendMenu(menu, MF_STRING, LibraryMenu::printAll, "&Print All");
    else if (item && !Related(TVGN_PARENT, item))
        AppendMenu(menu, MF_STRING, LibraryMenu::printDirectory, "&Print Directory");
    // The index of a name is both its ReportPart and its offset from LibraryMenu::reportPart, so
    // ReportPartNames must follow the order of the enum.
    for (int part = 0; char const* const name : ReportPartNames()) {
        bool const isOn = IsPrinted(environment, static_cast<ReportPart>(part));
        AppendMenu(parts, isOn ? MF_CHECKED : MF_STRING, LibraryMenu::reportPart + part++, name);
    }
    // From here on the submenu belongs to menu, and the one DestroyMenu in ShowMenu frees both.
    AppendMenu(menu, MF_POPUP, parts, "&Reports Contain");
    return menu;
}

void LibraryTree::ShowMenu(TreeItem item) const
{
    Menu const menu = MakeMenu(item);
    // TPM_RETURNCMD returns the chosen command directly instead of sending WM_COMMAND, and 0 if
    // the menu is dismissed.
    int const chosen = TrackPopupMenu(menu, TPM_RETURNCMD | TPM_RIGHTBUTTON, GetCursorPos(), window);
    DestroyMenu(menu);
    auto const object = ObjectAt(item);
    if (chosen == LibraryMenu::open)
        Open(item);
    else if (chosen == LibraryMenu::print)
        calls.print(object->library, { object->name + std::string(object->group.extension) });
    else if (chosen == LibraryMenu::printAll)
        calls.print(PathOf(Related(TVGN_PARENT, item)), EntriesBelow(item));
    else if (chosen == LibraryMenu::printDirectory)
        calls.printDirectory(PathOf(item));
    else if (chosen >= LibraryMenu::reportPart) {
        auto const part = static_cast<ReportPart>(chosen - LibraryMenu::reportPart);
        SetPrinted(environment, part, !IsPrinted(environment, part));
    }
}

// Width

bool LibraryTree::IsOnEdge() const
{
    return ScreenToClient(window, GetCursorPos()).x >= GetClientRect(window).right - edgeWidth;
}

void LibraryTree::OnMouse(unsigned message, Point screen)
{
    int const most = GetClientRect(GetParent(window)).Width() / 2;
    // The least width is applied last and wins over half the parent: in a parent 100 wide, most is
    // 50 and the width still becomes 60.
    width = std::max(std::min(ScreenToClient(window, screen).x + grip, most), leastWidth);
    // The window isn't resized here; the owner is told at each move and can arrange its windows by
    // the new width.
    calls.widthChanged();
    if (message != WM_LBUTTONUP)
        return;
    ReleaseGrab(*this);
    // Written once, on release, and not at each move of the mouse.
    sysSetSetting(environment, section, widthKey, std::to_string(width));
}
