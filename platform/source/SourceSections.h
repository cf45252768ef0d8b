#pragma once

#include "platform/source/TokenReader.h"

#include <vector>

// The parts of a class's source text, in the order in which they are written.
enum class PieceKind : std::uint8_t {
    forward,
    type,
    globalVariables,
    sharedVariables,
    instanceVariables,
    prototypes,
    create,
    destroy,
    event,
    function,
};

struct Piece {
    PieceKind kind = PieceKind::type;
    std::string_view gap; // blank lines and comments before it
    std::string_view text; // from its declaration line to the end of its last line
};

// Takes a library entry apart. Nothing is lost: the pieces with their gaps are the whole text but for `rest`,
// what stands after the last one.
class SourceSections {
public:
    explicit SourceSections(std::string_view source);

    std::vector<Piece> const& Pieces() const { return pieces; }
    std::string_view Rest() const { return rest; }
    std::optional<SourceFault> const& Fault() const { return fault; }

private:
    std::vector<Piece> pieces;
    std::string_view rest;
    std::optional<SourceFault> fault;
};

// What the first words of a piece say about it. `lastWord` ends it, after "end".
struct PieceBeginning {
    PieceKind kind = PieceKind::type;
    std::string_view lastWord;
};
std::optional<PieceBeginning> ReadPieceBeginning(std::string_view text);

// Exactly one piece of this kind. One that ended too early or too late would take its neighbours with it when
// the entry is read again.
bool IsWholePiece(std::string_view text, PieceKind);
