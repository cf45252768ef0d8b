/*
 * Holds the part of the painter that does not depend on its window: which entries are being
 * edited, whether an object is shown, and which mouse message goes to which handler. RouteMouse
 * sorts the messages, and the derived painter does the work in the Paint functions.
 */
#include "controls/ControlHost.h"

#include "controls/ControlObject.h"
#include "platform/development/Environment.h"
#include "platform/windows/Input.h"
#include "platform/windows/Messages.h"

#include <algorithm>

ControlHost::ControlHost(ServiceRegistry& registry)
    : services(registry)
    , claims(registry.GetService<Environment>()->runtime)
{
}

bool ControlHost::Edits(EntryId asked) const
{
    return asked == entry
        || std::ranges::any_of(gridsheetEntries, [asked](EntryId each) { return each == asked; });
}

bool ControlHost::IsShown(ControlObject const& object) const { return showInvisibles || object.IsVisible(); }

// Messages from inside a window and from its frame are routed alike. True means that the caller is
// done with the message.
bool ControlHost::RouteMouse(Window window, unsigned message, LPARAM place)
{
    switch (message) {
    case WM_SETCURSOR:
        SetCursor(toolCursor);
        return true;
    case WM_MOUSEMOVE:
    case WM_NCMOUSEMOVE:
        PaintMouseMove(window, message, place);
        return true;
    case WM_LBUTTONDOWN:
    case WM_NCLBUTTONDOWN:
        PaintMouseDown(window, message, place);
        return true;
    case WM_LBUTTONUP:
    case WM_NCLBUTTONUP:
        PaintMouseUp();
        return true;
    case WM_LBUTTONDBLCLK:
    case WM_NCLBUTTONDBLCLK:
        SetFocus(surfaceWindow); // first: the script that opens takes the focus
        PaintMouseDoubleClick();
        return true;
    case WM_RBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
        // While some window of this thread holds the mouse, as during a drag, a right press is
        // left to the caller.
        if (!IsFrameActive() || GetCapture())
            return false;
        ShowContextMenu(PaintMouseDown(window, message, place), GetCursorPos());
        return true;
    default:
        return false;
    }
}
