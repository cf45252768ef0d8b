#pragma once

class PainterRecord;

// Writes the painted menu anew as source text and hands that to the runtime, piece by piece. False: a piece
// was refused.
[[nodiscard]] bool GenerateMenuSource(PainterRecord&);
