#include "painted/Unsaved.h"

#include "painted/PainterRecord.h"

bool HasUnsaved(PainterRecord const& painter)
{
    return painter.modified || painter.TellViews(NotifyCode::AskUnstored) == Answer::refused;
}
