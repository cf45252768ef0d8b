/*
 * Links the property list to what is selected in the painter. Show announces the objects, the list
 * then asks for their properties through GetProperties, and changes and buttons come back to be
 * carried out on each shown object. The objects are determined anew at every step, so nothing here
 * has to follow the selection.
 */
#include "surface/SelectionProperties.h"

#include "painted/Captions.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/runtime/UntitledNames.h"
#include "surface/gridsheets/FormProperties.h"

SelectionProperties::SelectionProperties(PainterRecord& record)
    : PropertySinkBase(*record.services.GetService<NotificationHub>())
    , painter(record)
{
}

void SelectionProperties::Show()
{
    std::vector<Ref<ITypeSymbol>> symbols;
    for (auto const* const object : ShownObjects(painter))
        symbols.push_back(object->GetSymbol().shared_from_this());
    // The list gets the address of a local vector, so a receiver must copy what it needs before
    // Notify returns.
    hub.Notify(NotifyCode::ShowPropertiesOf, &symbols);
}

bool SelectionProperties::GetProperties(PropertiesRequest& request)
{
    auto const objects = ShownObjects(painter);
    // The first object stands for the whole selection. If the request names another symbol, the
    // list is showing something else and another sink may answer.
    if (objects.empty() || &objects.front()->GetSymbol() != request.object)
        return false;
    for (auto* const object : objects)
        object->GetProperties(*request.list,
            objects.size() > 1 ? ControlObject::Shown::withOthers : ControlObject::Shown::alone);
    if (painter.kind.isForm && objects.size() == 1)
        ListFormProperties(painter, *objects.front(), *request.list);
    // The painted object has its own title, and a single untitled object gets its shown name. In
    // other cases the title stays as the request brought it.
    if (objects.front()->IsMainObject())
        request.title = GetTitle(painter);
    else if (auto const name = objects.front()->GetName(); objects.size() == 1 && IsUntitledName(name))
        request.title = ShownName(name);
    return true;
}

void SelectionProperties::OnEntryChanged(PropertyEntry& entry)
{
    for (auto* const object : ShownObjects(painter))
        object->SetProperty(entry);
}

void SelectionProperties::OnEntryButton(PropertyEntry& entry)
{
    for (auto* const object : ShownObjects(painter))
        object->OnCommand(entry);
}
