#pragma once

#include <string>
#include <string_view>
#include <vector>

// The ANSI code page that all text of the program is in: 1252, or 932 with characters of two bytes.
constexpr int CP_ACP = 0;
bool SetCodePage(int); // false: unknown, nothing changed
int GetACP();

std::u32string ToUnicode(std::string_view);
std::string ToUtf8(std::string_view);
// "?" for each letter that the code page lacks; one that is written apart from its accent is put together
// first. The developer is told by InputLostLetters when he has typed, pasted or read it.
std::string FromUtf8(std::string_view);
bool IsInCodePage(std::string_view utf8); // it has all of these letters
// For texts of other programs: blanks and hyphens that the code page lacks become its own ones, and marks
// that nobody sees go.
std::string WithPlainSigns(std::string_view utf8);
bool IsUtf8(std::string_view);
std::string_view WithoutMark(std::string_view utf8); // some editors put one before the text

// In 932 the second byte of a character can look like a letter or like one of @[\\]^_`{|}~. So whoever looks
// for these, cuts a text or goes through it does it by characters.
std::vector<std::string_view> CharactersOf(std::string_view); // for short texts
std::size_t CountCharacters(std::string_view);
std::string_view FirstCharacters(std::string_view text, std::size_t count);
// Bytes of the character that begins at `at`: 2 only when a lead byte is followed by a trail byte.
std::size_t CharacterLength(std::string_view text, std::size_t at);
std::size_t CharacterBefore(std::string_view text, std::size_t at); // where the last one before `at` begins
// The beginning of the text, at most `bytes` long, without half a character at the end.
std::string_view CutAtCharacter(std::string_view text, std::size_t bytes);
// As std::string_view::find, but it finds whole characters only.
std::size_t FindAtCharacter(std::string_view text, std::string_view wanted, std::size_t from = 0);

// A character as WM_CHAR brings it: the first of two bytes is the higher one.
int CharacterCode(std::string_view character);
std::string CharacterOf(int code);

// Names compare without regard to case, A to Z only, and by whole characters.
bool SameName(std::string_view, std::string_view);
int CompareNames(std::string_view, std::string_view); // below 0, 0, above 0
struct NameOrder {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const { return CompareNames(a, b) < 0; }
};
bool IsInWord(std::string_view character); // a letter, a digit or "_": what a double click selects
std::string_view Trimmed(std::string_view, std::string_view blanks = " "); // at both ends
std::string LowerName(std::string_view); // the same text for all spellings of a name
// For what people read: letters with accents, Greek and Cyrillic ones, too. Every character keeps its place.
std::string LowerText(std::string_view);
std::string UpperText(std::string_view);
int UpperLetter(int code); // of a character
bool SameText(std::string_view, std::string_view); // but for case
int CompareTexts(std::string_view, std::string_view); // as in a dictionary: "Ä" beside "A"
