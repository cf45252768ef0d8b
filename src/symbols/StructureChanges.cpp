/*
 * Changes the structures of the painted class and records the steps of undo. TypeStructure checks
 * what was typed: right rows become text, which Put stores, while wrong rows stay in the state
 * with their mistake and leave the stored text alone. Record then sends the notices and adds the
 * step. Exchange moves between two recorded states; as wrong rows are not in the class, it needs
 * the writer that shows them and gives up when that shows another state.
 */
#include "symbols/StructureChanges.h"

#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/development/NotificationHub.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "platform/runtime/Structures.h"
#include "platform/source/DeclarationMerge.h"
#include "resources/TextIds.h"
#include "symbols/SymbolHost.h"
#include "symbols/ValueChangeUnit.h"

#include <algorithm>

namespace {

Runtime& RuntimeOf(ServiceRegistry& services) { return services.GetService<Environment>()->runtime; }

StructureScope ScopeOf(Runtime& runtime, ClassRef object)
{
    return vmGetSystemType(runtime, object) == SystemType::Structure ? StructureScope::global
                                                                     : StructureScope::object;
}

ClassRef PaintedClass(ServiceRegistry& services) { return services.GetService<SymbolHost>()->PaintedClass(); }

// A deleted one keeps its place, and can come back there.
bool Hide(Runtime& runtime, ClassRef structure)
{
    // The class number keeps apart deleted structures that had the same name: s_row with number 12
    // becomes deletedMark followed by "s_row12".
    return vmRenameClass(
        runtime, structure, deletedMark + vmGetClassName(runtime, structure) + std::to_string(structure.cls));
}

void Tell(ServiceRegistry& services, StructureState const& former, StructureState const& next)
{
    auto* const hub = services.GetService<NotificationHub>();
    if (!hub)
        return;
    if (former.text && !next.text) {
        ScriptLocation location {
            .object = former.structure, .kind = CodeKind::structure, .viewCode = ViewCode::structure
        };
        hub->Notify(NotifyCode::ScriptDeleted, &location);
    }
    // The first line of the text, or nothing without text. A difference there, as from a new name,
    // a creation or a deletion, refreshes the list; a row changed further down sends Changed
    // alone.
    auto const header = [](StructureState const& state) {
        return state.text ? state.text->substr(0, state.text->find('\n')) : std::string();
    };
    if (header(former) != header(next))
        hub->Notify(NotifyCode::RefreshList, ListRefresh { ViewCode::structureList, PaintedClass(services) });
    hub->Notify(NotifyCode::Changed);
}

// The one way by which structures come, go and change. None: the object has no place for it.
std::optional<ClassRef> Put(
    ServiceRegistry& services, StructureState const& former, StructureState const& next)
{
    auto& runtime = RuntimeOf(services);
    auto const object = PaintedClass(services);
    // When a creation is done again, the former state has no class, and the wanted one still names
    // the hidden class that is to come back.
    auto structure = InPaintedEntry(services, former.structure ? former.structure : next.structure);
    // Equal texts store nothing, which is how a state with wrong rows passes through here.
    if (next.text && next.text != former.text) {
        // A global structure is named after its object, whatever name the text had when it was
        // recorded.
        bool const isGlobal = ScopeOf(runtime, object) == StructureScope::global;
        structure = vmSetStructure(runtime, object.entry, structure,
            isGlobal ? WithStructureName(*next.text, vmGetClassName(runtime, object)) : *next.text);
        return structure ? std::optional(structure) : std::nullopt;
    }
    if (former.text && !next.text && !Hide(runtime, structure))
        return {};
    return structure;
}

StructureWriter* OpenWriter(ServiceRegistry& services)
{
    if (auto* const panes = services.GetService<LayoutManager>())
        panes->ShowView(ViewCode::structure);
    return services.GetService<StructureWriter>();
}

// Of as many rows as before, one with a new name has got it at its place.
NameMap<std::string> FormerNames(
    std::vector<StructureVariable> const& before, std::vector<StructureVariable> const& now)
{
    // Leaves out the bounds, so that values[3] and values[5] have the same name.
    auto const nameOf
        = [](StructureVariable const& row) { return row.name.substr(0, FindAtCharacter(row.name, "[")); };
    auto const has = [&](std::vector<StructureVariable> const& rows, std::string const& name) {
        return std::ranges::any_of(rows, [&](auto const& row) { return SameName(nameOf(row), name); });
    };
    NameMap<std::string> names;
    // Rows a, b that become a, c give c the former name b. Swapped rows give nothing, as both
    // names are found on both sides, and neither do lists of different length.
    for (std::size_t place = 0; before.size() == now.size() && place < now.size(); ++place)
        if (auto const name = nameOf(now[place]), former = nameOf(before[place]);
            !has(before, name) && !has(now, former))
            names.emplace(name, former);
    return names;
}

// Rows that were not changed keep their lines.
std::string WriteChanged(std::string const& stored, StructureDefinition const& typed, StructureScope scope)
{
    // Reads a text into a form that can be compared: for a global structure the name in the text
    // does not count, and the variables are completed.
    auto const read = [&](std::string_view text) {
        auto structure = ReadStructure(text);
        if (scope == StructureScope::global)
            structure.name = typed.name;
        std::ranges::for_each(structure.variables, CompleteVariable);
        return structure;
    };
    auto const former = read(stored);
    auto const before = WriteStructure(former, scope), now = WriteStructure(typed, scope);
    auto merged = MergeDeclarations(
        { PieceKind::type, stored, before, now }, FormerNames(former.variables, typed.variables));
    // The merged text is taken if it reads the same as the one written anew; otherwise the stored
    // lines are given up for `now`.
    return read(merged) == read(now) ? merged : now;
}

// What tells one value from the other, the most telling first.
TextId DescribeRows(StructureDefinition const& before, StructureDefinition const& after)
{
    auto const& former = before.variables;
    auto const& next = after.variables;
    if (before.name != after.name)
        return TextId::StructureNameStep;
    if (former.size() != next.size())
        return former.size() < next.size() ? TextId::InsertRowStep : TextId::DeleteRowStep;
    auto const [one, other] = std::ranges::mismatch(former, next);
    // From a, b, c to a, x, c the rows after the mismatch are equal: one row has changed. From c,
    // a, b they are not, but the sorted lists below are, so rows were dragged. Lists without a
    // difference end here too, before the iterators are moved on.
    if (one == former.end() || std::equal(one + 1, former.end(), other + 1))
        return TextId::ChangeRowStep;
    auto const inOrder = [](std::vector<StructureVariable> variables) {
        std::ranges::sort(variables, {}, [](auto const& each) { return std::tie(each.name, each.type); });
        return variables;
    };
    return inOrder(former) == inOrder(next) ? TextId::DragRowsStep : TextId::ChangeRowStep;
}

}

