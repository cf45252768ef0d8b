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

namespace {

void Delete(Runtime& runtime, std::vector<ClassRef> const& objects)
{
    for (auto const object : objects)
        vmDeleteClass(runtime, object);
}

// They are in no view, or only without what the ancestor has lost. A list leads to their scripts, but only
// this question gets rid of other changes. False: there are none.
bool TellOfOrphans(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    std::string withScripts, changed; // "cb_ok: clicked, getfocus"
    std::vector<ClassRef> onlyChanged;
    for (auto const& orphan : vmGetOrphans(runtime, painter.entry)) {
        auto& lines = orphan.hasOnlyValues ? changed : withScripts;
        lines.append("\r\n").append(vmGetClassName(runtime, orphan.object));
        for (auto const script : orphan.scripts)
            lines.append(script == orphan.scripts.front() ? ": " : ", ")
                .append(vmGetScriptName(runtime, orphan.object, script));
        if (orphan.hasOnlyValues)
            onlyChanged.push_back(orphan.object);
    }
    if (!withScripts.empty())
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::WaitsForAncestor, withScripts);
    if (!changed.empty()
        && ShowMessageBox(painter, MB_ICONQUESTION | MB_YESNO, TextId::KeepForAncestor, changed) == IDNO) {
        Delete(runtime, onlyChanged);
        painter.SetModified();
    }
    return !withScripts.empty() || !changed.empty();
}

}

void CheckOrphans(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    bool const isMenu = painter.kind.type == SystemType::Menu, isTold = TellOfOrphans(painter);
    auto const stale = vmGetStaleReferences(runtime, painter.entry);
    if (stale.empty())
        return;
    if (isMenu) {
        if (ShowMessageBox(painter, MB_ICONEXCLAMATION | MB_OKCANCEL, TextId::MenuItemsLackAncestor,
                GetTitle(painter))
            == IDCANCEL) { // the developer wants a copy first
            PostMessage(painter.frameWindow, WM_CLOSE, true);
            return;
        }
    } else if (!isTold) { // beside something that stays, it would be wrong to say that all of them go
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::ReferencesRemoved);
    }
    Delete(runtime, stale);
    if (isMenu || !isTold)
        painter.SetModified();
    if (isMenu) // else its descendants could not be opened
        KVWS_GroupSave(painter, SaveUnder::sameName, SaveFor::good);
}
