/*
 * Saves objects when nobody can be asked and leaves a report for the next start. Keep tries one
 * place after another; TryLibrary looks for a free name in a library, TryPlace saves and adds a
 * line to the report, and CanWrite tests the library first. The refusing libraries and the end of
 * patience are shared by all calls of Keep on one KeptWork, so a library found unusable is not
 * tried again. TellOfKeptWork later takes the reports out of the settings and shows them.
 */
#include "platform/system/libraries/KeptWork.h"

#include "platform/CodePage.h"
#include "platform/Log.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/LibraryFile.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/runtime/Classes.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/Settings.h"
#include "platform/system/ShellResources.h"
#include "platform/system/UserMessages.h"
#include "platform/system/libraries/LibraryList.h"

#include <algorithm>
#include <thread>

namespace {

constexpr char section[] = "Shell", key[] = "Kept Work", lostRowsKey[] = "Lost Rows";

// A name leads to one object in all libraries. What is open here and what that is built from have their
// names, too, when another program has deleted them.
bool IsTaken(Environment& environment, std::string_view name)
{
    auto& runtime = environment.runtime;
    auto const isNeeded = [&](HeldClaim const& held) {
        return SameName(vmGetEntryName(runtime, held.entry), name)
            || vmIsBuiltFrom(runtime, held.entry, name);
    };
    auto const has = [&](std::string const& path) {
        // A library that cannot be opened counts as one without names.
        auto const library = vmOpenLibrary(path, LibraryAccess::Read);
        auto const entries = library ? vmLibEnumEntries(*library, ".*") : std::vector<std::string>();
        return std::ranges::any_of(
            entries, [&](auto const& entry) { return SameName(WithoutExtension(entry), name); });
    };
    return std::ranges::any_of(runtime.claims, isNeeded)
        || std::ranges::any_of(vmLibraryList(environment), has);
}

std::string FreeName(Environment& environment, KeptWork::Object const& object)
{
    std::string first = object.name.empty() ? "unsaved" : object.name;
    if (IsGridsheetOfForm(first))
        first[FormOf(first).size()] = '_';
    // An object "w_main" that has a library is tried as "w_main_unsaved", then "w_main_unsaved2";
    // one with neither library nor name as "unsaved", then "unsaved2". The shortening allows for
    // the ending, so that the whole keeps within longestName.
    for (int number = 1;; ++number) { // the end of a long name makes room
        auto const end = (object.library.empty() ? "" : "_unsaved")
            + (number > 1 ? std::to_string(number) : std::string());
        auto name = std::string(FirstCharacters(first, longestName - end.size())) + end;
        if (!IsTaken(environment, name))
            return name;
    }
}

}

KeptWork::KeptWork(Environment& shell)
    : environment(shell)
    , libraryForNew(LibraryForNew(shell))
    , application(RememberedApplication(shell))
{
}

KeptWork::~KeptWork()
{
    // Puts back what the constructor read, so that whatever the saves in between have remembered
    // does not outlast this object.
    RememberSaving(environment, libraryForNew);
    RememberApplication(environment, application);
}

void KeptWork::Keep(Object const& object, SaveAs const& save)
{
    auto const own = object.library.empty() ? libraryForNew : object.library;
    // The conditions stand in order of preference, and each is evaluated only when those before it
    // have failed. So a library beside the settings is made only when the object's own one took
    // nothing.
    if ((object.mayReplace && TryPlace(object.name, own, save)) || TryLibrary(object, own, save)
        || TryLibrary(object, LibraryBesideSettings(), save))
        return;
    auto const others = vmLibraryList(environment);
    if (std::ranges::none_of(others, [&](auto const& other) { return TryLibrary(object, other, save); }))
        LogLine(ToUtf8(
            FormatText("%s could not be saved anywhere.", object.name.empty() ? "An object" : object.name)));
}

bool KeptWork::TryPlace(std::string const& name, std::string const& library, SaveAs const& save)
{
    // The report must name only what is really stored, so a failed save returns before the line is
    // added.
    if (!CanWrite(library) || !save({ .name = name, .library = library, .isUnattended = true }))
        return false;
    // At once: whoever ends the desktop may not wait for the other objects.
    sysChangeSetting(environment, section, key,
        [&](std::string& report) { report += ToUtf8(FormatText("%s in %s\n", name, library)); });
    return true;
}

// Other programs that end now take names, too.
bool KeptWork::TryLibrary(Object const& object, std::string const& library, SaveAs const& save)
{
    while (CanWrite(library)) {
        auto const name = FreeName(environment, object);
        if (TryPlace(name, library, save))
            return true;
        // The save has failed. If the name is taken by now, the next round looks for another; if
        // it is still free, the cause lies elsewhere and a new name would not help.
        if (!IsTaken(environment, name))
            return false;
    }
    return false;
}

bool KeptWork::CanWrite(std::string const& path)
{
    using namespace std::chrono_literals;
    using Clock = std::chrono::steady_clock;
    if (path.empty() || FindLibrary(refusing, path) != refusing.end())
        return false;
    while (true) {
        auto const library = vmOpenLibrary(path, LibraryAccess::Write);
        if (library && LibraryTransaction(*library).Commit())
            return true;
        // Set at the first lock that is met and not moved afterwards: all locked libraries
        // together get 3 seconds. Once these are over, a locked library has a single try. A
        // failure for another reason ends the loop at once.
        if (!patienceEnd && IsLibraryLocked())
            patienceEnd = Clock::now() + 3s;
        if (!IsLibraryLocked() || Clock::now() > *patienceEnd)
            break;
        std::this_thread::sleep_for(100ms);
    }
    refusing.push_back(path);
    return false;
}

// The first may be damaged, or have the texts of another code page.
std::string KeptWork::LibraryBesideSettings()
{
    auto* const settings = environment.services.GetService<Settings>();
    constexpr char const* names[] = { "unsaved.kvl", "unsaved2.kvl", "unsaved3.kvl" };
    for (auto const* const name : names) {
        auto path = settings ? settings->FileBeside(name) : std::string();
        if (path.empty())
            break;
        if (!vmFileExists(path))
            std::ignore = vmCreateLibrary(path); // another program that ends may have been faster
        if (CanWrite(path)) {
            // It joins the list before anything is saved there, so that FreeName also sees the
            // names it already holds.
            AddLibrary(environment, path);
            return path;
        }
    }
    return {};
}

void RememberLostRows(Environment& environment, std::string const& name)
{
    sysChangeSetting(
        environment, section, lostRowsKey, [&](std::string& report) { report += ToUtf8(name) + "\n"; });
}

void TellOfKeptWork(Environment& environment)
{
    for (auto const& [setting, text] : { std::pair(key, keptWorkText), { lostRowsKey, lostRowsText } }) {
        std::string report;
        // The swap leaves the setting empty before the message appears, so a report is not shown
        // again at the next start.
        sysChangeSetting(environment, section, setting, [&](std::string& kept) { report.swap(kept); });
        if (!report.empty())
            sysMessageBox(environment, {}, "Korvane", MB_ICONASTERISK, text, FromUtf8(report));
    }
}
