#pragma once

#include "platform/windows/Types.h"

class ControlObject;

// What the pointer does on the surface while a button is held.
enum class TrackState { idle, move, size, rubberBand, surfaceEdge };

struct Tracking {
    TrackState state = TrackState::idle;
    Point anchor; // where the drag began, or has come to
    ControlObject* sized = nullptr; // by mouse or keys
};
