// What hosts ask about single controls.
#include "KVUDO90.h"
#include "painted/PainterRecord.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "surface/adding/ControlAddDeleteUnit.h"

void KVWS_ObjectSubClass(PainterRecord&, ControlObject& control)
{
    if (Window const made = control.GetAttributes().window)
        CreateControlWindows(control, GetParent(made));
}

void KVWS_ObjectControlDelete(PainterRecord& painter, ControlObject& control)
{
    DeleteForHost(painter, control);
}

ControlObject* KVWS_UtilObjectParent(PainterRecord&, ControlObject& control) { return control.parent; }
