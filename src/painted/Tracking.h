#pragma once

#include "platform/drawing/Handles.h"

#include <memory>
#include <optional>

// What the mouse does on the surface between button down and up. Until then only frames follow it: a drag
// that goes without having finished has changed nothing.
class SurfaceDrag {
public:
    virtual ~SurfaceDrag() = default;
    // False: the object was dragged out of the layout, to be dropped somewhere else.
    virtual bool MoveTo(Point surface) = 0;
    virtual void Finish() = 0;
    // Where the only object would lie; of a line its ends. None: it stays.
    virtual std::optional<Rect> Shown() const { return std::nullopt; }
};

// The one drag that there can be in a painter. The surface has the mouse until it ends.
class Tracking {
public:
    bool IsDragging() const { return drag != nullptr; }
    SurfaceDrag const* Current() const { return drag.get(); }

    void Begin(std::unique_ptr<SurfaceDrag>, Window surface);
    bool MoveTo(Point surface); // false as above, and the drag is over
    void Finish();
    void Cancel(); // also when something else takes the mouse

private:
    std::unique_ptr<SurfaceDrag> drag;
};
