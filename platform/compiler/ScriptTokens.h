#pragma once

#include "platform/compiler/Findings.h"
#include "platform/compiler/Words.h"
#include "platform/source/TokenScanner.h"

#include <array>

struct ScriptToken : WordMeaning { // of a name
    TokenKind kind = TokenKind::end;
    bool isUnclosed = false;
    bool isContinued = false; // "&" stands before it
    std::string_view text;
    std::size_t begin = 0, end = 0;
};

// The tokens of a script without its comments. What is wrong with a token itself is told when its turn comes.
class ScriptTokens {
public:
    ScriptTokens(std::string_view source, std::size_t begin, std::size_t end, Findings&);

    ScriptToken const& Current() const { return tokens[first]; }
    ScriptToken const& Following(std::size_t count = 1); // at most 3

    bool Is(Word word) const { return Current().kind == TokenKind::name && Current().word == word; }
    bool IsSign(char sign) const { return IsSign(Current(), sign); }
    static bool IsSign(ScriptToken const& token, char sign)
    {
        return token.kind == TokenKind::sign && token.text.front() == sign;
    }
    static bool IsStatementEnd(ScriptToken const& token)
    {
        return token.kind == TokenKind::lineEnd || token.kind == TokenKind::end || IsSign(token, ';');
    }
    bool IsPair(char firstSign, char secondSign); // two signs without a gap, as in "::"
    bool IsLineEnd() const
    {
        return Current().kind == TokenKind::lineEnd || Current().kind == TokenKind::end;
    }
    bool IsStatementEnd() const { return IsStatementEnd(Current()); }

    void Next();
    bool Take(Word);
    bool Take(char sign);
    void SkipLine(); // to its end
    bool Refuse(); // the current token: false, always
    void Cut(std::size_t length); // of the current name; the rest of it is read anew
    void MoveTo(std::size_t place);

    std::size_t Place() const { return Current().begin; }
    std::string_view Source() const { return source; }
    bool IsBrokenOff() const { return isBrokenOff; } // by a comment that never ends

private:
    ScriptToken Read();
    ScriptToken MakeToken(TokenKind, std::size_t begin, std::size_t end) const;
    void TellFault();

    std::string_view source;
    TokenScanner scanner;
    Findings& findings;
    std::array<ScriptToken, 4> tokens; // the current one and those that were looked at already
    std::size_t first = 0, count = 0;
    bool isBrokenOff = false;
};
