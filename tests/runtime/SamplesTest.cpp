#include "tests/SourceFolder.h"
#include "tests/runtime/TestLibrary.h"

// Every class that a sample names is there, and a save keeps the text.
TEST(Samples, OpenAndAreSavedUnchanged)
{
    TestLibrary library;
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
    auto const copies = library.path + ".copy";
    ASSERT_TRUE(vmCreateLibrary(copies)) << LibraryFailure();
    auto const copy = vmOpenLibrary(copies, LibraryAccess::Read);
    auto const entries = vmLibEnumEntries(*vmOpenLibrary(library.path, LibraryAccess::Read), ".srw$");
    EXPECT_GE(entries.size(), 3U);
    for (auto const& entry : entries) {
        auto& runtime = *library.runtime;
        auto const window
            = vmLoadEntryClass(runtime, library.path, entry.substr(0, entry.find('.')), SystemType::Window);
        ASSERT_TRUE(vmCreateDefaultInstance(runtime, window)) << entry;
        EXPECT_TRUE(vmGetStaleReferences(runtime, window.entry).empty()) << entry;
        ASSERT_TRUE(vmSaveObject(runtime, window.entry, copies, "")) << LibraryFailure();
        EXPECT_EQ(vmLibReadEntry(*copy, entry), library.Read(entry));
    }
}
