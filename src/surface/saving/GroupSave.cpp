#include "KVUDO90.h"
#include "controls/WindowRules.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "surface/Captions.h"
#include "surface/PaintedKinds.h"
#include "surface/saving/Saving.h"

static bool LacksMenu(ControlObject const& object)
{
    return object.GetTypeCode() == SystemType::Window && IsMdiFrame(object.GetAttributes())
        && object.GetPropertyText(Property::MenuName).empty();
}

bool KVWS_GroupSave(PainterRecord& painter, bool saveAs, bool toLibrary)
{
    auto& environment = painter.environment;
    painter.TellViews(NotifyCode::CommitEdits);
    if (LacksMenu(*painter.mainObject)) {
        sysMessageBox(environment, painter.frameWindow, GetKindName(painter), MB_ICONEXCLAMATION,
            TextId::MdiFrameNeedsMenu);
        return false;
    }
    if (!toLibrary)
        return CompileObject(painter);
    auto const library = painter.isUntitled ? "" : vmGetClassLibrary(environment.runtime, painter.entry);
    auto const choice
        = libSaveAsDialog(environment, GetPaintedKind(painter.kindCode).entryKind, painter.frameWindow,
            GetObjectName(painter), library, saveAs ? AskForName::always : AskForName::whenMissing);
    return choice && SaveObject(painter, *choice);
}
