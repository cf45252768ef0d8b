/*
 * Aligns, spaces or sizes the selected controls after the one selected first. AlignSelection
 * collects their places in surface coordinates, so that controls of different containers compare
 * directly, and runs the rows of a table that match the command. Each row works on one axis
 * through Extent, which puts the two ends in ascending order. The places that came out different
 * are kept from crossing the left and top of their containers and go to PlaceObjects.
 */
#include "surface/arranging/AlignSelection.h"

#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/development/CommandIds.h"
#include "surface/arranging/PlaceObjects.h"

#include <algorithm>

namespace {

using Places = std::vector<ObjectPlace>; // in the order of selection
enum Axis { across, down };

// What an object takes of an axis. The ends of a line may lie either way.
struct Extent {
    Extent(Rect place, Axis axis)
        : begin(axis == across ? std::min(place.left, place.right) : std::min(place.top, place.bottom))
        , end(axis == across ? std::max(place.left, place.right) : std::max(place.top, place.bottom))
    {
    }
    int Length() const { return end - begin; }

    int const begin, end;
};

void MoveTo(Rect& place, Axis axis, int begin)
{
    int const by = begin - Extent(place, axis).begin;
    place = place.Offset(axis == across ? Point { by, 0 } : Point { 0, by });
}

enum Edge { near, centre, far };

template<Edge edge>
void Align(Places& places, Axis axis)
{
    // The values 0, 1 and 2 of Edge make this none, half or all of the length. Centring a control
    // at 0 to 20 on one at 10 to 50 gives 10 + 20 - 10 = 20, so it goes to 20 to 40 and both
    // centres are at 30.
    auto const before = [](Extent extent) { return extent.Length() * edge / far; };
    Extent const first(places[0].place, axis);
    for (auto& [object, place] : places)
        MoveTo(place, axis, first.begin + before(first) - before(Extent(place, axis)));
}

// The second control stays as well: it fixes the gap, and on which side the others follow.
void Space(Places& places, Axis axis)
{
    Extent const first(places[0].place, axis), second(places[1].place, axis);
    bool const isForward = first.begin <= second.begin;
    // With the first two at 0 to 20 and 30 to 50 the gap is 10, and a third begins at 60. With 100
    // to 120 and 70 to 90 the row runs backwards, and a third of length 15 begins at 70 - 10 - 15
    // = 45. Overlapping controls give a negative gap, which is kept too.
    int const gap = isForward ? second.begin - first.end : first.begin - second.end;
    for (std::size_t i = 2; i < places.size(); ++i) {
        Extent const last(places[i - 1].place, axis);
        auto& place = places[i].place;
        MoveTo(place, axis, isForward ? last.end + gap : last.begin - gap - Extent(place, axis).Length());
    }
}

void Resize(Places& places, Axis axis)
{
    int const length = Extent(places[0].place, axis).Length();
    for (auto& [object, place] : places) {
        // The left or top value stays and the other one moves, on the side where it already lies.
        // A line from 50 to 10 that gets the length 30 ends at 20, so its direction is kept.
        auto const [begin, end]
            = axis == across ? std::pair(place.left, &place.right) : std::pair(place.top, &place.bottom);
        *end = begin + (*end < begin ? -length : length);
    }
}

struct Arrangement {
    int command;
    void (*arrange)(Places&, Axis);
    Axis axis;
};
// The centre commands move objects along the axis opposite to their name: AlignCenterHorizontal
// shifts them up or down until their centres share a horizontal line. SameSize has two rows, so a
// search must not stop at the first match.
constexpr Arrangement arrangements[] = {
    { CommandId::AlignLeft, Align<near>, across },
    { CommandId::AlignCenterHorizontal, Align<centre>, down },
    { CommandId::AlignRight, Align<far>, across },
    { CommandId::AlignTop, Align<near>, down },
    { CommandId::AlignCenterVertical, Align<centre>, across },
    { CommandId::AlignBottom, Align<far>, down },
    { CommandId::SpaceHorizontal, Space, across },
    { CommandId::SpaceVertical, Space, down },
    { CommandId::SameWidth, Resize, across },
    { CommandId::SameHeight, Resize, down },
    { CommandId::SameSize, Resize, across },
    { CommandId::SameSize, Resize, down },
};

}

void AlignSelection(PainterRecord& painter, int command)
{
    Places places;
    for (auto* const object : painter.selectionList)
        if (!object->IsTabPage())
            places.push_back(PlaceOnSurface(painter, *object));
    if (places.size() < 2)
        return;
    auto const former = places;
    for (auto const& row : arrangements)
        if (row.command == command)
            row.arrange(places, row.axis);

    Places changed;
    // The first place is the model and does not change, so the loop begins at 1. Controls that
    // kept their place are skipped before the limits apply, and so are not pulled into their
    // container.
    for (std::size_t i = 1; i < places.size(); ++i) {
        auto [object, place] = places[i];
        if (place == former[i].place)
            continue;
        auto const origin = OriginOf(painter, *object->parent);
        // A control aligned to 80 in a container that begins at 100 is put at 100; its size stays.
        MoveTo(place, across, std::max(Extent(place, across).begin, origin.x));
        MoveTo(place, down, std::max(Extent(place, down).begin, origin.y));
        changed.push_back({ object, place });
    }
    if (!changed.empty())
        PlaceObjects(painter, changed, Placing::size);
}
