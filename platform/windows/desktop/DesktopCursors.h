#pragma once

struct SDL_Cursor;

// The cursor of that number as the desktop shows it, to be freed by the caller. Pictures of our own stand in
// where desktops show something else.
SDL_Cursor* MakeDesktopCursor(int cursorId);
