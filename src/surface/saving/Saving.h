#pragma once

#include "platform/system/libraries/LibraryDialogs.h"

class KeptWork;
class PainterRecord;

// False: a view holds something that is wrong, and shows it.
[[nodiscard]] bool AskViewsToSave(PainterRecord&);

// Puts the painted object into the library, under its own name or a new one. False: the developer has been
// told why, and object and library are as before.
[[nodiscard]] bool SaveObject(PainterRecord&, SaveChoice const&);

// Nobody can be asked any more. What is half typed is kept with the object as well as it can be.
void KeepUnsaved(PainterRecord&, KeptWork&);

// Only the Gridsheets of a form, all of them or none. A form that has no place yet keeps them.
[[nodiscard]] bool SaveGridsheets(PainterRecord&);

// Brings only the classes in memory in line with what is painted, so that the object can be run.
[[nodiscard]] bool CompileObject(PainterRecord&);

// Checks its scripts and parts, and the list of messages has what was found, in place of all that it had.
void ListMistakes(PainterRecord&);
