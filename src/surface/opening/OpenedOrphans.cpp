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

// It is in no view, or only without what the ancestor has lost.
void TellOfOrphans(PainterRecord const& painter)
{
    auto& runtime = painter.environment.runtime;
    std::string lines; // "cb_ok: clicked, getfocus"
    for (auto const& orphan : vmGetOrphans(runtime, painter.entry)) {
        lines.append("\r\n").append(vmGetClassName(runtime, orphan.object));
        for (auto const script : orphan.scripts)
            lines.append(script == orphan.scripts.front() ? ": " : ", ")
                .append(vmGetScriptName(runtime, orphan.object, script));
    }
    if (!lines.empty())
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::WaitsForAncestor, lines);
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
