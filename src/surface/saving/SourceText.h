#pragma once

#include <iosfwd>

class PainterRecord;
class Runtime;
struct WrittenClass;

// Writes the painted object anew as source text and hands that to the runtime, piece by piece. False: a piece
// was refused, and what is there now is no whole object.
[[nodiscard]] bool GenerateSource(PainterRecord&);

// What that would give for the object as it was opened: saving leaves the stored text where this stays the
// same.
void NoteWrittenSource(PainterRecord&);

// Each piece is also written to the copy, in the same order.
[[nodiscard]] bool HandOverSource(Runtime&, WrittenClass const& main, std::ostream& copy);
