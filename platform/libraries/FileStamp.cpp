#include "platform/libraries/FileStamp.h"

#include <sys/stat.h>

#include <cstdlib>
#include <ctime>

static std::int64_t Nanoseconds(timespec const& time)
{
    return std::int64_t { time.tv_sec } * 1'000'000'000 + time.tv_nsec;
}

std::optional<FileStamp> FileStamp::Of(std::string const& path)
{
    struct stat status { };
    if (stat(path.c_str(), &status) != 0)
        return {};
    return FileStamp { status.st_dev, status.st_ino, Nanoseconds(status.st_mtim), Nanoseconds(status.st_ctim),
        status.st_size };
}

bool FileStamp::IsReliable() const
{
    timespec now {}, tick {}; // files get the time of the last tick
    clock_gettime(CLOCK_REALTIME, &now);
    clock_getres(CLOCK_REALTIME_COARSE, &tick);
    // A time to come is as good: the clock was set back since, or it is that of another machine.
    return std::abs(Nanoseconds(now) - changed) > 2 * Nanoseconds(tick);
}
