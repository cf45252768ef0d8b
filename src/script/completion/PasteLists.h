#pragma once

#include "script/completion/CompletionChoices.h"

class ShownScript;

// What a command of "Paste Special" or "Paste Function" offers, wherever the caret is.
std::vector<CompletionChoice> ListNamesToPaste(Environment&, ShownScript const&, int command);
bool HasNamesToPaste(Environment&, ShownScript const&, int command); // the same is not empty
