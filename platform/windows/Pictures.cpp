#include "platform/Log.h"
#include "platform/drawing/DrawingObjects.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"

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

PixelBuffer PictureOf(Icon icon)
{
    PictureResource const* const resource = FindIcon(static_cast<int>(icon.value));
    return resource ? PictureOf(*resource) : PixelBuffer();
}
