#include "surface/documents/PaintedDocuments.h"

#include "controls/OleControlObject.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"

void TakeChangedDocuments(PainterRecord& painter)
{
    for (auto& control : painter.controlList)
        if (auto* const ole = AsOleControl(&control))
            ole->TakeChanges();
}

PaintedDocuments::PaintedDocuments(PainterRecord const& painter)
    : runtime(painter.environment.runtime)
{
    for (auto& control : painter.controlList)
        if (auto const* const ole = AsOleControl(&control))
            runtime.paintedDocuments.emplace(control.GetClassRef(), ole->GetDocument());
}

PaintedDocuments::~PaintedDocuments() { runtime.paintedDocuments.clear(); }
