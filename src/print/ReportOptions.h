#pragma once

#include "platform/system/ReportSettings.h"

#include <string>

// The settings as they are when a report begins.
class ReportOptions {
public:
    explicit ReportOptions(Environment&);
    bool Has(ReportPart part) const { return parts >> static_cast<int>(part) & 1; }

    std::string const pictureFace; // of layout pictures

private:
    unsigned parts = 0;
};
