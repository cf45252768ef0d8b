#pragma once

#include "platform/database/StoringStep.h"

#include <functional>
#include <span>

// What joins a master and its details while both are stored: one has a key, and the other refers to it. Does
// nothing where there are no details.
class JoiningKey {
public:
    JoiningKey(std::span<RowSet* const> masterAndDetail, std::vector<StoringStep>&);

    void Plan(); // once it is known what else is stored
    bool IsOfDetail() const { return isJoined && &owning == &detail; } // the master refers to it
    bool Give(StoringStep const&) const; // to a row that needs it. False: nobody knows it yet
    std::string ReasonAgainst(StoringStep const&) const; // a new detail that would belong to nobody; or empty

    // The rows that refer to this one go with it to another key, unless the database knows of their relation
    // and does not want that. What only has a value in common with it stays. False: they are refused.
    using NewValue = std::function<std::string(std::string const& column)>; // as SQL; empty: it stays
    bool TakeAlong(StoringStep const&, NewValue const&) const;
    bool TakeAlong(StoringStep const&) const;

    bool LeavesOthers(StoringStep const&) const; // that refer to it: the next row with its key would get them
    std::vector<Table> const& Tables(); // of the database, as if it knew of the relation

private:
    bool Needs(StoringStep const&) const;

    std::vector<StoringStep>& steps;
    RowSet &master, &detail;
    bool const isJoined;
    RowSet &owning, &referring;
    struct Column {
        std::string owned, referring;
    };
    std::vector<Column> columns;
    std::int64_t owner = 0; // the row to which new ones refer; 0: there are none
    std::optional<std::vector<Table>> tables; // once somebody has asked for them
};
