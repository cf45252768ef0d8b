#include "platform/windows/desktop/UntoldEvents.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <gtest/gtest.h>

namespace {

SDL_Event KeyOf(Uint32 type, SDL_Scancode code, unsigned modifiers = 0)
{
    SDL_Event event { .type = type };
    event.key.keysym.scancode = code;
    event.key.keysym.mod = static_cast<Uint16>(modifiers);
    return event;
}

// What X11 tells, and what SDL makes of it.
std::optional<unsigned> Hear(int type, unsigned held, SDL_Event event)
{
    SDL_SysWMmsg message {};
    message.subsystem = SDL_SYSWM_X11;
    message.msg.x11.event.type = type;
    message.msg.x11.event.xkey.state = held; // it has the same place for buttons
    SDL_Event original { .type = SDL_SYSWMEVENT };
    original.syswm.msg = &message;
    EXPECT_FALSE(TakeHeldModifiers(original));
    return TakeHeldModifiers(event);
}

}

TEST(UntoldEvents, APressHasTheModifiersThatWereDownWithIt)
{
    SDL_Event const click { .type = SDL_MOUSEBUTTONDOWN }, letter = KeyOf(SDL_KEYDOWN, SDL_SCANCODE_A);
    SDL_Event const control = KeyOf(SDL_KEYDOWN, SDL_SCANCODE_LCTRL, KMOD_LCTRL);
    Hear(KeyPress, 0, control);
    EXPECT_EQ(Hear(ButtonPress, ControlMask, click), std::nullopt);

    // The mouse comes into the window of a busy program, and SDL asks for the keys when all are up again.
    Hear(EnterNotify, 0, KeyOf(SDL_KEYUP, SDL_SCANCODE_LCTRL));
    EXPECT_EQ(Hear(ButtonPress, ControlMask, click), KMOD_CTRL);
    Hear(KeyPress, 0, KeyOf(SDL_KEYDOWN, SDL_SCANCODE_LSHIFT, KMOD_LSHIFT));
    EXPECT_EQ(Hear(KeyPress, ShiftMask, letter), KMOD_LSHIFT);
    Hear(KeyRelease, ShiftMask, KeyOf(SDL_KEYUP, SDL_SCANCODE_LSHIFT));

    // A program types, and SDL takes a release for one of a held key, since the next press has the same time.
    Hear(KeyPress, 0, control);
    EXPECT_EQ(Hear(KeyPress, 0, letter), 0);
    EXPECT_EQ(Hear(KeyPress, 0, letter), std::nullopt);
}
