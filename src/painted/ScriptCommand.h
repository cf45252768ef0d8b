#pragma once

class ControlObject;
class PainterRecord;
struct ScriptLocation;

void OpenScript(PainterRecord&, ScriptLocation); // in its view, which may have to be opened for it

// "Edit script" is one command with two numbers, so that its button can tell whether the object has
// scripts.
void ShowScriptCommand(PainterRecord&, ControlObject const&);

// The object's script, or without one that of what is selected, or else of the painted object.
void EditScript(PainterRecord&, ControlObject const* = nullptr);
