#pragma once

#include <string>
#include <string_view>
#include <vector>

class Runtime;

// Says where an entry of the property list stands and how it is edited: pairs of key=value, parted by tabs.
// Keys are found without regard to case; of two equal ones the first counts.
class EntryDescriptor {
public:
    explicit EntryDescriptor(std::string pairs, Runtime* shared = nullptr)
        : runtime(shared)
        , text(std::move(pairs))
    {
    }

    Runtime* const runtime; // for editors that look up what a value names; null: it is not known

    bool Has(std::string_view key) const { return Get(key).data() != nullptr; }
    std::string_view Get(std::string_view key) const; // without data when it is missing
    std::int64_t GetNumber(std::string_view key, std::int64_t otherwise) const;
    bool IsTrue(std::string_view key) const;
    std::vector<std::string> GetList(std::string_view key) const; // its elements are parted by "|"

private:
    std::string text;
};
