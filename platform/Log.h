#pragma once

#include <string_view>

// A line for whoever looks for the reason of a failure: standard error, or what a test put in its place.
void LogLine(std::string_view);
void SetLog(void (*)(std::string_view)); // null: standard error again
