#include "platform/compiler/Sql.h"

#include "platform/runtime/TokenScanner.h"

std::size_t FindSqlEnd(std::string_view text, std::size_t place, std::vector<PlacedName>& variables)
{
    TokenScanner scanner(text, place);
    std::size_t colon = text.size(); // behind the last one
    for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next()) {
        if (token.kind == TokenKind::name && token.begin == colon)
            variables.push_back({ text.substr(token.begin, token.end - token.begin), token.begin });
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
