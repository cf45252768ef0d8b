#pragma once

#include "platform/source/GridsheetAccess.h"

#include <optional>

// The texts in which scripts and hosts speak to a Gridsheet. They reach the properties of the catalogue.

// "name.border='4'", "create text(band=header name=t_1 …)", "destroy name", "header(height='80')", any number
// of them parted by blanks, tabs or line ends. None: all is done; else the reason, and nothing has changed.
std::optional<std::string> ModifyGridsheet(GridsheetAccess&, std::string_view text);

// Attributes parted by tabs; the answers are parted by line feeds. "?" is an empty one, or no such thing.
std::string DescribeGridsheet(GridsheetAccess const&, std::string_view text);

bool IsGridsheetSyntax(std::string_view sourceText); // no classes, but what `gridsheet.syntax` tells

// The text of the library entry `name` for what `gridsheet.syntax` tells. None: the reason is a sentence.
std::optional<std::string> gsCreateFromSyntax(
    std::string_view name, std::string_view syntax, std::string& reason);
