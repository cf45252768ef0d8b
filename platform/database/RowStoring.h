#pragma once

#include "platform/database/RowSet.h"

#include <span>

// Why nothing was stored.
struct StoringFailure {
    struct Row {
        RowSet const* rows = nullptr;
        int row = 0;
    };
    std::string reason;
    Row refused; // 0: it is about none in particular
    std::vector<Row> returned; // that were deleted and are back, in this order
    int column = 0; // of the refused row, whose value it is about; 0: none that is here
    bool isBack = false; // the refused row was deleted: there is nothing to mend in it
};

// Stores what has changed in the table that takes it, or nothing: a master and its detail together. The one
// that is referred to comes first, and its key goes into the other. Afterwards they are as the tables
// have them, and so is what may have changed with them. A row that others have changed in the meantime is
// read again and keeps what was typed, and a deleted one that has to stay comes back: so the next time the
// rest can be stored. It has to stay when others refer to it (StoringStep), or when it is shown once for each
// of several others (JoinedRows).
std::optional<StoringFailure> StoreRows(std::span<RowSet* const> masterAndDetail);
