/*
 * Searches, counts, classifies and changes text whose characters take one or two bytes, depending
 * on the code page. A byte alone does not tell whether it is a character or the second half of
 * one, so the functions walk from the beginning. Positions and lengths are in bytes; only
 * MbsCharCount counts characters.
 */
#include "foundation/MultiByteText.h"

#include <algorithm>

#include "platform/windows/CodePage.h"

namespace {

// The characters of a text in their order.
class Walk {
public:
    explicit Walk(std::string_view walked)
        : text(walked)
    {
    }

    bool AtEnd() const { return at >= text.size(); }
    std::size_t Position() const { return at; }
    bool IsDouble() const { return IsDBCSLeadByte(Byte(0)); }
    // A lead byte at the very end, without its second half.
    bool IsCut() const { return IsDouble() && at + 1 == text.size(); }
    // The bytes 0x82 0xA0 give 0x82A0; a cut character gives its lead byte alone.
    unsigned Character() const { return IsDouble() && !IsCut() ? Byte(0) * 256u + Byte(1) : Byte(0); }
    // May step one past the end at a cut character, which is why AtEnd compares with >=.
    void Next() { at += IsDouble() ? 2 : 1; }

private:
    unsigned char Byte(std::size_t further) const { return static_cast<unsigned char>(text[at + further]); }

    std::string_view text;
    std::size_t at = 0;
};

char ChangedCase(char letter, unsigned mode)
{
    // Only ASCII letters change. With both bits set, the case is swapped.
    if ((mode & toUpper) && letter >= 'a' && letter <= 'z')
        return static_cast<char>(letter - 'a' + 'A');
    if ((mode & toLower) && letter >= 'A' && letter <= 'Z')
        return static_cast<char>(letter - 'A' + 'a');
    return letter;
}

}

bool IsMultiByteCodePage() { return GetCPInfo().maxCharSize > 1; }

std::optional<std::size_t> MbsFindChar(std::string_view text, unsigned character)
{
    if (text.empty())
        return {};
    // The terminating zero is found at the end, as strchr would, but an empty text has already
    // been answered with nothing.
    if (character == 0)
        return text.size();
    for (Walk walk(text); !walk.AtEnd(); walk.Next()) {
        if (walk.Character() == character)
            return walk.Position();
    }
    return {};
}

std::optional<std::size_t> MbsFindLastChar(std::string_view text, unsigned character)
{
    if (character == 0)
        return MbsFindChar(text, character);
    std::optional<std::size_t> found;
    for (Walk walk(text); !walk.AtEnd(); walk.Next()) {
        if (walk.Character() == character)
            found = walk.Position();
    }
    return found;
}

std::optional<std::size_t> MbsFindString(std::string_view text, std::string_view pattern)
{
    // Compares only where a character begins, so a pattern cannot match from the second half of
    // one.
    for (Walk walk(text); !walk.AtEnd(); walk.Next()) {
        if (text.substr(walk.Position()).starts_with(pattern))
            return walk.Position();
    }
    return {};
}

std::size_t MbsCharCount(std::string_view text)
{
    std::size_t count = 0;
    // A cut character at the end is not counted.
    for (Walk walk(text); !walk.AtEnd() && !walk.IsCut(); walk.Next())
        ++count;
    return count;
}

ByteClass MbsByteClass(std::string_view text, std::size_t index)
{
    if (text.empty())
        return ByteClass::none;
    index = std::min(index, text.size() - 1);
    Walk walk(text);
    // Stops at the character that covers the index. With a double one at 0 and a single one at 2,
    // index 1 stays at 0 and is a trail byte, while index 2 moves on and is single.
    while (walk.Position() + (walk.IsDouble() ? 1 : 0) < index)
        walk.Next();
    if (walk.Position() == index)
        return walk.IsDouble() ? ByteClass::lead : ByteClass::single;
    return IsTrailByte(static_cast<unsigned char>(text[index])) ? ByteClass::trail : ByteClass::none;
}

std::size_t MbsChangeCase(std::string& text, std::size_t count, unsigned mode)
{
    count = std::min(count, text.size());
    for (Walk walk(std::string_view(text).substr(0, count)); !walk.AtEnd(); walk.Next()) {
        // The second half of a double character may have the value of an ASCII letter and must
        // stay as it is.
        if (!walk.IsDouble())
            text[walk.Position()] = ChangedCase(text[walk.Position()], mode);
    }
    return count;
}

std::size_t MbsLowerN(std::string& text, std::size_t count) { return MbsChangeCase(text, count, toLower); }

std::size_t MbsUpperN(std::string& text, std::size_t count) { return MbsChangeCase(text, count, toUpper); }

std::string& MbsLower(std::string& text)
{
    MbsLowerN(text, text.size());
    return text;
}

std::string& MbsUpper(std::string& text)
{
    MbsUpperN(text, text.size());
    return text;
}

bool IsAsciiDigit(unsigned char byte) { return byte >= '0' && byte <= '9'; }
