#pragma once

#include <cstdint>
#include <string_view>

enum class TokenKind : std::uint8_t {
    end,
    lineEnd,
    name, // also reserved words, and enumerated values with their "!"
    number, // also dates and times, but without a sign
    text, // with its quotes
    sign, // one character
    comment,
    continuation, // "&" at the end of a line
};

struct SourceToken {
    TokenKind kind = TokenKind::end;
    bool isUnclosed = false; // a comment or text without end
    std::size_t begin = 0, end = 0;
};

// What one line leaves open for the next.
struct OpenSource {
    std::uint32_t comments = 0; // one within the other
    char quote = 0; // of a text that goes on behind "&"

    friend bool operator==(OpenSource const&, OpenSource const&) = default;
};

// Takes source text apart and leaves nothing out but blanks and line ends behind "&". It reads a whole text,
// or one line after the other when it is told what the line before has left open.
class TokenScanner {
public:
    explicit TokenScanner(std::string_view text, std::size_t start = 0, OpenSource before = {})
        : source(text)
        , next(start)
        , open(before)
    {
        if (start >= source.size())
            open.quote = 0; // an empty line ends it
    }

    SourceToken Next();
    void MoveTo(std::size_t place)
    {
        next = place;
        open = {};
        isContinued = false;
    }
    OpenSource const& Open() const { return open; } // behind the last token

private:
    bool IsLastInLine(std::size_t place) const;
    SourceToken ReadComment(std::size_t begin);
    SourceToken ReadText(std::size_t begin);
    SourceToken Finish(TokenKind kind, std::size_t end)
    {
        SourceToken const token { kind, false, next, end };
        next = end;
        return token;
    }

    std::string_view source;
    std::size_t next;
    OpenSource open;
    bool isContinued = false; // the next line end does not count
};
