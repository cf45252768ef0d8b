#include "surface/saving/OleData.h"

#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Libraries.h"
#include "platform/runtime/PropertyWords.h"
#include "surface/PainterRecord.h"

namespace {

bool HoldsOleData(ControlObject const& control)
{
    return control.IsDeclaredHere()
        && (control.GetTypeCode() == SystemType::OleControl
            || control.GetTypeCode() == SystemType::OleCustomControl);
}

// A control that is gone may have been saved with its data before.
bool CanComeBack(PainterRecord const& painter)
{
    auto const* const undo = painter.services.GetService<UndoManager>();
    return undo && (undo->CanUndo() || undo->CanRedo());
}

std::string DataEntryOf(Runtime& runtime, EntryId entry) { return vmGetEntryName(runtime, entry) + ".bin"; }

}

void RenameOleKeys(PainterRecord& painter, std::string const& formerName)
{
    auto const extension = painter.kind.dataExtension;
    auto const former = std::string(formerName).append(extension);
    auto const key = painter.mainObject->GetName().append(extension);
    for (auto const& control : painter.controlList)
        if (HoldsOleData(control) && sameName(control.GetPropertyText(Property::BinaryKey), former))
            control.GetSymbol().StoreValueText(
                *FindProperty(control.GetTypeCode(), Property::BinaryKey), key);
}

bool SaveOleData(PainterRecord const& painter, Library& library, EditedEntry const* origin)
{
    auto& runtime = painter.environment.runtime;
    auto const entry = DataEntryOf(runtime, painter.entry);
    bool const isUsed = std::ranges::any_of(painter.controlList, HoldsOleData);
    if (!origin && (isUsed || CanComeBack(painter)))
        return true; // it lies there already
    if (isUsed) {
        auto const former = origin->object.entry;
        auto const name = DataEntryOf(runtime, former);
        auto const source = vmOpenLibrary(vmGetClassLibrary(runtime, former), LibraryAccess::Read);
        auto const data = source ? vmLibReadEntry(*source, name) : std::nullopt;
        if (data || !source || vmFindLibraryEntry(*source, name))
            return data && vmLibWriteEntry(library, entry, *data);
    }
    // Of an object that was replaced, or of controls that are gone.
    return !vmFindLibraryEntry(library, entry) || vmLibDeleteEntry(library, entry) || !isUsed;
}
