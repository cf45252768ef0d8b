/*
 * Drives the library's entry point by hand, as a loader would, and checks what attaching sets up
 * and detaching takes away. It also compares the export table with the symbols that the dynamic
 * linker finds in the loaded library.
 */
#include <dlfcn.h>

#include <set>

#include <gtest/gtest.h>

#include "KVUDO90.h"
#include "foundation/CheckMark.h"
#include "platform/windows/Bench.h"
#include "platform/windows/Resources.h"
#include "platform/windows/Windows.h"

namespace {

TEST(LibraryEntryTest, RegistersTheSurfaceWhileItIsLoaded)
{
    Bench bench;
    // The second round shows that detaching leaves a state from which attaching works again.
    for (int load = 0; load < 2; ++load) {
        EXPECT_FALSE(GetClassInfo("kvwssurface90"));
        LibraryEntry(PROCESS_ATTACH);
        EXPECT_TRUE(GetClassInfo("kvwssurface90"));
        LibraryEntry(PROCESS_DETACH);
    }
    EXPECT_FALSE(GetClassInfo("kvwssurface90"));
}

TEST(LibraryEntryTest, MeasuresTheCheckMark)
{
    // Thirteen rows of 13 blanks are measured as 13 by 13, whereas 20 rows of 12 give 14 by 14.
    std::vector<std::string_view> const small(13, "             "), old(20, "            ");
    struct {
        std::span<std::string_view const> rows;
        Size expected;
    } const cases[] = { { small, { 13, 13 } }, { old, { 14, 14 } } };
    for (auto const& c : cases) {
        Bench bench;
        PictureResource const picture[] = { { 32760, c.rows, {} } };
        ResourceTables const tables { .bitmaps = picture };
        // The picture has to be there before attaching, and the size is read before detaching.
        // Each case has its own bench, so nothing carries over.
        AddResources(tables);
        LibraryEntry(PROCESS_ATTACH);
        EXPECT_EQ(CheckMarkSize(), c.expected);
        LibraryEntry(PROCESS_DETACH);
        RemoveResources(tables);
    }
}

TEST(LibraryEntryTest, ExportsTheSameFunctionByNameAndByOrdinal)
{
    // RTLD_NOLOAD only finds a library that is already in the process and never loads a second
    // copy. The handle still counts as a reference, hence the dlclose at the end.
    void* const library = dlopen("KVUDO90.so", RTLD_NOW | RTLD_NOLOAD);
    ASSERT_TRUE(library) << dlerror();
    auto const* entry = static_cast<ExportedFunction const*>(dlsym(library, "KVUDO90_Exports"));
    ASSERT_TRUE(entry);
    // A row without a name ends the table. Ordinal 0 may occur repeatedly, while any other must be
    // new to the set.
    for (std::set<int> ordinals { 0 }; entry->name; ++entry) {
        EXPECT_EQ(dlsym(library, entry->name), reinterpret_cast<void*>(entry->function)) << entry->name;
        EXPECT_TRUE(entry->ordinal == 0 || ordinals.insert(entry->ordinal).second) << entry->name;
    }
    dlclose(library);
}

}
