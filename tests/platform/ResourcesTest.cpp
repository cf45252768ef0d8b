/*
 * Registers small tables of texts and pictures, loads from them by number and takes them back. The
 * tables are shared by the whole program, so each test removes what it added.
 */
#include "platform/windows/Resources.h"

#include <gtest/gtest.h>

#include "platform/Log.h"
#include "platform/windows/DrawingObjects.h"

namespace {

// Outside the test, so that the lambda given to SetLog can write to it without a capture.
std::string logged;

TEST(ResourcesTest, TablesAnswerInTurnUntilTheyAreTakenBack)
{
    TextResource const libraryTexts[] = { { 1, "Ready" }, { 2, "Save" } },
                       shellTexts[] = { { 2, "Save all" } };
    ResourceTables const library { .texts = libraryTexts }, shell { .texts = shellTexts };
    SetLog([](std::string_view line) { logged = line; });

    AddResources(library);
    AddResources(shell);
    EXPECT_EQ(LoadString(1), "Ready");
    // Both tables have a text 2, and the one added last answers first.
    EXPECT_EQ(LoadString(2), "Save all");
    RemoveResources(shell);
    EXPECT_EQ(LoadString(2), "Save");
    RemoveResources(library);
    EXPECT_EQ(LoadString(2), "");
    EXPECT_EQ(logged, "There is no text 2.");
    SetLog(nullptr);
}

TEST(ResourcesTest, APictureIsDrawnFromItsRows)
{
    // Each letter is a pixel. The palette explains x, while R is red without an entry; the second
    // row is one letter short, and its missing pixel becomes transparent.
    std::string_view const rows[] = { "kR", "x" };
    PaletteEntry const palette[] = { { 'x', RGB(1, 2, 3) } };
    PictureResource const bitmaps[] = { { 7, rows, palette } };
    ResourceTables const tables { .bitmaps = bitmaps };
    AddResources(tables);

    Bitmap const bitmap = LoadBitmap(7);
    PixelBuffer const& picture = PictureOf(bitmap);
    EXPECT_EQ(GetBitmapSize(bitmap), (Size { 2, 2 }));
    EXPECT_EQ(picture.At({ 1, 0 }), RGB(255, 0, 0));
    EXPECT_EQ(picture.At({ 0, 1 }), RGB(1, 2, 3));
    EXPECT_EQ(picture.Row(1)[1], transparentPixel);
    RemoveResources(tables);
}

}
