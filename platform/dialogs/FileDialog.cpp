#include "platform/dialogs/FileDialog.h"

#include "platform/CodePage.h"
#include "platform/dialogs/DialogObjectBase.h"
#include "platform/drawing/Drawing.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/drawing/PictureReader.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/ListView.h"
#include "platform/windows/Painting.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "platform/windows/dialogs/DialogWindow.h"

#include <fnmatch.h>

#include <algorithm>
#include <filesystem>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr int folderLabel = 1001, upButton = 1002, files = 1003, nameField = 1004, typeList = 1005,
              preview = 1006;

struct FileType {
    std::string text, patterns; // "*.bmp;*.png"
};

std::vector<FileType> ReadFilter(std::string_view filter)
{
    std::vector<std::string> parts(1);
    for (char const character : filter)
        if (character == ',')
            parts.emplace_back();
        else
            parts.back() += character;
    std::vector<FileType> types;
    for (std::size_t i = 0; i + 1 < parts.size(); i += 2)
        types.push_back({ parts[i], parts[i + 1] });
    return types;
}

bool Matches(std::string const& name, std::string_view patterns)
{
    while (!patterns.empty()) {
        std::string const pattern(patterns.substr(0, patterns.find(';')));
        patterns.remove_prefix(std::min(pattern.size() + 1, patterns.size()));
        if (pattern == "*.*" || fnmatch(pattern.c_str(), name.c_str(), FNM_CASEFOLD) == 0)
            return true;
    }
    return false;
}

struct FoundFile {
    std::string name; // as the file system has it
    bool isFolder = false;
    std::uintmax_t size = 0;
};

class OpenFileDialog final : public DialogObjectBase {
public:
    explicit OpenFileDialog(FileQuestion const& asked)
        : question(asked)
        , types(ReadFilter(asked.filter))
    {
    }
    ~OpenFileDialog() override { DeleteObject(pictures); }

    std::optional<std::string> Ask();

private:
    std::intptr_t DialogProc(unsigned message, WPARAM, LPARAM) override;
    bool OnInit() override;
    bool OnCommand(int control, int notification) override;
    void OnListNotice(NotifyHeader const&);

    void Show(fs::path const&); // a folder
    void FillList() const;
    void Open(); // what is selected or typed
    void Open(fs::path const&);
    fs::path FindTyped() const;
    void ShowSelected();
    void DrawPreview(DrawItemStruct const&) const;

    std::string_view Patterns() const; // of the files that are listed
    FoundFile const* Selected() const;
    std::string Typed() const { return GetDlgItemText(window, nameField); }

    FileQuestion const& question;
    std::vector<FileType> const types;
    ImageList pictures = CreateImageList({ 16, 16 });
    fs::path folder;
    std::vector<FoundFile> found;
    PixelBuffer shown;
    std::string answer;
};

fs::path& LastFolder()
{
    static fs::path last;
    return last;
}

std::optional<std::string> OpenFileDialog::Ask()
{
    constexpr int listWidth = 430, previewWidth = 150, margin = 10;
    int const right = margin + listWidth + (question.showsPictures ? previewWidth + margin : 0);
    DialogLayout layout { .caption = question.title,
        .client = { right + margin, 330 },
        .style = DialogStyle::dialog,
        .controls = {
            { "Static", "", folderLabel, { margin, 13, right - 60, 27 }, SS_LEFTNOWORDWRAP | SS_NOPREFIX },
            { "Button", "&Up", upButton, { right - 50, 8, right, 31 }, DialogStyle::button },
            { listViewClass, "", files, { margin, 38, margin + listWidth, 258 },
                WS_TABSTOP | LVS_REPORT | LVS_SINGLESEL | LVS_SHOWSELALWAYS, WS_EX_CLIENTEDGE },
            { "Static", "File &name:", -1, { margin, 270, 85, 284 }, SS_LEFT },
            { "Edit", "", nameField, { 90, 266, right - 90, 287 }, DialogStyle::field, WS_EX_CLIENTEDGE },
            { "Static", "&Type:", -1, { margin, 301, 85, 315 }, SS_LEFT },
            { "ComboBox", "", typeList, { 90, 297, right - 90, 420 }, DialogStyle::dropDown },
            { "Button", "&Open", IDOK, { right - 80, 265, right, 288 }, DialogStyle::defaultButton },
            { "Button", "Cancel", IDCANCEL, { right - 80, 296, right, 319 }, DialogStyle::button },
        } };
    if (question.showsPictures)
        layout.controls.push_back({ "Static", "", preview, { right - previewWidth, 38, right, 258 },
            SS_OWNERDRAW, WS_EX_CLIENTEDGE });
    auto const result = RunDialog(layout, question.owner, Procedure, Self(),
        { .kind = ModalWait::Kind::dialog, .id = openFileDialog, .caption = question.title });
    return result == IDOK ? std::optional(answer) : std::nullopt;
}

