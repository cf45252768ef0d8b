#pragma once

#include <string>

// Hands a text to a compiler that asks for it character by character, with the function that it gives. One
// text at a time.
using NextCharacter = int (*)();
NextCharacter FeedText(std::string);
