/*
 * Moves a class reference into the painted object's entry; without a reference or a painted
 * object, nothing changes.
 */
#include "symbols/SymbolHost.h"

#include "platform/development/ServiceRegistry.h"

ClassRef InPaintedEntry(ServiceRegistry const& services, ClassRef ref)
{
    auto const* const host = services.GetService<SymbolHost>();
    auto const painted = host ? host->PaintedClass() : ClassRef();
    if (ref && painted)
        ref.entry = painted.entry;
    return ref;
}
