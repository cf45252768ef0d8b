/*
 * Looks for an object among those of a painter by walking its lists and comparing addresses.
 */
#include "painted/HostObjects.h"

#include "painted/PainterRecord.h"

#include <algorithm>

bool IsPlacedOn(PainterRecord const& painter, ControlObject const& asked)
{
    // The control list yields the main object too, so that one has to be ruled out separately.
    return &asked != painter.mainObject
        && std::ranges::any_of(painter.controlList, [&](auto const& each) { return &each == &asked; });
}

bool HasObject(PainterRecord const& painter, ControlObject const& asked)
{
    return &asked == painter.mainObject || IsPlacedOn(painter, asked)
        || std::ranges::any_of(
            painter.nonVisualObjects, [&](auto const& each) { return each.get() == &asked; });
}
