#include "platform/windows/desktop/DesktopFront.h"

#include "platform/CodePage.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/windows/LongWork.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Windows.h"
#include "platform/windows/core/Screen.h"
#include "platform/windows/desktop/DesktopBell.h"
#include "platform/windows/desktop/DesktopPictures.h"
#include "platform/windows/desktop/DesktopScale.h"
#include "platform/windows/desktop/DesktopSession.h"
#include "platform/windows/desktop/UntoldEvents.h"

#include <SDL.h>
#include <glib.h>

#include <algorithm>
#include <array>
#include <climits>
#include <csignal>
#include <cstdlib>
#include <utility>

namespace {

constexpr std::pair<SDL_Keycode, int> namedKeys[] = {
    { SDLK_BACKSPACE, VK_BACK },
    { SDLK_TAB, VK_TAB },
    { SDLK_RETURN, VK_RETURN },
    { SDLK_KP_ENTER, VK_RETURN },
    { SDLK_LSHIFT, VK_SHIFT },
    { SDLK_RSHIFT, VK_SHIFT },
    { SDLK_LCTRL, VK_CONTROL },
    { SDLK_RCTRL, VK_CONTROL },
    { SDLK_LALT, VK_MENU },
    { SDLK_RALT, VK_MENU },
    { SDLK_PAUSE, VK_PAUSE },
    { SDLK_CAPSLOCK, VK_CAPITAL },
    { SDLK_ESCAPE, VK_ESCAPE },
    { SDLK_PAGEUP, VK_PRIOR },
    { SDLK_PAGEDOWN, VK_NEXT },
    { SDLK_END, VK_END },
    { SDLK_HOME, VK_HOME },
    { SDLK_LEFT, VK_LEFT },
    { SDLK_UP, VK_UP },
    { SDLK_RIGHT, VK_RIGHT },
    { SDLK_DOWN, VK_DOWN },
    { SDLK_INSERT, VK_INSERT },
    { SDLK_DELETE, VK_DELETE },
    { SDLK_HELP, VK_HELP },
    { SDLK_APPLICATION, VK_APPS },
    { SDLK_KP_MULTIPLY, VK_MULTIPLY },
    { SDLK_KP_PLUS, VK_ADD },
    { SDLK_KP_MINUS, VK_SUBTRACT },
    { SDLK_KP_DIVIDE, VK_DIVIDE },
};

// The number block types digits or moves, as Num Lock says; with Shift it moves, too, and selects.
struct BlockKey {
    SDL_Keycode key;
    int digit, move;
};
constexpr BlockKey blockKeys[] = {
    { SDLK_KP_0, VK_NUMPAD0, VK_INSERT },
    { SDLK_KP_1, VK_NUMPAD0 + 1, VK_END },
    { SDLK_KP_2, VK_NUMPAD0 + 2, VK_DOWN },
    { SDLK_KP_3, VK_NUMPAD0 + 3, VK_NEXT },
    { SDLK_KP_4, VK_NUMPAD0 + 4, VK_LEFT },
    { SDLK_KP_5, VK_NUMPAD0 + 5, VK_PACKET },
    { SDLK_KP_6, VK_NUMPAD0 + 6, VK_RIGHT },
    { SDLK_KP_7, VK_NUMPAD0 + 7, VK_HOME },
    { SDLK_KP_8, VK_NUMPAD0 + 8, VK_UP },
    { SDLK_KP_9, VK_NUMPAD0 + 9, VK_PRIOR },
    { SDLK_KP_PERIOD, VK_DECIMAL, VK_DELETE },
};

int VirtualKey(SDL_Keysym const& key)
{
    if ((key.sym >= SDLK_0 && key.sym <= SDLK_9) || key.sym == SDLK_SPACE)
        return key.sym;
    if (key.sym >= SDLK_a && key.sym <= SDLK_z)
        return key.sym - SDLK_a + 'A';
    // Russian, Greek and Hebrew keyboards lack the Latin letters: there the place of the key counts.
    if (int const letter = key.scancode - SDL_SCANCODE_A;
        letter >= 0 && letter <= 'Z' - 'A' && SDL_GetScancodeFromKey(SDLK_a + letter) == SDL_SCANCODE_UNKNOWN)
        return 'A' + letter;
    if (key.sym >= SDLK_F1 && key.sym <= SDLK_F12)
        return key.sym - SDLK_F1 + VK_F1;
    if (auto const block = std::ranges::find(blockKeys, key.sym, &BlockKey::key);
        block != std::end(blockKeys))
        return key.mod & KMOD_NUM && !(key.mod & KMOD_SHIFT) ? block->digit : block->move;
    auto const named = std::ranges::find(namedKeys, key.sym, &std::pair<SDL_Keycode, int>::first);
    return named == std::end(namedKeys) ? VK_PACKET : named->second;
}

// On many keyboards the right Alt leads to further signs, as "@" and "{". What it types then comes behind its
// key; where it is an Alt like the left one, the key types the same as without. Empty: no further sign.
std::string TakeFurtherSign(SDL_Keysym const& key)
{
    SDL_Event next;
    bool const isRightAlone = (key.mod & (KMOD_ALT | KMOD_CTRL)) == KMOD_RALT;
    if (!isRightAlone || SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) != 1
        || next.type != SDL_TEXTINPUT)
        return {};
    if (g_unichar_tolower(g_utf8_get_char(next.text.text)) == static_cast<gunichar>(key.sym))
        return {};
    SDL_PeepEvents(&next, 1, SDL_GETEVENT, SDL_TEXTINPUT, SDL_TEXTINPUT);
    return next.text.text;
}

