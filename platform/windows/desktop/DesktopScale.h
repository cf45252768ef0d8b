#pragma once

// How many pixels of the desktop a pixel of ours takes in each direction, so that letters are as large as
// those of other programs. Wayland enlarges windows itself.
int DesktopScale();
