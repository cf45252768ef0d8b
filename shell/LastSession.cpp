#include "shell/LastSession.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include "platform/Log.h"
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

namespace {

constexpr char sampleLibrary[] = "samples.kvl", sampleDatabase[] = "samples.db";
constexpr char styleLibrary[] = "styles.kvl";

// Beside the settings, from a folder of text files beside the program. Empty when the developer has no home
// or the library cannot be written.
std::string MakeLibrary(char const* name, char const* folder)
{
    std::string const settings = Settings::UserFile();
    if (settings.empty())
        return {};
    std::filesystem::path const path = std::filesystem::path(settings).replace_filename(name);
    std::error_code error;
    std::filesystem::create_directories(path.parent_path(), error);
    std::string const library = FromUtf8(path.string());
    if (vmFileExists(library) || ImportLibrary(FromUtf8(BesideProgram(folder).string()), library))
        return library;
    LogLine(std::string("The library ") + name + " could not be made. " + LibraryFailure());
    return {};
}

}

void OpenLibraries(Environment& environment)
{
    OpenLibraryList(environment);
    auto const add = [&](std::string const& library) {
        if (!library.empty())
            AddLibrary(environment, library);
    };
    if (environment.runtime.libraryList.empty())
        add(MakeLibrary(sampleLibrary, "samples"));
    if (devStyleLibrary(environment).empty())
        add(MakeLibrary(styleLibrary, "samples/styles"));
}

void OpenApplication(Environment& environment)
{
    if (OpenLastApplication(environment))
        return;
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

void OpenDatabase(Environment& environment)
{
    auto const settings = Settings::UserFile();
    if (FindConnection(environment) || settings.empty())
        return;
    std::filesystem::path const path = std::filesystem::path(settings).replace_filename(sampleDatabase);
    std::ifstream text(BesideProgram("samples/database/samples.sql"));
    std::string const sql(std::istreambuf_iterator<char>(text), {});
    std::string reason = "The program lacks its samples.";
    if (sql.empty() || !MakeDatabase(environment, FromUtf8(path.string()), FromUtf8(sql), reason))
        LogLine("The sample database could not be made. " + reason);
    FindConnection(environment);
}

static std::optional<PainterOpenRequest> SampleToOpen(std::vector<std::string> const& libraries)
{
    if (libraries.empty() || !libraries.front().ends_with(sampleLibrary))
        return {};
    auto const library = vmOpenLibrary(libraries.front(), LibraryAccess::Read);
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
    return last->entry.empty() ? std::nullopt : last;
}
