#include "platform/CodePage.h"
#include "platform/database/Connection.h"
#include "platform/libraries/Libraries.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <future>

namespace fs = std::filesystem;

// Without a display the program draws its screen and ends. It works for a developer who has never used it.
class Program : public testing::Test {
protected:
    Program() { fs::create_directories(home); }
    ~Program() override { fs::remove_all(home); }

    std::string OwnFile(std::string const& name) const { return FromUtf8(own + name); }

    // No code page of the program has this letter.
    fs::path const home = fs::temp_directory_path() / ("korvane-\u0141-" + std::to_string(getpid()));
    std::string const own = home / ".config/korvane/";
    std::string const start = "cd " + home.string()
        + " && env -u DISPLAY -u WAYLAND_DISPLAY -u XDG_CONFIG_HOME HOME=" + home.string() + " "
        + fs::read_symlink("/proc/self/exe").replace_filename("korvane").string();
};

TEST_F(Program, StartsWithTheSamplesInALibraryOfTheDevelopersOwn)
{
    ASSERT_EQ(std::system(start.c_str()), 0);
    EXPECT_TRUE(fs::exists(home / "korvane.png"));

    auto library = vmOpenLibrary(OwnFile("samples.kvl"), LibraryAccess::Write);
    ASSERT_TRUE(library) << LibraryFailure();
    EXPECT_TRUE(vmFindLibraryEntry(*library, "w_order.srw"));
    ASSERT_TRUE(vmLibWriteEntry(*library, "w_login.srw", "changed"));
    ASSERT_EQ(std::system(start.c_str()), 0);
    EXPECT_EQ(vmLibReadEntry(*library, "w_login.srw"), "changed");
    EXPECT_NE(std::system((start + " nonsense 2> told").c_str()), 0);
    std::ifstream told(home / "told");
    EXPECT_NE(std::string(std::istreambuf_iterator<char>(told), {}).find("nonsense"), std::string::npos);
}

// The settings are there after the first start. Libraries of that time keep its code page.
TEST_F(Program, HasStylesOfFormsInAnotherCodePage)
{
    ASSERT_EQ(std::system(start.c_str()), 0);
    ASSERT_EQ(std::system(("sed -i 's/^.Shell.$/&\\nCode Page=932/' " + own + "settings").c_str()), 0);
    ASSERT_EQ(std::system(start.c_str()), 0);
    SetCodePage(932);
    auto const styles = vmOpenLibrary(OwnFile("styles932.kvl"), LibraryAccess::Read);
    EXPECT_TRUE(styles && vmFindLibraryEntry(*styles, "w_kvstyle_freeform.srw")) << LibraryFailure();
    SetCodePage(1252);
}

// Nothing is seen at once, and so the icon is clicked again.
TEST_F(Program, StartsSeveralTimesAtOnce)
{
    std::vector<std::future<int>> starts;
    for (int i = 0; i < 3; ++i)
        starts.push_back(std::async(std::launch::async, [this] { return std::system(start.c_str()); }));
    for (auto& each : starts)
        EXPECT_EQ(each.get(), 0);
    std::string reason;
    auto const connection = Connection::Open(OwnFile("samples.db"), reason);
    ASSERT_TRUE(connection) << reason;
    EXPECT_TRUE(Statement(*connection, "SELECT * FROM customer").Next());
    EXPECT_EQ(std::distance(fs::directory_iterator(own), {}), 4) << "no drafts";
}
