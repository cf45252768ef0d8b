#pragma once

void RingBell(); // of X11; other desktops have none for programs
