#pragma once

#include "painters/LayoutPainterBase.h"

// Draws a Gridsheet.
class GridsheetPainter final : public LayoutPainterBase {
public:
    GridsheetPainter(Environment&, PainterStart);

private:
    bool ShowObject(PainterOpenRequest) override;
};

bool MakeBands(PainterRecord&, PainterOpenRequest const&); // that it lacks
