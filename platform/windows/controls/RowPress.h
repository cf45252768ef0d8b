#pragma once

#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"

#include <optional>
#include <utility>

// A mouse button that went down in a list: a click when it comes up again, a drag when the mouse has moved
// away.
class RowPress {
public:
    void Begin(Window list, Point where, bool isRight)
    {
        at = where;
        right = isRight;
        SetCapture(list);
    }
    bool IsRight() const { return right; }
    bool IsDown() const { return at.has_value(); }
    // The place of the press, once, when the mouse has left it.
    std::optional<Point> Drag(Point now) { return at && IsDrag(now - *at) ? End() : std::nullopt; }
    std::optional<Point> End()
    {
        auto const ended = std::exchange(at, std::nullopt);
        if (ended)
            ReleaseCapture();
        return ended;
    }
    void Forget() { at.reset(); }

private:
    std::optional<Point> at;
    bool right = false;
};