void InputTyped(std::string_view typed)
{
    InputText(FromUtf8(typed));
    if (!IsInCodePage(typed))
        InputLostLetters();
}

// As from a keyboard on which Control and Alt together do the same: neither a command nor a menu hears it.
void InputFurtherSign(std::string const& typed)
{
    InputKey(VK_CONTROL, true);
    InputKey(VK_PACKET, true);
    InputTyped(typed);
    InputKey(VK_PACKET, false);
    InputKey(VK_CONTROL, false);
}

// When another program takes the keyboard, its keys are released here too. That is no key stroke. A busy
// program hears of it late: whether the window has the keyboard now tells nothing about keys from before.
bool IsTakenAway()
{
    std::array<SDL_Event, 16> next;
    int const count = SDL_PeepEvents(
        next.data(), static_cast<int>(next.size()), SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT);
    auto const end = next.begin() + std::max(count, 0);
    auto const other
        = std::find_if(next.begin(), end, [](SDL_Event const& event) { return event.type != SDL_KEYUP; });
    return other != end && other->type == SDL_WINDOWEVENT
        && other->window.event == SDL_WINDOWEVENT_FOCUS_LOST;
}

// What an input method is still composing would be typed where the click leads. SDL drops with it what was
// typed behind the click and waits.
void DropComposed()
{
    if (SDL_HasEvent(SDL_TEXTINPUT))
        return;
    SDL_StopTextInput();
    SDL_StartTextInput();
}

std::optional<MouseButton> ButtonOf(SDL_MouseButtonEvent const& event)
{
    switch (event.button) {
    case SDL_BUTTON_LEFT:
        return MouseButton::left;
    case SDL_BUTTON_RIGHT:
        return MouseButton::right;
    case SDL_BUTTON_MIDDLE:
        return MouseButton::middle;
    }
    return {};
}

void (*tellSdl)(int) = nullptr; // of a signal

void Close(int)
{
    tellSdl(SIGTERM);
    std::signal(SIGTERM, Close); // SDL has taken it back
    WakeUp();
}

// SDL takes the signals of the terminal and of the desktop as the wish to close, but not the end of the
// terminal.
void HearSignals()
{
    tellSdl = std::signal(SIGTERM, Close);
    for (int const number : { SIGINT, SIGHUP })
        if (std::signal(number, Close) == SIG_IGN)
            std::signal(number, SIG_IGN);
    // When the desktop has ended, or who reads the log, the next word to them would end the program, too.
    std::signal(SIGPIPE, [](int) {});
}

