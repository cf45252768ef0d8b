// What the developer does with the objects in the tree: opens, drags and prints them.
#include "platform/CodePage.h"
#include "platform/development/DragService.h"
#include "platform/development/Environment.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/system/Application.h"
#include "platform/system/ReportSettings.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/system/libraries/LibraryTree.h"
#include "platform/windows/menus/Menus.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <utility>

std::optional<LibraryTree::Object> LibraryTree::ObjectAt(TreeItem item) const
{
    auto const heading = item ? tree.Parent(item) : TreeItem();
    auto const library = heading ? tree.Parent(heading) : TreeItem();
    return library ? std::optional(Object { *KindOf(heading), PathOf(library), tree.TextOf(item) })
                   : std::nullopt;
}

// Forms lie among the windows; only their text tells.
EntryKindRow const& LibraryTree::Object::TrueKind() const
{
    auto const& form = RowOf(EntryKind::form);
    if (kind.kind != EntryKind::window)
        return kind;
    auto const stored = vmOpenLibrary(library, LibraryAccess::Read);
    bool const isForm = stored && form.holds(vmLibReadEntry(*stored, name + form.extension).value_or(""));
    return isForm ? form : kind;
}

bool LibraryTree::Open(TreeItem item) const
{
    auto const object = ObjectAt(item);
    if (!object)
        return false;
    if (int const kind = object->TrueKind().objectKind)
        calls.open({ object->name, object->library, PainterOpenRequest::edit, {}, kind });
    return true;
}

void LibraryTree::Delete(TreeItem item) const
{
    if (auto const object = ObjectAt(item))
        libDeleteEntries(
            environment, object->TrueKind().kind, environment.mainWindow, object->library, object->name);
}

void LibraryTree::StartDrag(TreeItem item) const
{
    auto const object = ObjectAt(item);
    auto* const drags = environment.services.GetService<LibraryDragService>();
    if (drags && object && object->kind.canBePlaced)
        drags->StartDrag(
            DraggedEntry { "kvl", LowerName(object->kind.name), object->name, object->library }, DropCopy);
}

std::vector<std::string> LibraryTree::EntriesBelow(TreeItem heading) const
{
    std::vector<std::string> entries;
    if (auto const* const kind = KindOf(heading))
        for (auto item = tree.FirstBelow(heading); item; item = tree.Next(item))
            entries.push_back(tree.TextOf(item) + kind->extension);
    return entries;
}

// With the Gridsheets of forms, which hold their fields.
void LibraryTree::Print(std::string const& path, std::vector<std::string> const& objects) const
{
    auto const library = vmOpenLibrary(path, LibraryAccess::Read);
    std::map<std::string, std::vector<std::string>> gridsheets; // by their forms
    if (library)
        for (auto& entry :
            vmLibEnumEntries(*library, std::string(RowOf(EntryKind::gridsheet).extension) + '$'))
            if (IsGridsheetOfForm(entry))
                gridsheets[LowerName(FormOf(entry))].push_back(std::move(entry));
    std::vector<std::string> entries;
    for (auto const& object : objects) {
        entries.push_back(object);
        std::ranges::copy(gridsheets[LowerName(WithoutExtension(object))], std::back_inserter(entries));
    }
    calls.print(path, entries);
}

Menu LibraryTree::MakeMenu(TreeItem item) const
{
    Menu const menu = CreatePopupMenu(), parts = CreatePopupMenu();
    if (auto const object = ObjectAt(item)) {
        AppendMenu(menu, object->kind.objectKind ? MF_STRING : MF_GRAYED, LibraryMenu::open, "&Open");
        AppendMenu(menu, MF_STRING, LibraryMenu::print, "&Print");
        AppendMenu(menu, MF_STRING, LibraryMenu::deleteObject, "&Delete");
    } else if (!EntriesBelow(item).empty())
        AppendMenu(menu, MF_STRING, LibraryMenu::printAll, "&Print All");
    else if (item && !tree.Parent(item)) {
        AppendMenu(menu, MF_STRING, LibraryMenu::printDirectory, "&Print Directory");
        bool const isNeeded = IsSameLibrary(PathOf(item), CurrentApplication(environment).path);
        AppendMenu(menu, isNeeded ? MF_GRAYED : MF_STRING, LibraryMenu::removeLibrary, "&Remove from List");
    }
    for (int part = 0; char const* const name : ReportPartNames()) {
        bool const isOn = IsPrinted(environment, static_cast<ReportPart>(part));
        AppendMenu(parts, isOn ? MF_CHECKED : MF_STRING, LibraryMenu::reportPart + part++, name);
    }
    AppendMenu(menu, MF_POPUP, parts, "Reports &Contain");
    return menu;
}

void LibraryTree::ShowMenu(TreeItem item, Point at)
{
    Menu const menu = MakeMenu(item);
    int const chosen
        = TrackPopupMenu(menu, TPM_RETURNCMD | TPM_RIGHTBUTTON, ClientToScreen(tree, at), window);
    DestroyMenu(menu);
    auto const object = ObjectAt(item);
    if (chosen == LibraryMenu::open)
        Open(item);
    else if (chosen == LibraryMenu::print)
        Print(object->library, { object->name + object->kind.extension });
    else if (chosen == LibraryMenu::printAll)
        Print(PathOf(tree.Parent(item)), EntriesBelow(item));
    else if (chosen == LibraryMenu::printDirectory)
        calls.printDirectory(PathOf(item));
    else if (chosen == LibraryMenu::deleteObject)
        Delete(item);
    else if (chosen == LibraryMenu::removeLibrary) {
        libRemoveLibrary(environment, environment.mainWindow, PathOf(item));
        Refresh();
    } else if (chosen >= LibraryMenu::reportPart) {
        auto const part = static_cast<ReportPart>(chosen - LibraryMenu::reportPart);
        SetPrinted(environment, part, !IsPrinted(environment, part));
    }
}
