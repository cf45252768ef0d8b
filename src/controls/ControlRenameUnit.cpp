#include "controls/ControlRenameUnit.h"

#include "controls/ControlObject.h"
#include "platform/windows/Resources.h"

bool ControlRenameUnit::Undo() { return target.Rename(before); }

bool ControlRenameUnit::Redo() { return target.Rename(after); }

std::string ControlRenameUnit::Description() const { return LoadString(51336); }
