#pragma once

#include "platform/editor/Editor.h"

struct Environment;

// Statements to be filled in. Comments mark the places.
struct StatementFrame {
    std::string name, text;
};
std::vector<StatementFrame> ListStatementFrames(); // but those of SQL
std::string Indented(
    std::string_view frame, std::string_view indent); // each line as far to the right as the first
std::string StatementFrameOf(Environment&, int command); // of one of the commands that paste a statement
bool PastesCapitals(Environment&); // "IF" in place of "if", as the developer has chosen
void PasteFrame(Editor&, std::string_view); // selects its first place
bool SelectNextMarker(Editor&); // false: there is none behind the selection
