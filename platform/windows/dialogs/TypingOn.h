#pragma once

#include "platform/windows/Windows.h"

// Tells the keys that answer a message box from those that somebody types on: he has not seen the box yet, or
// looks at his paper.
class TypingOn {
public:
    TypingOn(Window messageBox, bool interruptsTyping);

    bool Takes(Message const& key); // it was meant for another place
    void PressLetter(); // nothing was typed behind it

private:
    bool TakesText(int key, bool isFirst);

    Window const box;
    bool const interrupts; // a letter can begin a word then, and Return ends what was typed before
    unsigned last; // when a key was pressed
    bool isChoosing = false; // by Tab or an arrow: he has seen the box
    bool isBehindText = false;
    int letter = 0; // that waits
};
