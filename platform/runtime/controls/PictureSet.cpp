/*
 * Makes an image list from a control's picture names, and replaces it as a whole when names, size
 * or mask colour differ.
 */
#include "platform/runtime/controls/PictureSet.h"

#include "platform/drawing/ImageList.h"
#include "platform/runtime/controls/NamedPictures.h"

ShownPictureSet::ShownPictureSet(Runtime& runtime, PictureNames wanted)
    : named(std::move(wanted))
    , images(CreateImageList({ named.width, named.height }))
{
    for (auto const& name : named.names) {
        auto const picture = vmFindPicture(runtime, name, { .maskColor = named.maskColor });
        // The function holds its own reference, so the weakly known picture lives as long as the
        // function does.
        AddImage(images, [picture] { return PixelsOf(picture); });
    }
}

ShownPictureSet::~ShownPictureSet() { DeleteObject(images); }

void PictureSet::Find(Runtime* runtime)
{
    if (names.empty() || !runtime)
        shown = nullptr;
    else if (!shown || shown->named != *this)
        shown = std::make_shared<ShownPictureSet const>(*runtime, *this);
}
