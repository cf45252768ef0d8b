#pragma once

#include <optional>
#include <string>

class ControlObject;
class PainterRecord;

// The SELECT of a new form's Gridsheet, from where the developer wanted it. None: he has changed his mind.
std::optional<std::string> ChooseSelect(
    PainterRecord const&, ControlObject const& gridsheetControl, int dataSource);
