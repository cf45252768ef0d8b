#include "platform/windows/desktop/Bench.h"
#include "tests/SourceFolder.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

std::string const sourceFolder = SOURCE_FOLDER;

// All files of a test program lie in one folder, which goes with it: documents that were opened, say.
int main(int argc, char** argv)
{
    testing::InitGoogleTest(&argc, argv);
    Bench::onFailure = [](std::string const& what) { ADD_FAILURE() << what; };
    auto const folder = std::filesystem::temp_directory_path() / ("korvane-test-" + std::to_string(getpid()));
    std::filesystem::create_directory(folder);
    std::filesystem::permissions(folder, std::filesystem::perms::all); // some tests become another user
    setenv("TMPDIR", folder.c_str(), true);
    int const result = RUN_ALL_TESTS();
    std::error_code error;
    std::filesystem::remove_all(folder, error);
    return result;
}
