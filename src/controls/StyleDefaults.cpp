/*
 * Works out the font and colours that new controls begin with, from the application's record and
 * the choice of 3D. Without 3D, entries, labels, tabs and windows take the application's colours,
 * with it those of the system; shapes take the application's either way.
 */
#include "controls/StyleDefaults.h"

#include "platform/system/ApplicationRecord.h"
#include "platform/system/Settings.h"

bool IsDefault3D(Environment& environment)
{
    return sysGetSettingInt(environment, "Window", "Default3D", 1) != 0;
}

StyleDefaults::StyleDefaults()
    : StyleDefaults(ApplicationRecord(), true)
{
}

StyleDefaults::StyleDefaults(ApplicationRecord const& application, bool default3D)
    : font(application.fonts[ApplicationRecord::text])
{
    ColourPair const common { application.backColor, application.textColor };
    ColourPair const raised { ButtonFaceColour, WindowTextColour };
    SetColours(
        ColourGroup::entries, default3D ? ColourPair { WindowBackgroundColour, WindowTextColour } : common);
    SetColours(ColourGroup::shapes, common);
    // Has to come before the labels: its 0 becomes the background of both groups, until the next
    // call replaces it.
    SetColours(ColourGroup::links, { 0, HyperlinkColour });
    SetColours(ColourGroup::labels, default3D ? raised : common);
    SetColours(ColourGroup::tabs, default3D ? raised : common);
    SetColours(ColourGroup::windows, default3D ? raised : common);
}

void StyleDefaults::Follow(StyleDefaults const& former, StyleDefaults const& next)
{
    if (former.font != next.font)
        font = next.font;
    // A group that is the same in both keeps what was chosen for it here; otherwise background and
    // text are taken together.
    for (std::size_t group = 0; group < colours.size(); ++group)
        if (former.colours[group] != next.colours[group])
            colours[group] = next.colours[group];
}

void StyleDefaults::SetColours(ColourGroup group, ColourPair chosen)
{
    auto const pairOf = [&](ColourGroup which) -> ColourPair& { return colours[static_cast<int>(which)]; };
    pairOf(group) = chosen;
    if (group == ColourGroup::labels || group == ColourGroup::links)
        pairOf(ColourGroup::labels).back = pairOf(ColourGroup::links).back = chosen.back;
}
