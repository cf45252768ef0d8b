/*
 * Turns the program's pictures and cursor numbers into what SDL can show. A cursor comes either
 * from a picture of the program, enlarged by a whole factor and wrapped in a surface, or from
 * SDL's own stock. Enlarging can be confined to a part, so a small change costs only its own
 * pixels.
 */
#include "platform/windows/desktop/DesktopPictures.h"

#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

namespace {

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

SDL_Cursor* MakeOwnCursor(PictureResource const& resource, int scale)
{
    PixelBuffer const picture = PictureOf(resource);
    PixelBuffer enlarged;
    Enlarge(picture, RectAt({}, picture.GetSize()), scale, enlarged);
    auto const [width, height] = enlarged.GetSize();
    SDL_Surface* const surface = MakeSurface(enlarged, false);
    // The point that clicks is the middle of the enlarged picture: one 32 pixels wide at scale 2
    // becomes 64, and the point lies at 32.
    SDL_Cursor* const cursor = SDL_CreateColorCursor(surface, width / 2, height / 2);
    SDL_FreeSurface(surface);
    return cursor;
}

}

SDL_Surface* MakeSurface(PixelBuffer const& picture, bool isOpaque)
{
    constexpr int bitsPerPixel = 32;
    auto const [width, height] = picture.GetSize();
    // The surface borrows the pixels, four bytes each with no gap between rows. For an opaque one
    // the format ignores the top byte.
    return SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(picture.Row(0)), width, height,
        bitsPerPixel, width * 4, isOpaque ? SDL_PIXELFORMAT_RGB888 : SDL_PIXELFORMAT_ARGB8888);
}

void Enlarge(PixelBuffer const& picture, Rect part, int scale, PixelBuffer& enlarged)
{
    Size const size { picture.GetSize().width * scale, picture.GetSize().height * scale };
    // A new buffer has lost the earlier picture, and only `part` is filled below.
    if (enlarged.GetSize() != size)
        enlarged = PixelBuffer(size);
    for (int y = part.top; y < part.bottom; ++y) {
        // At scale 3 the pixel in column 2 of row 1 fills columns 6 to 8 of row 3; the copies then
        // repeat that stretch in rows 4 and 5.
        std::uint32_t* const first = enlarged.Row(y * scale) + part.left * scale;
        std::uint32_t* next = first;
        for (int x = part.left; x < part.right; ++x)
            next = std::fill_n(next, scale, picture.Row(y)[x]);
        for (int copy = 1; copy < scale; ++copy)
            std::copy(first, next, enlarged.Row(y * scale + copy) + part.left * scale);
    }
}

SDL_Cursor* MakeDesktopCursor(int cursorId, int scale)
{
    auto const own = std::ranges::find(ownCursors, cursorId, &PictureResource::id);
    if (own != std::end(ownCursors))
        return MakeOwnCursor(*own, scale);
    auto const known = std::ranges::find(systemCursors, cursorId, &std::pair<int, SDL_SystemCursor>::first);
    return SDL_CreateSystemCursor(known == std::end(systemCursors) ? SDL_SYSTEM_CURSOR_ARROW : known->second);
}
