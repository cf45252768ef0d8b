#pragma once

#include "platform/source/SourceSections.h"
#include "platform/values/ClassIds.h"

// A piece of source text as its painter writes it.
struct WrittenPiece {
    ClassRef object; // of a forward part the main one
    PieceKind kind = PieceKind::type;
    std::string text;
};

// All that the painted object and what is edited with it consist of, in the order in which it is handed over.
using WrittenSource = std::vector<WrittenPiece>;
