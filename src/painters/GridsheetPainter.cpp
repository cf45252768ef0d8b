#include "painters/GridsheetPainter.h"

#include "painters/NewGridsheet.h"
#include "painters/PaintedKinds.h"

GridsheetPainter::GridsheetPainter(Environment& shell, PainterStart start)
    : LayoutPainterBase(shell, gridsheetKind, std::move(start))
{
}

bool GridsheetPainter::ShowObject(PainterOpenRequest request)
{
    if (request.action != PainterOpenRequest::create)
        return LayoutPainterBase::ShowObject(std::move(request));
    auto const wanted = AskForGridsheet(record);
    if (!wanted)
        return CloseEmpty();
    return LayoutPainterBase::ShowObject(std::move(request))
        && LayOutFields(record, *record.mainObject, wanted->select, wanted->layout);
}

bool MakeBands(PainterRecord& painter, PainterOpenRequest const&)
{
    AddMissingBands(painter, *painter.mainObject);
    return true;
}
