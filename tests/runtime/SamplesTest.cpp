/*
 * Imports the sample sources into a fresh library, loads and instantiates each window and
 * gridsheet, and saves it to a second library whose text must equal the first.
 */
#include "platform/runtime/Orphans.h"
#include "tests/SourceFolder.h"
#include "tests/runtime/TestLibrary.h"

#include <algorithm>
#include <iterator>

// Every class that a sample names is there, and a save keeps the text.
TEST(Samples, OpenAndAreSavedUnchanged)
{
    TestLibrary library;
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
    // The name puts the copy into the folder of TestLibrary, which is removed with everything in
    // it at the end.
    auto const copies = library.path + ".copy";
    ASSERT_TRUE(vmCreateLibrary(copies)) << LibraryFailure();
    auto const copy = vmOpenLibrary(copies, LibraryAccess::Read);
    auto const source = vmOpenLibrary(library.path, LibraryAccess::Read);
    auto entries = vmLibEnumEntries(*source, ".srw$");
    std::ranges::copy(vmLibEnumEntries(*source, ".srd$"), std::back_inserter(entries));
    // Without a lower bound the loop could pass by finding nothing to check.
    EXPECT_GE(entries.size(), 7U);
    for (auto const& entry : entries) {
        auto& runtime = *library.runtime;
        auto const type = entry.ends_with(".srd") ? SystemType::GridsheetObject : SystemType::Window;
        auto const object = vmLoadEntryClass(runtime, library.path, entry.substr(0, entry.find('.')), type);
        ASSERT_TRUE(vmCreateDefaultInstance(runtime, object)) << entry;
        EXPECT_TRUE(vmGetStaleReferences(runtime, object.entry).empty()) << entry;
        // Saving into the copy leaves the source entry untouched, so that the comparison below is
        // with the imported text and not with the result itself.
        ASSERT_TRUE(vmSaveObject(runtime, object.entry, copies, "")) << LibraryFailure();
        EXPECT_EQ(vmLibReadEntry(*copy, entry), library.Read(entry));
    }
}
