#include "script/ScriptSettings.h"

#include "platform/development/Environment.h"
#include "platform/system/Settings.h"

void ScriptSettings::Read(Environment& environment)
{
    auto const isOn = [&](char const* key) { return sysGetSettingInt(environment, "kv", key, 1) != 0; };
    showsWarnings = isOn("CompilerWarnings");
    showsDatabase = isOn("DatabaseWarnings");
    showsInformation = environment.compiler.givesInformation = isOn("InformationMessages");
    showsObsolete = environment.compiler.tellsObsolete = isOn("ObsoleteMessages");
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
