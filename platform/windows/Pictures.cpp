/*
 * Turns the handles of bitmaps and icons into pixels. An icon is either a resource, whose handle
 * carries its id, or a picture kept in the map of CreatedIcons; PictureOf looks in the map first
 * and then among the resources.
 */
#include "platform/Log.h"
#include "platform/drawing/DrawingObjects.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/windows/CaptionParts.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"

#include <map>

PixelBuffer PictureOf(PictureResource const& resource) { return GetPackedPicture(resource.name); }

Bitmap LoadBitmap(int id)
{
    if (PictureResource const* const resource = FindBitmap(id))
        return CreateBitmap(PictureOf(*resource));
    LogLine("There is no bitmap " + std::to_string(id) + ".");
    return {};
}

Size GetBitmapSize(Bitmap bitmap) { return PictureOf(bitmap).GetSize(); }

Icon LoadIcon(int id) { return FindIcon(id) ? Icon(id) : Icon {}; }

// Their numbers come after those of resources.
static std::map<Icon, PixelBuffer>& CreatedIcons()
{
    static std::map<Icon, PixelBuffer> icons;
    return icons;
}

Icon CreateIcon(PixelBuffer const& picture)
{
    constexpr int first = 0x10000;
    auto& icons = CreatedIcons();
    // One above the highest key still in use, as the map is sorted. Once the newest icon is
    // destroyed, its number is given out again, so old handles must not be kept.
    Icon const icon(icons.empty() ? first : icons.rbegin()->first.value + 1);
    icons.emplace(icon, picture);
    return icon;
}

void DestroyIcon(Icon icon) { CreatedIcons().erase(icon); }

PixelBuffer PictureOf(Icon icon)
{
    if (auto const created = CreatedIcons().find(icon); created != CreatedIcons().end())
        return created->second;
    PictureResource const* const resource = FindIcon(static_cast<int>(icon.value));
    return resource ? PictureOf(*resource) : PixelBuffer();
}
