#include "platform/libraries/WholeFile.h"

#include "platform/libraries/FileStamp.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>

static bool IsThere(std::string const& path) { return FileStamp::Of(path).has_value(); }

static bool Name(std::string const& draft, std::string const& path)
{
    if (renameat2(AT_FDCWD, draft.c_str(), AT_FDCWD, path.c_str(), RENAME_NOREPLACE) == 0)
        return true;
    // Not every file system has this way, and none has another that nobody could come between.
    return errno == EINVAL && !IsThere(path) && std::rename(draft.c_str(), path.c_str()) == 0;
}

NewFile MakeWholeFile(std::string const& path, std::function<bool(std::string const&)> const& write)
{
    if (IsThere(path))
        return NewFile::isThere;
    auto const draft = path + "." + std::to_string(getpid());
    auto const removeDraft = [&] {
        for (auto const* const end : { "", "-journal" })
            unlink((draft + end).c_str());
    };
    removeDraft(); // of a program that had the same number and was killed
    auto result = NewFile::notWritten;
    if (write(draft))
        result = Name(draft, path) ? NewFile::made : IsThere(path) ? NewFile::isThere : NewFile::notNamed;
    if (result != NewFile::made)
        removeDraft();
    return result;
}

bool WriteFile(std::string const& path, std::string_view content, unsigned rights)
{
    int const file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, rights);
    if (file < 0)
        return false;
    while (!content.empty()) { // a disk that gets full takes a part at first
        auto const written = write(file, content.data(), content.size());
        if (written <= 0)
            break;
        content.remove_prefix(static_cast<std::size_t>(written));
    }
    bool const isWritten = content.empty() && fsync(file) == 0;
    int const reason = errno;
    bool const isClosed = close(file) == 0;
    if (!isWritten)
        errno = reason;
    return isWritten && isClosed;
}