// Found by their arguments
static bool Exchange(ServiceRegistry& services, KnownStructure const& present, KnownStructure const& wanted)
{
    // Taking back a creation needs no view, unless the present rows are wrong and have to be
    // cleared from it.
    bool const isShown = wanted->text || wanted->rows || present->mistake;
    auto* const writer = isShown ? OpenWriter(services) : nullptr;
    // Compared by identity: the writer must show this very state, since its wrong rows are not in
    // the class.
    if (present->mistake && (!writer || writer->Shown() != present))
        return false; // they are gone
    if (wanted->mistake && !writer)
        return false;
    if (!Put(services, *present, *wanted))
        return false;
    // The writer may hold the wrong rows of another state. Those stay, and the change is made
    // without being shown.
    bool const holdsOthers = writer && writer->Shown()->mistake && writer->Shown() != present;
    if (writer && !holdsOthers)
        writer->Show(wanted);
    Tell(services, *present, *wanted);
    return true;
}

static std::string DescribeChange(KnownStructure const& before, KnownStructure const& after)
{
    return LoadString(!before->text && after->text ? TextId::StructureCreateStep
            : before->text && !after->text         ? TextId::StructureDeleteStep
                                                   : DescribeRows(before->Definition(), after->Definition()));
}

static void Record(ServiceRegistry& services, KnownStructure const& before, KnownStructure const& after)
{
    Tell(services, *before, *after);
    if (auto* const undo = services.GetService<UndoManager>())
        undo->Add(std::make_shared<ValueChangeUnit<KnownStructure>>(services, before, after));
}

