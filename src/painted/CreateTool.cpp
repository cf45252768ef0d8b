/*
 * Binds the unarmed state to the select command's id.
 */
#include "painted/CreateTool.h"

#include "platform/development/CommandIds.h"

int const CreateTool::none = CommandId::ToolSelect;
