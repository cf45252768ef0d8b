#pragma once

#include "platform/windows/Windows.h"

class ScriptView;

enum class ScriptMenu {
    whole,
    pasteSpecial,
    functions,
    sql,
    statements
}; // the last three in the order of the menu

// Each runs what is chosen.
void ShowScriptMenu(ScriptView&, ScriptMenu, Point screen);
void ShowPrototypeMenu(ScriptView&, Point screen);

void ShowStatesIn(Menu, ScriptView const&); // what can be done now
