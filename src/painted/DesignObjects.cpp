/*
 * Builds the tree of design objects for a class from a default instance that the runtime creates.
 * The attributes of the instance come as nested blocks, and Create turns each block into an object
 * and joins the contents to it, level by level. Containers that are gone from the ancestor are
 * first made visible, so that what lies in them still has a place. The finished tree is linked but
 * not yet in any index of a ControlList.
 */
#include "painted/DesignObjects.h"

#include "controls/ControlFactory.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/Orphans.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/values/Formats.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>

namespace {

// What lies in a placed user object has no class of its own here.
ClassRef ClassOf(Runtime& runtime, EntryId entry, Instance const& instance)
{
    // A class declared in the entry itself comes first; otherwise the class of the instance
    // serves.
    auto const own = vmFindCounterpart(runtime, entry, instance);
    return own ? own : vmGetInstanceClass(instance);
}

// With room for labels and frames
Size RoomFor(std::vector<AttributeBlock> const& contents)
{
    constexpr Size margin { 12, 32 };
    Size room;
    for (auto const& object : contents) {
        // Contents may need more than their own block says, so the larger of the two counts. A
        // single object at 10, 20 with size 50, 30 needs 60 by 50, and with the margin 72 by 82.
        // Empty contents need nothing, not even the margin.
        auto const needed = RoomFor(object.children);
        room.width = std::max(room.width, object.x + std::max(object.width, needed.width));
        room.height = std::max(room.height, object.y + std::max(object.height, needed.height));
    }
    return contents.empty() ? room : Size { room.width + margin.width, room.height + margin.height };
}

// The ancestor told where it lay and how large it was. Now it is there for what lies in it.
void ShowAsLost(Runtime& runtime, AttributeBlock& container)
{
    auto const isLost = [&](AttributeBlock const& block) {
        return vmIsLostContainer(runtime, vmGetInstanceClass(*block.classInfo));
    };
    if (!container.classInfo || !isLost(container))
        return;
    // A tab with lost pages stays without a text, since each such page gets its own.
    bool const isTold
        = container.typeCode == SystemType::Tab && std::ranges::any_of(container.children, isLost);
    container.text = isTold ? "" : FormatText(LoadString(TextId::GoneFromAncestor), container.name);
    container.bringToTop = true;
    constexpr int readable = 240; // for that text
    auto const room = RoomFor(container.children);
    // A size that is still known is kept; only a zero is replaced. Contents that need a width of
    // 72 get 240 then, so that the text can be read.
    container.width = container.width ? container.width : std::max(room.width, readable);
    container.height = container.height ? container.height : room.height;
}

std::unique_ptr<ControlObject> Create(PainterRecord& painter, ClassRef ref, AttributeBlock block)
{
    // Has to run while the block still holds its children, because it measures them.
    ShowAsLost(painter.environment.runtime, block);
    auto children = std::exchange(block.children, {});
    auto object = CreateControlObject(painter, ref, std::move(block));
    // Without the container its contents are dropped as well. An inner object that cannot be
    // created is merely left out, and its siblings stay.
    if (!object)
        return nullptr;
    for (auto& child : children) {
        // Read before the child is moved from in the next step. The entry of the class passed down
        // is the one in which the next level is looked up.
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
