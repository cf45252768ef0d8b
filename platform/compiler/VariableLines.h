#pragma once

#include "platform/compiler/ExpressionReader.h"

#include <optional>

enum class MemberNames : std::uint8_t { plain, anyWord }; // those of a structure may be reserved words

// Reads declarations of variables: [private] [constant] TYPE[{n}] NAME[bounds] [= value], NAME …
class VariableReader {
public:
    VariableReader(ScriptTokens&, ScriptNames&, Findings&, MemberNames = MemberNames::plain);

    void ReadAll(); // a text that holds nothing else
    bool BeginsHere(); // rather than another statement
    bool ReadLine();

private:
    bool ReadAccessLabel();
    bool ReadType(ScriptNames::Variable&);
    bool ReadSize(std::string_view type);
    bool ReadVariable(ScriptNames::Variable);
    bool ReadBounds();
    std::optional<std::int64_t> ReadBound(bool& isGood);

    ScriptTokens& tokens;
    ScriptNames& names;
    Findings& findings;
    ExpressionReader expressions;
    MemberNames const memberNames;
};
