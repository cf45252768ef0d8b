/*
 * Scans an SQL statement up to its ";" and notes tables and variables on the way. FindSqlEnd
 * drives the scanner and hands the tokens, except comments and line ends, to a TableFinder, which
 * remembers from word to word whether a table may come next. The names found are views into
 * `text`, which must outlive them.
 */
#include "platform/compiler/Sql.h"

#include "platform/CodePage.h"
#include "platform/source/TokenScanner.h"

#include <algorithm>

namespace {

// Finds the names of tables: behind "from", "join", "update" and "insert into", and in lists there.
class TableFinder {
public:
    explicit TableFinder(std::vector<PlacedName>& found)
        : tables(found)
    {
    }

    // In "select a, b from t x, u where" the first comma finds `isInList` false, so b is no table.
    // "from" sets both flags, t is stored, the alias x leaves the list open, and the second comma
    // makes u expected. "where" ends the list.
    void Read(std::string_view word, SourceToken const& token)
    {
        bool const isInto = isInsert && SameName(word, "into");
        isInsert = SameName(word, "insert");
        if (token.kind == TokenKind::sign && word == ",") {
            isExpected = isInList;
        } else if (SameName(word, "from") || SameName(word, "join") || SameName(word, "update") || isInto) {
            isExpected = isInList = true;
        } else if (word == "." && !tables.empty()
            && tables.back().place + tables.back().name.size() == token.begin) {
            tables.pop_back(); // it was the name of a schema
        } else if (token.kind == TokenKind::name && isExpected && !IsReservedInSql(word)) {
            tables.push_back({ word, token.begin });
            isExpected = false;
        } else if (token.kind != TokenKind::name || IsReservedInSql(word)) {
            isExpected = isInList = false;
        }
    }

private:
    static bool IsReservedInSql(std::string_view word)
    {
        constexpr std::string_view words[] = { "where", "on", "using", "group", "order", "having", "set",
            "values", "select", "union", "left", "inner", "cross", "natural", "limit" };
        return std::ranges::any_of(words, [&](auto each) { return SameName(each, word); });
    }

    std::vector<PlacedName>& tables;
    bool isExpected = false, isInList = false, isInsert = false;
};

}

std::size_t FindSqlEnd(std::string_view text, std::size_t place, ScriptNames& names)
{
    TokenScanner scanner(text, place);
    TableFinder tables(names.tablesInSql);
    // No name can begin at the end of the text, so the start value matches nothing.
    std::size_t colon = text.size(); // behind the last one
    for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next()) {
        if (token.kind != TokenKind::comment && token.kind != TokenKind::lineEnd)
            tables.Read(text.substr(token.begin, token.end - token.begin), token);
        if (token.kind == TokenKind::name && token.begin == colon)
            names.usedInSql.push_back({ text.substr(token.begin, token.end - token.begin), token.begin });
        // The scanner ends a text with its line, but one in SQL may run on. Moving behind the
        // closing quote keeps a ";" inside it from ending the statement.
        if (token.kind == TokenKind::text && token.isUnclosed)
            if (auto const quote = text.find(text[token.begin], token.end); quote != text.npos)
                scanner.MoveTo(quote + 1);
        if (token.kind != TokenKind::sign)
            continue;
        if (text[token.begin] == ';')
            return token.begin;
        if (text[token.begin] == ':')
            colon = token.end;
    }
    return text.size();
}
