#include "surface/GridsheetControls.h"

#include "controls/ColumnObject.h"
#include "controls/GridsheetObject.h"
#include "painted/Captions.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/system/libraries/LibraryDialogs.h"

static std::string NameOfShown(PainterRecord const& painter)
{
    auto const* const object = painter.currentObject;
    return object && object->GetTypeCode() == SystemType::Gridsheet
        ? object->GetPropertyText(Property::DataObject)
        : std::string();
}

bool CanModifyGridsheet(PainterRecord const& painter) { return !NameOfShown(painter).empty(); }

void ModifyGridsheet(PainterRecord& painter)
{
    auto const name = NameOfShown(painter);
    auto& runtime = painter.environment.runtime;
    auto const shown = name.empty()
        ? ClassRef()
        : vmLoadNamedClass(runtime, painter.entry, name, SystemType::GridsheetObject);
    if (!shown)
        return libReportOpenFailure(painter.environment, painter.frameWindow, GetKindName(painter), name);
    gspOpenPainter(painter.environment,
        { name, vmGetClassLibrary(runtime, shown.entry), PainterOpenRequest::edit, {},
            ObjectKind::Gridsheet });
}

void RefreshGridsheetControls(PainterRecord& painter)
{
    for (auto& object : painter.controlList)
        if (auto* const gridsheet = dynamic_cast<GridsheetObject*>(&object))
            gridsheet->ShowAnew();
        else if (auto* const column = dynamic_cast<ColumnObject*>(&object))
            column->OfferAnew();
}
