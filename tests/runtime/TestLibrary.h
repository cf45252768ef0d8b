/*
 * Gives a test a real library on disk and a runtime whose list holds just that library.
 * Construction clears the folder, creates the library and starts the runtime; destruction removes
 * the folder. Write and Read go straight to the file, past the runtime, so a test can prepare
 * sources and check what a save has stored. Load, Find and the helpers after them go through the
 * runtime, and Restart replaces it so that nothing loaded earlier is left.
 */
#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/Source.h"
#include "platform/values/Value.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

// A library in a folder of its own, and a runtime that knows it.
class TestLibrary {
public:
    // The process id keeps tests that run side by side in different processes apart. Two objects
    // alive in one process would share the folder, and the second would empty it.
    TestLibrary()
        : folder(std::filesystem::temp_directory_path() / ("runtime-" + std::to_string(getpid())))
        , path((folder / "test.kvl").string())
    {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        EXPECT_TRUE(vmCreateLibrary(path)) << LibraryFailure();
        Restart();
    }
    ~TestLibrary() { std::filesystem::remove_all(folder); }

    // Texts are written here with line feeds, and stored with CR LF.
    static std::string Stored(std::string_view text)
    {
        std::string result;
        for (char const c : text)
            result.append(c == '\n' ? "\r" : "").append(1, c);
        return result;
    }

    static void WriteInto(std::string const& path, std::string_view entry, std::string_view text)
    {
        auto const library = vmOpenLibrary(path, LibraryAccess::Write);
        EXPECT_TRUE(vmLibWriteEntry(*library, entry, Stored(text))) << LibraryFailure();
    }
    void Write(std::string_view entry, std::string_view text) { WriteInto(path, entry, text); }
    std::string Read(std::string_view entry) const
    {
        // The substitute makes a comparison fail with a readable text when the entry does not
        // exist.
        return vmLibReadEntry(*vmOpenLibrary(path, LibraryAccess::Read), entry).value_or("(missing)");
    }
    // Class references, entries and instances of the former runtime must not be used afterwards.
    // Libraries that a test added to the list are dropped too.
    void Restart()
    {
        runtime = std::make_unique<Runtime>();
        runtime->libraryList = { path };
    }

    EntryId Load(std::string_view name, TypeCode type = SystemType::Window)
    {
        auto const entry = vmLoadClass(*runtime, {}, name, type);
        // A failed load is reported with its place in the source, but the empty entry is still
        // returned and the test goes on.
        auto const& failure = vmGetSourceFailure(*runtime);
        EXPECT_TRUE(entry) << failure.entry << " " << failure.line << ": " << failure.reason;
        return entry;
    }
    ClassRef Find(std::string_view entry, std::string_view name)
    {
        // Loading as BaseObject leaves the kind of the entry open, so callers need not tell it.
        return vmFindObject(*runtime, Load(entry, SystemType::BaseObject), name);
    }
    // Names of the controls, pages or items of a class.
    std::string Objects(ClassRef ref, int field)
    {
        // Each name is followed by a space, the last one too. The result is empty when no instance
        // can be made.
        std::string names;
        auto const instance = vmCreateDefaultInstance(*runtime, ref);
        for (auto const& object : instance ? vmGetArrayField(*instance, field) : std::vector<Ref<Instance>>())
            names += vmGetClassName(*runtime, vmGetInstanceClass(*object)) + " ";
        return names;
    }
    std::int64_t Number(ClassRef ref, int field)
    {
        return vmGetValue(*vmCreateDefaultInstance(*runtime, ref), field).Integer();
    }

    // The order matters: path is built from folder in the constructor, and members are initialised
    // in the order of their declaration.
    std::filesystem::path folder;
    std::string path;
    std::unique_ptr<Runtime> runtime;
};
