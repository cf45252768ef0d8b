#pragma once

#include "platform/windows/Controls.h"

#include <string>
#include <utility>

// Where somebody has begun to type in a field. When undo gives the text back, what is typed next goes there:
// it replaces no more than what was typed before.
class TypingPlace {
public:
    void OnKey(EditField const&, int key); // before the field gets it, as long as its text is as it was given
    void GoBack(EditField const&) const; // stays where it is with another text

private:
    std::string text;
    std::pair<unsigned, unsigned> selected;
};