std::intptr_t OpenFileDialog::DialogProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_NOTIFY:
        OnListNotice(*RecordAt<NotifyHeader>(lParam));
        return 1;
    case WM_DRAWITEM:
        DrawPreview(*RecordAt<DrawItemStruct>(lParam));
        return 1;
    }
    return DialogObjectBase::DialogProc(message, wParam, lParam);
}

bool OpenFileDialog::OnInit()
{
    for (auto const name : { "Folder!", "Document!" })
        AddImage(pictures, GetPackedPicture(name));
    ListView const list(GetDlgItem(window, files));
    list.SetSmallPictures(pictures);
    list.InsertColumn(0, { "Name", 290 });
    list.InsertColumn(1, { "Size", 100, LVCFMT_RIGHT });
    ComboBox const typeBox(GetDlgItem(window, typeList));
    for (auto const& type : types)
        typeBox.Add(type.text);
    typeBox.Select(0);

    fs::path const file = FindFile(question.file);
    std::error_code error;
    for (auto const& start : { file.parent_path(), LastFolder(), fs::path(FindFile(question.folder)),
             fs::path(std::getenv("HOME") ? std::getenv("HOME") : "/"), fs::path("/") })
        if (start.is_absolute() && fs::is_directory(start, error)) {
            Show(start);
            break;
        }
    SetDlgItemText(window, nameField, FromUtf8(file.filename().string()));
    SetFocus(GetDlgItem(window, nameField));
    return false;
}

bool OpenFileDialog::OnCommand(int control, int notification)
{
    if (control == typeList && notification == CBN_SELCHANGE)
        Show(folder);
    else if (control == upButton)
        Show(folder.parent_path());
    else if (control == IDOK)
        Open();
    else if (control == IDCANCEL)
        EndDialog(window, IDCANCEL);
    return true;
}

void OpenFileDialog::OnListNotice(NotifyHeader const& header)
{
    if (header.code == LVN_ITEMCHANGED)
        ShowSelected();
    else if (header.code == NM_DBLCLK && Selected())
        Open(folder / Selected()->name);
    else if (header.code == LVN_KEYDOWN && reinterpret_cast<KeyNotify const&>(header).key == VK_BACK)
        Show(folder.parent_path());
}

// Folders

void OpenFileDialog::Show(fs::path const& wanted)
{
    std::error_code error;
    fs::directory_iterator const entries(wanted, error);
    if (error) {
        MessageBox(window, FormatText("The folder %s cannot be read.", FromUtf8(wanted.string())),
            question.title, MB_OK | MB_ICONEXCLAMATION, unreadableFolder);
        return;
    }
    auto const patterns = Patterns();
    folder = wanted.has_filename() ? wanted : wanted.parent_path(); // without the "/" at its end
    found.clear();
    for (auto const& entry : entries) {
        auto const name = entry.path().filename().string();
        bool const isFolder = entry.is_directory(error);
        bool const isListed = isFolder || (entry.is_regular_file(error) && Matches(name, patterns));
        if (isListed && !name.starts_with('.'))
            found.push_back({ name, isFolder, isFolder ? 0 : entry.file_size(error) });
    }
    std::ranges::sort(found, [](FoundFile const& a, FoundFile const& b) {
        return a.isFolder != b.isFolder ? a.isFolder : CompareTexts(FromUtf8(a.name), FromUtf8(b.name)) < 0;
    });
    SetDlgItemText(window, folderLabel, FromUtf8(folder.string()));
    EnableWindow(GetDlgItem(window, upButton), folder.has_relative_path());
    FillList();
}

