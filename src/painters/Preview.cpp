#include "KVUDO90.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painters/CommandGroups.h"
#include "platform/development/CommandIds.h"
#include "platform/running/RunningWindow.h"
#include "platform/system/UserMessages.h"
#include "surface/documents/PaintedDocuments.h"
#include "surface/saving/Saving.h"

#include <algorithm>

// Shows a window as it is drawn, saved or not, and as it will work. Nothing is stored.
static void Preview(PainterRecord& painter, int)
{
    if (painter.TellViews(NotifyCode::CommitEdits) == Answer::refused)
        return;
    bool const isStored = !painter.HasUnsaved() && !painter.isUntitled;
    if (!isStored && !KVWS_GroupSave(painter, SaveUnder::sameName, SaveFor::preview))
        return;
    PaintedDocuments const documents(painter);
    auto messages = vmRunClass(painter.environment, painter.mainObject->GetClassRef());
    if (messages.empty())
        return ListMistakes(painter); // what the last preview told is mended
    bool const isRefused = std::ranges::any_of(
        messages, [](auto const& message) { return message.kind != MessageKind::information; });
    sysSetMessageList(painter.environment, painter.frameWindow, std::move(messages));
    if (isRefused)
        sysShowMessageList(painter.environment, painter.frameWindow);
}

static constexpr CommandGroup::Handler handlers[]
    = { { CommandId::Preview, Preview }, { CommandId::FormRun, Preview } };

static void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    table.Add(CommandId::Preview, painter.mainObject && painter.kind.Entry().type == SystemType::Window);
    table.Add(CommandId::FormRun, painter.mainObject && painter.kind.isForm);
}

constexpr CommandGroup previewCommands { handlers, AddStates };
