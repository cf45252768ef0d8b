#include "options/PainterOptions.h"
#include "painted/PainterRecord.h"
#include "painters/CommandGroups.h"
#include "platform/development/CommandIds.h"

namespace {

constexpr CommandGroup::Handler handlers[]
    = { { CommandId::Options, [](PainterRecord& painter, int) { ShowPainterOptions(painter); } } };

void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    bool const hasOptions = painter.kind.HasSurface() || painter.kind.views.Has("WSS");
    table.Add(CommandId::Options, painter.mainObject && hasOptions);
}

}

constexpr CommandGroup optionsCommand { handlers, AddStates };
