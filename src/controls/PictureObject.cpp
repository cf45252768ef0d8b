/*
 * Ties width and height to the picture while the original size is on. After the base has applied a
 * change, another picture or turning the setting on resizes the control, and a width or height
 * that differs from the picture's turns the setting off.
 */
#include "controls/PictureObject.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/drawing/Drawing.h"
#include "platform/runtime/controls/NamedPictures.h"
#include "platform/values/Units.h"

std::optional<Size> PictureObject::SizeOfPicture() const
{
    auto const& picture = attributes.As<PictureExtension>().picture;
    Size const size = picture ? picture->GetSize() : Size {};
    // A picture without extent counts as none, and the control keeps its size.
    if (size == Size {})
        return {};
    // A picture of 32 by 16 pixels makes a button of 38 by 22.
    int const edges = GetTypeCode() == SystemType::PictureButton ? 6 : 0;
    return Size { size.width + edges, size.height + edges };
}

void PictureObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    VisualControl::OnPropertyChanged(variable);
    auto const property = variable.GetProperty();
    bool const isResized = property == Property::Width || property == Property::Height;
    bool const isOther = property == Property::PictureName || property == Property::OriginalSize;
    if (!attributes.As<PictureExtension>().originalSize || !(isResized || isOther))
        return;
    auto const size = SizeOfPicture();
    if (!size)
        return;
    // Width is set before height, so the other branch compares only the side that changed. If it
    // compared both, the new width would end the original size while the height is still the
    // former one.
    if (isOther) {
        SetPropertyLong(Property::Width, vmConvertUnits(size->width, UnitCode::PixelsToUnitsAcross));
        SetPropertyLong(Property::Height, vmConvertUnits(size->height, UnitCode::PixelsToUnitsDown));
    } else if (property == Property::Width ? attributes.width != size->width
                                           : attributes.height != size->height) {
        SetPropertyLong(Property::OriginalSize, false);
    }
}

bool PictureObject::OnReflectedMessage(unsigned message, WPARAM wParam, LPARAM lParam, LRESULT& result)
{
    bool const isDone = VisualControl::OnReflectedMessage(message, wParam, lParam, result);
    if (message == WM_DRAWITEM && !attributes.As<PictureExtension>().picture)
        DrawFocusRect(*RecordAt<DrawItemStruct>(lParam)->context, RecordAt<DrawItemStruct>(lParam)->rect);
    return isDone;
}
