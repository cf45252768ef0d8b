/*
 * Keeps track of the application being worked on, reads it from its library and builds the source
 * text of a new one. Both ways of opening go through OpenOtherApplication, which reads the record
 * first, then sets the application object, registers the record as a service and moves the library
 * to the front of the list. CurrentApplication hands out that registered record.
 * devMakeApplicationCurrent also writes the choice to the settings, from which OpenLastApplication
 * takes it. MakeApplication joins the declarations and events made from a record into one source
 * entry.
 */
#include "platform/system/Application.h"

#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/Runtime.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/Settings.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <filesystem>

static constexpr char section[] = "Shell", nameKey[] = "Application", libraryKey[] = "Application Library";

ApplicationRecord const& CurrentApplication(Environment& environment)
{
    // Shared fallback with the constructor's values, so callers get a valid reference before an
    // application is open.
    static ApplicationRecord const none;
    auto const* const current = environment.services.GetService<ApplicationRecord>();
    return current ? *current : none;
}

bool OpenOtherApplication(Environment& environment, std::string_view name, std::string_view library)
{
    auto& runtime = environment.runtime;
    auto const record = ReadApplication(runtime, name, library);
    // Neither the application object nor the services nor the library list has been changed at
    // this point.
    if (!record)
        return false;
    environment.applicationObject
        = vmLoadEntryClass(runtime, record->path, record->name, SystemType::Application);
    environment.services.RegisterService<ApplicationRecord>(std::make_shared<ApplicationRecord>(*record));
    AddLibrary(environment, record->path);
    auto& libraries = vmLibraryList(environment);
    auto const own = libraries.begin() + (FindLibrary(libraries, record->path) - libraries.begin());
    // AddLibrary has to come first so that the library can be found here. The rotation keeps the
    // order of the others: {a, b, own, c} becomes {own, a, b, c}.
    std::rotate(libraries.begin(), own, own + 1);
    if (auto* const mainWindow = MainWindow::Of(environment))
        mainWindow->ShowApplication();
    return true;
}

bool devMakeApplicationCurrent(Environment& environment, std::string_view name, std::string_view library)
{
    if (!OpenOtherApplication(environment, name, library))
        return false;
    // Name and path come from the record, where ReadApplication has put those of the loaded class,
    // and not from the arguments.
    auto const& current = CurrentApplication(environment);
    RememberApplication(environment, { current.name, current.path });
    return true;
}

LastApplication RememberedApplication(Environment& environment)
{
    return { sysGetSettingString(environment, section, nameKey, ""),
        sysGetSettingString(environment, section, libraryKey, "") };
}

void RememberApplication(Environment& environment, LastApplication const& last)
{
    sysSetSetting(environment, section, nameKey, last.name);
    sysSetSetting(environment, section, libraryKey, last.library);
}

bool OpenLastApplication(Environment& environment)
{
    auto const [name, library] = RememberedApplication(environment);
    // A setting that was never written comes back as an empty name, and then no loading is tried.
    return !name.empty() && OpenOtherApplication(environment, name, library);
}

// Record

static std::string RecordEntry(std::string_view name) { return std::string(name) + ".rec"; }

std::optional<ApplicationRecord> ReadApplication(
    Runtime& runtime, std::string_view name, std::string_view library)
{
    auto const object = vmLoadEntryClass(runtime, library, name, SystemType::Application);
    if (!object)
        return {};
    ApplicationRecord record;
    auto const place = vmGetClassLibrary(runtime, object.entry);
    // A missing entry or one of the wrong size is no failure: the record then keeps its
    // constructor's values.
    if (auto const stored = vmOpenLibrary(place, LibraryAccess::Read))
        ReadApplicationRecord(vmLibReadEntry(*stored, RecordEntry(name)).value_or(""), record);
    record.name = vmGetEntryName(runtime, object.entry);
    record.path = place;
    // The types in the stored record give way to the global variables of the class. Resetting them
    // first gives a variable that the class does not list its usual type instead of a stored one.
    record.types = ApplicationRecord().types;
    for (auto const& variable : vmGetVariableList(runtime, object, VariableScope::global)) {
        auto const known = std::ranges::find_if(
            systemVariables, [&](SystemVariable const& each) { return SameName(each.name, variable.name); });
        if (known != std::end(systemVariables))
            record.types[static_cast<std::size_t>(known - systemVariables)] = variable.typeName;
    }
    return record;
}

// Source text

std::string DeclareSystemVariables(ApplicationRecord const& record)
{
    std::string text;
    // `types` has the order of `systemVariables`, so one counter serves both; the first line is
    // "global transaction sqlca" with the usual type.
    for (std::size_t place = 0; auto const& variable : systemVariables)
        text += FormatText("global %s %s\r\n", record.types[place++], variable.name);
    return text;
}

std::string ApplicationCreateEvent(ApplicationRecord const& record, std::string_view own)
{
    auto text = FormatText("on %s.create\r\nappname=\"%s\"\r\n", record.name, record.name);
    for (auto const place : { SystemVariable::message, SystemVariable::sqlca, SystemVariable::sqlda,
             SystemVariable::sqlsa, SystemVariable::error })
        text += FormatText("%s=create %s\r\n", systemVariables[place].name, record.types[place]);
    // `own` comes after the system variables have been created, and its lines must bring their own
    // line ends.
    return text.append(own).append("end on\r\n");
}

std::string ApplicationDestroyEvent(ApplicationRecord const& record, std::string_view own)
{
    auto text = FormatText("on %s.destroy\r\n", record.name);
    for (auto const& variable : systemVariables)
        text += FormatText("destroy(%s)\r\n", variable.name);
    return text.append(own).append("end on\r\n");
}

// A new application

static std::string NameFor(Library const& library, std::string_view path)
{
    auto const file = LowerName(FromUtf8(std::filesystem::path(FindFile(path)).stem().string()));
    auto const names = vmLibEnumEntries(library, ".*");
    // The extension is ignored, so an entry of any kind takes the name, and so does a system
    // class.
    auto const isTaken = [&](std::string const& name) {
        return vmIsSystemClass(name) || std::ranges::any_of(names, [&](std::string const& entry) {
            return SameName(WithoutExtension(entry), name);
        });
    };
    auto const first = libIsUsableName(file) ? file : std::string("my_app");
    auto name = first;
    // The number is put behind the first name each time: sales, sales2, sales3.
    for (int number = 2; isTaken(name); ++number)
        name = first + std::to_string(number);
    return name;
}

std::string MakeApplication(std::string_view path)
{
    auto const library = vmOpenLibrary(path, LibraryAccess::Write);
    if (!library)
        return {};
    LibraryTransaction step(*library); // the name stays free until it is taken
    ApplicationRecord record;
    record.name = NameFor(*library, path);
    auto const type = FormatText("global type %s from application\r\n", record.name);
    // The forward part declares the type and the system variables ahead of the type's body and the
    // events.
    auto const text = "forward\r\n" + type + "end type\r\n" + DeclareSystemVariables(record)
        + "end forward\r\n" + type + FormatText("string AppName = \"%s\"\r\nend type\r\n", record.name)
        + FormatText("global %s %s\r\n", record.name, record.name) + ApplicationCreateEvent(record)
        + ApplicationDestroyEvent(record);
    // Commit is reached only when the entry was written; if either fails, the caller gets an empty
    // name.
    return vmLibWriteEntry(*library, record.name + RowOf(EntryKind::application).extension, text)
            && step.Commit()
        ? record.name
        : std::string();
}
