/*
 * Opens a Gridsheet, or creates one from the developer's choice of fields and layout. The choice
 * is asked for before anything is opened, so cancelling leaves no half-made object behind.
 */
#include "painters/GridsheetPainter.h"

#include "painters/NewGridsheet.h"
#include "painters/PaintedKinds.h"
#include "platform/development/UndoManager.h"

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
    if (!LayoutPainterBase::ShowObject(std::move(request)))
        return false;
    UndoSuspension const unrecorded(&undo); // it begins with them
    return LayOutFields(record, *record.mainObject, wanted->select, wanted->layout);
}

bool MakeBands(PainterRecord& painter, PainterOpenRequest const&)
{
    // Needs the main object, so it can run only once that has been opened.
    AddMissingBands(painter, *painter.mainObject);
    return true;
}
