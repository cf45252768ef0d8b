#include "print/ReportOptions.h"

ReportOptions::ReportOptions(Environment& environment)
{
    for (std::size_t part = 0; part < ReportPartNames().size(); ++part)
        if (IsPrinted(environment, static_cast<ReportPart>(part)))
            parts |= 1u << part;
}
