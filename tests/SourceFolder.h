#pragma once

#include <string>

extern std::string const sourceFolder; // of the project, for what the tests read
