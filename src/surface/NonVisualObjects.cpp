#include "surface/NonVisualObjects.h"

#include "controls/ControlFactory.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/clipboard/CopyControls.h"
#include "symbols/Marks.h"

static constexpr std::string_view isNonVisualObject = "true";

std::vector<std::unique_ptr<ControlObject>> FindNonVisualObjects(PainterRecord& painter)
{
    std::vector<std::unique_ptr<ControlObject>> objects;
    auto& runtime = painter.environment.runtime;
    for (auto const& [name, ref] : vmListClassesOfKind(runtime, painter.entry, SystemType::NonVisualObject)) {
        if (name.front() == deletedMark)
            continue;
        if (auto object = CreateControlObject(painter, ref))
            objects.push_back(std::move(object));
    }
    return objects;
}

std::unique_ptr<ControlObject> CreateNonVisualInstance(
    PainterRecord& painter, std::string_view name, ClassRef ancestor, ClassRef container)
{
    auto& runtime = painter.environment.runtime;
    if (!DescendsFrom(vmGetSystemType(runtime, ancestor), SystemType::NonVisualObject))
        return nullptr;
    auto const ref = DeclareClass(painter, name, ancestor, container);
    auto object = ref ? CreateControlObject(painter, ref) : nullptr;
    if (object)
        object->GetSymbol().SetAttribute(Mark::kv_nvo, isNonVisualObject);
    else
        vmDeleteClass(runtime, ref);
    return object;
}

namespace {

struct NewNonVisual {
    ClassRef ancestor;
    PropertyValues values = {};
};

std::unique_ptr<ControlObject> Declare(
    PainterRecord& painter, DefaultNames& names, NewNonVisual const& wanted)
{
    UndoSuspension const suspension(painter.services.GetService<UndoManager>());
    auto const type = vmGetSystemType(painter.environment.runtime, wanted.ancestor);
    auto object = CreateNonVisualInstance(
        painter, names.OfControl(type, painter.entry), wanted.ancestor, painter.mainObject->GetClassRef());
    if (object)
        object->GetSymbol().SetValues(wanted.values);
    else
        TellNotMade(painter, painter.entry, wanted.ancestor);
    return object;
}

void Add(PainterRecord& painter, std::vector<NewNonVisual> const& wanted)
{
    auto* const undo = painter.services.GetService<UndoManager>();
    UndoGroup const step(undo, painter.kind.AddStep());
    SelectionChange selection(painter);
    selection.Clear();
    DefaultNames names(painter);
    for (auto const& each : wanted) {
        auto object = Declare(painter, names, each);
        if (!object)
            break;
        auto& added = *painter.nonVisualObjects.emplace_back(std::move(object));
        undo->Add(
            std::make_shared<ControlAddDeleteUnit>(painter, added, ControlAddDeleteUnit::Change::added));
        selection.Add(added);
        painter.SetModified();
    }
    painter.TellViews(NotifyCode::NamesChanged);
}

}

void AddNonVisualObject(PainterRecord& painter, ClassRef ancestor) { Add(painter, { { ancestor } }); }

void DuplicateNonVisualObjects(PainterRecord& painter)
{
    std::vector<NewNonVisual> copies;
    for (auto const* const original : painter.selectionList.NonVisual())
        copies.push_back({ OriginOfCopy(*original), ValuesOfCopy(*original) });
    Add(painter, copies);
}
