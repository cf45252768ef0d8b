#include "platform/system/libraries/PartRemarks.h"

#include "platform/CodePage.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/libraries/Replacing.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Dependents.h"
#include "platform/system/Settings.h"
#include "platform/system/libraries/DependentTexts.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/values/Formats.h"

#include <map>
#include <sstream>

namespace {

CompilerMessage Remark(Runtime& runtime, EntryId entry, TextId text, auto const&... arguments)
{
    return { .kind = MessageKind::warning,
        .object = vmGetEntryName(runtime, entry),
        .text = FormatText(LoadString(text), arguments...) };
}

// "u_a=path", one in each line
using Origins = std::map<std::string, std::string>;

Origins ReadOrigins(std::string const& stored)
{
    Origins origins;
    std::istringstream lines(stored);
    for (std::string name, path; std::getline(lines, name, '=') && std::getline(lines, path);)
        origins[name] = path;
    return origins;
}

std::string WriteOrigins(Origins const& origins)
{
    std::string text;
    for (auto const& [name, path] : origins)
        text += name + '=' + path + '\n';
    return text;
}

}

void libAddOutdatedParts(Environment& environment, EntryId entry, std::vector<CompilerMessage>& messages)
{
    auto& runtime = environment.runtime;
    for (auto const part : vmFindOutdatedParts(runtime, entry)) {
        bool const isGone = vmFindNewerText(runtime, part) == MarkOf({});
        messages.push_back(
            Remark(runtime, entry, isGone ? LibraryDialog::partIsGone : LibraryDialog::partIsOutdated,
                vmGetEntryName(runtime, part), JoinNames(vmListOpenWith(runtime, part))));
    }
}

void libAddMovedParts(Environment& environment, EntryId entry, std::vector<CompilerMessage>& messages)
{
    auto& runtime = environment.runtime;
    auto const own = vmGetClassLibrary(runtime, entry);
    Origins now;
    for (auto const part : vmGetParts(runtime, entry))
        now[LowerName(vmGetEntryName(runtime, part))] = vmGetClassLibrary(runtime, part);
    constexpr char section[] = "Class Libraries";
    auto const key = vmGetEntryName(runtime, entry) + " in " + own;
    auto const stored = sysGetSettingString(environment, section, key, "");
    for (auto const& [name, path] : ReadOrigins(stored))
        if (auto const found = now.find(name); found != now.end() && !IsSameLibrary(found->second, path))
            messages.push_back(
                Remark(runtime, entry, LibraryDialog::partHasMoved, name, found->second, path));
    // What lies beside the object is found there first, and needs no record.
    std::erase_if(now, [&](auto const& each) { return IsSameLibrary(each.second, own); });
    if (auto const text = WriteOrigins(now); text != stored)
        sysSetSetting(environment, section, key, text);
}
