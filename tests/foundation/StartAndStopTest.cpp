/*
 * Attaches and detaches the library by hand to see that its window class comes and goes, and
 * measures the check mark while it is attached. The remaining tests hold the export table against
 * two other sources: the symbols of the loaded library and the declarations in the public header,
 * which is read as text.
 */
#include "KVUDO90.h"
#include "foundation/CheckMark.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"
#include "tests/SourceFolder.h"

#include <dlfcn.h>
#include <gtest/gtest.h>

#include <fstream>
#include <regex>
#include <set>
#include <string>

namespace {

TEST(StartAndStopTest, RegistersTheSurfaceWhileItIsLoaded)
{
    Bench bench;
    for (int load = 0; load < 2; ++load) {
        EXPECT_FALSE(GetClassInfo("kvwssurface90"));
        PaintersMain(PROCESS_ATTACH);
        EXPECT_TRUE(GetClassInfo("kvwssurface90"));
        PaintersMain(PROCESS_DETACH);
    }
    EXPECT_FALSE(GetClassInfo("kvwssurface90"));
}

TEST(StartAndStopTest, MeasuresTheCheckMark)
{
    Bench bench;
    PaintersMain(PROCESS_ATTACH);
    EXPECT_EQ(CheckMarkSize(), (Size { 13, 13 }));
    PaintersMain(PROCESS_DETACH);
    // Works from its argument alone, so it can follow the detach: a picture of 12 by 20 gets 14 by
    // 14.
    EXPECT_EQ(RoomForCheckMark({ 12, 20 }), (Size { 14, 14 }));
}

TEST(StartAndStopTest, ExportsTheSameFunctionByNameAndByOrdinal)
{
    // Takes a reference to the copy already in the process and gives null if there is none.
    void* const library = dlopen("KVUDO90.so", RTLD_NOW | RTLD_NOLOAD);
    ASSERT_TRUE(library) << dlerror();
    auto const* entry = static_cast<ExportedFunction const*>(dlsym(library, "KVUDO90_Exports"));
    ASSERT_TRUE(entry);
    for (std::set<int> ordinals { 0 }; entry->name; ++entry) {
        EXPECT_EQ(dlsym(library, entry->name), reinterpret_cast<void*>(entry->function)) << entry->name;
        // Rows with ordinal 0 may repeat; other ordinals must be unique, which insert reports.
        EXPECT_TRUE(entry->ordinal == 0 || ordinals.insert(entry->ordinal).second) << entry->name;
    }
    dlclose(library);
}

TEST(StartAndStopTest, HasARowForEachFunctionOfItsHeaderAndNoOther)
{
    std::set<std::string> rows;
    for (auto const* row = KVUDO90_Exports; row->name; ++row)
        rows.insert(row->name);
    std::ifstream header(sourceFolder + "/src/KVUDO90.h");
    // Takes the word directly before the first parenthesis of a line that starts at the margin, so
    // "int Name(int a);" gives Name. Indented lines, comments and directives do not match, and
    // neither does a declaration whose return type is on a line of its own.
    std::regex const declaration(R"(^\w[^(/]*\b(\w+)\(.*)");
    std::set<std::string> declared;
    std::smatch parts;
    for (std::string line; std::getline(header, line);)
        if (std::regex_match(line, parts, declaration))
            declared.insert(parts[1]);
    // Also stops the test if the header could not be read, since the set would then be empty.
    ASSERT_EQ(declared.erase("PaintersMain"), 1U); // called before anybody looks at the rows
    EXPECT_EQ(rows, declared);
}

}
