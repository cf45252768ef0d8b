#pragma once

// As long as it lives, keys and mouse mean something else on the surface than to place and move controls.
class SurfaceMode {
public:
    virtual ~SurfaceMode() = default;
    virtual void PressKey(int virtualKey) = 0;
};
