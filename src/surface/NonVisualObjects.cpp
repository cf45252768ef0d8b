#include "surface/NonVisualObjects.h"

#include "controls/ControlFactory.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "surface/PainterRecord.h"
#include "symbols/Marks.h"

static constexpr std::string_view isNonVisualObject = "true";

NonVisualObjects FindNonVisualObjects(PainterRecord& painter)
{
    NonVisualObjects objects;
    auto& runtime = painter.environment.runtime;
    for (auto const& [name, ref] : vmListClassesOfKind(runtime, painter.entry, SystemType::NonVisualObject)) {
        AttributeSet marks;
        vmFillClassAttributes(runtime, ref, marks);
        if (name.front() == deletedMark || marks.Get(Mark::kv_nvo) != isNonVisualObject)
            continue;
        if (auto object = CreateControlObject(painter, ref))
            objects.push_back(std::move(object));
    }
    return objects;
}

std::unique_ptr<ControlObject> CreateNonVisualInstance(
    PainterRecord& painter, std::string_view name, std::string_view className, ClassRef container)
{
    auto& runtime = painter.environment.runtime;
    auto const ancestor = vmFindSystemClass(runtime, className);
    if (!DescendsFrom(vmGetSystemType(runtime, ancestor), SystemType::NonVisualObject))
        return nullptr;
    auto const ref = vmCreateNestedClass(runtime, painter.entry, name, ancestor, container);
    auto object = ref ? CreateControlObject(painter, ref) : nullptr;
    if (object)
        object->GetSymbol().SetAttribute(Mark::kv_nvo, isNonVisualObject);
    else
        vmDeleteClass(runtime, ref);
    return object;
}
