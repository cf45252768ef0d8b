/*
 * Moves places on the surface to screen coordinates and shows them as tracking frames. Origin and
 * visible area are measured once, at construction, so the surface must not move or scroll while a
 * DragFrames lives.
 */
#include "surface/dragging/DragFrames.h"

#include "painted/ObjectPlaces.h"
#include "platform/windows/TrackingFrames.h"
#include "platform/windows/Windows.h"

// Both rectangles are in screen coordinates; what is left is the part of the surface that its
// container shows.
DragFrames::DragFrames(Window surface, Window container)
    : origin(MapWindowPoints(surface, {}, Point {}))
    , visible(GetWindowRect(surface).Intersected(MapWindowPoints(container, {}, GetClientRect(container))))
{
}

DragFrames::~DragFrames() { ShowTrackingFrames({}); }

void DragFrames::Show(std::vector<ObjectPlace> const& places) const
{
    std::vector<TrackingFrame> frames;
    for (auto const& [object, place] : places)
        frames.push_back({ place.Offset(origin), IsLine(*object) });
    ShowTrackingFrames(std::move(frames), visible);
}

void DragFrames::Show(Rect place) const { ShowTrackingFrames({ { place.Offset(origin) } }, visible); }
