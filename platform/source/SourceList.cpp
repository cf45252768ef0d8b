/*
 * Splits the first list in braces into its items without losing the text around them. Read looks
 * for the opening brace, then hands each token to Add, which lets the current item grow until a
 * comma or the closing brace makes EndItem store it. Throughout, `place` marks how much of the
 * source has been given to the list, so every step must move it on. The result holds views into
 * the source, which must outlive it; only the keys are copies.
 */
#include "platform/source/SourceList.h"

#include "platform/source/TokenScanner.h"

#include <algorithm>
#include <utility>

namespace {

class ListReader {
public:
    ListReader(std::string_view text, NameMap<std::string> const& names)
        : source(text)
        , formerNames(names)
        , scanner(text)
    {
    }

    std::optional<SourceList> Read()
    {
        auto token = scanner.Next();
        while (token.kind != TokenKind::end && !IsSign(token, '{'))
            token = scanner.Next();
        // Without a brace the head takes the whole source, and the loop below ends at once with no
        // result.
        list.head = source.substr(0, token.end);
        place = token.end;
        for (token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next())
            if (brackets == 0 && IsSign(token, '}')) {
                // An empty list or a comma before the brace adds no item; comments left there go
                // to the tail.
                if (!item.words.empty())
                    EndItem(token);
                list.tail = source.substr(place);
                return std::move(list);
            } else {
                Add(token);
            }
        return {};
    }

private:
    bool IsSign(SourceToken const& token, char sign) const
    {
        return token.kind == TokenKind::sign && source[token.begin] == sign;
    }

    void Add(SourceToken const& token)
    {
        // After a comma, the rest of a continued line belongs to the item before it. Once that
        // item has its `behind`, later lines go to `ahead` of the next one.
        if (token.kind == TokenKind::continuation && item.words.empty() && !list.items.empty()
            && list.items.back().behind.empty())
            EndLine(token.begin);
        if (token.kind == TokenKind::continuation || token.kind == TokenKind::comment)
            return;
        if (brackets == 0 && IsSign(token, ','))
            return EndItem(token);
        // Commas inside round brackets separate nothing: "f(a,b)" is one item.
        brackets += IsSign(token, '(') - IsSign(token, ')');
        if (item.words.empty()) {
            item.ahead = source.substr(place, token.begin - place);
            place = token.begin;
        }
        // Measured from the item's first token, so comments and blanks between its tokens stay in
        // `words` though the key leaves them out.
        item.words = source.substr(place, token.end - place);
        auto const word = source.substr(token.begin, token.end - token.begin);
        auto const former = token.kind == TokenKind::name ? formerNames.find(word) : formerNames.end();
        bool const isRenamed = former != formerNames.end();
        item.isRenamed |= isRenamed;
        item.key += isRenamed               ? LowerName(former->second)
            : token.kind == TokenKind::text ? std::string(word)
                                            : LowerName(word);
        // The space keeps tokens apart and makes blanks in the source irrelevant: "this.cb_ok" and
        // "this . cb_ok" both give "this . cb_ok ".
        item.key += ' ';
    }

    void EndItem(SourceToken const& sign)
    {
        place += item.words.size();
        auto& rest = IsSign(sign, ',') ? item.toComma : item.behind;
        rest = source.substr(place, sign.begin - place);
        list.items.push_back(std::exchange(item, {}));
        place = IsSign(sign, ',') ? sign.end : sign.begin;
    }

    void EndLine(std::size_t from)
    {
        // A last line without a line end gives npos, which becomes the size of the source.
        auto const end = std::min(source.find('\n', from), source.size() - 1) + 1;
        list.items.back().behind = source.substr(place, end - place);
        place = end;
    }

    std::string_view const source;
    NameMap<std::string> const& formerNames;
    TokenScanner scanner;
    SourceList list;
    SourceList::Item item;
    std::size_t place = 0; // behind what is in the list already
    int brackets = 0;
};

}

std::optional<SourceList> FindList(std::string_view source, NameMap<std::string> const& formerNames)
{
    return ListReader(source, formerNames).Read();
}
