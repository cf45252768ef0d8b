/*
 * Prints a given text under its title as one job.
 */
#pragma once

#include "platform/drawing/Handles.h"

#include <string_view>

struct Environment;

void PrintScriptText(Environment&, Window parent, std::string_view title, std::string_view text);
