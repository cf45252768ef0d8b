#pragma once

#include "platform/system/frame/PainterWindows.h"
#include "platform/windows/menus/Menus.h"

// File, Edit, Insert, View, Format, Design, Window. Each painter has a bar of its own.
Menu MakeShellMenuBar(); // while no painter is open: only the shell's own commands can be used
Menu MakePainterMenuBar(PainterWindowRecord const&);

// The Window menu ends with the open painters, one of which is in front. Their commands count from
// CommandId::WindowOfPainter.
struct PainterTitle {
    std::string text;
    bool isInFront = false;
};
void ListPainters(Menu bar, std::vector<PainterTitle> const&);
