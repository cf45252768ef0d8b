#pragma once

#include <cstdint>
#include <span>

struct Environment;

// What reports leave out when the developer says so; everything else is printed.
enum class ReportPart : std::uint8_t {
    windowPicture,
    windowAttributes,
    windowScripts,
    windowObjects,
    windowObjectsAttributes,
    windowObjectsScripts,
    menuAttributes,
    menuScripts,
    applicationScripts,
    applicationExplosion,
};
std::span<char const* const> ReportPartNames(); // by part

bool IsPrinted(Environment&, ReportPart);
void SetPrinted(Environment&, ReportPart, bool);
