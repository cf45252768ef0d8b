/*
 * Handles the buttons and splitters around the text of a script view: where they are, how they
 * look and what the mouse does to them. Fit works out the places, which painting and hit testing
 * then share. Press starts a pull and grabs the input, OnMouse follows it, and Finish changes the
 * shares only when the left button is released. Changes of what is open or how large it is go
 * through onChanged, so that the owner can arrange its windows anew.
 */
#include "script/ScriptPanes.h"

#include "platform/drawing/Drawing.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Resources.h"
#include "platform/windows/TrackingFrames.h"
#include "resources/TextIds.h"

#include <algorithm>
#include <utility>

PanePlaces const& ScriptPanes::Fit(int height)
{
    barHeight = height;
    // Worked out on a copy: a script without a prototype hides the pane, but the developer's
    // choice in shares survives for the next script that has one.
    auto now = shares;
    now.isPrototypeShown = IsPrototypeOpen() && hasPrototype;
    places = PlacePanes(GetClientRect(view), barHeight, now);
    // An empty place leaves PartAt nothing to hit, so a button that is not offered cannot be
    // pressed.
    if (!offersPrototype)
        places.prototypeButton = {};
    InvalidateRect(view);
    return places;
}

// Calls the owner only if the value really changes, which spares a new arrangement for each
// repeated request.
void ScriptPanes::Show(bool& shown, bool on)
{
    if (std::exchange(shown, on) != on)
        onChanged();
}

// Turns round what is seen, not the stored flag. If the pane is open only because it was needed,
// shares says false; turning that to true would leave it open. Here it becomes false, the need is
// dropped as well, and the pane closes.
void ScriptPanes::TogglePrototype()
{
    shares.isPrototypeShown = !IsPrototypeOpen();
    isPrototypeNeeded = false;
    onChanged();
}

void ScriptPanes::OpenPrototype() { Show(isPrototypeNeeded, true); }

void ScriptPanes::EndPrototype() { Show(isPrototypeNeeded, false); }

void ScriptPanes::ShowErrors(bool on) { Show(shares.areErrorsShown, on); }

void ScriptPanes::Paint(DeviceContext& context) const
{
    for (auto const& splitter : { places.upperSplitter, places.lowerSplitter })
        if (!splitter.IsEmpty())
            DrawEdge(context, splitter, EDGE_RAISED, BF_RECT | BF_MIDDLE);
    if (offersPrototype)
        PaintButton(context, Part::prototypeButton, places.prototypeButton, IsPrototypeOpen());
    PaintButton(context, Part::errorButton, places.errorButton, shares.areErrorsShown);
}

// A text with a line above it, its prototype, or with one below, what is said of it.
void ScriptPanes::PaintButton(DeviceContext& context, Part part, Rect place, bool isShown) const
{
    // While a button is held, it looks pressed only as long as the mouse is over it. Otherwise it
    // shows whether its pane is open.
    bool const isDown = pulled == part ? isOver : isShown;
    FillRect(context, place, GetSysColorBrush(COLOR_BTNFACE));
    DrawEdge(context, place, isDown ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT | BF_SOFT);
    bool const isPrototype = part == Part::prototypeButton;
    // For a button at height 0 the prototype has its thick line in rows 5 and 6 and thin ones at
    // 9, 11 and 13; the errors have thin ones at 5, 7 and 9 and the thick one in rows 12 and 13.
    int const top = place.top + (isPrototype ? 9 : 5);
    for (int i = 0; i < 3; ++i)
        FillRect(context, { place.left + 5, top + 2 * i, place.right - 5, top + 2 * i + 1 },
            GetSysColorBrush(COLOR_BTNSHADOW));
    int const line = isPrototype ? place.top + 5 : place.top + 12;
    Brush const brush = CreateSolidBrush(isPrototype ? RGB(0, 0, 160) : RGB(192, 0, 0));
    FillRect(context, { place.left + 5, line, place.right - 5, line + 2 }, brush);
    // Only this brush is made here and must be deleted; those from GetSysColorBrush belong to the
    // system.
    DeleteObject(brush);
}

ScriptPanes::Part ScriptPanes::PartAt(Point at) const
{
    return places.prototypeButton.Contains(at) ? Part::prototypeButton
        : places.errorButton.Contains(at)      ? Part::errorButton
        : places.upperSplitter.Contains(at)    ? Part::upperSplitter
        : places.lowerSplitter.Contains(at)    ? Part::lowerSplitter
                                               : Part::none;
}

bool ScriptPanes::SetPointer(bool isHere)
{
    auto const part = isHere ? PartAt(ScreenToClient(view, GetCursorPos())) : Part::none;
    bool const isButton = part == Part::prototypeButton || part == Part::errorButton;
    if (isButton && !tip)
        tip = std::make_unique<ToolTip>(view);
    // Windows reports the leaving once for each request, so it is asked for again at every move.
    // Without it the tip would keep its text after the mouse has left the window.
    if (isButton)
        TrackMouseLeave(view);
    if (tip)
        tip->Name(isButton ? LoadString(part == Part::errorButton ? TextId::ErrorsTip : TextId::PrototypeTip)
                           : std::string());
    if (!IsSplitter(part))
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
    if (IsSplitter(pulled))
        Follow(at.y);
    InvalidateRect(view);
    return true;
}

void ScriptPanes::OnMouse(unsigned message, Point screen)
{
    auto const at = ScreenToClient(view, screen);
    // Kept, because End resets pulled before Finish needs to know what was pressed.
    auto const part = pulled;
    if (IsSplitter(part))
        Follow(at.y);
    else if (std::exchange(isOver, PartAt(at) == part) != isOver)
        InvalidateRect(view);
    // The right button ends the pull, too, but skips Finish, so nothing changes. Moves only get
    // this far.
    if (message != WM_RBUTTONDOWN && message != WM_LBUTTONUP)
        return;
    ReleaseGrab(*this);
    End();
    if (message == WM_LBUTTONUP)
        Finish(part, at);
}

void ScriptPanes::Finish(Part part, Point at)
{
    auto const client = GetClientRect(view);
    // The upper limit is never below the lower one, as std::clamp requires. With a bar of 24 and a
    // window only 10 high, 7 would be the limit, so 24 is taken instead.
    int const y = std::clamp(at.y, barHeight, std::max(client.bottom - 3, barHeight));
    if (part == Part::upperSplitter)
        shares.prototype = ShareAt(y, client, barHeight, shares.prototype);
    // The errors lie at the bottom and are measured from there: in a window 400 high, letting go
    // at 300 gives them 100.
    if (part == Part::lowerSplitter)
        shares.errors = ShareAt(client.bottom - y, client, barHeight, shares.errors);
    if (IsSplitter(part))
        onChanged();
    else if (isOver && part == Part::prototypeButton)
        TogglePrototype();
    else if (isOver)
        ShowErrors(!shares.areErrorsShown);
}

// Escape gives up the pull and leaves the shares as they were. Other keys are not taken.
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
    int const top = std::clamp(y, barHeight, std::max(client.bottom - 3, barHeight));
    Rect const line { client.left, top - 2, client.right, top + 2 };
    // Drawn in screen coordinates and kept within the client area. For y = 100 the line covers
    // rows 98 to 101.
    ShowTrackingFrames({ { MapWindowPoints(view, {}, line) } }, MapWindowPoints(view, {}, client));
}

// May run twice for one pull, as when the grab is lost, too: the second time pulled is already
// none and no frame is taken away.
void ScriptPanes::End()
{
    if (IsSplitter(std::exchange(pulled, Part::none)))
        ShowTrackingFrames({});
    InvalidateRect(view);
}
