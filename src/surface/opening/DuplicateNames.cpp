#include "surface/opening/DuplicateNames.h"

#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "resources/TextIds.h"

namespace {

// Inherited controls keep their names.
enum class Which { own, inherited };
std::vector<ControlObject*> FindDuplicates(PainterRecord const& painter, Which which = Which::own)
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
        if (control.IsDeclaredHere() && usesOf(control) > 1
            && control.IsInherited() == (which == Which::inherited))
            duplicates.push_back(&control);
    return duplicates;
}

// A control that an ancestor has got later can have the name of one that was there: then the object between
// them has to be mended.
void TellOfAncestor(PainterRecord const& painter)
{
    auto& runtime = painter.environment.runtime;
    ClassRef declared;
    int fewest = 0;
    std::string name;
    for (auto const* const control : FindDuplicates(painter, Which::inherited)) {
        int levels = 0;
        auto ref = control->GetClassRef();
        for (; vmIsInheritedMember(runtime, ref); ref = vmGetAncestorClass(runtime, ref))
            ++levels;
        if (!declared || levels < fewest) {
            fewest = levels;
            declared = ref;
            name = control->GetName();
        }
    }
    auto const ancestor = vmGetEntryName(runtime, declared.entry);
    if (declared)
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::AncestorHasNameTwice, ancestor, name, ancestor);
}

// "cb_ok: clicked, getfocus" in a line for each object that has scripts
std::string ListScripts(Runtime& runtime, std::vector<ClassRef> const& objects)
{
    std::string lines;
    for (auto const ref : objects) {
        std::string names;
        for (auto const id : vmGetOwnScripts(runtime, ref))
            if (id != createEvent && id != destroyEvent && vmScriptExists(runtime, ref, id))
                names.append(names.empty() ? ": " : ", ").append(vmGetScriptName(runtime, ref, id));
        if (!names.empty())
            lines.append("\r\n").append(vmGetClassName(runtime, ref)).append(names);
    }
    return lines;
}

// What the developer has put into it goes, too.
std::vector<ClassRef> WithContents(Runtime& runtime, ClassRef container)
{
    std::vector<ClassRef> objects { container };
    for (auto const& [name, object] : vmListClassesOfKind(runtime, container.entry, SystemType::BaseObject))
        for (auto outer = vmGetEnclosingClass(runtime, object); outer;
             outer = vmGetEnclosingClass(runtime, outer))
            if (outer == container)
                objects.push_back(object);
    return objects;
}

// The developer may want to make a copy of a menu and its scripts first.
bool AcceptsLoss(PainterRecord const& painter, std::vector<ClassRef> const& stale)
{
    auto& runtime = painter.environment.runtime;
    bool const isMenu = painter.kind.type == SystemType::Menu;
    auto const textId = isMenu ? TextId::MenuItemsLackAncestor : TextId::ReferencesRemoved;
    auto text = formatText(LoadString(textId), GetTitle(painter));
    for (auto const ref : stale)
        text += ListScripts(runtime, WithContents(runtime, ref));
    return MessageBox(painter.frameWindow, text, GetKindName(painter),
               MB_ICONEXCLAMATION | (isMenu ? MB_OKCANCEL : MB_OK), textId)
        != IDCANCEL;
}

// What somebody has written stays until the developer deletes it, and counts again when the ancestor has such
// a control.
void KeepScripts(PainterRecord& painter, std::vector<ClassRef>& stale)
{
    auto& runtime = painter.environment.runtime;
    std::string kept;
    std::erase_if(stale, [&](ClassRef ref) {
        auto const objects = WithContents(runtime, ref);
        auto const scripts = objects.size() == 1 ? ListScripts(runtime, objects) : std::string();
        kept += scripts;
        return !scripts.empty();
    });
    if (!kept.empty())
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::ScriptsLackControl, kept);
}

void DropStaleReferences(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    auto stale = vmGetStaleReferences(runtime, painter.entry);
    if (painter.kind.type != SystemType::Menu) // whose descendants could not open then
        KeepScripts(painter, stale);
    if (stale.empty())
        return;
    if (!AcceptsLoss(painter, stale)) {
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
    auto const own = FindDuplicates(painter);
    if (!own.empty()
        && ShowMessageBox(painter, MB_YESNO | MB_ICONQUESTION, TextId::ResetDuplicateNames) == IDYES)
        PostMessage(painter.painterWindow, WM_COMMAND, CommandId::CheckNames);
    else if (own.empty())
        TellOfAncestor(painter);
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
