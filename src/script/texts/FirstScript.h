#pragma once

#include "platform/editor/ScriptPlace.h"

// The text of that kind which a developer most likely wants of an object, unless it is named. What belongs to
// the application is reached from every object. Without a script: the object has none of its kind.
ScriptPlace FindFirstScript(Runtime&, ClassRef, CodeKind, ScriptId = noScript);
