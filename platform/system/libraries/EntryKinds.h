#pragma once

#include "platform/system/LibraryDialogs.h"

// What the dialogs know of a kind of objects.
struct EntryKindRow {
    EntryKind kind;
    char const* name;
    char const* extension;
    // Of the request that the developer's choice becomes; what has no number cannot be chosen.
    int objectKind = 0, createAction = 0, inheritAction = 0;
};
EntryKindRow const& RowOf(EntryKind);
