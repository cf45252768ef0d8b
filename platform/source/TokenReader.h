#pragma once

#include "platform/source/TokenScanner.h"

#include <optional>
#include <string>

// Why source text cannot be understood, and where.
struct SourceFault {
    std::size_t at = 0;
    std::string reason; // a sentence for the developer
};

// The tokens of declarations, one at a time: comments and continued lines vanish, a number has its sign.
class TokenReader {
public:
    explicit TokenReader(std::string_view source, std::size_t start = 0);

    TokenKind Kind() const { return kind; }
    std::string_view Token() const { return token; } // of a text what stands between the quotes
    std::size_t Place() const { return place; } // where the token begins
    std::string_view TextSince(std::size_t begin) const; // up to the token, without the blanks before it
    bool IsSign(char sign) const { return kind == TokenKind::sign && token.front() == sign; }
    bool IsName(std::string_view name) const;
    bool IsLineEnd() const { return kind == TokenKind::lineEnd || kind == TokenKind::end; }

    void Next();
    void SkipLine(); // to the first token of the next line
    void Cut(std::size_t length); // of the current name; the rest of it is read anew
    void SkipStatement(); // or behind a ";"
    // Moves on when the token is the one asked for.
    bool Take(char sign);
    bool TakeName(std::string_view name);
    std::string TakeText(); // of a text, with its escapes undone

    // The first fault counts; from there on the source is at its end.
    bool Fail(std::string reason); // false, always
    std::optional<SourceFault> const& Fault() const { return fault; }

private:
    void Finish(TokenKind newKind, std::size_t end)
    {
        kind = newKind;
        token = source.substr(place, end - place);
    }

    std::string_view source;
    TokenScanner scanner;
    std::size_t place = 0;
    std::string_view token;
    TokenKind kind = TokenKind::end;
    std::optional<SourceFault> fault;
};
