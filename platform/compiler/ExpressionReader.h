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
    bool IsCall() const { return endsInCall; } // what was read last

private:
    enum class Bracket : std::uint8_t { group, call, index, list };

    bool Read(bool isOperandOnly);
    bool ReadBegin(); // of an operand
    bool ReadNext(); // what follows one
    bool ReadName();
    bool ReadCreate();
    bool ReadMember();
    bool OpenBracket(Bracket);
    bool CloseBracket();
    bool GoesOn();
    bool IsOperator() const;
    void TakeOperator();
    bool FinishOperand(bool canBeCalled);
    void SplitName();
    void CheckLiteral();

    ScriptTokens& tokens;
    ScriptNames& names;
    Findings& findings;
    std::vector<Bracket> brackets;
    bool wantsOperand = true;
    bool isCallable = false; // the operand can have arguments
    bool endsInCall = false;
};
