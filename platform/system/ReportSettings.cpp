/*
 * Keeps one yes-or-no setting for each part of a report and supplies the labels for them. A part
 * is turned into its key, and the settings functions do the rest.
 */
#include "platform/system/ReportSettings.h"

#include "platform/system/Settings.h"

static constexpr char section[] = "library";

static char const* KeyOf(ReportPart part)
{
    // Both tables in this code are indexed by the order of ReportPart: a part put in the middle
    // needs its entry at the same place in each.
    static constexpr char const* keys[] = { "WindowPicture", "WindowAttributes", "WindowScripts",
        "WindowObjects", "WindowObjectsAttributes", "WindowObjectsScripts", "MenuAttributes", "MenuScripts",
        "ApplicationScripts", "ApplicationExplosion" };
    return keys[static_cast<std::size_t>(part)];
}

std::span<char const* const> ReportPartNames()
{
    static constexpr char const* names[]
        = { "Picture of a &Window", "&Properties of a Window", "&Scripts of a Window", "&Controls",
              "P&roperties of Controls", "Scr&ipts of Controls", "Properties of &Menu Items",
              "Scripts of Menu I&tems", "Scripts of an &Application", "&Objects Used by an Application" };
    return names;
}

bool IsPrinted(Environment& environment, ReportPart part)
{
    // A part that was never set counts as printed, and so does a text that is no number.
    return sysGetSettingInt(environment, section, KeyOf(part), 1) != 0;
}

void SetPrinted(Environment& environment, ReportPart part, bool isPrinted)
{
    sysSetSetting(environment, section, KeyOf(part), isPrinted ? "1" : "0");
}
