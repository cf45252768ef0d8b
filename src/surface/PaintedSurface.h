#pragma once

#include "painted/PainterRecord.h"

// The record of a painter whose object is shown: what controls and views ask of the surface.
class PaintedSurface final : public PainterRecord {
public:
    using PainterRecord::PainterRecord;
    ~PaintedSurface();

    void SetTool(int command) override;
    void InvalidatePaintedObject(ControlObject&) override;
    void InvalidateWindowOrder(ControlObject& moved) override;
    void DrawControlHandles(ControlObject&, Rect painted) override;
    void DrawShapesOn(ControlObject const& container, DeviceContext&) override;
    void OrderPages(ControlObject& tab, std::vector<std::string> const& names) override;
    void OrderItems(ControlObject& menu) override;
    void ResetStatusLine() override;
    void LayoutStatusPanes(int lineWidth) override;

private:
    ControlObject* PaintMouseDown(Window, unsigned message, LPARAM place) override;
    void PaintMouseMove(Window, unsigned message, LPARAM place) override;
    void PaintMouseUp() override;
    void PaintMouseDoubleClick() override;
    void ShowContextMenu(ControlObject* pressed, Point screen) override;
};
