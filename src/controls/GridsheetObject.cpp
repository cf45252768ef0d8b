#include "controls/GridsheetObject.h"

#include "KVUDO90.h"
#include "controls/ClassChoices.h"
#include "platform/runtime/ControlKinds.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/windows/Windows.h"

void GridsheetObject::GetProperties(PropertyList& list, Shown shown)
{
    VisualControl::GetProperties(list, shown);
    OfferClasses(list, "DataObject", GetRuntime(), SystemType::GridsheetObject);
}

void GridsheetObject::ShowAnew()
{
    attributes.As<GridsheetControlExtension>().shown = nullptr;
    KindOf(GetTypeCode()).SettleStyles(attributes);
    UpdateWindow(WindowNeed::content);
}

Style KVWS_SetGSStyle(PainterRecord const&, ControlObject const& gridsheet)
{
    auto const& block = gridsheet.GetAttributes();
    return (block.style & ~Style { WS_VISIBLE }) | (block.hasBorder ? Style { WS_BORDER } : Style { 0 });
}
