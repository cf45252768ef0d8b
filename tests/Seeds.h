#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <initializer_list>
#include <sstream>
#include <vector>

// The seeds of a random test. With KORVANE_SEEDS="100 120" or "100-120" it runs with 100 to 119 instead, as
// long as somebody likes to wait.
inline std::vector<unsigned> Seeds(std::initializer_list<unsigned> usual)
{
    char const* const wanted = std::getenv("KORVANE_SEEDS");
    int seed = 0, end = 0;
    if (!wanted || !(std::istringstream(wanted) >> seed >> end))
        return usual;
    end = std::abs(end); // the hyphen was read as its sign
    EXPECT_LT(seed, end) << "There is nothing between them.";
    std::vector<unsigned> seeds;
    for (; seed < end; ++seed)
        seeds.push_back(static_cast<unsigned>(seed));
    return seeds;
}
