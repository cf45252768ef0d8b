/*
 * Decides whether a text can serve as a name in the script language. Two word lists, one of the
 * language and one of qualifiers, are searched with NameOrder, and a character test separates
 * letters, digits and signs. The last function joins these tests with the length limit, while the
 * others can be asked singly to learn which rule a name breaks.
 */
#include "platform/source/ReservedWords.h"

#include "platform/CodePage.h"

#include <algorithm>
#include <array>
#include <set>

namespace {
using Words = std::set<std::string_view, NameOrder>;

constexpr std::string_view languageWords[] = { "alias", "and", "autoinstantiate", "call", "case", "choose",
    "commit", "connect", "constant", "continue", "create", "cursor", "declare", "delete", "descriptor",
    "destroy", "disconnect", "do", "dynamic", "else", "elseif", "end", "enumerated", "event", "execute",
    "exit", "external", "false", "fetch", "first", "for", "forward", "from", "function", "global", "goto",
    "halt", "if", "immediate", "indirect", "insert", "into", "intrinsic", "is", "last", "library", "loop",
    "next", "not", "of", "on", "or", "parent", "prepare", "prior", "private", "privateread", "privatewrite",
    "procedure", "protected", "protectedread", "protectedwrite", "prototypes", "public", "readonly", "ref",
    "return", "rollback", "rpcfunc", "select", "selectblob", "shared", "static", "step", "subroutine",
    "super", "system", "systemread", "systemwrite", "then", "this", "to", "trigger", "true", "type", "until",
    "updateblob", "using", "variables", "while", "with", "within", "_debug" };

// Some of these words are in the language list as well; "value", "reference", "post" and "null"
// are only here. So "post" is a reserved name but not a reserved word. The set is built at the
// first call.
Words const& QualifierWords()
{
    static Words const words { "value", "reference", "readonly", "public", "private", "protected", "dynamic",
        "event", "function", "post", "static", "trigger", "null" };
    return words;
}

// The order is part of the result: GetPronounIndex returns the place in this list plus one, so 0
// is left for no match.
constexpr std::array<std::string_view, 3> pronouns { "this", "parent", "super" };

bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Developers name objects in their own language; its quotation marks, arrows and the like are no letters.
bool IsForeignLetter(char32_t c)
{
    // Accented letters such as U+00E9 pass. The signs for times and divided by, the range from
    // U+2000 to U+3004 with its arrows, and the replacement character U+FFFD do not.
    return c >= 0xC0 && c != 0xD7 && c != 0xF7 && (c < 0x2000 || c > 0x3004) && c != 0xFFFD;
}

bool IsNameCharacter(char32_t c, bool first)
{
    if (c >= 0x80)
        return IsForeignLetter(c);
    auto const letter = static_cast<char>(c);
    // Digits and the signs $, %, # and - are refused only at the start, so "a-1" passes and "1a"
    // does not. An underscore may stand anywhere.
    return IsLetter(letter) || letter == '_'
        || (!first && (IsDigit(letter) || std::string_view("$%#-").find(letter) != std::string_view::npos));
}
}

std::span<std::string_view const> ReservedWords() { return languageWords; }

bool IsReservedWord(std::string_view name)
{
    static Words const words(std::begin(languageWords), std::end(languageWords));
    return words.contains(name);
}

bool IsReservedName(std::string_view name) { return IsReservedWord(name) || QualifierWords().contains(name); }

int GetPronounIndex(std::string_view name)
{
    auto const found
        = std::find_if(pronouns.begin(), pronouns.end(), [&](auto word) { return SameName(word, name); });
    return found == pronouns.end() ? 0 : static_cast<int>(found - pronouns.begin()) + 1;
}

// Characters are counted, not bytes, so letters of several bytes do not shorten the limit. A name
// of exactly 40 still fits.
bool IsTooLongForName(std::string_view name) { return CountCharacters(name) > longestName; }

bool HasNameCharacters(std::string_view name)
{
    auto const characters = ToUnicode(name);
    // The check for an empty text has to come first, since front() and begin() + 1 need at least
    // one character.
    return !characters.empty() && IsNameCharacter(characters.front(), true)
        && std::all_of(
            characters.begin() + 1, characters.end(), [](auto c) { return IsNameCharacter(c, false); });
}

bool libIsUsableName(std::string_view name)
{
    return !IsTooLongForName(name) && !IsReservedName(name) && HasNameCharacters(name);
}
