/*
 * Hands the unsaved work of a painter to KeptWork: a description of the object, and a function
 * that saves it through SaveObject at the place it is given.
 */
#include "painted/Captions.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/system/libraries/KeptWork.h"
#include "surface/saving/Saving.h"

// An untitled object has no library, so its description ends with the name, which may be empty.
static KeptWork::Object Describe(PainterRecord const& painter)
{
    auto const propose = painter.kind.steps.proposeName;
    if (painter.isUntitled)
        return { propose ? propose(painter) : std::string() };
    return { GetObjectName(painter), vmGetClassLibrary(painter.environment.runtime, painter.entry) };
}

void KeepUnsaved(PainterRecord& painter, KeptWork& work)
{
    if (!painter.mainObject)
        return;
    // Comes before the question for unsaved work, since unfinished edits in the views may be all
    // there is.
    painter.TellViews(NotifyCode::KeepUnfinished);
    auto const& steps = painter.kind.steps;
    if (!painter.HasUnsaved() || (steps.isIncomplete && steps.isIncomplete(painter)))
        return;
    auto object = Describe(painter);
    // A refusal by beforeSaving doesn't stop the keeping; it just forbids replacing the stored
    // object.
    object.mayReplace = !painter.isUntitled && (!steps.beforeSaving || steps.beforeSaving(painter));
    work.Keep(object, [&](SaveChoice const& place) { return SaveObject(painter, place); });
}
