#include <dlfcn.h>

#include <set>

#include <gtest/gtest.h>

#include "KVUDO90.h"
#include "foundation/CheckMark.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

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
    EXPECT_EQ(RoomForCheckMark({ 12, 20 }), (Size { 14, 14 }));
}

TEST(StartAndStopTest, ExportsTheSameFunctionByNameAndByOrdinal)
{
    void* const library = dlopen("KVUDO90.so", RTLD_NOW | RTLD_NOLOAD);
    ASSERT_TRUE(library) << dlerror();
    auto const* entry = static_cast<ExportedFunction const*>(dlsym(library, "KVUDO90_Exports"));
    ASSERT_TRUE(entry);
    for (std::set<int> ordinals { 0 }; entry->name; ++entry) {
        EXPECT_EQ(dlsym(library, entry->name), reinterpret_cast<void*>(entry->function)) << entry->name;
        EXPECT_TRUE(entry->ordinal == 0 || ordinals.insert(entry->ordinal).second) << entry->name;
    }
    dlclose(library);
}

}
