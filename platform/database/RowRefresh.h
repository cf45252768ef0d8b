#pragma once

#include "platform/database/RowSet.h"

#include <span>

// After some rows were stored: brings them in line with the tables, and whatever else has changed with them.
class RowRefresh {
public:
    explicit RowRefresh(std::span<RowSet* const> stored)
        : sets(stored)
        , connection(sets.front()->Held().GetConnection())
    {
    }
    void Run() const;

private:
    bool MayChangeOthers(RowSet const&) const;
    void ReadBack(RowSet&) const;
    void ReadStored(RowSet const&, std::string const& condition) const;
    void ForgetFormerOwners(RowSet const&) const;
    void ReadJoined(RowSet const&, std::string const& touched) const;
    bool ShowsStored(RowSet const&, std::string const& column) const;
    static void DropGone(RowSet&);
    static void DropReplaced(RowSet&, std::string const& touched);

    std::span<RowSet* const> const sets;
    Connection& connection;
};
