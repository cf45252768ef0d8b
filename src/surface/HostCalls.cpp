// What hosts ask about single controls.
#include "KVUDO90.h"
#include "painted/HostObjects.h"
#include "painted/PainterRecord.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "surface/adding/ControlAddDeleteUnit.h"

void KVWS_ObjectSubClass(PainterRecord& painter, ControlObject& control)
{
    if (!HasObject(painter, control))
        return;
    if (Window const made = control.GetAttributes().window)
        CreateControlWindows(control, GetParent(made));
}

void KVWS_ObjectControlDelete(PainterRecord& painter, ControlObject& control)
{
    DeleteForHost(painter, control);
}

ControlObject* KVWS_UtilObjectParent(PainterRecord& painter, ControlObject& control)
{
    return IsPlacedOn(painter, control) ? control.parent : nullptr;
}

Style KVWS_SetGSStyle(PainterRecord const& painter, ControlObject const& gridsheet)
{
    if (!HasObject(painter, gridsheet))
        return {};
    auto const& block = gridsheet.GetAttributes();
    return (block.style & ~Style { WS_VISIBLE }) | (block.hasBorder ? Style { WS_BORDER } : Style { 0 });
}