KnownStructure FindStructure(ServiceRegistry& services, ClassRef structure)
{
    auto* const writer = services.GetService<StructureWriter>();
    // What the writer shows goes first, as it can hold rows that are not in the class.
    if (writer && writer->Shown()->structure.cls == structure.cls)
        return writer->Shown();
    auto& runtime = RuntimeOf(services);
    auto text = vmGetObjectSource(runtime, structure);
    if (text.empty()) // a new library entry
        text = WriteStructure(
            { vmGetClassName(runtime, structure) }, ScopeOf(runtime, PaintedClass(services)));
    return std::make_shared<StructureState>(StructureState { structure, std::move(text) });
}

// `written` is the text whose lines stay where they say the same.
static KnownStructure TypeStructure(ServiceRegistry& services, KnownStructure const& former,
    StructureDefinition typed, std::string const& written)
{
    auto& environment = *services.GetService<Environment>();
    auto const object = PaintedClass(services);
    auto const scope = ScopeOf(environment.runtime, object);
    if (scope == StructureScope::global)
        typed.name = vmGetClassName(environment.runtime, object);
    auto next = std::make_shared<StructureState>(StructureState { former->structure, former->text });
    next->mistake = FindMistake(environment, object, InPaintedEntry(services, former->structure), typed);
    if (!next->mistake)
        next->text = WriteChanged(written, typed, scope);
    // The rows of a global structure keep no name: Put writes the present one into the text that
    // it stores.
    if (scope == StructureScope::global)
        typed.name.clear();
    next->rows = std::move(typed);
    // With a mistake the text equals the former one, so Put stores nothing and succeeds. If the
    // runtime refuses a text, that becomes a mistake itself, and the typed rows stay in the state.
    if (auto const structure = Put(services, *former, *next)) {
        next->structure = *structure;
    } else {
        next->text = former->text;
        next->mistake = StructureMistake { LoadString(TextId::InternalError), {} };
    }
    Record(services, former, next);
    return next;
}

KnownStructure TypeStructure(ServiceRegistry& services, KnownStructure former, StructureDefinition typed)
{
    return TypeStructure(services, former, std::move(typed), former->text.value_or(""));
}

KnownStructure DropWrongRows(ServiceRegistry& services, KnownStructure former)
{
    // The same text, without rows or mistake. The wrong rows did not reach the class, so there is
    // nothing to Put.
    auto const next = std::make_shared<StructureState>(StructureState { former->structure, former->text });
    Record(services, former, next);
    return next;
}

bool AddStructure(ServiceRegistry& services, StructureDefinition added, std::string const& text)
{
    auto& environment = *services.GetService<Environment>();
    auto const object = PaintedClass(services);
    if (vmFindObject(environment.runtime, object.entry, added.name))
        return false;
    // Wrong rows need a writer to show them, and one that has wrong rows already would lose those.
    // Right ones are added without opening it.
    bool const isWrong = FindMistake(environment, object, {}, added).has_value();
    auto* const writer = isWrong ? OpenWriter(services) : nullptr;
    if (isWrong && (!writer || writer->Shown()->mistake))
        return false;
    auto const next = TypeStructure(services, std::make_shared<StructureState>(), std::move(added), text);
    if (writer)
        writer->Show(next);
    return true;
}

bool DeleteStructure(ServiceRegistry& services, KnownStructure former)
{
    // Keeps the class without its text, so that Undo knows which hidden one to bring back.
    auto const next = std::make_shared<StructureState>(StructureState { former->structure });
    if (!Put(services, *former, *next))
        return false;
    Record(services, former, next);
    return true;
}
