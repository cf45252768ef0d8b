/*
 * Keeps the ids of the attached code assistants in one attribute of the painted object's class,
 * separated by commas, and runs the assistants. Attaching and detaching read the whole list,
 * change it and write it back. To use the list, AttachedAssistants looks up each id in the
 * catalogue, and AddObjections turns what those assistants find into compiler messages.
 */
#include "surface/SurfaceAssistants.h"

#include "painted/Captions.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"

#include <algorithm>

namespace {

constexpr char attribute[] = "KV_ObjectCodeAssistants";
constexpr std::size_t mostObjections = 32; // of one assistant

AssistantCatalog* Catalog(PainterRecord const& painter)
{
    return painter.services.GetService<AssistantCatalog>();
}

// A selected control decides before the class does. Without one, NonVisualObject itself gives
// customClass, its descendants give standardClass, and all other types give visualObject.
AssistantCategory CategoryOf(PainterRecord const& painter)
{
    auto const* const selected = painter.selectionList.First();
    if (selected)
        return AssistantCategory::control;
    auto const type = vmGetSystemType(painter.environment.runtime, painter.PaintedClass());
    return !DescendsFrom(type, SystemType::NonVisualObject) ? AssistantCategory::visualObject
        : type == SystemType::NonVisualObject               ? AssistantCategory::customClass
                                                            : AssistantCategory::standardClass;
}

std::vector<std::string> ReadIds(PainterRecord const& painter)
{
    std::vector<std::string> ids;
    auto const* const main = painter.mainObject;
    std::string_view rest = main ? main->GetSymbol().GetAttributes().Get(attribute).value_or("") : "";
    while (!rest.empty()) {
        // Without a further comma, find returns npos and the minimum makes that the length of the
        // rest. Empty ids are dropped: "a,,b" gives a and b.
        auto const end = std::min(rest.find(','), rest.size());
        if (end > 0)
            ids.emplace_back(rest.substr(0, end));
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return ids;
}

void WriteIds(PainterRecord& painter, std::vector<std::string> const& ids)
{
    std::string list;
    for (auto const& id : ids)
        list += (list.empty() ? "" : ",") + id;
    auto& object = painter.mainObject->GetSymbol();
    // An empty list removes the attribute instead of leaving an empty one behind.
    if (list.empty())
        object.RemoveAttribute(attribute);
    else
        object.SetAttribute(attribute, list);
    painter.TellViews(NotifyCode::Changed);
}

}

std::vector<AssistantEntry> const& OfferedAssistants(PainterRecord const& painter)
{
    // Static, because the function returns a reference that has to outlive the call.
    static std::vector<AssistantEntry> const none;
    auto* const catalog = Catalog(painter);
    return catalog && painter.mainObject ? catalog->In(CategoryOf(painter)) : none;
}

// One that was attached while something else was selected stands in another category.
std::vector<AssistantEntry const*> AttachedAssistants(PainterRecord const& painter)
{
    // The pointers lead into the catalogue's own entries, so they hold only while its categories
    // stay unchanged. An id without an entry is left out here but stays in the attribute.
    std::vector<AssistantEntry const*> attached;
    auto* const catalog = Catalog(painter);
    for (auto const& id : catalog ? ReadIds(painter) : std::vector<std::string>())
        for (auto const& category : catalog->categories) {
            auto const found = std::ranges::find_if(
                category, [&](AssistantEntry const& entry) { return SameName(entry.id, id); });
            if (found != category.end()) {
                attached.push_back(&*found);
                break;
            }
        }
    return attached;
}

void AttachAssistant(PainterRecord& painter, AssistantEntry const& entry)
{
    auto ids = ReadIds(painter);
    bool const isThere = std::ranges::any_of(ids, [&](auto const& id) { return SameName(id, entry.id); });
    // An assistant that cannot be created is not attached. The one created for this test is
    // dropped again.
    if (isThere || !entry.create())
        return;
    ids.push_back(entry.id);
    WriteIds(painter, ids);
}

void DetachAssistant(PainterRecord& painter, AssistantEntry const& entry)
{
    auto ids = ReadIds(painter);
    // When nothing was erased, neither the attribute is written nor the views told.
    if (std::erase_if(ids, [&](auto const& id) { return SameName(id, entry.id); }))
        WriteIds(painter, ids);
}

void InvokeAssistant(PainterRecord& painter, AssistantEntry const& entry)
{
    if (auto const assistant = entry.create())
        assistant->Invoke(painter.services, painter.mainObject->GetSymbol());
}

void AddObjections(PainterRecord& painter, std::vector<CompilerMessage>& messages)
{
    bool hasHeading = false;
    auto const add = [&](std::string text) {
        messages.push_back({ .object = GetObjectName(painter), .text = std::move(text) });
    };
    for (auto const* const entry : AttachedAssistants(painter)) {
        auto const assistant = entry->create();
        auto objections = assistant ? assistant->Check(painter.services, painter.mainObject->GetSymbol())
                                    : std::vector<std::string>();
        objections.resize(std::min(objections.size(), mostObjections));
        // The heading comes once, before the first objection. The test for empty must stand first,
        // or an assistant without objections would set hasHeading and the heading would be lost.
        if (!objections.empty() && !std::exchange(hasHeading, true))
            add("The code assistants object:");
        for (auto const& objection : objections)
            add(entry->name + ": " + objection);
    }
}
