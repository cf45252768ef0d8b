#include "platform/runtime/controls/RunningAttributes.h"

#include "platform/runtime/Instances.h"
#include "platform/runtime/Orphans.h"
#include "platform/runtime/controls/ControlWindows.h"

static void LeaveOutLost(Runtime& runtime, AttributeBlock& container)
{
    std::erase_if(container.children, [&](AttributeBlock const& child) {
        return vmIsLostContainer(runtime, vmGetInstanceClass(*child.classInfo));
    });
    for (auto& child : container.children)
        LeaveOutLost(runtime, child);
}

AttributeBlock vmFillRunningAttributes(Runtime& runtime, Ref<Instance> const& instance)
{
    auto block = vmFillAttributes(runtime, instance);
    LeaveOutLost(runtime, block);
    return block;
}
