#pragma once

#include "platform/development/Environment.h"

#include <span>
#include <string_view>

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
std::span<std::string_view const> ReportSettings(); // their keys in the section "library", by part

class ReportOptions {
public:
    explicit ReportOptions(Environment&);
    bool Has(ReportPart part) const { return parts >> static_cast<int>(part) & 1; }

private:
    unsigned parts = 0;
};
