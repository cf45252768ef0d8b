/*
 * Runs ShowPainterOptions for the Options command and greys that command unless the painter has an
 * object.
 */
#include "options/PainterOptions.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painters/CommandGroups.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ViewCodes.h"

namespace {

constexpr CommandGroup::Handler handlers[]
    = { { CommandId::Options, [](PainterRecord& painter, int) { ShowPainterOptions(painter); } } };

void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    // Either one is enough: a function painter qualifies through its script view alone.
    bool const hasOptions = painter.kind.HasSurface() || painter.kind.views.Has(ViewCode::script);
    table.Add(CommandId::Options, painter.mainObject && hasOptions);
}

}

constexpr CommandGroup optionsCommand { handlers, AddStates };
