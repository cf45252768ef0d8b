/*
 * Keeps the input that a front reports until a message loop asks for it, then handles it one event
 * at a time. The Input functions append to `events`, mostly through Report, and TranslateInput
 * takes an event out and acts on it or passes it to HandleKey or HandleMouse. The keys that count
 * as down change as events are handled, not when they are reported, so IsDown fits the message
 * being handled even if the queue lags behind. Some input is swallowed on the way: typing after
 * ForgetTyping, and a quick second close.
 */
#include "platform/windows/core/InputQueue.h"

#include "platform/Listeners.h"
#include "platform/windows/Input.h"
#include "platform/windows/InputGrab.h"
#include "platform/windows/LongWork.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/PressWatcher.h"
#include "platform/windows/core/Screen.h"
#include "platform/windows/core/WindowTree.h"

#include <algorithm>
#include <array>
#include <deque>
#include <utility>

namespace {

std::deque<InputEvent> events;
std::array<bool, 256> keysDown {}; // as of the event being handled
Point reportedPointer;
std::optional<unsigned> reportedTime;
unsigned handledTime = 0;

// The time set by InputTime wins over the clock. Keys and buttons carry the last reported place of
// the pointer, so they keep it however late they are handled.
void Report(InputEvent event)
{
    event.time = reportedTime.value_or(GetTickCount());
    event.at = reportedPointer;
    events.push_back(std::move(event));
}

bool IsForKeyboard(InputEvent const& event)
{
    return event.kind == InputEvent::Kind::key || event.kind == InputEvent::Kind::text;
}

// Keys wait, and all that belongs between them: they may be from before a press that gives `of` the keyboard.
bool IsFor(InputEvent const& event, Window of)
{
    // Relies on the order of Kind: a new kind of mouse event must stand before `wheel`, another
    // one after it.
    return event.kind <= InputEvent::Kind::wheel && IsWithin(MouseWindow(event), of);
}

std::function<void()>& LostLettersWatcher()
{
    static std::function<void()> watcher;
    return watcher;
}

// Made at the first call, so a watcher constructed during static initialisation already finds it.
Listeners<PressWatcher>& PressWatchers()
{
    static Listeners<PressWatcher> watchers;
    return watchers;
}

struct Close {
    Window window;
    unsigned time = 0;
};
Close lastClose; // since the last press

// Who clicks twice on the button of the desktop's frame ends a preview, and not the program behind it.
bool IsSecondClose(Window window)
{
    unsigned const now = GetTickCount();
    // The time is renewed by each call, so a third click is measured from the second. The unsigned
    // difference stays right when the tick count wraps round.
    unsigned const pause = now - std::exchange(lastClose.time, now);
    // The window closed last has vanished and the click comes at the pace of a double click: it
    // was still meant for that window.
    if (lastClose.window && !IsWindowVisible(lastClose.window) && IsRepeatedPress(pause, {}))
        return true;
    lastClose.window = window;
    return false;
}

struct TypedOn {
    Window window; // that has the keyboard, and is not meant
    unsigned time = 0;
};
TypedOn typedOn;

// With Ctrl or Alt they are commands, and those are for the window that he sees.
bool IsTypedOn(InputEvent const& event)
{
    constexpr unsigned look = 1000; // milliseconds
    // Any of these ends the swallowing: a mouse button, a pause of a second, another window with
    // the keyboard, or a grab.
    if (event.kind == InputEvent::Kind::button || event.time - typedOn.time >= look
        || KeyWindow() != typedOn.window || CurrentGrab())
        typedOn = {};
    // Ctrl and Alt together are AltGr on many keyboards and type characters, so just one of the
    // two makes a command.
    bool const isCommand = event.number == VK_ESCAPE || IsModifier(event.number)
        || (event.number >= VK_F1 && event.text.empty()) || IsDown(VK_CONTROL) != IsDown(VK_MENU);
    bool const isPress
        = event.kind == InputEvent::Kind::text || (event.kind == InputEvent::Kind::key && event.down);
    if (!typedOn.window || !isPress || isCommand)
        return false;
    // Each swallowed press begins the second anew. After ForgetTyping at 5000, presses at 5600 and
    // 6500 are swallowed, and one at 7500 gets through.
    typedOn.time = event.time;
    return true;
}

// Indexed by the value of MouseButton, so the order must follow that enumeration.
constexpr int buttonKeys[] = { VK_LBUTTON, VK_RBUTTON, VK_MBUTTON };

}

PressWatcher::PressWatcher() { PressWatchers().Add(*this); }
PressWatcher::~PressWatcher() { PressWatchers().Remove(*this); }

