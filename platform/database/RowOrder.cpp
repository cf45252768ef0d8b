/*
 * Maps places to stored numbers by runs in which both grow together. At() finds the run by its
 * place, Find() goes through the numbers, and Insert() and Delete() split a run where they have
 * to. Both end with Renumber(), as RunAt() searches by places that must ascend.
 */
#include "platform/database/RowOrder.h"

#include <algorithm>

void RowOrder::Reset(int count)
{
    runs.clear();
    if (count > 0)
        runs.push_back({ 1, count, 1 });
}

std::vector<RowOrder::Run>::const_iterator RowOrder::RunAt(int row) const
{
    // The last run that begins at or before the row, which must lie between 1 and Count().
    return std::ranges::upper_bound(runs, row, {}, &Run::place) - 1;
}

std::int64_t RowOrder::At(int row) const
{
    auto const run = RunAt(row);
    return run->number + row - run->place;
}

int RowOrder::Find(std::int64_t number) const
{
    auto const found = std::ranges::find_if(
        runs, [&](Run const& run) { return number >= run.number && number < run.number + run.length; });
    return found == runs.end() ? 0 : found->place + static_cast<int>(number - found->number);
}

void RowOrder::Insert(int before, std::int64_t number)
{
    auto place = runs.end();
    if (before <= Count()) {
        place = runs.begin() + (RunAt(before) - runs.cbegin());
        // Before row 3 of the numbers 1 to 5, above is 2: 1 and 2 stay, and 3 to 5 become a run of
        // their own.
        if (int const above = before - place->place; above > 0) {
            Run const rest { place->number + above, place->length - above, 0 };
            place->length = above;
            place = runs.insert(place + 1, rest);
        }
    }
    if (place != runs.begin() && (place - 1)->number + (place - 1)->length == number)
        ++(place - 1)->length;
    else
        runs.insert(place, { number, 1, 0 });
    Renumber();
}

void RowOrder::Delete(int row)
{
    auto const run = runs.begin() + (RunAt(row) - runs.cbegin());
    int const above = row - run->place, below = run->length - above - 1;
    // Taking row 3 out of the numbers 1 to 5 leaves 1 and 2, and a run of two that begins with 4.
    std::int64_t const next = run->number + above + 1;
    run->length = above;
    if (below > 0)
        runs.insert(run + 1, { next, below, 0 });
    std::erase_if(runs, [](Run const& each) { return each.length == 0; });
    Renumber();
}

void RowOrder::Renumber()
{
    int place = 1;
    for (auto& run : runs) {
        run.place = place;
        place += run.length;
    }
}
