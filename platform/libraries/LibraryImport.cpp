/*
 * Reads each regular file of a folder as one entry and writes it into a library, all or nothing. A
 * library that exists is changed within one transaction; a new one is made and filled under a
 * draft name through CreateWhole.
 */
#include "platform/CodePage.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/LibraryFile.h"
#include "platform/values/Formats.h"

#include <filesystem>
#include <fstream>
#include <iterator>

namespace {
constexpr std::string_view header = "$KVExportHeader$";

std::string WithFullLineEnds(std::string_view text)
{
    std::string result;
    for (char before = 0; auto const c : text) {
        // "a\nb" becomes "a\r\nb", while "\r\n" stays as it is.
        if (c == '\n' && before != '\r')
            result += '\r';
        result += before = c;
    }
    return result;
}

bool ImportEntry(Library& library, std::filesystem::path const& path)
{
    std::ifstream file(path, std::ios::binary);
    std::string const text(std::istreambuf_iterator<char>(file), {});
    auto const lineEnd = text.find('\n');
    auto entry = text.substr(0, lineEnd);
    if (entry.ends_with('\r'))
        entry.pop_back();
    // "$KVExportHeader$w_a.srw" names the entry "w_a.srw". Without a line end the content would
    // start at npos + 1, which is 0, and take in the header.
    if (!entry.starts_with(header) || entry.size() == header.size() || lineEnd == std::string::npos)
        return FailLibrary(
            FormatText("The file \"%s\" does not tell which entry it is: its first line is not \"%s\" "
                       "and a name.",
                FromUtf8(path.string()), header));
    return vmLibWriteEntry(library, entry.substr(header.size()), WithFullLineEnds(text.substr(lineEnd + 1)));
}

bool ImportEntries(Library& library, std::string const& folder)
{
    std::error_code error;
    LibraryTransaction transaction(library);
    // The first file that fails ends the import, and the destructor takes back the entries before
    // it. Folders within are passed over.
    for (auto const& file : std::filesystem::directory_iterator(folder, error))
        if (file.is_regular_file() && !ImportEntry(library, file.path()))
            return false;
    if (error)
        return FailLibrary(FormatText("The folder \"%s\" cannot be read.", FromUtf8(folder)));
    return transaction.Commit();
}
}

bool ImportLibrary(std::string_view folder, std::string_view path)
{
    auto const import = [&](std::string_view target) {
        // Let go before the lambda returns, so a draft is no longer open here when CreateWhole
        // goes on with it.
        auto const library = vmOpenLibrary(target, LibraryAccess::Write);
        return library && ImportEntries(*library, FindFile(folder));
    };
    if (vmFileExists(path))
        return import(path);
    return LibraryFile::CreateWhole(FindFile(path),
        [&](std::string const& draft) { return LibraryFile::Create(draft) && import(FromUtf8(draft)); });
}
