/*
 * Makes a rename a step that can be undone: RenameAsStep renames the object and records both
 * names, and the unit later calls Rename with one or the other.
 */
#include "controls/ControlRenameUnit.h"

#include "controls/ControlObject.h"
#include "platform/development/UndoManager.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

bool ControlRenameUnit::Undo() { return target.Rename(before); }

bool ControlRenameUnit::Redo() { return target.Rename(after); }

std::string ControlRenameUnit::Description() const { return LoadString(TextId::PropertyChangeStep); }

bool RenameAsStep(ControlObject& object, std::string_view name)
{
    // Taken before the rename, after which the symbol no longer has it.
    auto const former = object.GetName();
    if (!object.Rename(name))
        return false;
    if (auto* const undo = object.GetUndoManager())
        undo->Add(std::make_shared<ControlRenameUnit>(object, former, std::string(name)));
    return true;
}