std::string_view OpenFileDialog::Patterns() const
{
    int const type = ComboBox(GetDlgItem(window, typeList)).Selected();
    return type < 0 ? std::string_view("*") : types[static_cast<std::size_t>(type)].patterns;
}

void OpenFileDialog::FillList() const
{
    ListView const list(GetDlgItem(window, files));
    SetRedraw(list, false);
    list.Clear();
    for (int i = 0; auto const& file : found) {
        auto const name = FromUtf8(file.name);
        auto const size = file.isFolder ? std::string() : vmFormatNumber(double(file.size), "#,##0");
        list.Insert({ .item = i, .text = name, .image = file.isFolder ? 0 : 1 });
        list.SetText(i++, 1, size);
    }
    SetRedraw(list, true);
    InvalidateRect(list);
}

FoundFile const* OpenFileDialog::Selected() const
{
    int const index = ListView(GetDlgItem(window, files)).NextSelected();
    return index < 0 ? nullptr : &found[static_cast<std::size_t>(index)];
}

void OpenFileDialog::ShowSelected()
{
    auto const* const file = Selected();
    if (file && !file->isFolder)
        SetDlgItemText(window, nameField, FromUtf8(file->name));
    if (!question.showsPictures)
        return;
    shown = file && !file->isFolder ? ReadPictureFile(folder / file->name) : PixelBuffer();
    InvalidateRect(GetDlgItem(window, preview));
}

void OpenFileDialog::DrawPreview(DrawItemStruct const& item) const
{
    FillRect(*item.context, item.rect, GetSysColorBrush(COLOR_BTNFACE));
    DrawPicture(
        *item.context, PlaceOfPicture(item.rect, shown.GetSize()), shown, RectAt({}, shown.GetSize()));
}

// The answer

void OpenFileDialog::Open()
{
    bool const isInList = GetFocus() == GetDlgItem(window, files);
    if (auto const* const file = Selected(); file && (isInList || Typed().empty()))
        Open(folder / file->name);
    else if (!Typed().empty())
        Open(FindTyped());
}

// A file of the chosen type is found without its extension, too.
fs::path OpenFileDialog::FindTyped() const
{
    fs::path const typed = folder / TypedPath(Typed());
    std::error_code error;
    fs::path const path = FindFile(FromUtf8(typed.string()));
    if (fs::exists(path, error))
        return typed;
    auto const textOf = [](fs::path const& name) { return FromUtf8(name.string()); };
    for (auto const& entry : fs::directory_iterator(path.parent_path(), error))
        if (auto const name = entry.path().filename(); SameName(textOf(name.stem()), textOf(typed.filename()))
            && Matches(name, Patterns()) && entry.is_regular_file(error))
            return entry.path();
    return typed;
}

void OpenFileDialog::Open(fs::path const& wanted)
{
    std::error_code error;
    fs::path const path = fs::exists(wanted, error) ? wanted : fs::path(FindFile(FromUtf8(wanted.string())));
    answer = FromUtf8(path.string());
    if (fs::is_directory(path, error)) {
        SetDlgItemText(window, nameField, {});
        return Show(path.lexically_normal());
    }
    // The code page may lack letters of the name, and another file look the same without them.
    if (!fs::is_regular_file(path, error) || !fs::equivalent(FindFile(answer), path, error)) {
        MessageBox(window, FormatText("The file %s was not found.", answer), question.title,
            MB_OK | MB_ICONEXCLAMATION, fileNotFound);
        return FocusControl(GetDlgItem(window, nameField));
    }
    if (question.accepts && !question.accepts(answer))
        return FocusControl(GetDlgItem(window, nameField));
    LastFolder() = path.parent_path();
    EndDialog(window, IDOK);
}

}

std::optional<std::string> vmGetOpenFileName(FileQuestion const& question)
{
    return OpenFileDialog(question).Ask();
}
