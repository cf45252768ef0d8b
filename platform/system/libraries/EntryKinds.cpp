/*
 * Keeps the table of object kinds, with their names, extensions and the numbers for requests to
 * open, create and inherit, and finds a row by its kind.
 */
#include "platform/system/libraries/EntryKinds.h"

#include <algorithm>

static constexpr int create = PainterOpenRequest::create, inherit = PainterOpenRequest::inherit;

// Forms are windows, too. In each lies a Gridsheet that comes from a style or from another form.
static bool IsForm(std::string_view text)
{
    // The first two are whole names, closed by a space; the last has no space and so fits every
    // name that begins with gs_master_.
    constexpr std::string_view gridsheets[] = { "`gs_freeform ", "`gs_grid ", "`gs_master_" };
    return std::ranges::any_of(gridsheets, [&](auto name) { return text.find(name) != text.npos; });
}

// Window and form share .srw, and IsForm tells a form by its text. Query and proxy leave their
// numbers at 0 and so cannot be chosen.
static constexpr EntryKindRow kinds[] = {
    { EntryKind::application, "Application", ".sra", ObjectKind::Application },
    { EntryKind::function, "Function", ".srf", ObjectKind::Function, create },
    { EntryKind::menu, "Menu", ".srm", ObjectKind::Menu, create, inherit },
    { EntryKind::structure, "Structure", ".srs", ObjectKind::Structure, create },
    { EntryKind::userObject, "User Object", ".sru", ObjectKind::UserObject, create, inherit },
    { EntryKind::placedUserObject, "User Object", ".sru", ObjectKind::UserObject, create },
    { EntryKind::window, "Window", ".srw", ObjectKind::Window, create, inherit },
    { EntryKind::form, "Form", ".srw", ObjectKind::Form, create, PainterOpenRequest::inheritForm, IsForm },
    { EntryKind::gridsheet, "Gridsheet", ".srd", ObjectKind::Gridsheet, create, inherit },
    { EntryKind::query, "Query", ".srq" },
    { EntryKind::proxy, "Proxy", ".srx" },
};

// For a kind without a row, find gives the end of the table, which must not be dereferenced: a new
// kind needs its row above.
EntryKindRow const& RowOf(EntryKind kind) { return *std::ranges::find(kinds, kind, &EntryKindRow::kind); }
