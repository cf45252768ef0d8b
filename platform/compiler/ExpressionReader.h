#pragma once

#include "platform/compiler/ScriptNames.h"
#include "platform/compiler/ScriptTokens.h"

// Reads values, calls and what they are made of. Brackets are kept in a list: a text may nest them deeper
// than functions can call each other.
class ExpressionReader {
public:
    ExpressionReader(ScriptTokens& scriptTokens, ScriptNames& scriptNames, Findings& found)
        : tokens(scriptTokens)
        , names(scriptNames)
        , findings(found)
    {
    }

    bool ReadValue(); // up to what cannot belong to it
    bool ReadOperand(); // up to an operator
    bool ReadRest(); // of a value whose first operand is read
    bool IsCall() const { return operand.isCall; } // what was read last
    // The variable or property that was read last is to get a value. False: it is none.
    bool Change(std::size_t place);

private:
    enum class BracketKind : std::uint8_t { group, call, index, list };
    struct Operand {
        std::size_t step = ScriptNames::Step::none; // its last name
        bool isCallable = false; // it can have arguments
        bool isCall = false, isChangeable = false;
    };
    struct Bracket {
        BracketKind kind = BracketKind::group;
        Operand before;
    };

    bool Read(bool isOperandOnly);
    bool ReadBegin(); // of an operand
    bool ReadNext(); // what follows one
    bool ReadName();
    bool ReadCreate();
    bool ReadMember(std::size_t owner); // a step, or none
    bool OpenBracket(BracketKind);
    bool CloseBracket();
    bool GoesOn();
    bool IsOperator() const;
    void TakeOperator();
    bool IsIn(BracketKind kind) const { return !brackets.empty() && brackets.back().kind == kind; }
    bool IsClosing(BracketKind kind) const { return tokens.IsSign("))]}"[static_cast<int>(kind)]); }
    bool FinishOperand() { return FinishOperand(Operand()); }
    bool FinishOperand(Operand);
    void SplitName();
    void CheckLiteral();

    ScriptTokens& tokens;
    ScriptNames& names;
    Findings& findings;
    std::vector<Bracket> brackets;
    bool wantsOperand = true;
    bool hasSign = false; // "-a"
    Operand operand; // the last one
};