void ShowIcon(SDL_Window& window)
{
    PixelBuffer const icon = GetPackedPicture("Korvane");
    SDL_Surface* const surface = MakeSurface(icon, false);
    SDL_SetWindowIcon(&window, surface);
    SDL_FreeSurface(surface);
}

// What the desktop leaves to windows on a monitor, beside its own bars.
Rect RoomOn(int monitor)
{
    SDL_Rect room {};
    SDL_GetDisplayUsableBounds(monitor, &room);
    return RectAt({ room.x, room.y }, { room.w, room.h });
}

Rect RoomFor(SDL_Window& window) { return RoomOn(std::max(SDL_GetWindowDisplayIndex(&window), 0)); }

// A window can lie on several monitors. Empty: on none that is still there.
Rect RoomAround(Rect place)
{
    Rect room;
    for (int monitor = 0; monitor < SDL_GetNumVideoDisplays(); ++monitor)
        if (Rect const part = RoomOn(monitor); !part.Intersected(place).IsEmpty())
            room = room.United(part);
    return room;
}

// KWin maximises a window that is wider than its monitor in height alone.
Rect OnOneMonitor(Rect place)
{
    for (int monitor = 0; monitor < SDL_GetNumVideoDisplays(); ++monitor)
        if (Rect const room = RoomOn(monitor); room.Contains(place.Centre()))
            return place.Intersected(room);
    return place;
}

Rect Enlarged(Rect place, int scale)
{
    return { place.left * scale, place.top * scale, place.right * scale, place.bottom * scale };
}

Rect PlaceOf(SDL_Window& window)
{
    Point corner;
    Size size;
    SDL_GetWindowPosition(&window, &corner.x, &corner.y);
    SDL_GetWindowSize(&window, &size.width, &size.height);
    return RectAt(corner, size);
}

Rect FrameAround(SDL_Window& window, Rect place)
{
    Rect frame;
    SDL_GetWindowBordersSize(&window, &frame.top, &frame.left, &frame.bottom, &frame.right);
    return { place.left - frame.left, place.top - frame.top, place.right + frame.right,
        place.bottom + frame.bottom };
}

// The desktop puts the frame where the window was to be, and knows nothing of the room that a frame needs.
// Title and menus can be reached on any desktop.
void MoveTo(SDL_Window& window, Rect wanted)
{
    Rect const around = RoomAround(wanted), room = around.IsEmpty() ? RoomFor(window) : around;
    Rect const whole = FrameAround(window, wanted);
    Size const size { std::min(whole.Width(), room.Width()), std::min(whole.Height(), room.Height()) };
    Point const corner { std::clamp(whole.left, room.left, room.right - size.width),
        std::clamp(whole.top, room.top, room.bottom - size.height) };
    Rect const place = RectAt(corner + (wanted.TopLeft() - whole.TopLeft()),
        { wanted.Width() - (whole.Width() - size.width), wanted.Height() - (whole.Height() - size.height) });
    if (room.IsEmpty() || place == PlaceOf(window))
        return;
    SDL_SetWindowSize(&window, place.Width(), place.Height());
    SDL_SetWindowPosition(&window, place.left, place.top);
}

}

