#pragma once

#include <string>
#include <string_view>
#include <vector>

// A column of a master whose value a column of its details has to have, or the other way round.
struct ColumnPair {
    std::string from, to; // of the master, and of the detail

    friend bool operator==(ColumnPair const&, ColumnPair const&) = default;
};
using ColumnPairs = std::vector<ColumnPair>;

// As they stand in the Tag of the master's control, "number,id,customer;", each behind the type of its value.
// Whatever else stands there gives no pairs.
ColumnPairs ReadPairs(std::string_view tag);
std::string WritePair(std::string_view type, ColumnPair const&);
