/*
 * Brings back what the developer had open last time and makes samples where there is nothing to
 * bring back. The libraries come first, because applications are sought in their list and the
 * sample object in the first of them. What fails is gathered as text for the caller and does not
 * stop the start. Files that are made here lie beside the settings, so without a place for
 * settings none are made.
 */
#include "shell/LastSession.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/Application.h"
#include "platform/system/LastObject.h"
#include "platform/system/Settings.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/system/libraries/LibraryList.h"
#include "shell/ProgramFolder.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace {

constexpr char sampleLibrary[] = "samples.kvl", sampleDatabase[] = "samples.db";
constexpr char styleLibrary[] = "styles.kvl";

// Beside the settings. Empty when the developer has no home.
std::string OwnFile(Environment& environment, std::string const& name)
{
    return environment.services.GetService<Settings>()->FileBeside(name);
}

// From a folder of text files beside the program, unless it is there. Empty when it cannot be written.
std::string MakeLibrary(
    Environment& environment, std::string const& name, char const* folder, std::string& failure)
{
    std::string const library = OwnFile(environment, name);
    if (library.empty())
        return {};
    std::error_code error;
    // The error is left unread: without the folder the import fails, and that is reported below.
    std::filesystem::create_directories(std::filesystem::path(FindFile(library)).parent_path(), error);
    auto const isThere = [&] { return vmFileExists(library); };
    if (isThere() || ImportLibrary(FromUtf8(BesideProgram(folder).string()), library) || isThere())
        return library; // another start can be faster
    failure += "The library " + name + " could not be made. " + LibraryFailure() + '\n';
    return {};
}

// A library keeps the code page that it was made in. In another one the program needs its own.
std::string StylesToMake(Environment& environment)
{
    auto const usual = OwnFile(environment, styleLibrary);
    // A missing file counts as readable, since it will be made in the present code page. If the
    // file exists but does not open, code page 932 leads to styles932.kvl beside it.
    bool const isReadable = !vmFileExists(usual) || vmOpenLibrary(usual, LibraryAccess::Read);
    return isReadable ? styleLibrary : "styles" + std::to_string(GetACP()) + ".kvl";
}

// Samples that somebody has taken out of his list stay out.
bool WantsSamples(Environment& environment)
{
    // True for an empty list too, as at the first start.
    bool const hasOnlyStyles
        = std::ranges::all_of(environment.runtime.libraryList, [&](std::string const& library) {
              return IsSameLibrary(library, OwnFile(environment, styleLibrary));
          });
    // An existing sample file together with a saved list means that it was taken out on purpose.
    return hasOnlyStyles
        && (!HasLibraryList(environment) || !vmFileExists(OwnFile(environment, sampleLibrary)));
}

}

std::string OpenLibraries(Environment& environment)
{
    OpenLibraryList(environment);
    std::string failure;
    auto const add = [&](std::string const& library) {
        if (!library.empty())
            AddLibrary(environment, library);
    };
    if (WantsSamples(environment)) {
        auto const samples = MakeLibrary(environment, sampleLibrary, "samples", failure);
        // The styles may already stand in the list. They are taken out so that the samples get the
        // first place, and the step below adds them again behind.
        if (!samples.empty()) // new objects go to the first one
            RemoveLibrary(environment, OwnFile(environment, styleLibrary));
        add(samples);
    }
    // With a style library of the developer's own choice none is made.
    if (devStyleLibrary(environment).empty())
        add(MakeLibrary(environment, StylesToMake(environment), "samples/styles", failure));
    return failure;
}

// Goes through all libraries for an application that opens before it makes one in any of them, so
// that a new one appears only as the last resort.
static void OpenAnyApplication(Environment& environment)
{
    auto const libraries = vmLibraryList(environment); // the list changes with the application
    for (auto const& library : libraries)
        for (auto const& name : vmListLibraryEntries(environment.runtime, SystemType::Application, library))
            if (OpenOtherApplication(environment, name, library))
                return;
    for (auto const& library : libraries)
        if (auto const name = MakeApplication(library);
            !name.empty() && OpenOtherApplication(environment, name, library))
            return;
}

std::string OpenApplication(Environment& environment)
{
    if (OpenLastApplication(environment))
        return {};
    // The reason and the name are taken now, because the attempts that follow can replace both.
    auto const reason = LibraryFailure();
    auto const last = RememberedApplication(environment).name;
    OpenAnyApplication(environment);
    // Without a remembered name this is a first start, and there is nothing to complain about.
    return last.empty() ? "" : "The application " + last + " could not be opened. " + reason + '\n';
}

std::string OpenDatabase(Environment& environment)
{
    auto const file = OwnFile(environment, sampleDatabase);
    // A connection that is there already is kept, and without a place for the file nothing is
    // tried.
    if (FindConnection(environment) || file.empty())
        return {};
    std::ifstream text(BesideProgram("samples/database/samples.sql"));
    // A file that cannot be opened gives an empty text, and then the reason set below stands.
    std::string const sql(std::istreambuf_iterator<char>(text), {});
    std::string reason = "The program lacks its samples.";
    if (sql.empty() || !MakeDatabase(environment, file, FromUtf8(sql), reason))
        return "The sample database could not be made. " + reason + '\n';
    FindConnection(environment);
    return {};
}

static std::optional<PainterOpenRequest> SampleToOpen(std::vector<std::string> const& libraries)
{
    // Only when the samples are first in the list, as OpenLibraries leaves them at a first start.
    if (libraries.empty() || !libraries.front().ends_with(sampleLibrary))
        return {};
    auto const library = vmOpenLibrary(libraries.front(), LibraryAccess::Read);
    // The library knows the entry with its extension, while the request names it without.
    if (!library || !vmFindLibraryEntry(*library, "w_order.srw"))
        return {};
    return PainterOpenRequest {
        .entry = "w_order", .library = libraries.front(), .objectKind = ObjectKind::Window
    };
}

std::optional<PainterOpenRequest> ObjectToOpen(Environment& environment)
{
    auto const last = LastObject(environment);
    if (!last)
        return SampleToOpen(vmLibraryList(environment));
    // A last object without a name is not the same as none at all: nothing was in front then, so
    // no sample is pushed forward.
    return last->entry.empty() ? std::nullopt : last;
}
