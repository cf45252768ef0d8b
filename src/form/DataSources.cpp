/*
 * Turns the wanted kind of data source into the text of a SELECT: written in the SQL editor, read
 * from a stored query or put together by a quick select. A control that is master or detail goes
 * to the quick select whatever source was wanted. Without a connection nothing is asked at all,
 * not even for a stored query.
 */
#include "form/DataSources.h"

#include "form/NewFormDialog.h"
#include "painted/GridsheetRoles.h"
#include "painted/PainterRecord.h"
#include "platform/libraries/Libraries.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/system/databases/SelectDialogs.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

static std::optional<std::string> ReadQuery(PainterRecord const& painter)
{
    auto const chosen = libSelectObjectDialog(
        painter.environment, EntryKind::query, painter.frameWindow, ChooseFor::usingIt);
    // Null both when nothing was chosen and when the library did not open, so a library that is
    // there also proves that chosen has a value below.
    auto const library = chosen ? vmOpenLibrary(chosen->library, LibraryAccess::Read) : nullptr;
    return library ? vmLibReadEntry(*library, chosen->entry + RowOf(EntryKind::query).extension)
                   : std::nullopt;
}

std::optional<std::string> ChooseSelect(
    PainterRecord const& painter, ControlObject const& control, int dataSource)
{
    auto const connection = FindConnection(painter.environment);
    if (!connection)
        return {};
    unsigned const role = RoleOf(control);
    bool const isJoined = role & (GridsheetRole::master | GridsheetRole::detail);
    if (!isJoined && dataSource == DataSource::sqlSelect)
        return sqlEditSelect(*connection, painter.frameWindow, {});
    if (!isJoined && dataSource == DataSource::query)
        return ReadQuery(painter);
    // A joined form can ask twice in a row, and the caption tells which table is meant. A single
    // Gridsheet needs none and is held to one table.
    auto const caption = !isJoined     ? std::string()
        : role & GridsheetRole::master ? LoadString(TextId::SelectMasterTable)
                                       : LoadString(TextId::SelectDetailTable);
    return sqlQuickSelect(
        *connection, painter.frameWindow, { .caption = caption, .isOneTableOnly = !isJoined });
}
