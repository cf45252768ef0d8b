// What hosts do with the Gridsheets of a form.

#include "KVUDO90.h"
#include "painted/GridsheetRoles.h"
#include "painted/HostObjects.h"
#include "painted/PainterRecord.h"
#include "platform/windows/Windows.h"
#include "surface/StyleChoices.h"
#include "surface/gridsheets/FormGridsheets.h"
#include "surface/saving/Saving.h"

// The placement is tested first, so a control that is not on this painter's form never reaches
// LoadGridsheet.
bool PF_FormGSLoad(PainterRecord& painter, ControlObject& control)
{
    return IsPlacedOn(painter, control) && LoadGridsheet(painter, control);
}

void PF_FormGSFree(PainterRecord& painter, ControlObject& control)
{
    if (IsPlacedOn(painter, control))
        LetGridsheetGo(painter, control);
}

// Without a main object there is nothing to save, and the answer is false.
bool PF_FormGSSave(PainterRecord& painter) { return painter.mainObject && SaveGridsheets(painter); }

void PF_FormGSResize(PainterRecord& painter)
{
    if (painter.mainObject)
        FitFreeForms(painter);
}

void PF_FormGSSetCurrent(PainterRecord& painter, ControlObject& control)
{
    if (!IsPlacedOn(painter, control) || !GridsheetIn(control))
        return;
    // Must be set before the style bar is shown, because ShowStyleBar gets only the painter and
    // can learn of the control only from there.
    painter.currentObject = &control;
    ShowStyleBar(painter);
}

void PF_FormGSSetStyle(PainterRecord& painter)
{
    // A host's call brings no mouse position, so the centre of the frame window stands in for it.
    // Nothing happens without a Gridsheet that has a parent.
    if (auto* const gridsheet = GridsheetMeant(painter); gridsheet && gridsheet->parent)
        KVWS_RightMouse(painter, gridsheet->parent, GetWindowRect(painter.frameWindow).Centre());
}
