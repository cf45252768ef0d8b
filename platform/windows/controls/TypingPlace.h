#pragma once

#include "platform/windows/Controls.h"

#include <map>
#include <string>
#include <utility>

// Where somebody was in the texts of a field. When undo, redo or his own return brings one of them again, he
// types on there: nothing is selected for him that he had not selected himself.
class TypingPlace {
public:
    void OnKey(EditField const&, int key, bool isChanged); // before the field gets it; changed: by typing
    void Leave(EditField const&); // its text goes, or he does
    void OnReplaced(std::string const& text) { places[text] = { 0U, static_cast<unsigned>(text.size()) }; }
    bool GoBack(EditField const&) const; // false: he was not in this text, and all stays selected

private:
    std::map<std::string, std::pair<unsigned, unsigned>> places; // since he began to type there
    std::string last; // the text when he pressed a key before, or left it
};
