#include "platform/system/DesktopDocuments.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <unordered_map>

#include <gio/gio.h>
#include <unistd.h>

#include "platform/CodePage.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/system/FileContent.h"
#include "platform/values/Formats.h"
#include "platform/windows/desktop/Front.h"
#include "platform/windows/dialogs/Dialogs.h"

using namespace std::string_view_literals;
namespace fs = std::filesystem;

namespace {

struct Copy {
    fs::path path;
    fs::file_time_type time; // when it was written here, or read again
};
std::unordered_map<OleValue, Ref<Copy>> copies; // of what was opened; all states of a document share one

// What the desktop would not show, but run.
bool IsProgram(OleObject const& document)
{
    static constexpr std::string_view beginnings[] = { "#!"sv,
        "\x7F"
        "ELF"sv,
        "MZ"sv, "[Desktop Entry]"sv };
    static constexpr char const* types[] = { "application/x-executable", "application/x-sharedlib",
        "application/x-shellscript", "application/x-desktop", "application/x-ms-dos-executable",
        "application/x-msdownload", "application/vnd.microsoft.portable-executable", "application/x-msi",
        "application/x-bat", "application/x-java-archive", "application/java-archive", "application/x-jar",
        "application/vnd.appimage", "application/x-iso9660-appimage", "application/x-perl", "text/x-python",
        "application/x-ruby", "application/javascript", "application/x-deb", "application/x-rpm",
        "application/vnd.debian.binary-package", "application/vnd.flatpak.ref", "application/x-mswinurl",
        "application/x-ms-shortcut" };
    auto const* const data = reinterpret_cast<unsigned char const*>(document.data.data());
    char* const type
        = g_content_type_guess(ToUtf8(document.name).c_str(), data, document.data.size(), nullptr);
    bool const isProgram
        = std::ranges::any_of(beginnings, [&](auto begin) { return document.data.starts_with(begin); })
        || std::ranges::any_of(types, [&](auto const* each) { return g_content_type_is_a(type, each); });
    g_free(type);
    return isProgram;
}

// In a folder that only this user can read, under the name that it has.
std::optional<fs::path> WriteCopy(OleObject const& document)
{
    std::string folder = fs::temp_directory_path() / "korvane-XXXXXX";
    auto name = fs::path(ToUtf8(document.name)).filename();
    if (!name.has_filename() || name == "." || name == ".." || !mkdtemp(folder.data()))
        return {};
    std::ofstream file(folder / name, std::ios::binary);
    file << document.data;
    file.close();
    return file ? std::optional(folder / name) : std::nullopt;
}

}

OleValue vmOleChoose(Window owner)
{
    auto const chosen = vmGetOpenFileName({ .owner = owner,
        .title = "Insert a Document",
        .filter = "All Files (*.*),*.*,",
        .showsPictures = true });
    if (!chosen)
        return nullptr;
    fs::path const path = FindFile(*chosen);
    if (auto data = ReadFile(path, largestDocument))
        return std::make_shared<OleObject const>(FromUtf8(path.filename().string()), *std::move(data));
    MessageBox(owner, formatText("%s cannot be read, or is larger than 256 MB.", *chosen),
        "Insert a Document", MB_OK | MB_ICONEXCLAMATION, documentNotRead);
    return nullptr;
}

bool vmOleOpen(OleValue const& document)
{
    if (!document || document->name.empty() || IsProgram(*document))
        return false;
    auto known = copies.find(document);
    if (known == copies.end()) {
        auto const path = WriteCopy(*document);
        if (!path)
            return false;
        known = copies.emplace(document, std::make_shared<Copy>(*path, fs::last_write_time(*path))).first;
    }
    return OpenOnDesktop(known->second->path);
}

OleValue vmOleChanged(OleValue const& document)
{
    auto const known = copies.find(document);
    if (known == copies.end())
        return nullptr;
    auto const copy = known->second;
    std::error_code error;
    auto const time = fs::last_write_time(copy->path, error);
    if (error || time == copy->time)
        return nullptr;
    auto data = ReadFile(copy->path, largestDocument);
    if (!data || *data == document->data)
        return nullptr;
    copy->time = time;
    auto const changed = std::make_shared<OleObject const>(document->name, *std::move(data));
    copies.emplace(changed, copy); // the program goes on with the same file
    return changed;
}
