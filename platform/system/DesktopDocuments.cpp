/*
 * Keeps documents of OLE controls as files in the temporary folder, so that desktop programs can
 * show and change them. Open judges the document by name and bytes, writes a copy if there is no
 * current one, asks when the type calls for it, and starts the program. TakeChanges later compares
 * the file's stamp, then its bytes, to find what was saved. The path, stamp and weak pointer to
 * the content tie these steps together and must change together. Copies outlive their
 * DesktopDocument, read-only, until vmOleForgetCopies removes the old ones.
 */
#include "platform/system/DesktopDocuments.h"

#include "platform/CodePage.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/system/FileContent.h"
#include "platform/values/Formats.h"
#include "platform/windows/desktop/Front.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <gio/gio.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <utility>

using namespace std::string_view_literals;
namespace fs = std::filesystem;

namespace {

// mkdtemp needs the six X at the end and replaces them. vmOleForgetCopies takes what stands before
// the first X as the fixed part, so no other X may come earlier.
constexpr std::string_view folderName = "korvane-document-XXXXXX"; // of each copy

enum class Opening : std::uint8_t { atOnce, onceAsked, never };

// The ELF mark is in two literals because a hex escape takes in every hex digit after it: joined,
// the E would become part of the number.
constexpr std::string_view programBeginnings[] = { "#!"sv,
    "\x7F"
    "ELF"sv,
    "MZ"sv, "[Desktop Entry]"sv };

constexpr char const* programTypes[] = { "application/x-executable", "application/x-sharedlib",
    "application/x-shellscript", "application/x-desktop", "application/x-ms-dos-executable",
    "application/x-msdownload", "application/vnd.microsoft.portable-executable", "application/x-msi",
    "application/x-bat", "application/x-java-archive", "application/java-archive", "application/x-jar",
    "application/vnd.appimage", "application/x-iso9660-appimage", "application/x-perl", "text/x-python",
    "application/x-ruby", "application/javascript", "application/x-deb", "application/x-rpm",
    "application/vnd.debian.binary-package", "application/vnd.flatpak.ref", "application/x-mswinurl",
    "application/x-ms-shortcut" };

// Most texts are programs of some language: only these are read by people alone. Pictures are looked at, but
// for those that hold programs of their own.
constexpr std::string_view harmlessTypes[] = { "text/plain"sv, "text/csv"sv, "text/markdown"sv, "text/rtf"sv,
    "text/tab-separated-values"sv, "application/rtf"sv, "application/pdf"sv, "application/msword"sv,
    "application/vnd.ms-excel"sv, "application/vnd.ms-powerpoint"sv,
    "application/vnd.oasis.opendocument.text"sv, "application/vnd.oasis.opendocument.spreadsheet"sv,
    "application/vnd.oasis.opendocument.presentation"sv, "application/vnd.oasis.opendocument.graphics"sv,
    "application/vnd.openxmlformats-officedocument.wordprocessingml.document"sv,
    "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet"sv,
    "application/vnd.openxmlformats-officedocument.presentationml.presentation"sv };
// Compared as beginnings, so that image/svg also covers image/svg+xml.
constexpr std::string_view programmedPictures[]
    = { "image/svg"sv, "image/x-eps"sv, "image/x-bzeps"sv, "image/x-gzeps"sv };

// Documents must match a whole type, while pictures pass by their prefix: image/png is harmless,
// image/svg+xml is not, and text/html is in neither group.
bool IsHarmless(std::string_view type)
{
    return std::ranges::find(harmlessTypes, type) != std::end(harmlessTypes)
        || (type.starts_with("image/")
            && std::ranges::none_of(programmedPictures, [&](auto each) { return type.starts_with(each); }));
}

// A program of the desktop may do more with a file than show it: install it, fetch what it names, run it.
Opening HowToOpen(OleObject const& document)
{
    auto const* const data = reinterpret_cast<unsigned char const*>(document.data.data());
    char* const type
        = g_content_type_guess(ToUtf8(document.name).c_str(), data, document.data.size(), nullptr);
    // The bytes count as well as the type, and this comes before the harmless types: a text named
    // notes.txt that begins with #! is still never opened.
    bool const isProgram
        = std::ranges::any_of(programBeginnings, [&](auto each) { return document.data.starts_with(each); })
        || std::ranges::any_of(
            programTypes, [&](auto const* each) { return g_content_type_is_a(type, each); });
    auto const opening = isProgram ? Opening::never : IsHarmless(type) ? Opening::atOnce : Opening::onceAsked;
    // GLib allocated the type, and IsHarmless only views it, so it is freed once the choice is
    // made.
    g_free(type);
    return opening;
}

// The question takes the keyboard from a control and gives it back, which may be what opens its document.
bool MayOpen(fs::path const& copy, std::string const& program, Window owner)
{
    // The message box runs its own message loop, through which a control can ask to open again.
    // That second call is turned down without another box.
    static bool isAsking = false;
    if (std::exchange(isAsking, true))
        return false;
    int const answer = MessageBox(owner,
        FormatText("%s may do more than show %s. Open it all the same?", program,
            FromUtf8(copy.filename().string())),
        "Open a Document", MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, documentToOpen);
    isAsking = false;
    return answer == IDYES;
}

// Empty: no file can have it.
fs::path FileName(OleObject const& document)
{
    // Only the last part of the name is kept, so a/b.txt gives b.txt and the copy cannot land
    // outside its folder.
    auto const name = fs::path(ToUtf8(document.name)).filename();
    return name == "." || name == ".." ? fs::path() : name;
}

// In a folder that only this user can read.
fs::path PathFor(fs::path const& name)
{
    // mkdtemp writes the real name over the X in this string, so the path may be joined only after
    // the call. An empty path stands for failure.
    std::string folder = fs::temp_directory_path() / folderName;
    return !name.empty() && mkdtemp(folder.data()) ? folder / name : fs::path();
}

}

