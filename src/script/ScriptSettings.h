#pragma once

#include "platform/compiler/Compiler.h"
#include "platform/editor/Editor.h"

struct Environment;

// What the developer has chosen for all script views.
struct ColourSetting {
    char const* key;
    Colour TextColours::*colour;
};
inline constexpr ColourSetting colourSettings[] = {
    { "ScriptWordColor", &TextColours::words },
    { "ScriptTypeColor", &TextColours::types },
    { "ScriptTextColor", &TextColours::texts },
    { "ScriptNumberColor", &TextColours::numbers },
    { "ScriptCommentColor", &TextColours::comments },
};
constexpr int usualScriptSize = 10, usualTabWidth = 4, widestTab = 32; // points; characters

struct ScriptSettings {
    EditorLook look;

    void Read(Environment&); // tells the compiler, too
};
