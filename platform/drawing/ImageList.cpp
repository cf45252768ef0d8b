/*
 * Keeps lists of pictures in one table and draws them by number. A picture is stored as a function
 * that is called for each drawing; a finished buffer is wrapped in such a function. Every access
 * looks the handle up again, so a deleted list shows itself as size 0 x 0, count 0 or noImage.
 */
#include "platform/drawing/ImageList.h"

#include "platform/drawing/Areas.h"
#include "platform/drawing/Glyphs.h"
#include "platform/drawing/ObjectTable.h"

#include <algorithm>
#include <vector>

namespace {

struct ImageRecord {
    Size size;
    std::vector<ImageSource> pictures;
};

ObjectTable<ImageList, Ref<ImageRecord>>& Lists()
{
    // Made at the first use, so it is ready whenever another static object asks for it.
    static ObjectTable<ImageList, Ref<ImageRecord>> lists;
    return lists;
}

ImageRecord* Find(ImageList list)
{
    auto const* const found = Lists().Find(list);
    return found ? found->get() : nullptr;
}

}

ImageList CreateImageList(Size size)
{
    // Negative sides become 0, and larger ones stop at largestImage.
    size = { std::clamp(size.width, 0, largestImage), std::clamp(size.height, 0, largestImage) };
    return Lists().Add(std::make_shared<ImageRecord>(ImageRecord { size, {} }));
}

bool DeleteObject(ImageList list) { return Lists().Remove(list); }

Size GetImageSize(ImageList list)
{
    auto const* const record = Find(list);
    return record ? record->size : Size {};
}

int GetImageCount(ImageList list)
{
    auto const* const record = Find(list);
    return record ? static_cast<int>(record->pictures.size()) : 0;
}

int AddImage(ImageList list, ImageSource picture)
{
    auto* const record = Find(list);
    if (!record)
        return noImage;
    record->pictures.push_back(std::move(picture));
    return static_cast<int>(record->pictures.size()) - 1;
}

int AddImage(ImageList list, PixelBuffer picture)
{
    // Copies of the function share these pixels instead of copying them.
    auto const shared = std::make_shared<PixelBuffer const>(std::move(picture));
    return AddImage(list, [shared] { return shared; });
}

int AddImageStrip(ImageList list, PixelBuffer const& strip)
{
    auto const [width, height] = GetImageSize(list);
    int const first = GetImageCount(list);
    // The test for a width above 0 also ends the loop for a deleted list; without it, left would
    // never advance. A strip of 50 with pictures of 16 gives those at 0, 16 and 32, and the last 2
    // columns are left out.
    for (int left = 0; width > 0 && left + width <= strip.GetSize().width; left += width) {
        PixelBuffer picture({ width, std::min(height, strip.GetSize().height) });
        for (int y = 0; y < picture.GetSize().height; ++y)
            std::copy_n(strip.Row(y) + left, width, picture.Row(y));
        AddImage(list, std::move(picture));
    }
    return GetImageCount(list) > first ? first : noImage;
}

void DrawImage(DeviceContext& context, ImageList list, int number, Point at)
{
    // A deleted list counts 0 pictures, so this also ensures that the record below is not null.
    if (number < 0 || number >= GetImageCount(list))
        return;
    auto const* const record = Find(list);
    auto const place = RectAt(at, record->size);
    if (auto const picture = record->pictures[static_cast<std::size_t>(number)]())
        DrawPicture(context, place, *picture, RectAt({}, picture->GetSize()));
    else
        DrawMissingPicture(context, place);
}
