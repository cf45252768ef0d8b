#include "painters/StructureSource.h"

#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "symbols/StructureDefinition.h"

WrittenSource WriteStructureSource(PainterRecord const& painter)
{
    auto& runtime = painter.environment.runtime;
    auto const structure = painter.PaintedClass();
    return { { structure, PieceKind::type,
        WithStructureName(vmGetObjectSource(runtime, structure), vmGetClassName(runtime, structure)) } };
}