std::unique_ptr<DesktopFront> DesktopFront::Open(DesktopPlace const& last)
{
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY"))
        return nullptr;
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland"); // or it would go on to the bare console
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1"); // input methods show themselves what is being composed
    std::signal(SIGTERM, SIG_DFL); // SDL leaves one that is ignored
    if (SDL_Init(SDL_INIT_VIDEO) != 0)
        return nullptr;
    HearSignals();
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0"); // the button is another wish than a signal
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"); // games want the desktop without effects
    // Or a click is lost that comes with the focus, or that a busy program hears of at the same time.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    // Faster and smaller than by way of the graphics card. On Wayland the window would never appear, and with
    // colours that SDL does not know, as those of 30 bits, it would be black.
    bool const isX11 = SDL_GetCurrentVideoDriver() == std::string_view("x11");
    SDL_DisplayMode shown {};
    SDL_GetDesktopDisplayMode(0, &shown);
    if (isX11 && shown.format != SDL_PIXELFORMAT_UNKNOWN)
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    for (auto const dropped : { SDL_DROPFILE, SDL_DROPTEXT }) // or the desktop shows that it can be done
        SDL_EventState(dropped, SDL_DISABLE);
    int const scale = isX11 ? DesktopScale() : 1;
    Rect const wanted = last.window.IsEmpty() ? RectAt({ SDL_WINDOWPOS_UNDEFINED, SDL_WINDOWPOS_UNDEFINED },
                            { GetSystemMetrics(SM_CXSCREEN) * scale, GetSystemMetrics(SM_CYSCREEN) * scale })
                                              : Enlarged(last.window, scale);
    // On X11 the window is maximised from the beginning: a desktop that hears it later puts it elsewhere in
    // between. On Wayland SDL would draw it in the wrong size then.
    Rect const first = last.isMaximized ? OnOneMonitor(wanted) : wanted;
    SDL_Window* const window = SDL_CreateWindow("", first.left, first.top, first.Width(), first.Height(),
        SDL_WINDOW_RESIZABLE | (last.isMaximized && isX11 ? SDL_WINDOW_MAXIMIZED : 0));
    if (!window) {
        SDL_Quit();
        return nullptr;
    }
    if (last.isMaximized && !isX11)
        SDL_MaximizeWindow(window);
    return std::unique_ptr<DesktopFront>(new DesktopFront(*window, last, scale));
}

DesktopFront::DesktopFront(SDL_Window& opened, DesktopPlace last, int pixelSize)
    : window(opened)
    , place(last)
    , scale(pixelSize)
{
    constexpr Size smallest { 320, 240 };
    SDL_SetWindowMinimumSize(&window, smallest.width * scale, smallest.height * scale);
    ShowIcon(window);
    WatchUntoldEvents(window);
    clipboard.emplace(window);
    SDL_EnableScreenSaver();
    SetFront(this);
    session = DesktopSession::Join([] {
        SDL_Event event { .type = SDL_USEREVENT };
        SDL_PushEvent(&event);
        WakeUp();
    });
    Size size;
    SDL_GetWindowSize(&window, &size.width, &size.height); // a small desktop gives less than was asked for
    if (ScreenSize(size) != ScreenPixels().GetSize())
        InputScreenSize(ScreenSize(size));
}

DesktopFront::~DesktopFront()
{
    SetFront(nullptr);
    session.reset();
    if (!isDesktopGone)
        clipboard->LeaveToDesktop();
    clipboard.reset();
    // The program ends, and the desktop takes its window back. SDL would wait for one that ends now, too.
}

bool DesktopFront::WaitForInput(std::optional<unsigned> milliseconds)
{
    SDL_Event event;
    int timeout = milliseconds ? static_cast<int>(std::min<unsigned>(*milliseconds, INT_MAX)) : -1;
    auto const waitAtMost = [&](int pause) { timeout = timeout < 0 ? pause : std::min(timeout, pause); };
    if (clipboard->Serve())
        waitAtMost(50);
    if (comesForward) { // GNOME leaves an icon where it is until the program asks once more
        constexpr unsigned pause = 1000;
        if (SDL_GetKeyboardFocus() == &window)
            comesForward = false;
        else if (SDL_GetTicks() - lastRaised >= pause)
            ComeForward();
        waitAtMost(pause);
    }
    for (bool found = WaitForEvent(window, event, timeout); found; found = SDL_PollEvent(&event)) {
        if (!IsDesktopThere(window, event)) {
            isDesktopGone = true;
            StopLongWork(); // nobody could do it any more, and unsaved work waits
            SetFront(nullptr);
            return false;
        }
        if (auto const held = TakeHeldModifiers(event))
            KeepModifiers(*held);
        FollowLayout(event);
        if (event.type == SDL_SYSWMEVENT)
            inputTime = TimeOf(event);
        InputTime(inputTime);
        Handle(event);
    }
    InputTime({});
    return true;
}

