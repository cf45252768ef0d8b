#pragma once

#include "platform/CodePage.h"

#include <cstdint>
#include <cstring>
#include <string>
#include <unordered_map>

// Equal names have equal hashes, whatever their case: bit 0x20 is all that tells the two cases of a letter
// apart.
struct NameHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view name) const
    {
        constexpr std::uint64_t caseBits = 0x2020202020202020, factor = 0x9E3779B97F4A7C15;
        std::uint64_t hash = name.size();
        while (!name.empty()) {
            std::uint64_t piece = 0;
            std::size_t const length = std::min(name.size(), sizeof piece);
            std::memcpy(&piece, name.data(), length);
            hash = (hash ^ (piece | caseBits)) * factor;
            hash ^= hash >> 32;
            name.remove_prefix(length);
        }
        return hash;
    }
};

struct NameEqual {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const { return SameName(a, b); }
};

template<class T>
using NameMap = std::unordered_map<std::string, T, NameHash, NameEqual>;
