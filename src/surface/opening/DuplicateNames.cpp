/*
 * Finds controls of the painted object that have the same name, and helps the developer to get rid
 * of them. All of it rests on FindDuplicates, which counts own and inherited controls together but
 * returns only one of the two sorts. Own ones can be renamed here; a clash among inherited ones
 * can only be reported, with the ancestor it comes from. The test before saving is narrower and
 * objects only to names that would put something into the wrong container.
 */
#include "surface/opening/DuplicateNames.h"

#include "controls/ControlRenameUnit.h"
#include "controls/MenuItemNames.h"
#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/source/GridsheetAccess.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/adding/DefaultNames.h"
#include "surface/gridsheets/NewFields.h"

namespace {

// Inherited controls keep their names.
enum class Which { own, inherited };
std::vector<ControlObject*> FindDuplicates(PainterRecord const& painter, Which which = Which::own)
{
    std::map<std::uint16_t, NameMap<int>> uses; // by entry
    auto const usesOf = [&](ControlObject const& control) -> int& {
        return uses[control.GetClassRef().entry.number][control.GetName()];
    };
    // All are counted before any is collected, since the first of two equal names cannot be
    // recognised earlier. An own and an inherited control of one name count 2, and each is
    // returned only when its sort is asked for. The same name in another entry does not matter.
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

// Whatever lies in an object tells its name in the text. Own objects that would be taken for the inherited
// container of that name; in a menu each item can become one.
std::vector<ControlObject*> FindMistaken(PainterRecord const& painter)
{
    auto own = FindDuplicates(painter);
    if (painter.kind.type == SystemType::Menu)
        return own;
    auto containers = FindDuplicates(painter, Which::inherited);
    // Only inherited containers with something new in them remain. If an inherited tab_1 has got
    // an own child, an own tab_1 is mistaken for it; without such a child the two names do no harm
    // here.
    std::erase_if(containers, [](ControlObject const* control) {
        return std::ranges::none_of(control->GetChildren(),
            [](auto const& child) { return child->IsDeclaredHere() && !child->IsInherited(); });
    });
    std::erase_if(own, [&](ControlObject const* control) {
        return std::ranges::none_of(containers,
            [&](auto const* container) { return SameName(container->GetName(), control->GetName()); });
    });
    return own;
}

// A control that an ancestor has got later can have the name of one that was there: then the object between
// them has to be mended.
void TellOfAncestor(PainterRecord const& painter)
{
    auto& runtime = painter.environment.runtime;
    ClassRef declared;
    int fewest = 0;
    std::string name;
    // Each control is followed up to the class that declares it, and the one with the fewest steps
    // wins. If one ancestor declares the name two levels up and another one level up, the nearer
    // is reported, as it is the object between.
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

void SelectThem(PainterRecord& painter, std::vector<ControlObject*> const& controls)
{
    SelectionChange change(painter);
    change.Clear();
    bool const isMenu
        = painter.kind.type == SystemType::Menu; // where only items of one level are selected together
    // For an empty list the loop never reaches front(), and the selection is just cleared.
    for (auto* const control : controls)
        if (!isMenu || control->parent == controls.front()->parent)
            change.Add(*control);
}

}

void CheckDuplicateNames(PainterRecord& painter)
{
    // The command is posted, so it runs only after this function has returned. If the developer
    // declines, nothing more is said: the ancestor is looked at only when no own control is
    // concerned.
    auto const own = FindDuplicates(painter);
    if (!own.empty()
        && ShowMessageBox(painter, MB_YESNO | MB_ICONQUESTION, TextId::ResetDuplicateNames) == IDYES)
        PostMessage(painter.painterWindow, WM_COMMAND, CommandId::CheckNames);
    else if (own.empty())
        TellOfAncestor(painter);
}

static bool IsColumn(ControlObject const* control)
{
    return control->GetTypeCode() == SystemType::GridsheetColumn;
}

static std::string FindFreeName(
    PainterRecord const& painter, DefaultNames& names, ControlObject const& control)
{
    // Menu items and columns get a free name made from the present one, tab pages and other
    // controls a default name.
    auto const ref = control.GetClassRef();
    if (painter.kind.type == SystemType::Menu)
        return MenuItemNames(painter.environment, ref.entry).FindFree(control.GetName(), ref);
    return IsColumn(&control) ? FreeFieldName(control, control.GetName())
        : control.IsTabPage() ? names.OfTabPage(ref.entry)
                              : names.OfControl(control.GetTypeCode(), ref.entry);
}

void ResetDuplicateNames(PainterRecord& painter)
{
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::PropertyChangeStep));
    DefaultNames names(painter);
    auto duplicates = FindDuplicates(painter);
    // Columns have to be renamed first, because the loop notes for each the name that its heading
    // is to get.
    std::ranges::stable_partition(duplicates, IsColumn); // their headings are named after them
    std::map<std::pair<std::uint16_t, std::string>, std::string> headings; // by entry and former name
    for (auto* const control : duplicates) {
        auto const entry = control->GetClassRef().entry.number;
        // Taken before the renaming. If column price becomes price_2, a duplicate called price
        // plus headingEnd becomes price_2 plus headingEnd.
        auto const former = LowerName(control->GetName());
        auto const heading = headings.find({ entry, former });
        auto const name
            = heading == headings.end() ? FindFreeName(painter, names, *control) : heading->second;
        // When a renaming fails, the rest keep their names and the earlier ones stay renamed. All
        // that were found are selected in either case.
        if (!RenameAsStep(*control, name))
            break;
        if (IsColumn(control))
            headings[{ entry, former + std::string(headingEnd) }] = name + std::string(headingEnd);
    }
    SelectThem(painter, duplicates);
}

bool HasClearNames(PainterRecord& painter)
{
    auto const mistaken = FindMistaken(painter);
    if (mistaken.empty())
        return true;
    // All own duplicates are selected, also those that would not prevent saving, while the message
    // names the first that does.
    SelectThem(painter, FindDuplicates(painter));
    ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::DuplicateName, mistaken.front()->GetName());
    return false;
}
