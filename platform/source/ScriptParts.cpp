/*
 * Cuts the stored text of a script into header, body and last line, and finds what follows an
 * ancestor call at the start of a body. The results are views into the text passed in, which must
 * outlive them.
 */
#include "platform/source/ScriptParts.h"

#include "platform/source/TokenReader.h"
#include "platform/source/TokenScanner.h"

namespace {

// The scanner delivers comments and quoted texts whole, so a ";" inside one does not end the
// header.
std::size_t EndOfHeader(std::string_view text)
{
    TokenScanner scanner(text);
    for (auto token = scanner.Next();; token = scanner.Next()) {
        bool const isSemicolon = token.kind == TokenKind::sign && text[token.begin] == ';';
        if (isSemicolon || token.kind == TokenKind::lineEnd || token.kind == TokenKind::end)
            return token.end;
    }
}

}

ScriptParts SplitScript(std::string_view text)
{
    ScriptParts parts { text.substr(0, EndOfHeader(text)) };
    parts.body = text.substr(parts.header.size());
    auto const end = parts.body.find_last_not_of(" \t\r\n") + 1; // 0 when there is nothing
    // For the body "a = 1\r\nend event", end is 16 and the last line begins at 7. With end 0, end
    // - 1 would wrap around and search a blank body for lines.
    auto const lineEnd = end == 0 ? std::string_view::npos : parts.body.rfind('\n', end - 1);
    auto const begin = lineEnd == std::string_view::npos ? 0 : lineEnd + 1;
    auto const last = parts.body.substr(begin);
    if (!TokenReader(last).IsName("end"))
        return parts;
    parts.lastLine = last;
    parts.body = parts.body.substr(0, begin);
    if (parts.body.ends_with('\n'))
        parts.body.remove_suffix(parts.body.ends_with("\r\n") ? 2 : 1);
    return parts;
}

std::optional<std::string_view> BehindAncestorCall(
    std::string_view body, std::string_view ancestor, std::string_view event)
{
    TokenReader reader(body);
    bool const isCall = reader.TakeName("call") && (reader.TakeName("super") || reader.TakeName(ancestor))
        && reader.Take(':') && reader.Take(':') && reader.TakeName(event) && reader.IsSign(';');
    // The reader passes over comments silently, so only a "/" before the ";" tells that one stands
    // inside the call.
    if (!isCall || body.substr(0, reader.Place()).find('/') != std::string_view::npos)
        return {};
    return body.substr(reader.Place() + 1);
}
