/*
 * Checks that texts and pictures are looked up in the tables added so far, that the table added
 * last wins, and that a missing entry gives an empty result.
 */
#include "platform/windows/Resources.h"

#include "platform/Log.h"
#include "platform/drawing/DrawingObjects.h"

#include <gtest/gtest.h>

namespace {

std::string logged;

TEST(ResourcesTest, TablesAnswerInTurnUntilTheyAreTakenBack)
{
    TextResource const libraryTexts[] = { { 1, "Ready" }, { 2, "Save" } },
                       shellTexts[] = { { 2, "Save all" } };
    ResourceTables const library { .texts = libraryTexts }, shell { .texts = shellTexts };
    // The lambda captures nothing, which works because logged is a global.
    SetLog([](std::string_view line) { logged = line; });

    AddResources(library);
    // Both tables have a text 2. The later one hides "Save" behind "Save all" until it is removed,
    // while text 1 still comes from the first.
    AddResources(shell);
    EXPECT_EQ(LoadString(TextId { 1 }), "Ready");
    EXPECT_EQ(LoadString(TextId { 2 }), "Save all");
    RemoveResources(shell);
    EXPECT_EQ(LoadString(TextId { 2 }), "Save");
    RemoveResources(library);
    EXPECT_EQ(LoadString(TextId { 2 }), "");
    EXPECT_EQ(logged, "There is no text 2.");
    SetLog(nullptr);
}

TEST(ResourcesTest, APictureIsFoundByItsName)
{
    // The second name has no picture behind it, so loading 8 must give a bitmap of size zero.
    PictureResource const bitmaps[] = { { 7, "Bold!" }, { 8, "ThereIsNone" } };
    ResourceTables const tables { .bitmaps = bitmaps };
    AddResources(tables);

    Bitmap const bitmap = LoadBitmap(7);
    PixelBuffer const& picture = PictureOf(bitmap);
    EXPECT_EQ(GetBitmapSize(bitmap), (Size { 8, 9 }));
    EXPECT_EQ(picture.Row(0)[0], PixelOf(RGB(0, 0, 0)));
    EXPECT_EQ(picture.Row(1)[0], transparentPixel);
    EXPECT_EQ(GetBitmapSize(LoadBitmap(8)), Size {});
    RemoveResources(tables);
}

}
