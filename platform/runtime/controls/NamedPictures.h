#pragma once

#include "platform/Ref.h"
#include "platform/drawing/PixelBuffer.h"
#include "platform/runtime/Runtime.h"
#include "platform/values/Colours.h"

#include <string_view>

struct PictureLook {
    Colour maskColor = TransparentColour; // is not shown; TransparentColour: all are
    bool map3DColors = false; // greys take the colours of buttons
    bool isInverted = false;

    friend bool operator==(PictureLook const&, PictureLook const&) = default;
};

// A picture that a property names: "Save!" of the stock, or a file, which is looked for in the folders of the
// libraries, too. A file is read when it is first shown, once for all who hold its picture, and again when it
// has changed.
class NamedPicture {
public:
    virtual ~NamedPicture() = default;
    virtual Ref<PixelBuffer const> Pixels() = 0; // null when there is none that can be read

    // Of the picture in its file; there are less pixels than that when it is larger than a screen.
    virtual Size GetSize()
    {
        auto const pixels = Pixels();
        return pixels ? pixels->GetSize() : Size {};
    }
};

Ref<NamedPicture> vmFindPicture(Runtime&, std::string_view name, PictureLook const& = {}); // null: no name
Ref<PixelBuffer const> PixelsOf(Ref<NamedPicture> const&); // null also for no name: see DrawMissingPicture
// A name under which a file is found: a short one when it lies beside a library or in a folder there, so that
// both can be moved together.
std::string vmNamePictureFile(Runtime const&, std::string_view path);
std::string vmFindPictureFile(Runtime const&, std::string_view name); // empty: there is none

std::vector<std::string_view> StockPictureNames();
