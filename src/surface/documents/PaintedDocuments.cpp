/*
 * Takes over document changes from the OLE controls of a painter, and lends their current
 * documents to the runtime, by class, for the life of a PaintedDocuments.
 */
#include "surface/documents/PaintedDocuments.h"

#include "controls/OleControlObject.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/system/frame/FrameCommands.h"

void TakeChangedDocuments(PainterRecord& painter)
{
    bool isAnyChanged = false;
    // Does not stop at the first change: TakeChanges must run for every OLE control.
    for (auto& control : painter.controlList)
        if (auto* const ole = AsOleControl(&control))
            isAnyChanged |= ole->TakeChanges();
    if (isAnyChanged) // it can be saved now
        sysUpdateCommandStates(painter.environment, painter.painterWindow);
}

PaintedDocuments::PaintedDocuments(PainterRecord const& painter)
    : runtime(painter.environment.runtime)
{
    for (auto& control : painter.controlList)
        if (auto const* const ole = AsOleControl(&control))
            runtime.paintedDocuments.emplace(control.GetClassRef(), ole->GetDocument());
}

// Empties the whole table, so two of these must not overlap on one runtime.
PaintedDocuments::~PaintedDocuments() { runtime.paintedDocuments.clear(); }
