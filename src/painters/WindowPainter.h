#pragma once

#include "painters/LayoutPainterBase.h"

// Draws a window.
class WindowPainter final : public LayoutPainterBase {
public:
    WindowPainter(Environment&, PainterStart);

private:
    void OnCommand(Command const&) override;
    void GetCommandStates(CommandStateTable&) override;
};

bool HasNeededMenu(PainterRecord&); // a window that holds others must have one. Tells the developer
