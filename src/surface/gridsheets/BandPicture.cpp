#include "surface/gridsheets/BandPicture.h"

#include "painted/BandPlaces.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/gridsheet/BandPainting.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/windows/Painting.h"
#include "surface/gridsheets/NewFields.h"

namespace {

void DrawObject(ControlObject const& object, DeviceContext& context)
{
    auto const& block = object.GetAttributes();
    if (!std::holds_alternative<GridsheetFieldExtension>(block.extension))
        return DrawBandObject(context, block, nullptr, {}, false);
    FieldContent const content(block);
    DrawBandObject(context, block, &content, content.Sample(), false);
}

// As the rows of a running Gridsheet have them.
void DrawGridlines(PainterRecord const& painter, ControlObject const& band, DeviceContext& context)
{
    auto const line = GetSysColorBrush(COLOR_BTNSHADOW);
    int const bottom = band.GetAttributes().height;
    int end = 0;
    for (auto const& object : band.GetChildren())
        if (object->GetTypeCode() == SystemType::GridsheetColumn && painter.IsShown(*object)) {
            int const right = PlaceOf(*object).right;
            FillRect(context, { right, 0, right + 1, bottom }, line);
            end = std::max(end, right);
        }
    FillRect(context, { 0, bottom - 1, end, bottom }, line);
}

void DrawRow(PainterRecord const& painter, ControlObject const& band, DeviceContext& context, Rect place)
{
    SavedContext const saved(context);
    IntersectClipRect(context, place);
    if (auto const colour = band.GetAttributes().backColor; colour != TransparentColour)
        FillRect(context, place, SolidBrush(colour));
    context.origin = context.origin + place.TopLeft();
    for (auto const& object : band.GetChildren())
        if (painter.IsShown(*object) && RectVisible(context, AreaOf(*object)))
            DrawObject(*object, context);
    auto const& gridsheet = std::get<GridsheetExtension>(band.parent->GetAttributes().extension);
    if (gridsheet.gridlines && SameName(band.GetAttributes().name, "detail"))
        DrawGridlines(painter, band, context);
}

void DrawBar(ControlObject const& band, DeviceContext& context, Rect place)
{
    constexpr int indent = 4;
    SavedContext const saved(context);
    FillRect(context, place, GetSysColorBrush(COLOR_BTNFACE));
    DrawEdge(context, place, BDR_RAISEDINNER, BF_TOP | BF_BOTTOM);
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    place.left += indent;
    DrawText(context, HeadingText(band.GetName()), place, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

}

void DrawBandOnSurface(PainterRecord const& painter, ControlObject const& band, DeviceContext& context)
{
    Rect place = PlaceOfBand(band);
    for (int row = 0; row < RowsOfBand(band); ++row) {
        if (RectVisible(context, place))
            DrawRow(painter, band, context, place);
        place = place.Offset({ 0, place.Height() });
    }
    if (Rect const bar = BarOfBand(band); band.parent->IsMainObject() && RectVisible(context, bar))
        DrawBar(band, context, bar);
}
