#include "script/ScriptSettings.h"

#include "platform/development/Environment.h"
#include "platform/system/MessageList.h"

void ScriptSettings::Read(Environment& environment)
{
    showsWarnings = IsWanted(environment, MessageKind::warning);
    showsDatabase = IsWanted(environment, MessageKind::database);
    showsInformation = environment.compiler.givesInformation
        = IsWanted(environment, MessageKind::information);
    showsObsolete = environment.compiler.tellsObsolete = IsWanted(environment, MessageKind::obsolete);
}

bool ScriptSettings::Shows(MessageKind kind) const
{
    switch (kind) {
    case MessageKind::warning:
        return showsWarnings;
    case MessageKind::database:
        return showsDatabase;
    case MessageKind::information:
        return showsInformation;
    case MessageKind::obsolete:
        return showsObsolete;
    default:
        return true;
    }
}
