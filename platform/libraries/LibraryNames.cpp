#include "platform/libraries/LibraryNames.h"

#include "platform/libraries/Libraries.h"

void LibraryNames::Refresh(std::string const& path)
{
    auto const now = FileStamp::Of(FindFile(path));
    if (now && now == stamp)
        return;
    ++revision;
    names.clear();
    auto const library = vmOpenLibrary(path, LibraryAccess::Read);
    for (auto& name : library ? vmLibEnumEntries(*library, ".*") : std::vector<std::string>())
        names.insert(std::move(name));
    failure = LibraryFailure();
    stamp = failure.empty() && now && now->IsReliable() ? now : std::nullopt;
}
