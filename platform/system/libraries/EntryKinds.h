#pragma once

#include "platform/system/LibraryDialogs.h"

// What the dialogs know of a kind of objects.
struct EntryKindRow {
    EntryKind kind;
    char const* name;
    char const* extension;
    // Of the request that the developer's choice becomes; what has no number cannot be chosen.
    int objectKind = 0, createAction = 0, inheritAction = 0;
    bool (*holds)(std::string_view sourceText)
        = nullptr; // else all entries with the extension are of this kind
};
EntryKindRow const& RowOf(EntryKind);
