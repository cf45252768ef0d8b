#include "painters/SaveQuestion.h"

#include "KVUDO90.h"
#include "foundation/HeldObject.h"
#include "painted/Captions.h"
#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/Notifications.h"
#include "platform/runtime/Classes.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"

static std::string DescribeObject(PainterRecord const& painter)
{
    auto const name = GetObjectName(painter);
    return name.empty() ? LoadString(TextId::UntitledToSave)
                        : FormatText(LoadString(TextId::ObjectToSave),
                            vmGetClassLibrary(painter.environment.runtime, painter.entry), name);
}

// Whoever goes on with it hears what it lacks.
static bool MayDiscard(PainterRecord& painter)
{
    HeldObject const held(painter.painterWindow);
    int const answer = sysMessageBox(painter.environment, painter.painterWindow, GetKindName(painter),
        MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, TextId::DiscardScript);
    if (answer != IDYES && held.HasWindow())
        painter.kind.steps.beforeSaving(painter);
    return answer == IDYES;
}

bool AskToSave(PainterRecord& painter, Changes changes)
{
    if (painter.TellViews(NotifyCode::CommitEdits) == Answer::refused)
        return false; // a wrong value, which the developer has to see first
    if (!painter.HasUnsaved())
        return true;
    bool const mayBeLost = changes == Changes::mayBeLost;
    if (auto const isIncomplete = painter.kind.steps.isIncomplete;
        mayBeLost && isIncomplete && isIncomplete(painter))
        return MayDiscard(painter);
    auto const toPrint = changes == Changes::mustBePrinted ? painter.kind.texts.saveToPrint : TextId {};
    int const answer = toPrint != TextId {}
        ? sysMessageBox(painter.environment, painter.painterWindow, LoadString(TextId::PrintCaption),
            MB_ICONHAND | MB_OKCANCEL, toPrint)
        : sysMessageBox(painter.environment, painter.painterWindow, GetKindName(painter),
            MB_ICONQUESTION | (mayBeLost ? MB_YESNOCANCEL : MB_YESNO), TextId::SaveChanges,
            DescribeObject(painter));
    if (answer == IDNO && changes == Changes::mustBePrinted)
        ShowMessageBox(painter, MB_ICONASTERISK, TextId::NothingPrinted);
    return answer == IDYES || answer == IDOK ? KVWS_GroupSave(painter, SaveUnder::sameName, SaveFor::good)
                                             : answer == IDNO && (mayBeLost || changes == Changes::mayStay);
}
