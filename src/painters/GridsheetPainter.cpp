#include "painters/GridsheetPainter.h"

#include "painters/PaintedKinds.h"

GridsheetPainter::GridsheetPainter(Environment& shell, PainterStart start)
    : LayoutPainterBase(shell, gridsheetKind, std::move(start))
{
}
