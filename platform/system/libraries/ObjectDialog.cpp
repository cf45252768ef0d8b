#include "platform/system/libraries/ObjectDialog.h"

#include "platform/CodePage.h"
#include "platform/drawing/Drawing.h"
#include "platform/libraries/HeldLibrary.h"
#include "platform/runtime/Runtime.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/Settings.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"

#include <algorithm>
#include <filesystem>

namespace {

constexpr char settings[] = "Libraries";
constexpr int leastNameWidth = 150, columnGap = 3;
constexpr char folderBegin[] = "  (", folderEnd = ')'; // of the label of a library

}

ObjectDialog::ObjectDialog(Environment& shared, EntryKind entryKind)
    : environment(shared)
    , kind(RowOf(entryKind))
    , libraries(shared.runtime.libraryList)
{
}

bool ObjectDialog::Run(int templateId, Window owner, StoredName place)
{
    wanted = std::move(place);
    return DialogBoxParam(templateId, owner ? owner : environment.mainWindow, Procedure, Self()) == IDOK;
}

ObjectDialog::StoredName ObjectDialog::LastChoice() const
{
    std::string const name = kind.name;
    return { sysGetSettingString(environment, settings, name, ""),
        sysGetSettingString(environment, settings, name + " Library", "") };
}

void ObjectDialog::Remember(StoredName const& place) const
{
    std::string const name = kind.name;
    sysSetSetting(environment, settings, name, place.name);
    sysSetSetting(environment, settings, name + " Library", place.library);
}

int ObjectDialog::Selected() const { return nameBox.Selected(); }

void ObjectDialog::SelectFound(std::string const& name, Match match) const
{
    int const found = match == Match::whole ? nameBox.Find(name) : nameBox.FindBeginning(name);
    ListBox(GetDlgItem(nameBox, COMBO_LIST)).Select(found);
}

std::string ObjectDialog::LibraryPath() const
{
    int const selected = LibraryBox().Selected();
    return selected < 0 ? std::string() : libraries[static_cast<std::size_t>(selected)];
}

std::string ObjectDialog::LabelOf(std::string const& path)
{
    std::filesystem::path const file = WrittenPath(path);
    return FromUtf8(file.filename().string() + folderBegin + file.parent_path().string() + folderEnd);
}

std::string ObjectDialog::PathOf(std::string const& label)
{
    auto const begin = label.find(folderBegin);
    if (begin == label.npos || !label.ends_with(folderEnd))
        return label;
    auto const folder = label.substr(begin + std::size(folderBegin) - 1);
    return (std::filesystem::path(folder.substr(0, folder.size() - 1)) / label.substr(0, begin)).string();
}

std::string ObjectDialog::WhyEmpty() const
{
    return LibraryFailure().empty() ? FormatText("This library has no %s yet.", LowerName(kind.name))
                                    : LibraryFailure();
}

std::optional<EntryInfo> ObjectDialog::InfoOf(std::string const& name) const
{
    return library ? vmLibGetEntryInfo(*library, name + kind.extension) : std::nullopt;
}

std::intptr_t ObjectDialog::DialogProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_DRAWITEM:
        Draw(*RecordAt<DrawItemStruct>(lParam));
        return 1;
    case WM_CTLCOLORSTATIC:
        return Window(lParam) == GetDlgItem(window, LibraryDialog::emptyNote) // it lies on the list
            ? Parameter(GetSysColorBrush(COLOR_WINDOW)).value
            : 0;
    default:
        return DialogObjectBase::DialogProc(message, wParam, lParam);
    }
}

bool ObjectDialog::OnCommand(int control, int notification)
{
    if (control == LibraryDialog::library
        && (notification == CBN_SELCHANGE || notification == CBN_EDITCHANGE))
        ListObjects(GetWindowText(nameBox));
    else if (control == LibraryDialog::name
        && (notification == CBN_EDITCHANGE || notification == CBN_SELCHANGE)) {
        isNameTyped = notification == CBN_EDITCHANGE;
        if (isNameTyped)
            OnNameTyped(GetWindowText(nameBox));
        else
            OnNameChanged(nameBox.TextOf(Selected())); // the field still shows the former one
    } else if (control == LibraryDialog::name && notification == CBN_DBLCLK)
        OnButton(IDOK);
    else if (control == IDCANCEL)
        EndDialog(window, IDCANCEL);
    else if (notification == BN_CLICKED)
        OnButton(control);
    return true;
}

bool ObjectDialog::OnInit()
{
    nameBox = ComboBox(GetDlgItem(window, LibraryDialog::name));
    nameBox.LimitText(longestName);
    for (std::string const& path : libraries)
        LibraryBox().Add(LabelOf(path));
    auto const found = FindLibrary(libraries, wanted.library);
    LibraryBox().Select(found == libraries.end() ? 0 : static_cast<int>(found - libraries.begin()));
    ListObjects(wanted.name);
    OnStart();
    SetFocus(nameBox);
    return false;
}

void ObjectDialog::ShowLibrary(int index)
{
    LibraryBox().Select(index);
    ListObjects(GetWindowText(nameBox));
}

std::vector<std::string> ObjectDialog::ObjectsIn(std::string const& path) const
{
    std::vector<std::string> names;
    auto const held = HoldLibrary(path);
    if (!held.library)
        return names;
    for (auto const& entry : vmLibEnumEntries(*held.library, std::string(kind.extension) + "$"))
        if (!kind.holds || kind.holds(vmLibReadEntry(*held.library, entry).value_or("")))
            names.emplace_back(WithoutExtension(entry));
    return names;
}

void ObjectDialog::ListObjects(std::string const& name)
{
    library = vmOpenLibrary(LibraryPath(), LibraryAccess::Read);
    auto const objects = library ? ObjectsIn(LibraryPath()) : std::vector<std::string>();
    ListBox(GetDlgItem(nameBox, COMBO_LIST)).Clear(); // what is being typed stays
    Font const font(SendMessage(nameBox, WM_GETFONT));
    nameWidth = leastNameWidth;
    for (std::string const& object : objects) {
        nameWidth = std::max(nameWidth, GetTextExtentPoint(font, object).width + 2 * columnGap);
        nameBox.Add(object);
    }
    SetDlgItemText(window, LibraryDialog::emptyNote, WhyEmpty());
    ShowWindow(GetDlgItem(window, LibraryDialog::emptyNote), objects.empty() ? SW_SHOW : SW_HIDE);
    ShowName(name);
    OnNameChanged(GetWindowText(nameBox));
}

// Name, comment and time in columns. Only what is seen is looked up.
void ObjectDialog::Draw(DrawItemStruct const& item) const
{
    constexpr int timeWidth = 100;
    bool const selected = item.itemState & ODS_SELECTED;
    std::string const name = nameBox.TextOf(item.itemId);
    auto const info = InfoOf(name);
    Rect const row = item.rect;
    struct {
        std::string text;
        int left, right;
    } const columns[] = {
        { name, row.left, std::min(row.left + nameWidth, row.right - timeWidth) },
        { info ? info->comment : "", row.left + nameWidth, row.right - timeWidth },
        { info ? vmFormatDateTime(info->time, "yyyy-mm-dd hh:mm") : "", row.right - timeWidth, row.right },
    };
    FillRect(*item.context, row, GetSysColorBrush(selected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    SetTextColor(*item.context, GetSysColor(selected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    for (auto const& [text, left, right] : columns) {
        Rect place { left + columnGap, row.top, right - columnGap, row.bottom };
        DrawText(*item.context, text, place, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    }
}
