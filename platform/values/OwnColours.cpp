/*
 * Keeps the offered colours: the named ones, then the own ones that are not there yet, each with
 * its text as its name.
 */
#include "platform/values/OwnColours.h"

#include <algorithm>
#include <deque>

namespace {

struct Offer {
    std::vector<NamedColour> colours { NamedColours().begin(), NamedColours().end() };
    std::deque<std::string> ownNames; // stay in place when others are added
};

Offer& CurrentOffer()
{
    static Offer offer;
    return offer;
}

}

void SetOwnColours(std::vector<Colour> const& own)
{
    // Starts afresh, so pointers to former own names no longer hold.
    auto& [colours, names] = CurrentOffer() = {};
    for (Colour const colour : own)
        if (std::ranges::find(colours, colour, &NamedColour::colour) == colours.end())
            colours.push_back({ names.emplace_back(ColourText(colour)).c_str(), colour });
}

std::span<NamedColour const> OfferedColours() { return CurrentOffer().colours; }
