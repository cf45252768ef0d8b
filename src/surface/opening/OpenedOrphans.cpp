#include "surface/opening/OpenedOrphans.h"

#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Orphans.h"
#include "platform/runtime/Scripts.h"
#include "resources/TextIds.h"

#include <algorithm>

namespace {

// "cb_ok: clicked, getfocus"
std::string Describe(Runtime& runtime, Orphan const& orphan)
{
    auto line = "\r\n" + vmGetClassName(runtime, orphan.object);
    for (auto const script : orphan.scripts)
        line.append(script == orphan.scripts.front() ? ": " : ", ")
            .append(vmGetScriptName(runtime, orphan.object, script));
    return line;
}

// They are in no view, or only without what the ancestor has lost. Scripts can be found and deleted there; of
// the others only this question gets rid, but not of one in which a script lies.
void TellOfOrphans(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    std::string scripts, values;
    std::vector<ClassRef> changed, needed;
    auto const orphans = vmGetOrphans(runtime, painter.entry);
    auto const isOnlyChanged = [](Orphan const& orphan) { return orphan.isWhole && orphan.scripts.empty(); };
    for (auto const& orphan : orphans)
        if (!isOnlyChanged(orphan)) {
            scripts += Describe(runtime, orphan);
            for (auto outer = orphan.object; outer; outer = vmGetEnclosingClass(runtime, outer))
                needed.push_back(outer);
        }
    for (auto const& orphan : orphans)
        if (isOnlyChanged(orphan) && std::ranges::find(needed, orphan.object) == needed.end()) {
            values += Describe(runtime, orphan);
            changed.push_back(orphan.object);
        }
    if (!scripts.empty())
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::WaitsForAncestor, scripts);
    if (values.empty()
        || ShowMessageBox(painter, MB_ICONQUESTION | MB_YESNO, TextId::KeepForAncestor, values) != IDNO)
        return;
    for (auto const object : changed)
        vmDeleteClass(runtime, object);
    painter.SetModified();
}

void DropStaleReferences(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    auto const stale = vmGetStaleReferences(runtime, painter.entry);
    if (stale.empty())
        return;
    bool const isMenu = painter.kind.type == SystemType::Menu;
    if (!isMenu)
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::ReferencesRemoved);
    else if (ShowMessageBox(
                 painter, MB_ICONEXCLAMATION | MB_OKCANCEL, TextId::MenuItemsLackAncestor, GetTitle(painter))
        == IDCANCEL) {
        PostMessage(painter.frameWindow, WM_CLOSE, true);
        return;
    }
    for (auto const ref : stale)
        vmDeleteClass(runtime, ref);
    painter.SetModified();
    if (isMenu)
        KVWS_GroupSave(painter, SaveUnder::sameName, SaveFor::good);
}

}

void CheckOrphans(PainterRecord& painter)
{
    TellOfOrphans(painter);
    DropStaleReferences(painter);
}
