#include "platform/values/CodeTable.h"

std::vector<CodeEntry> ReadCodeTable(std::string_view table)
{
    std::vector<CodeEntry> entries;
    while (!table.empty()) {
        CodeEntry entry;
        bool hasValue = false;
        std::size_t at = 0;
        for (; at < table.size(); ++at) {
            auto const character = table[at];
            if (character == '/' && !table.substr(at + 1).starts_with('/'))
                break;
            if (character == '/')
                ++at;
            if (character == '\t' && !hasValue)
                hasValue = true;
            else
                (hasValue ? entry.value : entry.text) += character;
        }
        if (!hasValue)
            entry.value = entry.text;
        entries.push_back(std::move(entry));
        table.remove_prefix(std::min(at + 1, table.size()));
    }
    return entries;
}

std::string WriteCodeTable(std::vector<CodeEntry> const& entries)
{
    std::string table;
    auto const add = [&](std::string const& text) {
        for (char const character : text)
            table.append(character == '/' ? 2 : 1, character);
    };
    for (auto const& [text, value] : entries) {
        table += table.empty() ? "" : "/";
        add(text);
        table += '\t';
        add(value);
    }
    return table;
}
