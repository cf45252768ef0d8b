#pragma once

#include "platform/drawing/Handles.h"

#include <vector>

class ControlObject;
class PainterRecord;

// Where an object is to lie, in client coordinates of the surface. A line has its ends at the left top and
// the right bottom corner, wherever these lie.
struct ObjectPlace {
    ControlObject* object;
    Rect place;
};
ObjectPlace PlaceOnSurface(PainterRecord const&, ControlObject&); // where it lies now

// The end of every drag and of every arrow key: one step to undo.
enum class Placing { move, size };
void SetPlace(ControlObject&, Rect inContainer, Placing);
void PlaceObjects(PainterRecord&, std::vector<ObjectPlace>, Placing);

// After something else has moved a group box.
void TakeRadioButtonsAlong(PainterRecord const&, ControlObject const& group, Point from);
