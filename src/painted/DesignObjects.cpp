#include "painted/DesignObjects.h"

#include "controls/ControlFactory.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/ControlWindows.h"

namespace {

// What lies in a placed user object has no class of its own here.
ClassRef ClassOf(Runtime& runtime, EntryId entry, Instance const& instance)
{
    auto const own = vmFindCounterpart(runtime, entry, instance);
    return own ? own : vmGetInstanceClass(instance);
}

std::unique_ptr<ControlObject> Create(PainterRecord& painter, ClassRef ref, AttributeBlock block)
{
    auto children = std::exchange(block.children, {});
    auto object = CreateControlObject(painter, ref, std::move(block));
    if (!object)
        return nullptr;
    for (auto& child : children) {
        auto const own = ClassOf(painter.environment.runtime, ref.entry, *child.classInfo);
        if (auto inner = Create(painter, own, std::move(child)))
            ControlList::Join(std::move(inner), *object);
    }
    return object;
}

}

std::unique_ptr<ControlObject> CreateDesignObject(PainterRecord& painter, ClassRef ref)
{
    auto& runtime = painter.environment.runtime;
    auto const instance = vmCreateDefaultInstance(runtime, ref);
    return instance ? Create(painter, ref, vmFillAttributes(runtime, instance)) : nullptr;
}
