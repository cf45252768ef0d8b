#include "platform/system/libraries/LibraryList.h"

#include "platform/development/Environment.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/Settings.h"

#include <algorithm>
#include <sstream>
#include <utility>

static constexpr char section[] = "Shell", key[] = "Library", savedKey[] = "Saved Library";
static constexpr char separator = ';'; // no path of a library has one

static std::vector<std::string> Split(std::string const& joined)
{
    std::istringstream stored(joined);
    std::vector<std::string> libraries;
    for (std::string path; std::getline(stored, path, separator);)
        libraries.push_back(path);
    return libraries;
}

static void Join(std::string& joined, std::string_view path)
{
    joined.append(joined.empty() ? 0 : 1, separator).append(path);
}

static bool Holds(std::vector<std::string> const& libraries, std::string_view path)
{
    return FindLibrary(libraries, path) != libraries.end();
}

std::vector<std::string>& vmLibraryList(Environment& environment)
{
    Runtime* const runtime = &environment.runtime;
    return runtime->libraryList;
}

void OpenLibraryList(Environment& environment)
{
    environment.runtime.libraryList = Split(sysGetSettingString(environment, section, key, ""));
}

bool HasLibraryList(Environment& environment)
{
    return sysGetSettingString(environment, section, key, "?") != "?";
}

void AddLibrary(Environment& environment, std::string_view path)
{
    if (!Holds(environment.runtime.libraryList, path))
        environment.runtime.libraryList.emplace_back(path);
    sysChangeSetting(environment, section, key, [&](std::string& stored) {
        if (!Holds(Split(FromUtf8(stored)), path))
            Join(stored, ToUtf8(path));
    });
}

void RemoveLibrary(Environment& environment, std::string_view path)
{
    auto const isIt = [&](auto const& each) { return IsSameLibrary(each, path); };
    std::erase_if(environment.runtime.libraryList, isIt);
    sysChangeSetting(environment, section, key, [&](std::string& stored) {
        for (auto const& each : Split(std::exchange(stored, {})))
            if (!isIt(FromUtf8(each)))
                Join(stored, each);
    });
}

std::string LibraryForNew(Environment& environment)
{
    auto const& libraries = environment.runtime.libraryList;
    auto const last = sysGetSettingString(environment, section, savedKey, "");
    return Holds(libraries, last) ? last : libraries.empty() ? std::string() : libraries.front();
}

void RememberSaving(Environment& environment, std::string_view library)
{
    if (sysGetSettingString(environment, section, savedKey, "") != library)
        sysSetSetting(environment, section, savedKey, library);
}

std::string devStyleLibrary(Environment const& environment)
{
    auto const& libraries = environment.runtime.libraryList;
    auto const found = std::ranges::find_if(libraries.rbegin(), libraries.rend(), [](auto const& path) {
        auto const library = vmOpenLibrary(path, LibraryAccess::Read);
        return library && vmFindLibraryEntry(*library, "w_kvstyle_freeform.srw");
    });
    return found == libraries.rend() ? std::string() : *found;
}
