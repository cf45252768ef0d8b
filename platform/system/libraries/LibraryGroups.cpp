#include "platform/system/libraries/LibraryGroups.h"

#include "platform/development/PainterOpenRequest.h"

static constexpr LibraryGroup groups[] = {
    { "Applications", ".sra", "AppIcon!", ObjectKind::Application },
    { "Functions", ".srf", "PasteFunction", ObjectKind::Function },
    { "Gridsheets", ".srd", "Gridsheet", ObjectKind::Gridsheet, "gridsheet" },
    { "Menus", ".srm", "ListBox", ObjectKind::Menu },
    { "Pipelines", ".srp", "Document!" },
    { "Projects", ".srj", "Document!" },
    { "Proxies", ".srx", "Document!" },
    { "Queries", ".srq", "PasteSql" },
    { "Structures", ".srs", "Column", ObjectKind::Structure },
    { "User Objects", ".sru", "UserObject", ObjectKind::UserObject, "user object" },
    { "Windows", ".srw", "PasteWindow", ObjectKind::Window },
};

std::span<LibraryGroup const> const libraryGroups = groups;
