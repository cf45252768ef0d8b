/*
 * Recognises, from the raw X11 events that SDL passes on once WatchKeyboard has enabled them, a
 * focus loss caused by a keyboard grab; without X11 in SDL the answer is false.
 */
#include "platform/windows/desktop/TakenKeyboard.h"

#include <SDL.h>
#include <SDL_syswm.h>

void WatchKeyboard() { SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE); }

bool IsKeyboardTaken(SDL_Event const& event)
{
#ifdef SDL_VIDEO_DRIVER_X11
    if (event.type == SDL_SYSWMEVENT && event.syswm.msg->subsystem == SDL_SYSWM_X11) {
        auto const& original = event.syswm.msg->msg.x11.event;
        return original.type == FocusOut && original.xfocus.mode == NotifyGrab;
    }
#endif
    return false;
}
