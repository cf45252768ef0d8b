#include "platform/system/libraries/LibraryTree.h"

#include "platform/CodePage.h"
#include "platform/development/Environment.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/libraries/AnsweringFiles.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/system/Settings.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"
#include "platform/windows/TreeView.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <unordered_set>
#include <utility>

namespace {

constexpr char section[] = "Shell", shownKey[] = "Libraries Shown", widthKey[] = "Libraries Width";
constexpr int edgeWidth = 4, usualWidth = 170, leastWidth = 60;

int FolderPicture() { return static_cast<int>(entryKinds.size()); }

ImageList MakePictures()
{
    auto const pictures = CreateImageList({ 16, 16 });
    for (auto const& kind : entryKinds)
        AddImage(pictures, GetPackedPicture(kind.picture));
    AddImage(pictures, GetPackedPicture("Folder!"));
    return pictures;
}

// The file's name; with its folder when another library has the same one. Nobody looks at the files: one may
// lie on a network that does not answer.
std::string LabelOf(std::string const& library, std::vector<std::string> const& libraries)
{
    auto const name = FileNameOf(library);
    bool const isAlone = std::ranges::count_if(libraries, [&](auto const& each) {
        return SameName(FileNameOf(each), name);
    }) < 2;
    auto const folder = std::filesystem::path(WrittenPath(library)).parent_path();
    return isAlone ? name : name + "  (" + FromUtf8(folder.string()) + ')';
}

}

LibraryTree::LibraryTree(Window parent, Environment& shared, Calls answers)
    : HeldWindow({ .className = "KorvaneLibraries", .style = WS_CHILD | WS_CLIPCHILDREN, .parent = parent })
    , environment(shared)
    , calls(std::move(answers))
    , pictures(MakePictures())
    , tree(CreateWindowEx(WS_EX_CLIENTEDGE, treeViewClass, "",
          WS_CHILD | WS_VISIBLE | WS_TABSTOP | TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT
              | TVS_SHOWSELALWAYS,
          0, 0, 0, 0, window))
    , width(std::clamp(
          sysGetSettingInt(shared, section, widthKey, usualWidth), leastWidth, GetSystemMetrics(SM_CXSCREEN)))
{
    SetFont(tree, GetStockFont(DEFAULT_GUI_FONT));
    tree.SetPictures(pictures);
}

LibraryTree::~LibraryTree()
{
    ReleaseGrab(*this);
    DeleteObject(pictures);
}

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
            grip = width - PointOf(lParam).x;
            GrabInput(window, *this);
        }
        return 0;
    }
    return HeldWindow::OnMessage(message, wParam, lParam);
}

