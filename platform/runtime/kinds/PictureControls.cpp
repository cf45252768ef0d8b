#include "platform/drawing/Glyphs.h"
#include "platform/runtime/controls/AttributeStores.h"
#include "platform/runtime/controls/NamedPictures.h"
#include "platform/windows/Painting.h"

#include <algorithm>

namespace {

constexpr AttributeRow pictureRows[] = {
    { Property::PictureName, Store<&PictureExtension::pictureName>, WindowNeed::repaint },
    { Property::OriginalSize, Store<&PictureExtension::originalSize>, WindowNeed::repaint },
    { Property::Map3DColors, Store<&PictureExtension::map3DColors>, WindowNeed::repaint },
    { Property::MaskColor, Store<&PictureExtension::maskColor>, WindowNeed::repaint },
    { Property::Invert, Store<&PictureExtension::invert>, WindowNeed::repaint },
    { Property::FocusRectangle, Store<&PictureExtension::focusRectangle>, WindowNeed::repaint },
    { Property::FlickhintText, Store<&PictureExtension::flickhintText> },
    { Property::URL, Store<&PictureExtension::url> },
};

constexpr AttributeRow bandPictureRows[] = {
    { Property::PictureName, Store<&PictureExtension::pictureName>, WindowNeed::repaint },
    { Property::Invert, Store<&PictureExtension::invert>, WindowNeed::repaint },
    { Property::Border, StoreBorder },
};

constexpr AttributeRow pictureButtonRows[] = {
    { Property::PictureName, Store<&PictureExtension::pictureName>, WindowNeed::repaint },
    { Property::DisabledName, Store<&PictureExtension::disabledName>, WindowNeed::repaint },
    { Property::OriginalSize, Store<&PictureExtension::originalSize>, WindowNeed::repaint },
    { Property::Map3DColors, Store<&PictureExtension::map3DColors>, WindowNeed::repaint },
    { Property::MaskColor, Store<&PictureExtension::maskColor>, WindowNeed::repaint },
    { Property::FlickhintText, Store<&PictureExtension::flickhintText> },
    { Property::Cancel, Store<&PictureExtension::isCancel> },
    { Property::Default, Store<&PictureExtension::isDefault> },
    { Property::HTextAlign, StoreNumber<BS_LEFT, BS_CENTER, BS_RIGHT> },
    { Property::VTextAlign, StoreNumber<BS_TOP, 0, BS_VCENTER, BS_BOTTOM> },
};

void FindPictures(AttributeBlock& block)
{
    auto& own = block.As<PictureExtension>();
    if (!block.runtime)
        return;
    PictureLook const look { own.maskColor, own.map3DColors, own.invert };
    own.picture = vmFindPicture(*block.runtime, own.pictureName, look);
    own.disabledPicture = vmFindPicture(*block.runtime, own.disabledName, look);
}

void SettlePicture(AttributeBlock& block)
{
    block.backColor = TransparentColour;
    FindPictures(block);
}

void SettlePictureButton(AttributeBlock& block)
{
    SetBits(block, { BS_TYPEMASK },
        { block.As<PictureExtension>().isDefault ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON });
    FindPictures(block);
}

// In its own size it is not stretched, even when a border takes some of the room. A file that has grown since
// it was chosen is made to fit.
Size SizeIn(Rect place, Size picture, Size control)
{
    if (picture.width <= control.width && picture.height <= control.height)
        return picture;
    double const part = std::min(1.0 * place.Width() / picture.width, 1.0 * place.Height() / picture.height);
    return { static_cast<int>(picture.width * part), static_cast<int>(picture.height * part) };
}

void DrawIn(Rect place, DeviceContext& context, NamedPicture& picture, AttributeBlock const& block)
{
    auto const pixels = picture.Pixels();
    if (!pixels)
        return DrawMissingPicture(context, place);
    bool const isOriginalSize = block.As<PictureExtension>().originalSize;
    auto const size = SizeIn(place, picture.GetSize(), { block.width, block.height });
    Point const middle { place.left + (place.Width() - size.width) / 2,
        place.top + (place.Height() - size.height) / 2 };
    DrawPicture(
        context, isOriginalSize ? RectAt(middle, size) : place, *pixels, RectAt({}, pixels->GetSize()));
}

void DrawPictureControl(AttributeBlock const& block, DrawItemStruct const& item)
{
    auto const& own = block.As<PictureExtension>();
    if (own.picture)
        DrawIn(item.rect, *item.context, *own.picture, block);
    if (own.focusRectangle && item.itemState & ODS_FOCUS)
        DrawFocusRect(*item.context, item.rect);
}

void DrawPictureButton(AttributeBlock const& block, DrawItemStruct const& item)
{
    auto const& own = block.As<PictureExtension>();
    bool const isDisabled = item.itemState & ODS_DISABLED;
    if (auto const& picture = isDisabled && own.disabledPicture ? own.disabledPicture : own.picture)
        DrawIn(item.rect, *item.context, *picture, block);
}

constexpr ControlKind picture { .windowClass = "Button",
    .style = childStyle | BS_OWNERDRAW,
    .frame = Frame::byBorder,
    .rows = pictureRows,
    .makeExtension = Make<PictureExtension>,
    .settleStyles = SettlePicture,
    .draw = DrawPictureControl };

constexpr KindRow rows[] = {
    { SystemType::Picture, picture },
    { SystemType::PictureHyperlink, picture },
    { SystemType::GridsheetPicture,
        { .rows = bandPictureRows,
            .makeExtension = Make<PictureExtension>,
            .settleStyles = SettlePicture,
            .draw = DrawPictureControl } },
    { SystemType::PictureButton,
        { .windowClass = "Button",
            .style = childStyle | BS_BITMAP | BS_MULTILINE,
            .rows = pictureButtonRows,
            .makeExtension = Make<PictureExtension>,
            .settleStyles = SettlePictureButton,
            .draw = DrawPictureButton } },
};
KindTable const table(rows);

}
