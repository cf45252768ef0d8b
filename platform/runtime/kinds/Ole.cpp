#include "platform/drawing/PackedPictures.h"
#include "platform/runtime/controls/AttributeStores.h"
#include "platform/runtime/controls/OleObjects.h"
#include "platform/windows/Painting.h"

namespace {

using Ole = OleExtension;
constexpr AttributeRow oleRows[] = {
    { Property::BinaryKey, Store<&Ole::binaryKey> },
    { Property::BinaryIndex, Store<&Ole::binaryIndex> },
    { Property::Activation, Store<&Ole::activation> },
    { Property::DisplayType, Store<&Ole::showsContents>, WindowNeed::repaint },
    { Property::SizeMode, Store<&Ole::isStretched>, WindowNeed::repaint },
    { Property::FocusRectangle, Store<&Ole::focusRectangle>, WindowNeed::repaint },
    { Property::Alignment, Store<&Ole::alignment> },
};

// Its name below a sheet of paper.
void DrawName(OleObject const& document, DrawItemStruct const& item)
{
    static PixelBuffer const sheet = GetPackedPicture("Document!");
    auto& context = *item.context;
    int const lineHeight = GetTextMetrics(GetStockFont(DEFAULT_GUI_FONT)).height;
    Rect place = RectAt({}, { item.rect.Width(), sheet.GetSize().height + lineHeight });
    place = place.Offset({ item.rect.left, item.rect.top + (item.rect.Height() - place.Height()) / 2 });
    Size const size = sheet.GetSize();
    DrawPicture(
        context, RectAt({ place.Centre().x - size.width / 2, place.top }, size), sheet, RectAt({}, size));
    place.top += size.height;
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    DrawText(context, document.name, place, DT_SINGLELINE | DT_CENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
}

void DrawOle(AttributeBlock const& block, DrawItemStruct const& item)
{
    auto const& own = block.As<Ole>();
    auto const document = own.document.value;
    if (!document || document->name.empty())
        DrawNamedBox(block, item);
    else if (auto const picture = own.showsContents ? document->Picture() : nullptr)
        DrawPicture(*item.context,
            own.isStretched ? item.rect : PlaceOfPicture(item.rect, picture->GetSize()), *picture,
            RectAt({}, picture->GetSize()));
    else
        DrawName(*document, item);
    if (own.focusRectangle && item.itemState & ODS_FOCUS)
        DrawFocusRect(*item.context, item.rect);
}

constexpr ControlKind ole { .windowClass = "Button",
    .style = childStyle | BS_OWNERDRAW | BS_NOTIFY,
    .frame = Frame::byBorder,
    .rows = oleRows,
    .makeExtension = Make<Ole>,
    .draw = DrawOle };

constexpr KindRow rows[] = {
    { SystemType::OleControl, ole },
    { SystemType::OleCustomControl, ole },
};
KindTable const table(rows);

}
