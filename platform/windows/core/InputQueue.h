#pragma once

#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Front.h"

#include <string>

// What a front reported and no loop has taken yet.
struct InputEvent {
    enum class Kind {
        move,
        leave,
        button,
        wheel, // the last one of the mouse
        key,
        text,
        heldKey,
        keysLost,
        lostLetters,
        otherProgram,
        close
    } kind;
    unsigned time = 0;
    Point at; // of the mouse
    MouseButton button = MouseButton::left;
    bool down = false;
    int number = 0; // virtual key, or notches of the wheel
    std::string text; // typed by the key
    Window closed; // by the button on its frame
};

// Turns the next event into messages, or the next one of the mouse for `of` and its children. False: there
// is none.
bool TranslateInput(Window of);
bool TakePress(int virtualKey); // before any message of it; all other events wait. False: there is none
void ForgetClicks(); // that wait to be handled
void ForgetInput(); // events, and keys that are down

Window MouseWindow(InputEvent const&); // who would get it
void HandleMouse(InputEvent const&);
void ForgetPress(); // the next one is no double click
void EndMissedPress(); // nobody pulls any more: a dialog that the press has opened took its release
Window KeyWindow();
void HandleKey(InputEvent const&);

void SetKeyDown(int virtualKey, bool down); // as of the message being handled
