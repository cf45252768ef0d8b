#include "script/ScriptPanes.h"

#include "platform/development/CommandIds.h"
#include "platform/windows/Drawing.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Resources.h"
#include "platform/windows/TrackingFrames.h"

#include <algorithm>
#include <utility>

PanePlaces const& ScriptPanes::Fit(int height)
{
    barHeight = height;
    places = PlacePanes(GetClientRect(view), barHeight, shares);
    InvalidateRect(view);
    return places;
}

void ScriptPanes::ShowErrors(bool on)
{
    if (std::exchange(shares.areErrorsShown, on) != on)
        onChanged();
}

void ScriptPanes::Paint(DeviceContext& context) const
{
    if (!places.lowerSplitter.IsEmpty())
        DrawEdge(context, places.lowerSplitter, EDGE_RAISED, BF_RECT | BF_MIDDLE);
    bool const isDown = pulled == Part::errorButton ? isOver : shares.areErrorsShown;
    auto const place = places.errorButton;
    FillRect(context, place, GetSysColorBrush(COLOR_BTNFACE));
    DrawEdge(context, place, isDown ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT | BF_SOFT);
    // A text with a line under it: what is said of the script stands below.
    Rect line { place.left + 5, place.top + 5, place.right - 5, place.top + 6 };
    for (int i = 0; i < 3; ++i, line = line.Offset({ 0, 2 }))
        FillRect(context, line, GetSysColorBrush(COLOR_BTNSHADOW));
    Brush const red = CreateSolidBrush(RGB(192, 0, 0));
    FillRect(context, { line.left, line.top + 1, line.right, line.top + 3 }, red);
    DeleteObject(red);
}

ScriptPanes::Part ScriptPanes::PartAt(Point at) const
{
    return places.errorButton.Contains(at)  ? Part::errorButton
        : places.lowerSplitter.Contains(at) ? Part::lowerSplitter
                                            : Part::none;
}

bool ScriptPanes::SetPointer(Point at) const
{
    if (PartAt(at) != Part::lowerSplitter)
        return false;
    SetCursor(LoadCursor(IDC_SIZENS));
    return true;
}

bool ScriptPanes::Press(Point at)
{
    pulled = PartAt(at);
    if (pulled == Part::none)
        return false;
    isOver = true;
    GrabInput(view, *this);
    if (pulled == Part::lowerSplitter)
        Follow(at.y);
    InvalidateRect(view);
    return true;
}

void ScriptPanes::OnMouse(unsigned message, Point screen)
{
    auto const at = ScreenToClient(view, screen);
    auto const part = pulled;
    if (part == Part::lowerSplitter)
        Follow(at.y);
    else if (std::exchange(isOver, PartAt(at) == part) != isOver)
        InvalidateRect(view);
    if (message == WM_RBUTTONDOWN) {
        ReleaseGrab(*this);
        End();
    }
    if (message != WM_LBUTTONUP)
        return;
    ReleaseGrab(*this);
    End();
    auto const client = GetClientRect(view);
    if (part == Part::lowerSplitter) {
        int const y = std::clamp(at.y, barHeight, client.bottom - 3);
        shares.errors = ShareAt(client.bottom - y, client, barHeight, shares.errors);
        onChanged();
    } else if (isOver) {
        ShowErrors(!shares.areErrorsShown);
    }
}

bool ScriptPanes::OnKey(Message const& key)
{
    if (key.message != WM_KEYDOWN || key.wParam != VK_ESCAPE)
        return false;
    ReleaseGrab(*this);
    End();
    return true;
}

void ScriptPanes::Follow(int y)
{
    auto const client = GetClientRect(view);
    int const top = std::clamp(y, barHeight, client.bottom - 3);
    Rect const line { client.left, top - 2, client.right, top + 2 };
    ShowTrackingFrames({ { MapWindowPoints(view, {}, line) } });
}

void ScriptPanes::End()
{
    if (std::exchange(pulled, Part::none) == Part::lowerSplitter)
        ShowTrackingFrames({});
    InvalidateRect(view);
}
