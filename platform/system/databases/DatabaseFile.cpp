#include "platform/system/databases/DatabaseFile.h"

#include "platform/runtime/Libraries.h"
#include "platform/system/Settings.h"

static constexpr char section[] = "Database", key[] = "File";

Ref<Connection> FindConnection(Environment& environment)
{
    std::string reason;
    auto const file = sysGetSettingString(environment, section, key, "");
    if (!environment.connection && !file.empty())
        environment.connection = Connection::Open(file, reason);
    return environment.connection;
}

bool MakeDatabase(
    Environment& environment, std::string const& file, std::string_view sql, std::string& reason)
{
    if (!vmFileExists(file) && !Connection::Create(file, sql, reason))
        return false;
    sysSetSetting(environment, section, key, file);
    return true;
}
