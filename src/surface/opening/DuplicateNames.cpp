#include "surface/opening/DuplicateNames.h"

#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "surface/Captions.h"
#include "surface/PainterRecord.h"
#include "surface/SelectionChange.h"

namespace {

// Inherited controls keep their names.
std::vector<ControlObject*> FindDuplicates(PainterRecord const& painter)
{
    NameMap<int> uses;
    for (auto const& control : painter.controlList)
        if (control.IsDeclaredHere())
            ++uses[control.GetName()];
    std::vector<ControlObject*> duplicates;
    for (auto& control : painter.controlList)
        if (control.IsDeclaredHere() && uses[control.GetName()] > 1 && !control.IsInherited())
            duplicates.push_back(&control);
    return duplicates;
}

void DropStaleReferences(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    auto const stale = vmGetStaleReferences(runtime, painter.entry);
    if (stale.empty())
        return;
    sysMessageBox(painter.environment, painter.frameWindow, GetKindName(painter), MB_ICONEXCLAMATION,
        TextId::ReferencesRemoved);
    for (auto const ref : stale)
        vmDeleteClass(runtime, ref);
    painter.modified = true;
}

}

void CheckDuplicateNames(PainterRecord& painter)
{
    if (!FindDuplicates(painter).empty()
        && sysMessageBox(painter.environment, painter.frameWindow, GetKindName(painter),
               MB_YESNO | MB_ICONQUESTION, TextId::ResetDuplicateNames)
            == IDYES)
        PostMessage(painter.painterWindow, WM_COMMAND, CommandId::CheckNames);
    DropStaleReferences(painter);
}

void SelectDuplicateNames(PainterRecord& painter)
{
    SelectionChange change(painter);
    change.Clear();
    for (auto* const control : FindDuplicates(painter))
        change.Add(*control);
}
