/*
 * Finds, opens and remembers the database that the environment works with. Connect puts a newly
 * opened connection into the environment, and the settings keep the file name for the next time.
 * FindConnection works silently, while dtsConnect tells of a failure and then lets the developer
 * choose, through ChooseDatabase. MakeDatabase only creates and remembers a file; the connection
 * comes from a later call to one of the others.
 */
#include "platform/system/databases/DatabaseFile.h"

#include "platform/dialogs/FileDialog.h"
#include "platform/libraries/Libraries.h"
#include "platform/system/Settings.h"
#include "platform/system/ShellResources.h"
#include "platform/system/UserMessages.h"

static constexpr char section[] = "Database", key[] = "File";

static std::string FileOfLastTime(Environment& environment)
{
    return sysGetSettingString(environment, section, key, "");
}

static Ref<Connection> Connect(Environment& environment, std::string const& file, std::string& reason)
{
    // A failed opening leaves the connection in the environment as it was.
    if (auto opened = Connection::Open(file, reason))
        environment.connection = std::move(opened);
    else
        return {};
    return environment.connection;
}

Ref<Connection> FindConnection(Environment& environment)
{
    std::string reason;
    if (environment.connection) {
        // If the renewal fails, the old connection stays and is returned; the reason is dropped.
        if (auto present = environment.connection->Renewed(reason))
            environment.connection = std::move(present);
        return environment.connection;
    }
    auto const file = FileOfLastTime(environment);
    return file.empty() ? nullptr : Connect(environment, file, reason);
}

Ref<Connection> dtsConnect(Environment& environment, std::string_view caption, Window owner)
{
    if (environment.connection)
        return environment.connection;
    std::string reason;
    if (auto const file = FileOfLastTime(environment); !file.empty()) {
        if (auto const connection = Connect(environment, file, reason))
            return connection;
        sysMessageBox(environment, owner, caption, MB_ICONEXCLAMATION, openFailureText, file, reason);
    }
    return ChooseDatabase(environment, caption, owner);
}

Ref<Connection> ChooseDatabase(Environment& environment, std::string_view caption, Window owner)
{
    Ref<Connection> connection;
    // Connects while the file dialog judges the choice; after the dialog the file is only
    // remembered, so the connection has to come from here.
    auto const connects = [&](std::string const& file) {
        std::string reason;
        connection = Connect(environment, file, reason);
        if (!connection)
            sysMessageBox(environment, owner, caption, MB_ICONEXCLAMATION, openFailureText, file, reason);
        return connection != nullptr;
    };
    auto const file = vmGetOpenFileName({ .owner = owner,
        .title = "Select Database",
        .filter = "Databases (*.db),*.db;*.sqlite;*.sqlite3,All Files (*.*),*.*,",
        .file = FileOfLastTime(environment),
        .accepts = connects });
    if (!file)
        return {};
    sysSetSetting(environment, section, key, *file);
    return connection;
}

bool MakeDatabase(
    Environment& environment, std::string const& file, std::string_view sql, std::string& reason)
{
    auto const former = FileOfLastTime(environment);
    // With a.db remembered and b.db asked for, nothing is made and the answer is still true.
    if (!former.empty() && former != file)
        return true; // it may only be out of reach
    if (!vmFileExists(file) && !Connection::Create(file, sql, reason))
        return false;
    // Not reached when the creation fails, so a failure changes no setting.
    sysSetSetting(environment, section, key, file);
    return true;
}
