#include "controls/GridsheetObject.h"

#include "KVUDO90.h"
#include "platform/development/PropertyList.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/windows/Windows.h"

void GridsheetObject::GetProperties(PropertyList& list, Shown shown)
{
    VisualControl::GetProperties(list, shown);
    if (auto const entry = list.FindEntry("DataObject"))
        for (auto const& name : vmListClassNames(GetRuntime(), SystemType::GridsheetObject))
            entry->AddChoice(name);
}

Style KVWS_SetGSStyle(PainterRecord const&, ControlObject const& gridsheet)
{
    auto const& block = gridsheet.GetAttributes();
    return (block.style & ~Style { WS_VISIBLE }) | (block.hasBorder ? Style { WS_BORDER } : Style { 0 });
}
