#pragma once

#include "platform/database/ColumnPairs.h"
#include "platform/database/Tables.h"

class ControlObject;
class PainterRecord;

// One of both Gridsheets that a form joins, with the columns by which it can be joined.
class JoinedSide {
public:
    JoinedSide(PainterRecord&, unsigned role);

    ControlObject* const control; // null: the form has none
    std::string failure; // why its SELECT cannot be read
    SelectedColumns selected; // that it gives now
    std::vector<SelectedColumn> offered; // these, and what its tables have besides once that was asked for

    void OfferAllOf(Connection&, std::vector<Table> const&);

    struct Select {
        std::string text;
        SelectedColumns columns;
    };
    // The present one, and what the pairs name besides, by the names that it gives. None: one of them cannot
    // be added, and the developer knows.
    std::optional<Select> SelectFor(ColumnPairs&, std::string ColumnPair::*name) const;
    bool Use(Select const&) const;

private:
    PainterRecord& painter;
};
