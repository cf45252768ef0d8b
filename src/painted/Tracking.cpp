#include "painted/Tracking.h"

#include "platform/windows/Input.h"

#include <utility>

void Tracking::Begin(std::unique_ptr<SurfaceDrag> next, Window surface)
{
    Cancel();
    SetCapture(surface);
    drag = std::move(next);
}

bool Tracking::MoveTo(Point surface)
{
    if (!drag || drag->MoveTo(surface))
        return true;
    Cancel();
    return false;
}

void Tracking::Finish()
{
    if (auto const ending = std::exchange(drag, nullptr)) {
        ReleaseCapture();
        ending->Finish();
    }
}

void Tracking::Cancel()
{
    if (auto const ending = std::exchange(drag, nullptr))
        ReleaseCapture();
}
