#include "print/ReportOptions.h"

#include "platform/system/Settings.h"

std::span<std::string_view const> ReportSettings()
{
    static constexpr std::string_view keys[] = { "WindowPicture", "WindowAttributes", "WindowScripts",
        "WindowObjects", "WindowObjectsAttributes", "WindowObjectsScripts", "MenuAttributes", "MenuScripts",
        "ApplicationScripts", "ApplicationExplosion" };
    return keys;
}

ReportOptions::ReportOptions(Environment& environment)
{
    for (std::size_t part = 0; part < ReportSettings().size(); ++part)
        if (sysGetSettingInt(environment, "library", ReportSettings()[part], -1) != 0)
            parts |= 1u << part;
}