bool TranslateInput(Window of)
{
    auto const next = of
        ? std::ranges::find_if(events, [&](InputEvent const& event) { return IsFor(event, of); })
        : events.begin();
    if (next == events.end())
        return false;
    // Copied and taken out before it is handled. A handler may report input or run a loop of its
    // own, and either would make `next` invalid.
    InputEvent const event = *next;
    events.erase(next);
    if (event.kind == InputEvent::Kind::heldKey) { // its release is no key stroke
        SetKeyDown(event.number, true);
        return true;
    }
    if (event.kind == InputEvent::Kind::keysLost) {
        // The keys just count as up; no release messages are made for them.
        keysDown = {};
        return true;
    }
    if (event.kind == InputEvent::Kind::lostLetters) {
        SendMessage(GetFocus(), WM_LETTERSLOST);
        if (auto const& watcher = LostLettersWatcher())
            watcher();
        return true;
    }
    if (event.kind == InputEvent::Kind::otherProgram) {
        ReleaseCapture();
        return true;
    }
    if (event.kind == InputEvent::Kind::close) {
        // Asked again although InputClose did so, because events handled since then may have
        // disabled the window.
        if (IsWindowEnabled(event.closed))
            PostMessage(event.closed, WM_CLOSE);
        else
            MessageBeep();
        return true;
    }
    // The kinds above leave GetMessageTime as it was.
    handledTime = event.time;
    if (event.down) {
        lastClose = {};
        PressWatchers().Tell([](PressWatcher& watcher) { watcher.OnPress(); });
    }
    // Comes before the key is marked as down, so IsDown never sees a swallowed press.
    if (IsTypedOn(event)) {
        MessageBeep();
        return true;
    }
    if (event.kind == InputEvent::Kind::button)
        SetKeyDown(buttonKeys[static_cast<int>(event.button)], event.down);
    if (IsForKeyboard(event))
        HandleKey(event);
    else
        HandleMouse(event);
    return true;
}

// The release stays in the queue, and since `keysDown` is not touched, IsDown does not report the
// taken press.
bool TakePress(int virtualKey)
{
    auto const press = std::ranges::find_if(events, [&](InputEvent const& event) {
        return event.kind == InputEvent::Kind::key && event.down && event.number == virtualKey;
    });
    if (press == events.end())
        return false;
    events.erase(press);
    return true;
}

// Only their presses: the first release may belong to one before.
void ForgetClicks()
{
    // The front gets its turn first, so that clicks it reports now are dropped too.
    if (TheFront())
        TheFront()->WaitForInput(0);
    std::erase_if(
        events, [](InputEvent const& event) { return event.kind == InputEvent::Kind::button && event.down; });
}

void ForgetTyping() { typedOn = { KeyWindow(), handledTime }; }

void ForgetInput()
{
    events.clear();
    keysDown = {};
}

// at() throws for a key outside 0 to 255, whereas IsDown answers false.
void SetKeyDown(int virtualKey, bool down) { keysDown.at(static_cast<std::size_t>(virtualKey)) = down; }

bool IsDown(int virtualKey)
{
    return virtualKey > 0 && virtualKey < 256 && keysDown[static_cast<std::size_t>(virtualKey)];
}

void InputTime(std::optional<unsigned> milliseconds) { reportedTime = milliseconds; }

unsigned GetMessageTime() { return handledTime; }

void InputMouseMove(Point at)
{
    // Two moves in a row leave one event; with a press between them both stay, and their order
    // with it.
    reportedPointer = at;
    // A slow handler sees where the mouse is now, not where it has been.
    if (!events.empty() && events.back().kind == InputEvent::Kind::move)
        events.pop_back();
    Report({ InputEvent::Kind::move });
}

void InputMouseLeft() { Report({ InputEvent::Kind::leave }); }

void InputMouseButton(MouseButton button, bool down)
{
    Report({ .kind = InputEvent::Kind::button, .button = button, .down = down });
}

void InputMouseWheel(int notches) { Report({ .kind = InputEvent::Kind::wheel, .number = notches }); }

void InputKey(int virtualKey, bool down)
{
    if (virtualKey <= 0 || virtualKey >= 256)
        return;
    Report({ .kind = InputEvent::Kind::key, .down = down, .number = virtualKey });
}

void InputHeldKey(int virtualKey) { Report({ .kind = InputEvent::Kind::heldKey, .number = virtualKey }); }

void InputKeysLost() { Report({ InputEvent::Kind::keysLost }); }

void InputOtherProgram() { Report({ InputEvent::Kind::otherProgram }); }

// What was typed before it comes first, and may be unsaved.
void InputClose()
{
    Window const window = MainWindow();
    if (IsSecondClose(window))
        return;
    if (IsWindowEnabled(window)) {
        StopLongWork();
        Report({ .kind = InputEvent::Kind::close, .closed = window });
    } else
        MessageBeep();
}

void SetLostLettersWatcher(std::function<void()> next) { LostLettersWatcher() = std::move(next); }

void InputLostLetters() { Report({ InputEvent::Kind::lostLetters }); }

void InputText(std::string_view ansi)
{
    // Text joins the press reported just before it, so HandleKey sees the key and its characters
    // as one. With anything between them it becomes an event of its own.
    if (!events.empty() && events.back().kind == InputEvent::Kind::key && events.back().down)
        events.back().text += ansi;
    else
        Report({ .kind = InputEvent::Kind::text, .text = std::string(ansi) });
}
