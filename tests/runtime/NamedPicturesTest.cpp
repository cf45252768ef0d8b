/*
 * Checks how a picture's name becomes pixels: where the file is looked for, when it is read again,
 * how far a large one is reduced and how a look changes its colours. Each test writes its files
 * beside the library with Save and asks for them through the library's runtime. The bench's clock
 * is moved on after each change of a picture file, before a picture is expected to follow it.
 */
#include "platform/runtime/controls/NamedPictures.h"

#include "platform/drawing/Drawing.h"
#include "platform/windows/desktop/Bench.h"
#include "tests/runtime/TestLibrary.h"

#include <filesystem>

namespace {

// A folder with a library and pictures beside it.
class NamedPictures : public testing::Test {
protected:
    std::string PathOf(std::string const& name) const
    {
        return std::filesystem::path(library.path).parent_path() / name;
    }
    void Save(std::string const& name, Size size, Colour colour = 0)
    {
        // A failed assertion leaves only this helper, before the clock moves; the calling test
        // goes on.
        ASSERT_TRUE(PixelBuffer(size, colour).SavePng(PathOf(name)));
        bench.Advance(1000);
    }

    Bench bench;
    TestLibrary library;
};

TEST_F(NamedPictures, AreFoundBesideTheLibraries)
{
    std::filesystem::create_directory(PathOf("Icons"));
    Save("Icons/logo.png", { 3, 2 });
    for (auto const* const name : { "Icons/logo.png", "icons\\LOGO.PNG", "Save!" })
        EXPECT_TRUE(vmFindPicture(*library.runtime, name)->Pixels()) << name;
    EXPECT_TRUE(vmFindPicture(*library.runtime, PathOf("Icons/logo.png"))->Pixels());
    // Each of these still gives a picture that can be dereferenced; what it lacks is pixels. A
    // folder and a device count as no picture, just like a missing file.
    for (auto const* const name : { "none.png", "Nothing!", "CheckBox", "Icons", "/dev/zero" })
        EXPECT_FALSE(vmFindPicture(*library.runtime, name)->Pixels()) << name;
}

TEST_F(NamedPictures, AreReadOnceAndAgainWhenTheFileHasChanged)
{
    auto const picture = vmFindPicture(*library.runtime, "a.png");
    EXPECT_EQ(picture->GetSize(), Size {});
    Save("a.png", { 3, 2 });
    auto const pixels = picture->Pixels();
    EXPECT_EQ(picture->GetSize(), (Size { 3, 2 }));
    bench.Advance(1000);
    // This compares pointers, not colours: the unchanged file was not read a second time, though
    // the clock had moved.
    EXPECT_EQ(vmFindPicture(*library.runtime, "a.png")->Pixels(), pixels);
    Save("a.png", { 300, 200 });
    EXPECT_EQ(picture->GetSize(), (Size { 300, 200 }));
    std::filesystem::remove(PathOf("a.png"));
    bench.Advance(1000);
    EXPECT_EQ(picture->GetSize(), Size {});
}

TEST_F(NamedPictures, LargerThanAScreenKeepTheirSizeButNotAllPixels)
{
    Save("map.png", { 9000, 3000 });
    auto const picture = vmFindPicture(*library.runtime, "map.png", { .isInverted = true });
    EXPECT_EQ(picture->GetSize(), (Size { 9000, 3000 }));
    // 9000 comes down to 1920, a factor of 4.6875, and 3000 / 4.6875 is 640, so the proportions
    // stay.
    EXPECT_EQ(picture->Pixels()->GetSize(), (Size { 1920, 640 }));
}

TEST_F(NamedPictures, TakeOtherColours)
{
    // The mask needs an exact match: (9, 9, 9) lets the green through, (9, 9, 8) does not.
    // Inverting takes each part from 255, so 1, 2, 3 become 254, 253, 252.
    struct {
        PictureLook look;
        Colour file, seen; // on green
    } const cases[] = {
        { { .maskColor = RGB(9, 9, 9) }, RGB(9, 9, 9), RGB(0, 255, 0) },
        { { .maskColor = RGB(9, 9, 9) }, RGB(9, 9, 8), RGB(9, 9, 8) },
        { { .map3DColors = true }, RGB(192, 192, 192), GetSysColor(COLOR_BTNFACE) },
        { { .isInverted = true }, RGB(1, 2, 3), RGB(254, 253, 252) },
    };
    for (auto const& c : cases) {
        Save("c.png", { 1, 1 }, c.file);
        PixelBuffer screen({ 1, 1 }, RGB(0, 255, 0));
        DeviceContext context(screen, {}, Rect { 0, 0, 1, 1 });
        auto const pixels = vmFindPicture(*library.runtime, "c.png", c.look)->Pixels();
        DrawPicture(context, { 0, 0, 1, 1 }, *pixels, { 0, 0, 1, 1 });
        EXPECT_EQ(screen.At({}), c.seen) << &c - cases;
    }
}

}
