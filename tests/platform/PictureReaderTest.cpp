/*
 * Reads a picture of two pixels from five kinds of file, then feeds the reader cut, altered and
 * meaningless bytes. A refusal shows as a picture of size zero.
 */
#include "platform/drawing/PictureReader.h"

#include "tests/SourceFolder.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

namespace {

std::string FileOf(std::string_view extension)
{
    std::ifstream file(
        sourceFolder + "/tests/platform/pictures/two." + std::string(extension), std::ios::binary);
    std::ostringstream bytes;
    bytes << file.rdbuf();
    return bytes.str();
}

// Writes a number into a file, lowest byte first or last.
std::string With(std::string file, std::size_t at, std::uint32_t number, bool highestFirst = false)
{
    // The number 30000 is 75 30 in hexadecimal, written as 30 75 00 00 or, highest first, as 00 00
    // 75 30. All four bytes must lie within the file.
    for (std::size_t byte = 0; byte < 4; ++byte)
        file[at + byte] = static_cast<char>(number >> 8 * (highestFirst ? 3 - byte : byte));
    return file;
}

TEST(PictureReaderTest, ReadsEachKindOfFile)
{
    for (auto const extension : { "bmp", "gif", "ico", "jpg", "png" }) {
        auto const picture = ReadPicture(FileOf(extension));
        ASSERT_EQ(picture.GetSize(), (Size { 2, 1 })) << extension;
        Colour const seen = picture.At({ 1, 0 });
        // Not compared exactly, because JPEG does not keep colours to the last step.
        EXPECT_TRUE(GetRValue(seen) > 250 && GetGValue(seen) < 5 && GetBValue(seen) < 5) << extension;
    }
}

TEST(PictureReaderTest, RefusesWhatIsNoPicture)
{
    auto const png = FileOf("png"), bmp = FileOf("bmp"), jpg = FileOf("jpg");
    // A BMP has its width at 18 and its height at 22, lowest byte first; a PNG has its width at
    // 16, highest first. Changing the latter alone makes the checksum of its header wrong.
    std::pair<char const*, std::string> const files[] = {
        { "empty", "" },
        { "text", "No picture." },
        { "only the beginning", png.substr(0, 4) },
        { "half a PNG", png.substr(0, png.size() / 2) },
        { "half a BMP", bmp.substr(0, bmp.size() - 4) },
        { "half a JPEG", jpg.substr(0, jpg.size() - 4) },
        { "0 x 0", With(With(bmp, 18, 0), 22, 0) },
        { "30,000 x 30,000", With(With(bmp, 18, 30000), 22, 30000) },
        { "4,000,000,000 wide", With(bmp, 18, 4000000000) },
        { "a PNG without its checksum", With(png, 16, 30000, true) },
    };
    for (auto const& [what, file] : files)
        EXPECT_EQ(ReadPicture(file).GetSize(), Size {}) << what;
}

}
