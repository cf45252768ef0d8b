#include "painters/Preview.h"

#include "KVUDO90.h"
#include "platform/system/RunningWindow.h"
#include "platform/system/UserMessages.h"
#include "surface/PaintedDocuments.h"
#include "surface/PainterRecord.h"

void Preview(PainterRecord& painter)
{
    painter.TellViews(NotifyCode::CommitEdits);
    bool const isStored = !painter.modified && !painter.isUntitled;
    if (!isStored && !KVWS_GroupSave(painter, SaveUnder::sameName, SaveFor::preview))
        return;
    PaintedDocuments const documents(painter);
    auto messages = vmRunClass(painter.environment, painter.mainObject->GetClassRef());
    if (!messages.empty())
        sysSetMessageList(painter.environment, painter.frameWindow, std::move(messages));
}
