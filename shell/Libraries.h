#pragma once

#include <string>
#include <vector>

struct Environment;

// Those of the last time; at the first start the samples, in a library of the developer's own.
std::vector<std::string> OpenLibraries(Environment&);
