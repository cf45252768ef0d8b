/*
 * Turns pairs of columns into the text of a tag and back. WritePair puts ~ before a ~, comma or
 * semicolon within a column's name, and ReadPairs takes it off again. Both go by whole characters,
 * so that no byte within a longer one counts as a sign.
 */
#include "platform/database/ColumnPairs.h"

#include "platform/CodePage.h"

namespace {

constexpr char escape = '~', betweenFields = ',', afterPair = ';';

std::string Escaped(std::string_view field)
{
    std::string text;
    for (auto const letter : CharactersOf(field)) {
        if (letter == "~" || letter == "," || letter == ";")
            text += escape;
        text += letter;
    }
    return text;
}

}

ColumnPairs ReadPairs(std::string_view tag)
{
    ColumnPairs pairs;
    std::vector<std::string> fields(1);
    for (std::size_t i = 0; i < tag.size();) {
        auto letter = tag.substr(i, CharacterLength(tag, i));
        i += letter.size();
        if (letter[0] == betweenFields) {
            fields.emplace_back();
        } else if (letter[0] == afterPair) {
            // From "number,id,customer;" come id and customer, while the type is dropped. Any
            // other count of fields makes the whole tag void.
            if (fields.size() != 3)
                return {};
            pairs.push_back({ fields[1], fields[2] });
            fields.assign(1, {});
        } else {
            if (letter[0] == escape && i < tag.size()) {
                letter = tag.substr(i, CharacterLength(tag, i));
                i += letter.size();
            }
            fields.back() += letter;
        }
    }
    return pairs;
}

std::string WritePair(std::string_view type, ColumnPair const& pair)
{
    return std::string(type) + betweenFields + Escaped(pair.from) + betweenFields + Escaped(pair.to)
        + afterPair;
}
