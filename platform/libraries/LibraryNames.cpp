/*
 * Keeps the entry names of a library in memory and reads them again only when the stamp of its
 * file differs from the one noted last.
 */
#include "platform/libraries/LibraryNames.h"

#include "platform/CodePage.h"
#include "platform/libraries/AnsweringFiles.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/LibraryFile.h"
#include "platform/values/Formats.h"

#include <filesystem>

void LibraryNames::Refresh(std::string const& path)
{
    if (!(wereRead ? DoesAnswer(path) : DoesAnswer(path, longPatience))) {
        failure = FormatText(noAnswer, path);
        isLocked = true;
        return;
    }
    // To look for one that is missing takes long where its folder has many files.
    using namespace std::chrono;
    std::error_code error;
    // The wait holds only while nothing lies under the path as written, so a file that appears
    // under that very name is looked at without delay.
    if (steady_clock::now() < nextSearch && !std::filesystem::exists(ToUtf8(path), error))
        return;
    auto const now = FileStamp::Of(FindFile(path));
    nextSearch = now ? steady_clock::time_point() : steady_clock::now() + 1s;
    if (now && now == stamp)
        return;
    auto const library = vmOpenLibrary(path, LibraryAccess::Read);
    auto const found = library ? vmLibEnumEntries(*library, ".*") : std::vector<std::string>();
    failure = LibraryFailure();
    isLocked = IsLibraryLocked();
    // Names, stamp and revision stay as they were, and as the stamp still differs, the next call
    // tries again.
    if (isLocked)
        return;
    ++revision;
    wereRead = true;
    names = { found.begin(), found.end() };
    stamp = failure.empty() && now && now->IsReliable() ? now : std::nullopt;
}
