#pragma once

class PainterRecord;

bool HasUnsaved(PainterRecord const&); // in the painted object, or typed and not taken over yet
