#include "surface/opening/DuplicateNames.h"

#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/runtime/ClassStore.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "resources/TextIds.h"

#include <unordered_set>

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

// What the entry has for objects that its ancestor has lost, and what the developer has put into them.
class LostObjects {
public:
    LostObjects(Runtime& shared, EntryId entry)
        : runtime(shared)
        , references(vmGetStaleReferences(shared, entry))
    {
        std::unordered_set<ClassRef> const lost(references.begin(), references.end());
        for (auto const ref : references)
            NoteScripts(ref);
        for (auto const& [name, object] : vmListClassesOfKind(runtime, entry, SystemType::BaseObject)) {
            auto outer = vmGetEnclosingClass(runtime, object);
            while (outer && !lost.contains(outer))
                outer = vmGetEnclosingClass(runtime, outer);
            if (!outer)
                continue;
            contents.emplace_back(name, outer);
            NoteScripts(object);
        }
    }

    std::string const& Scripts() const { return scripts; }

    // Scripts stay until the developer deletes them, and so does what they lie in. They count again when the
    // ancestor has such an object.
    std::vector<ClassRef> Useless() const
    {
        auto useless = references;
        std::erase_if(useless, [&](ClassRef ref) { return needed.contains(ref); });
        return useless;
    }

    std::string ContentsOfUseless() const
    {
        std::string names;
        for (auto const& [name, container] : contents)
            if (!needed.contains(container))
                names.append(names.empty() ? "" : ", ").append(name);
        return names;
    }

private:
    void NoteScripts(ClassRef object)
    {
        std::string names;
        for (auto const id : vmGetOwnScripts(runtime, object))
            if (id != createEvent && id != destroyEvent && vmScriptExists(runtime, object, id))
                names.append(names.empty() ? ": " : ", ").append(vmGetScriptName(runtime, object, id));
        if (names.empty()) {
            if (HasValues(object))
                for (auto each = object; each; each = vmGetEnclosingClass(runtime, each))
                    needed.insert(each);
            return;
        }
        scripts.append("\r\n").append(vmGetClassName(runtime, object)).append(names);
        for (auto each = object; each; each = vmGetEnclosingClass(runtime, each))
            needed.insert(each);
    }

    bool HasValues(ClassRef object) const
    {
        auto* const record = runtime.classes().Find(object);
        auto const* const type = record ? record->FindPiece(PieceKind::type) : nullptr;
        auto const* const create = record ? record->FindPiece(PieceKind::create) : nullptr;
        return (type
                   && (std::ranges::count(type->source.Content(), '\n') > 2
                       || type->source.Content().find(" descriptor ") != std::string_view::npos))
            || (create && create->source.Content().find(" = ") != std::string_view::npos);
    }

    Runtime& runtime;
    std::vector<ClassRef> const references;
    std::vector<std::pair<std::string, ClassRef>> contents; // names, and in what they lie
    std::string scripts; // "cb_ok: clicked, getfocus" in a line for each object that has some
    std::unordered_set<ClassRef> needed;
};

// The developer may want to keep what he has put into it.
bool AcceptsLoss(PainterRecord const& painter, std::string const& contents)
{
    bool const isMenu = painter.kind.type == SystemType::Menu;
    auto const textId = isMenu ? TextId::MenuItemsLackAncestor : TextId::ReferencesRemoved;
    auto text = formatText(LoadString(textId), GetTitle(painter));
    Style buttons = isMenu ? MB_OKCANCEL : MB_OK;
    if (!contents.empty()) {
        text += formatText(LoadString(TextId::ContentsGo), contents);
        buttons = MB_OKCANCEL | MB_DEFBUTTON2;
    }
    return MessageBox(painter.frameWindow, text, GetKindName(painter), MB_ICONEXCLAMATION | buttons, textId)
        != IDCANCEL;
}

void DropStaleReferences(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    LostObjects const lost(runtime, painter.entry);
    if (!lost.Scripts().empty())
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::ScriptsLackControl, lost.Scripts());
    auto const useless = lost.Useless();
    if (useless.empty())
        return;
    bool const isMenu = painter.kind.type == SystemType::Menu;
    if (!AcceptsLoss(painter, lost.ContentsOfUseless())) {
        if (isMenu)
            PostMessage(painter.frameWindow, WM_CLOSE, true);
        return;
    }
    for (auto const ref : useless)
        vmDeleteClass(runtime, ref);
    painter.modified = true;
    if (isMenu)
        KVWS_GroupSave(painter, SaveUnder::sameName, SaveFor::good);
}

}

std::vector<ClassRef> FindUselessReferences(Runtime& runtime, EntryId entry)
{
    return LostObjects(runtime, entry).Useless();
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
