/*
 * Declares the painter's record as it is when there is a surface. Code that knows only
 * PainterRecord reaches the status line, the drawing, the order of windows and the mouse through
 * its virtual functions, which are overridden here.
 */
#pragma once

#include "painted/PainterRecord.h"
#include "platform/system/StatusText.h"

// The record of a painter with its surface: what controls and views ask of that.
class PaintedSurface final : public PainterRecord {
public:
    using PainterRecord::PainterRecord;

    // See SelectionStatus.cpp
    void SetTool(int command) override;
    void ResetStatusLine() override;
    void LayoutStatusPanes(int lineWidth) override;

    // See SurfacePicture.cpp
    void InvalidatePaintedObject(ControlObject&) override;
    void DrawControlHandles(ControlObject&, Rect painted) override;
    void DrawShapesOn(ControlObject const& container, DeviceContext&) override;

    void InvalidateWindowOrder(ControlObject& moved) override;
    void OrderPages(ControlObject& tab, std::vector<std::string> const& names) override;
    void OrderItems(ControlObject& menu) override;
    void OnGroupBoxMoved(ControlObject const&, Point from) override;

private:
    // Private here, yet callable through the base class, because access is checked against the
    // type through which the call is made.
    ControlObject* PaintMouseDown(Window, unsigned message, LPARAM place) override;
    void PaintMouseMove(Window, unsigned message, LPARAM place) override;
    void PaintMouseUp() override;
    void PaintMouseDoubleClick() override;
    void ShowContextMenu(ControlObject* pressed, Point screen) override;

    // Made from the environment of the base class, which is complete before this member is, so the
    // inherited constructors are enough.
    StatusText const chosenTool { environment, StatusKind::state };
};