OleValue vmOleChoose(Window owner)
{
    OleValue document;
    // The dialog asks this before it accepts a file. The bytes are read here and kept in document,
    // so the file is not read a second time after the dialog.
    auto const reads = [&](std::string const& file) {
        fs::path const path = FindFile(file);
        if (auto data = ReadFile(path, largestDocument))
            document
                = std::make_shared<OleObject const>(FromUtf8(path.filename().string()), *std::move(data));
        else
            MessageBox(owner, FormatText("%s cannot be read, or is larger than 256 MB.", file),
                "Insert a Document", MB_OK | MB_ICONEXCLAMATION, documentNotRead);
        return document != nullptr;
    };
    bool const isChosen = vmGetOpenFileName({ .owner = owner,
                                                .title = "Insert a Document",
                                                .filter = "All Files (*.*),*.*,",
                                                .showsPictures = true,
                                                .accepts = reads })
                              .has_value();
    return isChosen ? document : nullptr;
}

bool DesktopDocument::Open(OleValue const& document, Window owner)
{
    // A null document or an empty name ends up with the programs, so HowToOpen can rely on both.
    auto const opening = document && !document->name.empty() ? HowToOpen(*document) : Opening::never;
    if (opening == Opening::never)
        return false;
    std::error_code error;
    // The same object, not equal bytes, is what counts as already written. The copy must still
    // exist too, since the user may have deleted it.
    bool const isWritten = content.lock() == document && fs::exists(path, error);
    if (!isWritten && !Write(document))
        return false;
    auto const program = ProgramOnDesktop(path);
    if (program.empty())
        return false;
    // A refusal by the developer gives true: the request has been dealt with, and only a failure
    // to open is false.
    return (opening == Opening::onceAsked && !MayOpen(path, program, owner)) || OpenOnDesktop(path);
}

bool DesktopDocument::Write(OleValue const& document)
{
    // Forgotten first, so that after a failed write the next Open does not take the file for a
    // good copy.
    content.reset();
    std::error_code error;
    auto const name = FileName(*document);
    // For change, a copy of the same name is overwritten in place, where a program may have it
    // open. For look, the old copy is read-only, so each write gets a new folder.
    if (use == Use::look || path.filename() != name || !fs::exists(path, error)) {
        MakeReadOnly();
        path = PathFor(name);
    }
    std::ofstream file(path, std::ios::binary);
    file << document->data;
    // Closed before the test, because a full disk may show only when the last bytes are flushed.
    // An empty path fails here as well.
    file.close();
    if (!file)
        return false;
    // Taken after the write, so that TakeChanges does not see our own writing as a change.
    stamp = FileStamp::Of(path);
    content = document;
    if (use == Use::look)
        MakeReadOnly();
    return true;
}

OleValue DesktopDocument::TakeChanges(OleValue const& present)
{
    if (use == Use::look || !present || path.filename() != FileName(*present)) // another has been put there
        return nullptr;
    // The stamp comes before the bytes: if a program saves in between, the next call finds a newer
    // stamp and reads again.
    auto const saved = FileStamp::Of(path);
    if (!saved || saved == stamp)
        return nullptr;
    auto data = ReadFile(path, largestDocument);
    if (!data)
        return nullptr;
    stamp = saved;
    // Saving without a change moves the stamp but not the bytes, and gives null. So does the first
    // call after ReadAgain if nothing differs.
    auto const changed = *data == present->data
        ? nullptr
        : std::make_shared<OleObject const>(present->name, *std::move(data));
    // Open can then go on using the file for whichever object the control now holds.
    content = changed ? changed : present;
    return changed;
}

// The folder, too: many programs save by putting another file in the place of the first.
void DesktopDocument::MakeReadOnly() const
{
    constexpr auto writing = fs::perms::owner_write | fs::perms::group_write | fs::perms::others_write;
    std::error_code error;
    for (auto const& each : { path, path.parent_path() })
        if (!path.empty())
            fs::permissions(each, writing, fs::perm_options::remove, error);
}

void vmOleForgetCopies()
{
    constexpr std::time_t week = 7 * 24 * 60 * 60;
    auto const last = std::time(nullptr) - week;
    // lstat looks at a link itself, which is neither folder nor regular file, so links are left
    // alone. The later of reading and writing counts: read yesterday and written a month ago is
    // not old.
    auto const isOld = [&](fs::path const& path, mode_t kind) {
        struct stat found { };
        return lstat(path.c_str(), &found) == 0 && found.st_uid == getuid()
            && (found.st_mode & S_IFMT) == kind && std::max(found.st_atime, found.st_mtime) < last;
    };
    auto const beginning = folderName.substr(0, folderName.find('X'));
    std::error_code error;
    for (fs::directory_iterator all(fs::temp_directory_path(error), error), end; !error && all != end;
         all.increment(error)) {
        auto const& folder = all->path();
        auto const name = folder.filename().string();
        // The length must match too: the 17 fixed characters and six from mkdtemp make 23.
        if (name.size() != folderName.size() || !name.starts_with(beginning) || !isOld(folder, S_IFDIR))
            continue;
        std::error_code ignored;
        // MakeReadOnly took away the right to write in the folder, without which nothing in it can
        // be removed.
        fs::permissions(folder, fs::perms::owner_all, ignored);
        for (fs::directory_iterator file(folder, ignored), none; !ignored && file != none;
             file.increment(ignored))
            if (isOld(file->path(), S_IFREG))
                fs::remove(file->path(), ignored);
        fs::remove(folder, ignored); // unless something is left in it
    }
}
