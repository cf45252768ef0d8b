/*
 * Gives each test a library filled from the samples folder, a bench, and the environment and main
 * window its windows run in; Find turns a name into a window class of that library.
 */
#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/running/RunningWindow.h"
#include "platform/runtime/Classes.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/windows/desktop/Bench.h"
#include "tests/SourceFolder.h"
#include "tests/runtime/TestLibrary.h"

#include <gtest/gtest.h>

// Windows of a library that run, the samples among them.
class RunningBench : public testing::Test {
protected:
    RunningBench()
    {
        EXPECT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
        bench.Run();
    }
    ClassRef Find(char const* name)
    {
        return vmLoadEntryClass(*library.runtime, library.path, name, SystemType::Window);
    }

    // The order matters: environment is made from library.runtime, and mainWindow from
    // environment.
    TestLibrary library;
    Bench bench;
    Environment environment { *library.runtime };
    MainWindow mainWindow { environment };
};
