/*
 * Hands each line to a replaceable function; at the start that is one writing to standard error.
 */
#include "platform/Log.h"

#include <cstdio>

namespace {

void WriteToStandardError(std::string_view line)
{
    // The precision bounds the text, which need not end with a zero.
    std::fprintf(stderr, "korvane: %.*s\n", static_cast<int>(line.size()), line.data());
}

void (*log)(std::string_view) = WriteToStandardError;

}

void LogLine(std::string_view line) { log(line); }

void SetLog(void (*target)(std::string_view)) { log = target ? target : WriteToStandardError; }
