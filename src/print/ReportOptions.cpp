/*
 * Takes the picture face from the settings and gathers the printed parts as bits, which Has tests
 * by their number.
 */
#include "print/ReportOptions.h"

#include "platform/system/Settings.h"

ReportOptions::ReportOptions(Environment& environment)
    : pictureFace(sysGetSettingString(environment, "library", "CondensedFont", "Liberation Sans"))
{
    for (std::size_t part = 0; part < ReportPartNames().size(); ++part)
        if (IsPrinted(environment, static_cast<ReportPart>(part)))
            parts |= 1u << part;
}
