/*
 * Gives an SQLite database functions written in C++, some of them in the place of its own. A call
 * passes through Call, which leaves the result at NULL if an argument is NULL, so the functions
 * behind it see only values. Those that search or match texts first ask MayCompare, which refuses
 * too much work and ends a statement that is to stop. Where it or MayMatch returns false, the
 * result is already set and the function has to return without setting another.
 */
#include "platform/database/SqlFunctions.h"

#include "platform/values/StoredDates.h"

#include <sqlite3.h>

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

namespace {

using Arguments = sqlite3_value**;

// The bytes are counted after the text is fetched, since fetching may convert the value and change
// its length. The view points into memory of SQLite and must not outlive the call.
std::string_view TextOf(sqlite3_value* value)
{
    auto const* const text = reinterpret_cast<char const*>(sqlite3_value_text(value));
    return { text ? text : "", static_cast<std::size_t>(sqlite3_value_bytes(value)) };
}

std::size_t LimitOf(sqlite3_context* context, int kind)
{
    return static_cast<std::size_t>(sqlite3_limit(sqlite3_context_db_handle(context), kind, -1));
}

// SQLITE_TRANSIENT makes SQLite copy the text, which is needed as callers pass local strings and
// views of their arguments.
void Return(sqlite3_context* context, std::string_view text)
{
    sqlite3_result_text64(context, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
}

// False: the function has failed already.
bool MayCompare(sqlite3_context* context, std::size_t length, std::size_t otherLength = 1)
{
    // Short work goes ahead without asking. A text of 1,000,000 bytes and a pattern of 5,000 make
    // 5,000,000,000 steps and are refused; with a pattern of 3,000 the work begins unless the
    // statement is to stop.
    constexpr std::size_t shortest = 20'000, longest = 4'000'000'000; // the latter takes some seconds
    auto const steps = length * otherLength;
    auto& work = *static_cast<std::optional<LongWork>*>(sqlite3_user_data(context));
    if (steps > longest)
        sqlite3_result_error_toobig(context);
    else if (steps > shortest && work && work->IsStopped())
        sqlite3_result_error_code(context, SQLITE_INTERRUPT);
    else
        return true;
    return false;
}

// What "+" is in the script language: texts are joined, numbers added.
void Plus(sqlite3_context* context, int count, Arguments values)
{
    // One pass adds up both ways and looks for texts. A whole sum that overflows is not used,
    // because isWhole is cleared and the floating sum returned. One text turns the whole call into
    // joining: plus(1, 2, 'a') is '12a'.
    bool hasText = false, isWhole = true;
    std::int64_t whole = 0;
    double sum = 0;
    std::string joined;
    for (int i = 0; i < count; ++i) {
        int const type = sqlite3_value_type(values[i]);
        hasText |= type == SQLITE_TEXT || type == SQLITE_BLOB;
        isWhole &= type == SQLITE_INTEGER
            && !__builtin_add_overflow(whole, sqlite3_value_int64(values[i]), &whole);
        sum += sqlite3_value_double(values[i]);
    }
    if (!hasText)
        return isWhole ? sqlite3_result_int64(context, whole) : sqlite3_result_double(context, sum);
    for (int i = 0; i < count; ++i)
        joined += TextOf(values[i]);
    Return(context, joined);
}

// Unlike std::string_view::find it takes linear time, whatever the texts are.
std::size_t Find(std::string_view text, std::string_view part)
{
    auto const* const found = memmem(text.data(), text.size(), part.data(), part.size());
    return found ? static_cast<std::size_t>(static_cast<char const*>(found) - text.data()) : text.npos;
}

// A day as SQLite knows it, from the form in which a table writes it.
void StoredDay(sqlite3_context* context, int, Arguments values)
{
    // For an unreadable date no result is set, which is NULL to SQLite.
    auto const date = ReadStoredDate(TextOf(values[0]), DateTimeKind::DateAndTime, TextOf(values[1]));
    if (date)
        Return(context, PlainText(*date));
}

// In UTF-8 the bytes that continue a character have the form 10xxxxxx, so counting the others
// counts characters.
bool BeginsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

void Instr(sqlite3_context* context, int, Arguments values)
{
    // The types are asked for before TextOf, which may convert the values.
    bool const areBytes
        = sqlite3_value_type(values[0]) == SQLITE_BLOB && sqlite3_value_type(values[1]) == SQLITE_BLOB;
    auto const text = TextOf(values[0]), part = TextOf(values[1]);
    if (!MayCompare(context, text.size()))
        return;
    auto const place = Find(text, part);
    if (place == text.npos)
        return sqlite3_result_int(context, 0);
    // The place is in bytes, the answer in characters from 1: in 'äb' the 'b' is at byte 2 but
    // behind one character, which gives 2. For two blobs the bytes count, which gives 3.
    auto const before = text.substr(0, place);
    sqlite3_result_int64(
        context, 1 + (areBytes ? std::ssize(before) : std::ranges::count_if(before, BeginsCharacter)));
}

void Replace(sqlite3_context* context, int, Arguments values)
{
    auto text = TextOf(values[0]);
    auto const part = TextOf(values[1]), other = TextOf(values[2]);
    if (part.empty())
        return sqlite3_result_value(context, values[0]);
    if (!MayCompare(context, text.size()))
        return;
    auto const longest = LimitOf(context, SQLITE_LIMIT_LENGTH);
    std::string replaced;
    // Searches only what is left, so that inserted text is not replaced again: 'aa' for 'a' turns
    // 'aaa' into six letters. An empty part had to return above, as it would be found for ever.
    // The size is checked in each round, to stop soon after the limit is passed.
    for (auto place = Find(text, part); place != text.npos; place = Find(text, part)) {
        replaced.append(text.substr(0, place)).append(other);
        text.remove_prefix(place + part.size());
        if (replaced.size() > longest)
            return sqlite3_result_error_toobig(context);
    }
    Return(context, replaced.append(text));
}

std::vector<std::string_view> Characters(std::string_view text)
{
    std::vector<std::string_view> characters;
    while (!text.empty()) {
        auto const next = std::find_if(text.begin() + 1, text.end(), BeginsCharacter);
        characters.push_back(text.substr(0, static_cast<std::size_t>(next - text.begin())));
        text.remove_prefix(characters.back().size());
    }
    return characters;
}

// Takes off whole characters while one of the given ones stands at that end: trim('xyhixy', 'yx')
// leaves 'hi'. lengthAt gives 0 if none fits, as with an empty text, and this ends the loop.
template<bool atBegin, bool atEnd>
void Trim(sqlite3_context* context, int count, Arguments values)
{
    auto text = TextOf(values[0]);
    auto const taken = count > 1 ? TextOf(values[1]) : " ";
    if (!MayCompare(context, text.size(), taken.size()))
        return;
    auto const characters = Characters(taken);
    auto const lengthAt = [&](auto isThere) {
        auto const found = std::ranges::find_if(characters, isThere);
        return found == characters.end() ? 0 : found->size();
    };
    auto const begins = [&](auto character) { return text.starts_with(character); };
    auto const ends = [&](auto character) { return text.ends_with(character); };
    while (auto const length = atBegin ? lengthAt(begins) : 0)
        text.remove_prefix(length);
    while (auto const length = atEnd ? lengthAt(ends) : 0)
        text.remove_suffix(length);
    Return(context, text);
}

constexpr char escape = '\x1B';

// With the same escape character for all: theirs may be a wildcard otherwise.
std::string Escaped(std::string_view pattern, std::string_view theirs)
{
    // With "!" as theirs, "10!%" becomes "10", our escape and "%". The character behind an escape
    // is taken over as it is, and our escape character gets another before it where the pattern
    // holds it as plain text. An escape at the very end leaves nothing to copy, hence the min.
    std::string escaped;
    while (!pattern.empty()) {
        bool const isEscape = !theirs.empty() && pattern.starts_with(theirs);
        pattern.remove_prefix(isEscape ? theirs.size() : 0);
        if (isEscape || pattern.front() == escape)
            escaped += escape;
        escaped += pattern.substr(0, 1);
        pattern.remove_prefix(std::min<std::size_t>(pattern.size(), 1));
    }
    return escaped;
}

// A pattern and a text. Each wildcard may take a step deeper, and bytes are like nothing.
bool MayMatch(sqlite3_context* context, Arguments values)
{
    bool const areTexts
        = sqlite3_value_type(values[0]) != SQLITE_BLOB && sqlite3_value_type(values[1]) != SQLITE_BLOB;
    auto const pattern = TextOf(values[0]), text = TextOf(values[1]);
    if (!areTexts)
        sqlite3_result_int(context, 0);
    else if (pattern.size() > LimitOf(context, SQLITE_LIMIT_LIKE_PATTERN_LENGTH))
        sqlite3_result_error_toobig(context);
    else
        return MayCompare(context, text.size(), pattern.size());
    return false;
}

void Like(sqlite3_context* context, int count, Arguments values)
{
    auto const theirs = count > 2 ? TextOf(values[2]) : std::string_view();
    if (count > 2 && std::ranges::count_if(theirs, BeginsCharacter) != 1)
        return sqlite3_result_error(context, "ESCAPE expression must be a single character", -1);
    if (MayMatch(context, values))
        sqlite3_result_int(context,
            sqlite3_strlike(Escaped(TextOf(values[0]), theirs).c_str(), TextOf(values[1]).data(), escape)
                == 0);
}

void Glob(sqlite3_context* context, int, Arguments values)
{
    if (MayMatch(context, values))
        sqlite3_result_int(context, sqlite3_strglob(TextOf(values[0]).data(), TextOf(values[1]).data()) == 0);
}

using Function = void(sqlite3_context*, int, Arguments);

// Nothing comes of what is missing.
template<Function* function>
void Call(sqlite3_context* context, int count, Arguments values)
{
    if (std::none_of(
            values, values + count, [](auto* value) { return sqlite3_value_type(value) == SQLITE_NULL; }))
        function(context, count, values);
}

constexpr struct {
    char const* name;
    int arguments; // -1: any number
    Function* call;
} functions[] = {
    { "plus", -1, Call<Plus> },
    { "storeddate", 2, Call<StoredDay> },
    { "instr", 2, Call<Instr> },
    { "replace", 3, Call<Replace> },
    { "trim", 1, Call<Trim<true, true>> },
    { "trim", 2, Call<Trim<true, true>> },
    { "ltrim", 1, Call<Trim<true, false>> },
    { "ltrim", 2, Call<Trim<true, false>> },
    { "rtrim", 1, Call<Trim<false, true>> },
    { "rtrim", 2, Call<Trim<false, true>> },
    { "like", 2, Call<Like> },
    { "like", 3, Call<Like> },
    { "glob", 2, Call<Glob> },
};

}

// SQLite keeps the address of `work` and hands it to MayCompare, so the object must live as long
// as the functions can be called. SQLite tells functions apart by name and number of arguments,
// hence the separate entries.
void AddSqlFunctions(sqlite3* database, std::optional<LongWork>& work)
{
    for (auto const& each : functions)
        sqlite3_create_function(database, each.name, each.arguments,
            SQLITE_UTF8 | SQLITE_DETERMINISTIC | SQLITE_INNOCUOUS, &work, each.call, nullptr, nullptr);
}
