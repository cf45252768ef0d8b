#pragma once

#include "platform/compiler/VariableLines.h"

// Reads the statements of a script and how they nest: each "if" has its "end if", each loop its end.
class StatementReader {
public:
    StatementReader(ScriptTokens&, ScriptNames&, Findings&);

    void ReadAll();

private:
    enum class Kind : std::uint8_t { If, Choose, For, Do, Try };
    struct Block {
        Kind kind = Kind::If;
        std::size_t place = 0;
        bool hasElse = false; // or "case else"
        bool hasCase = false;
        bool isDoubtful = false; // an "if" without "then": perhaps it was to be a single line
    };

    bool ReadStatement();
    bool ReadEnd();
    bool ReadIf();
    bool ReadElse();
    bool ReadElseIf();
    bool ReadCondition();
    bool ReadChoose();
    bool ReadCase();
    bool ReadFor();
    bool ReadDo();
    bool ReadLoopCondition();
    bool ReadTry();
    bool ReadCatch();
    bool ReadFinally();
    bool ReadJump();
    bool ReadGoto();
    bool ReadSql();
    bool ReadSimple();
    bool ReadChange();
    bool ReadVariable(); // that gets a value

    void Open(Block);
    bool Close(Kind, std::string_view words);
    Block* FindBlock(Kind, std::string_view word); // what is still open within it is an error
    void LeaveInner(Kind);
    void TellOpenBlocks();
    void TellOpen(Block const&);
    void CheckLabels();
    bool IsOpen(Kind kind) const { return openBlocks[static_cast<std::size_t>(kind)] > 0; }
    bool IsEnd() const; // of a statement

    ScriptTokens& tokens;
    ScriptNames& names;
    Findings& findings;
    ExpressionReader expressions;
    VariableReader variables;
    std::vector<Block> blocks;
    std::array<std::size_t, 5> openBlocks {}; // of each kind
    int openLineIfs = 0; // those that end with their line, and have no "else" yet
    int doubtfulEnds = 0; // "end if"s that perhaps belong to an outer "if"
    bool isFollowed = false; // by another statement without an end between them
    bool isCutShort = false; // by a statement that took the rest with it
    std::vector<PlacedName> labels, wantedLabels;
};

// The local variables of a script, however wrong the rest of it is.
std::vector<ScriptNames::Variable> CollectDeclarations(std::string_view body);
