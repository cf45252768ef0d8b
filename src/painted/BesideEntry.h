#pragma once

#include <cstddef>

// An entry that lies beside the painted object in its library. The numbers tell contents apart.
struct BesideEntry {
    std::size_t known = 0; // what this painter has read or written; 0: it writes the entry in any case
    std::size_t stored = 0; // what the library had then
    bool isUnreadable = false;
};
