#include "painters/MenuPainter.h"

#include "painters/PaintedKinds.h"
#include "surface/SelectionChange.h"

MenuPainter::MenuPainter(Environment& shell, PainterStart start)
    : LayoutPainterBase(shell, menuKind, std::move(start))
{
}

bool MenuPainter::ShowObject(PainterOpenRequest request)
{
    if (!LayoutPainterBase::ShowObject(std::move(request)))
        return false;
    if (auto const& items = record.mainObject->GetChildren(); !items.empty())
        SelectOnly(record, *items.front());
    return true;
}
