#include "controls/ControlRenameUnit.h"

#include "controls/ControlObject.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

bool ControlRenameUnit::Undo() { return target.Rename(before); }

bool ControlRenameUnit::Redo() { return target.Rename(after); }

std::string ControlRenameUnit::Description() const { return LoadString(TextId::PropertyChangeStep); }
