#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// Texts by name, in the order in which they were added. Names and values are compared exactly.
class AttributeSet {
public:
    struct Attribute {
        std::string name, value;
    };

    std::optional<std::string_view> Get(std::string_view name) const;
    void Set(std::string_view name, std::string_view value);
    bool Remove(std::string_view name);

    bool empty() const { return attributes.empty(); }
    std::size_t size() const { return attributes.size(); }
    auto begin() const { return attributes.begin(); }
    auto end() const { return attributes.end(); }

private:
    std::size_t Find(std::string_view name) const;

    std::vector<Attribute> attributes;
    std::unordered_map<std::string, std::size_t> places; // filled only when there are many
};
