/*
 * Fills an instance's attributes, then marks the whole tree as running and drops lost containers
 * from it.
 */
#include "platform/runtime/controls/RunningAttributes.h"

#include "platform/runtime/Instances.h"
#include "platform/runtime/Orphans.h"
#include "platform/runtime/controls/ControlWindows.h"

static void PrepareToRun(Runtime& runtime, AttributeBlock& block)
{
    block.isRunning = true;
    // Erased before the descent, so nothing inside a lost container is visited. Each child must
    // have its classInfo here.
    std::erase_if(block.children, [&](AttributeBlock const& child) {
        return vmIsLostContainer(runtime, vmGetInstanceClass(*child.classInfo));
    });
    for (auto& child : block.children)
        PrepareToRun(runtime, child);
}

AttributeBlock vmFillRunningAttributes(Runtime& runtime, Ref<Instance> const& instance)
{
    auto block = vmFillAttributes(runtime, instance);
    PrepareToRun(runtime, block);
    return block;
}
