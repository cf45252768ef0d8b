/*
 * Checks how the panes divide the room below the bar, and how their shares are read from text and
 * written back with unusable values replaced.
 */
#include "script/PanePlaces.h"

#include <gtest/gtest.h>

namespace {

constexpr Rect client { 0, 0, 500, 420 };
constexpr int barHeight = 20;

TEST(PanePlaces, PanesShareTheHeight)
{
    struct Case {
        char const* what;
        Rect client;
        PaneShares shares;
        Rect prototype, editor, errors;
    };
    // Below the bar 400 are left. 25 percent for the errors make 100, from 320 to 420, and a gap
    // of 4 lets the editor end at 316. Shares of 80 and 60 percent exceed the room, and yet the
    // editor keeps 12.
    Case const cases[] = {
        { "the editor alone", client, {}, {}, { 0, 20, 500, 420 }, {} },
        { "errors below it", client, { .errors = 25, .areErrorsShown = true }, {}, { 0, 20, 500, 316 },
            { 0, 320, 500, 420 } },
        { "both, which together are too high", client,
            { .prototype = 80, .errors = 60, .isPrototypeShown = true, .areErrorsShown = true },
            { 0, 20, 500, 200 }, { 0, 204, 500, 216 }, { 0, 220, 500, 420 } },
        { "no room at all", { 0, 0, 500, 10 }, { .errors = 50, .areErrorsShown = true }, {},
            { 0, 10, 500, 10 }, { 0, 10, 500, 10 } },
    };
    for (auto const& each : cases) {
        auto const places = PlacePanes(each.client, barHeight, each.shares);
        EXPECT_EQ(places.prototype, each.prototype) << each.what;
        EXPECT_EQ(places.editor, each.editor) << each.what;
        EXPECT_EQ(places.errors, each.errors) << each.what;
    }
}

TEST(PanePlaces, LayoutsKeepTheShares)
{
    struct Case {
        char const *read, *written;
    };
    // A name keeps its first 15 characters, a share is held between 0 and 100, and a number that
    // is missing or too long to be read gets its default.
    constexpr Case cases[] = {
        { "Sample 40 30 1 2 0", "Sample 40 30 1 2 0" },
        { "40%40%20 33 33 0 0 1", "40%40%20 33 33 0 0 1" },
        { "TooLongToBeKeptWhole -5 900 0 0 1", "TooLongToBeKept 0 100 0 0 1" },
        { "Sample 40", "Sample 40 33 0 0 1" },
        { "x", "40%40%20 33 33 0 0 1" },
        { "", "40%40%20 33 33 0 0 1" },
        { "a 99999999999999999999 z", "a 33 33 0 0 1" },
    };
    for (auto const& each : cases) {
        PaneShares shares;
        shares.Read(each.read);
        EXPECT_EQ(shares.Write(), each.written) << each.read;
    }
}

}
