/*
 * Connects the painter's record to the code that works on its surface. Controls and views call
 * these virtual functions on the record, and each hands the call on, with the record itself, to
 * the functions for stacking, menus or the pointer.
 */
#include "surface/PaintedSurface.h"

#include "KVUDO90.h"
#include "surface/arranging/PlaceObjects.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/dragging/PointerInput.h"
#include "surface/menus/PaintedMenuItems.h"

void PaintedSurface::InvalidateWindowOrder(ControlObject& moved) { WindowOrderChanged(*this, moved); }

// The leading colons are needed: without them the name would be looked up in the class and find
// this member, which takes other arguments.
void PaintedSurface::OrderPages(ControlObject& tab, std::vector<std::string> const& names)
{
    ::OrderPages(*this, tab, names);
}

void PaintedSurface::OrderItems(ControlObject& menu) { OrderMenuLevel(*this, menu); }

void PaintedSurface::OnGroupBoxMoved(ControlObject const& group, Point from)
{
    TakeRadioButtonsAlong(*this, group, from);
}

ControlObject* PaintedSurface::PaintMouseDown(Window window, unsigned message, LPARAM place)
{
    return PressMouse(*this, window, message, place);
}

void PaintedSurface::PaintMouseMove(Window window, unsigned message, LPARAM place)
{
    MoveMouse(*this, window, message, place);
}

void PaintedSurface::PaintMouseUp() { tracking.Finish(); }

void PaintedSurface::PaintMouseDoubleClick() { DoubleClickMouse(*this); }

void PaintedSurface::ShowContextMenu(ControlObject* pressed, Point screen)
{
    KVWS_RightMouse(*this, pressed, screen);
}
