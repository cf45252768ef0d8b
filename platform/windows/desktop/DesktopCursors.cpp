/*
 * Finds the SDL cursor for a Windows cursor number: first among the program's own pictures, then
 * among SDL's system cursors, and otherwise the arrow.
 */
#include "platform/windows/desktop/DesktopCursors.h"

#include <algorithm>
#include <utility>

#include <SDL.h>

#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"

namespace {

// A number in neither table gets the arrow, so the plain arrow needs no entry.
constexpr std::pair<int, SDL_SystemCursor> systemCursors[] = {
    { IDC_IBEAM, SDL_SYSTEM_CURSOR_IBEAM },
    { IDC_WAIT, SDL_SYSTEM_CURSOR_WAIT },
    { IDC_CROSS, SDL_SYSTEM_CURSOR_CROSSHAIR },
    { IDC_SIZEWE, SDL_SYSTEM_CURSOR_SIZEWE },
    { IDC_SIZENS, SDL_SYSTEM_CURSOR_SIZENS },
    { IDC_SIZEALL, SDL_SYSTEM_CURSOR_SIZEALL },
    { IDC_HAND, SDL_SYSTEM_CURSOR_HAND },
    { IDC_APPSTARTING, SDL_SYSTEM_CURSOR_WAITARROW },
};

constexpr PictureResource ownCursors[]
    = { { IDC_SIZENWSE, "FallingArrow" }, { IDC_SIZENESW, "RisingArrow" }, { IDC_NO, "CrossedCircle" } };

// The surface only borrows the pixels, so picture must outlive it. SDL copies them into the
// cursor, after which both can go. The hot spot is the middle: 16, 16 for a picture of 32 by 32.
SDL_Cursor* MakeOwnCursor(PictureResource const& resource)
{
    PixelBuffer picture = PictureOf(resource);
    auto const [width, height] = picture.GetSize();
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(
        picture.Row(0), width, height, 32, width * 4, SDL_PIXELFORMAT_ARGB8888);
    SDL_Cursor* const cursor = SDL_CreateColorCursor(surface, width / 2, height / 2);
    SDL_FreeSurface(surface);
    return cursor;
}

}

SDL_Cursor* MakeDesktopCursor(int cursorId)
{
    auto const own = std::ranges::find(ownCursors, cursorId, &PictureResource::id);
    if (own != std::end(ownCursors))
        return MakeOwnCursor(*own);
    auto const known = std::ranges::find(systemCursors, cursorId, &std::pair<int, SDL_SystemCursor>::first);
    return SDL_CreateSystemCursor(known == std::end(systemCursors) ? SDL_SYSTEM_CURSOR_ARROW : known->second);
}
