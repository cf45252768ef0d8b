/*
 * Checks how the record of an application is laid out in bytes, and how the application used last
 * is remembered from one start to the next. The first test writes a record, looks at single fields
 * by their offset and reads it back. The second simulates three starts that share nothing but the
 * settings and the library files.
 */
#include "platform/system/Application.h"

#include "platform/runtime/Runtime.h"
#include "platform/system/Settings.h"
#include "platform/system/libraries/LibraryList.h"
#include "tests/runtime/TestLibrary.h"

#include <cstring>

TEST(ApplicationRecord, HasAFixedPlaceForEachFieldInTheLibrary)
{
    ApplicationRecord record;
    // Longer than the field, which keeps 40 characters and a terminating zero; the icon therefore
    // begins at byte 41.
    record.name = std::string(50, 'n');
    record.icon = "/app.ico";
    record.path = "/own.kvl";
    record.fonts[ApplicationRecord::label]
        = { .height = -300, .weight = 700, .italic = true, .charSet = 128, .face = "Liberation Mono" };
    record.textColor = 0x04000000;
    record.types[SystemVariable::sqlsa] = "n_area";
    auto const bytes = WriteApplicationRecord(record);
    ASSERT_EQ(bytes.size(), 946u);
    std::string_view const stored(reinterpret_cast<char const*>(bytes.data()), bytes.size());
    EXPECT_EQ(stored.substr(39, 11), std::string_view("n\0/app.ico\0", 11));
    EXPECT_EQ(stored.substr(301, 8), "/own.kvl");
    // Fonts take 42 bytes each from byte 561. Numbers are stored low byte first: -300 is FED4 and
    // gives D4 FE, 700 is 02BC and gives BC 02.
    EXPECT_EQ(stored.substr(561 + 3 * 42, 12), std::string_view("\xD4\xFE\xBC\x02\x01\0\0\0\x80\0Li", 12));
    EXPECT_EQ(stored.substr(729, 4), std::string_view("\0\0\0\x04", 4));
    EXPECT_EQ(stored.substr(905, 7), std::string_view("n_area\0", 7));

    ApplicationRecord read;
    // One byte short is refused, and the target keeps its defaults.
    EXPECT_FALSE(ReadApplicationRecord(stored.substr(1), read));
    EXPECT_EQ(read, ApplicationRecord());
    EXPECT_TRUE(ReadApplicationRecord(stored, read));
    record.name.resize(40);
    EXPECT_EQ(read, record);
}

// What is missing today may be back tomorrow.
TEST(CurrentApplication, IsRememberedWhenItCannotBeOpenedOnce)
{
    TestLibrary library;
    Settings settings { {} };
    // A new Runtime and Environment for each call stand for a new start; only the settings live
    // on.
    auto const start = [&](auto const& run) {
        Runtime runtime;
        Environment environment { runtime };
        environment.services.RegisterService<Settings>(settings);
        AddLibrary(environment, library.path);
        return run(environment);
    };
    auto const own = (library.folder / "own.kvl").string(), away = own + ".away";
    auto const name = MakeApplication(library.path);
    std::filesystem::copy_file(library.path, own);
    EXPECT_TRUE(
        start([&](Environment& environment) { return devMakeApplicationCurrent(environment, name, own); }));
    std::filesystem::rename(own, away);
    // The last application fails to open and another takes its place, which must not overwrite
    // what is remembered.
    EXPECT_TRUE(start([&](Environment& environment) {
        return !OpenLastApplication(environment) && OpenOtherApplication(environment, name, library.path);
    }));
    std::filesystem::rename(away, own);
    // With the file back, the first application opens again, and its own library comes before the
    // one added at the start.
    EXPECT_TRUE(start([&](Environment& environment) {
        return OpenLastApplication(environment) && CurrentApplication(environment).path == own
            && vmLibraryList(environment) == std::vector { own, library.path };
    }));
}
