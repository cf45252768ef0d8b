#pragma once

#include "surface/arranging/PlaceObjects.h"

// The outlines of what is dragged, over all windows of the surface. They go with this object.
class DragFrames {
public:
    explicit DragFrames(Window surface, Window container);
    ~DragFrames();
    DragFrames(DragFrames const&) = delete;
    DragFrames& operator=(DragFrames const&) = delete;

    void Show(std::vector<ObjectPlace> const&) const;
    void Show(Rect) const;

private:
    Point const origin; // of the surface, on the screen
    Rect const visible;
};
