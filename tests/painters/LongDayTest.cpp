/*
 * Opens and closes painters of inherited windows again and again and compares the bytes allocated
 * before and after, so that memory kept per painter shows up. The count comes from the allocator
 * of the sanitizer, so the test needs a build with it.
 */
#include "platform/libraries/EntryKinds.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

#include <gtest/gtest.h>
#include <sanitizer/allocator_interface.h>

// Somebody may work for days without leaving the program.
TEST(LongDay, WhatIsClosedUnsavedTakesNoMemory)
{
    TestLibrary library;
    PainterBench bench;
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
    bench.runtime.libraryList = { library.path };
    auto const openHeirs = [&](int count) {
        PainterOpenRequest const heir {
            .entry = "w_controls", .library = library.path, .action = PainterOpenRequest::inherit
        };
        for (; count > 0; --count) {
            Window const frame = KVWS_Create(0, PainterKind::Window, 0, &heir, bench.environment);
            ASSERT_TRUE(frame);
            bench.Run();
            SendMessage(frame, WM_CLOSE, true);
            bench.Run();
        }
    };
    // What is allocated once and then kept is in the first count already, thanks to these five
    // rounds.
    openHeirs(5);
    auto const before = __sanitizer_get_current_allocated_bytes();
    openHeirs(30);
    // Thirty more painters may leave less than 1000 bytes each on average, 30000 together.
    EXPECT_LT(__sanitizer_get_current_allocated_bytes(), before + 30 * 1000);
}
