#include "platform/libraries/EntryKinds.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"

#include <algorithm>
#include <iterator>

namespace {

// Forms are windows, too. In each lies a Gridsheet that comes from a style or from another form.
bool IsForm(std::string_view text)
{
    constexpr std::string_view gridsheets[] = { "`gs_freeform ", "`gs_grid ", "`gs_master_" };
    return std::ranges::any_of(gridsheets, [&](auto name) { return text.find(name) != text.npos; });
}

// clang-format off
constexpr EntryKindRow rows[] = {
    { EntryKind::userObject, ".sru", ".udo", SystemType::UserObject, "User Object", "User Objects", "UserObject",
        ObjectKind::UserObject, PainterKind::UserObject, true, true, true },
    { EntryKind::window, ".srw", ".win", SystemType::Window, "Window", "Windows", "PasteWindow",
        ObjectKind::Window, PainterKind::Window, true, true },
    { EntryKind::form, ".srw", ".win", SystemType::Window, "Form", "Forms", "PasteWindow",
        ObjectKind::Form, PainterKind::Form, true, true, false, IsForm },
    { EntryKind::menu, ".srm", ".men", SystemType::Menu, "Menu", "Menus", "ListBox",
        ObjectKind::Menu, PainterKind::Menu, true, true },
    { EntryKind::structure, ".srs", ".str", SystemType::Structure, "Structure", "Structures", "Column",
        ObjectKind::Structure, PainterKind::Structure, true },
    { EntryKind::function, ".srf", ".fun", SystemType::FunctionObject, "Function", "Functions", "PasteFunction",
        ObjectKind::Function, PainterKind::Function, true },
    { EntryKind::application, ".sra", ".apl", SystemType::Application, "Application", "Applications", "AppIcon!",
        ObjectKind::Application, PainterKind::Application },
    { EntryKind::proxy, ".srx", ".xxy", SystemType::Proxy, "Proxy", "Proxies", "Document!" },
    { EntryKind::gridsheet, ".srd", ".gso", SystemType::GridsheetObject, "Gridsheet", "Gridsheets", "Gridsheet",
        ObjectKind::Gridsheet, PainterKind::Gridsheet, true, true, true },
    { EntryKind::query, ".srq", "", 0, "Query", "Queries", "PasteSql" },
    { EntryKind::pipeline, ".srp", "", 0, "Pipeline", "Pipelines", "Document!" },
    { EntryKind::project, ".srj", "", 0, "Project", "Projects", "Document!" },
};
// clang-format on

constexpr bool HaveAllTheirRow()
{
    for (std::size_t i = 0; i < std::size(rows); ++i)
        if (rows[i].kind != static_cast<EntryKind>(i))
            return false;
    return std::size(rows) == static_cast<std::size_t>(EntryKind::count);
}
static_assert(HaveAllTheirRow());

}

constinit std::span<EntryKindRow const> const entryKinds = rows;

EntryKindRow const& RowOf(EntryKind kind) { return rows[static_cast<std::size_t>(kind)]; }

EntryKindRow const* FindEntryKind(std::string_view extension)
{
    auto const found = std::ranges::find_if(
        rows, [extension](EntryKindRow const& row) { return SameName(row.extension, extension); });
    return found == std::end(rows) ? nullptr : found;
}

std::string_view SourceExtension(TypeCode type)
{
    auto const found = std::ranges::find_if(
        rows, [type](EntryKindRow const& row) { return row.type != 0 && DescendsFrom(type, row.type); });
    return found == std::end(rows) ? RowOf(EntryKind::userObject).extension : found->extension;
}
