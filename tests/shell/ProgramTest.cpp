#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <unistd.h>

#include "platform/libraries/Libraries.h"

namespace fs = std::filesystem;

// Without a display the program draws its screen and ends. It works for a developer who has never used it.
TEST(Program, StartsWithTheSamplesInALibraryOfTheDevelopersOwn)
{
    fs::path const home = fs::temp_directory_path() / ("korvane-" + std::to_string(getpid()));
    fs::create_directories(home);
    std::string const start = "cd " + home.string()
        + " && env -u DISPLAY -u WAYLAND_DISPLAY -u XDG_CONFIG_HOME HOME=" + home.string() + " "
        + fs::read_symlink("/proc/self/exe").replace_filename("korvane").string();
    ASSERT_EQ(std::system(start.c_str()), 0);
    EXPECT_TRUE(fs::exists(home / "korvane.png"));

    std::string const path = home / ".config/korvane/samples.kvl";
    auto library = vmOpenLibrary(path, LibraryAccess::Write);
    ASSERT_TRUE(library) << LibraryFailure();
    EXPECT_TRUE(vmFindLibraryEntry(*library, "w_order.srw"));
    ASSERT_TRUE(vmLibWriteEntry(*library, "w_login.srw", "changed"));
    ASSERT_EQ(std::system(start.c_str()), 0);
    EXPECT_EQ(vmLibReadEntry(*library, "w_login.srw"), "changed");
    library.reset();
    EXPECT_NE(std::system((start + " nonsense 2> told").c_str()), 0);
    std::ifstream told(home / "told");
    EXPECT_NE(std::string(std::istreambuf_iterator<char>(told), {}).find("nonsense"), std::string::npos);
    fs::remove_all(home);
}