LRESULT LibraryTree::OnNotify(NotifyHeader const& header)
{
    if (header.code == TVN_KEYDOWN) {
        int const key = reinterpret_cast<KeyNotify const&>(header).key;
        if (key == VK_DELETE)
            Delete(tree.Selected());
        return key == VK_ESCAPE && sysForwardKey(environment, tree, key);
    }
    auto const& note = reinterpret_cast<TreeViewNotify const&>(header);
    switch (header.code) {
    case TVN_ITEMEXPANDING:
        if (note.action == TVE_EXPAND && !tree.Parent(note.item))
            ListObjects(note.item);
        return 0;
    case NM_RETURN:
        if (!Open(note.item))
            tree.Toggle(note.item);
        return 0;
    case NM_DBLCLK:
        return Open(note.item);
    case NM_RCLICK:
        tree.Select(note.item);
        ShowMenu(note.item, note.at);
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
    if (IsShown())
        Show(LookAtFiles());
}

// Below a library that does not answer, all stays as it is.
void LibraryTree::Show(std::vector<SeenFile> files)
{
    shown = std::move(files);
    auto const& libraries = vmLibraryList(environment);
    std::vector<std::string> labels;
    for (auto const& library : libraries)
        labels.push_back(LabelOf(library, libraries));
    bool const isFirstTime = !tree.FirstBelow(TVI_ROOT);
    SortLibraries(labels);
    ShowRows(TVI_ROOT, labels, FolderPicture(), true);
    if (isFirstTime)
        tree.Expand(tree.FirstBelow(TVI_ROOT));
    else
        for (auto library = tree.FirstBelow(TVI_ROOT); auto const& file : shown) {
            if (file.answers && tree.FirstBelow(library))
                ListObjects(library);
            library = tree.Next(library);
        }
}

// Another application puts its library first, and what is open and selected stays so.
void LibraryTree::SortLibraries(std::vector<std::string> const& labels) const
{
    for (auto row = tree.FirstBelow(TVI_ROOT); row; row = tree.Next(row)) {
        auto const place = std::ranges::find(labels, tree.TextOf(row)) - labels.begin();
        tree.Change({ .mask = TVIF_PARAM, .item = row, .data = static_cast<std::uintptr_t>(place) });
    }
    tree.Sort(
        { TVI_ROOT, [](std::uintptr_t a, std::uintptr_t b, LPARAM) { return a < b ? -1 : int { a > b }; } });
}

void LibraryTree::ObjectSaved(PainterOpenRequest const& saved)
{
    if (!IsShown() || IsListed(saved))
        return;
    auto const library = RowOfLibrary(saved.library);
    if (!library)
        Refresh();
    else if (tree.FirstBelow(library))
        ListObjects(library);
}

bool LibraryTree::IsListed(PainterOpenRequest const& object) const
{
    int const kind = object.objectKind == ObjectKind::Form ? int { ObjectKind::Window } : object.objectKind;
    auto const heading = FindRow(RowOfLibrary(object.library), [&](TreeItem row) {
        auto const* const found = KindOf(row);
        return found && found->objectKind == kind;
    });
    return bool(FindRow(heading, [&](TreeItem row) { return tree.TextOf(row) == object.entry; }));
}

std::vector<LibraryTree::SeenFile> LibraryTree::LookAtFiles() const
{
    std::vector<SeenFile> files;
    for (auto const& path : vmLibraryList(environment)) {
        bool const answers = DoesAnswer(path);
        files.push_back({ answers, answers ? FileStamp::Of(FindFile(path)) : std::nullopt });
    }
    return files;
}

void LibraryTree::FollowFiles()
{
    if (!IsShown())
        return;
    if (auto files = LookAtFiles(); files != shown)
        Show(std::move(files));
}

void LibraryTree::ShowLibrary(std::string_view path)
{
    Refresh();
    if (auto const library = RowOfLibrary(path)) {
        tree.Expand(library);
        tree.Select(library);
    }
}

void LibraryTree::ListObjects(TreeItem item) const
{
    auto const library = vmOpenLibrary(PathOf(item), LibraryAccess::Read);
    std::map<std::string, std::vector<std::string>> names; // by the title of their kind
    for (auto const& entry : library ? vmLibEnumEntries(*library, ".*") : std::vector<std::string>()) {
        auto const* const kind = FindEntryKind(ExtensionOf(entry));
        if (kind && !IsGridsheetOfForm(entry))
            names[kind->plural].emplace_back(WithoutExtension(entry));
    }
    std::vector<std::string> titles;
    for (auto const& kind : names)
        titles.push_back(kind.first);
    if (!LibraryFailure().empty()) // there may be objects in front of a damage
        titles.push_back(LibraryFailure());
    else if (titles.empty())
        titles.emplace_back("No objects yet");

    SetRedraw(tree, false);
    ShowRows(item, titles, FolderPicture());
    for (auto heading = tree.FirstBelow(item); heading; heading = tree.Next(heading))
        if (auto const* const kind = KindOf(heading))
            ShowRows(heading, names[kind->plural], static_cast<int>(kind->kind));
    SetRedraw(tree, true);
    InvalidateRect(tree);
}

// Rows that stay keep what is open, selected and in sight.
void LibraryTree::ShowRows(
    TreeItem parent, std::vector<std::string> const& texts, int image, bool hasChildren) const
{
    std::unordered_set<std::string_view> const wanted(texts.begin(), texts.end());
    TreeItem last = TVI_FIRST, next = tree.FirstBelow(parent);
    auto const removeUnless = [&](auto const& stays) {
        while (next && !stays(tree.TextOf(next)))
            tree.Delete(std::exchange(next, tree.Next(next)));
    };
    for (auto const& text : texts) {
        removeUnless([&](std::string const& shown) { return wanted.contains(shown); });
        if (next && tree.TextOf(next) == text) {
            last = std::exchange(next, tree.Next(next));
            continue;
        }
        last = tree.Insert({ parent, last, { .text = text, .image = image, .hasChildren = hasChildren } });
    }
    removeUnless([](auto const&) { return false; });
}

template<class Fits>
TreeItem LibraryTree::FindRow(TreeItem parent, Fits fits) const
{
    auto row = !parent ? TreeItem {} : tree.FirstBelow(parent);
    while (row && !fits(row))
        row = tree.Next(row);
    return row;
}

// Rows are known by their texts.

EntryKindRow const* LibraryTree::KindOf(TreeItem heading) const
{
    auto const kind = std::ranges::find(entryKinds, tree.TextOf(heading), &EntryKindRow::plural);
    return kind == entryKinds.end() ? nullptr : &*kind;
}

TreeItem LibraryTree::RowOfLibrary(std::string_view path) const
{
    auto const& libraries = vmLibraryList(environment);
    auto const library = FindLibrary(libraries, path);
    if (library == libraries.end())
        return {};
    return FindRow(TVI_ROOT,
        [&, label = LabelOf(*library, libraries)](TreeItem row) { return tree.TextOf(row) == label; });
}

std::string LibraryTree::PathOf(TreeItem library) const
{
    auto const& libraries = vmLibraryList(environment);
    auto const label = tree.TextOf(library);
    // LabelOf compares the names of all libraries, so it is asked only for one whose name fits.
    auto const path = std::ranges::find_if(libraries, [&](auto const& each) {
        return label.starts_with(FileNameOf(each)) && LabelOf(each, libraries) == label;
    });
    return path == libraries.end() ? std::string() : *path;
}

// Width

bool LibraryTree::IsOnEdge() const
{
    return ScreenToClient(window, GetCursorPos()).x >= GetClientRect(window).right - edgeWidth;
}

void LibraryTree::OnMouse(unsigned message, Point screen)
{
    int const most = GetClientRect(GetParent(window)).Width() / 2;
    width = std::max(std::min(ScreenToClient(window, screen).x + grip, most), leastWidth);
    calls.widthChanged();
    if (message != WM_LBUTTONUP)
        return;
    ReleaseGrab(*this);
    sysSetSetting(environment, section, widthKey, std::to_string(width));
}
