#include "platform/windows/desktop/Bench.h"
#include "tests/SourceFolder.h"

#include <gtest/gtest.h>

std::string const sourceFolder = SOURCE_FOLDER;

int main(int argc, char** argv)
{
    testing::InitGoogleTest(&argc, argv);
    Bench::onFailure = [](std::string const& what) { ADD_FAILURE() << what; };
    return RUN_ALL_TESTS();
}