void DesktopFront::Handle(SDL_Event const& event)
{
    if (IsKeyHeld(event))
        return InputHeldKey(VirtualKey(event.key.keysym));
    if (IsKeyboardTaken(event))
        return InputKeysLost();
    if (IsLineTyped(event)) {
        InputKey(VK_RETURN, true);
        return InputKey(VK_RETURN, false);
    }
    if (IsCopyMade(event))
        return TakeCopiedText(true);
    if (IsCopyLate(event))
        return TakeCopiedText(false);
    if (clipboard->Answer(event))
        return;
    switch (event.type) {
    case SDL_QUIT:
        return InputEnd([](bool mayEnd) {
            if (mayEnd)
                InputEnded();
        });
    case SDL_USEREVENT:
        return session->Read();
    case SDL_WINDOWEVENT:
        return HandleWindow(event.window);
    case SDL_MOUSEMOTION:
        return InputMouseMove({ event.motion.x / scale, event.motion.y / scale });
    case SDL_MOUSEBUTTONDOWN:
        DropComposed();
        [[fallthrough]];
    case SDL_MOUSEBUTTONUP:
        InputMouseMove({ event.button.x / scale, event.button.y / scale });
        if (auto const button = ButtonOf(event.button))
            InputMouseButton(*button, event.type == SDL_MOUSEBUTTONDOWN);
        return;
    case SDL_MOUSEWHEEL:
        return InputMouseWheel(
            event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -event.wheel.y : event.wheel.y);
    case SDL_KEYDOWN:
        lastModifiers = IsModifier(VirtualKey(event.key.keysym)) ? 0 : event.key.keysym.mod;
        if (VirtualKey(event.key.keysym) == VK_CONTROL && !AreCopiesTold())
            TakeCopiedText(false); // the next key may paste it
        if (auto const sign = TakeFurtherSign(event.key.keysym); !sign.empty())
            return InputFurtherSign(sign);
        return InputKey(VirtualKey(event.key.keysym), true);
    case SDL_KEYUP:
        lastModifiers = 0; // what an input method types comes without a key
        if (!IsTakenAway())
            InputKey(VirtualKey(event.key.keysym), false);
        return;
    case SDL_TEXTINPUT:
        // Commands have keys of their own on any keyboard, so that what they type does not matter. A Russian
        // one types its letter with Control, too; the right Control can lead to further signs.
        if (lastModifiers & KMOD_LCTRL && !(lastModifiers & KMOD_ALT))
            return;
        if (!(lastModifiers & (KMOD_CTRL | KMOD_ALT)) || IsInCodePage(event.text.text))
            InputTyped(event.text.text);
        return;
    }
}

void DesktopFront::HandleWindow(SDL_WindowEvent const& event)
{
    if (hasFrame)
        KeepPlace();
    switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        return InputScreenSize(ScreenSize({ event.data1, event.data2 }));
    case SDL_WINDOWEVENT_EXPOSED:
        if (!std::exchange(hasFrame, true))
            KeepPlace();
        return ShowScreen(ScreenPixels(), std::array { RectAt({}, ScreenPixels().GetSize()) });
    case SDL_WINDOWEVENT_CLOSE:
        return InputClose();
    case SDL_WINDOWEVENT_MOVED:
        return InputKeysLost(); // Alt and the mouse move it
    case SDL_WINDOWEVENT_FOCUS_LOST:
        InputKeysLost();
        return InputOtherProgram();
    case SDL_WINDOWEVENT_LEAVE:
        return InputMouseLeft();
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        TakeCopiedText(false);
        RedrawWindow(MainWindow(), nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN); // with changed picture files
        PostMessage(MainWindow(), WM_ACTIVATEAPP, true);
        return;
    }
}

