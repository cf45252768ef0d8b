/*
 * Turns the line of text that keeps the pane shares into a PaneShares and back, and works out the
 * rectangles for a client area. PlacePanes takes the prototype from the top and the errors from
 * the bottom, each with its splitter, and leaves the editor the rest. ShareAt goes the other way,
 * from a height to a share.
 */
#include "script/PanePlaces.h"

#include <algorithm>
#include <charconv>

namespace {

constexpr std::size_t longestBar = 15;

// Cuts the field off the caller's view, so successive calls walk through the text; at its end they
// give an empty field.
std::string_view TakeField(std::string_view& text)
{
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    auto const field = text.substr(0, text.find(' '));
    text.remove_prefix(field.size());
    return field;
}

void ReadShare(std::string_view& text, int& share)
{
    auto const field = TakeField(text);
    // An empty or unreadable field leaves share as it was; the clamp turns 120 into 100.
    std::from_chars(field.data(), field.data() + field.size(), share);
    share = std::clamp(share, 0, 100);
}

}

// Fields that are missing leave what was there.
void PaneShares::Read(std::string_view text)
{
    if (text.size() <= 1)
        return;
    bar = TakeField(text).substr(0, longestBar);
    ReadShare(text, prototype);
    ReadShare(text, errors);
    if (auto const shown = TakeField(text); shown == "1") // a 0 does not hide it
        isPrototypeShown = true;
    if (auto const field = TakeField(text); !field.empty()) {
        level = field;
        auto const labels = TakeField(text);
        areLabelsShown = labels.empty() || labels == "1";
    }
}

std::string PaneShares::Write() const
{
    return bar + ' ' + std::to_string(prototype) + ' ' + std::to_string(errors)
        + (isPrototypeShown ? " 1 " : " 0 ") + level + (areLabelsShown ? " 1" : " 0");
}

PanePlaces PlacePanes(Rect client, int barHeight, PaneShares shares)
{
    // Shares of 70 and 40 would overlap, so both become 50, in this copy only.
    if (shares.isPrototypeShown && shares.areErrorsShown && shares.prototype + shares.errors > 100)
        shares.prototype = shares.errors = 50;
    Size const button { paneButtonWidth, paneButtonWidth };
    PanePlaces places { .prototypeButton = RectAt({ client.right - 2 * paneButtonWidth, client.top }, button),
        .errorButton = RectAt({ client.right - paneButtonWidth, client.top }, button) };
    Rect area { client.left, std::min(client.top + barHeight, client.bottom), client.right, client.bottom };
    int const room = area.Height();
    if (shares.isPrototypeShown) {
        // Without barHeight the share counts from client.top, as in ShareAt: with a client from 0
        // to 420 and a bar of 20, room is 400, and 25 per cent ends the pane at 100.
        int const height = std::max(room * shares.prototype / 100 - barHeight, 0);
        places.prototype = { area.left, area.top, area.right, area.top + height };
        places.upperSplitter
            = { area.left, places.prototype.bottom, area.right, places.prototype.bottom + splitterHeight };
        area.top = std::min(places.upperSplitter.bottom, area.bottom);
    }
    if (shares.areErrorsShown) {
        // In that client 25 per cent puts the top at 320; the lower bound leaves the splitter its
        // height.
        int const top = std::max(area.bottom - room * shares.errors / 100, area.top + splitterHeight);
        places.errors = { area.left, std::min(top, area.bottom), area.right, area.bottom };
        places.lowerSplitter
            = { area.left, places.errors.top - splitterHeight, area.right, places.errors.top };
        area.bottom = std::max(places.lowerSplitter.top, area.top);
    }
    places.editor = area;
    return places;
}

int ShareAt(int y, Rect client, int barHeight, int otherwise)
{
    int const room = client.Height() - barHeight;
    return room > 0 ? std::clamp(100 * y / room, 0, 100) : otherwise;
}
