#include "platform/Log.h"
#include "platform/drawing/DrawingObjects.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/drawing/PictureReader.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"

PixelBuffer PictureOf(PictureResource const& resource)
{
    static std::map<std::string, PixelBuffer, std::less<>> unpacked;
    auto known = unpacked.find(resource.name);
    if (known == unpacked.end())
        known = unpacked.emplace(resource.name, ReadPicture(FindPackedPicture(resource.name))).first;
    return known->second;
}

Bitmap LoadBitmap(int id)
{
    if (PictureResource const* const resource = FindBitmap(id))
        return CreateBitmap(PictureOf(*resource));
    LogLine("There is no bitmap " + std::to_string(id) + ".");
    return {};
}

Size GetBitmapSize(Bitmap bitmap) { return PictureOf(bitmap).GetSize(); }

Icon LoadIcon(int id) { return FindIcon(id) ? Icon(id) : Icon {}; }

PixelBuffer PictureOf(Icon icon)
{
    PictureResource const* const resource = FindIcon(static_cast<int>(icon.value));
    return resource ? PictureOf(*resource) : PixelBuffer();
}
