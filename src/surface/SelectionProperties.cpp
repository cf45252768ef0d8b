#include "surface/SelectionProperties.h"

#include "platform/development/ServiceRegistry.h"
#include "surface/Captions.h"
#include "surface/PainterRecord.h"

SelectionProperties::SelectionProperties(PainterRecord& record)
    : PropertySinkBase(*record.services.GetService<NotificationHub>())
    , painter(record)
{
}

std::vector<ControlObject*> SelectionProperties::ShownObjects() const
{
    std::vector<ControlObject*> objects(painter.selectionList.begin(), painter.selectionList.end());
    if (objects.empty() && painter.mainObject)
        objects.push_back(painter.mainObject);
    return objects;
}

void SelectionProperties::Show()
{
    std::vector<Ref<ITypeSymbol>> symbols;
    for (auto const* const object : ShownObjects())
        symbols.push_back(object->GetSymbol().shared_from_this());
    hub.Notify(NotifyCode::ShowPropertiesOf, &symbols);
}

bool SelectionProperties::GetProperties(PropertiesRequest& request)
{
    auto const objects = ShownObjects();
    if (objects.empty() || &objects.front()->GetSymbol() != request.object)
        return false;
    for (auto* const object : objects)
        object->GetProperties(*request.list,
            objects.size() > 1 ? ControlObject::Shown::withOthers : ControlObject::Shown::alone);
    if (objects.front()->IsMainObject())
        request.title = GetTitle(painter);
    return true;
}

void SelectionProperties::OnEntryChanged(PropertyEntry& entry)
{
    for (auto* const object : ShownObjects())
        object->SetProperty(entry);
}

void SelectionProperties::OnEntryButton(PropertyEntry& entry)
{
    for (auto* const object : ShownObjects())
        object->OnCommand(entry);
}
