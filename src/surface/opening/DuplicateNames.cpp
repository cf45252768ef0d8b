#include "surface/opening/DuplicateNames.h"

#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"

namespace {

// Inherited controls keep their names.
std::vector<ControlObject*> FindDuplicates(PainterRecord const& painter)
{
    std::map<std::uint16_t, NameMap<int>> uses; // by entry
    auto const usesOf = [&](ControlObject const& control) -> int& {
        return uses[control.GetClassRef().entry.number][control.GetName()];
    };
    for (auto const& control : painter.controlList)
        if (control.IsDeclaredHere())
            ++usesOf(control);
    std::vector<ControlObject*> duplicates;
    for (auto& control : painter.controlList)
        if (control.IsDeclaredHere() && usesOf(control) > 1 && !control.IsInherited())
            duplicates.push_back(&control);
    return duplicates;
}

// Scripts go with the items of a menu, so the developer may want to make a copy first.
bool AcceptsLoss(PainterRecord const& painter)
{
    bool const isMenu = painter.kind.type == SystemType::Menu;
    return sysMessageBox(painter.environment, painter.frameWindow, GetKindName(painter),
               MB_ICONEXCLAMATION | (isMenu ? MB_OKCANCEL : MB_OK),
               isMenu ? TextId::MenuItemsLackAncestor : TextId::ReferencesRemoved, GetTitle(painter))
        != IDCANCEL;
}

void DropStaleReferences(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    auto const stale = vmGetStaleReferences(runtime, painter.entry);
    if (stale.empty())
        return;
    if (!AcceptsLoss(painter)) {
        PostMessage(painter.frameWindow, WM_CLOSE, true);
        return;
    }
    for (auto const ref : stale)
        vmDeleteClass(runtime, ref);
    painter.modified = true;
    if (painter.kind.type == SystemType::Menu)
        KVWS_GroupSave(painter, SaveUnder::sameName, SaveFor::good);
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
    auto const duplicates = FindDuplicates(painter);
    bool const isMenu
        = painter.kind.type == SystemType::Menu; // where only items of one level are selected together
    for (auto* const control : duplicates)
        if (!isMenu || control->parent == duplicates.front()->parent)
            change.Add(*control);
}
