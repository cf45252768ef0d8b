#pragma once

#include <cstdint>
#include <vector>

// Which stored row stands at which place, while rows come and go. Rows count from 1, and so do the numbers
// under which they are stored. Takes room for changes only, not for rows.
class RowOrder {
public:
    void Reset(int count); // stored in order
    int Count() const { return runs.empty() ? 0 : runs.back().place + runs.back().length - 1; }

    std::int64_t At(int row) const;
    int Find(std::int64_t number) const; // 0: it is gone
    void Insert(int before, std::int64_t number);
    void Delete(int row);

private:
    struct Run { // of rows that follow each other here and there
        std::int64_t number;
        int length, place;
    };
    std::vector<Run>::const_iterator RunAt(int row) const;
    void Renumber();

    std::vector<Run> runs;
};
