/*
 * Computes where the labels of a tab control stand and how much of its area is left for the pages.
 * LayOutTabs() hands the input to a Layout, whose Run() divides the labels between two sides; the
 * labels of a side are wrapped into rows, placed row by row, and the depth of the rows is taken
 * off the frame. Labels start with an empty place and keep it when they are scrolled away or find
 * no room. Positions are counted along the edge and as a distance from the outer edge until
 * Place() makes a rectangle of them.
 */
#include "platform/windows/controls/TabLayout.h"

#include <algorithm>
#include <numeric>
#include <span>

namespace {

constexpr int margin = 2; // the chosen label stands out by so much

struct Row {
    std::size_t begin, end; // of labels
};

// `first` is added to the indices, so that rows refer to the whole list and not to the part passed
// here. A label longer than `room` still gets a row, so no row is empty. With multiline and a room
// of 100, lengths of 40, 50 and 30 make two rows: 90 fits, 120 does not.
std::vector<Row> Wrap(std::span<int const> lengths, std::size_t first, int room, bool multiline)
{
    std::vector<Row> rows;
    int used = 0;
    for (std::size_t i = 0; i < lengths.size(); ++i) {
        if (rows.empty() || (multiline && used + lengths[i] > room)) {
            rows.push_back({ first + i, first + i });
            used = 0;
        }
        rows.back().end = first + i + 1;
        used += lengths[i];
    }
    return rows;
}

class Layout {
public:
    explicit Layout(TabLayoutInput wanted)
        : input(std::move(wanted))
    {
        result.frame = input.area;
        result.labels.resize(input.lengths.size(), { {}, input.side });
        if (input.fixedWidth && !input.lengths.empty())
            std::ranges::fill(input.lengths, std::ranges::max(input.lengths));
    }

    TabLayout Run()
    {
        auto const count = input.lengths.size();
        // With two different sides, the labels up to and including the chosen one go to the first.
        // A `chosen` of -1 gives a split of 0, and all labels go to the other side.
        auto const split = input.side == input.sideOfLater
            ? count
            : std::min(static_cast<std::size_t>(input.chosen + 1), count);
        PlaceSide(input.side, 0, split);
        PlaceSide(input.sideOfLater, split, count);
        return std::move(result);
    }

private:
    int Room(TabSide side) const
    {
        return (IsUpright(side) ? input.area.Height() : input.area.Width()) - 2 * margin;
    }

    void PlaceSide(TabSide side, std::size_t begin, std::size_t end)
    {
        if (begin == end)
            return;
        auto rows
            = Wrap(std::span(input.lengths).subspan(begin, end - begin), begin, Room(side), input.multiline);
        // The row of the chosen label is next to the page.
        auto const chosen = static_cast<std::size_t>(input.chosen);
        auto const front
            = std::ranges::find_if(rows, [&](Row row) { return row.begin <= chosen && chosen < row.end; });
        // Rotating keeps the cyclic order: with the chosen label in the second of three rows, they
        // are placed as 2, 3, 1.
        if (front != rows.end())
            std::rotate(rows.begin(), front, rows.end());
        int const depth = static_cast<int>(rows.size()) * input.thickness + margin;
        // Two rows of thickness 20 make a depth of 42 and stand at distances of 22 and 2, so that
        // the margin stays free at the outer edge.
        int distance = depth - input.thickness; // of a row from the outer edge
        for (Row const row : rows) {
            PlaceRow(side, row, distance, rows.size() > 1 && !input.raggedRight);
            distance -= input.thickness;
        }
        ShrinkFrame(side, depth);
    }

    void PlaceRow(TabSide side, Row row, int distance, bool fillsRow)
    {
        std::span const lengths = std::span(input.lengths).subspan(row.begin, row.end - row.begin);
        int room = Room(side), at = margin;
        int const needed = std::accumulate(lengths.begin(), lengths.end(), 0);
        bool const scrolls = needed > room && lengths.size() > 1;
        if (scrolls) {
            room -= 2 * tabArrowSize;
            result.arrows = Place(side, margin + room, 2 * tabArrowSize, distance);
        } else if (!fillsRow) {
            at += (room - needed) * input.alignment / 2;
        }
        int spare = fillsRow && !scrolls ? room - needed : 0;
        for (auto i = row.begin; i < row.end; ++i) {
            if (scrolls && static_cast<int>(i) < input.first)
                continue;
            // Dividing by the labels still to come uses up the rounding: 10 spare pixels for three
            // labels become 3, 3 and 4. The cast keeps the division signed, as `spare` is negative
            // for a single label that is longer than its row.
            int const more = spare / static_cast<int>(row.end - i);
            spare -= more;
            int const length = std::min(input.lengths[i] + more, margin + room - at);
            if (length <= 0)
                break;
            result.labels[i] = { Place(side, at, length, distance), side, length >= input.lengths[i] };
            at += length;
        }
    }

    Rect Place(TabSide side, int along, int length, int distance) const
    {
        Rect const area = input.area;
        int const thickness = input.thickness;
        switch (side) {
        case TabSide::top:
            return RectAt({ area.left + along, area.top + distance }, { length, thickness });
        case TabSide::bottom:
            return RectAt({ area.left + along, area.bottom - distance - thickness }, { length, thickness });
        case TabSide::left:
            return RectAt({ area.left + distance, area.top + along }, { thickness, length });
        default:
            return RectAt({ area.right - distance - thickness, area.top + along }, { thickness, length });
        }
    }

    void ShrinkFrame(TabSide side, int depth)
    {
        // Both sides take their depth from the same frame; the limits keep it from turning inside
        // out when the rows are deeper than the area.
        Rect& frame = result.frame;
        switch (side) {
        case TabSide::top:
            frame.top = std::min(frame.top + depth, frame.bottom);
            break;
        case TabSide::bottom:
            frame.bottom = std::max(frame.bottom - depth, frame.top);
            break;
        case TabSide::left:
            frame.left = std::min(frame.left + depth, frame.right);
            break;
        case TabSide::right:
            frame.right = std::max(frame.right - depth, frame.left);
            break;
        }
    }

    TabLayoutInput input;
    TabLayout result;
};

}

TabLayout LayOutTabs(TabLayoutInput input) { return Layout(std::move(input)).Run(); }
