/*
 * Looks up keys in the text of tab-parted pairs, scanning it anew at each call. Results of Get are
 * views into that text and must not outlive the descriptor.
 */
#include "platform/development/properties/EntryDescriptor.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

std::string_view EntryDescriptor::Get(std::string_view key) const
{
    for (std::string_view rest = text; !rest.empty();) {
        auto const pair = rest.substr(0, rest.find('\t'));
        auto const equals = pair.find('=');
        if (equals != pair.npos && SameName(pair.substr(0, equals), key))
            return pair.substr(equals + 1);
        // The last pair has no tab behind it, so one more than its size would run past the end.
        rest.remove_prefix(std::min(pair.size() + 1, rest.size()));
    }
    // Has tells a missing key by this null data; "Key=" gives an empty view that has data.
    return {};
}

std::int64_t EntryDescriptor::GetNumber(std::string_view key, std::int64_t otherwise) const
{
    auto const value = Get(key);
    auto const number = ParseInteger(value);
    return value.empty() || !number.whole ? otherwise : number.value;
}

bool EntryDescriptor::IsTrue(std::string_view key) const { return SameName(Get(key), "true"); }

std::vector<std::string> EntryDescriptor::GetList(std::string_view key) const
{
    auto const list = Get(key);
    // Empty gives no elements, but "a||b" gives three, the middle one empty.
    if (list.empty())
        return {};
    std::vector<std::string> elements;
    std::size_t begin = 0;
    for (auto end = FindAtCharacter(list, "|"); end != list.npos; end = FindAtCharacter(list, "|", begin)) {
        elements.emplace_back(list.substr(begin, end - begin));
        begin = end + 1;
    }
    elements.emplace_back(list.substr(begin));
    return elements;
}