void DesktopFront::KeepModifiers(unsigned held)
{
    constexpr std::pair<unsigned, int> modifiers[]
        = { { KMOD_SHIFT, VK_SHIFT }, { KMOD_CTRL, VK_CONTROL }, { KMOD_ALT, VK_MENU } };
    InputKeysLost();
    for (auto const& [modifier, key] : modifiers)
        if (held & modifier)
            InputHeldKey(key);
}

// A pixel that has not all of its room is shown in part.
Size DesktopFront::ScreenSize(Size ofWindow) const
{
    return { (ofWindow.width + scale - 1) / scale, (ofWindow.height + scale - 1) / scale };
}

unsigned DesktopFront::TickCount() { return SDL_GetTicks(); }

void DesktopFront::ShowScreen(PixelBuffer const& screen, std::span<Rect const> changed)
{
    SDL_Surface* const target = SDL_GetWindowSurface(&window);
    if (!target)
        return;
    if (scale > 1)
        for (Rect const rect : changed)
            Enlarge(screen, rect, scale, enlarged);
    SDL_Surface* const source = MakeSurface(scale > 1 ? enlarged : screen, true);
    std::vector<SDL_Rect> parts;
    for (Rect const rect : changed) {
        SDL_Rect const part { rect.left * scale, rect.top * scale, rect.Width() * scale,
            rect.Height() * scale };
        SDL_Rect& drawn = parts.emplace_back(part);
        SDL_BlitSurface(source, &part, target, &drawn); // leaves of it what the window has room for
    }
    SDL_UpdateWindowSurfaceRects(&window, parts.data(), static_cast<int>(parts.size()));
    SDL_FreeSurface(source);
}

// A maximised window goes back to the place that it had before. Only then can anybody see whether the desktop
// has put it there.
void DesktopFront::KeepPlace()
{
    auto const isMaximized = IsMaximized(window);
    if (!isMaximized)
        return;
    place.isMaximized = *isMaximized;
    Rect const now = PlaceOf(window), room = RoomFor(window), whole = FrameAround(window, now);
    // The desktop may tell the place first. One that is larger than the desktop is not maximised.
    bool const fillsDesktop = whole.Intersected(room) == room && now.Intersected(room) == now;
    if (place.isMaximized || fillsDesktop || SDL_GetWindowFlags(&window) & SDL_WINDOW_MINIMIZED)
        return;
    if (!std::exchange(isPlaced, true))
        MoveTo(window, place.window.IsEmpty() ? now : Enlarged(place.window, scale));
    else
        place.window = RectAt({ now.left / scale, now.top / scale }, ScreenSize(now.GetSize()));
}

void DesktopFront::ShowCursor(int cursorId)
{
    if (std::exchange(shownCursor, cursorId) == cursorId)
        return;
    SDL_Cursor*& cursor = cursors[cursorId];
    if (!cursor)
        cursor = MakeDesktopCursor(cursorId, scale);
    SDL_SetCursor(cursor);
}

void DesktopFront::ShowCaret(Rect caret)
{
    if (std::exchange(shownCaret, caret) == caret)
        return;
    Rect const typing = Enlarged(caret, scale);
    SDL_Rect const told { typing.left, typing.top, typing.Width(), typing.Height() };
    SDL_SetTextInputRect(&told);
}

void DesktopFront::ShowTitle(std::string_view title) { SDL_SetWindowTitle(&window, ToUtf8(title).c_str()); }

void DesktopFront::MovePointer(Point at) { SDL_WarpMouseInWindow(&window, at.x * scale, at.y * scale); }

void DesktopFront::Beep() { RingBell(window); }

void DesktopFront::ComeForward()
{
    SDL_RaiseWindow(&window);
    ActivateWindow(window);
    comesForward = true;
    lastRaised = SDL_GetTicks();
}
